#pragma once

#include "ai/Question.h"
#include "rules/model/Game.h"

namespace ulvar {

/// The answer where there is nothing to think about: power that costs nothing that matters, small change.
std::optional<AIActionHolder> AnswerAtOnce(const Game& game, const Question& question);

}  // namespace ulvar
