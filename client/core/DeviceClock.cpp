#include "client/core/DeviceClock.h"

#include <ctime>

namespace ulvar {

namespace {

constexpr std::int64_t TicksAtEpoch = 621'355'968'000'000'000;  // the start of 1970, counted from year 1
constexpr std::int64_t TicksPerMillisecond = TimeSpan::TicksPerSecond / 1000;

}  // namespace

DateTime DeviceUtcNow() { return UtcTimeOf(QDateTime::currentMSecsSinceEpoch()); }

std::int64_t TicksSinceStart() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return time.tv_sec * TimeSpan::TicksPerSecond + time.tv_nsec / 100;
}

DateTime UtcTimeOf(std::int64_t millisecondsSinceEpoch) {
    return {TicksAtEpoch + millisecondsSinceEpoch * TicksPerMillisecond, DateTimeKind::Utc};
}

DateTime ToUtc(DateTime time) {
    if (time.Kind == DateTimeKind::Utc) return time;
    const std::int64_t ahead = ToCalendar(time).offsetFromUtc() * TimeSpan::TicksPerSecond;
    // The time "never" is 0 and must not become negative.
    return {std::max<std::int64_t>(0, time.Ticks - ahead), DateTimeKind::Utc};
}

DateTime FromPlatform(DateTime time) {
    return time.Kind == DateTimeKind::Local ? ToUtc(time) : DateTime{time.Ticks, DateTimeKind::Utc};
}

QDateTime ToCalendar(DateTime time) {
    QDateTime shown = QDateTime::fromMSecsSinceEpoch((time.Ticks - TicksAtEpoch) / TicksPerMillisecond, Qt::UTC);
    if (time.Kind != DateTimeKind::Utc) shown.setTimeSpec(Qt::LocalTime);
    return shown;
}

}  // namespace ulvar
