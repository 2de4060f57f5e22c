/*
 * Writes the bytes to a draft in the same folder and renames it over the target as the last step,
 * so a failure before that leaves the target untouched.
 */
#include "client/core/WholeFile.h"

#include "client/core/Db.h"

#include <QDir>
#include <QFileInfo>
#include <cstdio>

namespace ulvar {

bool ReplaceFile(const QString& path, const QByteArray& bytes, QFile::Permissions permissions) {
    QDir().mkpath(QFileInfo(path).path());
    QFile old(path);
    QSaveFile draft(DraftOf(path));
    const bool mayGo = old.open(QFile::ReadOnly) || !old.exists();
    // Permissions are set before the bytes are written, so the content isn't exposed under wider
    // ones meanwhile.
    const bool isReplaced = mayGo && draft.open(QFile::WriteOnly) &&
                            (!permissions || draft.setPermissions(permissions)) && ReplaceBy(bytes, draft) &&
                            std::rename(QFile::encodeName(draft.fileName()), QFile::encodeName(path)) == 0;
    if (!isReplaced) Db::LogError("Cannot write " + path + ": " + (mayGo ? draft.errorString() : old.errorString()));
    return isReplaced;
}

}  // namespace ulvar
