/*
 * Ties the hub's log-out to the web helper once both members exist, and hands the stage a QML view
 * bound to DebugView.
 */
#include "client/online/OnlineRoom.h"

#include "client/core/Options.h"

namespace ulvar {

OnlineRoom::OnlineRoom() { QObject::connect(&Hub, &CoreHub::loggedOut, &Commands, &WebServiceHelper::Logout); }

QString OnlineRoom::Content::BaseUrl() const { return Options<ConnectionOptions>().ApiSettings.Content; }

std::vector<ScenePart> OnlineRoom::Parts() {
    return {{SceneLayer::Notices, "Ulvar.Online", "DebugView", {{"manager", QVariant::fromValue(&DebugView)}}}};
}

}  // namespace ulvar
