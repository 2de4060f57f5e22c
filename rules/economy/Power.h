#pragma once

#include "rules/model/Player.h"

#include <algorithm>

/// Power that is spent and charged.
namespace ulvar::PlayerController {

/// What leaves bowl 3 for an amount of power. Tokens can't be divided.
struct SpentPower {
    int Tokens = 0;
    bool Brainstone = false;

    /// Its owner may prefer this to tokens.
    static SpentPower WithBrainstone(int power) { return {std::max(0, power - Player::BrainstoneValue), true}; }
};
/// The brainstone goes only where the tokens are too few, for this or for the power that is spent right after it.
SpentPower SpendingOf(const Player& player, int power, int powerLater);
/// The price with as much power as the tokens are worth that it takes.
ResourceList InWholeTokens(const Player& player, ResourceList price);

/// Two tokens of bowl 2 make one of bowl 3. The brainstone is never the one that leaves.
void BurnPower(Player& player, int times);

/// What comes with the power that a neighbour's building offers.
int TokensWithOfferedPower(const Player& player);

}  // namespace ulvar::PlayerController
