/*
 * Plays through a chosen series of free conversions and the payment after them on a copy of the
 * player, then reads the total cost from the difference between the two. The conversions are
 * looked up first, because each spending of power needs to know how much power is still to be
 * spent after it. Purse carries the copy and the power spent through all steps.
 */
#include "rules/economy/Expenses.h"

#include "rules/economy/PlayerController.h"
#include "rules/economy/Power.h"

namespace ulvar::PlayerController {

namespace {

using enum Resource;

/// Makes conversions and pays, one after the other.
class Purse {
public:
    explicit Purse(const Player& owner) : player_(owner, false) {}

    /// `powerLater` is what conversions and payments after this one ask for.
    void Convert(const ActionPtr& conversion, int powerLater) {
        // An exchange is a payment whose gains are follow-ups, so the recursion at the end is what
        // brings them in. Any other action type throws.
        switch (conversion->Type) {
        case ActionType::SpendResource: Pay(As<SpendResourceAction>(conversion).ResourcesAndAmounts, powerLater); break;
        case ActionType::GainResource: Gain(As<GainResourceAction>(conversion).ResourcesAndAmounts); break;
        case ActionType::BurnPower: BurnPower(player_, As<BurnPowerAction>(conversion).Amount); break;
        case ActionType::MovePower: {
            const auto& move = As<MovePowerAction>(conversion);
            player_.Resources[move.FromArea] -= move.Amount;
            player_.Resources[move.ToArea] += move.Amount;
            break;
        }
        case ActionType::PlaceVessaformerInVessaArea: --player_.Resources[Vessaformer]; break;
        default: throw RulesError("Not a conversion: " + NameOf(conversion->Type));
        }
        for (const ActionPtr& next : conversion->FollowUpActions) Convert(next, powerLater);
    }

    void Pay(const ResourceList& price, int powerLater) {
        // Nothing checks that the player has enough, so a count can go below zero. Kinds outside
        // the counted resources, other than power and tokens, are passed over.
        for (const auto& [resource, amount] : price) {
            if (resource == PowerAmount)
                SpendPower(amount, powerLater);
            else if (resource == PowerToken)
                TakeTokens(amount);
            else if (resource < COUNT)
                player_.Resources[resource] -= amount;
        }
    }

    int Power() const { return power_; }
    Player& Owner() { return player_; }

private:
    void SpendPower(int amount, int later) {
        // Spent tokens move from bowl 3 to bowl 1, and location 0 puts the brainstone there too.
        // Only tokens add to power_: 3 tokens at a value of 2 add 6. The brainstone is reported by
        // a flag of its own.
        const auto [tokens, brainstone] = SpendingOf(player_, amount, later);
        if (brainstone) player_.BrainstoneLocation = 0;
        player_.Resources[Power3] -= tokens;
        player_.Resources[Power1] += tokens;
        power_ += tokens * player_.SpendPowerValue;
    }

    void TakeTokens(int amount) {
        // The lowest bowl gives first: 4 tokens from bowls with 2, 1 and 3 take 2, 1 and 1. Only
        // if all three run out does the brainstone go.
        for (const Resource bowl : {Power1, Power2, Power3}) {
            const int taken = std::min(amount, player_.Resources[bowl]);
            player_.Resources[bowl] -= taken;
            amount -= taken;
        }
        if (amount > 0) player_.BrainstoneLocation = Player::NoBrainstone;
    }

    void Gain(const ResourceList& gains) {
        for (const auto& [gained, amount] : gains) {
            // New tokens enter bowl 1, and a player who can't gain QIC gets ore instead. Whatever
            // exceeds the maximum is lost, so Back shows only what was really kept.
            const Resource resource = gained == PowerToken                       ? Power1
                                      : gained == QIC && player_.UnableToGainQIC ? Ore
                                                                                 : gained;
            int& held = player_.Resources[resource];
            held = std::min(held + amount, Player::ResourceMaximums[resource]);
        }
    }

    Player player_;
    int power_ = 0;
};

// Burning has its own slot; exchanges come before faction abilities when both have the id.
ActionPtr FindConversion(const Player& player, Enumerated id) {
    if (id == Enumerated::PlayerBurn) return player.BurnPowerAction;
    for (const auto& exchange : player.ExchangeActions)
        if (exchange->EnumeratedId == id) return exchange;
    for (const ActionPtr& ability : player.AdditionalActions)
        if (ability->EnumeratedId == id && ability->Source == Source::Faction) return ability;
    throw RulesError("The player has no conversion " + NameOf(id));
}

int PowerIn(const ResourceList& price) {
    int power = 0;
    for (const ResourceAndAmount& entry : price)
        if (entry.Resource == PowerAmount) power += entry.Amount;
    return power;
}
int PowerIn(const ActionPtr& conversion) {
    // Looks at the conversion's own price only, not at its follow-ups.
    if (conversion->Type != ActionType::SpendResource) return 0;
    return PowerIn(As<SpendResourceAction>(conversion).ResourcesAndAmounts);
}

}  // namespace

Expense ExpenseOf(const Player& player, std::span<const Enumerated> conversions, const ResourceList& price) {
    ActionList records;
    int powerLater = PowerIn(price);
    for (const Enumerated conversion : conversions) {
        records.push_back(FindConversion(player, conversion));
        powerLater += PowerIn(records.back());
    }

    Purse purse(player);
    for (const ActionPtr& record : records) {
        // Its own power goes off before the conversion runs. With conversions for 3 and 4 power
        // and a price of 2, the sum starts at 9, the first hears 6 and the second 2, and the final
        // payment hears 0.
        powerLater -= PowerIn(record);
        purse.Convert(record, powerLater);
    }
    purse.Pay(price, 0);

    Player& payer = purse.Owner();
    Expense expense{.BurntTokens = static_cast<int>(std::ranges::count(conversions, Enumerated::PlayerBurn)),
                    .Brainstone = payer.BrainstoneLocation < player.BrainstoneLocation};
    // A positive difference was taken, a negative one came back, and zero leaves no entry.
    const auto add = [&](Resource resource, int taken) {
        if (taken > 0) expense.Taken.push_back({resource, taken});
        if (taken < 0) expense.Back.push_back({resource, -taken});
    };
    for (const Resource resource : {Credits, Ore, Knowledge, QIC, Vessaformer})
        add(resource, player.Resources[resource] - payer.Resources[resource]);
    // Burnt tokens are reported apart and must not count twice: from 6 tokens to 3 with 1 burnt
    // leaves 2 taken.
    add(PowerToken, NumberOfTokens(player, false, false) - NumberOfTokens(payer, false, false) - expense.BurntTokens);
    add(PowerAmount, purse.Power());
    // Must stay behind the comparisons, which still read payer.
    expense.Payer = std::move(payer);
    return expense;
}

}  // namespace ulvar::PlayerController
