/*
 * Runs an animation as a frame task. The task and the `Tween` share one `State`, so the animation
 * goes on when the `Tween` object is gone.
 */
#include "client/foundation/transitions/Tween.h"

namespace ulvar {

struct Tween::State {
    Step step;
    FrameLoop::Action end;
    FrameTask task;

    void LeapToEnd() {
        task.Cancel();
        step(1);
        if (end) end();
    }
};

Tween::Tween(double seconds, const QEasingCurve& curve, const QObject* owner, Step step, FrameLoop::Action end)
    : state_(std::make_shared<State>()) {
    state_->step = std::move(step);
    state_->end = std::move(end);
    // `left` counts down: with 0.4 seconds in all and 0.3 left, the curve is asked for 1 - 0.75 =
    // 0.25.
    const auto move = [state = state_, seconds, curve, left = seconds](double passed) mutable {
        // The largest error in a sum of frame times.
        constexpr double Rounding = 1e-6;
        left -= passed;
        if (left < Rounding) return state->LeapToEnd();
        state->step(curve.valueForProgress(1 - left / seconds));
    };
    state_->task = FrameLoop::Instance().EveryFrame(FrameStage::Motion, owner, move);
}

bool Tween::IsRunning() const { return state_ && state_->task.IsWaiting(); }

void Tween::Stop() {
    if (state_) state_->task.Cancel();
}

void Tween::LeapToEnd() {
    if (!IsRunning()) return;
    // This copy keeps the state alive if `end` assigns a new tween to this object.
    const std::shared_ptr<State> state = state_;
    state->LeapToEnd();
}

}  // namespace ulvar
