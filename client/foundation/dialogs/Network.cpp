#include "client/foundation/dialogs/Network.h"

#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"

#include <QNetworkInterface>
#include <algorithm>

namespace ulvar {

bool Network::CheckConnection() {
    // Without NetworkManager, QNetworkInformation may still tell how it was when the program asked first.
    const auto leadsOut = [](const QNetworkInterface& network) {
        return network.flags().testFlag(QNetworkInterface::IsRunning) &&
               !network.flags().testFlag(QNetworkInterface::IsLoopBack) && !network.addressEntries().isEmpty();
    };
    if (std::ranges::any_of(QNetworkInterface::allInterfaces(), leadsOut)) return true;
    ShowMessage(Translate("Notifications/NotificationNoInternet"));
    return false;
}

}  // namespace ulvar
