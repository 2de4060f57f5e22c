#pragma once

#include "client/core/Promise.h"
#include "rules/protocol/AccountRecords.h"
#include "rules/protocol/LobbyRecords.h"

/// Changes friendships. The list of friends on this device changes at once, and changes back with a notification when
/// the platform refuses or doesn't answer. Without an answer it is also loaded anew. Each promise resolves when the
/// platform has accepted the change, and rejects when the list is right again:
///
///     Friendships::Ask(person).Done(this, [this] { … });
namespace ulvar::Friendships {

Promise<> Ask(const FriendInfo& person);
/// Ends a friendship, or takes back a request.
Promise<> Remove(const FriendInfo& person);
Promise<> Accept(const FriendInfo& person);
Promise<> Decline(const FriendInfo& person);

/// Calls `update` whenever somebody else has changed a friendship, or may have done so while the line was broken.
void Follow(const QObject* owner, const std::function<void()>& update);

/// The account as an entry for the list of friends.
FriendInfo PersonOf(const HalvexAccountInfo& account);
FriendInfo PersonOf(const LobbyPlayer& player);
/// Whether the person has played this game, and not only others on the platform.
bool PlaysThisGame(const FriendInfo& person);

}  // namespace ulvar::Friendships
