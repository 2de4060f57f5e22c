#include "client/online/news/ServerTimeHolder.h"

#include "client/core/DeviceClock.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

void ServerTimeHolder::SetTime(const DateTime& now) {
    told_ = FromPlatform(now);
    toldAt_ = TicksSinceStart();
}

TimeSpan ServerTimeHolder::Ahead() const {
    if (toldAt_ == 0) return {};
    return told_ + TimeSpan{TicksSinceStart() - toldAt_} - FrameLoop::UtcNow();
}

}  // namespace ulvar
