#include "client/foundation/dialogs/LoadingBlockerManager.h"

#include "client/core/Db.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"

#include <execinfo.h>

namespace ulvar {

namespace {

/// Logs which code has covered the screen, for developers who look for a cover that stays. Function names are missing
/// in the log; addr2line finds the places.
void LogCaller() {
    if (!ParameterHolder::DebugBuild) return;
    std::array<void*, 16> frames;
    const int count = backtrace(frames.data(), frames.size());
    const std::unique_ptr<char*, decltype(&std::free)> places(backtrace_symbols(frames.data(), count), &std::free);
    QStringList stack;
    for (int i = 1; i < count && places; i++) stack += QString(places.get()[i]).section('/', -1).section(' ', 0, 0);
    Db::Log("Loading Blocker called from: " + stack.join(' '));
}

}  // namespace

void LoadingBlockerManager::ShowBlock(const QString& text) {
    LogCaller();
    constexpr double patienceSeconds = 15;
    liesOverForced_ = forced_ != nullptr;
    ForgetDelays();
    button_ = Translate("Generic/Cancel");
    action_ = {};
    ShowAfter(patienceSeconds, buttonVisible_);
    waiting_ = true;
    Open(text, 0, false);
}

void LoadingBlockerManager::ShowBlock(const QString& text, const QString& button, std::function<void()> action,
                                      double buttonDelay, bool force, double panelDelay, bool large) {
    LogCaller();
    const auto again = [=, this] { ShowBlock(text, button, action, buttonDelay, force, panelDelay, large); };
    if (forced_ && force) {
        unread_.push_back(again);
        if (liesOverForced_) Leave();
        return;
    }
    if (forced_) {
        return Db::LogError("Cannot show LoadingBlock, because " + text_ + " is set to forceStayOnTop");
    }
    ForgetDelays();
    if (force) forced_ = again;
    button_ = button;
    action_ = std::move(action);
    ShowAfter(buttonDelay, buttonVisible_);
    waiting_ = !buttonVisible_;
    Open(text, panelDelay, large);
}

void LoadingBlockerManager::Open(const QString& text, double panelDelay, bool large) {
    text_ = text;
    count_++;
    ShowAfter(panelDelay, boxVisible_);
    boxTweener_.GoToTransition(large ? "Large" : "Small");
    tweener_.Enter();
    Q_EMIT changed();
}

void LoadingBlockerManager::ShowAfter(double seconds, bool& visible) {
    visible = seconds <= 0;
    if (visible) return;
    delays_.push_back(FrameLoop::Instance().After(seconds, this, [this, &visible] {
        visible = true;
        Q_EMIT changed();
    }));
}

void LoadingBlockerManager::ForgetDelays() {
    for (FrameTask& delay : delays_) delay.Cancel();
    delays_.clear();
}

void LoadingBlockerManager::HideBlock() {
    // A forced message stays until the user has read it.
    if (!forced_ || liesOverForced_) Leave();
}

void LoadingBlockerManager::Leave() {
    ForgetDelays();
    const std::function<void()> forced = std::exchange(forced_, {});
    // A cover lay over the forced message, so nobody has read it. It is shown again.
    if (std::exchange(liesOverForced_, false) && forced) unread_.push_front(forced);
    tweener_.Exit();
    FrameLoop::Instance().NextFrame(this, [this] { ShowNext(); });
}

void LoadingBlockerManager::ShowNext() {
    if (tweener_.Current() != "Exit" || unread_.empty()) return;
    const std::function<void()> next = unread_.front();
    unread_.pop_front();
    next();
}

void LoadingBlockerManager::buttonClicked() {
    if (!buttonVisible_ || tweener_.Current() == "Exit") return;
    Leave();
    if (const auto action = action_) action();
}

}  // namespace ulvar
