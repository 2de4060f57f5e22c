#pragma once

#include "client/foundation/widgets/Rhythm.h"

namespace ulvar {

/// Numbers that change with the time, so that all animations with the same period are in step. They lie between 1 -
/// amplitude and 1. With a period of 0 seconds they are 1. `start` is a time of FrameLoop::Now.
namespace EasingHelper {

/// Rises evenly and then falls back at once.
double Lin(double seconds, double amplitude, double start = 0);
/// Rises and falls like a wave, beginning at its lowest point.
double Sin(double seconds, double amplitude, double start = 0);

}  // namespace EasingHelper

/// A number that rises and falls for some seconds, to show that something waits for the user. Otherwise it is 1.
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
