#pragma once

#include "client/core/Promise.h"
#include "client/ports/game/Panels.h"

#include <QPointF>
#include <vector>

namespace ulvar::ports {

/// Something that the player can do with a hex. `Act` does it: usually it asks for payment and then answers the game.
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
    /// The name of the action, without its price.
    QString Text;
    QString Sign;
    ResourceList Price;
    /// `AfterExchange`: the price can be paid only after an exchange of resources. `TooDear`: it can't be paid at all,
    /// and choosing the action says what is missing.
    bool AfterExchange = false;
    bool TooDear = false;
    /// Whether it uses up one of the player's special actions.
    bool Special = false;
    std::function<void()> Act;
};

/// The actions of a turn: a row of buttons in the action bar.
class ActionsListViewManager : public GameView, public Port<ActionsListViewManager> {
public:
    virtual void Hide() {}
    /// Replaces the row by the actions that the player can take on a hex; `actions` may be empty. With the option
    /// "confirm without asking", a single action is taken at once.
    virtual void OfferPlanetActions(int hexId, const std::vector<HexAction>& actions) {}
    /// Closes the list of actions that the bar shows while the log is open.
    virtual void CloseList() {}
};

/// A menu at the pointer: for the direction in which a sector turns, and, with the log open, for the actions on a hex.
class ActionsDropdownViewManager : public Port<ActionsDropdownViewManager> {
public:
    /// Opens the menu. `place` is the pointer's position in the window.
    virtual void Show(const std::vector<HexAction>& actions, QPointF place) {}
    virtual void Hide() {}
};

/// The actions that can be taken once a round: shared ones for power or QIC, and the players' special ones.
class PQSActionsPanelManager : public GamePanel, public Port<PQSActionsPanelManager> {
public:
    /// Opens the panel. Keys and a gamepad begin at the player's special actions.
    virtual void ShowSpecial() {}
    /// Called when a player's special action was tapped on another panel. The bar explains the action and offers it if
    /// the player can take it. `cancelled` is called when the player doesn't take it.
    virtual void OfferSpecialAction(const Guid& owner, const ActionPtr& action, std::function<void()> cancelled) {}
    /// Takes the action that was chosen last out of the bar, because the panel on which it was tapped closes.
    virtual void Withdraw() {}
    /// The actions that the bar lists while the log is open: the player's special ones, or else the shared ones. Only
    /// actions that can be paid without an exchange are listed, and a press takes one at once.
    virtual std::vector<ActionBar::Button> Choices(bool special) { return {}; }
};

/// The close-up of one hex, which shows what is built or taken down there.
class PlanetDetailPanelManager : public GamePanel, public Port<PlanetDetailPanelManager> {
public:
    virtual int HexId() const { return -1; }
    /// Opens the panel for this hex, or redraws it if it is open. The board puts a white ring around the hex.
    virtual void ShowPlanetDetail(int hexId) {}

    // Each shows what has just happened on the panel's hex. Space stations and Vessaformers have no animation here.
    virtual Promise<> AnimateBuildStructure(Structure structure) { return Resolved(); }
    virtual Promise<> AnimateBuildDeraridMine() { return Resolved(); }
    virtual Promise<> AnimateBuildSatellite(int seat) { return Resolved(); }
    virtual Promise<> AnimateDowngradeStructure() { return Resolved(); }
};

}  // namespace ulvar::ports
