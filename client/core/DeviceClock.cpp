#include "client/core/DeviceClock.h"

#include <QDateTime>

namespace ulvar {

namespace {

constexpr std::int64_t TicksAtEpoch = 621'355'968'000'000'000;  // 1970, counted from year 1
constexpr std::int64_t TicksPerMillisecond = TimeSpan::TicksPerSecond / 1000;

}  // namespace

DateTime DeviceUtcNow() { return UtcTimeOf(QDateTime::currentMSecsSinceEpoch()); }

DateTime UtcTimeOf(std::int64_t millisecondsSinceEpoch) {
    return {TicksAtEpoch + millisecondsSinceEpoch * TicksPerMillisecond, DateTimeKind::Utc};
}

DateTime ToUtc(DateTime time) {
    if (time.Kind == DateTimeKind::Utc) return time;
    const std::int64_t shown = (time.Ticks - TicksAtEpoch) / TicksPerMillisecond;
    QDateTime local = QDateTime::fromMSecsSinceEpoch(shown, Qt::UTC);
    local.setTimeSpec(Qt::LocalTime);
    const std::int64_t ahead = (shown - local.toMSecsSinceEpoch()) * TicksPerMillisecond;
    // Never is before all time zones.
    return {std::max<std::int64_t>(0, time.Ticks - ahead), DateTimeKind::Utc};
}

}  // namespace ulvar
