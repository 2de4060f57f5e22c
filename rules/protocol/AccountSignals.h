/*
 * Holds plain data records for account, friend and statistics calls, all derived from
 * HalvexBaseSignal and without logic beyond their constructors. Each closes with a
 * ULVAR_DERIVED_RECORD line that names its type, base and fields, so a new field has to be added
 * there as well. Optional members can tell an absent value from an empty one. Where a member
 * shares its type's name, the type is written with ulvar:: because the member hides it inside the
 * struct.
 */
#pragma once

#include "rules/model/Player.h"
#include "rules/protocol/AccountRecords.h"
#include "rules/protocol/Signal.h"

/// Payloads of calls about accounts, friends and statistics.
namespace ulvar {

// The own account

struct AccountInfoSignal : HalvexBaseSignal {
    std::optional<HalvexAccountInfo> AccountInfo;
    // Separate from the AvatarRank inside AccountInfo; nothing here keeps the two equal.
    int AvatarRank = 0;
    ULVAR_DERIVED_RECORD(AccountInfoSignal, HalvexBaseSignal, AccountInfo, AvatarRank)
};

struct AvailableProfilePicsSignal : HalvexBaseSignal {
    std::optional<Dictionary<std::string, int>> AvailablePics;
    std::optional<std::vector<std::string>> AdditionalPics;
    ULVAR_DERIVED_RECORD(AvailableProfilePicsSignal, HalvexBaseSignal, AvailablePics, AdditionalPics)
};

struct SetProfileNameAndImageSignal : HalvexBaseSignal {
    Text NewImage;
    Text NewName;

    SetProfileNameAndImageSignal() = default;
    // Takes the name first although the image is declared first. Both are Text, so swapped
    // arguments would compile unnoticed.
    SetProfileNameAndImageSignal(Text newName, Text newImage)
        : NewImage(std::move(newImage)), NewName(std::move(newName)) {}
    ULVAR_DERIVED_RECORD(SetProfileNameAndImageSignal, HalvexBaseSignal, NewImage, NewName)
};

struct SetDisplayNameAnswerSignal : HalvexBaseSignal {
    bool Done = false;
    bool NameChanged = false;
    Text DisplayName;
    Text ErrorCode;
    ULVAR_DERIVED_RECORD(SetDisplayNameAnswerSignal, HalvexBaseSignal, Done, NameChanged, DisplayName, ErrorCode)
};

struct SignPrivacyPolicySignal : HalvexBaseSignal {
    bool AcceptEula = false;
    bool AcceptPrivacyPolicy = false;
    bool AcceptTermsOfUse = false;
    ULVAR_DERIVED_RECORD(SignPrivacyPolicySignal, HalvexBaseSignal, AcceptEula, AcceptPrivacyPolicy, AcceptTermsOfUse)
};

struct MergeInfosSignal : HalvexBaseSignal {
    std::optional<ulvar::AccountMergeKeySet> AccountMergeKeySet;

    MergeInfosSignal() = default;
    // Takes the set by value and moves it in, so a caller can hand over a temporary without a
    // copy.
    explicit MergeInfosSignal(ulvar::AccountMergeKeySet set) : AccountMergeKeySet(std::move(set)) {}
    ULVAR_DERIVED_RECORD(MergeInfosSignal, HalvexBaseSignal, AccountMergeKeySet)
};

struct GuidAndPrefixSignal : HalvexBaseSignal {
    Guid AccountId;
    Text Prefix;

    GuidAndPrefixSignal() = default;
    // A plain string always gives a set Prefix, even when the string is empty; the default
    // constructor leaves it absent.
    GuidAndPrefixSignal(const Guid& id, std::string prefix) : AccountId(id), Prefix(std::move(prefix)) {}
    ULVAR_DERIVED_RECORD(GuidAndPrefixSignal, HalvexBaseSignal, AccountId, Prefix)
};

// Friends

struct FriendInfoSignal : HalvexBaseSignal {
    std::optional<ulvar::FriendInfo> FriendInfo;

