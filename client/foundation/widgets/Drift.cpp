#include "client/foundation/widgets/Drift.h"

namespace ulvar {

void Drift::SetRunning(bool running) {
    if (running == IsRunning()) return;
    next_.Cancel();
    if (running) GoOn();
    Q_EMIT changed();
}

void Drift::GoOn() {
    next_ = FrameLoop::Instance().After(Seconds / Steps, this, [this] {
        step_ = (step_ + 1) % Steps;
        GoOn();
        Q_EMIT changed();
    });
}

}  // namespace ulvar
