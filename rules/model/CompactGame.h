#pragma once

#include "rules/model/PlatformRecords.h"

/// A running game as lists of games show it.
namespace ulvar {

struct CompactPlayerState {
    ulvar::Faction Faction{};
    float Score = 0;
    ULVAR_RECORD(CompactPlayerState, Faction, Score)
};

/// What a game tells of itself; each game has a record of its own.
struct ICompactGameState {
    virtual ~ICompactGameState() = default;
    ULVAR_RECORD(ICompactGameState)
};

struct CompactGameState : ICompactGameState {
    std::vector<int> HexesInPlay;
    std::vector<int> SectorLocationsInPlay;
    /// For each hex in play the faction of its owner, None for nobody's.
    std::vector<int> HexesFaction;
    int MapWidth = 0;
    /// In seat order.
    Dictionary<Guid, CompactPlayerState> Players;
    int RoundIndex = 0;
    ChallengeType Challenge{};
    int ChallengeStars = 0;
    ULVAR_DERIVED_RECORD(CompactGameState, ICompactGameState, HexesInPlay, SectorLocationsInPlay, HexesFaction,
                         MapWidth, Players, RoundIndex, Challenge, ChallengeStars)
};

TypeList<CompactGameState> DerivedRecords(const ICompactGameState*);

struct CompactGame {
    /// Version tag of the stored game.
    Guid ETag;
    Guid Id;
    /// Whose move is awaited.
    std::vector<Guid> CurrentPlayers;
    std::vector<Guid> ReadyPlayers;
    std::vector<Guid> AiPlayers;
    std::optional<std::vector<PlayerIdNamePic>> Players;
    Dictionary<Guid, DateTime> PlayerDueTimes;
    ulvar::GameType GameType{};
    bool GameEnded = false;
    std::shared_ptr<ICompactGameState> GameState;
    Guid CompetitionId;
    ULVAR_RECORD(CompactGame, ETag, Id, CurrentPlayers, ReadyPlayers, AiPlayers, Players, PlayerDueTimes, GameType,
                 GameEnded, GameState, CompetitionId)
};

}  // namespace ulvar
