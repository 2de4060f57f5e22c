#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/game/Panels.h"

namespace ulvar::ports {

class FederationsPanelManager : public GamePanel, public Port<FederationsPanelManager> {
public:
    /// Opens the map so that the player can form a federation on it.
    virtual void BeginForming() {}
    virtual void DoSelectFederationToken(const Guid& playerId) {}
    /// Up to three, best first, as lists of hex ids.
    virtual std::vector<std::vector<int>> SuggestedFederations() const { return {}; }
    /// Replaces what is selected on the map.
    virtual void SelectHexes(const std::vector<int>& hexes) {}
    virtual MapViewController& FederationsMap() { return nobodysMap_; }

private:
    MapViewController nobodysMap_;
};

}  // namespace ulvar::ports
