/*
 * Turns a hex into the lines of its tooltip. PricesOn lists what a player could do there and at
 * which price, and HexTipOf puts what stands on the hex above such a list. The caller passes the
 * prices in, so HexTipOf works just as well with other lines in their place. Nothing is kept
 * between calls.
 */
#include "client/board/HexTip.h"

#include "client/board/BoardColors.h"
#include "client/board/HexActions.h"
#include "client/core/Colors.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "rules/board/MapController.h"

namespace ulvar {

namespace {

QString PlanetName(PlanetType kind) { return Translate("Planets/" + QString::fromStdString(NameOf(kind)) + "Planet"); }

TipLine InColorOf(PlanetType kind, const QString& text) {
    return {.Text = text, .Color = Multiplied(BoardColors::Instance().Of(kind), 0.5, 1, 1)};
}

/// The name of a building, with the faction of its owner.
TipLine ThingOf(const Game& game, const QString& thing, const Guid& owner) {
    const Player& player = game.Players[owner];
    const QString faction = Translate("Factions/" + QString::fromStdString(NameOf(player.Faction)));
    return InColorOf(player.HomePlanet, Translate("Planets/OfPlayer").arg(Translate("Structures/" + thing), faction));
}

}  // namespace

QList<TipLine> PricesOn(const Game& game, const Player& player, int hex) {
    QList<TipLine> lines;
    // Compares with the last line only, so the two academies merge when UpgradesOf lists them one
    // after the other. The first price stays.
    const auto add = [&](const char* action, const ResourceList& price) {
        const QString name = Translate(QStringLiteral("Actions/") + action);
        // Both kinds of academy cost the same, so the tip names only one.
        if (!lines.isEmpty() && lines.back().Text == name) return;
        lines.push_back({.Text = name,
                         .Price = AmountsOf(InShort(price)),
                         .AfterExchange = HowToPay(player, price) == Payable::AfterExchange});
    };
    const auto addFrom = [&](const Sites& sites, const char* action) {
        // The pointer leads into sites, which lives until this call ends. A hex without a site
        // gives nullptr and adds no line.
        if (const ResourceList* price = PriceOf(sites, hex)) add(action, *price);
    };
    addFrom(MineSites(game, player), "BuildMine");
    addFrom(ProjectSites(game, player), "StartVessaProject");
    for (const auto& [action, price] : UpgradesOf(game, player, hex)) {
        using enum ports::HexAction::Kind;
        add(action == UpgradeToTradingStation       ? "UpgradeToTradingStation"
            : action == UpgradeToResearchLab        ? "UpgradeToResearchLab"
            : action == UpgradeToPlanetaryInstitute ? "UpgradeToPlanetaryInstitute"
                                                    : "UpgradeToAcademy",
            price);
    }
    return lines;
}

QList<TipLine> HexTipOf(const Game& game, int id, QList<TipLine> prices) {
    const Hex& hex = game.Map.Hexes[id];
    QList<TipLine> tip;
    if (hex.Planet != PlanetType::None) {
        const PlanetType shown = MapController::GetDisplayedPlanet(game, id);
        // With a single thing to do on an unowned hex, its name moves into the title. The exchange
        // leaves prices[0] with an empty text, so that line then shows the price alone. prices is
        // a copy, so the caller's list keeps its text.
        const bool isForOneThing = hex.PrimaryOwner.IsEmpty() && prices.size() == 1;
        QString title = PlanetName(shown);
        if (isForOneThing) title = Translate("Planets/ThingOn").arg(std::exchange(prices[0].Text, {}), title);
        tip << InColorOf(shown, title);
        if (shown != hex.Planet)
            tip << InColorOf(hex.Planet, Translate("Planets/Terraformed").arg(PlanetName(hex.Planet)));
    }
    if (hex.Structure != Structure::None) {
        tip << ThingOf(game, QString::fromStdString(NameOf(hex.Structure)), hex.PrimaryOwner);
    }
    if (!hex.SecondaryOwner.IsEmpty()) tip << ThingOf(game, "Mine", hex.SecondaryOwner);
    if (hex.HasVessaformer) tip << ThingOf(game, "Vessaformer", hex.PrimaryOwner);
    if (hex.HasSpaceStation) tip << ThingOf(game, "SpaceStation", hex.PrimaryOwner);
    if (hex.Planet == PlanetType::None) {
        for (const Guid& member : hex.InFederations) {
            // The owner of the station already has a line for it. With players A and B in
            // InFederations and a station of A, the tip names A's station and B's satellite.
            const bool isStation = hex.HasSpaceStation && member == hex.PrimaryOwner;
            if (!isStation) tip << ThingOf(game, "Satellite", member);
        }
    }
    return tip + prices;
}

}  // namespace ulvar
