#include "client/foundation/dialogs/LoadingBlockerManager.h"

#include "client/core/Db.h"
#include "client/core/Texts.h"

#include <execinfo.h>

namespace ulvar {

namespace {

/// Logs which code has covered the screen, for developers who look for a cover that stays. Function names are missing
/// in the log; addr2line finds the places.
void LogCaller() {
    std::array<void*, 16> frames;
    const int count = backtrace(frames.data(), frames.size());
    const std::unique_ptr<char*, decltype(&std::free)> places(backtrace_symbols(frames.data(), count), &std::free);
    QStringList stack;
    for (int i = 1; i < count && places; i++) stack += QString(places.get()[i]).section('/', -1).section(' ', 0, 0);
    Db::LogInfo("Loading Blocker called from: " + stack.join(' '));
}

}  // namespace

void LoadingBlockerManager::ShowBlock(const QString& text) {
    LogCaller();
    liesOverForced_ = forced_.has_value();
    Open({.Text = text, .Button = Translate("Generic/Cancel"), .ButtonDelay = 15}, 0);
}

void LoadingBlockerManager::ShowBlock(const Block& block) {
    LogCaller();
    if (forced_ && block.Forced) {
        unread_.push_back(block);
        if (liesOverForced_) Leave();
        return;
    }
    if (forced_) {
        return Db::LogError("Cannot show LoadingBlock, because " + Text() + " is set to forceStayOnTop");
    }
    if (block.Forced) forced_ = block;
    Open(block, 0.5);
}

void LoadingBlockerManager::Open(const Block& block, double boxDelay) {
    ForgetDelays();
    block_ = block;
    count_++;
    ShowAfter(block.ButtonDelay, buttonVisible_);
    ShowAfter(boxDelay, boxVisible_);
    waiting_ = !buttonVisible_;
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
    const std::optional<Block> forced = std::exchange(forced_, {});
    // A cover lay over the forced message, so nobody has read it. It is shown again.
    if (std::exchange(liesOverForced_, false) && forced) unread_.push_front(*forced);
    tweener_.Exit();
    FrameLoop::Instance().NextFrame(this, [this] { ShowNext(); });
}

void LoadingBlockerManager::ShowNext() {
    if (tweener_.Current() != "Exit" || unread_.empty()) return;
    const Block next = unread_.front();
    unread_.pop_front();
    ShowBlock(next);
}

void LoadingBlockerManager::buttonClicked() {
    if (!buttonVisible_ || tweener_.Current() == "Exit") return;
    Leave();
    if (const auto action = block_.Action) action();
}

}  // namespace ulvar
