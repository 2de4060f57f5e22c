#pragma once

#include "rules/model/Vocabulary.h"

#include <cstddef>

namespace ulvar {

/// How many points more a faction makes in a real game of so many players than simulated games predict.
float FactionAdjustment(Faction faction, std::size_t numPlayers);

}  // namespace ulvar
