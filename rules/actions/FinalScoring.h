#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

/// How a game ends: the final scorings, the bonuses and the order of the players. The calculations may be called
/// at any time to show the standing as if the game ended now.
namespace ulvar::GameLogicController {

/// Scores the players and ends the game. Once it has ended, this only reports the result again.
void EndPhase(Game& game, IUlvarMessageManager& messageManager);
/// Ranks the players for one of the two final scoring tiles and notes their points for it.
void CalculateEndBonuses(Game& game, int bonusIndex);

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

}  // namespace ulvar::GameLogicController
