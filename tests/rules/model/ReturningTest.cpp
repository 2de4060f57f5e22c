/*
 * Plays whole games between random computer players and branches off from them at regular
 * decisions. One branch goes through a saved and loaded game, the other through a value copy, and
 * each plays on to its own end with its own runner. The final saves of both branches must equal
 * that of the original game, which may not change while they play.
 */
#include "ai/GameRunner.h"
#include "ai/RandomPlayer.h"
#include "rules/model/StoredGame.h"
#include "tests/support/NewGames.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

/// A game with computer players on every seat.
struct PlayedGame {
    explicit PlayedGame(Game state) : game(std::move(state)) {}

    void PlayOnToEnd() {
        runner.Resume();
        runner.PlayToEnd();
    }

    // Must stay the first member: port and runner are built from it, and members are initialised
    // in the order of their declaration.
    Game game;
    QuestionPort port{game};
    GameRunner runner{game, port, GameRunner::Seats(game.Players.size(), std::make_shared<RandomPlayer>())};
};

Game NewGame(int seats) {
    auto settings = SettingsFor(seats);
    // The auction is on with three seats only, so the loop over 2, 3 and 4 seats covers games with
    // and without it.
    settings.OptionalRules[+OptionalRuleOptions::FactionAuction] = seats == 3;
    Game game = GameLogicController::CreateNewGame(settings, [] { return DateTime(); });
    game.NetworkGameInfos.emplace().Version = GameLogicController::LogicVersion;
    return game;
}

bool CanBeReturnedTo(QuestionKind kind) {
    using enum QuestionKind;
    return Contains(std::array{PlayerTurn, AcceptPower, SelectFaction, FactionBid, RotateSector, SelectRoundBooster,
                               PlaceStructureFreely, SelectAction},
                    kind);
}

// Wherever undo returns to, a stored game goes on to the same end, and what happens on a copy stays there.
TEST(ReturningTest, StoredGamesAndCopiesPlayOnByThemselves) {
    for (int seats : {2, 3, 4}) {
        SCOPED_TRACE(seats);
        PlayedGame original(NewGame(seats));
        std::vector<std::string> ends;
        Game copy;
        original.runner.Start();
        // The question is still pending while the body runs; the loop header answers it
        // afterwards, also when the body skips with continue.
        for (int decision = 0; original.runner.NextQuestion(); ++decision, original.runner.AnswerNext()) {
            if (decision % 15 != 0 || !CanBeReturnedTo(original.runner.NextQuestion()->Kind)) continue;
            SCOPED_TRACE(decision);
            const std::string stored = SaveGame(original.game);

            PlayedGame loaded(LoadGame(stored));
            ASSERT_TRUE(SaveGame(loaded.game) == stored);
            loaded.PlayOnToEnd();
            ends.push_back(SaveGame(loaded.game));

            // From the second branch on, copy holds a finished game, so this must overwrite
            // everything left from it. The freshly constructed copy in the next line shows what a
            // clean result looks like.
            copy.ValueCopyBase(original.game, false, false);
            ASSERT_TRUE(SaveGame(copy) == SaveGame(Game(original.game, false, false)));
            PlayedGame played(std::move(copy));
            played.PlayOnToEnd();
            copy = std::move(played.game);
            ASSERT_TRUE(SaveGame(original.game) == stored);
        }
        const std::string end = SaveGame(original.game);
        EXPECT_TRUE(SaveGame(LoadGame(end)) == end);
        // Guards against a loop that hardly ever branches, which would let the comparison below
        // pass with nothing to compare.
        EXPECT_GT(ends.size(), 3u);
        for (const std::string& other : ends) EXPECT_TRUE(other == end);
    }
}

}  // namespace
}  // namespace ulvar
