#pragma once

#include "client/ports/online/ServerTime.h"

#include <atomic>
#include <cstdint>

namespace ulvar {

/// The platform's time. It goes on from the last time that the platform has told, also while the device sleeps and when
/// the user changes the device's clock.
class ServerTimeHolder : public ports::ServerTimeHolder {
public:
    void SetTime(const DateTime& now) override;
    TimeSpan Ahead() const override;

private:
    /// The platform's time when the device started; 0 until the platform has told its time. Games on other threads read
    /// it, too.
    std::atomic<std::int64_t> atStart_ = 0;
};

}  // namespace ulvar
