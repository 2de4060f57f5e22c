#include "client/board/HexTip.h"

#include "client/board/HexActions.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/PlayerNames.h"
#include "rules/board/MapController.h"

#include <limits>

namespace ulvar {

namespace {

QString PlanetName(PlanetType kind) { return Translate("Planets/" + QString::fromStdString(NameOf(kind)) + "Planet"); }

QString ThingOf(const Game& game, const QString& thing, const Guid& owner) {
    const Player* player = game.Players.Find(owner);
    const QString name = Translate("Structures/" + thing);
    return player ? Translate("Planets/OfPlayer").arg(name, NameOnScreen(game, *player)) : name;
}

/// The prices of what the viewer could do there, if it were the viewer's turn.
class PricesOfHex {
public:
    PricesOfHex(const Game& game, const Player& player, int hex) : game_(game), player_(player), hex_(hex) {}

    QList<TipPrice> List(int freeSteps, int bonusRange) {
        constexpr int anyNumber = std::numeric_limits<int>::max();
        const auto mines =
            MapController::GetListOfPotentialMines(game_.Map, game_, player_, anyNumber, freeSteps, bonusRange, true);
        if (const ResourceList* price = PriceOf(mines, hex_)) {
            Add("BuildMine", MinePrice(player_, *price));
        }
        if (player_.ResearchLevels[ResearchArea::VessaProject] > 0) {
            const auto projects = MapController::GetListOfPotentialVessaProjects(game_.Map, player_, bonusRange, true);
            if (const ResourceList* price = PriceOf(projects, hex_)) {
                Add("StartVessaProject", ProjectPrice(player_, *price));
            }
        }
        AddUpgrades();
        return prices_;
    }

private:
    void Add(const char* action, const ResourceList& price) {
        prices_.push_back({Translate(QStringLiteral("Actions/") + action), AmountsOf(InOrder(price))});
    }

    void AddUpgrades() {
        const Hex& hex = game_.Map.Hexes[hex_];
        if (hex.PrimaryOwner != player_.Id) return;
        if (hex.Structure == Structure::Mine && hex.Planet != PlanetType::Lost) {
            const bool isCheaper = MapController::HasOpponentWithinDistance(game_, player_, hex_, 2);
            Add("UpgradeToTradingStation",
                isCheaper ? player_.DiscountedTradingStationCost : player_.StandardTradingStationCost);
        }
        if (hex.Structure == Structure::TradingStation) Add("UpgradeToResearchLab", player_.ResearchLabCost);
        if (hex.Structure == player_.PlanetaryInstituteUpgradesFrom) {
            Add("UpgradeToPlanetaryInstitute", player_.PlanetaryInstituteCost);
        }
        if (hex.Structure == player_.AcademyUpgradesFrom) Add("UpgradeToAcademy", player_.AcademyCost);
    }

    const Game& game_;
    const Player& player_;
    int hex_;
    QList<TipPrice> prices_;
};

}  // namespace

HexTip HexTipOf(const Game& game, int id, const Player* viewer, int freeSteps, int bonusRange) {
    const Hex& hex = game.Map.Hexes[id];
    const PlanetType shown = MapController::GetDisplayedPlanet(game, id);
    HexTip tip;
    if (hex.Planet != PlanetType::None) tip.Title = PlanetName(shown);
    if (hex.Structure != Structure::None) {
        const QString building = Translate("Structures/" + QString::fromStdString(NameOf(hex.Structure)));
        tip.Title = Translate("Planets/ThingOn").arg(building, tip.Title);
        tip.Lines << NameOnScreen(game, game.Players[hex.PrimaryOwner]);
    }
    if (hex.Planet != shown) tip.Lines << Translate("Planets/Terraformed").arg(PlanetName(hex.Planet));
    if (!hex.SecondaryOwner.IsEmpty()) tip.Lines << ThingOf(game, "Mine", hex.SecondaryOwner);
    if (hex.HasVessaformer) tip.Lines << ThingOf(game, "Vessaformer", hex.PrimaryOwner);
    if (hex.HasSpaceStation) tip.Lines << ThingOf(game, "SpaceStation", hex.PrimaryOwner);
    if (hex.Planet == PlanetType::None) {
        for (const Guid& member : hex.InFederations) {
            const bool isStation = hex.HasSpaceStation && member == hex.PrimaryOwner;
            if (!isStation) tip.Lines << ThingOf(game, "Satellite", member);
        }
    }
    if (viewer) tip.Prices = PricesOfHex(game, *viewer, id).List(freeSteps, bonusRange);

    const bool isForOneThing = tip.Lines.empty() && tip.Prices.size() == 1;
    if (isForOneThing) {
        tip.Title = Translate("Planets/ThingOn").arg(tip.Prices[0].Text, tip.Title);
        tip.Prices[0].Text.clear();
    }
    if (tip.Title.isEmpty() && !tip.Lines.empty()) tip.Title = tip.Lines.takeFirst();
    return tip;
}

}  // namespace ulvar
