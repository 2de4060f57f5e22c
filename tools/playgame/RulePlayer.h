#pragma once

#include "ai/BehaviourTree.h"
#include "ai/RandomPlayer.h"

namespace ulvar {

/// Follows a few fixed rules without ever thinking ahead: a quick yardstick for those who do.
class RulePlayer final : public ComputerPlayer {
public:
    struct Decision {
        QuestionKind question{};
        MoveList moves;
        const AIActionHolder* chosen = nullptr;
    };

    RulePlayer();

    AIActionHolder Decide(Game& game, const Question& question) override;

private:
    RandomPlayer random_;
    FederationCaches caches_;
    Decision decision_;
    AISequence<Decision> rules_;
};

}  // namespace ulvar
