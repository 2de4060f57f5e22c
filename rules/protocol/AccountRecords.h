#pragma once

#include "rules/model/PlatformRecords.h"

/// Accounts as the platform describes them to each other. All times are UTC.
namespace ulvar {

/// When an account was last online, by the prefixes of the platform's games.
struct GamesInfo {
    Dictionary<std::string, DateTime> LastOnlineSpecificGameUTC;
    DateTime LastOnlineGlobalUTC;

    std::vector<std::string> Games() const;
    bool IsUsingGame(const std::string& prefix) const { return LastOnlineSpecificGameUTC.Contains(prefix); }
    void SetLastOnline(const std::string& identifier, Clock utcNow);

    ULVAR_RECORD(GamesInfo, LastOnlineSpecificGameUTC, LastOnlineGlobalUTC)
    template <class Visitor>
    static void ForEachComputedMember(Visitor&& visit) {
        visit("Games", &GamesInfo::Games);
    }
};

/// The profile of an account. Two are equal when their accounts are.
struct HalvexAccountInfo {
    Guid HalvexId;
    ulvar::GamesInfo GamesInfo;
    Text DisplayName;
    /// Names of profile elements, whatever their case.
    std::optional<std::vector<std::string>> UnlockedElements{std::in_place};
    std::optional<std::vector<std::string>> AvatarElements{std::in_place};
    int AvatarRank = 0;
    Text ProfilePicUrl;
    Text FramePicUrl;
    Text BadgePicUrl;
    Text CornerPicUrl;
    Text Language;

    std::vector<std::string> GetAllAvailableGamePrefixes() const { return GamesInfo.Games(); }
    /// Each prefix, a bar, and the date and time in the reader's own form.
    std::vector<std::string> GetAllAvailableGamePrefixesWithLastOnline(std::string (*format)(DateTime)) const;

    bool operator==(const HalvexAccountInfo& other) const { return HalvexId == other.HalvexId; }
    ULVAR_RECORD(HalvexAccountInfo, HalvexId, GamesInfo, DisplayName, UnlockedElements, AvatarElements, AvatarRank,
                 ProfilePicUrl, FramePicUrl, BadgePicUrl, CornerPicUrl, Language)
};

/// Another user as the signed-in account sees them: a contact, a friend, a request or a computer seat. Two are equal
/// when their accounts are.
struct FriendInfo {
    bool IsAI = false;
    int AiLevel = 0;
    Guid HalvexAccountID;
    Text DisplayName;
    ulvar::GamesInfo GamesInfo;
    std::optional<std::vector<std::string>> AvatarElements{std::in_place};
    int AvatarRank = 0;
    Text ProfilePicUrl;
    /// Both accepted: a friend. One of them: a request by that one.
    bool AcceptedSelf = false;
    bool AcceptedOther = false;
    bool Blocked = false;
    bool FavouriteSelf = false;
    bool FavouriteOther = false;

    bool IsFriend() const { return AcceptedSelf && AcceptedOther; }
    bool operator==(const FriendInfo& other) const { return HalvexAccountID == other.HalvexAccountID; }
    ULVAR_RECORD(FriendInfo, IsAI, AiLevel, HalvexAccountID, DisplayName, GamesInfo, AvatarElements, AvatarRank,
                 ProfilePicUrl, AcceptedSelf, AcceptedOther, Blocked, FavouriteSelf, FavouriteOther)
};

struct Profile {
    ulvar::FriendInfo FriendInfo;

    bool operator==(const Profile&) const = default;
    ULVAR_RECORD(Profile, FriendInfo)
};

/// A user in the lists of competitions. Two are equal when their accounts are.
struct IdNamePicTuple {
    Guid AccountId;
    Text DisplayName;
    Text ProfilePic;

    std::string ToString() const { return DisplayName.value_or(""); }
    bool operator==(const IdNamePicTuple& other) const { return AccountId == other.AccountId; }
    ULVAR_RECORD(IdNamePicTuple, AccountId, DisplayName, ProfilePic)
};

/// How far an account has come with one achievement.
struct AchievementTuple {
    Text Name;
    int Count = 0;
    bool Unlocked = false;
    ULVAR_RECORD(AchievementTuple, Name, Count, Unlocked)
};

/// An account's achievements by their names.
struct AchievementInfo {
    std::optional<Dictionary<std::string, AchievementTuple>> TriggeredAchievements{std::in_place};
    int GamerScore = 0;
    ULVAR_RECORD(AchievementInfo, TriggeredAchievements, GamerScore)
};

/// Authorises merging the named account into another one.
struct AccountMergeKeySet {
    Text Key;
    Text AccountName;
    ULVAR_RECORD(AccountMergeKeySet, Key, AccountName)
};

/// One row of a ranking.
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

/// The best ten, and the rows around the account that asks.
struct RankingInfo {
    std::optional<std::vector<RankingEntry>> Top10;
    std::optional<std::vector<RankingEntry>> MySegment;
    int MyRank = 0;
    Text MyRankName;
    ULVAR_RECORD(RankingInfo, Top10, MySegment, MyRank, MyRankName)
};

/// Results of local games against computer players under one setting. Two are equal when their settings are.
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

struct TwoPlayerGameParameters {
    Text Name1;
    Text Name2;
    Guid Id1;
    Guid Id2;
    Text Pic1;
    Text Pic2;
    ULVAR_RECORD(TwoPlayerGameParameters, Name1, Name2, Id1, Id2, Pic1, Pic2)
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
