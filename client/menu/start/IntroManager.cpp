#include "client/menu/start/IntroManager.h"

#include "client/ports/foundation/Dialogs.h"

namespace ulvar {

namespace {

/// Ends a fade at once. The fade is copied, because the step that follows may put another one in its place.
void LeapToEnd(Tween& fade) {
    Tween running = fade;
    running.LeapToEnd();
    fade = {};
}

}  // namespace

Tween IntroManager::Fade(double& value, double to, double seconds, Step next) {
    const double from = value;
    return {seconds, QEasingCurve::Linear, this,
            [=, this, &value](double way) {
                value = from + way * (to - from);
                Q_EMIT changed();
            },
            [=, this] {
                if (next) (this->*next)();
            }};
}

void IntroManager::Hold(Step next) {
    if (skipped_ || skipAll_) {
        skipped_ = false;
        return (this->*next)();
    }
    afterHold_ = next;
    hold_ = FrameLoop::Instance().After(HoldSeconds, this, next ? [=, this] { (this->*next)(); } : FrameLoop::Action());
}

void IntroManager::Start() {
    Hold(&IntroManager::FadeFirst);
}

void IntroManager::FadeFirst() {
    fade_ = Fade(first_, 0, FadeSeconds, &IntroManager::ShowSecond);
    SkipIfAll();
}

void IntroManager::ShowSecond() {
    fade_ = Fade(second_, 1, FadeSeconds, &IntroManager::HoldSecond);
    SkipIfAll();
}

void IntroManager::HoldSecond() { Hold(&IntroManager::FadeSecond); }

void IntroManager::FadeSecond() {
    fade_ = Fade(background_, 0, FadeSeconds, nullptr);
    fade2_ = Fade(second_, 0, FadeSeconds, &IntroManager::ShowName);
    SkipIfAll();
}

void IntroManager::ShowName() {
    fade_ = Fade(name_, 1, 2 * FadeSeconds, &IntroManager::BecomeReady);
    SkipIfAll();
}

void IntroManager::BecomeReady() {
    ready_ = true;
    Q_EMIT changed();
    if (skipAll_) Continue();
}

void IntroManager::Continue() {
    ready_ = false;
    over_ = true;
    Fade(name_, 0, FadeSeconds, &IntroManager::End);
    Q_EMIT changed();
}

void IntroManager::End() {
    ports::MenuScreenManager::Instance().PreLoaded();
    ports::TransitionQueueManager::Instance().Play("ExitSideBars").Always(this, [this] {
        afterStart_ ? afterStart_() : ports::MenuScreenManager::Instance().FullyLoaded(true);
    });
}

void IntroManager::click() {
    if (over_) return;
    ready_ ? Continue() : Skip();
}

void IntroManager::SkipAll() {
    if (over_) return;
    skipAll_ = true;
    ready_ ? Continue() : Skip();
}

/// The order matters: a fade that begins here, because another one has ended, isn't ended by the next click.
void IntroManager::Skip() {
    LeapToEnd(fade_);
    LeapToEnd(fade2_);
    if (hold_.IsWaiting()) {
        hold_.Cancel();
        (this->*afterHold_)();
    }
    skipped_ = true;
}

}  // namespace ulvar
