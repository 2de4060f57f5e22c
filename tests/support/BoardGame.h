#pragma once

#include "rules/model/Game.h"

namespace ulvar {

/// A game with a board and players who have no faction, the prices of the base player board and no resources. Its
/// sectors lie in their printed order, unrotated, unless `shuffled`.
Game GameOnBoard(int numPlayers, int numSectors, bool shuffled = false, int seed = 12345);

/// The player of a seat, counted from 0.
Player& Seat(Game& game, int seat);

/// Puts a structure on the board as it stands after a build, without paying for it.
void PlaceStructure(Game& game, Player& player, int hex, Structure structure);

/// The planet of each hex in play as a letter, '-' where there is none.
std::string PlanetLetters(const UlvarMap& map);

}  // namespace ulvar
