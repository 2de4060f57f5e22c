#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

/// Answers that a player gives before the question. The game keeps them until the player's turn comes; whether they fit
/// shows only then. Every operation fails for a player without a list in the game.
namespace ulvar::GameLogicController {

void RequestSavedBoolean(Game& game, const Guid& playerId, bool boolean);
void RequestSavedInteger(Game& game, const Guid& playerId, int integer);
void RequestSavedIntegerList(Game& game, const Guid& playerId, const std::vector<int>& integerList);
void RequestSavedEnumList(Game& game, const Guid& playerId, const std::vector<Enumerated>& enumeratedActions);

/// Takes the player's oldest answer out of the list and gives it to the port: "No actions in queue" when there is none.
/// An answer that is refused is gone all the same.
void ProcessOfflineAction(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager);
void ClearOfflineActions(Game& game, const Guid& playerId);

}  // namespace ulvar::GameLogicController
