/*
 * Plays the tutorial's chapters in the whole program, with simulated clicks, keys and gamepad, and
 * checks what the learner sees and can do on the way. A test starts a chapter with Play or PlayTo
 * and moves on within it with GoOn, which clicks where the guide points until a named step is
 * reached. On the way GoOn saves pictures and checks the layout at each new step that awaits a
 * click. Steps are recognised by the end of the progress text, and time passes only as the tests
 * run the frame loop.
 */
#include "client/commands/core/Lifecycle.h"
#include "client/core/Texts.h"
#include "client/foundation/input/Gate.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "tests/client/support/ChapterPlayer.h"
#include "tests/client/support/ScreenTest.h"

#include <QSignalSpy>
#include <cmath>

namespace ulvar {
namespace {

// Walks over the size of the first picture, so both have to be equally large.
int PixelsThatDiffer(const QImage& one, const QImage& other) {
    int count = 0;
    for (int y = 0; y < one.height(); y++) {
        for (int x = 0; x < one.width(); x++) count += one.pixel(x, y) != other.pixel(x, y);
    }
    return count;
}

// The parameter is a chapter and a window size, and only tests made with TEST_P have one. Those
// made with TEST_F share the fixture but must not call GetParam.
class ChaptersTest : public ScreenTest, public testing::WithParamInterface<std::tuple<int, QSize>> {
protected:
    ChaptersTest() {
        program.Menu.Intro.SkipAll();
        loop.RunFor(2);
    }

    /// Before this step, or until the last question, which leads on to the next chapter.
    void Play(int chapter, const QString& until = "EndOfChapter") {
        // Chapters count from 0 here, whereas the saved pictures number them from 1.
        program.Tutorial.Learn.startChapter(chapter);
        loop.RunFor(5);
        // If the chapter had not begun, GoOn would return at once and the test would seem to have
        // played it.
        ASSERT_TRUE(program.Tutorial.Lessons.InTutorial());
        GoOn(chapter, until);
    }

    /// Plays up to this step, and waits until its panel has come in.
    void PlayTo(int chapter, const QString& step) {
        Play(chapter, step);
        loop.RunFor(3);
        SavePicture("chapter-at-" + step);
    }

    // Goes on from where the chapter stands, and does nothing if that step is already reached.
    // Steps can therefore be asked for one after another, but only in the order of the chapter:
    // one that has passed is not found again, and the chapter would be played on past it.
    void GoOn(int chapter, const QString& until = "EndOfChapter") {
        TutorialManager& tutorial = program.Tutorial.Lessons;
        const ChapterPlayer learner(tutorial);
        QString step;
        int steps = 0;
        for (double seconds = 0; tutorial.InTutorial() && !tutorial.Progress().endsWith(until); seconds += 0.5) {
            // The exchange stores the present step and yields the one before, so this is true once
            // per step. While there is no place to click, the exchange is not reached, and the
            // step still counts as new later.
            if (learner.NextPlace() && std::exchange(step, tutorial.Progress()) != tutorial.Progress()) {
                // The limit of 30 seconds holds for one step, not for the chapter: at half a
                // second a round, a step gets about 60 clicks before it counts as stuck.
                seconds = 0;
                // Its panel may still be coming in.
                loop.RunFor(0.6);
                SavePicture(QString("chapter%1-%2").arg(chapter + 1).arg(++steps, 2, 10, QChar('0')));
                // Asked again, because the place may have gone during the 0.6 seconds.
                if (learner.NextPlace()) ExpectThatAllIsSeen();
            }
            if (seconds >= 30) {
                SavePicture(QString("chapter%1-stuck").arg(chapter + 1));
                FAIL() << tutorial.Progress().toStdString() << " never ends";
            }
            learner.Click();
            loop.RunFor(0.5);
        }
    }

