#pragma once

#include "rules/base/DateTime.h"

#include <QDateTime>

namespace ulvar {

/// The time on the device's calendar. Only the log uses it; all else asks FrameLoop::UtcNow, which a test can set.
DateTime DeviceUtcNow();

/// Ticks since the device's start. Unlike other steady clocks, this one goes on while the device sleeps.
std::int64_t TicksSinceStart();

/// The time that lies so many milliseconds after the start of 1970.
DateTime UtcTimeOf(std::int64_t millisecondsSinceEpoch);

/// The same moment in universal time. A time that isn't marked as UTC is taken for one of the device's time zone.
DateTime ToUtc(DateTime time);

/// The same moment in universal time. The platform's times are universal where nothing marks them.
DateTime FromPlatform(DateTime time);

/// The same moment as Qt's type, which can be formatted. It keeps the time zone; `toLocalTime` changes to the device's.
QDateTime ToCalendar(DateTime time);

}  // namespace ulvar
