#pragma once

#include "rules/actions/ActionSteps.h"

namespace ulvar::ActionController {

/// The steps of one kind of action. Kinds that never wait for an answer have no complete step.
struct Steps {
    ActionType type;
    ExecuteStep* execute;
    CompleteStep* complete = nullptr;
};

/// Null for a number that is no kind of action.
const Steps* FindSteps(ActionType type);

}  // namespace ulvar::ActionController
