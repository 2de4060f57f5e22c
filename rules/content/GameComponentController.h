#pragma once

#include "rules/base/SubtractiveRandom.h"
#include "rules/model/Components.h"

/// What every new game is made of.
namespace ulvar::GameComponentController {

std::vector<std::shared_ptr<TechTile>> CreateAllStandardTechTiles();
std::vector<std::shared_ptr<TechTile>> CreateAllAdvancedTechTiles();
std::vector<std::shared_ptr<Federation>> CreateAllFederations();
std::vector<RoundBooster> CreateAllRoundBoosters();
std::vector<std::shared_ptr<RoundScoring>> CreateAllRoundScorings();
std::vector<std::shared_ptr<EndScoring>> CreateAllEndScorings();

/// What each level of the six research tracks gives.
std::vector<ActionList> CreateAllResearchActions();
std::vector<std::shared_ptr<SpendResourceAction>> CreateAllPowerActions(ChallengeType challenge);
std::vector<std::shared_ptr<SpendResourceAction>> CreateQICActions(ChallengeType challenge);

/// Shuffles in place: for every position one draw over the whole list, and an exchange.
void ShuffleList(std::vector<int>& numbers, SubtractiveRandom& rand);

}  // namespace ulvar::GameComponentController
