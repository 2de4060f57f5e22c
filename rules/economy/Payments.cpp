/*
 * Finds up to three ways to pay a price, each with the free conversions that come before it. Power
 * prices go to PayPower. For other prices, PlanPayment settles the part that the payments share,
 * ForEachMix varies how missing ore and credits are found, and a PaymentWriter covers the rest
 * with power. An empty result means that there is no way to pay, while a payment without
 * conversions means that the price is paid as it stands.
 */
#include "rules/economy/PaymentPlan.h"
#include "rules/economy/PlayerController.h"

#include <algorithm>
#include <cmath>

namespace ulvar::PlayerController {

namespace {

using enum Resource;
using enum Enumerated;

// The search stops as soon as this many payments are found, so the order in which ForEachMix
// visits decides which ones a player gets to see.
constexpr std::size_t MaxPayments = 3;

// A count of zero or less adds nothing. The clamp must come before the cast, since a negative int
// would become a huge unsigned count.
void Append(std::vector<Enumerated>& conversions, int times, Enumerated conversion) {
    conversions.insert(conversions.end(), static_cast<std::size_t>(std::max(0, times)), conversion);
}

void AppendPositive(ResourceList& list, Resource resource, int amount) {
    if (amount > 0) list.push_back({resource, amount});
}

/// How often the player burns to raise the power at hand by so much. A brainstone that moves up saves two burns.
int Burns(const Player& player, int missingPower, int tokensToMove) {
    // Tokens can't be split, so the division is made in floating point and rounded up: 3 missing
    // power at 2 per token takes 2 burns, not 1.
    const float tokens = static_cast<float>(missingPower) / static_cast<float>(player.SpendPowerValue);
    const int burns = static_cast<int>(std::ceil(tokens)) + tokensToMove;
    // At 1 power per token, 5 missing power takes 5 burns, or 3 if the brainstone waits in bowl 2.
    // For 1 missing power the difference would be negative, but one burn is still needed to move
    // the brainstone up.
    return player.BrainstoneLocation == 1 ? std::max(1, burns - 2) : burns;
}

// Gives one payment or none. With a price of 5, 3 power at hand, 1 power per token and no
// brainstone in bowl 2, it pays 3 PowerAmount and 2 PowerToken after two burns. Only the first
// entry of the price is read, so the price must not be empty.
std::vector<PaymentAndConversions> PayPower(const Player& player, const ResourceList& price) {
    const int amount = price.front().Amount;
    const int atHand = MaxPowerSpend(player, false, 0);
    if (atHand >= amount) return {{price, {}}};
    if (MaxPowerSpend(player, true, 0) < amount) return {};
    const int burns = Burns(player, amount - atHand, 0);
    PaymentAndConversions payment;
    AppendPositive(payment.resourceAndAmounts, PowerAmount, atHand);
    payment.resourceAndAmounts.push_back({PowerToken, burns});
    Append(payment.conversionActions, burns, PlayerBurn);
    return {payment};
}

/// One way to come by the missing credits and ore. Power brings what this leaves open.
struct Mix {
    int oreFromQIC = 0;
    int creditsFromKnowledge = 0;
    int creditsFromOre = 0;
    int oreFromCredits = 0;
};

/// Turns a plan and a mix into a payment.
class PaymentWriter {
public:
    // Each missing credit costs 1 power and each missing ore 3. With 2 credits and 1 ore left
    // open, power_ is the settled power plus 5.
    PaymentWriter(const Player& player, const PaymentPlan& plan, const Mix& mix)
        : player_(player),
          plan_(plan),
          mix_(mix),
          credits_(plan.missing[Credits] - mix.creditsFromKnowledge - mix.creditsFromOre),
          ore_(plan.missing[Ore] - mix.oreFromQIC - mix.oreFromCredits),
          power_(plan.SettledPower(player) + credits_ + 3 * ore_) {}

    bool IsPossible() const { return power_ <= plan_.power; }

    // The order matters: UseBrainstoneForCredits needs the burns_ that Burn sets, and BuyWithPower
    // buys only the credits that the brainstone left open. The payment is moved out, so a writer
    // can be used only once.
    PaymentAndConversions Write() {
        WriteResources();
        WriteConversions();
        Burn();
        UseBrainstoneForCredits();
        BuyWithPower();
        return std::move(payment_);
    }

private:
    void Convert(int times, Enumerated conversion) { Append(payment_.conversionActions, times, conversion); }

