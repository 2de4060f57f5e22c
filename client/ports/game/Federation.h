#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/game/Panels.h"

namespace ulvar::ports {

class FederationsPanelManager : public GamePanel, public Port<FederationsPanelManager> {
public:
    virtual void DoSelectFederationToken(const Guid& playerId) {}
    virtual MapViewController& FederationsMap() { return nobodysMap_; }

private:
    MapViewController nobodysMap_;
};

}  // namespace ulvar::ports
