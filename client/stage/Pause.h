#pragma once

#include "client/core/Promise.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

/// Resolves when the time has passed, if its owner is still there.
inline Promise<> Pause(double seconds, const QObject* owner) {
    const Deferred<> over;
    FrameLoop::Instance().After(seconds, owner, [over] { over.Resolve(); });
    return over;
}

}  // namespace ulvar
