#pragma once

#include <QTemporaryDir>

namespace ulvar {

/// Programs that start after it save their games here, and not where other tests have theirs.
struct OwnFolder : QTemporaryDir {
    OwnFolder() { qputenv("XDG_DATA_HOME", path().toUtf8()); }
};

}  // namespace ulvar
