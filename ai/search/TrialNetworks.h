#pragma once

#include "ai/search/PositionNetwork.h"

/// Networks that do without the board: developers can see how far they get.
namespace ulvar {

/// A plain net that looks at the players and the supply, foresees points and rates moves.
std::unique_ptr<PositionNetwork> CreateSmallNetwork(const Game& game, SubtractiveRandom& random);

/// Two nets that only foresee points. The first looks at one player after the other, the second at what the first made
/// of them and at the supply.
std::unique_ptr<PositionNetwork> CreatePairOfNetworks(const Game& game, SubtractiveRandom& random);

}  // namespace ulvar
