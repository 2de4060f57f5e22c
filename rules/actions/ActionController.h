#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

/// Runs a game by its queue of action records: a loop that ends when a decision waits for a player, when the queue is
/// empty outside the action phase, or when the game is over. Failures are thrown; nothing is rolled back here.
namespace ulvar::ActionController {

/// Runs one record for a player, then everything that follows from it.
void CheckAndExecuteAction(ActionPtr action, Game& game, Player& activeplayer, IUlvarMessageManager& messageManager);

/// Puts the pending decision to the player. False when it is none that anybody is asked for.
bool AskForParked(const Game& game, const Guid& playerId, IUlvarMessageManager& messageManager);

/// Finishes the pending decision with the answer that is stored beside it, then runs on.
void CompleteAction(Game& game, Player& activeplayer, IUlvarMessageManager& messageManager);

/// Ends the player's turn and runs on.
void CompleteEndTurnAction(Game& game, Player& player, IUlvarMessageManager& messageManager);

/// Queues the records that a player's choices name, in the order of the list: at the front or at the end. A choice
/// that the player does not have refuses the whole list before anything is queued.
void AddToEnumsToEnqueuedActions(Game& game, Player& activeplayer, const std::vector<Enumerated>& enumeratedActions,
                                 bool insertToTop);

/// Whether the list holds a choice that only tools on the same device may make: to fill up resources or power, or to
/// skip a turn while planning. Answers from other machines must not.
bool HoldsToolChoice(const std::vector<Enumerated>& enumeratedActions);

}  // namespace ulvar::ActionController
