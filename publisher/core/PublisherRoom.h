#pragma once

#include "client/stage/Scene.h"
#include "publisher/crosspromo/GameFiles.h"
#include "publisher/crosspromo/PublisherGamesManager.h"
#include "publisher/rest/RestClient.h"

namespace ulvar {

/// The publisher's service, for whoever wants to see it. Nothing is sent before somebody asks for something, and nobody
/// does in a copy without a publisher.
struct PublisherRoom {
    EventManager Events;
    AnalyticsManager Analytics{Events};
    OAuthGate Gate;
    RestClient Service{Gate};
    AccountFlow Account{Gate};

    GameFiles Files;
    CrossPromoView View{Analytics};
    PublisherGamesManager Games{View, Account};

    std::vector<ScenePart> Parts();
};

}  // namespace ulvar
