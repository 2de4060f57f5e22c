#include "ai/GameRunner.h"
#include "ai/RandomPlayer.h"
#include "rules/model/Json.h"
#include "rules/model/StoredGame.h"
#include "tests/support/NewGames.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

DateTime NewYear() { return {638'396'640'000'000'000, DateTimeKind::Utc}; }

struct Played {
    explicit Played(Game&& state) : game(std::move(state)) {}

    Game game;
    QuestionPort port{game};
    GameRunner runner{game, port, GameRunner::Seats(game.Players.size(), std::make_shared<RandomPlayer>())};
};

bool CanBeReturnedTo(QuestionKind kind) {
    return kind == QuestionKind::PlayerTurn || kind == QuestionKind::AcceptPower ||
           kind == QuestionKind::SelectFaction || kind == QuestionKind::SelectRoundBooster ||
           kind == QuestionKind::PlaceStructureFreely;
}

// Wherever undo returns to, a stored game goes on to the same end, and what happens on a copy stays there.
TEST(ReturningTest, StoredGamesAndCopiesPlayOnByThemselves) {
    for (int seats : {2, 3, 4}) {
        Game game = GameLogicController::CreateNewGame(SettingsFor(seats), NewYear);
        game.NetworkGameInfos.emplace().Version = GameLogicController::LogicVersion;
        Played original(std::move(game));
        Game worn;
        std::vector<std::string> ends;
        original.runner.Start();
        for (int decision = 0; original.runner.NextQuestion(); ++decision, original.runner.AnswerNext()) {
            if (!CanBeReturnedTo(original.runner.NextQuestion()->Kind) || decision % 8) continue;
            const std::string stored = SaveGame(original.game);

            Played loaded(LoadGame(stored));
            ASSERT_TRUE(SaveGame(loaded.game) == stored) << decision;
            loaded.runner.Resume();
            loaded.runner.PlayToEnd();
            ends.push_back(SaveGame(loaded.game));

            worn.ValueCopyBase(original.game, false, false);
            ASSERT_TRUE(SaveGame(worn) == SaveGame(Game(original.game, false, false))) << decision;
            QuestionPort port(worn);
            GameRunner runner(worn, port, GameRunner::Seats(worn.Players.size(), std::make_shared<RandomPlayer>()));
            runner.Resume();
            runner.PlayToEnd();
            ASSERT_TRUE(SaveGame(original.game) == stored) << decision;
        }
        const std::string end = SaveGame(original.game);
        EXPECT_GT(ends.size(), 5u);
        for (std::size_t i = 0; i < ends.size(); ++i) EXPECT_TRUE(ends[i] == end) << seats << " seats, return " << i;
    }
}

}  // namespace
}  // namespace ulvar
