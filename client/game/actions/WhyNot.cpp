/*
 * Finds the text that tells a player why something cannot be done. The functions do not test
 * whether it really is impossible, so they are meant to be called once that is known. Most look
 * for missing resources first, taking the price that the player is closest to paying, and fall
 * back on a general reason through Or(). NoStep() and NoUpgradeOf() return an empty text when they
 * have no reason to give.
 */
#include "client/game/actions/WhyNot.h"

#include "client/board/HexActions.h"
#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/Words.h"
#include "client/game/actions/TurnActions.h"
#include "rules/economy/PlayerController.h"
#include "rules/economy/Power.h"

#include <algorithm>
#include <numeric>

namespace ulvar::WhyNot {

namespace {

using enum Resource;

// Power is not a plain count in Resources, so the two ways of paying with it, by amount and by
// token, are computed by the rules.
int Held(const Player& player, Resource resource) {
    if (resource == PowerAmount) return PlayerController::MaxPowerSpend(player, false, 0);
    if (resource == PowerToken) return PlayerController::NumberOfTokens(player, false, true);
    return player.Resources[resource];
}

ResourceList GapsOf(const Player& player, const ResourceList& price) {
    ResourceList gaps;
    for (const ResourceAndAmount& entry : price) {
        // Relies on the order of Resource, where what a player pays with directly comes up to QIC.
        // Other entries never count as missing.
        const bool isPaid = entry.Resource <= QIC || entry.Resource == PowerAmount || entry.Resource == PowerToken;
        const int gap = isPaid ? entry.Amount - Held(player, entry.Resource) : 0;
        // A surplus must not offset a gap elsewhere: with 1 ore and 9 credits, a price of 3 ore
        // and 5 credits lacks 2 ore.
        if (gap > 0) gaps.push_back({entry.Resource, gap});
    }
    return gaps;
}

std::vector<ResourceList> PricesOf(const Sites& sites) {
    std::vector<ResourceList> prices;
    for (const auto& [hex, price] : sites) prices.push_back(price);
    return prices;
}

/// What the player lacks for the nearest of these prices.
QString LeastMissing(const Player& player, const std::vector<ResourceList>& prices) {
    // Adds up the units of all resources alike. A price that lacks 2 ore and 1 credit has gap 3
    // and loses to one that lacks 2 credits. On a tie the first price wins.
    const auto gap = [&](const ResourceList& price) {
        const ResourceList gaps = GapsOf(player, price);
        return std::accumulate(gaps.begin(), gaps.end(), 0,
                               [](int sum, const ResourceAndAmount& entry) { return sum + entry.Amount; });
    };
    // min_element() returns the end of an empty list, which must not be dereferenced.
    return prices.empty() ? QString() : Missing(player, *std::ranges::min_element(prices, {}, gap));
}

/// The text about missing resources, or another reason when no resource is missing.
QString Or(const QString& missing, const char* otherwise) {
    return missing.isEmpty() ? Translate(QStringLiteral("Actions/") + otherwise) : missing;
}

}  // namespace

QString Missing(const Player& player, ResourceList price) {
    // The price is converted before the gaps are taken, so that both parts of the text speak of
    // the same units.
    price = PlayerController::InWholeTokens(player, std::move(price));
    const QString signs = SignsInText(AmountsOf(GapsOf(player, price)));
    return signs.isEmpty() ? QString() : Translate("Payments/Missing").arg(SignsInText(AmountsOf(price)), signs);
}

QString NoMine(const Game& game, const Player& player) {
    // Has to come first, because with every mine on the board neither resources nor reach are the
    // reason.
    if (player.Resources[Mines] >= Player::ResourceMaximums[Mines]) return Translate("Actions/AllBuilt");
    return Or(LeastMissing(player, PricesOf(MineSites(game, player))), "NothingInReach");
}

QString NoUpgrade(const Game& game, const Player& player) {
    std::vector<ResourceList> prices;
    // Collects the prices of every upgrade on all the player's hexes, so the text names the one
    // that is nearest overall.
    for (const int hex : Hexes(player.StructureBitboards[Structure::ALL])) {
        for (const Upgrade& upgrade : UpgradesOf(game, player, hex)) prices.push_back(upgrade.Price);
    }
    return Or(LeastMissing(player, prices), "NothingToUpgrade");
}

QString NoResearch(const Game& game, const Player& player) {
    return Or(Missing(player, player.AdvanceResearchAction->ResourcesAndAmounts), "NoOpenTrack");
}

QString NoVessaProject(const Game& game, const Player& player) {
    // Without a Vessaformer no price matters, so this is told before any missing resources.
    if (player.Resources[Vessaformer] < 1) return Translate("Actions/NoVessaformer");
    return Or(LeastMissing(player, PricesOf(ProjectSites(game, player))), "NothingInReach");
}

QString NoStep(const Game& game, const Player& player, ResearchArea track) {
    if (player.UnableToGainNavigation && track == ResearchArea::Navigation)
        return Translate("Actions/NavigationNeedsInstitute");
    // The remaining conditions concern only the step onto the top level. For lower steps there is
    // no special reason.
    if (player.ResearchLevels[track] != Player::TopResearchLevel - 1) return {};
    // One player on the top level closes it to the others, so this is told before the federation
    // token, which would not help.
    if (!game.ResearchRankings[track][Player::TopResearchLevel].empty()) return Translate("Actions/LastLevelTaken");
    return Contains(player.FederationsGreen, true) ? QString() : Translate("Actions/NoTokenToTurnOver");
}

QString NoUpgradeOf(const Game& game, const Player& player, int hex) {
    const Hex& place = game.Map.Hexes[hex];
    const bool isOwn = place.PrimaryOwner == player.Id && place.Structure < Structure::ALL;
    if (!isOwn) return {};
    // Relies on the order of Structure: the planetary institute and what follows it are final
    // stages. A building on the lost planet cannot grow either.
    const bool canGrow = place.Structure < Structure::PlanetaryInstitute && place.Planet != PlanetType::Lost;
    return Translate(canGrow ? "Actions/NextIsBuilt" : "Actions/CannotGrow");
}

QString NoAction(const ActionPtr& action, const Game& game, const Player& player) {
    // The order goes from the reason that lasts longest to the weakest: an action used up this
    // round will not be open next turn either.
    if (action->Exhausted) return Translate("Actions/UsedThisRound");
    if (player.TakenMainAction) return Translate("Actions/NextTurn");
    const QString missing = Missing(player, TurnActions::PriceOf(action));
    // Reached with nothing missing for the action itself. What remains is either a building that
    // could not be paid for afterwards or a condition of the rules.
    return Or(missing, TurnActions::LeavesEnough(*action, game, player) ? "NotNow" : "NothingLeftToBuild");
}

}  // namespace ulvar::WhyNot
