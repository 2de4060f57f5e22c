#pragma once

#include "client/core/Db.h"

#include <QElapsedTimer>

namespace ulvar {

/// Does what can take long, and tells the log how long it took: "LegalFederation took 12 ms".
template <typename Search>
auto Timed(const char* name, Search search) {
    QElapsedTimer time;
    time.start();
    auto found = search();
    // What nobody notices would fill the log.
    constexpr int millisecondsOfFrame = 16;
    if (time.elapsed() > millisecondsOfFrame) Db::LogInfo(QString("%1 took %2 ms").arg(name).arg(time.elapsed()));
    return found;
}

}  // namespace ulvar
