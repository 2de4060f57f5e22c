#pragma once

#include <QSaveFile>

namespace ulvar {

/// Puts these bytes in the place of the old file. It stays as it was when the disk has no room for all of them.
inline bool ReplaceBy(const QByteArray& bytes, QSaveFile& file) {
    // Qt keeps short texts back until it is too late to notice.
    return file.write(bytes) == bytes.size() && file.flush() && file.commit();
}

}  // namespace ulvar
