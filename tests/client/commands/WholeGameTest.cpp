#include "ai/QuestionPort.h"
#include "ai/RandomPlayer.h"
#include "client/commands/core/EngineCommands.h"
#include "rules/model/StoredGame.h"
#include "tests/client/support/GameTest.h"
#include "tests/client/support/PersonsScreen.h"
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

/// The person who plays is asked on screen, and answers what was asked. Some things people say before the rules ask.
TEST_F(WholeGameTest, APersonCanAnswerEverything) {
    const Guid person = SeatId(1);
    const std::set<QuestionKind> answeredBefore{
        QuestionKind::UpgradeToTradingStation, QuestionKind::UpgradeToResearchLab,
        QuestionKind::UpgradeToPlanetaryInstitute, QuestionKind::UpgradeToAcademy, QuestionKind::FormFederation};
    int failures = 0;
    QObject::connect(&dispatcher, &Dispatcher::commandFailed, [&] { failures++; });
    PersonsScreen screen;
    std::set<QuestionKind> asked;

    for (int seed = 0; seed < 12; seed++) {
        SCOPED_TRACE(seed);
        GameLogicController::NewGameSettings settings = SettingsFor(4);
        settings.RandomSeed = seed;
        Game& game = Show(ReadyToStart(settings), person, true);
        for (auto& [id, player] : game.Players) player.IsAI = true;
        GameLogicController::StartGame(game, port);
        while (loop.RunFrame(), !game.MetaGameInfos.GameEnded) {
            const auto* command = dynamic_cast<const InteractionCommand*>(dispatcher.CurrentInteraction().get());
            ASSERT_TRUE(command && command->PlayerId == person);
            QuestionPort questions(game);
            command->AskOn(questions);
            const Question question = questions.TakeQuestion();
            EXPECT_NE(screen.Take().empty(), !answeredBefore.contains(question.Kind)) << NameOf(question.Kind);
            asked.insert(question.Kind);
            Answer(game, question, players.player, port);
        }
        EXPECT_TRUE(dispatcher.AreQueuesEmpty());
    }
    EXPECT_EQ(failures, 0);
    EXPECT_GE(asked.size(), 20u);
}

}  // namespace
}  // namespace ulvar
