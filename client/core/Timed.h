#pragma once

#include "client/core/Db.h"

#include <QElapsedTimer>

namespace ulvar {

/// Runs `search` and returns its result. If that took longer than a frame, it is logged: "LegalFederation took 12 ms".
template <typename Search>
auto Timed(const char* name, Search search) {
    QElapsedTimer time;
    time.start();
    auto found = search();
    // Times shorter than a frame are not logged: there would be too many lines.
    constexpr int millisecondsOfFrame = 16;
    if (time.elapsed() > millisecondsOfFrame) Db::LogInfo(QString("%1 took %2 ms").arg(name).arg(time.elapsed()));
    return found;
}

}  // namespace ulvar
