#include "client/online/news/ServerTimeHolder.h"

#include "client/core/DeviceClock.h"
#include "client/stage/FrameLoop.h"

#include <ctime>

namespace ulvar {

namespace {

std::int64_t TicksSinceStart() {
    timespec time{};
    // The usual steady clock stands still while the device sleeps.
    clock_gettime(CLOCK_BOOTTIME, &time);
    return time.tv_sec * 10'000'000 + time.tv_nsec / 100;
}

}  // namespace

void ServerTimeHolder::SetTime(const DateTime& now) {
    told_ = FromPlatform(now);
    toldAt_ = TicksSinceStart();
}

TimeSpan ServerTimeHolder::Ahead() const {
    if (toldAt_ == 0) return {};
    return told_ + TimeSpan{TicksSinceStart() - toldAt_} - FrameLoop::UtcNow();
}

}  // namespace ulvar
