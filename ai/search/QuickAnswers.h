#pragma once

#include "ai/Question.h"
#include "rules/model/Game.h"

namespace ulvar {

/// The answer where there is nothing to think about: power that costs nothing that matters, small change.
std::optional<AIActionHolder> AnswerAtOnce(const Game& game, const Question& question);

/// Whether that answer can be to exchange something before the price is paid.
bool MayExchangeBefore(const ResourceList& price);

}  // namespace ulvar
