#pragma once

#include "rules/model/Game.h"

#include <QString>

/// The actions that can be taken once a round: the shared ones, for power and QIC, and each player's special ones.
namespace ulvar::TurnActions {

/// In the order in which they lie side by side, the dearest first. A scenario's own comes last.
ActionList PowerActions(const Game& game);
ActionList QicActions(const Game& game);
ActionList SpecialActions(const Player& player);

/// Whether the player can take it as the main action of the turn, exchanges included.
bool IsAvailable(const UlvarActionBase& action, const Game& game, const Player& player);
bool IsAnyAvailable(const ActionList& actions, const Game& game, const Player& player);
/// Whether something can still be built once the action has been paid for, where it is for building.
bool LeavesEnough(const UlvarActionBase& action, const Game& game, const Player& player);

// Federations. Tokens for the satellites can be made first.

bool CanFormFederation(const Game& game, const Player& player);
/// The player with as many tokens, or QIC, for satellites as exchanges can bring.
Player WithTokensForSatellites(const Game& game, const Player& player);

/// What is paid at once. The follow-up of some costs more, which is asked for when a hex has been chosen.
ResourceList PriceOf(const ActionPtr& action);

/// The choice that stands for it in an answer. Throws when there is none.
Enumerated AnswerFor(const UlvarActionBase& action);

/// Its texts are "Actions/" + this + "Name" or "Description".
QString TermOf(const ActionPtr& action);

/// The sign of the thing that gives a player a special action.
QString SignOfSource(Source source);

}  // namespace ulvar::TurnActions
