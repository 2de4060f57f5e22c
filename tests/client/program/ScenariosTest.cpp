/*
 * Works the program's scenario pages by keys and clicks and compares what they show with the
 * scenario lists. The fixture sets its preferences first, since each test builds its Program
 * afterwards. Games start from a button and are played to the end by computers, with the score of
 * the first seat set in advance to decide who wins. The last test ends one Program and builds
 * another, which has to show the same star.
 */
#include "ai/RandomPlayer.h"
#include "client/commands/core/ComputerSeats.h"
#include "client/core/Preferences.h"
#include "client/program/Program.h"
#include "client/tutorial/scenarios/Scenarios.h"
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

/// Passes whenever it can.
struct QuickPlayer : ComputerPlayer {
    // A turn takes two decisions: the first passes, and once TakenMainAction is set, the second
    // ends the turn. Questions of other kinds go to the random player.
    AIActionHolder Decide(Game& game, const Question& question) override {
        if (question.Kind != QuestionKind::PlayerTurn) return player.Decide(game, question);
        const bool hasPassed = game.Players[question.PlayerId].TakenMainAction;
        return {.ActionIdentifier = MoveKind::RequestCompleteEnumList,
                .Arguments = {+(hasPassed ? Enumerated::EndTurn : Enumerated::Pass)}};
    }
    RandomPlayer player;
};

class ScenariosTest : public ScreenTest {
protected:
    ScenariosTest() {
        Prefs().SetInt("FirstTime", 0);
        Prefs().SetInt("Speed", 4);
        // Each hint has a key of its own, made from its name, so a value added before COUNT is
        // hidden too.
        for (int hint = 0; hint < +InGameHelpType::COUNT; hint++) {
            Prefs().SetInt("HideHelp" + QString::fromStdString(NameOf(static_cast<InGameHelpType>(hint))), 1);
        }
    }

    void OpenPage(Program& program) {
        program.Menu.Intro.SkipAll();
        loop.RunFor(1);
        ports::MenuScreenManager::Instance().GoToTab(MenuTab::Scenarios);
        loop.RunFor(1);
    }

    static GamePtr GameOnScreen() {
        const GameData* game = GameHolder::Instance().CurrentGameOrNull();
        return game ? game->Data : nullptr;
    }

    /// Computers play all seats of the game that this button starts. The first one has the most points, or none.
    GamePtr PlayFrom(const char* button, bool wins) {
        // After "Try again" the finished game may still be on screen, so the wait is for a game
        // other than this one.
        const GamePtr before = GameOnScreen();
        Click(button);
        while (!GameOnScreen() || GameOnScreen() == before) loop.RunFrame(0.05);
        const GamePtr game = GameOnScreen();
        // Set before the play, so 1000 either way has to outweigh the points that the players
        // still make.
        game->Players[game->PlayerGuidsSorted[0]].Score = wins ? 1000 : -1000;
        while (!game->MetaGameInfos.GameEnded) loop.RunFrame(0.05);
        loop.RunFor(4);
        return game;
    }
};

TEST_F(ScenariosTest, KeysBeginAtTheOneThatWasPlayedLast) {
    scene.Window().resize(1366, 748);
    for (const int last : {0, 12}) {
        // The same index is used in All() and Rows(), so both lists have to keep the same order.
        Prefs().SetInt(pref::Scenario, +Scenarios::All()[last].Challenge);
        Program program;
        program.Menu.Intro.SkipAll();
        loop.RunFor(1);
        ports::MenuScreenManager::Instance().GoToTab(MenuTab::NewGame1);
        loop.RunFor(1);
        Click("Local game");
        loop.RunFor(1);
        program.Foundation.Input.TakeKeys();
        program.Foundation.Focus.GoTo(Find("Scenarios"));
        Press(Qt::Key_Return);
        loop.RunFor(1);
        SavePicture(QString("scenarios-keys-%1").arg(last));
        EXPECT_EQ(program.Foundation.Focus.GetCurrentSelected()->property("text").toString().toStdString(),
                  program.Tutorial.Scenarios.Rows()[last].Title.toStdString());
    }
}

TEST_F(ScenariosTest, StarsAndScoresAreThereAtOnceAndWhenTheProgramStartsAgain) {
    {
        Program program;
        ComputerSeats seats([](const Player&, const StopWatch&) { return std::make_shared<QuickPlayer>(); });
        seats.SetAlwaysAI(true);
        OpenPage(program);
        Click("Deep calm");
        loop.RunFor(1);
        EXPECT_EQ(PlayFrom("StartScenario", false)->CurrentChallenge, ChallengeType::Reravadude);
        SavePicture("scenario-lost");
        EXPECT_EQ(PlayFrom("Try again", true)->CurrentChallengeStars, 1);
        SavePicture("scenario-won");
        Click("See the scores");
        loop.RunFor(1);
        SavePicture("scenario-scores");
        Click("To the menu");
        loop.RunFor(4);
        OpenPage(program);
        SavePicture("scenario-stars");
        // Row 10, counted from 0, is the one that was lost first and then won with one star.
        EXPECT_EQ(program.Tutorial.Scenarios.Rows()[10].Stars, 1);
    }
    Program program;
    OpenPage(program);
    EXPECT_EQ(program.Tutorial.Scenarios.Rows()[10].Stars, 1);
    EXPECT_NE(program.Tutorial.Scenarios.BestScores()[0], "–");
    EXPECT_EQ(program.Tutorial.Scenarios.Level(), 2);
}

}  // namespace
}  // namespace ulvar
