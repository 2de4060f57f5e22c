#include "client/foundation/widgets/Pulse.h"

#include <cmath>
#include <numbers>

namespace ulvar {

namespace {

/// The pulse stops after this time: the user is probably elsewhere, and the device should save power.
constexpr double LongestSeconds = 10;

/// How many periods have passed since `start`.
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
    left_ = LongestSeconds;
    Rhythm::SetRunning(running);
}

void Pulse::Step(double seconds) {
    left_ -= seconds;
    left_ < 0 ? SetRunning(false) : changed();
}

}  // namespace ulvar
