#pragma once

#include "client/core/Promise.h"

#include <QByteArray>

/// The desktop's own store of secrets, which is unlocked when the user signs in to the desktop.
namespace ulvar::SecretService {

/// Lets the user unlock the store, in the desktop's own dialog, if the secret for this program is locked. Resolves when
/// the dialog is closed, whatever the user has done there, or at once if none is needed. Rejected if there is no store.
Promise<> Unlock();
/// The secret that is stored for this program. Empty when there is none, when the desktop has no store, and when the
/// store is locked.
QByteArray Find();
bool Store(const QByteArray& secret);

}  // namespace ulvar::SecretService
