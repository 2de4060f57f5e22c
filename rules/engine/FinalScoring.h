#pragma once

#include "rules/engine/GameLogicController.h"

/// How a game ends: the final scorings, the bonuses, the order of the players, and players who leave early. The
/// calculations may be called at any time to show the standing as if the game ended now.
namespace ulvar::GameLogicController {

/// Points for research levels from 3 on.
void CalculateResearchBonuses(Game& game);
/// Points for what is left over.
void CalculateResourceBonuses(Game& game);
/// Counts again what one of the two final scoring tiles asks of the player.
void RefreshEndScoringValues(const Game& game, Player& player, int bonusIndex);

/// Whether the player of a scenario has met its aim.
bool PassedChallenge(const Game& game);

bool HasEndGameScoring(const Game& game, SpecificEndScoring endScoring);
/// 0: this round; -1: in none of the rounds left.
int RoundsUntilRoundScoring(const Game& game, SpecificRoundScoring roundScoring);

/// Ranks for the platform, from the lowest value (rank 0) to the highest. Equal values share a rank.
Dictionary<Guid, int> CalculateEloPosition(const std::vector<std::pair<Guid, double>>& lowestFirst);

/// A player gives up: the game ends, or the computer plays on in the seat.
void Surrender(Game& game, const Guid& surrenderid, IUlvarMessageManager& messageManager);
/// The platform hands a seat to the computer. Without two people left the game ends.
void AITakeOver(Game& game, const Guid& userId, IUlvarMessageManager& messageManager);

}  // namespace ulvar::GameLogicController
