#pragma once

#include <QByteArray>

/// The desktop's own store of secrets, which is unlocked when the user signs in to the desktop.
namespace ulvar::SecretService {

/// The secret that is stored for this program. Empty when there is none, when the desktop has no store, and when the
/// store is locked.
QByteArray Find();
bool Store(const QByteArray& secret);

}  // namespace ulvar::SecretService
