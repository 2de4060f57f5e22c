#pragma once

#include "ai/Question.h"
#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

namespace ulvar {

/// While somebody plans, the other seats answer by themselves with anything that lets the game go on, and the planner
/// accepts the power that comes before the turn. False for what the planner decides.
bool AnswerInPlan(Game& game, const Guid& planner, const Question& question, IUlvarMessageManager& port);

}  // namespace ulvar
