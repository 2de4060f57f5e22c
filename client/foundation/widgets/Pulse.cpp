#include "client/foundation/widgets/Pulse.h"

#include <cmath>
#include <numbers>

namespace ulvar {

namespace {

/// How many periods have passed since the start.
double Periods(double seconds, double start) { return (FrameLoop::Instance().Now() - start) / seconds; }

}  // namespace

double EasingHelper::Lin(double seconds, double amplitude, double start) {
    if (seconds == 0) return 1;
    const double periods = Periods(seconds, start);
    return 1 - amplitude + amplitude * (periods - std::floor(periods));
}

double EasingHelper::Sin(double seconds, double amplitude, double start) {
    if (seconds == 0) return 1;
    return 1 - amplitude * (1 + std::cos(2 * std::numbers::pi * Periods(seconds, start))) / 2;
}

void Pulse::SetRunning(bool running) {
    if (running == IsRunning()) return;
    if (running) {
        frames_ = FrameLoop::Instance().EveryFrame(FrameStage::Motion, this, [this](double) { Q_EMIT changed(); });
    } else {
        frames_.Cancel();
    }
    Q_EMIT changed();
}

}  // namespace ulvar
