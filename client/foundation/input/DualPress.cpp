/*
 * Tells a click from a hold with one timer: press() and setOver() start it, WaitFor() renews it,
 * and release() reports a click only if it hasn't fired in this press.
 */
#include "client/foundation/input/DualPress.h"

namespace ulvar {

void DualPress::press() {
    isDown_ = true;
    isAlternative_ = false;
    setOver(isOver_);
}

void DualPress::setOver(bool over) {
    isOver_ = over;
    held_.Cancel();
    if (isDown_ && isOver_ && ByDelay) WaitFor(FrameLoop::Instance().Now() + (isAlternative_ ? RepeatDelay : Delay));
}

/// Repeats the second action from `due` on. A late frame doesn't delay the next repeats.
void DualPress::WaitFor(double due) {
    held_ = FrameLoop::Instance().After(due - FrameLoop::Instance().Now(), this, [this, due] {
        isAlternative_ = true;
        // Planned before the signal, so that a handler that calls cancel() also stops this repeat.
        WaitFor(due + RepeatDelay);
        Q_EMIT alternativeClicked();
    });
}

void DualPress::release(bool alternative) {
    const bool isClick = isDown_ && isOver_ && !isAlternative_;
    cancel();
    if (isClick) alternative ? Q_EMIT alternativeClicked() : Q_EMIT clicked();
}

void DualPress::cancel() {
    isDown_ = false;
    held_.Cancel();
}

}  // namespace ulvar
