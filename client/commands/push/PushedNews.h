#pragma once

#include "client/core/Promise.h"
#include "rules/model/PlatformRecords.h"
#include "rules/protocol/GeneralSignals.h"

#include <QStringList>

/// News from the platform, except players' answers. No news is stored: each message changes the games at once.
namespace ulvar::PushedNews {

/// Starts to listen to the news. This listener hears each message before all listeners that are added later.
void Listen();

// One function for each group of messages
void ListenToGames();
void ListenToPeople();
void ListenToFriends();
void ListenToService();

// Helpers for several groups

bool IsOnScreen(const HalvexMessageBase& message);
/// Whether the message is about the game that the user plays, or for which the user plans moves on a copy.
bool IsAtHand(const HalvexMessageBase& message);
/// Whether the message is about this game, and not about another one on the platform.
bool IsOfThisGame(const HalvexMessageBase& message);
void LogUnknownGame();
/// Opens an online game. Rejected if the user doesn't get there: to end a turn in another game, or because the game
/// couldn't be loaded.
Promise<> GoToGame(const Guid& gameId);
/// The name of an account's owner for use in a sentence, or "Somebody" when the platform doesn't say.
Promise<QString> NameOf(const Guid& account);
/// Joins names as in "Okon and Ravi".
QString Join(const QStringList& names);
/// Asks for the game's messages from this number on. They are pushed again. If the platform doesn't have the game any
/// more, the user is led out of it.
Promise<EmptySignal> AskForMessages(const Guid& gameId, int first);
/// Why this game couldn't be loaded, for the user: who has declined it, or else the text of this term.
QString WhyNotLoaded(const Guid& gameId, const char* term);
/// Updates the button to the next game, at once and again when the platform has counted anew.
void RefreshNextGame();

}  // namespace ulvar::PushedNews
