#pragma once

#include <QByteArray>

/// The desktop's own store of secrets, which its session unlocks when people sign in to the machine.
namespace ulvar::SecretService {

/// What is stored for this program. Empty when there is nothing, no such service, or a lock that only people can open.
QByteArray Find();
/// Whether it has been stored, in place of what was there.
bool Store(const QByteArray& secret);

}  // namespace ulvar::SecretService
