#pragma once

#include "client/stage/FrameLoop.h"

#include <QEasingCurve>

namespace ulvar {

/// Moves something for a while: calls `step` in every frame with how far it has come on its way from 0 to 1.
///
///     fade_ = Tween(0.4, QEasingCurve::Linear, this, [this](double way) { SetOpacity(1 - way); }, [this] { Hide(); });
///
/// It runs until it has ended, even when nobody keeps it, or until its owner is gone. However short, it never ends in
/// the frame that is running.
class Tween {
public:
    using Step = std::function<void(double way)>;

    Tween() = default;
    Tween(double seconds, const QEasingCurve& curve, const QObject* owner, Step step, FrameLoop::Action end = {});

    bool IsRunning() const;
    /// Leaves everything where it is; `end` isn't called.
    void Stop();
    void LeapToEnd();

private:
    struct State;
    std::shared_ptr<State> state_;
};

}  // namespace ulvar
