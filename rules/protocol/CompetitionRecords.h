#pragma once

#include "rules/protocol/OnlineGames.h"

/// Competitions: a group of players, and the knock-out tournament that they play.
namespace ulvar {

ULVAR_ENUM(CompetitionState, Open, Running, Ended)
ULVAR_ENUM(ParticipantState, Invited, Accepted, Canceled, Eliminated)
ULVAR_ENUM(MatchState, Open, Ended)
ULVAR_ENUM(PlayGroupAccessMode, OwnerOnly, Friends, Public)

struct Participant {
    Guid Id;
    ulvar::ParticipantState ParticipantState{};
    bool AiParticipant = false;

    bool operator==(const Participant& other) const { return Id == other.Id; }
    ULVAR_RECORD(Participant, Id, ParticipantState, AiParticipant)
};

struct PlayGroup {
    Guid Id;
    Guid Owner;
    PlayGroupAccessMode AccessMode{};
    int GroupSize = 0;
    std::vector<Participant> Participants;
    ULVAR_RECORD(PlayGroup, Id, Owner, AccessMode, GroupSize, Participants)
};

/// A match of two, or of one who has no opponent. The game played for it has the match's id.
struct Match {
    std::optional<ulvar::CompactGame> CompactGame;
    Guid Id;
    std::vector<Participant> Participants;
    /// The highest value wins.
    std::optional<Dictionary<Guid, int>> MatchResult;
    ulvar::MatchState MatchState{};
    Text Prefix;
    ULVAR_RECORD(Match, CompactGame, Id, Participants, MatchResult, MatchState, Prefix)
};

struct Round {
    Guid Id;
    std::vector<Match> Matches;
    ULVAR_RECORD(Round, Id, Matches)
};

struct KoTournament {
    Guid Id;
    Text Name;
    std::optional<ulvar::PlayGroup> PlayGroup;
    TimeSpan AutoLaunchOrCancel;
    ulvar::CompetitionState CompetitionState{};
    Text Prefix;
    int MinPlayerCount = 0;
    int MaxPlayerCount = 0;
    Text SerializedAdditionalGameData;
    /// The last one is being played. What happens in them stands in KoTournament.h.
    std::vector<Round> Rounds;
    /// Those who wait for an opponent.
    std::vector<Participant> AvailablePlayers;
    ULVAR_RECORD(KoTournament, Id, Name, PlayGroup, AutoLaunchOrCancel, CompetitionState, Prefix, MinPlayerCount,
                 MaxPlayerCount, SerializedAdditionalGameData, Rounds, AvailablePlayers)
};

}  // namespace ulvar
