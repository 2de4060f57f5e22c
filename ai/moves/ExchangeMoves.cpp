/*
 * Offers the exchange of resources and the burning of power as moves, and tells whether an action
 * can be taken now or lacks nothing but resources. An exchange first has to pass a rule of thumb
 * in ExchangeOkay; then the price and the preconditions decide whether it is added directly or,
 * outside simulations, handed to AddWithExchanges to be prepared by other exchanges.
 */
#include "ai/moves/TurnMoves.h"
#include "rules/actions/PreconditionController.h"
#include "rules/board/Federations.h"
#include "rules/economy/Holdings.h"

namespace ulvar {
namespace {

// Structure counts live in the same table as resources, but no exchange can supply them. They are
// therefore still checked, while missing ore, credits and the like are let through.
bool HoldsApartFromResources(const Choice& choice, const PreconditionBase& precondition) {
    if (precondition.Type != PreconditionType::HasMinResources)
        return PreconditionController::EvaluatePrecondition(precondition, choice.game, choice.player, true);
    const ResourceList& needed = static_cast<const HasMinResourcesPrecondition&>(precondition).ResourcesAndAmounts;
    return std::ranges::all_of(needed, [&](ResourceAndAmount entry) {
        // Relies on the structures lying next to each other in the Resource enum, from Mines to
        // Academy2.
        const bool isStructure = entry.Resource >= Resource::Mines && entry.Resource <= Resource::Academy2;
        return !isStructure || choice.player.Resources[entry.Resource] >= entry.Amount;
    });
}

// Tells whether one more token is welcome: the player has six or fewer, or pays satellites with
// tokens and already has enough power outside federations for another one.
bool TokensAreSpare(const Choice& choice) {
    const Player& player = choice.player;
    return PlayerController::NumberOfTokens(player, false, true) <= 6 ||
           (player.SatelliteResource == Resource::PowerToken &&
            MapController::TotalPowerLevelOutsideFed(choice.game.Map, player) >= player.FederationPowerLevel);
}

// Sorts out exchanges that make little sense, without checking whether they can be paid. Turning
// goods into credits needs a low credit count: with 3 ore and 4 credits both ratios hold (4.5 > 4
// and 4.05 >= 4), with 3 ore and 5 credits neither does.
bool ExchangeOkay(const Choice& choice, Enumerated exchange) {
    const Player& player = choice.player;
    const int credits = player.Resources[Resource::Credits];
    const int ore = player.Resources[Resource::Ore];
    constexpr int maxCredits = Player::ResourceMaximums[Resource::Credits];
    constexpr int maxOre = Player::ResourceMaximums[Resource::Ore];
    switch (exchange) {
    case Enumerated::Exch1q1o: return !player.TakenMainAction;
    case Enumerated::Exch1k1c: return !player.TakenMainAction && credits <= 5 && ore * 1.5 > credits;
    case Enumerated::Exch1o1c: return !player.TakenMainAction && credits <= 5 && ore * 1.35 >= credits;
    case Enumerated::Exch1o1t: return !player.TakenMainAction && TokensAreSpare(choice);
    case Enumerated::Exch3pw1o: return ore != maxOre;
    // Two ore need two free places, so one below the maximum is already too many.
    case Enumerated::Exch6pw2o: return ore < maxOre - 1;
    case Enumerated::Exch1pw1c:
    case Enumerated::Exch2pw2c:
        return choice.round >= 1 && credits != maxCredits &&
               (player.Faction == Faction::RezideRevedu || (credits <= 5 && ore != 0));
    default: return true;
    }
}

}  // namespace

bool CanTake(const Choice& choice, const UlvarActionBase& action) {
    return PreconditionController::CheckAllPreconditions(action, choice.game, choice.player, true);
}

bool CanPayAndTake(const Choice& choice, const ResourceList& price, const UlvarActionBase& action) {
    return PreconditionController::HasResources(choice.player, price) && CanTake(choice, action);
}

// Also true when nothing is missing or the list is empty, so it doesn't show that the action can
// be paid.
bool LacksOnlyResources(const Choice& choice, const PreconditionList& preconditions) {
    return std::ranges::all_of(preconditions, [&](const PreconditionPtr& precondition) {
        return HoldsApartFromResources(choice, *precondition);
    });
}

void AddBurnPower(Choice& choice) {
    const Player& player = choice.player;
    const bool isZivav = player.Faction == Faction::Zivav;
    if (!(choice.listing.simulationPhase || isZivav) || player.TakenMainAction ||
        !CanTake(choice, *player.BurnPowerAction))
        return;
    const float brainstone = player.BrainstoneLocation == 1 ? choice.worth.Gain(Resource::PowerAmount) * 4 : 0;
    // For Zivav burning has a fixed worth of 2. Otherwise it is the loss of a token, slightly
    // reduced, made up for by the brainstone if that lies in area 1.
    choice.Add(MoveKind::RequestBurnPower,
               isZivav ? 2 : static_cast<double>(choice.worth.Cost(Resource::PowerToken)) * 0.9 + brainstone);
}

void AddExchanges(Choice& choice) {
    for (const std::shared_ptr<SpendResourceAction>& exchange : choice.player.ExchangeActions) {
        if (!ExchangeOkay(choice, exchange->EnumeratedId)) continue;
        const ResourceList& price = exchange->ResourcesAndAmounts;
        const bool canTake = CanPayAndTake(choice, price, *exchange);
        // A power price that can't be met yet may be reached through other exchanges, which
        // simulations skip.
        const bool canPrepare = !choice.listing.simulationPhase && price.at(0).Resource == Resource::PowerAmount;
        if (!canTake && !canPrepare) continue;
        const ResourceList& gain = As<GainResourceAction>(exchange->FollowUpActions.at(0)).ResourcesAndAmounts;
        const float usualCost = choice.worth.Cost(price);
        const float value = usualCost - 10 + choice.worth.Gain(gain);
        // The prepared exchange replaces the usual cost with the real one and loses 3 more. With a
        // usual cost of -3 and a gain of 4 the direct value is -9; a real cost of -5 makes it -5 -
        // 3 + 3 - 9 = -14.
        if (canTake)
            choice.Add(MoveKind::RequestExchangeAction, value, {+exchange->EnumeratedId});
        else
            AddWithExchanges(choice, price, exchange->EnumeratedId,
                             [&](float cost) { return cost - 3 - usualCost + value; });
    }
}

// Spends the given tokens on at most one ore exchange and otherwise on credits. With 5 tokens, 2
// ore and 3 credits, 2.98 <= 3 holds, so the result is one ore exchange and two for credits.
// Exactly 3 tokens all go to credits, and 0 gives an empty list.
std::vector<int> ExchangesOfChargedTokens(const Player& player, int tokens) {
    const auto& resources = player.Resources;
    const bool doubled = player.SpendPowerValue == 2;
    std::vector<int> exchanges;
    if (tokens > 3 && resources[Resource::Ore] * 1.49 <= resources[Resource::Credits]) {
        exchanges.push_back(doubled ? +Enumerated::Exch6pw2o : +Enumerated::Exch3pw1o);
        tokens -= 3;
    }
    for (; tokens > 0; --tokens) exchanges.push_back(doubled ? +Enumerated::Exch2pw2c : +Enumerated::Exch1pw1c);
    return exchanges;
}

}  // namespace ulvar
