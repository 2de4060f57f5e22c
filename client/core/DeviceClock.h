#pragma once

#include "rules/base/DateTime.h"

#include <QDateTime>

namespace ulvar {

/// The calendar of the device. Everything but the log asks FrameLoop::UtcNow, which a test can turn.
DateTime DeviceUtcNow();

/// As a device counts, from 1970.
DateTime UtcTimeOf(std::int64_t millisecondsSinceEpoch);

/// The same moment in universal time. One without a mark was read from the device's clock.
DateTime ToUtc(DateTime time);

/// When somebody has written something, for those who read it now: "09:34" today, and before that the day.
QString WhenWritten(DateTime time, DateTime now);

/// The same moment on a calendar for people, in its own time zone; `toLocalTime` leads to the device's.
QDateTime ToCalendar(DateTime time);

}  // namespace ulvar
