#pragma once

#include "client/foundation/transitions/Tweener.h"
#include "client/menu/people/FriendButtonsManager.h"
#include "client/menu/people/Person.h"
#include "client/menu/profile/StatisticsManager.h"
#include "client/ports/menu/Profile.h"

namespace ulvar {

/// A card about a player, over a game, its chat or a lobby.
class SmallProfileManager : public Manager, public ports::SmallProfileManager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The menu's room has it")
    Q_PROPERTY(ulvar::Tweener* tweener READ Panel CONSTANT)
    Q_PROPERTY(ulvar::FriendButtonsManager* friendship READ Friendship CONSTANT)
    Q_PROPERTY(ulvar::Person person READ Described NOTIFY changed)
    Q_PROPERTY(bool local READ IsLocal NOTIFY changed)
    Q_PROPERTY(bool overBoard READ IsOverBoard NOTIFY changed)
    Q_PROPERTY(ulvar::GameResults results READ Results NOTIFY changed)
    Q_PROPERTY(int place READ Place NOTIFY changed)
    Q_PROPERTY(QString rankName MEMBER rankName_ NOTIFY changed)

public:
    using Shown = ports::SmallProfileManager::Person;

    SmallProfileManager();

    void Init(const Shown& person) override;
    Guid ShownFor() const override { return tweener_.Current() == "Enter" ? shown_.Account.HalvexAccountID : Guid(); }
    void Close() override { tweener_.Exit(); }

    Tweener* Panel() { return &tweener_; }
    FriendButtonsManager* Friendship() { return &friendship_; }
    const ulvar::Person& Described() const { return person_; }
    /// Whether the player is a guest or a computer, who has only a picture and a name.
    bool IsLocal() const { return shown_.IsLocal || shown_.Account.IsAI; }
    static bool IsOverBoard();
    /// The player's results in this game. Empty until the platform has told them.
    const GameResults& Results() const { return results_; }
    /// The player's place among all players, from 1; 0 if it is unknown.
    int Place() const { return place_; }

    Q_INVOKABLE void close() { Close(); }

private:
    void Load();
    /// Called when the user has sent a friend request or ended a friendship. The card then shows the user, or stays as
    /// it is over a chat.
    void GoOn();

    Tweener tweener_;
    FriendButtonsManager friendship_{FriendButtonsManager::Asks::Never};
    Shown shown_;
    ulvar::Person person_;
    GameResults results_;
    int place_ = 0;
    QString rankName_;
};

}  // namespace ulvar
