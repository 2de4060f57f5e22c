/*
 * Tells whether a player has a list of amounts. Human players are judged by what conversions could
 * reach, unless that is forbidden; otherwise each entry is compared with the holdings as they are.
 */
#include "rules/economy/Holdings.h"

#include "rules/economy/PlayerController.h"

#include <algorithm>

namespace ulvar::PreconditionController {

namespace {

using enum Resource;

/// The tokens in a bowl, with the brainstone.
int TokensInBowl(const Player& player, Resource bowl) {
    // Locations count from 0 for bowl 1, so a brainstone at 2 adds one token to Power3.
    return player.Resources[bowl] + (player.BrainstoneLocation == +bowl - +Power1 ? 1 : 0);
}

int Held(const Player& player, Resource resource, bool includeBurnPower) {
    switch (resource) {
    case Power1:
    case Power2:
    case Power3: return TokensInBowl(player, resource);
    case PowerAmount: return PlayerController::MaxPowerSpend(player, includeBurnPower, 0);
    case PowerToken: return PlayerController::NumberOfTokens(player, false, true);
    default: return player.Resources[resource];
    }
}

}  // namespace

bool HasResources(const Player& player, std::span<const ResourceAndAmount> amounts, bool forbidExchanges,
                  bool includeBurnPower) {
    if (!player.IsAI && !forbidExchanges) return PlayerController::CanAffordWithConversions(player, amounts);
    // Entries are compared one by one, not added up, and an empty list passes.
    return std::ranges::all_of(amounts, [&](const ResourceAndAmount& wanted) {
        // What most prices are made of.
        if (wanted.Resource < Power1) return player.Resources[wanted.Resource] >= wanted.Amount;
        // COUNT is no real resource and asks for nothing, so it is sorted out before Held would
        // use it as an index.
        if (wanted.Resource == COUNT) return true;
        if (wanted.Resource == Score) return player.Score >= static_cast<float>(wanted.Amount);
        return Held(player, wanted.Resource, includeBurnPower) >= wanted.Amount;
    });
}

}  // namespace ulvar::PreconditionController
