#pragma once

#include "rules/model/Game.h"

namespace ulvar {

/// A number that two copies of a game have in common when they stand at the same point, on the platform and on every
/// device. It covers all that a stored game holds but what belongs to one copy only: clocks and due times, save points,
/// recorded messages and entered plans, the platform's own records, pictures of players, and notes of computer players.
std::uint64_t HashOf(const Game& game);

}  // namespace ulvar
