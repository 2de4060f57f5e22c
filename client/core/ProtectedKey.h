#pragma once

#include <QByteArray>
#include <QString>
#include <optional>

namespace ulvar {

/// Encrypts texts that only this user on this machine may read. The key is kept in the desktop's store of secrets, or
/// else in a file that only the user can read.
class ProtectedKey {
public:
    /// The encrypted text. Empty when there is no safe place for a key.
    QString Lock(const QByteArray& text);
    /// The text that `locked` was made from. Nothing when the key is gone or `locked` has been changed.
    std::optional<QByteArray> Unlock(const QString& locked);

private:
    QByteArray FromDesktop(bool make);
    QByteArray FromFile(bool make);

    /// The key from the desktop's store, kept because asking the store takes time.
    QByteArray desktopKey_;
};

}  // namespace ulvar
