#pragma once

#include <QFile>
#include <QSaveFile>

namespace ulvar {

/// Replaces the file's content by these bytes. False when not all of them could be written; the old content stays then.
inline bool ReplaceBy(const QByteArray& bytes, QSaveFile& file) {
    // `flush` is needed: Qt buffers short texts, and would notice a full disk only after the old file is gone.
    return file.write(bytes) == bytes.size() && file.flush() && file.commit();
}

/// The name of a file while it is being written. No file of the user has such a name.
inline QString DraftOf(const QString& path) { return path + ".draft"; }

/// Replaces the file by one with these bytes, also if it belongs to another user, as after a backup was restored. If
/// that fails, the log says so, and the old file stays. So does a file that can't be read: it may be as good as ever.
bool ReplaceFile(const QString& path, const QByteArray& bytes, QFile::Permissions permissions = {});

}  // namespace ulvar
