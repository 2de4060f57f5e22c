#pragma once

#include "client/ports/board/Board.h"

/// The hexes where a player can do something now. A green hex can be paid for at once, an amber one after an exchange.
namespace ulvar::BoardFilters {

using Offers = ports::MapViewController::Offers;

Offers Mines(const Game& game, const Player& player);
Offers VessaProjects(const Game& game, const Player& player);
Offers Upgrades(const Game& game, const Player& player);

}  // namespace ulvar::BoardFilters