    void WriteResources() {
        ResourceList& paid = payment_.resourceAndAmounts;
        AppendPositive(paid, Credits, plan_.used[Credits] + 3 * mix_.oreFromCredits);
        AppendPositive(paid, Ore, plan_.used[Ore] + mix_.creditsFromOre);
        AppendPositive(paid, Knowledge, plan_.used[Knowledge] + mix_.creditsFromKnowledge);
        AppendPositive(paid, QIC, plan_.used[QIC] + mix_.oreFromQIC);
        AppendPositive(paid, PowerToken, plan_.tokensPaid);
        AppendPositive(paid, Vessaformer, plan_.vessaformersPaid + plan_.QICFromVessaformers);
        // Tokens that become knowledge are listed as Power3 on the next line, so their worth is
        // taken off here and isn't paid twice.
        AppendPositive(paid, PowerAmount, power_ - player_.SpendPowerValue * plan_.knowledgeFromTokens);
        AppendPositive(paid, Power3, plan_.knowledgeFromTokens);
    }

    void WriteConversions() {
        Convert(plan_.tokensFromOre, Exch1o1t);
        Convert(plan_.QICFromVessaformers + plan_.knowledgeFromTokens, PlayerFactionExhaustableAction);
        Convert(plan_.knowledgeFromCredits, Exch4c1k);
        Convert(plan_.QICFromCredits, Exch4c1q);
        Convert(plan_.knowledgeFromPower, Exch4pw1k);
        Convert(plan_.QICFromPower, Exch4pw1q);
        Convert(mix_.oreFromCredits, Exch3c1o);
        Convert(mix_.creditsFromOre, Exch1o1c);
        Convert(mix_.creditsFromKnowledge, Exch1k1c);
        Convert(mix_.oreFromQIC, Exch1q1o);
    }

    void Burn() {
        const int atHand = MaxPowerSpend(player_, false, 0);
        if (power_ <= atHand) return;
        const int tokens = plan_.knowledgeFromTokens;
        // The tokens for knowledge have to reach bowl 3 whole. They are therefore counted one burn
        // each and not as power to be divided.
        burns_ = Burns(player_, power_ - player_.SpendPowerValue * tokens - atHand, tokens);
        payment_.resourceAndAmounts.push_back({PowerToken, burns_});
        // Burns go in front of the conversions already written, because those may spend power that
        // is in bowl 3 only after burning.
        payment_.conversionActions.insert(payment_.conversionActions.begin(), static_cast<std::size_t>(burns_),
                                          PlayerBurn);
    }

    /// The brainstone buys three credits at once, unless QIC and knowledge can't be paid without it.
    void UseBrainstoneForCredits() {
        // Burns moves the brainstone up first, so a single burn is enough to make it ready.
        const bool movesUp = player_.BrainstoneLocation == 1 && burns_ > 0;
        const bool isReady = movesUp || player_.BrainstoneLocation == 2;
        if (!isReady || credits_ < 1 || ore_ != 0) return;
        // A single credit is left to an ordinary token if bowl 3 has one.
        if (credits_ == 1 && player_.Resources[Power3] > 0) return;
        // One of the burns moved the brainstone itself and brought no token to bowl 3.
        const int tokens = player_.Resources[Power3] + burns_ - (movesUp ? 1 : 0);
        // The settled power would need the brainstone, so it can't go into credits.
        if (tokens < plan_.SettledPower(player_)) return;
        Convert(1, Exch3pw3c);
        // With 5 credits open, 2 remain for tokens. With 2 open, none remain and the third credit
        // is surplus.
        credits_ = std::max(0, credits_ - 3);
    }

    void BuyWithPower() {
        if (player_.Faction == Faction::Vevizo && player_.Resources[PlanetaryInstitute] > 0)
            BuyInPairs();
        else
            Convert(ore_, Exch3pw1o);
        Convert(credits_, Exch1pw1c);
    }

