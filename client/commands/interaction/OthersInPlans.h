#pragma once

#include "ai/Question.h"
#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

namespace ulvar {

/// While somebody plans, the other seats answer by themselves with anything that lets the game go on. False for what
/// nobody can answer for them.
bool AnswerForOthers(Game& game, const Question& question, IUlvarMessageManager& port);

}  // namespace ulvar
