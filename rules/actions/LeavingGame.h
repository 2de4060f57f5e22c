#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

/// What becomes of a game when somebody leaves it early.
namespace ulvar::GameLogicController {

/// A player gives up: the game ends, or the computer plays on in the seat.
void Surrender(Game& game, const Guid& surrenderid, IUlvarMessageManager& messageManager);
/// The platform gives a person's seat to the computer. Without two people left the game ends.
void HandSeatToComputer(Game& game, const Guid& userId, IUlvarMessageManager& messageManager);

}  // namespace ulvar::GameLogicController
