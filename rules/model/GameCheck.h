#pragma once

#include "rules/model/Game.h"

namespace ulvar {

/// Looks for a contradiction in a started game, such as a mine that is counted and stands nowhere, and names the first
/// one. A sound game has none whenever a decision is pending. It takes a few microseconds, so that tests and tools can
/// ask after every answer.
std::optional<std::string> FindInconsistency(const Game& game);

}  // namespace ulvar
