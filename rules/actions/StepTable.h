#pragma once

#include "rules/actions/ActionSteps.h"

namespace ulvar::ActionController {

/// Puts the pending decision to the player, as it was put when the record was parked.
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
