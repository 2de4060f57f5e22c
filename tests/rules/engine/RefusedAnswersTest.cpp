/*
 * An answer that the rules refuse must leave no trace in the game. The first test sends eight such
 * answers through AnswerOrRestore and compares the saved game with the one from before. The second
 * plays whole games twice, once plainly and once with a nonsense answer tried and undone at the
 * decisions, and expects the same final save. That comparison needs RandomPlayer to choose alike
 * in both runs.
 */
#include <gtest/gtest.h>

#include "ai/GameRunner.h"
#include "ai/RandomPlayer.h"
#include "rules/engine/RestorePoint.h"
#include "rules/protocol/StoredGame.h"
#include "tests/support/FirstTurn.h"
#include "tests/support/NewGames.h"

#include <functional>
#include <random>

namespace ulvar {
namespace {

using namespace GameLogicController;

UlvarDummyMessageManager nobody;

// Gives the text of the exception, or "accepted" if none came, so an answer that wrongly goes
// through shows up as an ordinary mismatch of strings.
std::string ErrorOf(const std::function<void()>& answer) {
    try {
        answer();
    } catch (const std::exception& error) {
        return error.what();
    }
    return "accepted";
}

TEST(RefusedAnswers, LeaveTheGameAsItWas) {
    FirstTurn turn({Faction::Zerid, Faction::RezideRevedu});
    Game& game = turn.game;
    const Guid us = turn.player.Id;
    const Guid them = turn.opponent.Id;
    turn.player.IsAI = false;
    // These amounts go with the two cases that try to build an academy and must fail on
    // HasMinResources.
    turn.player.Resources[Resource::Ore] = 0;
    turn.player.Resources[Resource::Knowledge] = 3;
    const auto choose = [&](std::vector<Enumerated> choices) {
        // The choices are captured by value because the returned function runs long after the
        // argument of this lambda is gone.
        return [&game, us, choices] { RequestCompleteEnumList(game, us, nobody, choices); };
    };
    // The last case matters most: burning power comes first in the list and the academy is refused
    // after it, so there is a change to take back.
    const struct {
        const char* what;
        std::function<void()> answer;
        std::string error;
    } cases[] = {
        {"out of turn", [&] { RequestCompleteEnumList(game, them, nobody, {Enumerated::Pass}); },
         "Not expecting input from " + them.ToString()},
        {"a number", [&] { RequestCompleteInteger(game, us, nobody, 5); }, "Not expecting Integer reply but EnumList"},
        {"the end of a turn that goes on", [&] { RequestEndTurn(game, us, nobody); },
         "Not expecting EndTurn from this player: " + us.ToString()},
        {"more than anybody could want", choose(std::vector(307, Enumerated::PlayerBurn)), "Reply is too long"},
        {"no choice at all", choose({Enumerated::None}), "Don't have action defined for this enum"},
        {"too expensive", choose({Enumerated::PlayerBuildAcademy}), "Precondition: HasMinResources Blocked!  Zerid"},
        {"the end before the main action", choose({Enumerated::EndTurn}),
         "Can't end your turn without taking your main action"},
        {"too expensive, after power was burnt", choose({Enumerated::PlayerBurn, Enumerated::PlayerBuildAcademy}),
         "Precondition: HasMinResources Blocked!  Zerid"},
    };
    // Saved once for all cases, so a trace left by one of them also fails those that follow.
    const std::string before = SaveGame(game);
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        const std::string error = ErrorOf([&] { AnswerOrRestore(game, c.answer); });
        EXPECT_EQ(error, c.error);
        EXPECT_EQ(SaveGame(game), before);
    }
}

/// Answers at random, whatever is asked.
void AnswerNonsense(Game& game, std::mt19937& random) {
    // The upper bound is included: upTo(4) gives 0 to 4, and upTo(310) - 2 gives -2 to 308, which
    // reaches below zero as well as far up.
    const auto upTo = [&](int most) { return static_cast<int>(random() % static_cast<unsigned>(most + 1)); };
    const Guid player = game.AwaitingInputFromPlayers.at(0);
    std::vector<int> numbers;
    for (int count = upTo(4); count > 0; --count) numbers.push_back(upTo(310) - 2);
    switch (game.RoundDescription.ReplyType) {
    case ReplyType::Integer: return RequestCompleteInteger(game, player, nobody, upTo(310) - 2);
    case ReplyType::IntegerList: return RequestCompleteIntegerList(game, player, nobody, numbers);
    case ReplyType::Bool: return RequestCompleteBoolean(game, player, nobody, upTo(1) == 1);
    default:
        // The first choice is any number from 0 to 57 cast to the enum, whether or not the
        // question offers it.
        return RequestCompleteEnumList(game, player, nobody, {static_cast<Enumerated>(upTo(57)), Enumerated::Pass});
    }
}

/// At every decision of whole games, also where records are shared between a player and the queue.
TEST(RefusedAnswers, NeverShowInTheRestOfTheGame) {
    for (int seats = 2; seats <= 4; ++seats) {
        std::string ends[2];
        // The flag also serves as the index: ends[0] is the plain game and ends[1] the disturbed
        // one.
        for (const bool disturbed : {false, true}) {
            Game game = ReadyToStart(SettingsFor(seats));
            QuestionPort port(game);
            GameRunner runner(game, port, GameRunner::Seats(seats, std::make_shared<RandomPlayer>()));
            // Used for the nonsense alone, so drawing from it doesn't shift the moves of the
            // players.
            std::mt19937 random(1);
            for (runner.Start(); runner.NextQuestion(); runner.AnswerNext()) {
                if (!disturbed || game.AwaitingInputFromPlayers.empty()) continue;
                // Must be taken before the answer. The result of ErrorOf is ignored because
                // nonsense may happen to be valid; Restore takes back an accepted answer just like
                // a refused one.
                const RestorePoint before(game);
                ErrorOf([&] { AnswerNonsense(game, random); });
                before.Restore(game);
            }
            ends[disturbed] = SaveGame(game);
        }
        EXPECT_EQ(ends[0], ends[1]) << seats << " seats";
    }
}

}  // namespace
}  // namespace ulvar
