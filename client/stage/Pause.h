#pragma once

#include "client/core/Promise.h"
#include "client/stage/FrameLoop.h"

namespace ulvar {

/// Resolves after so many seconds. When the owner is deleted before that, it never ends.
inline Promise<> Pause(double seconds, const QObject* owner) {
    const Deferred<> over;
    FrameLoop::Instance().After(seconds, owner, [over] { over.Resolve(); });
    return over;
}

}  // namespace ulvar
