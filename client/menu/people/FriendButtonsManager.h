#pragma once

#include "client/core/Manager.h"
#include "client/core/Promise.h"
#include "rules/protocol/AccountRecords.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// What can be done about a friendship with one person, as `FriendButtons` draws it. Whoever shows the person has one,
/// and decides what comes afterwards.
class FriendButtonsManager : public Manager {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("Whoever shows the person has it")
    Q_PROPERTY(bool canAdd READ CanAdd NOTIFY changed)
    Q_PROPERTY(bool asked READ WasAsked NOTIFY changed)
    Q_PROPERTY(bool canRemove READ CanRemove NOTIFY changed)
    Q_PROPERTY(bool unanswered READ IsUnanswered NOTIFY changed)
    Q_PROPERTY(bool canAnswer READ CanAnswer NOTIFY changed)
    Q_PROPERTY(bool busy READ IsBusy NOTIFY changed)

public:
    /// What the person is to the user. Nothing can be done about the user, guests and computers. Somebody who was just
    /// asked or removed cannot be asked, but the button stays.
    enum class Relation { None, Stranger, Asked, Friend, AsksUser };
    /// As the flags say with which people are shown.
    static Relation RelationTo(bool isOwn, bool canAddFriend, bool acceptRejectFriend);
    /// A question may come before somebody is asked or removed.
    enum class Asks { First, Never };

    explicit FriendButtonsManager(Asks asks) : asks_(asks) {}

    void Show(const FriendInfo& person, Relation relation);

    bool CanAdd() const { return relation_ == Relation::Stranger; }
    bool WasAsked() const { return relation_ == Relation::Asked; }
    bool CanRemove() const { return relation_ == Relation::Friend; }
    /// The person has not answered the user's request yet. Removing them takes it back.
    bool IsUnanswered() const { return isUnanswered_; }
    bool CanAnswer() const { return relation_ == Relation::AsksUser; }
    /// The platform has not answered yet.
    bool IsBusy() const { return isBusy_; }

    Q_INVOKABLE void add();
    Q_INVOKABLE void remove();
    Q_INVOKABLE void accept();
    Q_INVOKABLE void decline();

Q_SIGNALS:
    void changed();
    /// The platform has agreed, and this person is still shown. `isAnswer`: the person had asked.
    void done(bool isAnswer);

private:
    using Action = Promise<> (*)(const FriendInfo& person);
    void AskBefore(const char* question, Action action);
    void Do(Action action);

    Asks asks_;
    FriendInfo person_;
    Relation relation_ = Relation::None;
    bool isUnanswered_ = false;
    bool isBusy_ = false;
};

}  // namespace ulvar
