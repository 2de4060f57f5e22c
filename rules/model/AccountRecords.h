#pragma once

#include "rules/model/PlatformRecords.h"

/// What the platform keeps about accounts: friends, invitations, rankings and results.
namespace ulvar {

/// When an account was last online, in each game and anywhere.
struct GamesInfo {
    Dictionary<std::string, DateTime> LastOnlineSpecificGameUTC;
    DateTime LastOnlineGlobalUTC;

    /// The games in which the account has been online.
    std::vector<std::string> Games() const {
        std::vector<std::string> games;
        for (const auto& [game, time] : LastOnlineSpecificGameUTC) games.push_back(game);
        return games;
    }
    template <class Visitor>
    static void ForEachComputedMember(Visitor&& visit) {
        visit("Games", &GamesInfo::Games);
    }
    ULVAR_RECORD(GamesInfo, LastOnlineSpecificGameUTC, LastOnlineGlobalUTC)
};

/// Another account as the signed-in one sees it: a contact, a friend or a computer player. Friends have accepted each
/// other.
struct FriendInfo {
    bool IsAI = false;
    int AiLevel = 0;
    Guid HalvexAccountID;
    Text DisplayName;
    std::optional<ulvar::GamesInfo> GamesInfo{std::in_place};
    std::optional<std::vector<std::string>> AvatarElements{std::in_place};
    int AvatarRank = 0;
    Text ProfilePicUrl;
    bool AcceptedSelf = false;
    bool AcceptedOther = false;
    bool Blocked = false;
    bool FavouriteSelf = false;
    bool FavouriteOther = false;
    ULVAR_RECORD(FriendInfo, IsAI, AiLevel, HalvexAccountID, DisplayName, GamesInfo, AvatarElements, AvatarRank,
                 ProfilePicUrl, AcceptedSelf, AcceptedOther, Blocked, FavouriteSelf, FavouriteOther)
};

/// An invitation to a game with chosen players.
struct CustomGameDescription {
    Guid GameId;
    Guid Creator;
    std::optional<std::vector<FriendInfo>> Invitees;
    int TurnTimeInMinutes = 0;
    Text GamePrefix;
    ulvar::GameType GameType{};
    /// In seat order.
    std::optional<std::vector<PlayerIdNamePic>> SortedPlayerNamePairs;
    /// The settings, as a record and as its JSON.
    std::shared_ptr<IAdditionalGameData> AdditionalGameData;
    Text SerializedAdditionalGameData;
    ulvar::CustomGameTimeoutMode CustomGameTimeoutMode{};
    ulvar::RankedGameTimeMode RankedGameTimeMode{};
    ULVAR_RECORD(CustomGameDescription, GameId, Creator, Invitees, TurnTimeInMinutes, GamePrefix, GameType,
                 SortedPlayerNamePairs, AdditionalGameData, SerializedAdditionalGameData, CustomGameTimeoutMode,
                 RankedGameTimeMode)
};

/// Which settings must match when a lobby is searched for; each game adds its own in a derived record.
struct IAdditionalGameDataFilter {
    bool GameType = false;

    virtual ~IAdditionalGameDataFilter() = default;
    ULVAR_RECORD(IAdditionalGameDataFilter, GameType)
};

struct RankingEntry {
    Guid AccountId;
    Text DisplayName;
    int EloScore = 0;
    Text RankName;
    int WonMatches = 0;
    int LostMatches = 0;
    int Rank = 0;
    ULVAR_RECORD(RankingEntry, AccountId, DisplayName, EloScore, RankName, WonMatches, LostMatches, Rank)
};

/// The ranking for one account: the best ten and its neighbours.
struct RankingInfo {
    std::optional<std::vector<RankingEntry>> Top10;
    std::optional<std::vector<RankingEntry>> MySegment;
    int MyRank = 0;
    Text MyRankName;
    ULVAR_RECORD(RankingInfo, Top10, MySegment, MyRank, MyRankName)
};

/// The counters of an account's statistics in any game.
struct DummyStatistics {
    int PlayedMatches = 0;
    int WonMatches = 0;
    int LostMatches = 0;
    int PlayedFriendlyMatches = 0;
    int WonFriendlyMatches = 0;
    int LostFriendlyMatches = 0;
    int HighestELOScore = 0;
    int CurrentELOScore = 0;
    ULVAR_RECORD(DummyStatistics, PlayedMatches, WonMatches, LostMatches, PlayedFriendlyMatches, WonFriendlyMatches,
                 LostFriendlyMatches, HighestELOScore, CurrentELOScore)
};

struct TwoPlayerGameParameters {
    Text Name1;
    Text Name2;
    Guid Id1;
    Guid Id2;
    Text Pic1;
    Text Pic2;
    ULVAR_RECORD(TwoPlayerGameParameters, Name1, Name2, Id1, Id2, Pic1, Pic2)
};

/// Results against computer players in one setting. Two are equal when their settings are.
struct LocalAiStatistics {
    int AiLevel = 0;
    int AiCount = 0;
    int Scenario = 0;
    int Games = 0;
    int Won = 0;
    int Highscore = 0;

    bool operator==(const LocalAiStatistics& other) const {
        return AiLevel == other.AiLevel && AiCount == other.AiCount && Scenario == other.Scenario;
    }
    ULVAR_RECORD(LocalAiStatistics, AiLevel, AiCount, Scenario, Games, Won, Highscore)
};

/// Authorises merging the named account into another.
struct AccountMergeKeySet {
    Text Key;
    Text AccountName;
    ULVAR_RECORD(AccountMergeKeySet, Key, AccountName)
};

}  // namespace ulvar

template <>
struct std::hash<ulvar::LocalAiStatistics> {
    std::size_t operator()(const ulvar::LocalAiStatistics& statistics) const {
        std::uint32_t code = 17;
        for (int setting : {statistics.AiLevel, statistics.AiCount, statistics.Scenario})
            code = code * 23 + static_cast<std::uint32_t>(setting);
        return code;
    }
};
