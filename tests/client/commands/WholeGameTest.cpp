#include "ai/RandomPlayer.h"
#include "rules/model/StoredGame.h"
#include "tests/client/support/GameTest.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

/// Four computer players answer at once, so that a whole game runs through the queues in one frame.
class WholeGameTest : public GameTest {
protected:
    struct RandomSeats : ports::AIHolder {
        void Execute(const Question& question) override {
            Game& game = *GameHolder::Instance().CurrentGame().Data;
            Answer(game, question, player, MessageManager::Instance());
        }
        RandomPlayer player;
    };

    std::string Play(int seed) {
        GameLogicController::NewGameSettings settings = SettingsFor(4);
        settings.RandomSeed = seed;
        Game& game = Show(ReadyToStart(settings), Guid::Empty, true);
        for (auto& [id, player] : game.Players) player.IsAI = true;
        GameLogicController::StartGame(game, port);
        loop.RunFrame();
        EXPECT_TRUE(game.MetaGameInfos.GameEnded);
        EXPECT_TRUE(dispatcher.AreQueuesEmpty());
        return SaveGame(game);
    }

    RandomSeats players;
};

TEST_F(WholeGameTest, RunsThroughTheQueuesAndTheSameAgain) {
    int failures = 0;
    QObject::connect(&dispatcher, &Dispatcher::commandFailed, [&] { failures++; });
    for (const int seed : {1, 2, 3}) {
        SCOPED_TRACE(seed);
        EXPECT_EQ(Play(seed), Play(seed));
    }
    EXPECT_EQ(failures, 0);
}

}  // namespace
}  // namespace ulvar
