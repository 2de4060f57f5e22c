#pragma once

#include <QByteArray>
#include <QString>
#include <optional>

namespace ulvar {

/// Locks up what only this person on this machine may read. The key lies in the desktop's store of secrets, or else in
/// a file that nobody else can read.
class ProtectedKey {
public:
    /// Empty when there is no safe place for a key.
    QString Lock(const QByteArray& text);
    /// Nothing when the key is gone or the text has been changed.
    std::optional<QByteArray> Unlock(const QString& locked);

private:
    QByteArray FromDesktop(bool make);
    QByteArray FromFile(bool make);

    /// Asking for it again would take time.
    QByteArray desktopKey_;
};

}  // namespace ulvar
