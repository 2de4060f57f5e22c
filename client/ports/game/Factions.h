#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

class FactionSelectorManager : public GamePanel, public Port<FactionSelectorManager> {
public:
    virtual void DoSelectFaction(const Guid& playerId) {}
    /// Who chooses now, or nobody.
    virtual Guid PlayerId() const { return {}; }
    /// Brings a planet to the top of the ring.
    virtual void TurnTo(PlanetType home) {}
    /// Tells about a faction that somebody plays.
    virtual void ShowFactionInfo(Faction faction) {}
};

class FactionBidPanelManager : public GamePanel, public Port<FactionBidPanelManager> {
public:
    virtual void DoFactionBid(const Guid& playerId, const std::vector<Faction>& factions) {}
};

class FactionBoardPanelManager : public GamePanel, public Port<FactionBoardPanelManager> {
public:
    virtual void SetSelectedPlayerId(const Guid& playerId) {}
    virtual Guid SelectedPlayerId() const { return {}; }
    /// Opens the board of somebody who has just taken this faction.
    virtual void Preview(Faction faction) {}
    virtual void DoSelectStandardTechTile(const Guid& playerId) {}
    virtual void DoSelectFederationToken(const Guid& playerId) {}
};

}  // namespace ulvar::ports
