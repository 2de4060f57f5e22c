#pragma once

#include "rules/model/Game.h"

namespace ulvar {

/// How many points a player's position is worth in the first five rounds, by what drives it: resources, economy, planet
/// kinds, federations and research. A search may use it instead of playing a game to its end.
float GetOverallEvaluation(const Game& game, const Player& player);

}  // namespace ulvar
