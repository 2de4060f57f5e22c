#pragma once

#include "client/ports/Port.h"
#include "rules/base/DateTime.h"

namespace ulvar::ports {

/// The platform's clock, by which online games run out of time. This device's may be wrong:
///
///     const DateTime now = FrameLoop::UtcNow() + ports::ServerTimeHolder::Instance().Ahead();
class ServerTimeHolder : public Port<ServerTimeHolder> {
public:
    /// The platform has told what time it is.
    virtual void SetTime(const DateTime& now) {}
    /// How far it is ahead of this device's clock.
    virtual TimeSpan Ahead() const { return {}; }
};

}  // namespace ulvar::ports
