#pragma once

#include "client/core/Manager.h"
#include "client/core/Promise.h"
#include "rules/protocol/AccountRecords.h"

#include <QtQml/qqmlregistration.h>

namespace ulvar {

/// What the user can do about the friendship with one person, as `FriendButtons` draws it. The owner of this object
/// shows the person, and handles `done`.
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
    /// Whether the user has to confirm before a person is asked or removed.
    enum class Asks { First, Never };

    explicit FriendButtonsManager(Asks asks);

    /// Shows the buttons for a person, as the list of friends knows the friendship. The user has none, and neither has
    /// a person without an id.
    void Show(const FriendInfo& person);
    /// Shows that the person has just been asked or removed, and can't be asked again now.
    void Rest();

    bool CanAdd() const { return relation_ == Relation::Stranger; }
    bool WasAsked() const { return relation_ == Relation::Asked; }
    bool CanRemove() const { return relation_ == Relation::Friend || IsUnanswered(); }
    /// Whether the person has still to answer the user's request. Removing the person takes the request back.
    bool IsUnanswered() const { return relation_ == Relation::Unanswered; }
    bool CanAnswer() const { return relation_ == Relation::AsksUser; }
    bool IsBusy() const { return isBusy_; }

    Q_INVOKABLE void add();
    Q_INVOKABLE void remove();
    Q_INVOKABLE void accept();
    Q_INVOKABLE void decline();

Q_SIGNALS:
    /// The platform has accepted a change, and the same person is still shown. `isAnswer` says that the user has
    /// answered the person's request.
    void done(bool isAnswer);

private:
    enum class Relation { None, Stranger, Asked, Unanswered, Friend, AsksUser };
    static Relation RelationTo(const Guid& person);
    using Action = Promise<> (*)(const FriendInfo& person);
    void AskBefore(const char* question, Action action);
    void Do(Action action);

    Asks asks_;
    FriendInfo person_;
    Relation relation_ = Relation::None;
    bool isBusy_ = false;
};

}  // namespace ulvar
