/*
 * Encrypts short texts with a stored key and decrypts them again. Lock tries the key from
 * SecretService first and the one in the key file second, and puts a mark before the Base64 text
 * to say which it used. Unlock follows that mark and asks only that place. Lock lets a missing key
 * be made, but Unlock doesn't, since a fresh key could never open an existing text.
 */
#include "client/core/ProtectedKey.h"

#include "client/core/SecretBox.h"
#include "client/core/SecretService.h"
#include "client/core/WholeFile.h"

#include <QStandardPaths>

namespace ulvar {

namespace {

// Each encrypted text begins with one of these marks, which says where its key is kept.
const QString DesktopMark = QStringLiteral("desktop:");
const QString FileMark = QStringLiteral("file:");

std::optional<QByteArray> UnlockAfter(const QString& mark, const QString& locked, const QByteArray& key) {
    return SecretBox::Unlock(QByteArray::fromBase64(locked.mid(mark.size()).toLatin1()), key);
}

bool IsForOwnerOnly(const QString& path) {
    const auto others = QFile::ReadGroup | QFile::WriteGroup | QFile::ReadOther | QFile::WriteOther;
    // Looks only at the rights of the group and of others: mode 0600 passes, 0640 does not.
    return !(QFile::permissions(path) & others);
}

QString KeyFile() { return QStandardPaths::writableLocation(QStandardPaths::AppDataLocation) + "/key"; }

}  // namespace

QString ProtectedKey::Lock(const QByteArray& text) {
    for (const bool isDesktop : {true, false}) {
        const QByteArray key = isDesktop ? FromDesktop(true) : FromFile(true);
        const QByteArray box = key.isEmpty() ? QByteArray() : SecretBox::Lock(text, key);
        // An empty box means that there was no key or that encryption failed. The loop then goes
        // on to the key file, and if that fails too, the caller gets an empty string.
        if (!box.isEmpty()) return (isDesktop ? DesktopMark : FileMark) + QString::fromLatin1(box.toBase64());
    }
    return {};
}

std::optional<QByteArray> ProtectedKey::Unlock(const QString& locked) {
    if (locked.startsWith(DesktopMark)) return UnlockAfter(DesktopMark, locked, FromDesktop(false));
    if (locked.startsWith(FileMark)) return UnlockAfter(FileMark, locked, FromFile(false));
    return {};
}

QByteArray ProtectedKey::FromDesktop(bool make) {
    // Only a key that was found counts as remembered. After a failure desktopKey_ is empty, and
    // the next call asks the service again.
    if (!desktopKey_.isEmpty()) return desktopKey_;
    QByteArray key = SecretService::Find();
    if (key.size() != SecretBox::KeySize && make) {
        key = SecretBox::RandomBytes(SecretBox::KeySize);
        // A key that couldn't be stored is dropped, because a text locked with it could not be
        // opened after a restart.
        if (!SecretService::Store(key)) key.clear();
    }
    return desktopKey_ = key;
}

QByteArray ProtectedKey::FromFile(bool make) {
    const QString path = KeyFile();
    QFile file(path);
    // A key file that others may read or write is treated as if it were missing.
    if (file.open(QFile::ReadOnly) && IsForOwnerOnly(path)) {
        // Asks for one byte more than a key has, so that a file that is too long fails the size
        // check and its beginning isn't taken for a key.
        const QByteArray key = file.read(SecretBox::KeySize + 1);
        if (key.size() == SecretBox::KeySize) return key;
    }
    if (!make) return {};

    const QByteArray key = SecretBox::RandomBytes(SecretBox::KeySize);
    // As with the desktop key, the new key is handed out only once it is stored.
    const bool isStored = !key.isEmpty() && ReplaceFile(path, key, QFile::ReadOwner | QFile::WriteOwner);
    return isStored ? key : QByteArray();
}

}  // namespace ulvar
