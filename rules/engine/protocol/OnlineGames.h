#pragma once

#include "rules/engine/protocol/AccountRecords.h"
#include "rules/model/Move.h"

/// Online games as they are ordered and as they are kept.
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

}  // namespace ulvar
