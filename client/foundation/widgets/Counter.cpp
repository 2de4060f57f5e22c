/*
 * Clamps each new value and emits `changed` every time, but `valueChanged` only if the number
 * differs and the caller didn't ask for silence.
 */
#include "client/foundation/widgets/Counter.h"

#include <algorithm>

namespace ulvar {

int Counter::SetValueWithoutNotify(int value) {
    value_ = std::min(std::max(value, MinValue), MaxValue);
    Q_EMIT changed();
    return value_;
}

void Counter::SetWithinBounds(int value) {
    const int before = value_;
    if (SetValueWithoutNotify(value) != before) Q_EMIT valueChanged(value_);
}

void Counter::plus() {
    // One more than the largest `int` would overflow.
    if (value_ < std::numeric_limits<int>::max()) SetValue(value_ + 1);
}

void Counter::minus() {
    if (value_ > std::numeric_limits<int>::min()) SetValue(value_ - 1);
}

}  // namespace ulvar
