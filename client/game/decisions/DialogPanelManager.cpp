#include "client/game/decisions/DialogPanelManager.h"

#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"

#include <algorithm>

namespace ulvar {

void DialogPanelManager::ShowMessage(const Message& message) {
    const bool isHelp = message.DisplayOnly && !message.Warning;
    if (isPending_ && (isHelp || message.DisplayOnly != message_.DisplayOnly)) return Wait(message);
    // A warning says all that the one before it has said, but not what help says.
    if (isPending_ && message.Warning && !message_.Warning) waiting_.insert(waiting_.begin(), message_);
    isPending_ = true;
    message_ = message;
    toggled_ = false;
    counter_.MaxValue = message.CounterMax;
    counter_.SetValueWithoutNotify(message.CounterMax);
    if (IsQuestion()) ListChoices();
    UpdateView();
    Show();
}

/// The game itself waits for a question, so that comes first.
void DialogPanelManager::Wait(const Message& message) {
    const bool isKnown = message.Title == message_.Title ||
                         std::ranges::find(waiting_, message.Title, &Message::Title) != waiting_.end();
    if (!message.DisplayOnly) {
        waiting_.insert(waiting_.begin(), message);
    } else if (!isKnown) {
        waiting_.push_back(message);
    }
}

bool DialogPanelManager::Show() {
    if (!GamePanel::Show()) return false;
    ports::GamePanelManager::Instance().StayOnTop(*this);
    return true;
}

/// For when the dialog is not in view. Help and warnings leave the bar to the pending decision.
void DialogPanelManager::ListChoices() {
    ports::ActionBar& bar = ports::ActionBar::Instance();
    bar.ClearActions();
    bar.ShowChoicesOn(this);
    if (message_.CounterMax > 0) {
        inBar_ = bar.AddCounter(message_.CounterText, message_.CounterMax, 0, message_.CounterMax);
        if (inBar_) connect(inBar_, &Counter::valueChanged, &counter_, &Counter::SetValue);
    }
    const char* yes = message_.AllowCancel ? "Actions/Yes" : "Actions/Confirm";
    bar.AddAction({.Text = Translate(yes), .Act = [this] { confirm(); }, .Sign = "check", .Name = "DialogYes"});
    if (message_.AllowCancel) {
        bar.AddAction(
            {.Text = Translate("Actions/No"), .Act = [this] { Cancel(); }, .Sign = "close", .Name = "DialogNo"});
    }
}

void DialogPanelManager::GoOn() { Close(message_.Confirm); }

void DialogPanelManager::Cancel() { Close(message_.AllowCancel ? message_.Cancel : message_.Confirm); }

/// Nobody has answered it, or read it. What it was about is over, as is what other help waits to tell.
void DialogPanelManager::Hide() {
    isPending_ = false;
    GamePanel::Hide();
    for (const Message& message : std::exchange(waiting_, {})) {
        if (!message.DisplayOnly) ShowMessage(message);
    }
}

void DialogPanelManager::Close(std::function<void()> next) {
    if (!isPending_) return;
    const std::vector<Message> waiting = std::exchange(waiting_, {});
    Hide();
    if (IsQuestion()) {
        ports::CallToActionManager::Instance().SetCallToAction({}, false);
        ports::ActionBar::Instance().ClearActions();
    }
    if (next) next();
    for (const Message& message : waiting) ShowMessage(message);
}

void DialogPanelManager::Reset() {
    GamePanel::Reset();
    waiting_.clear();
    Hide();
}

void DialogPanelManager::DoYesOrNo(const Guid& playerId, const QString& title, const QString& message, bool invert) {
    const auto answer = [playerId, gameId = MessageManager::Instance().GameId()](bool yes) {
        return [=] { MessageManager::Instance().RequestCompleteBoolean(playerId, yes, gameId); };
    };
    ShowMessage(
        {.Title = title, .Text = message, .AllowCancel = true, .Confirm = answer(!invert), .Cancel = answer(invert)});
}

}  // namespace ulvar
