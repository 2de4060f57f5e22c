#pragma once

#include "ai/search/PositionNetwork.h"
#include "tools/trainnetwork/Options.h"

namespace ulvar {

Game CreateTrainingGame(const TrainingOptions& options, int seed);

/// The positions of one game.
using GameExamples = std::vector<PositionExample>;

/// Lets computer players play and writes what they think into the folder, as this network wants to see it.
void WriteGames(const TrainingOptions& options, const std::shared_ptr<const PositionNetwork>& network);
std::vector<GameExamples> ReadGames(const TrainingOptions& options);

/// Whole games between players who ask the network and players who don't.
void PlayWith(const TrainingOptions& options, const std::shared_ptr<const PositionNetwork>& network);

}  // namespace ulvar
