#pragma once

#include "rules/actions/IUlvarMessageManager.h"
#include "rules/model/Game.h"

/// How a game ends: the final scorings, the bonuses and the order of the players. The calculations may be called
/// at any time to show the standing as if the game ended now.
namespace ulvar::GameLogicController {

/// Scores the players and ends the game. Once it has ended, this only reports the result again.
void EndPhase(Game& game, IUlvarMessageManager& messageManager);
/// By place, for each of the two final scoring tiles.
inline constexpr std::array FinalScoringRewards{18, 12, 6, 0};
/// Ranks the players for one of the two final scoring tiles and notes their points for it.
void CalculateEndBonuses(Game& game, int bonusIndex);

/// Points for research levels from 3 on.
void CalculateResearchBonuses(Game& game);
/// Points for what is left over.
void CalculateResourceBonuses(Game& game);
/// Counts again what one of the two final scoring tiles asks of the player.
void RefreshEndScoringValues(const Game& game, Player& player, int bonusIndex);

/// A number that a scenario asks for besides the best score.
struct ChallengeAim {
    int Number = 0;
    /// More would be too much.
    bool IsLimit = false;
    bool IsReachedBy(int value) const { return IsLimit ? value <= Number : value >= Number; }
};
/// By level of difficulty, from 1 to 4. Some scenarios have none, the hardest level can have two.
std::vector<ChallengeAim> AimsOfChallenge(ChallengeType challenge, int stars);
/// How far the player has come, a number for each aim.
std::vector<int> ProgressInChallenge(const Game& game, const Player& player);
/// Whether the player of a scenario has the best score and has reached all aims.
bool PassedChallenge(const Game& game);

bool HasEndGameScoring(const Game& game, SpecificEndScoring endScoring);
/// 0: this round; -1: in none of the rounds left.
int RoundsUntilRoundScoring(const Game& game, SpecificRoundScoring roundScoring);

/// Ranks for the platform, from the lowest value (rank 0) to the highest. Equal values share a rank.
Dictionary<Guid, int> CalculateEloPosition(const std::vector<std::pair<Guid, double>>& lowestFirst);

}  // namespace ulvar::GameLogicController
