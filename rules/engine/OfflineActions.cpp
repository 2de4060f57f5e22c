/*
 * Keeps a queue of early answers for each player and plays them oldest first. The four kinds of
 * answer are all brought into one form, a move kind with a list of whole numbers, and appended by
 * Store. ProcessOfflineAction takes one entry from the front and runs it through CallActualAction.
 */
#include "rules/engine/OfflineActions.h"

#include "rules/actions/AcceptAnswer.h"
#include "rules/engine/CallActualAction.h"

namespace ulvar::GameLogicController {
namespace {

std::vector<AIActionHolder>& ActionsOf(Game& game, const Guid& playerId) {
    // value() throws when the game keeps no queues at all.
    return game.StoredOfflineActions.value()[playerId];
}

void Store(Game& game, const Guid& playerId, MoveKind kind, std::vector<int> arguments) {
    std::vector<AIActionHolder>& actions = ActionsOf(game, playerId);
    // Both lengths are checked before anything is added, so a refused answer leaves the queue as
    // it was. The second check is for the length to come: with 4 answers waiting it asks about 5.
    CheckLength(arguments.size());
    CheckLength(actions.size() + 1);
    actions.push_back({kind, 0, std::move(arguments)});
}

}  // namespace

void RequestSavedBoolean(Game& game, const Guid& playerId, bool boolean) {
    // The truth value becomes a single number, 1 for true and 0 for false.
    Store(game, playerId, MoveKind::RequestCompleteBoolean, {boolean});
}

void RequestSavedInteger(Game& game, const Guid& playerId, int integer) {
    Store(game, playerId, MoveKind::RequestCompleteInteger, {integer});
}

void RequestSavedIntegerList(Game& game, const Guid& playerId, const std::vector<int>& integerList) {
    Store(game, playerId, MoveKind::RequestCompleteIntegerList, integerList);
}

void RequestSavedEnumList(Game& game, const Guid& playerId, const std::vector<Enumerated>& enumeratedActions) {
    std::vector<int> arguments;
    for (Enumerated choice : enumeratedActions) arguments.push_back(+choice);
    Store(game, playerId, MoveKind::RequestCompleteEnumList, std::move(arguments));
}

void ProcessOfflineAction(Game& game, const Guid& playerId, IUlvarMessageManager& messageManager) {
    std::vector<AIActionHolder>& actions = ActionsOf(game, playerId);
    if (actions.empty()) throw RulesError("No actions in queue");
    // The answer is moved out and erased before it runs, so the call may change the queue without
    // touching it. With A and B waiting, only B is left while A is played.
    const AIActionHolder oldest = std::move(actions.front());
    actions.erase(actions.begin());
    CallActualAction(game, game.Players[playerId], oldest, messageManager);
}

void ClearOfflineActions(Game& game, const Guid& playerId) { ActionsOf(game, playerId).clear(); }

}  // namespace ulvar::GameLogicController
