#include "client/board/HexTip.h"

#include "client/board/HexActions.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "rules/board/MapController.h"

namespace ulvar {

namespace {

QString PlanetName(PlanetType kind) { return Translate("Planets/" + QString::fromStdString(NameOf(kind)) + "Planet"); }

/// With the faction whose it is
QString ThingOf(const Game& game, const QString& thing, const Guid& owner) {
    const Player* player = game.Players.Find(owner);
    const QString name = Translate("Structures/" + thing);
    if (!player || player->Faction == Faction::None) return name;
    return Translate("Planets/OfPlayer")
        .arg(name, Translate("Factions/" + QString::fromStdString(NameOf(player->Faction))));
}

class PricesOfHex {
public:
    PricesOfHex(const Game& game, const Player& player, int hex) : game_(game), player_(player), hex_(hex) {}

    QList<TipPrice> List() {
        AddFrom(MineSites(game_, player_), "BuildMine");
        AddFrom(ProjectSites(game_, player_), "StartVessaProject");
        for (const Upgrade& upgrade : UpgradesOf(game_, player_, hex_)) AddUpgrade(upgrade);
        return prices_;
    }

private:
    void Add(const char* action, const ResourceList& price) {
        prices_.push_back({Translate(QStringLiteral("Actions/") + action), AmountsOf(InShort(price)),
                           HowToPay(player_, price) == Payable::AfterExchange});
    }

    void AddFrom(const Sites& sites, const char* action) {
        if (const ResourceList* price = PriceOf(sites, hex_)) Add(action, *price);
    }
    void AddUpgrade(const Upgrade& upgrade) {
        using enum ports::HexAction::Kind;
        switch (upgrade.Action) {
        case UpgradeToTradingStation: return Add("UpgradeToTradingStation", upgrade.Price);
        case UpgradeToResearchLab: return Add("UpgradeToResearchLab", upgrade.Price);
        case UpgradeToPlanetaryInstitute: return Add("UpgradeToPlanetaryInstitute", upgrade.Price);
        default: {
            // Both kinds of academy cost the same.
            const QString academy = Translate("Actions/UpgradeToAcademy");
            if (prices_.isEmpty() || prices_.back().Text != academy) Add("UpgradeToAcademy", upgrade.Price);
        }
        }
    }

    const Game& game_;
    const Player& player_;
    int hex_;
    QList<TipPrice> prices_;
};

}  // namespace

QList<TipPrice> PricesOn(const Game& game, const Player& player, int hex) {
    // Before the first round nothing is paid for.
    return game.GamePhase < GamePhase::IncomePhase ? QList<TipPrice>() : PricesOfHex(game, player, hex).List();
}

HexTip HexTipOf(const Game& game, int id, QList<TipPrice> prices) {
    const Hex& hex = game.Map.Hexes[id];
    HexTip tip{.Prices = std::move(prices)};
    if (hex.Planet != PlanetType::None) {
        const PlanetType shown = MapController::GetDisplayedPlanet(game, id);
        tip.Title = PlanetName(shown);
        if (shown != hex.Planet) tip.Lines << Translate("Planets/Terraformed").arg(PlanetName(hex.Planet));
    }
    if (hex.Structure != Structure::None) {
        tip.Lines << ThingOf(game, QString::fromStdString(NameOf(hex.Structure)), hex.PrimaryOwner);
    }
    if (!hex.SecondaryOwner.IsEmpty()) tip.Lines << ThingOf(game, "Mine", hex.SecondaryOwner);
    if (hex.HasVessaformer) tip.Lines << ThingOf(game, "Vessaformer", hex.PrimaryOwner);
    if (hex.HasSpaceStation) tip.Lines << ThingOf(game, "SpaceStation", hex.PrimaryOwner);
    if (hex.Planet == PlanetType::None) {
        for (const Guid& member : hex.InFederations) {
            const bool isStation = hex.HasSpaceStation && member == hex.PrimaryOwner;
            if (!isStation) tip.Lines << ThingOf(game, "Satellite", member);
        }
    }

    const bool isForOneThing = tip.Lines.empty() && tip.Prices.size() == 1;
    if (isForOneThing) {
        tip.Title = Translate("Planets/ThingOn").arg(tip.Prices[0].Text, tip.Title);
        tip.Prices[0].Text.clear();
    }
    if (tip.Title.isEmpty() && !tip.Lines.empty()) tip.Title = tip.Lines.takeFirst();
    return tip;
}

}  // namespace ulvar