    /// Where the learner has to act, the pointer lies beside that place, and off the guide's words. Her panel keeps off
    /// what she speaks of, and never covers a part of a player's strip.
    void ExpectThatAllIsSeen() {
        const TutorialManager& tutorial = program.Tutorial.Lessons;
        SCOPED_TRACE(tutorial.Progress().toStdString());
        const QRectF canvas({}, scene.Canvas());
        const QRectF guide = *ScreenParts::PlaceOf("GuidePanel");
        if (!tutorial.Steps.AwaitedSteps().empty()) {
            while (std::fmod(tutorial.Pointer.Angle(), 90) != 0) loop.RunFor(0.2);  // It is turning.
            const QQuickItem* pointer = scene.Find("pointer");
            const std::optional<QRectF> target = tutorial.Pointer.Target();
            ASSERT_TRUE(pointer && target);
            const QRectF arrow = ScreenParts::PlaceOf(*pointer);
            // The arrow must lie wholly on the canvas, but of the target only the middle, so a
            // target may reach over the edge.
            EXPECT_TRUE(canvas.contains(arrow) && canvas.contains(target->center()));
            EXPECT_FALSE(arrow.intersects(*target));
            EXPECT_FALSE(arrow.intersects(*ScreenParts::PlaceOf("GuideWords")) || guide.intersects(*target));
        }
        for (const char* player : {"Strip0", "Strip1"}) {
            const QRectF strip = *ScreenParts::PlaceOf(player);
            // Either the panel keeps clear of the strip or it hides the whole of it, with one
            // pixel of slack on each side.
            EXPECT_TRUE(!guide.intersects(strip) || guide.adjusted(-1, -1, 1, 1).contains(strip)) << player;
        }
        // Large panels lie in front of both.
        if (tutorial.Dialog.SpeaksOfLog() && program.Game.History.InView()) {
            EXPECT_FALSE(guide.intersects(*ScreenParts::PlaceOf("Log")));
            EXPECT_FALSE(guide.intersects(*ScreenParts::PlaceOf("Earlier")));
        }

        const ActionBarManager& bar = program.Game.Bar;
        // This holds both ways: the button must not be live while the guide forbids ending the
        // turn, nor dead while she allows it.
        EXPECT_EQ(bar.Commit().Name == "EndTurn" && bar.Commit().Enabled, tutorial.Allows(Step::EndTurn, {}));
        const bool asksForEnd = bar.Title() == Translate("CallToAction/EndTurn");
        EXPECT_TRUE(!asksForEnd || tutorial.Allows(Step::EndTurn, {})) << "the guide asks for something else";
        for (const char* wait : {"CallToAction/WaitForOpponent", "CallToAction/Income"}) {
            EXPECT_NE(bar.Title(), Translate(wait)) << "the game waits for the learner";
        }
    }

    /// Once everything has come to rest. Movements start only when the window has been drawn.
    QImage Look(const QString& picture) {
        // With the mouse always in the same corner, no part lights up under it in one picture and
        // not in another.
        QTest::mouseMove(&scene.Window(), {1, 1});
        // Saving draws the window and so sets the movements going. The picture taken after the
        // wait is saved under the same name, and only that one is returned.
        SavePicture(picture);
        // What waits for an answer breathes for a while.
        loop.RunFor(12);
        return SavePicture(picture);
    }

    /// The screen of an ordinary game, some seconds after its start.
    QImage StartOrdinaryGame(const QString& picture) {
        Lifecycle::NewGame order{
            .Local = true, .GameType = GameType::Local, .GameId = {7, 7}, .TurnTimeInMinutes = 3600};
        for (std::uint64_t seat = 1; seat <= 2; seat++) {
            order.LocalPlayers.push_back({7, seat});
            order.PlayerIdNamePics.push_back({.Id = {7, seat}, .Name = "Ada"});
        }
        const auto settings = std::make_shared<UlvarAdditionalData>();
        // The seed, the number of sectors and the factions are fixed, so that two games started
        // this way look alike and their pictures can be compared.
        settings->RandomSeed = 3;
        settings->NumSectors = 7;
        settings->OptionalRules.emplace(+OptionalRuleOptions::COUNT);
        settings->FactionSelectionMethod = FactionSelectionMethod::Assigned;
        settings->Factions = {Faction::Revorov, Faction::Vavirud};
        order.AdditionalGameData = settings;
        Lifecycle::DisplayStartGame(order);
        loop.RunFor(6);
        return Look(picture);
    }

