#pragma once

#include "ai/search/PositionNetwork.h"
#include "tools/trainnetwork/Options.h"

namespace ulvar {

Game CreateTrainingGame(const TrainingOptions& options, int seed);

/// The positions of one game.
using GameExamples = std::vector<PositionExample>;

/// Lets computer players play and writes what they think into the folder, as this network wants to see it. Each game is
/// there as soon as it has ended.
void WriteGames(const TrainingOptions& options, const std::shared_ptr<const PositionNetwork>& network);
/// Enough of them to learn from some and to be asked about others.
std::vector<GameExamples> ReadGames(const TrainingOptions& options);

/// Whole games between players who ask the network and players who ask one that has learnt nothing. Whoever asks none
/// thinks in another way, so games against them say little about the network.
void PlayWith(const TrainingOptions& options, const std::shared_ptr<const PositionNetwork>& network,
              const std::shared_ptr<const PositionNetwork>& untaught);

}  // namespace ulvar
