#pragma once

#include "rules/model/Vocabulary.h"

#include <cstddef>

namespace ulvar {

/// What is added to a faction's points in games simulated while players choose, so that they think of it as it plays in
/// real games of so many players.
float FactionAdjustment(Faction faction, std::size_t numPlayers);

}  // namespace ulvar
