#include "rules/economy/PlayerController.h"

namespace ulvar::PlayerController {

using enum Resource;

int MaxPowerGain(const Player& player) {
    const int tokens = player.Resources[Power2] + 2 * player.Resources[Power1];
    switch (player.BrainstoneLocation) {
    case 0: return tokens + 2;
    case 1: return tokens + 1;
    default: return tokens;
    }
}

int MaxPowerSpend(const Player& player, bool withBurn, int subtractFromBowl2) {
    const int atHand = player.Resources[Power3] * player.SpendPowerValue +
                       (player.BrainstoneLocation == 2 ? Player::BrainstoneValue : 0);
    if (!withBurn) return atHand;
    // Of two tokens that are burnt, one moves on; the brainstone moves first.
    const int tokens = player.Resources[Power2] - subtractFromBowl2;
    const int brainstone = player.BrainstoneLocation == 1 && tokens > 0 ? 1 : 0;
    return atHand + Player::BrainstoneValue * brainstone + player.SpendPowerValue * ((tokens - brainstone) / 2);
}

int NumberOfTokens(const Player& player, bool includeVessaArea, bool includeBrainstone) {
    const int tokens = player.Resources[Power1] + player.Resources[Power2] + player.Resources[Power3] +
                       (includeVessaArea ? player.Resources[PowerVessa] : 0);
    const bool brainstoneCounts =
        player.BrainstoneLocation >= 0 || (includeVessaArea && player.BrainstoneLocation == -2);
    return includeBrainstone && brainstoneCounts ? tokens + 1 : tokens;
}

}  // namespace ulvar::PlayerController
