#pragma once

#include "client/ports/Port.h"
#include "rules/base/DateTime.h"

namespace ulvar::ports {

/// The platform's clock. PlatformNow() says what time it shows.
class ServerTimeHolder : public Port<ServerTimeHolder> {
public:
    virtual void SetTime(const DateTime& now) {}
    /// How far the platform's clock is ahead of the device's.
    virtual TimeSpan Ahead() const { return {}; }
};

}  // namespace ulvar::ports
