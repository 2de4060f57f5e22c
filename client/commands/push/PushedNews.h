#pragma once

#include "client/core/Promise.h"
#include "rules/model/PlatformRecords.h"

#include <QStringList>

/// What the platform tells beside the answers of other players. Nothing of it is remembered: whatever comes later looks
/// at the games as they are then.
namespace ulvar::PushedNews {

/// From now on the client follows the news, before all who start to listen later.
void Listen();

// Each group of messages by itself
void ListenToGames();
void ListenToPeople();
void ListenToFriends();
void ListenToService();

// What several of them do

bool IsOnScreen(const HalvexMessageBase& message);
/// People play it, or plan moves on a copy of it.
bool IsAtHand(const HalvexMessageBase& message);
/// Whether it speaks of this game, and not of another one on the platform.
bool IsOfThisGame(const HalvexMessageBase& message);
void LogUnknownGame();
/// Opens an online game, in the place of the one on screen.
void GoToGame(const Guid& gameId);
/// What sentences call the owner of an account; "Somebody" when the platform doesn't say.
Promise<QString> NameOf(const Guid& account);
/// "Okon and Ravi".
QString Join(const QStringList& names);
/// Now, and once more when the platform has counted anew.
void RefreshNextGame();

}  // namespace ulvar::PushedNews
