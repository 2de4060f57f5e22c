#pragma once

#include "client/ports/online/ServerTime.h"

#include <cstdint>

namespace ulvar {

/// Goes on from what the platform has told last, also while the device sleeps and when people set its clock.
class ServerTimeHolder : public ports::ServerTimeHolder {
public:
    void SetTime(const DateTime& now) override;
    TimeSpan Ahead() const override;

private:
    DateTime told_;
    /// Ticks since the device was started.
    std::int64_t toldAt_ = 0;
};

}  // namespace ulvar
