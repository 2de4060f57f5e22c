#pragma once

#include "rules/model/Game.h"

namespace ulvar {

/// One value for each seat.
using SeatScores = std::array<float, 4>;

/// How far each player ended above or below the average.
SeatScores RelativeScores(const Game& endedGame);
/// How far each player will end above or below the average, estimated from the position in one of the first five
/// rounds.
SeatScores EstimatedScores(const Game& game);

/// How a game ended for a player who is out to beat one opponent.
float ScoreChase(const Game& endedGame, int seat, int chasedSeat);

/// What a position holds for a player that the quick play to the end of a simulated game doesn't make good use of.
float Prospects(const Game& game, const Player& player);

/// Who passes in a simulated game gets half of the next income at once, so that passing is not a loss.
void AdvanceIncome(Game& game, Player& player);

/// The board as the last player left it by rotating sectors. It should suit as many factions as there are players.
SeatScores ScoreSectorRotation(const Game& game);

/// Makes up for factions that do better or worse in real games than in simulated ones.
void AdjustForFactions(const Game& endedGame, SeatScores& scores);

/// What each faction of an auction is worth, counted from the weakest one. `averages` are the scores of simulated games
/// in which every seat got the faction that it had put up.
std::vector<int> BidsFor(const SeatScores& averages, std::size_t numSeats);

}  // namespace ulvar
