#include "client/commands/core/Lifecycle.h"
#include "client/core/Texts.h"
#include "client/foundation/input/Gate.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "tests/client/support/ChapterPlayer.h"
#include "tests/client/support/ScreenTest.h"

#include <QSignalSpy>

namespace ulvar {
namespace {

int PixelsThatDiffer(const QImage& one, const QImage& other) {
    int count = 0;
    for (int y = 0; y < one.height(); y++) {
        for (int x = 0; x < one.width(); x++) count += one.pixel(x, y) != other.pixel(x, y);
    }
    return count;
}

class ChaptersTest : public ScreenTest, public testing::WithParamInterface<std::tuple<int, QSize>> {
protected:
    ChaptersTest() {
        program.Menu.Intro.SkipAll();
        loop.RunFor(2);
    }

    /// Before this step, or until the last question, which leads on to the next chapter.
    void Play(int chapter, const QString& until = "EndOfChapter") {
        program.Tutorial.Learn.startChapter(chapter);
        loop.RunFor(5);
        ASSERT_TRUE(program.Tutorial.Lessons.InTutorial());
        GoOn(chapter, until);
    }

    void GoOn(int chapter, const QString& until = "EndOfChapter") {
        TutorialManager& tutorial = program.Tutorial.Lessons;
        const ChapterPlayer learner(tutorial);
        QString step;
        int steps = 0;
        for (double seconds = 0; tutorial.InTutorial() && !tutorial.Progress().endsWith(until); seconds += 0.5) {
            if (learner.NextPlace() && std::exchange(step, tutorial.Progress()) != tutorial.Progress()) {
                seconds = 0;
                // Its panel may still be coming in.
                loop.RunFor(0.6);
                SavePicture(QString("chapter%1-%2").arg(chapter + 1).arg(++steps, 2, 10, QChar('0')));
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

    /// What the guide means lies on the screen, its panel beside that, and its arrow over nothing else that can be
    /// pressed.
    void ExpectThatAllIsSeen() {
        const TutorialManager& tutorial = program.Tutorial.Lessons;
        SCOPED_TRACE(tutorial.Progress().toStdString());
        const QRectF canvas({}, scene.Canvas());
        const TutorialPointer& pointer = tutorial.Pointer;
        QList<QRectF> places = tutorial.Swelling.Places();
        if (pointer.IsShown()) places << pointer.Mark();
        for (const QRectF& place : places) EXPECT_TRUE(canvas.contains(place.center()));

        const QQuickItem& panel = *ScreenParts::Find("GuidePanel");
        places << *ScreenParts::PlaceOf("Strips");
        // Large panels lie in front of both.
        if (tutorial.Dialog.SpeaksOfLog() && program.Game.History.InView()) {
            places << *ScreenParts::PlaceOf("Log") << *ScreenParts::PlaceOf("Earlier");
        }
        for (const QRectF& place : places) {
            const QRectF covered = ScreenParts::PlaceOf(panel) & place;
            const bool isInIt = ScreenParts::PlaceOf(panel).contains(place);
            EXPECT_TRUE(isInIt || covered.isEmpty()) << covered.height() << " pixels of it";
        }

        const ActionBarManager& bar = program.Game.Bar;
        for (const BarButton& button : bar.Choices() + bar.Asides() + QList{bar.Commit()}) {
            EXPECT_TRUE(!button.Enabled || button.Name == pointer.Part()) << button.Name.toStdString();
        }
        const bool asksForEnd = bar.Title() == Translate("CallToAction/EndTurn");
        EXPECT_TRUE(!asksForEnd || pointer.Part() == "EndTurn") << "the guide asks for something else";
        for (const char* wait : {"CallToAction/WaitForOpponent", "CallToAction/Income"}) {
            EXPECT_NE(bar.Title(), Translate(wait)) << "the game waits for the learner";
        }

        const QQuickItem* arrow = scene.Find("pointer");
        if (!arrow) return;
        const QPointF middle = arrow->mapToScene({0, -pointer.Length() / 2});
        const QQuickItem* hit = Surfaces(scene.Window()).WhoGets(middle);
        const bool isTarget = pointer.Mark().contains(scene.CanvasItem().mapFromScene(middle));
        EXPECT_FALSE(hit && hit->inherits("QQuickAbstractButton") && !isTarget) << hit->objectName().toStdString();
    }

    /// Once everything has come to rest. Movements start only when the window has been drawn.
    QImage Look(const QString& picture) {
        QTest::mouseMove(&scene.Window(), {1, 1});
        SavePicture(picture);
        // What waits for an answer breathes for a while.
        loop.RunFor(12);
        return SavePicture(picture);
    }

    /// The screen of an ordinary game, some seconds after its start.
    QImage StartOrdinaryGame(const QString& picture) {
        ports::GameLifecycle::NewGame order{
            .Local = true, .GameType = GameType::Local, .GameId = {7, 7}, .TurnTimeInMinutes = 3600};
        for (std::uint64_t seat = 1; seat <= 2; seat++) {
            order.LocalPlayers.push_back({7, seat});
            order.PlayerIdNamePics.push_back({.Id = {7, seat}, .Name = "Ada"});
        }
        const auto settings = std::make_shared<UlvarAdditionalData>();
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
    scene.Window().resize(window);
    Play(chapter);
    // Whoever has had enough is asked nothing else.
    if (program.Tutorial.Lessons.Dialog.HasNo()) {
        loop.RunFor(1);
        Click("GuideNo");
    }
    loop.RunFor(4);
    EXPECT_FALSE(program.Foundation.YesNo.Active());
    EXPECT_FALSE(program.Tutorial.Lessons.InTutorial());
    EXPECT_EQ(program.Menu.Screen.Tab(), MenuTab::Tutorial);
}

TEST_F(ChaptersTest, AWrongPressLetsTheGuidePointAgain) {
    Play(2, "AdvanceResearchDemo1");
    loop.RunFor(2);
    const QSignalSpy pointed(&program.Tutorial.Lessons.Pointer, &TutorialPointer::pointed);
    const QSignalSpy insisted(&program.Tutorial.Lessons.Dialog, &GuideDialog::insisted);
    const auto timesAfter = [&](const char* press) {
        Click(press);
        loop.RunFor(1);
        return std::pair<int, int>(pointed.count(), insisted.count());
    };
    // The cross, a part of the board, a button, and what takes no clicks at all.
    EXPECT_EQ(timesAfter("close"), std::pair(1, 1));
    EXPECT_EQ(timesAfter("Tile3"), std::pair(2, 2));
    EXPECT_EQ(timesAfter("Mine"), std::pair(3, 3));
    EXPECT_EQ(timesAfter("Strip1"), std::pair(4, 4));
    SavePicture("chapter-wrong-press");
    EXPECT_TRUE(program.Tutorial.Lessons.Progress().endsWith("AdvanceResearchDemo1"));
    // The next step has a place of its own.
    EXPECT_EQ(timesAfter("Track1"), std::pair(5, 4));
    EXPECT_TRUE(program.Tutorial.Lessons.Progress().endsWith("AdvanceResearchDemo2"));
}

TEST_F(ChaptersTest, ADoubleClickTakesOneStep) {
    for (const auto& [chapter, step, part, next] :
         {std::tuple(1, "FilterMines1", "Mine", "FilterMines2"), {4, "SpecialActions", "GuideYes", "Federations"}}) {
        Play(chapter, step);
        loop.RunFor(2);
        const QPoint place = Middle(part);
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
    Play(4, "HistoryResearchDemo2");
    loop.RunFor(1);
    SavePicture("chapter-research-over-log");
    EXPECT_FALSE(ScreenParts::PlaceOf("Earlier"));
    EXPECT_FALSE(Find("close")->isEnabled());
}

TEST_F(ChaptersTest, WhatTheGuideSpeaksOfIsScrolledIntoView) {
    scene.Window().resize(1366, 768);
    Play(4, "FactionBoard2");
    loop.RunFor(3);
    SavePicture("chapter-own-tiles");
    EXPECT_EQ(program.Tutorial.Lessons.Swelling.Places().size(), 2) << "the booster and a tile";
}

TEST_F(ChaptersTest, WhoLooksAroundReadsWhatATrackGives) {
    Play(4, "Federations");
    loop.RunFor(2);
    Click("ResearchPart");
    loop.RunFor(1);
    Click("Step13");
    loop.RunFor(1);
    EXPECT_EQ(program.Game.Bar.Title(), "Navigation, level 3");
    Press(Qt::Key_Escape);
    loop.RunFor(1);
    EXPECT_FALSE(ScreenParts::PlaceOf("Step13"));
    EXPECT_FALSE(Gate::Dialog()) << "the menu comes only when nothing can be closed";
}

TEST_F(ChaptersTest, TheLogTellsOnlyWhatPeopleHaveSeen) {
    const auto linesAt = [&](const char* step) {
        GoOn(3, step);
        loop.RunFor(1);
        return program.Game.History.Lines()->rowCount();
    };
    Play(3, "RoundBoosterDemo4");
    const int before = linesAt("RoundBoosterDemo4");
    EXPECT_EQ(linesAt("VessaPhaseIntro"), before);
    EXPECT_GT(linesAt("Vessaformer1"), before);
}

TEST_F(ChaptersTest, WhatPeopleCantAnswerIsNotAsked) {
    Play(0, "OxidePlanets");
    loop.RunFor(1);
    SavePicture("chapter-only-reads");
    EXPECT_TRUE(program.Game.Bar.Title().startsWith("Oxide planet")) << "a booster is not asked for while people read";
    EXPECT_TRUE(program.Game.Bar.Commit().Text.isEmpty());
    GoOn(0, "VessaPlanets");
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
    EXPECT_TRUE(program.Game.Bar.Choices().isEmpty());
}

TEST_F(ChaptersTest, LeaveNoTraceWhenSomebodyGoesInTheMiddle) {
    StartOrdinaryGame("game-with-hint");
    // Another test may have read it.
    if (program.Game.Dialog.Shown()) Click("Got it");
    const QImage before = Look("game-before-chapter");
    program.Game.Screen.ToMainMenuClicked();
    loop.RunFor(2);
    Play(4, "HistoryMineDemo2");
    program.Game.Screen.SurrenderClicked();
    loop.RunFor(1);
    ASSERT_TRUE(program.Foundation.YesNo.Active());
    program.Foundation.YesNo.answer(true);
    loop.RunFor(3);
    EXPECT_EQ(program.Menu.Screen.Tab(), MenuTab::Tutorial);
    EXPECT_FALSE(program.Tutorial.Lessons.InTutorial());
    EXPECT_LT(PixelsThatDiffer(StartOrdinaryGame("game-after-chapter"), before), 20);
}

/// The last is a whole screen but for the window's title bar.
INSTANTIATE_TEST_SUITE_P(All, ChaptersTest,
                         testing::Combine(testing::Range(0, 6),
                                          testing::Values(QSize(1024, 720), QSize(1366, 768), QSize(1920, 1043))));

}  // namespace
}  // namespace ulvar
