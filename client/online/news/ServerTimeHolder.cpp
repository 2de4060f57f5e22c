/*
 * Keeps the platform's time as an offset to the ticks since the device's start: 1000 told at tick
 * 400 stores 600, which gives 1050 at tick 450.
 */
#include "client/online/news/ServerTimeHolder.h"

#include "client/core/DeviceClock.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

void ServerTimeHolder::SetTime(const DateTime& now) { atStart_ = FromPlatform(now).Ticks - TicksSinceStart(); }

TimeSpan ServerTimeHolder::Ahead() const {
    // Read once, so that the check for 0 and the sum use the same value.
    const std::int64_t atStart = atStart_;
    return atStart == 0 ? TimeSpan() : DateTime{atStart + TicksSinceStart()} - FrameLoop::UtcNow();
}

}  // namespace ulvar
