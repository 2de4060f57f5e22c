/*
 * Plays whole games with random answers through the real queues and checks that the same seed ends
 * in the same saved text. Seats of the AI answer inside Execute, while the person's question is
 * fetched with AskAgain once the queues are empty, compared with what the screen showed and then
 * answered by the same random player. The kinds of questions are gathered over all games to show
 * that enough of them came up.
 */
#include "ai/QuestionPort.h"
#include "ai/RandomPlayer.h"
#include "rules/engine/AskAgain.h"
#include "rules/protocol/StoredGame.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/PersonsScreen.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

/// Random players answer at once.
class WholeGameTest : public GameTest {
protected:
    struct RandomSeats : ports::AIHolder {
        void Execute(const Question& question) override {
            Game& game = *GameHolder::Instance().CurrentGame().Data;
            Answer(game, question, player, MessageManager::Instance());
        }
        RandomPlayer player;
    };

    // A frame can put new work into the queues, so they are looked at after each frame, and at
    // least one frame runs.
    void RunUntilQueuesRest() {
        do {
            loop.RunFrame();
        } while (!dispatcher.AreQueuesEmpty());
    }

    /// The one at this device, if any, answers when everything has come to rest. What was asked stood on screen, but
    /// for some things that people say before the rules ask.
    std::string Play(int seed, const Guid& person) {
        GameLogicController::NewGameSettings settings = SettingsFor(4);
        settings.RandomSeed = seed;
        Game& game = Show(ReadyToStart(settings), person, true);
        for (auto& [id, player] : game.Players) player.IsAI = true;
        GameLogicController::StartGame(game, port);
        RunUntilQueuesRest();
        // The limit of 2000 answers stops a game that would go on without end; it then fails the
        // check for GameEnded below.
        for (int answers = 0; !game.MetaGameInfos.GameEnded && answers < 2000; answers++) {
            QuestionPort questions(game);
            GameLogicController::AskAgain(game, person, questions);
            const Question question = questions.TakeQuestion();
            // Both sides have to agree: a kind in saidBefore must leave the screen empty, and any
            // other must have put something on it.
            EXPECT_EQ(screen.Take().empty(), saidBefore.contains(question.Kind))
                << NameOf(question.Kind) << " has to show something, and PersonsScreen to note it";
            asked.insert(question.Kind);
            Answer(game, question, players.player, port);
            RunUntilQueuesRest();
        }
        EXPECT_TRUE(game.MetaGameInfos.GameEnded);
        EXPECT_TRUE(dispatcher.AreQueuesEmpty());
        return SaveGame(game);
    }

    const std::set<QuestionKind> saidBefore{QuestionKind::UpgradeToTradingStation, QuestionKind::UpgradeToResearchLab,
                                            QuestionKind::UpgradeToPlanetaryInstitute, QuestionKind::UpgradeToAcademy,
                                            QuestionKind::FormFederation};
    std::set<QuestionKind> asked;
    RandomSeats players;
    PersonsScreen screen;
};

TEST_F(WholeGameTest, RunsThroughTheQueuesAndTheSameAgain) {
    int failures = 0;
    QObject::connect(&dispatcher, &Dispatcher::commandFailed, [&] { failures++; });
    for (const int seed : {1, 2, 3, 4, 5}) {
        SCOPED_TRACE(seed);
        EXPECT_EQ(Play(seed, Guid::Empty), Play(seed, Guid::Empty));
        EXPECT_EQ(Play(seed, SeatId(0)), Play(seed, SeatId(0)));
    }
    EXPECT_EQ(failures, 0);
    // Ten of the twenty games have a person, and asked keeps growing through them.
    EXPECT_GE(asked.size(), 15u);
}

}  // namespace
}  // namespace ulvar
