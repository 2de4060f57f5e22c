#pragma once

#include "client/stage/FrameLoop.h"

#include <QEasingCurve>

namespace ulvar {

/// An animation: calls `step` in every frame with how much of the way is done, from 0 to 1.
///
///     fade_ = Tween(0.4, QEasingCurve::Linear, this, [this](double way) { SetOpacity(1 - way); }, [this] { Hide(); });
///
/// A tween ends when its time is over or its owner is deleted, even if nobody keeps the object. It never ends within
/// the frame in which it was made.
class Tween {
public:
    using Step = std::function<void(double way)>;

    Tween() = default;
    Tween(double seconds, const QEasingCurve& curve, const QObject* owner, Step step, FrameLoop::Action end = {});

    bool IsRunning() const;
    /// Ends the tween where it is, without calling `end`.
    void Stop();
    void LeapToEnd();

private:
    struct State;
    std::shared_ptr<State> state_;
};

}  // namespace ulvar