    FriendInfoSignal() = default;
    explicit FriendInfoSignal(ulvar::FriendInfo friendInfo) : FriendInfo(std::move(friendInfo)) {}
    ULVAR_DERIVED_RECORD(FriendInfoSignal, HalvexBaseSignal, FriendInfo)
};

struct FriendInfosSignal : HalvexBaseSignal {
    std::optional<std::vector<FriendInfo>> Friends;
    ULVAR_DERIVED_RECORD(FriendInfosSignal, HalvexBaseSignal, Friends)
};

struct AnswerFriendRequestSignal : HalvexBaseSignal {
    /// The account that asked.
    Guid FriendRequestId;
    // Accept and Block are independent flags, and nothing here rules out both being set.
    bool Accept = false;
    bool Block = false;

    AnswerFriendRequestSignal() = default;
    // Both flags are bool, so their order matters at the call; the account comes last although it
    // is declared first.
    AnswerFriendRequestSignal(bool accept, bool block, const Guid& accountId)
        : FriendRequestId(accountId), Accept(accept), Block(block) {}
    ULVAR_DERIVED_RECORD(AnswerFriendRequestSignal, HalvexBaseSignal, FriendRequestId, Accept, Block)
};

struct SearchForUsersWithDisplayNameAnswerSignal : HalvexBaseSignal {
    Text DisplayName;
    std::optional<std::vector<HalvexAccountInfo>> Users;
    ULVAR_DERIVED_RECORD(SearchForUsersWithDisplayNameAnswerSignal, HalvexBaseSignal, DisplayName, Users)
};

// Statistics, rankings and achievements

/// Asks for an account's statistics in the game with this prefix.
struct StatisticsSignal : HalvexBaseSignal {
    Guid UserId;
    Text Game;
    bool ConvertToBaseStatistics = false;
    ULVAR_DERIVED_RECORD(StatisticsSignal, HalvexBaseSignal, UserId, Game, ConvertToBaseStatistics)
};

struct StatisticsReplySignal : HalvexBaseSignal {
    // Held through a pointer to the base type, so different kinds of statistics fit in the same
    // signal. It is null until set, and copies of the signal share one object.
    std::shared_ptr<IGameStatistics> GameStatistics;
    std::optional<std::vector<std::string>> AllAchievements;
    std::optional<std::vector<std::string>> UnlockedAchievements;
    ULVAR_DERIVED_RECORD(StatisticsReplySignal, HalvexBaseSignal, GameStatistics, AllAchievements, UnlockedAchievements)
};

/// A finished local game against computer players.
struct InsertLocalAiStatisticsSignal : HalvexBaseSignal {
    // The level, the count and the scenario are the same three fields that LocalAiStatistics
    // compares and hashes, so together they identify the setting a result belongs to.
    int AiLevel = 0;
    int AiCount = 0;
    int Scenario = 0;
    // The outcome of one game, where LocalAiStatistics holds counts and a highscore.
    bool Won = false;
    int Score = 0;
    ULVAR_DERIVED_RECORD(InsertLocalAiStatisticsSignal, HalvexBaseSignal, AiLevel, AiCount, Scenario, Won, Score)
};

struct LocalAiStatisticsReplySignal : HalvexBaseSignal {
    std::optional<std::vector<ulvar::LocalAiStatistics>> LocalAiStatistics;
    ULVAR_DERIVED_RECORD(LocalAiStatisticsReplySignal, HalvexBaseSignal, LocalAiStatistics)
};

struct RankingReplySignal : HalvexBaseSignal {
    std::optional<ulvar::RankingInfo> RankingInfo;
    ULVAR_DERIVED_RECORD(RankingReplySignal, HalvexBaseSignal, RankingInfo)
};

struct RankNameReplySignal : HalvexBaseSignal {
    Text RankName;
    ULVAR_DERIVED_RECORD(RankNameReplySignal, HalvexBaseSignal, RankName)
};

struct AchievementsInfoSignal : HalvexBaseSignal {
    std::optional<ulvar::AchievementInfo> AchievementInfo;
    ULVAR_DERIVED_RECORD(AchievementsInfoSignal, HalvexBaseSignal, AchievementInfo)
};

}  // namespace ulvar
