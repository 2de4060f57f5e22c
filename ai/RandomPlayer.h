#pragma once

#include "ai/ComputerPlayer.h"
#include "rules/board/FederationCache.h"

namespace ulvar {

/// Picks any legal move, each with the same chance.
class RandomPlayer final : public ComputerPlayer {
public:
    AIActionHolder Decide(Game& game, const Question& question) override;

private:
    FederationCaches caches_;
    Guid game_;
    std::vector<AIActionHolder> moves_;
};

}  // namespace ulvar
