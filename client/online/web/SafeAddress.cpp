/*
 * Accepts https and wss for any host, but http and ws only for localhost or a loopback address
 * such as 127.0.0.1.
 */
#include "client/online/web/SafeAddress.h"

#include <QHostAddress>

namespace ulvar {

bool IsSafe(const QUrl& address) {
    if (!address.isValid() || address.host().isEmpty()) return false;
    const QString scheme = address.scheme();
    if (scheme == "https" || scheme == "wss") return true;
    const bool isHere = address.host() == "localhost" || QHostAddress(address.host()).isLoopback();
    return isHere && (scheme == "http" || scheme == "ws");
}

}  // namespace ulvar
