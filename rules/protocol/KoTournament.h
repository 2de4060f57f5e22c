#pragma once

#include "rules/base/Result.h"
#include "rules/protocol/CompetitionRecords.h"

/// Knock-out tournaments: people gather in a group, matches of two are drawn in each round, and whoever wins goes on,
/// until one is left. What is refused says why, in English, and changes nothing.
namespace ulvar::KoTournaments {

inline constexpr int PlayersPerGame = 2;

/// With its owner as the only member.
PlayGroup CreatePlayGroup(const Guid& id, const Guid& owner, int groupSize, PlayGroupAccessMode accessMode);
KoTournament Create(Text prefix, Text name, PlayGroup playGroup, int minPlayerCount, int maxPlayerCount);

// Who takes part, until it starts

/// Members stay as they are. They count towards the size all the same.
Result AddPlayers(PlayGroup& group, const std::vector<Participant>& newParticipants);
/// Replaces the member of the same id.
Result SetParticipantState(PlayGroup& group, const Participant& participant);

Result Join(KoTournament& tournament, const Guid& player);
Result Leave(KoTournament& tournament, const Guid& player);
/// An invited player comes, or leaves the group.
Result ReplyInvite(KoTournament& tournament, const Guid& player, bool accept);
Result RemovePlayer(KoTournament& tournament, const Guid& actor, const Guid& toRemove);
/// Computer players take the places that are left.
Result FillWithAiPlayers(KoTournament& tournament);

// Rounds

/// Draws the first round among all members, whether they have accepted or not.
Result Start(KoTournament& tournament);
/// The highest value wins, and only one may have it. After the last match of a round the next one is drawn. A match can
/// be rated again; what was drawn since stays.
Result RateMatch(KoTournament& tournament, const Guid& match, const Dictionary<Guid, int>& ranking);
/// Goes on to the next round, or to the end, if no match is open.
void Update(KoTournament& tournament);

/// Nothing before the first round.
std::vector<Match> CurrentMatches(const KoTournament& tournament);
/// Notes the game that is played for a match; it has the match's id. Throws if no match has it.
void SetCompactGameForMatch(KoTournament& tournament, const CompactGame& game);
/// Nobody's id as long as the match has no single best player.
Guid GetWinner(const Match& match);

}  // namespace ulvar::KoTournaments
