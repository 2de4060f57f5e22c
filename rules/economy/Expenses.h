#pragma once

#include "rules/model/Player.h"

#include <span>

namespace ulvar::PlayerController {

/// What free conversions and the payment after them take from a player all in all.
struct Expense {
    /// Credits first. Power is what the tokens were worth that have left bowl 3.
    ResourceList Taken;
    /// More than was asked for.
    ResourceList Back;
    int BurntTokens = 0;
    bool Brainstone = false;
    /// The player afterwards.
    Player Payer;
};
/// Where the player could choose to spend the brainstone, it stays.
Expense ExpenseOf(const Player& player, std::span<const Enumerated> conversions, const ResourceList& price);

}  // namespace ulvar::PlayerController
