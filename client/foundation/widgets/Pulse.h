#pragma once

#include "client/foundation/widgets/Rhythm.h"

namespace ulvar {

/// Values that come and go with the time alone, so that everything with the same period is in step. They lie between
/// 1 - amplitude and 1, and are 1 when there is no period. `start` is a time of FrameLoop::Now.
namespace EasingHelper {

/// Rises evenly and falls back at once.
double Lin(double seconds, double amplitude, double start = 0);
/// Swells and fades, from its lowest point on.
double Sin(double seconds, double amplitude, double start = 0);

}  // namespace EasingHelper

/// Lets something breathe for a while when it begins to wait for the user. When it rests, its value is 1.
///
///     Pulse { id: pulse; running: asked && Theme.motion > 0 }
///     Rectangle { opacity: pulse.value }
class Pulse : public Rhythm {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(double seconds MEMBER Seconds NOTIFY changed)
    Q_PROPERTY(double amplitude MEMBER Amplitude NOTIFY changed)
    Q_PROPERTY(double value READ Value NOTIFY changed)

public:
    explicit Pulse(QObject* parent = nullptr) : Rhythm(parent, StepsPerSecond / 2) {}

    double Seconds = 1;
    double Amplitude = 0.5;

    void SetRunning(bool running) override;
    double Value() const { return IsRunning() ? EasingHelper::Sin(Seconds, Amplitude) : 1; }

protected:
    void Step(double seconds) override;

private:
    double left_ = 0;
};

}  // namespace ulvar
