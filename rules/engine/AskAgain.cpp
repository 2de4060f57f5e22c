#include "rules/engine/AskAgain.h"

#include "rules/actions/StepTable.h"

namespace ulvar::GameLogicController {

bool AskAgain(const Game& game, const Guid& playerId, IUlvarMessageManager& messageManager) {
    if (Contains(game.AwaitingEndTurnFromPlayers, playerId)) {
        messageManager.InteractionEndTurn(playerId);
        return true;
    }
    const ActionPtr& pending = game.RoundDescription.ActionToComplete;
    const ActionController::Steps* steps = pending ? ActionController::FindSteps(pending->Type) : nullptr;
    if (!steps || !steps->ask) return false;
    steps->ask(game, playerId, pending, messageManager);
    return true;
}

}  // namespace ulvar::GameLogicController