    Program program;
};

TEST_P(ChaptersTest, CanBePlayedWhereTheGuidePoints) {
    const auto [chapter, window] = GetParam();
    // Resized before the chapter starts, so that all of its steps are played at this size.
    scene.Window().resize(window);
    Play(chapter);
    // Whoever has had enough is asked nothing else.
    if (program.Foundation.YesNo.Active()) {
        loop.RunFor(1);
        Click("No");
    }
    loop.RunFor(4);
    EXPECT_FALSE(program.Foundation.YesNo.Active());
    EXPECT_FALSE(program.Tutorial.Lessons.InTutorial());
    EXPECT_EQ(program.Menu.Screen.Tab(), MenuTab::Tutorial);
}

TEST_F(ChaptersTest, WhatTheGuideDoesNotAskForDoesNothing) {
    PlayTo(2, "AdvanceResearchDemo1");
    // A tile, a button that looks as in any game, and the information layer.
    for (const char* press : {"Tile3", "Mine"}) {
        Click(press);
        loop.RunFor(1);
        // An open research panel and a bar without text show that the press had no effect.
        EXPECT_TRUE(program.Game.Research.InView()) << press;
        EXPECT_EQ(program.Game.Bar.Text(), "") << press;
    }
    Press(Qt::Key_I);
    loop.RunFor(1);
    EXPECT_FALSE(program.Game.Labels.Shown());
    EXPECT_TRUE(program.Tutorial.Lessons.Progress().endsWith("AdvanceResearchDemo1"));
}

TEST_F(ChaptersTest, TheCrossOfAPanelOverTheMenusButtonOpensTheMenu) {
    Play(2, "VessaProjectLevel");
    for (const char* step : {"VessaProjectLevel", "AdvanceResearchDemo1"}) {
        // In the first round Play has already stopped at this step, so GoOn returns at once.
        GoOn(2, step);
        loop.RunFor(8);
        Click("close");
        loop.RunFor(1);
        EXPECT_TRUE(program.Game.Screen.Menu()->Shown()) << step;
        // The cross belongs to the research panel, yet the panel has to stay, since the guide
        // still needs it.
        EXPECT_TRUE(program.Game.Research.InView()) << step;
        EXPECT_TRUE(program.Tutorial.Lessons.Progress().endsWith(step));
        // Closes the menu again, or the next round could not go on with the chapter.
        Press(Qt::Key_Escape);
        loop.RunFor(1);
    }
}

TEST_F(ChaptersTest, KeysReachOnlyTheGuideWhileSheSpeaks) {
    InputTypeHelper& input = program.Foundation.Input;
    const auto click = [&](const char* part) { return [=, this] { Click(part); }; };
    const auto press = [&](Qt::Key key) { return [=, this] { Press(key); }; };
    const auto hold = [&](const Gamepad& pad) {
        // The pad is copied, as these actions are stored and run long after the argument has gone.
        // It is held for a single frame and then let go, which makes one push and not a series.
        return [=, this, &input] {
            input.Pad() = pad;
            loop.RunFrame();
            input.Pad() = {};
            loop.RunFor(1);
        };
    };
    const auto button = [&](Gamepad::Button name) {
        Gamepad pad;
        pad.Press(name);
        return hold(pad);
    };
    Gamepad push;
    push.Stick = {1, 0};
    // Each row is one way to play: how to move the lead, how to open and close the menu, and how
    // to read on. The first four use keys, the fifth a gamepad and the last the mouse, which has
    // no lead to move.
    const std::array<std::function<void()>, 3> hands[] = {
        {press(Qt::Key_Tab), press(Qt::Key_Escape), press(Qt::Key_Return)},
        {press(Qt::Key_Backtab), press(Qt::Key_Escape), press(Qt::Key_Space)},
        {press(Qt::Key_Up), press(Qt::Key_Escape), press(Qt::Key_Return)},
        {press(Qt::Key_Right), press(Qt::Key_Escape), press(Qt::Key_Space)},
        {hold(push), button(Gamepad::Button::B), button(Gamepad::Button::A)},
        {[] {}, click("close"), click("ReadOn")},
    };
    const auto progress = [&] { return program.Tutorial.Lessons.Progress().toStdString(); };
    // The panel for research is open, with its cross and its tiles.
    Play(2, "VessaProjectLevel");
    for (const auto& [lead, openMenu, readOn] : hands) {
        const std::string step = progress();
        SCOPED_TRACE(step);
        input.ForceEnablePointer();
        loop.RunFor(8);
        for (int i = 0; i < 3; i++) lead();
        // The same action has to open the menu the first time and close it the second.
        for (const bool opens : {true, false}) {
            openMenu();
            loop.RunFor(1);
            EXPECT_EQ(program.Game.Screen.Menu()->Shown(), opens);
        }
        // Moving the lead about must not read on; only the last action of the row may change the
        // step.
        lead();
        EXPECT_EQ(progress(), step);
        const QQuickItem& frame = *Find("Guide")->childItems().front();
        // The guide's frame may be seen only while keys or the pad are leading, so it must be
        // hidden in the mouse's row.
        EXPECT_EQ(frame.isVisible(), input.IsLeading());
        readOn();
        loop.RunFor(1);
        EXPECT_NE(progress(), step);
        EXPECT_FALSE(program.Game.Screen.Menu()->Shown());
    }
}

TEST_F(ChaptersTest, TheLabelsOfTheScreenGoWithTheGuidesWords) {
    // The labels have to go in both cases: when the menu is closed and the chapter goes on to the
    // next words, and when the game is left through the menu. In the second case no chapter is
    // left for GoOn to play.
    for (const bool leaves : {false, true}) {
        PlayTo(4, "InfoLayer");
        EXPECT_TRUE(program.Game.Labels.Shown());
        Click("Menu");
        loop.RunFor(1);
        EXPECT_TRUE(program.Game.Screen.Menu()->Shown());
        leaves ? program.Game.Screen.Menu()->leave() : program.Game.Screen.Menu()->close();
        loop.RunFor(3);
        if (!leaves) GoOn(4, "FactionBoard1");
        EXPECT_FALSE(program.Game.Labels.Shown()) << leaves;
    }
}

TEST_F(ChaptersTest, ADoubleClickTakesOneStep) {
    for (const auto& [chapter, step, part, next] :
         {std::tuple(1, "FilterMines1", "Mine", "FilterMines2"), {4, "SpecialActions", "GuideYes", "Federations"}}) {
        PlayTo(chapter, step);
        // Taken once, before the clicks, because all of them must hit the same spot even if the
        // part moves or disappears.
        const QPoint place = Middle(part);
        // The clicks are about 0.1 seconds apart and count as one: from FilterMines1 the chapter
        // must stand at FilterMines2, not beyond. The click a second later has to count again.
        for (int i = 0; i < 2; i++) {
            QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
            loop.RunFor(0.1);
        }
        loop.RunFor(1);
        EXPECT_TRUE(program.Tutorial.Lessons.Progress().endsWith(next));
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
        loop.RunFor(1);
        EXPECT_FALSE(program.Tutorial.Lessons.Progress().endsWith(next));
    }
}

TEST_F(ChaptersTest, LargePanelsLieInFrontOfTheTimeLineAndStay) {
    PlayTo(4, "HistoryResearchDemo2");
    EXPECT_FALSE(ScreenParts::PlaceOf("Earlier"));
}

TEST_F(ChaptersTest, WhatTheGuideSpeaksOfIsScrolledIntoView) {
    scene.Window().resize(1366, 768);
    for (const auto& [chapter, step, part] :
         {std::tuple(2, "Level5Info1", "PowerOfLevel3"), {4, "FactionBoard2", "OwnBooster"}}) {
        PlayTo(chapter, step);
        const QQuickItem* shown = ScreenParts::Find(part);
        // The part has to exist and also lie in view; one that is merely further down the panel is
        // not enough.
        EXPECT_TRUE(shown && ScreenParts::IsInView(*shown)) << part;
    }
}

TEST_F(ChaptersTest, TheLogTellsOnlyWhatPeopleHaveSeen) {
    // Returns the number of lines in the log once the step is reached. The first call finds its
    // step already reached by Play and so gives the number to start from.
    const auto linesAt = [&](const char* step) {
        GoOn(3, step);
        loop.RunFor(1);
        return program.Game.History.Lines()->rowCount();
    };
    Play(3, "RoundBoosterDemo4");
    const int before = linesAt("RoundBoosterDemo4");
    // The log must not grow before the guide has shown what happened, though it has grown by
    // Vessaformer1.
    EXPECT_EQ(linesAt("VessaPhaseIntro"), before);
    EXPECT_GT(linesAt("Vessaformer1"), before);
}

TEST_F(ChaptersTest, WhatPeopleCantAnswerIsNotAsked) {
    PlayTo(0, "OxidePlanets");
    EXPECT_NE(program.Game.Bar.Title(), Translate("CallToAction/SelectRoundBooster"));
    EXPECT_FALSE(program.Game.Bar.Commit().Enabled);
    GoOn(0, "VessaPlanets");
    // Enter is pressed twice with time to read in between; the third press below must then leave
    // whatever step these have led to.
    for (int page = 0; page < 2; page++) {
        loop.RunFor(6);
        Press(Qt::Key_Return);
    }
    loop.RunFor(2);
    const QString step = program.Tutorial.Lessons.Progress();
    Press(Qt::Key_Return);
    loop.RunFor(2);
    EXPECT_NE(program.Tutorial.Lessons.Progress(), step) << "Enter reads on to the end";
    GoOn(0, "GainPowerDemo");
    // The demonstration makes the choice itself, so the learner must not be offered any.
    EXPECT_TRUE(program.Game.Bar.Choices().isEmpty());
}

TEST_F(ChaptersTest, WhoUsesKeysIsWhereTheGuidePoints) {
    Play(4, "ResearchLevel");
    for (const auto& [step, next] : {std::pair("ResearchLevel", "ActionsTab2"),
                                     {"InfoLayer", "FactionBoard2"},
                                     {"HistoryUpgradeDemo3", "HistoryPowerActionDemo1"}}) {
        GoOn(4, step);
        // Two presses of Enter, without any click, have to lead from the first step of the pair
        // exactly to the second.
        for (int press = 0; press < 2; press++) {
            loop.RunFor(8);
            SavePicture(QString("keys-%1-%2").arg(step).arg(press));
            Press(Qt::Key_Return);
        }
        loop.RunFor(1);
        EXPECT_TRUE(program.Tutorial.Lessons.Progress().endsWith(next))
            << program.Tutorial.Lessons.Progress().toStdString();
    }
}

TEST_F(ChaptersTest, ThePointerComesFromAFreeSide) {
    scene.Window().resize(1366, 768);
    PlayTo(0, "ExchangeDemo2");
    EXPECT_EQ(program.Tutorial.Lessons.Pointer.Angle(), 90) << "the amount stands at the left";
}

TEST_F(ChaptersTest, LeaveNoTraceWhenSomebodyGoesInTheMiddle) {
    // The picture returned here is not used, since a hint may lie over the game. The one to
    // compare with is taken after the hint has been closed.
    StartOrdinaryGame("game-with-hint");
    // Another test may have read it.
    if (program.Game.Dialog.Shown()) Click("Got it");
    const QImage before = Look("game-before-chapter");
    program.Game.Screen.ToMainMenuClicked();
    loop.RunFor(2);
    Play(4, "HistoryMineDemo2");
    // Surrendering in the middle of a chapter has to lead back to the tutorial tab, like finishing
    // it.
    program.Game.Screen.SurrenderClicked();
    loop.RunFor(3);
    EXPECT_EQ(program.Menu.Screen.Tab(), MenuTab::Tutorial);
    EXPECT_FALSE(program.Tutorial.Lessons.InTutorial());
    // Both games start from the same settings, so a larger difference means that the chapter has
    // left something behind. Fewer than 20 pixels are let pass.
    EXPECT_LT(PixelsThatDiffer(StartOrdinaryGame("game-after-chapter"), before), 20);
}

// The end of the range is not included, so chapters 0 to 5 are each played in four window sizes,
// which makes 24 runs.
INSTANTIATE_TEST_SUITE_P(All, ChaptersTest,
                         testing::Combine(testing::Range(0, 6), testing::Values(QSize(844, 390), QSize(673, 690),
                                                                                QSize(1366, 768), QSize(1920, 1080))));

}  // namespace
}  // namespace ulvar
