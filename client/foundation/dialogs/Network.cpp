#include "client/foundation/dialogs/Network.h"

#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"

#include <QNetworkInformation>

namespace ulvar {

bool Network::CheckConnection() {
    using Reachability = QNetworkInformation::Reachability;
    static const bool isKnown = QNetworkInformation::loadBackendByFeatures(QNetworkInformation::Feature::Reachability);
    if (!isKnown || QNetworkInformation::instance()->reachability() != Reachability::Disconnected) return true;
    ShowMessage(Translate("Notifications/NotificationNoInternet"));
    return false;
}

}  // namespace ulvar
