#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/Port.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/SocialMessages.h"

#include <QString>

namespace ulvar::ports {

class AchievementsManager : public Port<AchievementsManager> {
public:
    virtual void UnlockAchievement(const std::string& name) {}
    /// Loads the user's achievements from the platform, once. Code that reports an achievement waits for this first, so
    /// that only later ones are announced.
    virtual Promise<> LoadOwn() { return Resolved(); }
    /// Announces the achievements that the user has earned in a game. It is called when the user leaves the game.
    virtual void UnlockQueuedAchievements() {}
};

class RewardsManager : public Port<RewardsManager> {
public:
    /// Counts a finished local game, and only once if its end is shown again. The platform counts online games.
    virtual void ProcessGame(const GamePtr& game, bool scenarioSuccess) {}
    /// Exchanges counted games between this device and the platform. It is called after each sign-in.
    virtual void Init() {}
};

class ChatThreadsManager : public Port<ChatThreadsManager> {
public:
    /// Asks the platform whether the user has unread messages, for the menu's badge. It is called after each sign-in.
    virtual void CheckForMessages() {}
    virtual void NewChatMessageReceived(const NotifyNewChatMessage& message) {}
    /// Called when a friend has invited the user to a game. The invitation is marked in the chat with that friend.
    virtual void NewCustomTwoPlayerGameCreated(const NotifyCustomTwoPlayerGameCreated& message) {}
};

class ProfileManager : public Port<ProfileManager> {
public:
    /// Loads a player's profile and shows it on the open page.
    virtual void OpenPerson(const Guid& id) {}
    /// The id of the player whose profile was loaded last; empty while the page has none.
    virtual Guid ShownFor() const { return {}; }
    /// Signs out. The user is told of notes and plans that are lost by it, unless that was asked before.
    virtual void LogoutClicked(bool wasAsked = false) {}
    /// Deletes the account, after a question.
    virtual void DeleteProfile() {}
};

class SmallProfileManager : public Port<SmallProfileManager> {
public:
    struct Person {
        FriendInfo Account;
        /// Whether the person plays a local game at this device, and has no account.
        bool IsLocal = false;
        /// Whether the card stays with this person after the user has sent a friend request or removed the friend.
        /// Otherwise it then shows the user's own profile.
        bool Stays = false;
    };
    /// Opens the card for a person.
    virtual void Init(const Person& person) {}
    /// The id of the person on the card; empty while it is closed.
    virtual Guid ShownFor() const { return {}; }
    virtual void Close() {}
};

}  // namespace ulvar::ports
