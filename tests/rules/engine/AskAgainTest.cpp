/*
 * Plays 40 seeded games with random players and, before each answer, has GameLogicController ask
 * the pending question again through a second port. Both questions must agree in every field that
 * Details compares, so the question can be restored from the game and the player alone.
 */
#include "rules/engine/AskAgain.h"

#include "ai/GameRunner.h"
#include "ai/RandomPlayer.h"
#include "tests/support/NewGames.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

// Ties references instead of copies, so the question must outlive the comparison.
auto Details(const Question& question) {
    return std::tie(question.Kind, question.PlayerId, question.Amount, question.FreeSteps, question.BonusRange,
                    question.StructureType, question.Actions, question.Price);
}

TEST(AskAgainTest, AsksWhatTheRulesAsked) {
    std::set<QuestionKind> asked;
    for (int seed = 1; seed <= 40; ++seed) {
        // Gives two to four players in turn: seed 1 seats three.
        auto settings = SettingsFor(2 + seed % 3);
        settings.RandomSeed = seed;
        settings.OptionalRules[+OptionalRuleOptions::FactionAuction] = seed % 4 == 0;
        Game game = ReadyToStart(settings);
        QuestionPort port(game);
        GameRunner runner(game, port, GameRunner::Seats(game.Players.size(), std::make_shared<RandomPlayer>()));
        for (runner.Start(); runner.NextQuestion(); runner.AnswerNext()) {
            const Question& question = *runner.NextQuestion();
            QuestionPort again(game);
            ASSERT_TRUE(GameLogicController::AskAgain(game, question.PlayerId, again)) << NameOf(question.Kind);
            ASSERT_TRUE(Details(again.TakeQuestion()) == Details(question)) << NameOf(question.Kind);
            asked.insert(question.Kind);
        }
    }
    // Agreement means little if few kinds of question came up, so a minimum variety is required.
    EXPECT_GT(asked.size(), 25u);
}

}  // namespace
}  // namespace ulvar
