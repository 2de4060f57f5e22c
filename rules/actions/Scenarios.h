#pragma once

#include "rules/model/Game.h"

/// What the scenarios change when a game starts, before its players have factions.
namespace ulvar::ActionController {

/// Whether a booster takes no part in a scenario. Free games leave out those made for scenarios.
bool IsBoosterLeftOut(const RoundBooster& booster, ChallengeType challenge);
/// Whether a scenario cannot do without a booster.
bool IsBoosterNeeded(const RoundBooster& booster, ChallengeType challenge);

/// Changes tiles, planets and prices as the game's scenario wants them.
void ChallengeSetup(Game& game);

}  // namespace ulvar::ActionController
