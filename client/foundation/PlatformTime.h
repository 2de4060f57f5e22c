#pragma once

#include "client/ports/online/ServerTime.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

/// The platform's time, which decides when a player's time in an online game is over. The device's clock may differ.
inline DateTime PlatformNow() { return FrameLoop::UtcNow() + ports::ServerTimeHolder::Instance().Ahead(); }

}  // namespace ulvar
