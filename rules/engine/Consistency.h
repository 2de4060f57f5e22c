#pragma once

#include "rules/model/Game.h"

namespace ulvar {

/// Many facts of a game are kept in two forms, such as a player's mines on the board and their number. Throws and names
/// the first pair that disagrees, or an amount that no game can hold. A started game has none whenever a decision is
/// pending; asking takes a few microseconds.
void CheckConsistency(const Game& game);

}  // namespace ulvar
