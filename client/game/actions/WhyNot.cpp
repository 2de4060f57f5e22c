#include "client/game/actions/WhyNot.h"

#include "client/core/Texts.h"
#include "client/elements/Effect.h"
#include "client/elements/Words.h"
#include "client/game/actions/TurnActions.h"
#include "rules/board/MapController.h"
#include "rules/economy/PlayerController.h"

#include <algorithm>
#include <limits>
#include <numeric>

namespace ulvar::WhyNot {

namespace {

using enum Resource;

constexpr int AnyNumber = std::numeric_limits<int>::max();

int Held(const Player& player, Resource resource) {
    if (resource == PowerAmount) return PlayerController::MaxPowerSpend(player, false, 0);
    if (resource == PowerToken) return PlayerController::NumberOfTokens(player, false, true);
    return player.Resources[resource];
}

ResourceList GapsOf(const Player& player, const ResourceList& price) {
    ResourceList gaps;
    for (const ResourceAndAmount& entry : price) {
        const bool isPaid = entry.Resource <= QIC || entry.Resource == PowerAmount || entry.Resource == PowerToken;
        const int gap = isPaid ? entry.Amount - Held(player, entry.Resource) : 0;
        if (gap > 0) gaps.push_back({entry.Resource, gap});
    }
    return gaps;
}

/// What is missing for the price that is nearest.
QString LeastMissing(const Player& player, const std::vector<ResourceList>& prices) {
    const auto gap = [&](const ResourceList& price) {
        const ResourceList gaps = GapsOf(player, price);
        return std::accumulate(gaps.begin(), gaps.end(), 0,
                               [](int sum, const ResourceAndAmount& entry) { return sum + entry.Amount; });
    };
    return prices.empty() ? QString() : Missing(player, *std::ranges::min_element(prices, {}, gap));
}

/// The price may not be all that is in the way.
QString Or(const QString& missing, const char* otherwise) {
    return missing.isEmpty() ? Translate(QStringLiteral("Actions/") + otherwise) : missing;
}

}  // namespace

QString Missing(const Player& player, const ResourceList& price) {
    const QString signs = SignsInText(AmountsOf(GapsOf(player, price)));
    return signs.isEmpty() ? QString() : Translate("Payments/Missing").arg(signs);
}

QString NoMine(const Game& game, const Player& player) {
    if (player.Resources[Mines] >= Player::ResourceMaximums[Mines]) return Translate("Actions/AllBuilt");
    std::vector<ResourceList> prices;
    for (const auto& [hex, price] :
         MapController::GetListOfPotentialMines(game.Map, game, player, AnyNumber, 0, 0, true)) {
        prices.push_back(price);
    }
    return Or(LeastMissing(player, prices), "NothingInReach");
}

QString NoUpgrade(const Game& game, const Player& player) {
    std::vector<ResourceList> prices;
    const auto add = [&](Structure from, Resource to, const ResourceList& price) {
        const bool isThere = !MapController::GetLocationsOfStructuresOfType(game.Map, player, from, true).empty();
        if (isThere && player.Resources[to] < Player::ResourceMaximums[to]) prices.push_back(price);
    };
    const auto mines = PlayerController::ListOfStructureLocations(player, Structure::Mine);
    const bool isNearOthers = std::ranges::any_of(
        mines, [&](int hex) { return MapController::HasOpponentWithinDistance(game, player, hex, 2); });
    add(Structure::Mine, TradingStations,
        isNearOthers ? player.DiscountedTradingStationCost : player.StandardTradingStationCost);
    add(Structure::TradingStation, ResearchLabs, player.ResearchLabCost);
    add(player.PlanetaryInstituteUpgradesFrom, PlanetaryInstitute, player.PlanetaryInstituteCost);
    add(player.AcademyUpgradesFrom, player.Resources[Academy1] > 0 ? Academy2 : Academy1, player.AcademyCost);
    return Or(LeastMissing(player, prices), "NothingToUpgrade");
}

QString NoResearch(const Player& player) {
    return Or(Missing(player, player.AdvanceResearchAction->ResourcesAndAmounts), "NoOpenTrack");
}

QString NoVessaProject(const Game& game, const Player& player) {
    if (player.Resources[Vessaformer] < 1) return Translate("Actions/NoVessaformer");
    const bool isAnyInReach = !MapController::GetListOfPotentialVessaProjects(game.Map, player, 0, true).empty();
    const ResourceList tokens{{PowerToken, player.StartVessaProjectAction->Cost}};
    return isAnyInReach ? Or(Missing(player, tokens), "NothingInReach") : Translate("Actions/NothingInReach");
}

QString NoAction(const ActionPtr& action, const Player& player) {
    if (action->Exhausted) return Translate("Actions/UsedThisRound");
    if (player.TakenMainAction) return Translate("Actions/NextTurn");
    return Or(Missing(player, TurnActions::PriceOf(action)), "NotNow");
}

}  // namespace ulvar::WhyNot
