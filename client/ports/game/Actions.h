#pragma once

#include "client/core/Promise.h"
#include "client/ports/game/Panels.h"

namespace ulvar::ports {

/// The actions of a turn, as the row of buttons in the bar.
class ActionsListViewManager : public GameView, public Port<ActionsListViewManager> {
public:
    virtual void Hide() {}
    virtual void SetRetroLook(bool retro) {}
};

class ActionsDropdownViewManager : public Port<ActionsDropdownViewManager> {
public:
    virtual void Hide() {}
};

class PQSActionsPanelManager : public GamePanel, public Port<PQSActionsPanelManager> {};

/// The close-up of one hex.
class PlanetDetailPanelManager : public GamePanel, public Port<PlanetDetailPanelManager> {
public:
    virtual int HexId() const { return -1; }
    /// The bar names what stands there, and the board keeps the white ring around it.
    virtual void ShowPlanetDetail(int hexId) {}
    virtual Promise<> AnimateBuildStructure(Structure structure) { return Resolved(); }
    virtual Promise<> AnimateBuildDeraridMine() { return Resolved(); }
    virtual Promise<> AnimateBuildVessaformer() { return Resolved(); }
    virtual Promise<> AnimateBuildSpaceStation() { return Resolved(); }
    virtual Promise<> AnimateBuildSatellite(int seat) { return Resolved(); }
    virtual Promise<> AnimateDowngradeStructure() { return Resolved(); }
};

}  // namespace ulvar::ports
