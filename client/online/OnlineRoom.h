/*
 * Owns the online objects and wires them to each other by reference, so one room holds the hub and
 * its helpers.
 */
#pragma once

#include "client/online/diagnostics/DebugViewManager.h"
#include "client/online/diagnostics/LogUploader.h"
#include "client/online/hub/Presence.h"
#include "client/online/news/NewMessageReceiver.h"
#include "client/online/news/ServerTimeHolder.h"
#include "client/online/web/WebClient.h"
#include "client/online/web/WebServiceHelper.h"
#include "client/ports/online/ContentServer.h"
#include "client/stage/Scene.h"

namespace ulvar {

/// The connection from this device to the platform. It opens with the first request.
struct OnlineRoom {
    struct Content : ports::ContentServer {
        QString BaseUrl() const override;
    };

    OnlineRoom();

    WebClient Web;
    Content Pictures;
    ServerTimeHolder Clock;
    NewMessageReceiver News;
    // Members are built in this order and destroyed in reverse, so News must stand before Hub, and
    // Hub and Commands before the members that refer to them.
    CoreHub Hub{News};
    ulvar::Presence Presence{Hub};
    LogUploader Reports{Hub};
    WebServiceHelper Commands;
    DebugViewManager DebugView{Hub, Commands};

    std::vector<ScenePart> Parts();
};

}  // namespace ulvar
