#pragma once

#include "client/stage/Scene.h"
#include "publisher/crosspromo/GameFiles.h"
#include "publisher/crosspromo/PublisherGamesManager.h"
#include "publisher/rest/RestClient.h"

namespace ulvar {

/// The managers for the publisher's service. They send nothing before the user opens a page that needs it. In a copy
/// without a publisher there is no such page.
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
