#include "ai/RandomPlayer.h"
#include "client/commands/core/ComputerSeats.h"
#include "client/core/Preferences.h"
#include "client/program/Program.h"
#include "tests/client/support/ScreenTest.h"

#include <QTemporaryDir>

namespace ulvar {
namespace {

/// Has random numbers of its own, since it thinks on copies.
struct QuickPlayer : ComputerPlayer {
    AIActionHolder Decide(Game& game, const Question& question) override {
        game.RandGenerator = SubtractiveRandom(++decisions);
        return player.Decide(game, question);
    }
    RandomPlayer player;
    int decisions = 0;
};

class ScenariosTest : public ScreenTest {
protected:
    struct Folder : QTemporaryDir {
        Folder() { qputenv("XDG_DATA_HOME", path().toUtf8()); }
    } folder;

    ScenariosTest() {
        Prefs().SetInt("FirstTime", 0);
        Prefs().SetInt("Speed", 4);
    }

    void OpenPage() {
        Press(Qt::Key_Space);
        loop.RunFor(1);
        ports::MenuScreenManager::Instance().GoToTab(MenuTab::Scenarios);
        loop.RunFor(1);
    }

    /// Computers play all seats. Whatever happens, the first one has the most points, or none.
    Game& PlayToItsEnd(bool wins) {
        const GamePtr game = GameHolder::Instance().CurrentGame().Data;
        game->Players[game->PlayerGuidsSorted[0]].Score = wins ? 1000 : -1000;
        while (!game->MetaGameInfos.GameEnded) loop.RunFrame(0.05);
        loop.RunFor(4);
        return *game;
    }
};

TEST_F(ScenariosTest, StarsAndScoresAreThereAtOnceAndWhenTheProgramStartsAgain) {
    {
        Program program;
        ComputerSeats seats([](const Player&, const StopWatch&) { return std::make_shared<QuickPlayer>(); });
        seats.SetAlwaysAI(true);
        OpenPage();
        Click("Deep calm");
        loop.RunFor(1);
        Click("StartScenario");
        loop.RunFor(3);
        SavePicture("scenario-start");
        loop.RunFor(3);
        const Game& lost = PlayToItsEnd(false);
        EXPECT_EQ(lost.CurrentChallenge, ChallengeType::Reravadude);
        SavePicture("scenario-lost");
        Click("Try again");
        loop.RunFor(3);
        const Game& won = PlayToItsEnd(true);
        EXPECT_EQ(won.CurrentChallengeStars, 1);
        SavePicture("scenario-won");
        Click("See the scores");
        loop.RunFor(1);
        SavePicture("scenario-scores");
        program.Game.Screen.ToMainMenuClicked();
        loop.RunFor(2);
        OpenPage();
        SavePicture("scenario-stars");
        EXPECT_EQ(program.Tutorial.Scenarios.Rows()[10].Stars, 1);
    }
    Program program;
    OpenPage();
    EXPECT_EQ(program.Tutorial.Scenarios.Rows()[10].Stars, 1);
    EXPECT_NE(program.Tutorial.Scenarios.BestScores()[0], "–");
    EXPECT_EQ(program.Tutorial.Scenarios.Level(), 2);
}

}  // namespace
}  // namespace ulvar
