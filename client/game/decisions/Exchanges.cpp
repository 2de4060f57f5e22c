/*
 * Builds the list of exchanges that a player has and tells whether, how often and with which ids
 * one can be made. Of gathers them from the player's exchange actions, the faction's own moves and
 * the burning of power. The other public functions take an Exchange from that list: CanMake should
 * come before MostTimes, and Answer turns a count back into ids. Nothing is kept between calls.
 */
#include "client/game/decisions/Exchanges.h"

#include "rules/actions/PreconditionController.h"
#include "rules/economy/Expenses.h"
#include "rules/economy/Holdings.h"

#include <algorithm>

namespace ulvar::Exchanges {

namespace {

using enum Enumerated;
using enum Resource;

// Ends the loop of MostTimes, however much the player holds.
constexpr int MostAtOnce = 30;

/// What an exchange brings, which stands in its follow-up action.
ResourceList GainOf(const ActionPtr& action) {
    for (const ActionPtr& next : action->FollowUpActions) {
        if (next->Type == ActionType::GainResource) return As<GainResourceAction>(next).ResourcesAndAmounts;
    }
    return {};
}

/// How often the single exchange has to be made to bring as much as the larger one. 0 when they exchange different
/// resources.
int WorthOf(const ActionPtr& larger, const ActionPtr& single) {
    const ResourceList much = GainOf(larger);
    const ResourceList little = GainOf(single);
    const auto resourceSpent = [](const ActionPtr& action) {
        return As<SpendResourceAction>(action).ResourcesAndAmounts.front().Resource;
    };
    const bool isAlike = much.size() == 1 && little.size() == 1 && much[0].Resource == little[0].Resource &&
                         resourceSpent(larger) == resourceSpent(single);
    // Only the gains set the ratio. A larger exchange that brings 4 against a single one that
    // brings 2 is worth 2, and an action compared with itself gives 1, so IsKnown doesn't drop it.
    return isAlike ? much[0].Amount / little[0].Amount : 0;
}

bool IsKnown(const ActionPtr& exchange, const Player& player) {
    const Enumerated id = exchange->EnumeratedId;
    if (player.UnableToGainQIC && (id == Exch4pw1q || id == Exch1q1o)) return false;
    // A larger exchange isn't listed. It is made when the player makes the smaller one often enough.
    return std::ranges::none_of(player.ExchangeActions,
                                [&](const ActionPtr& other) { return WorthOf(exchange, other) > 1; });
}

// Null when the player has no such move. The source is checked too, so an action of the same type
// from elsewhere doesn't count.
ActionPtr FactionMove(const Player& player, ActionType type) {
    const auto found = std::ranges::find_if(player.AdditionalActions, [type](const ActionPtr& action) {
        return action->Type == type && action->Source == Source::Faction;
    });
    return found == player.AdditionalActions.end() ? nullptr : *found;
}

}  // namespace

std::vector<Exchange> Of(const Player& player) {
    std::vector<Exchange> exchanges;
    // Exchanges of power stand on the left, all others on the right.
    for (const Enumerated id : {Exch4pw1q, Exch1q1o, Exch3pw1o, Exch1k1c, Exch4pw1k, Exch1o1c, Exch1pw1c, Exch2pw2c,
                                Exch1o1t, Exch4pw1o1c, Exch4c1q, Exch3c1o, Exch4c1k}) {
        const auto found =
            std::ranges::find(player.ExchangeActions, id, [](const auto& action) { return action->EnumeratedId; });
        if (found == player.ExchangeActions.end() || !IsKnown(*found, player)) continue;
        exchanges.push_back(
            {QString::fromStdString(NameOf(id)), *found, (*found)->ResourcesAndAmounts, GainOf(*found)});
    }
    if (const ActionPtr move = FactionMove(player, ActionType::MovePower); move && player.Faction == Faction::Vevizo) {
        exchanges.push_back({"PowerToKnowledgeVevizo", move, {{Power3, 1}}, GainOf(move)});
    }
    if (const ActionPtr move = FactionMove(player, ActionType::PlaceVessaformerInVessaArea);
        move && player.Faction == Faction::ZizOvid) {
        exchanges.push_back({"VessaformerToQicZizOvid", move, {{Vessaformer, 1}}, GainOf(move)});
    }
    if (player.BurnPowerAction) {
        const char* name = player.Faction == Faction::Zivav ? "BurnPowerZivav" : "BurnPower";
        // Two tokens leave bowl II for one that arrives in bowl III, the same rate that BurningOf
        // shows in the panel.
        exchanges.push_back({name, player.BurnPowerAction, {{Power2, 2}}, {{Power3, 1}}});
    }
    return exchanges;
}

bool CanMake(const Exchange& exchange, const Game& game, const Player& player) {
    const bool isPossible = PreconditionController::CheckAllPreconditions(*exchange.Action, game, player, true) &&
                            PreconditionController::HasResources(player, exchange.Cost, true);
    // Faction moves and burning aren't among the ExchangeActions, so the check for full stores
    // doesn't apply to them.
    if (!isPossible || !Contains(player.ExchangeActions, exchange.Action)) return isPossible;
    // An exchange is impossible when it would bring nothing, because the stores are full.
    return !PlayerController::ExpenseOf(player, {{exchange.Action->EnumeratedId}}, {}).Back.empty();
}

int MostTimes(const Exchange& exchange, const Player& player) {
    ResourceList cost = exchange.Cost;
    for (int times = 1; times < MostAtOnce; times++) {
        // cost starts as the price of one and is raised before each test. With 10 held and a cost
        // of 3, 6 and 9 pass and 12 fails at times 3, so the result is 3. An exchange that can't
        // be paid even once also gives 1, so Arm asks CanMake first.
        for (std::size_t i = 0; i < cost.size(); i++) cost[i].Amount += exchange.Cost[i].Amount;
        if (!PreconditionController::HasResources(player, cost, true)) return times;
    }
    return MostAtOnce;
}

std::vector<Enumerated> Answer(const Exchange& exchange, int times, const Player& player) {
    std::vector<Enumerated> answer;
    const auto isOrdinary = Contains(player.ExchangeActions, exchange.Action);
    for (const auto& larger : player.ExchangeActions) {
        // For faction moves and burning worth stays 0, because WorthOf reads the action as a
        // SpendResourceAction.
        const int worth = isOrdinary ? WorthOf(larger, exchange.Action) : 0;
        if (worth < 2) continue;
        // With times 5 and a worth of 2, the larger id goes in twice and times is left at 1, which
        // the insert below adds as a single.
        for (; times >= worth; times -= worth) answer.push_back(larger->EnumeratedId);
    }
    answer.insert(answer.end(), static_cast<std::size_t>(times), exchange.Action->EnumeratedId);
    return answer;
}

}  // namespace ulvar::Exchanges
