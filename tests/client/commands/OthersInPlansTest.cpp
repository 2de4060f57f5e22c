/*
 * Plays whole games from four seeds and, at the questions met on the way, lets a player who isn't
 * asked plan an answer on a copy of the game. Each plan has to be taken without an exception and
 * leave another question open. Counts by kind limit the repeats and show at the end that three
 * kinds did come up.
 */
#include "client/commands/interaction/OthersInPlans.h"

#include "rules/engine/AskAgain.h"
#include "tests/client/support/PlayedGame.h"

#include <gtest/gtest.h>

#include <map>

namespace ulvar {
namespace {

/// Somebody plans while another decides anything that comes up in whole games.
TEST(OthersInPlansTest, WhateverIsAskedTheGameGoesOn) {
    constexpr int OftenEnough = 5;
    std::map<QuestionKind, int> seen;
    for (const int seed : {1, 2, 3, 4}) {
        const auto tryAnswer = [&](const Game& game) {
            if (game.GamePhase < GamePhase::SelectInitialBoosters) return false;
            Game copy(game, false, false);
            QuestionPort port(copy);
            GameLogicController::AskAgain(copy, game.AwaitingInputFromPlayers.front(), port);
            const Question question = port.TakeQuestion();
            // Counts are shared by all four seeds, so a kind is tried at most five times in the
            // whole test.
            if (seen[question.Kind]++ >= OftenEnough) return false;
            // Seat 0 plans unless it is the one asked; then seat 1 does.
            const Guid planner = copy.PlayerGuidsSorted[question.PlayerId == copy.PlayerGuidsSorted[0] ? 1 : 0];
            EXPECT_NO_THROW(EXPECT_TRUE(AnswerInPlan(copy, planner, question, port))) << NameOf(question.Kind);
            EXPECT_TRUE(port.HasQuestion()) << NameOf(question.Kind);
            return false;
        };
        PlayedUntil(tryAnswer, seed);
    }
    for (const auto between :
         {QuestionKind::SelectAction, QuestionKind::GainTerranResources, QuestionKind::ZivavVessaPhase}) {
        EXPECT_GT(seen[between], 0) << NameOf(between);
    }
}

}  // namespace
}  // namespace ulvar
