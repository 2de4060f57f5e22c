#pragma once

#include "client/core/Promise.h"
#include "client/ports/game/Panels.h"

#include <QPointF>
#include <vector>

namespace ulvar::ports {

/// One thing that can be done with a hex. Whoever offers it says what happens then: usually a payment, then answers.
struct HexAction {
    enum class Kind {
        BuildMine,
        BuildMineWithFreeTerraformStep,
        BuildMineWithBonusRange,
        UpgradeToTradingStation,
        UpgradeToResearchLab,
        UpgradeToPlanetaryInstitute,
        UpgradeToKnowledgeAcademy,
        UpgradeToQicAcademy,
        StartVessaProject,
        StartVessaProjectWithBonusRange,
        BuildSpaceStation,
        DowngradeToTradingStation,
        SwapWithPlanetaryInstitute,
        RotateSectorClockwise,
        RotateSectorCounterclockwise,
        DestroyPlanet,
        ConvertTransdim
    };
    Kind Action{};
    /// Without its price.
    QString Text;
    QString Sign;
    ResourceList Price;
    /// It can be paid, but only after an exchange; or not at all, and choosing it says what is missing.
    bool AfterExchange = false;
    bool TooDear = false;
    /// It uses up a special action.
    bool Special = false;
    std::function<void()> Act;
};

/// The actions of a turn, as the row of buttons in the bar.
class ActionsListViewManager : public GameView, public Port<ActionsListViewManager> {
public:
    virtual void Hide() {}
    /// A hex has been tapped on which the player can do this, perhaps nothing. The actions replace the row. With
    /// "confirm without asking" a single one is done at once.
    virtual void OfferPlanetActions(int hexId, const std::vector<HexAction>& actions) {}
    /// Gives up what was begun: the row is as at the start of the turn.
    virtual void OnCancelClick() {}
    /// The same for actions that the bar lists beside the log.
    virtual void CloseList() {}
};

/// The menu at the pointer: turning a sector, and beside the log what can be done on a hex.
class ActionsDropdownViewManager : public Port<ActionsDropdownViewManager> {
public:
    /// `place` is where the pointer is in the window.
    virtual void Show(const std::vector<HexAction>& actions, QPointF place) {}
    virtual void Hide() {}
};

/// The actions that can be taken once a round: shared ones, for power or QIC, and special ones.
class PQSActionsPanelManager : public GamePanel, public Port<PQSActionsPanelManager> {
public:
    /// A player's special action has been tapped elsewhere: the bar explains it, and takes it when that is possible.
    /// `cancelled` when people think better of it.
    virtual void OfferSpecialAction(const Guid& owner, const ActionPtr& action, std::function<void()> cancelled) {}
    /// What the bar lists beside the log: the shared actions, or the player's special ones, as far as they can be paid
    /// without exchanges. A press takes them at once.
    virtual std::vector<ActionBar::Choice> Choices(bool special) { return {}; }
};

/// The close-up of one hex, in which people see what is built or taken down there.
class PlanetDetailPanelManager : public GamePanel, public Port<PlanetDetailPanelManager> {
public:
    virtual int HexId() const { return -1; }
    /// Opens on the hex, or shows it as it is now; the board keeps the white ring around it.
    virtual void ShowPlanetDetail(int hexId) {}

    // What has just happened on its hex. Space stations and Vessaformers are no structures.
    virtual Promise<> AnimateBuildStructure(Structure structure) { return Resolved(); }
    virtual Promise<> AnimateBuildDeraridMine() { return Resolved(); }
    virtual Promise<> AnimateBuildSatellite(int seat) { return Resolved(); }
    virtual Promise<> AnimateDowngradeStructure() { return Resolved(); }
};

}  // namespace ulvar::ports
