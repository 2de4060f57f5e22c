#pragma once

#include "rules/model/Move.h"
#include "rules/model/PlatformRecords.h"

/// Stored and ended games as the platform hands them out.
namespace ulvar {

/// Any game's stored form, read for what all games have in common.
struct DummyGame {
    std::optional<ulvar::MetaGameInfos> MetaGameInfos;
    std::optional<ulvar::NetworkGameInfos> NetworkGameInfos;
    Guid Id;
    std::optional<std::vector<TurnStep>> TurnSteps;
    std::optional<std::vector<std::shared_ptr<HalvexMessageBase>>> GameSteps;
    Guid CurrentPlayer;
    std::optional<std::vector<Guid>> AwaitingInputFromPlayers;
    std::optional<std::vector<Guid>> AwaitingEndTurnFromPlayers;
    std::optional<std::vector<Guid>> PlayerOrder;
    Guid PlayerOneID;
    Guid PlayerTwoID;
    std::optional<std::vector<Guid>> PlayerGuidsSorted;
    Guid TIdPre;
    Guid TIdPost;
    std::optional<Dictionary<Guid, std::vector<AIActionHolder>>> StoredOfflineActions;
    int GameMessageCount = 0;
    ULVAR_RECORD(DummyGame, MetaGameInfos, NetworkGameInfos, Id, TurnSteps, GameSteps, CurrentPlayer,
                 AwaitingInputFromPlayers, AwaitingEndTurnFromPlayers, PlayerOrder, PlayerOneID, PlayerTwoID,
                 PlayerGuidsSorted, TIdPre, TIdPost, StoredOfflineActions, GameMessageCount)
};

struct ReplayPlayerInfo {
    Text Name;
    std::optional<std::vector<std::string>> AvatarElements{std::in_place};
    int AvatarRank = 0;
    Text ProfilePic;
    int Rank = 0;
    int Elo = 0;
    ULVAR_RECORD(ReplayPlayerInfo, Name, AvatarElements, AvatarRank, ProfilePic, Rank, Elo)
};

/// An ended game that can be watched again. Two are equal when they show the same game.
struct GameReplayData {
    bool Public = true;
    bool Favourite = true;
    Guid GameId;
    DateTime GameStartTime;
    DateTime GameEndTime;
    Dictionary<Guid, ReplayPlayerInfo> PlayerDict;
    std::vector<Guid> PlayerOrder;
    std::optional<std::vector<TurnStep>> TurnSteps;
    std::shared_ptr<IAdditionalGameData> AdditionalGameData;
    /// The version of the rules that the game was played under.
    int Version = 0;
    ulvar::GameType GameType{};

    bool operator==(const GameReplayData& other) const { return GameId == other.GameId; }
    ULVAR_RECORD(GameReplayData, Public, Favourite, GameId, GameStartTime, GameEndTime, PlayerDict, PlayerOrder,
                 TurnSteps, AdditionalGameData, Version, GameType)
};

/// An account's games, each as the text of its stored form.
struct SerializedGamesHolder {
    std::optional<std::vector<std::string>> MyTurnGames;
    std::optional<std::vector<std::string>> EndedGames;
    std::optional<std::vector<std::string>> OtherGames;
    ULVAR_RECORD(SerializedGamesHolder, MyTurnGames, EndedGames, OtherGames)
};

/// One of a stored game's versions.
struct GameEtagPointer {
    Guid GameId;
    Guid Etag;
    ULVAR_RECORD(GameEtagPointer, GameId, Etag)
};

}  // namespace ulvar
