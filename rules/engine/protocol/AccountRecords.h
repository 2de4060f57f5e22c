#pragma once

#include "rules/model/PlatformRecords.h"

/// Accounts as the platform describes them to each other. All times are UTC.
namespace ulvar {

/// When an account was last online, by the prefixes of the platform's games.
struct GamesInfo {
    Dictionary<std::string, DateTime> LastOnlineSpecificGameUTC;
    DateTime LastOnlineGlobalUTC;
    ULVAR_RECORD(GamesInfo, LastOnlineSpecificGameUTC, LastOnlineGlobalUTC)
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

    bool operator==(const FriendInfo& other) const { return HalvexAccountID == other.HalvexAccountID; }
    ULVAR_RECORD(FriendInfo, IsAI, AiLevel, HalvexAccountID, DisplayName, GamesInfo, AvatarElements, AvatarRank,
                 ProfilePicUrl, AcceptedSelf, AcceptedOther, Blocked, FavouriteSelf, FavouriteOther)
};

}  // namespace ulvar
