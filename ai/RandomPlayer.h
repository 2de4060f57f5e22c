#pragma once

#include "ai/ComputerPlayer.h"
#include "ai/moves/Moves.h"

namespace ulvar {

/// Picks any legal move, each with the same chance.
class RandomPlayer final : public ComputerPlayer {
public:
    AIActionHolder Decide(Game& game, const Question& question) override;

private:
    FederationCaches caches_;
    Guid game_;
    MoveList moves_;
};

}  // namespace ulvar
