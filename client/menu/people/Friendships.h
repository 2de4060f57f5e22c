#pragma once

#include "client/core/Promise.h"
#include "rules/protocol/AccountRecords.h"

/// What people do about a friendship. The remembered friends change at once, and change back when the platform refuses
/// or does not answer, which a notice says. Each resolves when the platform has agreed:
///
///     Friendships::Ask(person).Done(this, [this] { … });
namespace ulvar::Friendships {

Promise<> Ask(const FriendInfo& person);
/// Ends a friendship, or takes back a request.
Promise<> Remove(const FriendInfo& person);
Promise<> Accept(const FriendInfo& person);
Promise<> Decline(const FriendInfo& person);

/// Somebody as friends remember them.
FriendInfo PersonOf(const HalvexAccountInfo& account);
/// Of all games on the platform, this one too.
bool PlaysThisGame(const FriendInfo& person);

}  // namespace ulvar::Friendships
