/*
 * Plays whole games with fixed seeds and checks along the way that Plans::GoOnTo brings a copy of
 * the game to a point where a waiting player is the one to act.
 */
#include "client/game/planning/Plans.h"

#include "tests/client/support/PlayedGame.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

/// In whole games, whatever the others are asked just then: in this round, or in the next after passing.
TEST(PlansTest, WhoeverWaitsComesToATurnOrAFirstBooster) {
    int plans = 0;
    int nextRounds = 0;
    for (const int seed : {1, 2, 3, 4}) {
        int moment = 0;
        const auto tryToPlan = [&](const Game& game) {
            // Counting starts with the choice of first boosters, and only moments 5, 10, 15 and so
            // on are tried.
            if (game.GamePhase < GamePhase::SelectInitialBoosters || ++moment % 5 > 0) return false;
            for (const Guid& planner : game.PlayerGuidsSorted) {
                const bool hasPassed = game.Players[planner].HasPassed;
                const bool isAwaited = Contains(game.AwaitingInputFromPlayers, planner);
                if (isAwaited || (hasPassed && game.CurrentRoundIndex == Game::LastRound)) continue;
                // A fresh copy for each planner, so the game being played stays untouched.
                Game copy(game, false, false);
                EXPECT_TRUE(Plans::GoOnTo(planner, copy)) << moment;
                EXPECT_EQ(copy.AwaitingInputFromPlayers, std::vector{planner});
                const bool isFirstBooster = copy.GamePhase == GamePhase::SelectInitialBoosters;
                EXPECT_TRUE(isFirstBooster || copy.GamePhase == GamePhase::ActionPhase) << moment;
                EXPECT_EQ(copy.CurrentRoundIndex >= 0, !isFirstBooster);
                // A planner who has passed in round 2 lands in round 3, any other stays in round
                // 2. The max lifts an index from before the first round to 0.
                EXPECT_TRUE(isFirstBooster ||
                            copy.CurrentRoundIndex == std::max(0, game.CurrentRoundIndex + hasPassed));
                EXPECT_FALSE(copy.Players[planner].HasPassed);
                ++plans;
                nextRounds += hasPassed;
            }
            return false;
        };
        PlayedUntil(tryToPlan, seed);
    }
    // Guards against a run in which nearly every moment was skipped.
    EXPECT_GT(plans, 100);
    EXPECT_GT(nextRounds, 10);
}

}  // namespace
}  // namespace ulvar
