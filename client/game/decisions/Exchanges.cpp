#include "client/game/decisions/Exchanges.h"

#include "rules/actions/PreconditionController.h"
#include "rules/economy/Holdings.h"

#include <algorithm>

namespace ulvar::Exchanges {

namespace {

using enum Enumerated;
using enum Resource;

constexpr int MostAtOnce = 30;

bool HasVevizoInstitute(const Player& player) {
    return player.Faction == Faction::Vevizo && player.Resources[PlanetaryInstitute] >= 1;
}

bool IsKnown(Enumerated exchange, const Player& player) {
    switch (exchange) {
    case Exch4pw1q:
    case Exch1q1o: return !player.UnableToGainQIC;
    case Exch4pw1o1c: return HasVevizoInstitute(player) && player.Resources[Power3] >= 2;
    case Exch2pw2c: return HasVevizoInstitute(player);
    case Exch1pw1c: return !HasVevizoInstitute(player);
    default: return true;
    }
}

/// What the follow-up gives.
ResourceList GainOf(const ActionPtr& action) {
    for (const ActionPtr& next : action->FollowUpActions) {
        if (next->Type == ActionType::GainResource) return As<GainResourceAction>(next).ResourcesAndAmounts;
    }
    return {};
}

ActionPtr FactionMove(const Player& player, ActionType type) {
    const auto found = std::ranges::find_if(player.AdditionalActions, [type](const ActionPtr& action) {
        return action->Type == type && action->Source == Source::Faction;
    });
    return found == player.AdditionalActions.end() ? nullptr : *found;
}

}  // namespace

std::vector<Exchange> Of(const Player& player) {
    std::vector<Exchange> exchanges;
    // Power on the left, everything else on the right.
    for (const Enumerated id : {Exch4pw1q, Exch1q1o, Exch3pw1o, Exch1k1c, Exch4pw1k, Exch1o1c, Exch1pw1c, Exch2pw2c,
                                Exch1o1t, Exch4pw1o1c, Exch4c1q, Exch3c1o, Exch4c1k}) {
        const auto found =
            std::ranges::find(player.ExchangeActions, id, [](const auto& action) { return action->EnumeratedId; });
        if (found == player.ExchangeActions.end() || !IsKnown(id, player)) continue;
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
        exchanges.push_back({name, player.BurnPowerAction, {{Power2, 2}}, {{Power3, 1}}});
    }
    return exchanges;
}

bool CanMake(const Exchange& exchange, const Game& game, const Player& player) {
    return PreconditionController::CheckAllPreconditions(*exchange.Action, game, player, true) &&
           PreconditionController::HasResources(player, exchange.Cost, true);
}

int MostTimes(const Exchange& exchange, const Player& player) {
    ResourceList cost = exchange.Cost;
    for (int times = 1; times < MostAtOnce; times++) {
        for (std::size_t i = 0; i < cost.size(); i++) cost[i].Amount += exchange.Cost[i].Amount;
        if (!PreconditionController::HasResources(player, cost, true)) return times;
    }
    return MostAtOnce;
}

std::vector<Enumerated> Answer(const Exchange& exchange, int times, const Player& player) {
    struct Larger {
        bool isKnown;
        Enumerated single;
        Enumerated larger;
        int worth;
    };
    const Enumerated single = exchange.Action->EnumeratedId;
    std::vector<Enumerated> answer;
    for (const auto& [isKnown, of, larger, worth] :
         {Larger{HasVevizoInstitute(player), Exch3pw1o, Exch6pw2o, 2},
          Larger{HasVevizoInstitute(player), Exch1pw1c, Exch2pw2c, 2},
          Larger{player.Faction == Faction::Vazerod, Exch1pw1c, Exch3pw3c, 3}}) {
        if (!isKnown || single != of) continue;
        for (; times >= worth; times -= worth) answer.push_back(larger);
    }
    answer.insert(answer.end(), static_cast<std::size_t>(times), single);
    return answer;
}

}  // namespace ulvar::Exchanges
