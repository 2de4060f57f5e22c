#pragma once

#include "rules/base/TypeNamed.h"
#include "rules/model/Move.h"
#include "rules/protocol/AccountRecords.h"
#include "rules/protocol/StoredGameRecords.h"

/// Online games as they are ordered, kept and listed.
namespace ulvar {

/// The set-up of a custom game. A client sends its settings as text, the platform fills the rest.
struct CustomGameDescription {
    Guid GameId;
    Guid Creator;
    std::optional<std::vector<FriendInfo>> Invitees;
    int TurnTimeInMinutes = 0;
    Text GamePrefix;
    ulvar::GameType GameType{};
    /// The seats in seat order.
    std::optional<std::vector<PlayerIdNamePic>> SortedPlayerNamePairs;
    std::shared_ptr<IAdditionalGameData> AdditionalGameData;
    Text SerializedAdditionalGameData;
    ulvar::CustomGameTimeoutMode CustomGameTimeoutMode{};
    ulvar::RankedGameTimeMode RankedGameTimeMode{};
    ULVAR_RECORD(CustomGameDescription, GameId, Creator, Invitees, TurnTimeInMinutes, GamePrefix, GameType,
                 SortedPlayerNamePairs, AdditionalGameData, SerializedAdditionalGameData, CustomGameTimeoutMode,
                 RankedGameTimeMode)
};

/// A stored online game: its recorded turns, and what the turns do not hold. A game is rebuilt from it.
struct TurnStepAdditionalDataTuple {
    std::optional<std::vector<TurnStep>> TurnSteps;
    std::shared_ptr<IAdditionalGameData> AdditionalGameData;
    std::optional<std::vector<Guid>> ReadyPlayers;
    int AdditionalTimePerTurnInMinutes = 0;
    ulvar::RankedGameTimeMode RankedGameTimeMode{};
    std::optional<Dictionary<Guid, TimeSpan>> PlayerTurnTimeQuotas;
    /// Of the rules.
    int Version = 0;
    std::optional<std::vector<MatchResult>> EloMatchResults;
    Guid Etag;
    /// Seats that are computer players from the start.
    std::optional<std::vector<Guid>> PureAIPlayers;
    std::optional<Dictionary<Guid, std::vector<AIActionHolder>>> StoredOfflineActions;
    std::optional<NetworkGameInfos> MigrationNetworkGameInfos;
    ULVAR_RECORD(TurnStepAdditionalDataTuple, TurnSteps, AdditionalGameData, ReadyPlayers,
                 AdditionalTimePerTurnInMinutes, RankedGameTimeMode, PlayerTurnTimeQuotas, Version, EloMatchResults,
                 Etag, PureAIPlayers, StoredOfflineActions, MigrationNetworkGameInfos)
};

// Lists of games

struct CompactPlayerState {
    ulvar::Faction Faction{};
    float Score = 0;
    ULVAR_RECORD(CompactPlayerState, Faction, Score)
};

/// What a list of games shows of this one's board and players.
struct CompactGameState {
    std::optional<std::vector<int>> HexesInPlay;
    std::optional<std::vector<int>> SectorLocationsInPlay;
    /// For each hex in play the faction of its first owner.
    std::optional<std::vector<int>> HexesFaction;
    int MapWidth = 0;
    std::optional<Dictionary<Guid, CompactPlayerState>> Players;
    int RoundIndex = 0;
    ChallengeType Challenge{};
    int ChallengeStars = 0;
    ULVAR_RECORD(CompactGameState, HexesInPlay, SectorLocationsInPlay, HexesFaction, MapWidth, Players, RoundIndex,
                 Challenge, ChallengeStars)
};

/// An entry of a list of games.
struct CompactGame {
    Guid ETag;
    Guid Id;
    /// Those whose move is awaited.
    std::optional<std::vector<Guid>> CurrentPlayers{std::in_place};
    std::optional<std::vector<Guid>> ReadyPlayers{std::in_place};
    std::optional<std::vector<Guid>> AiPlayers{std::in_place};
    std::optional<std::vector<PlayerIdNamePic>> Players;
    std::optional<Dictionary<Guid, DateTime>> PlayerDueTimes{std::in_place};
    ulvar::GameType GameType{};
    bool GameEnded = false;
    TypeNamed<CompactGameState> GameState;
    Guid CompetitionId;
    ULVAR_RECORD(CompactGame, ETag, Id, CurrentPlayers, ReadyPlayers, AiPlayers, Players, PlayerDueTimes, GameType,
                 GameEnded, GameState, CompetitionId)
};

}  // namespace ulvar
