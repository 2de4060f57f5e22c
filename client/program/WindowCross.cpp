#include "client/program/WindowCross.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Screen.h"

#include <QEvent>

namespace ulvar {

namespace {

/// The longest wait for the platform before the window closes.
constexpr double LongestFarewellSeconds = 3;

}  // namespace

WindowCross::WindowCross(QWindow& window) : window_(window) { window.installEventFilter(this); }

bool WindowCross::eventFilter(QObject*, QEvent* event) {
    if (event->type() != QEvent::Close || mayClose_) return false;
    event->ignore();
    const auto* sent = std::get_if<TurnOnItsWay>(&MessageManager::Instance().LastTurn);
    const Promise<> turn = sent ? sent->Answer : Resolved();
    const Guid gameId = sent ? sent->GameId : Guid();
    // The user may have begun a turn in another game.
    const auto leave = [this] {
        farewell_.Begin();
        ports::MainGameScreenManager::Instance().Leave().Done([this] { Close(); });
    };
    if (turn.IsFulfilled()) return leave(), true;
    const std::function<void()> uncover = Cover(this, Translate("Generic/SendingTurnBeforeEnd"), leave,
                                                LongestFarewellSeconds, Translate("Generic/CloseNow"));
    farewell_.Begin();
    turn.Always(farewell_, [=, this] {
        uncover();
        // The user is asked what to do with the turn, or a notice has told that it may not have arrived.
        const MessageManager& port = MessageManager::Instance();
        if (port.HasFailedTurnOf(gameId) || (turn.IsRejected() && !port.IsSendingTurnOf(gameId))) return;
        // The turn may have been sent again, which takes another wait.
        window_.close();
    });
    return true;
}

/// Closes the window, but asks first if a game would be lost.
void WindowCross::Close() {
    if (GameHolder::Instance().SaveAll()) return CloseNow();
    ports::YesNoActionPanelManager::Instance()
        .Show({Translate("Game/Really quit unsaved")})
        .Done(this, [this](bool yes) {
            if (yes) CloseNow();
        });
}

void WindowCross::CloseNow() {
    Lifecycle::SendNotesAndPlansOrAsk().Done(this, [this] { Finish(); });
}

void WindowCross::Finish() {
    // The window can't be closed inside of the close event that has led here.
    FrameLoop::Instance().NextFrame(this, [this] {
        mayClose_ = true;
        window_.close();
        mayClose_ = false;
    });
}

}  // namespace ulvar
