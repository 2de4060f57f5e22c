#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/game/Panels.h"

namespace ulvar::ports {

class FederationsPanelManager : public GamePanel, public Port<FederationsPanelManager> {
public:
    /// Opens the panel with its map, on which the player forms a federation.
    virtual void BeginForming() {}
    virtual void DoSelectFederationToken(const Guid& playerId) {}
    /// Up to three federations that the player could form, best first, each as a list of hex ids.
    virtual std::vector<std::vector<int>> SuggestedFederations() const { return {}; }
    /// Selects these hexes on the map instead of those that were selected.
    virtual void SelectHexes(const std::vector<int>& hexes) {}
    virtual MapViewController& FederationsMap() { return nobodysMap_; }

private:
    MapViewController nobodysMap_;
};

}  // namespace ulvar::ports
