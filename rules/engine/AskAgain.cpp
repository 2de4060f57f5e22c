/*
 * Repeats the end-turn question if the player still owes that answer, and otherwise leaves the
 * asking to the parked action.
 */
#include "rules/engine/AskAgain.h"

#include "rules/actions/ActionController.h"

namespace ulvar::GameLogicController {

bool AskAgain(const Game& game, const Guid& playerId, IUlvarMessageManager& messageManager) {
    if (!Contains(game.AwaitingEndTurnFromPlayers, playerId))
        return ActionController::AskForParked(game, playerId, messageManager);
    messageManager.InteractionEndTurn(playerId);
    return true;
}

}  // namespace ulvar::GameLogicController
