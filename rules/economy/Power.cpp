/*
 * Counts and moves the power in a player's three bowls, with the brainstone tracked apart from the
 * tokens by its location: 0, 1 and 2 stand for bowls 1, 2 and 3. MaxPowerSpend foresees what
 * BurnPower would bring, so both must follow the same rule that the brainstone moves up first.
 */
#include "rules/economy/Power.h"

#include "rules/economy/PlayerController.h"

namespace ulvar::PlayerController {

using enum Resource;

// A token in bowl 1 can be charged twice and one in bowl 2 once: 2 and 3 of them make 7, and a
// brainstone in bowl 1 adds 2 more.
int MaxPowerGain(const Player& player) {
    const int tokens = player.Resources[Power2] + 2 * player.Resources[Power1];
    switch (player.BrainstoneLocation) {
    case 0: return tokens + 2;
    case 1: return tokens + 1;
    default: return tokens;
    }
}

int TokensWithOfferedPower(const Player& player) {
    return player.Faction == Faction::Vazerod && player.Resources[PlanetaryInstitute] > 0 ? 1 : 0;
}

int MaxPowerSpend(const Player& player, bool withBurn, int subtractFromBowl2) {
    const int atHand = player.Resources[Power3] * player.SpendPowerValue +
                       (player.BrainstoneLocation == 2 ? Player::BrainstoneValue : 0);
    if (!withBurn) return atHand;
    // Of two tokens that are burnt, one moves on; the brainstone moves first.
    const int tokens = player.Resources[Power2] - subtractFromBowl2;
    // The brainstone needs another token to be burnt for it. With 5 tokens beside it, one is lost
    // for the brainstone and the other 4 bring 2 tokens up.
    const int brainstone = player.BrainstoneLocation == 1 && tokens > 0 ? 1 : 0;
    return atHand + Player::BrainstoneValue * brainstone + player.SpendPowerValue * ((tokens - brainstone) / 2);
}

int NumberOfTokens(const Player& player, bool includeVessaArea, bool includeBrainstone) {
    const int tokens = player.Resources[Power1] + player.Resources[Power2] + player.Resources[Power3] +
                       (includeVessaArea ? player.Resources[PowerVessa] : 0);
    const bool brainstoneCounts = player.BrainstoneLocation >= 0 ||
                                  (includeVessaArea && player.BrainstoneLocation == Player::BrainstoneInVessaArea);
    return includeBrainstone && brainstoneCounts ? tokens + 1 : tokens;
}

namespace {

// Rounds up: 3 power at 2 per token takes (3 + 1) / 2 = 2 tokens.
int TokensFor(const Player& player, int power) { return (power + player.SpendPowerValue - 1) / player.SpendPowerValue; }

}  // namespace

ResourceList InWholeTokens(const Player& player, ResourceList price) {
    for (auto& [resource, amount] : price)
        if (resource == PowerAmount) amount = TokensFor(player, amount) * player.SpendPowerValue;
    return price;
}

// If 4 power is no less than the brainstone's worth and 2 more follow, 5 tokens in bowl 3 are
// short of the 6 owed, so the brainstone goes now.
SpentPower SpendingOf(const Player& player, int power, int powerLater) {
    if (player.BrainstoneLocation != 2) return {TokensFor(player, power), false};
    // For less than it is worth, nothing is saved up for later.
    const int owed = power < Player::BrainstoneValue ? power : power + powerLater;
    return player.Resources[Power3] < owed ? SpentPower::WithBrainstone(power) : SpentPower{power, false};
}

void BurnPower(Player& player, int times) {
    const int brainstone = player.BrainstoneLocation == 1 ? 1 : 0;
    // Checked before anything changes, so a refused burn leaves the player as it was.
    if (player.Resources[Power2] + brainstone < 2 * times) throw RulesError("Not enough power in Bowl 2");
    // Two burns with the brainstone in bowl 2 take 3 tokens from there and bring 1 token and the
    // brainstone to bowl 3. The sums count on at least one burn in that case.
    player.Resources[Power2] -= 2 * times - brainstone;
    player.Resources[Power3] += times - brainstone;
    player.BrainstoneLocation += brainstone;
}

}  // namespace ulvar::PlayerController
