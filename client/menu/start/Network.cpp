/*
 * Asks Qt's network information for the device's reachability and treats everything except a
 * definite disconnection, even an unknown state, as connected.
 */
#include "client/menu/start/Network.h"

#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"

#include <QNetworkInformation>

namespace ulvar {

bool Network::CheckConnection(bool tell) {
    using Reachability = QNetworkInformation::Reachability;
    // Runs once, on the first call. Without a backend, instance() can be null, so isKnown has to
    // be tested before it.
    static const bool isKnown = QNetworkInformation::loadBackendByFeatures(QNetworkInformation::Feature::Reachability);
    if (!isKnown || QNetworkInformation::instance()->reachability() != Reachability::Disconnected) return true;
    if (tell) {
        ports::LoadingBlockerManager::Instance().ShowBlock(Translate("Notifications/NotificationNoInternet"),
                                                           Translate("Generic/Ok"), {}, 0, false, 0);
    }
    return false;
}

}  // namespace ulvar
