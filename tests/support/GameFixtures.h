#pragma once

#include "rules/model/Game.h"

namespace ulvar {

/// A game that was stored in the middle of play, from tests/data/games: "factions" waits for a player to choose one,
/// "round-4" for any action, in "federation" one can be formed, and "end" is over.
Game GameFixture(const std::string& name);

}  // namespace ulvar
