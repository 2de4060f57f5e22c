#include "client/core/DeviceClock.h"

#include <QDateTime>

namespace ulvar {

DateTime DeviceUtcNow() { return UtcTimeOf(QDateTime::currentMSecsSinceEpoch()); }

DateTime UtcTimeOf(std::int64_t millisecondsSinceEpoch) {
    constexpr std::int64_t TicksAtEpoch = 621'355'968'000'000'000;  // 1970, counted from year 1
    constexpr std::int64_t TicksPerMillisecond = TimeSpan::TicksPerSecond / 1000;
    return {TicksAtEpoch + millisecondsSinceEpoch * TicksPerMillisecond, DateTimeKind::Utc};
}

}  // namespace ulvar
