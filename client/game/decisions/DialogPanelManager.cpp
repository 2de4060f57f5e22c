/*
 * Holds one message at a time and runs the callback for its answer. ShowMessage stores the message
 * and sets isPending_; Confirm and Cancel both go through Close, which does nothing unless a
 * message is pending. A question is also listed in the action bar, whose counter is tied to the
 * dialog's own, so it can be answered in either place.
 */
#include "client/game/decisions/DialogPanelManager.h"

#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"

namespace ulvar {

void DialogPanelManager::ShowMessage(const Message& message) {
    // The game waits for the answer to a question, so help and warnings don't take its place.
    if (isPending_ && IsQuestion() && message.DisplayOnly) return;
    isPending_ = true;
    message_ = message;
    toggled_ = false;
    counter_.MaxValue = message.CounterMax;
    counter_.SetValueWithoutNotify(message.CounterMax);
    if (IsQuestion()) ListChoices();
    UpdateView();
    Show();
}

bool DialogPanelManager::Show() {
    if (!GamePanel::Show()) return false;
    ports::GamePanelManager::Instance().StayOnTop(*this);
    PutAside(false);
    return true;
}

/// Lists the choices of the question in the action bar, for when the dialog is not in view.
void DialogPanelManager::ListChoices() {
    ports::ActionBar& bar = ports::ActionBar::Instance();
    bar.ClearActions();
    bar.ShowChoicesOn(this);
    if (message_.CounterMax > 0) {
        inBar_ = bar.AddCounter(message_.CounterText, message_.CounterMax, message_.CounterMax);
        if (inBar_) {
            // Tied both ways, so CounterValue, which reads counter_, also follows a number set in
            // the bar.
            connect(inBar_, &Counter::valueChanged, &counter_, &Counter::SetValue);
            connect(&counter_, &Counter::valueChanged, inBar_, &Counter::SetValue);
        }
    }
    const char* yes = message_.AllowCancel ? "Actions/Yes" : "Actions/Confirm";
    bar.AddAction({.Text = Translate(yes), .Act = [this] { confirm(); }, .Sign = "check", .Name = "DialogYes"});
    if (message_.AllowCancel) {
        bar.AddAction(
            {.Text = Translate("Actions/No"), .Act = [this] { Cancel(); }, .Sign = "close", .Name = "DialogNo"});
    }
}

void DialogPanelManager::Confirm() { Close(message_.Confirm); }

void DialogPanelManager::Cancel() { Close(message_.AllowCancel ? message_.Cancel : message_.Confirm); }

void DialogPanelManager::Hide() {
    isPending_ = false;
    GamePanel::Hide();
}

// Takes the callback by value, since it may lead to ShowMessage, which overwrites message_ and the
// callback stored there.
void DialogPanelManager::Close(std::function<void()> next) {
    if (!isPending_) return;
    // isPending_ and the old question are cleared before next runs, so that a message opened by
    // next stays open.
    Hide();
    if (IsQuestion()) ports::EndQuestion();
    if (next) next();
}

void DialogPanelManager::Reset() {
    GamePanel::Reset();
    Hide();
}

void DialogPanelManager::DoYesOrNo(const Guid& playerId, const QString& title, const QString& message) {
    // Keeps the game id from the time of the question, so a later answer still names that game.
    const auto answer = [playerId, gameId = MessageManager::Instance().GameId()](bool yes) {
        return [=] { MessageManager::Instance().RequestCompleteBoolean(playerId, yes, gameId); };
    };
    ShowMessage(
        {.Title = title, .Text = message, .AllowCancel = true, .Confirm = answer(true), .Cancel = answer(false)});
}

}  // namespace ulvar
