/*
 * Turns each reply of a player into progress of the game in two steps. The Accept function for
 * that kind of reply judges it against the game, and only when it returns true does
 * ActionController complete the pending action and carry on. The end of a turn brings no value, so
 * it is checked here against the list of awaited players and then takes its own way into
 * ActionController.
 */
#include "rules/engine/GameLogicController.h"

#include "rules/actions/ActionController.h"
#include "rules/model/TurnTimeHelper.h"

namespace ulvar::GameLogicController {

void StartGame(Game& game, IUlvarMessageManager& messageManager) {
    // Every seat has its time quota before the start action runs, because that call already plays
    // on to the first decision.
    for (const Guid& playerId : game.PlayerGuidsSorted) TurnTimeHelper::SetPlayerTimeQuota(game, playerId);
    ActionController::CheckAndExecuteAction(std::make_shared<StartGameAction>(), game,
                                            game.Players[game.PlayerGuidsSorted.at(0)], messageManager);
}

void RequestCompleteBoolean(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager, bool boolean) {
    // On false the pending action is not completed and the caller gets no error.
    if (AcceptBoolean(game, playerId, boolean))
        ActionController::CompleteAction(game, game.Players[playerId], messageManager);
}

void RequestCompleteInteger(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager, int integer) {
    if (AcceptInteger(game, playerId, integer))
        ActionController::CompleteAction(game, game.Players[playerId], messageManager);
}

void RequestCompleteIntegerList(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager,
                                const std::vector<int>& integerList) {
    if (AcceptIntegerList(game, playerId, integerList))
        ActionController::CompleteAction(game, game.Players[playerId], messageManager);
}

void RequestCompleteEnumList(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager,
                             const std::vector<Enumerated>& enumeratedActions) {
    if (AcceptEnumList(game, playerId, enumeratedActions))
        ActionController::CompleteAction(game, game.Players[playerId], messageManager);
}

void RequestEndTurn(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager) {
    // The rules would play on from there.
    if (game.GamePhase == GamePhase::EndPhase) return;
    // The phase is tested first, so an end of turn that comes after the game's end is dropped and
    // not refused as unexpected.
    if (!Contains(game.AwaitingEndTurnFromPlayers, playerId))
        throw RulesError("Not expecting EndTurn from this player: " + playerId.ToString());
    ActionController::CompleteEndTurnAction(game, game.Players[playerId], messageManager);
}

}  // namespace ulvar::GameLogicController
