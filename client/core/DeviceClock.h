#pragma once

#include "rules/base/DateTime.h"

namespace ulvar {

/// The calendar of the device. Everything but the log asks FrameLoop::UtcNow, which a test can turn.
DateTime DeviceUtcNow();

/// As a device counts, from 1970.
DateTime UtcTimeOf(std::int64_t millisecondsSinceEpoch);

}  // namespace ulvar
