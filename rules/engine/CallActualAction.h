#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

namespace ulvar {

/// Performs a move: makes the one call on the port that brings it to the rules.
void CallActualAction(const Game& game, const Player& player, const AIActionHolder& move, IUlvarMessageManager& port);

}  // namespace ulvar
