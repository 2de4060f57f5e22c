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
    virtual void UnlockAchievement(const Guid& userId, const std::string& name, bool checkGame) {}
    /// Asks the platform once what the user has; only what comes later is news. So whoever tells the platform of
    /// something new waits for this first.
    virtual Promise<> LoadOwn() { return Resolved(); }
    /// Somebody leaves a game: what has been earned since the last time is announced.
    virtual void UnlockQueuedAchievements() {}
};

class RewardsManager : public Port<RewardsManager> {
public:
    /// Counts a finished local game, once, however often its end is shown; others are counted by the platform.
    virtual void ProcessGame(const GamePtr& game, bool scenarioSuccess) {}
    /// After each sign-in: this device and the platform tell each other what they have counted.
    virtual void Init() {}
};

class ChatThreadsManager : public Port<ChatThreadsManager> {
public:
    /// After each sign-in: whether something waits to be read, for the menu's badge.
    virtual void CheckForMessages() {}
    virtual void NewChatMessageReceived(const NotifyNewChatMessage& message) {}
    /// A friend invites the user to a game, which marks what the two have written to each other.
    virtual void NewCustomTwoPlayerGameCreated(const NotifyCustomTwoPlayerGameCreated& message) {}
};

class ProfileManager : public Port<ProfileManager> {
public:
    enum class Tab { None = -1, Profile, Friends, Ranking, Replays };
    virtual void Init(const HalvexAccountInfo& profile, bool isOwn, bool canAddFriend, bool acceptRejectFriend,
                      Tab tab) {}
    virtual void LogoutClicked() {}
    /// Asks before.
    virtual void DeleteProfile() {}
};

class ProfilePicChooserManager : public Port<ProfilePicChooserManager> {
public:
    virtual bool Shown() const { return false; }
};

class SmallProfileManager : public Port<SmallProfileManager> {
public:
    struct Person {
        bool IsAI = false;
        bool IsLocal = false;
        Guid Id;
        QString Name;
        std::vector<std::string> AvatarElements;
        int AvatarRank = 0;
        QString ProfilePicUrl;
        /// After the user has asked or removed somebody, the card is about the user. Over a chat it stays.
        bool Stays = false;
    };
    /// Opens it.
    virtual void Init(const Person& person, bool isOwn, bool canAddFriend, bool acceptRejectFriend) {}
    /// Nobody while it is closed.
    virtual Guid ShownFor() const { return {}; }
    virtual void Close() {}
};

}  // namespace ulvar::ports
