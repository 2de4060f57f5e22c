#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

namespace ulvar::GameLogicController {

/// Asks a player again what the game waits for: after it was loaded, or when somebody else takes the seat. False when
/// the pending action is none that a player decides; nothing is asked then.
bool AskAgain(const Game& game, const Guid& playerId, IUlvarMessageManager& messageManager);

}  // namespace ulvar::GameLogicController
