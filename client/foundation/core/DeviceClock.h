#pragma once

#include "rules/model/DateTime.h"

namespace ulvar {

/// The calendar of the device. Everything but the log asks FrameLoop::UtcNow, which a test can turn.
DateTime DeviceUtcNow();

}  // namespace ulvar
