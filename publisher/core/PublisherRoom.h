#pragma once

#include "publisher/core/AccountFlow.h"
#include "publisher/crosspromo/AnalyticsManager.h"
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
};

}  // namespace ulvar