    /// The Vevizo institute doubles the worth of tokens, so power is best spent in even amounts.
    void BuyInPairs() {
        // For 3 ore and 2 credits this writes one Exch6pw2o, then one Exch4pw1o1c for the odd ore
        // and a credit, then one Exch2pw2c for the last credit, rounded up.
        Convert(ore_ / 2, Exch6pw2o);
        const int oddOre = ore_ % 2;
        const int creditsWithOre = std::min(oddOre, credits_);
        Convert(creditsWithOre, Exch4pw1o1c);
        credits_ -= creditsWithOre;
        if (oddOre > creditsWithOre) {
            Convert(1, Exch4pw1o1c);
            return;
        }
        Convert((credits_ + 1) / 2, Exch2pw2c);
        // Keeps BuyWithPower from buying the same credits again one by one.
        credits_ = 0;
    }

    const Player& player_;
    const PaymentPlan& plan_;
    const Mix& mix_;
    /// What power has to buy.
    int credits_;
    // Has to stay declared before power_, like credits_, because members are initialized in this
    // order and power_ is computed from both.
    int ore_;
    int power_;
    int burns_ = 0;
    PaymentAndConversions payment_;
};

/// Calls `visit` for every mix, those that keep the most QIC and knowledge first, until it returns false.
template <class Visit>
void ForEachMix(const PaymentPlan& plan, Visit&& visit) {
    const int missingOre = plan.missing[Ore];
    const int missingCredits = plan.missing[Credits];
    // One object is changed in place for all visits, so a visitor must not keep a reference to it.
    // The first mix is all zeros and leaves everything missing to power.
    Mix mix;
    for (mix.oreFromQIC = 0; mix.oreFromQIC <= std::min(plan.left[QIC], missingOre); ++mix.oreFromQIC)
        for (mix.creditsFromKnowledge = 0; mix.creditsFromKnowledge <= std::min(plan.left[Knowledge], missingCredits);
             ++mix.creditsFromKnowledge)
            for (mix.creditsFromOre = 0;
                 mix.creditsFromOre <= std::min(plan.left[Ore], missingCredits - mix.creditsFromKnowledge);
                 ++mix.creditsFromOre)
                for (mix.oreFromCredits = 0;
                     mix.oreFromCredits <= std::min(plan.spareCredits / 3, missingOre - mix.oreFromQIC);
                     ++mix.oreFromCredits)
                    if (!visit(mix)) return;
}

}  // namespace

std::vector<PaymentAndConversions> AlternativePayments(const Player& player, const ResourceList& price) {
    return ConsolidatePowerSpending(CalculateAlternativePayments(player, price));
}

// Tries the cheap answers first and plans only if none of them fits.
std::vector<PaymentAndConversions> CalculateAlternativePayments(const Player& player, const ResourceList& price) {
    if (price.empty()) return {{price, {}}};
    if (IsPowerPrice(price)) return PayPower(player, price);
    // Buildings can be asked for, but nobody pays with them.
    if (std::ranges::any_of(price, [](const ResourceAndAmount& entry) {
            // Relies on the building counters standing together in the Resource enumeration, from
            // Mines to Academy2.
            return entry.Resource >= Mines && entry.Resource <= Academy2;
        }))
        return {};
    const std::optional<PaymentPlan> plan = PlanPayment(player, price);
    if (!plan) return {};
    if (plan->isCovered) return {{price, {}}};

    std::vector<PaymentAndConversions> payments;
    ForEachMix(*plan, [&](const Mix& mix) {
        // ForEachMix limits each source but not the power needed, so mixes that ask for too much
        // are dropped here.
        if (PaymentWriter payment(player, *plan, mix); payment.IsPossible()) payments.push_back(payment.Write());
        return payments.size() < MaxPayments;
    });
    return payments;
}

// Moves the ore-for-token exchanges behind all other conversions and keeps the order within both
// groups: burn, Exch1o1t, Exch1pw1c becomes burn, Exch1pw1c, Exch1o1t.
std::vector<PaymentAndConversions> ConsolidatePowerSpending(const std::vector<PaymentAndConversions>& payments) {
    std::vector<PaymentAndConversions> consolidated = payments;
    for (PaymentAndConversions& payment : consolidated)
        std::ranges::stable_partition(payment.conversionActions,
                                      [](Enumerated conversion) { return conversion != Exch1o1t; });
    return consolidated;
}

}  // namespace ulvar::PlayerController
