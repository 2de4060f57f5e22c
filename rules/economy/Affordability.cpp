/*
 * Works out whether a price can be paid, with free conversions if needed. PlanPayment first takes
 * the price from what the player holds and notes the gaps, then settles QIC and knowledge from
 * faction abilities, credits and power. Missing credits and ore stay open in the plan, and
 * LeastPower tells what they cost in power at best. The price is affordable when that is no more
 * than the power at hand; prices in power skip the plan.
 */
#include "rules/economy/PaymentPlan.h"
#include "rules/economy/PlayerController.h"

#include <algorithm>

namespace ulvar::PlayerController {

namespace {

using enum Resource;

void TakeAmount(PaymentPlan& plan, ResourceAndAmount price) {
    const auto [resource, amount] = price;
    // With 3 ore left and a price of 5, used grows by 3, left drops to 0 and missing grows by 2.
    const int paid = std::min(amount, plan.left[resource]);
    plan.used[resource] += paid;
    plan.left[resource] -= paid;
    plan.missing[resource] += amount - paid;
    // The full amount goes off, so this can fall below zero; PlanPayment raises it to zero after
    // the last entry.
    if (resource == Credits) plan.spareCredits -= amount;
}

/// Missing tokens are made of ore. That ore is not taken off what is left: recorded games were decided this way.
void TakeTokens(PaymentPlan& plan, const Player& player, int amount) {
    // Tokens beyond those in bowl 1 come out of bowl 2, which lowers the power that can still be
    // reached. With 1 token in bowl 1, 4 in bowl 2 and a price of 3, that is 2 tokens, and the
    // power is worked out anew without them.
    const int fromBowl2 = std::min(player.Resources[Power2], amount - player.Resources[Power1]);
    if (fromBowl2 > 0) plan.power = MaxPowerSpend(player, true, fromBowl2);
    // Subtracting tokensPaid keeps a second token entry from counting the same tokens again.
    const int paid = std::min(amount, NumberOfTokens(player, false, true) - plan.tokensPaid);
    plan.tokensPaid += paid;
    const int fromOre = amount - paid;
    const int oreAtHand = std::min(fromOre, plan.left[Ore]);
    plan.tokensFromOre += fromOre;
    plan.used[Ore] += oreAtHand;
    plan.missing[Ore] += fromOre - oreAtHand;
}

// False means that no conversion can help. Buildings are compared but not used up, and
// vessaformers add up over the entries.
bool Take(PaymentPlan& plan, const Player& player, ResourceAndAmount price) {
    const auto [resource, amount] = price;
    switch (resource) {
    case Credits:
    case Ore:
    case Knowledge:
    case QIC: TakeAmount(plan, price); return true;
    case PowerToken: TakeTokens(plan, player, amount); return true;
    case Vessaformer: plan.vessaformersPaid += amount; return plan.vessaformersPaid <= player.Resources[Vessaformer];
    case Mines:
    case TradingStations:
    case ResearchLabs:
    case PlanetaryInstitute:
    case Academy1:
    case Academy2: return player.Resources[resource] >= amount;
    default: return false;
    }
}

/// The abilities of some factions come first: nothing gives a better rate.
void UseFactionAction(PaymentPlan& plan, const Player& player) {
    // Vessaformers that the price itself takes are left out before the rest turn into QIC one for
    // one.
    if (player.Faction == Faction::ZizOvid) {
        plan.QICFromVessaformers = std::min(plan.missing[QIC], player.Resources[Vessaformer] - plan.vessaformersPaid);
        plan.missing[QIC] -= plan.QICFromVessaformers;
    }
    if (player.Faction == Faction::Vevizo) {
        // plan.power is not lowered here; SettledPower charges these conversions later.
        plan.knowledgeFromTokens = std::min(plan.missing[Knowledge], plan.power);
        plan.missing[Knowledge] -= plan.knowledgeFromTokens;
    }
}

/// QIC and knowledge cost four credits, where credits can be converted, or four power.
bool BuyQICAndKnowledge(PaymentPlan& plan) {
    // For 2 knowledge and 1 QIC with 9 spare credits and 4 power, 13 is enough for 12. Credits buy
    // two, knowledge first, and the QIC costs 4 power. The sum is only a rough test: 6 credits and
    // 2 power pass it for two items, but LeastPower then asks for 4 power.
    const int missing = plan.missing[QIC] + plan.missing[Knowledge];
    if (missing > 0 && plan.power + plan.spareCredits < 4 * missing) return false;
    const int fromCredits = std::min(missing, plan.spareCredits / 4);
    plan.used[Credits] += 4 * fromCredits;
    plan.spareCredits -= 4 * fromCredits;
    plan.knowledgeFromCredits = std::min(fromCredits, plan.missing[Knowledge]);
    plan.QICFromCredits = fromCredits - plan.knowledgeFromCredits;
    plan.knowledgeFromPower = plan.missing[Knowledge] - plan.knowledgeFromCredits;
    plan.QICFromPower = plan.missing[QIC] - plan.QICFromCredits;
    plan.missing[Knowledge] = plan.missing[QIC] = 0;
    return true;
}

}  // namespace

int PaymentPlan::SettledPower(const Player& player) const {
    return 4 * (knowledgeFromPower + QICFromPower) + player.SpendPowerValue * knowledgeFromTokens;
}

int PaymentPlan::LeastPower(const Player& player) const {
    // Knowledge and ore left over replace one credit each, QIC one ore, and three spare credits
    // one ore. With 5 credits and 2 ore missing, and 2 knowledge and 1 QIC left, 3 + 3 * 1 = 6
    // power remain to be paid.
    const int credits = std::max(0, missing[Credits] - left[Knowledge] - left[Ore]);
    const int ore = std::max(0, missing[Ore] - left[QIC] - spareCredits / 3);
    return SettledPower(player) + credits + 3 * ore;
}

// The price must not be empty. Only the first entry is looked at; power further back makes Take
// fail instead.
bool IsPowerPrice(std::span<const ResourceAndAmount> price) {
    if (price.front().Resource != PowerAmount) return false;
    if (price.size() > 1) throw RulesError("Why does something cost power and something else?");
    return true;
}

std::optional<PaymentPlan> PlanPayment(const Player& player, std::span<const ResourceAndAmount> price) {
    PaymentPlan plan;
    for (const Resource resource : {Credits, Ore, Knowledge, QIC}) plan.left[resource] = player.Resources[resource];
    // Has to precede the loop, since TakeTokens may replace it with a lower value.
    plan.power = MaxPowerSpend(player, true, 0);
    if (player.Faction == Faction::RezideRevedu && player.Resources[PlanetaryInstitute] > 0)
        plan.spareCredits = player.Resources[Credits];

    // From the last entry to the first: where a price asks for both, this decides how ore and tokens share the ore.
    for (auto entry = price.rbegin(); entry != price.rend(); ++entry)
        if (!Take(plan, player, *entry)) return std::nullopt;
    plan.spareCredits = std::max(0, plan.spareCredits);
    plan.isCovered = plan.missing == PaymentPlan::Amounts() && plan.tokensFromOre == 0;
    if (plan.isCovered) return plan;

    // Asked before the faction abilities, so vessaformers can't fill this gap either.
    if (player.UnableToGainQIC && plan.missing[QIC] > 0) return std::nullopt;
    UseFactionAction(plan, player);
    if (!BuyQICAndKnowledge(plan)) return std::nullopt;
    return plan;
}

bool CanAffordWithConversions(const Player& player, std::span<const ResourceAndAmount> price) {
    if (price.empty()) return true;
    if (IsPowerPrice(price)) return MaxPowerSpend(player, true, 0) >= price.front().Amount;
    const std::optional<PaymentPlan> plan = PlanPayment(player, price);
    return plan && plan->LeastPower(player) <= plan->power;
}

}  // namespace ulvar::PlayerController
