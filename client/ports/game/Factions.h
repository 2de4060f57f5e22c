#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

class FactionSelectorManager : public GamePanel, public Port<FactionSelectorManager> {
public:
    virtual void DoSelectFaction(const Guid& playerId) {}
    /// The player who is choosing a faction; empty when nobody is.
    virtual Guid PlayerId() const { return {}; }
    /// Turns the ring of planets until this one is on top.
    virtual void TurnTo(PlanetType home) {}
    /// Opens the page of a faction as for a choice, with the ring of planets.
    virtual void ShowPage(Faction faction) {}
    /// Opens the page of a faction that a player has.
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
    /// Opens the board of this faction as it is at the start of a game.
    virtual void Preview(Faction faction) {}
    virtual void DoSelectStandardTechTile(const Guid& playerId) {}
    virtual void DoSelectFederationToken(const Guid& playerId) {}
};

}  // namespace ulvar::ports
