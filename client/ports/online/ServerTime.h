#pragma once

#include "client/ports/Port.h"
#include "rules/base/DateTime.h"

namespace ulvar::ports {

/// The platform's clock, which decides when a player's time in an online game is over. The device's clock may differ:
///
///     const DateTime now = FrameLoop::UtcNow() + ports::ServerTimeHolder::Instance().Ahead();
class ServerTimeHolder : public Port<ServerTimeHolder> {
public:
    virtual void SetTime(const DateTime& now) {}
    /// How far the platform's clock is ahead of the device's.
    virtual TimeSpan Ahead() const { return {}; }
};

}  // namespace ulvar::ports
