#include "client/foundation/widgets/Pulse.h"

#include <cmath>
#include <numbers>
#include <utility>

namespace ulvar {

namespace {

/// More look no smoother.
constexpr double PicturesPerSecond = 20;
/// Whoever has not looked by then is elsewhere, and the device should rest.
constexpr double LongestSeconds = 10;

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
        frames_ = FrameLoop::Instance().EveryFrame(
            FrameStage::Motion, this,
            [this, drawn = -1.0, end = FrameLoop::Instance().Now() + LongestSeconds](double) mutable {
                if (FrameLoop::Instance().Now() > end) return SetRunning(false);
                // All that are running change in the same frame: the whole window is drawn for each.
                const double picture = std::floor(FrameLoop::Instance().Now() * PicturesPerSecond);
                if (std::exchange(drawn, picture) != picture) Q_EMIT changed();
            });
    } else {
        frames_.Cancel();
    }
    Q_EMIT changed();
}

}  // namespace ulvar
