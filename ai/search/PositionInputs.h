#pragma once

#include "ai/Question.h"
#include "rules/model/Game.h"

/// Positions as networks see them. Trained weights belong to the places that things have here, so these stay as they
/// are, even where two things share a place. The factions must have been chosen.
namespace ulvar::PositionInputs {

// A short description for each player, made of counts

constexpr int NumCounts = 358;
std::vector<int> CountsFor(const Game& game, const Player& player);
/// The counts, each divided by what is usual. All but the round, as there is a network for each round.
std::vector<float> AsInputs(std::span<const int> counts);

// A long description of the whole game, made of flags

constexpr int FlagsPerPlayer = 326;
constexpr int FlagsOfGame = 296;
constexpr int FlagsPerHex(int numPlayers) { return 20 + 21 * numPlayers; }
int NumFlags(const Game& game);

/// The players in the order in which the flags describe them: the current one, those who come next, and those who have
/// passed.
std::vector<Guid> PlayerOrder(const Game& game);
/// What the flags say about each hex in play comes first, then what they say about each player and about the game.
std::vector<bool> FlagsFor(const Game& game, QuestionKind question);

}  // namespace ulvar::PositionInputs
