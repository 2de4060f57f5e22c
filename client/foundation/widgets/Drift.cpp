/*
 * Advances a fraction that wraps at 1, and reports only visible changes.
 */
#include "client/foundation/widgets/Drift.h"

#include <cmath>

namespace ulvar {

// With 4 steps and `To` 360, a way of 0.6 gives 360 * 2 / 4 = 180.
double Drift::Value() const { return To * (Steps > 0 ? std::floor(way_ * Steps) / Steps : way_); }

void Drift::restart() {
    way_ = 0;
    Q_EMIT changed();
}

void Drift::Step(double seconds) {
    const double before = Value();
    way_ = std::fmod(way_ + seconds / (Seconds > 0 ? Seconds : To), 1);
    if (Value() == before) return;
    if (target_.isValid()) target_.write(Value());
    Q_EMIT changed();
}

}  // namespace ulvar
