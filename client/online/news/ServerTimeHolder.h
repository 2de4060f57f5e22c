#pragma once

#include "client/ports/online/ServerTime.h"

#include <cstdint>

namespace ulvar {

/// The platform's time. It goes on from the last time that the platform has told, also while the device sleeps and when
/// the user changes the device's clock.
class ServerTimeHolder : public ports::ServerTimeHolder {
public:
    void SetTime(const DateTime& now) override;
    TimeSpan Ahead() const override;

private:
    DateTime told_;
    /// The ticks from the device's start to the platform's last message about the time.
    std::int64_t toldAt_ = 0;
};

}  // namespace ulvar
