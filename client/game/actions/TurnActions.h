#pragma once

#include "rules/model/Game.h"

#include <QString>

/// The actions that can be taken once a round: the shared ones, for power and QIC, and each player's special ones.
namespace ulvar::TurnActions {

/// The shared actions as they lie side by side, the dearest first. A scenario's own actions come last.
ActionList PowerActions(const Game& game);
ActionList QicActions(const Game& game);
ActionList SpecialActions(const Player& player);

/// Whether the player can take the action as the main action of the turn, perhaps after exchanges.
bool IsAvailable(const UlvarActionBase& action, const Game& game, const Player& player);
bool IsAnyAvailable(const ActionList& actions, const Game& game, const Player& player);
/// Whether the player can still pay for a building after paying for the action. True for an action that builds nothing.
bool LeavesEnough(const UlvarActionBase& action, const Game& game, const Player& player);

// Federations. The player can first make tokens for the satellites.

bool CanFormFederation(const Game& game, const Player& player);
/// A copy of the player that holds as many tokens, or QIC, for satellites as exchanges can bring.
Player WithTokensForSatellites(const Game& game, const Player& player);

/// What the player pays for the action itself. Some actions cost more later, when the player has chosen a hex.
ResourceList PriceOf(const ActionPtr& action);

/// The choice that stands for the action in an answer. Throws when there is none.
Enumerated AnswerFor(const UlvarActionBase& action);

/// The action's part of its text keys, which are "Actions/" + this + "Name" or "Description".
QString TermOf(const ActionPtr& action);

QString SignOfSource(Source source);

}  // namespace ulvar::TurnActions
