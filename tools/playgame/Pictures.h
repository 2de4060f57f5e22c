#pragma once

#include "ai/Question.h"
#include "ai/search/SearchTree.h"

#include <ostream>

/// What a game and its computer players look like from inside, as text.
namespace ulvar {

/// Every hex of the board in its place, north up: its planet, what stands there, and the number of its owner's seat.
/// Below it the sectors, with those beside them and the room that they have for satellites, and the players.
void DrawBoard(std::ostream& out, const Game& game);
/// The hexes of a set as 1, the others as 0.
void DrawHexes(std::ostream& out, const UlvarMap& map, const Bitboard& hexes);

/// The federations that each player could form, and which buildings a straight line of satellites would join.
/// `log` gets what the searches had still to try.
void DrawFederations(std::ostream& out, const Game& game, std::ostream* log);

/// The moves that a search tried, the one tried most often first: how often, what it brought, what moves of its kind
/// have brought, and what rules of thumb say.
void DrawSearch(std::ostream& out, const Game& game, const Question& question, const SearchNode& root,
                const Experience& learnt);

}  // namespace ulvar
