/*
 * Runs a knock-out tournament on a plain KoTournament record that the caller owns. Until the
 * start, the functions for members change the play group, and most of them pass through
 * RequireOpen. Start draws the first round; from then on RateMatch stores results, marks losers
 * and calls Update, which draws the next round from the winners or ends the tournament.
 * AvailablePlayers is the hand-over between these steps: it is filled just before CreateNextRound,
 * which empties it.
 */
#include "rules/protocol/KoTournament.h"

#include "rules/base/ShuffleExtension.h"

#include <limits>

namespace ulvar::KoTournaments {

namespace {

// The members' functions chain their work to this with OnSuccess, so nothing is touched once the
// tournament has left the open state.
Result RequireOpen(const KoTournament& tournament) {
    return tournament.CompetitionState == CompetitionState::Open ? Result::Ok()
                                                                 : Result::Fail("Competition already started");
}

// Needs a tournament that has a group; value() is called without a test.
PlayGroup& GroupOf(KoTournament& tournament) { return tournament.PlayGroup.value(); }

// Serves participants and matches alike. Gives the end iterator if no record has the id, so
// compare before use.
auto FindById(auto& records, const Guid& id) {
    return std::ranges::find(records, id, [](const auto& record) { return record.Id; });
}

void Remove(PlayGroup& group, const Guid& player) {
    std::erase_if(group.Participants, [&](const Participant& member) { return member.Id == player; });
}

// Searches all rounds, not just the current one, which is why older matches can be rated again.
// The pointer leads into Rounds and must not be used after a round has been added.
Match* FindMatch(KoTournament& tournament, const Guid& id) {
    for (Round& round : tournament.Rounds)
        if (const auto match = FindById(round.Matches, id); match != round.Matches.end()) return &*match;
    return nullptr;
}

/// Each record that speaks of the player says so.
void Eliminate(KoTournament& tournament, const Guid& player) {
    // Participants are stored by value, once in the group and again in each match they were drawn
    // for, so every copy has to be changed.
    const auto eliminate = [&](std::vector<Participant>& participants) {
        if (const auto found = FindById(participants, player); found != participants.end())
            found->ParticipantState = ParticipantState::Eliminated;
    };
    eliminate(GroupOf(tournament).Participants);
    for (Round& round : tournament.Rounds)
        for (Match& match : round.Matches) eliminate(match.Participants);
}

void Rate(Match& match, const Dictionary<Guid, int>& ranking) {
    match.MatchResult = ranking;
    match.MatchState = MatchState::Ended;
}

/// Uses up the players who wait. One alone has nobody left to play against.
Round CreateNextRound(KoTournament& tournament) {
    // Takes the list and leaves an empty one behind, so nobody can be drawn twice.
    std::vector<Participant> players = std::exchange(tournament.AvailablePlayers, {});
    ShuffleExtension::Shuffle(players);
    Round round{.Id = Guid::NewGuid()};
    // A round without matches tells Update that the tournament is over.
    if (players.size() == 1) return round;
    for (std::size_t i = 0; i < players.size(); i += PlayersPerGame) {
        const auto first = players.begin() + static_cast<std::ptrdiff_t>(i);
        // The last match takes what is left. Five players give the ranges 0-1, 2-3 and 4 alone,
        // because 4 + 2 is not below 5; first + PlayersPerGame would then point past the end.
        const auto last = i + PlayersPerGame < players.size() ? first + PlayersPerGame : players.end();
        Match& match = round.Matches.emplace_back(
            Match{.Id = Guid::NewGuid(), .Participants = {first, last}, .Prefix = tournament.Prefix});
        // Whoever has no opponent wins at once. The match counts as ended, and its single ranking
        // entry makes GetWinner name that player, so Update needs no special case.
        if (match.Participants.size() == 1) {
            Dictionary<Guid, int> alone;
            alone.Set(first->Id, std::numeric_limits<int>::max());
            Rate(match, alone);
        }
    }
    return round;
}

}  // namespace

PlayGroup CreatePlayGroup(const Guid& id, const Guid& owner, int groupSize, PlayGroupAccessMode accessMode) {
    return {.Id = id,
            .Owner = owner,
            .AccessMode = accessMode,
            .GroupSize = groupSize,
            .Participants = {{.Id = owner, .ParticipantState = ParticipantState::Accepted}}};
}

KoTournament Create(Text prefix, Text name, PlayGroup playGroup, int minPlayerCount, int maxPlayerCount) {
    return {.Id = Guid::NewGuid(),
            .Name = std::move(name),
            .PlayGroup = std::move(playGroup),
            .Prefix = std::move(prefix),
            .MinPlayerCount = minPlayerCount,
            .MaxPlayerCount = maxPlayerCount};
}

// Who takes part, until it starts

Result AddPlayers(PlayGroup& group, const std::vector<Participant>& newParticipants) {
    // GetWinner answers with the empty id when there is no winner, so no player may have it. One
    // such entry refuses the whole list.
    if (FindById(newParticipants, Guid::Empty) != newParticipants.end())
        return Result::Fail("You cannot add participants with Guid.Empty");
    const std::size_t members = group.Participants.size();
    // Checked before anything is added, so a refusal leaves the group as it was. With size 4 and
    // three members, two entries are refused (5 > 4) even if one of them is a member already. The
    // comparison is safe between the unsigned count and the signed size.
    if (std::cmp_greater(members + newParticipants.size(), group.GroupSize))
        return Result::Fail("Group size is too small for adding " + std::to_string(newParticipants.size()) +
                            " members: " + std::to_string(group.GroupSize) +
                            ". Current member count: " + std::to_string(members) + ".");
    for (const Participant& each : newParticipants)
        if (!Contains(group.Participants, each)) group.Participants.push_back(each);
    return Result::Ok();
}

Result SetParticipantState(PlayGroup& group, const Participant& participant) {
    const auto member = FindById(group.Participants, participant.Id);
    if (member == group.Participants.end())
        return Result::Fail("Participant Halvex.BaseLogic.PlayEvents.Participant is not part of the group");
    *member = participant;
    return Result::Ok();
}

Result Join(KoTournament& tournament, const Guid& player) {
    return RequireOpen(tournament).OnSuccess([&] {
        if (GroupOf(tournament).AccessMode != PlayGroupAccessMode::Public)
            return Result::Fail("Competition not public");
        return AddPlayers(GroupOf(tournament), {{.Id = player, .ParticipantState = ParticipantState::Accepted}});
    });
}

Result Leave(KoTournament& tournament, const Guid& player) {
    return RequireOpen(tournament).OnSuccess([&] {
        // Ownership is not handed on, so the owner has to stay. For somebody who is no member,
        // leaving succeeds and changes nothing.
        if (GroupOf(tournament).Owner == player) return Result::Fail("Owner cannot leave");
        Remove(GroupOf(tournament), player);
        return Result::Ok();
    });
}

Result ReplyInvite(KoTournament& tournament, const Guid& player, bool accept) {
    return RequireOpen(tournament).OnSuccess([&] {
        PlayGroup& group = GroupOf(tournament);
        if (!accept) Remove(group, player);
        const auto member = FindById(group.Participants, player);
        // Reached after declining, since the player was just removed, and also by somebody who was
        // never invited. Both succeed without a change.
        if (member == group.Participants.end()) return Result::Ok();
        // The record is replaced as a whole, so AiParticipant is carried over from the old one.
        return SetParticipantState(group, {player, ParticipantState::Accepted, member->AiParticipant});
    });
}

Result RemovePlayer(KoTournament& tournament, const Guid& actor, const Guid& toRemove) {
    return RequireOpen(tournament).OnSuccess([&] {
        PlayGroup& group = GroupOf(tournament);
        if (group.Owner != actor) return Result::Fail("Only owner can remove player from competition.");
        if (FindById(group.Participants, toRemove) == group.Participants.end())
            return Result::Fail("Player not part of competition.");
        Remove(group, toRemove);
        return Result::Ok();
    });
}

Result FillWithAiPlayers(KoTournament& tournament) {
    return RequireOpen(tournament).OnSuccess([&] {
        PlayGroup& group = GroupOf(tournament);
        // Adds nothing if the group is full already. Fresh ids keep the computer players apart in
        // rankings and lookups.
        while (std::cmp_less(group.Participants.size(), group.GroupSize))
            group.Participants.push_back(
                {.Id = Guid::NewGuid(), .ParticipantState = ParticipantState::Accepted, .AiParticipant = true});
    });
}

// Rounds

Result Start(KoTournament& tournament) {
    if (tournament.CompetitionState != CompetitionState::Open) return Result::Fail("Tournament already started");
    const std::vector<Participant>& members = GroupOf(tournament).Participants;
    if (std::cmp_less(members.size(), tournament.MinPlayerCount)) return Result::Fail("Not enough players");
    // A copy, because drawing uses up the list while the group keeps its members.
    tournament.AvailablePlayers = members;
    tournament.Rounds.push_back(CreateNextRound(tournament));
    tournament.CompetitionState = CompetitionState::Running;
    return Result::Ok();
}

Result RateMatch(KoTournament& tournament, const Guid& id, const Dictionary<Guid, int>& ranking) {
    if (tournament.CompetitionState != CompetitionState::Running) return Result::Fail("Competition is not running.");
    Match* const match = FindMatch(tournament, id);
    if (!match) return Result::Fail("Match with id " + id.ToString() + " not found.");
    // The rating is tried on a copy. If it yields no winner, the stored match keeps its earlier
    // result and state.
    Match rated = *match;
    Rate(rated, ranking);
    const Guid winner = GetWinner(rated);
    if (winner.IsEmpty()) return Result::Fail("A match needs one winner among its players.");

    *match = rated;
    for (const Participant& player : rated.Participants)
        if (player.Id != winner) Eliminate(tournament, player.Id);
    Update(tournament);
    return Result::Ok();
}

void Update(KoTournament& tournament) {
    const auto isEnded = [](const Match& match) { return match.MatchState == MatchState::Ended; };
    // A copy, so it stays valid while Rounds grows below.
    const std::vector<Match> matches = CurrentMatches(tournament);
    if (tournament.CompetitionState != CompetitionState::Running || !std::ranges::all_of(matches, isEnded)) return;

    tournament.AvailablePlayers.clear();
    for (const Match& match : matches)
        for (const Participant& player : match.Participants)
            if (player.Id == GetWinner(match)) tournament.AvailablePlayers.push_back(player);
    // Five players make three matches, three winners make two, two winners make one, and the last
    // winner makes none. That empty round is not stored, so CurrentMatches goes on showing the
    // final.
    Round next = CreateNextRound(tournament);
    if (next.Matches.empty())
        tournament.CompetitionState = CompetitionState::Ended;
    else
        tournament.Rounds.push_back(std::move(next));
}

std::vector<Match> CurrentMatches(const KoTournament& tournament) {
    return tournament.Rounds.empty() ? std::vector<Match>() : tournament.Rounds.back().Matches;
}

void SetCompactGameForMatch(KoTournament& tournament, const CompactGame& game) {
    Match* const match = FindMatch(tournament, game.Id);
    if (!match) throw std::invalid_argument("No match has the game " + game.Id.ToString());
    match->CompactGame = game;
}

Guid GetWinner(const Match& match) {
    if (!match.MatchResult) return {};
    const Dictionary<Guid, int>& ranking = *match.MatchResult;
    // Counts the entries that are at least as high, itself included; exactly one means strictly
    // highest. For 9 and 7 the counts are 1 and 2, so 9 wins. For 7, 7 and 3 they are 2, 2 and 3,
    // so nobody does.
    const auto isBest = [&](const auto& entry) {
        return std::ranges::count_if(ranking, [&](const auto& other) { return other.second >= entry.second; }) == 1;
    };
    const auto best = std::ranges::find_if(ranking, isBest);
    // If the best entry belongs to somebody outside the match, there is no winner; the next best
    // does not move up.
    const bool isPlayer =
        best != ranking.end() && FindById(match.Participants, best->first) != match.Participants.end();
    return isPlayer ? best->first : Guid::Empty;
}

}  // namespace ulvar::KoTournaments
