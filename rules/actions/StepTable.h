#pragma once

#include "rules/actions/ActionSteps.h"

namespace ulvar::ActionController {

/// Puts the parked decision to a player: when it comes up, and again after the game was loaded.
using AskStep = void(const Game& game, const Guid& playerId, const ActionPtr& pending,
                     IUlvarMessageManager& messageManager);

/// The steps of one kind of action. Kinds that never wait for an answer have only the first; those that always answer
/// themselves have no question.
struct Steps {
    ActionType type;
    ExecuteStep* execute;
    AskStep* ask = nullptr;
    CompleteStep* complete = nullptr;
};

/// Null for a number that is no kind of action.
const Steps* FindSteps(ActionType type);

}  // namespace ulvar::ActionController
