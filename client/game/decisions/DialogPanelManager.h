#pragma once

#include "client/foundation/widgets/Counter.h"
#include "client/game/panels/GamePanel.h"
#include "client/game/panels/ToWhom.h"
#include "client/ports/game/Decisions.h"

namespace ulvar {

/// The dialog over the board: questions of the rules with yes and no or a number, warnings, and help.
class DialogPanelManager : public GamePanel<ports::DialogPanelManager> {
    Q_OBJECT
    QML_ELEMENT
    QML_UNCREATABLE("The game's room has it")
    Q_PROPERTY(QString title READ Title NOTIFY changed)
    Q_PROPERTY(QString text READ Text NOTIFY changed)
    Q_PROPERTY(QString toggleText READ ToggleText NOTIFY changed)
    Q_PROPERTY(bool toggled MEMBER toggled_ NOTIFY changed)
    Q_PROPERTY(QString counterText READ CounterText NOTIFY changed)
    Q_PROPERTY(ulvar::Counter* counter READ HowMany CONSTANT)
    Q_PROPERTY(bool canCancel READ CanCancel NOTIFY changed)
    Q_PROPERTY(bool warning READ IsWarning NOTIFY changed)
    Q_PROPERTY(bool isQuestion READ IsQuestion NOTIFY changed)

public:
    void ShowMessage(const Message& message) override;
    const Message& Open() const override { return message_; }
    bool IsToggleOn() const override { return toggled_; }
    int CounterValue() const override { return counter_.Value(); }
    void DoYesOrNo(const Guid& playerId, const QString& title, const QString& message) override;
    void Cancel() override;
    void Confirm() override;
    bool Show() override;
    void Hide() override;
    void Reset() override;

    QString Title() const { return IsQuestion() ? ToWhom(message_.Title) : message_.Title; }
    const QString& Text() const { return message_.Text; }
    const QString& ToggleText() const { return message_.ToggleText; }
    const QString& CounterText() const { return message_.CounterText; }
    Counter* HowMany() { return &counter_; }
    bool CanCancel() const { return message_.AllowCancel; }
    bool IsWarning() const { return message_.Warning; }
    /// Whether the dialog holds a question of the rules. The game then waits, and the dialog can be put aside.
    bool IsQuestion() const { return !message_.DisplayOnly; }

    Q_INVOKABLE void confirm() { Confirm(); }
    Q_INVOKABLE void cancel() { Cancel(); }

private:
    void Close(std::function<void()> next);
    void ListChoices();

    Message message_;
    bool isPending_ = false;
    bool toggled_ = false;
    /// A child object, so that the counter outlives the panel that shows it.
    Counter& counter_ = *new Counter(this);
    /// The counter in the action bar, while the bar lists the choices.
    QPointer<Counter> inBar_;
};

}  // namespace ulvar
