#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

namespace ulvar::ActionController {

/// Turns over the player's first green federation token, the price of the highest research and of advanced tiles.
void TurnOverGreenFederation(Player& player, IUlvarMessageManager& messageManager);

}  // namespace ulvar::ActionController
