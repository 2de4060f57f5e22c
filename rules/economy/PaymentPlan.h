#pragma once

#include "rules/model/Game.h"

#include <optional>
#include <span>

namespace ulvar::PlayerController {

/// How free conversions can close the gap between a price and what a player holds.
///
/// QIC, knowledge and tokens come from one best source, which the plan settles. Credits and ore that are missing can
/// come from several resources; what those don't bring is bought with power.
struct PaymentPlan {
    /// Credits, ore, knowledge and QIC.
    using Amounts = EnumArray<Resource, int, 4>;

    /// What goes of the player's own resources, what is then left to convert, and what is still missing.
    Amounts used;
    Amounts left;
    Amounts missing;
    int tokensPaid = 0;
    int vessaformersPaid = 0;
    /// The power that can be spent, burning included, and the credits that can be converted.
    int power = 0;
    int spareCredits = 0;

    /// The player holds all of the price.
    bool isCovered = false;

    // Conversions
    int tokensFromOre = 0;
    int QICFromVessaformers = 0;
    int knowledgeFromTokens = 0;
    int knowledgeFromCredits = 0;
    int QICFromCredits = 0;
    int knowledgeFromPower = 0;
    int QICFromPower = 0;

    /// The power that the settled conversions take.
    int SettledPower(const Player& player) const;
    /// The power that it takes at least, when other resources bring as much of the missing credits and ore as they can.
    int LeastPower(const Player& player) const;
};

/// Whether the price is an amount of power. Power is never combined with anything else.
bool IsPowerPrice(std::span<const ResourceAndAmount> price);

/// Nothing when the price can't be paid whatever is converted. Otherwise the power decides.
std::optional<PaymentPlan> PlanPayment(const Player& player, std::span<const ResourceAndAmount> price);

}  // namespace ulvar::PlayerController
