/*
 * Checks that eight seeds lead to more than six different factions in training games, played only
 * until the factions are chosen.
 */
#include "tools/trainnetwork/Games.h"

#include <gtest/gtest.h>

#include "ai/GameRunner.h"
#include "ai/TreeSearchPlayer.h"

#include <set>

namespace ulvar {
namespace {

TEST(TrainingGamesTest, AreOfManyFactions) {
    std::set<Faction> factions;
    for (int seed = 1; seed <= 8; ++seed) {
        Game game = CreateTrainingGame({}, seed);
        QuestionPort port(game);
        // One object plays both seats, and its constant 0.0 leaves the seed as what differs
        // between the games.
        const auto player = std::make_shared<TreeSearchPlayer>(ThinkingBudget{.Simulations = 1}, [] { return 0.0; });
        GameRunner runner(game, port, {player, player});
        for (runner.Start(); runner.NextQuestion()->Kind == QuestionKind::SelectFaction;) runner.AnswerNext();
        for (const auto& [id, owner] : game.Players) factions.insert(owner.Faction);
    }
    EXPECT_GT(factions.size(), 6u);
}

}  // namespace
}  // namespace ulvar
