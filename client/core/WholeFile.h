#pragma once

#include <QSaveFile>

namespace ulvar {

/// Replaces the file's content by these bytes. False when not all of them could be written; the old content stays then.
inline bool ReplaceBy(const QByteArray& bytes, QSaveFile& file) {
    // `flush` is needed: Qt buffers short texts, and would notice a full disk only after the old file is gone.
    return file.write(bytes) == bytes.size() && file.flush() && file.commit();
}

}  // namespace ulvar
