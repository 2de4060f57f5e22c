#pragma once

#include "client/ports/board/Board.h"

/// Where a player can do something on the board now. Green is what is in reach, amber what takes an exchange first.
namespace ulvar::BoardFilters {

using Offers = ports::MapViewController::Offers;

Offers Mines(const Game& game, const Player& player);
Offers VessaProjects(const Game& game, const Player& player);
Offers Upgrades(const Game& game, const Player& player);

}  // namespace ulvar::BoardFilters
