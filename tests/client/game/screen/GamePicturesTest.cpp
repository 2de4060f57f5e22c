/*
 * Plays through whole screens of a game, on the desktop and on the phone, and saves pictures of
 * them on the way. Most steps are real clicks on named items or on hexes of the board, whose
 * places are worked out from the view. Checks beside the pictures make sure that the intended
 * state was reached, and which panel lies in front.
 */
#include "client/board/BoardView.h"
#include "client/ports/foundation/Widgets.h"
#include "client/stage/Surfaces.h"
#include "tests/client/support/OnlineRoomTest.h"
#include "tests/client/support/PlayedGame.h"
#include "tests/support/FirstTurn.h"

#include <QTest>

namespace ulvar {
namespace {

/// The screens of an online game as people see them. Those of single panels stand with the panels' tests.
class GamePicturesTest : public OnlineRoomTest {
protected:
    using OnlineRoomTest::OnlineRoomTest;

    // Goes from the board's own coordinates to those of the scene, rounded to whole pixels for
    // mouse events. A board has to be on screen, since the view is used without a check.
    QPoint PlaceOf(int hex) {
        const auto* view = qobject_cast<BoardView*>(Find("Board"));
        return view->mapToScene(view->placeOf(hex)).toPoint();
    }
    void ClickHex(int hex) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, PlaceOf(hex));
        loop.RunFor(0.3);
    }
    static constexpr int VessaPlanet = 85;
};

TEST_F(GamePicturesTest, AMineIsPlanned) {
    Game& game = OpenOnline("round-4");
    Click("Mine");
    // The pointer passes another hex before it reaches the planet. Events are processed after each
    // move, so that both are handled one by one.
    for (const int hex : {66, VessaPlanet}) {
        QTest::mouseMove(&scene.Window(), PlaceOf(hex));
        QCoreApplication::processEvents();
    }
    loop.RunFor(0.6);
    Look("game-desktop");
    EXPECT_TRUE(Find("Mine, Vessa planet"));
    Click("Mine");

    // With the turn at another seat, the mine can only be planned, not built at once.
    GoOnTo(game, game.PlayerGuidsSorted[3]);
    room.Bar.SetCallToAction("Okon is playing", true);
    loop.RunFor(0.2);
    Click("Plan");
    loop.RunFor(1);
    ClickHex(VessaPlanet);
    Click("HexAction0");
    Click("Confirm");
    loop.RunFor(2);
    Look("game-planning");
    EXPECT_TRUE(Find("Done"));
}

TEST_F(GameRoomTest, OldStyleBuildingsAreOldInEveryPanel) {
    Open("round-4");
    Click("Strip0");
    loop.RunFor(0.5);
    const QQuickItem& places = *Find("Buildings3");
    // Rounded outwards to whole pixels, so no edge is lost. Both pictures are cut to this same
    // part, and a change elsewhere on the screen does not count.
    const QRect seen = places.mapRectToScene(places.boundingRect()).toAlignedRect();
    const QImage before = Picture().copy(seen);
    room.Screen.SetRetroLook(true);
    EXPECT_NE(SavePicture("faction-board-old-buildings").copy(seen), before);
}

TEST_F(GameRoomTest, UpToThreePlayersMaySwapTheSides) {
    const auto isLeftOfBoard = [&](const char* part) {
        // Compares the left edges, both in scene coordinates, because the parts may have different
        // parents.
        return Find(part)->mapToScene({}).x() < Find("Board")->mapToScene({}).x();
    };
    Open(std::make_shared<Game>(FirstTurn({Faction::Revorov, Faction::Zivav}).game));
    EXPECT_TRUE(isLeftOfBoard("Strips"));
    Click("SwapSides");
    loop.RunFor(0.5);
    Click("Exchange");
    Look("game-swapped");
    EXPECT_FALSE(isLeftOfBoard("Strips"));
    EXPECT_TRUE(isLeftOfBoard("ResearchPart"));

    // The swap made in the game for two must not carry over to this one with four players.
    Open("round-4");
    loop.RunFor(0.5);
    EXPECT_TRUE(isLeftOfBoard("Strips"));
}

TEST_F(GamePicturesTest, AFactionIsChosen) {
    OpenOnline("factions");
    Click("Home0");
    Click("Faction1");
    loop.RunFor(1);
    Look("game-factions");
    EXPECT_TRUE(Find("Play Derarid"));
}

TEST_F(GamePicturesTest, ThePastIsShown) {
    Open(PlayedUpTo(5, 7));
    // Hidden first, as it could otherwise lie over what is clicked next.
    room.Dialog.Hide();  // The first time there is help.
    Click("History");
    loop.RunFor(0.5);
    Look("game-history-now");
    Click("Stop2");
    loop.RunFor(0.5);
    Look("game-history");
    EXPECT_TRUE(Find("As the round began"));
}

class PhonePicturesTest : public GamePicturesTest {
protected:
    PhonePicturesTest() : GamePicturesTest(true) {}

    struct : ports::DesktopViewManager {
        bool DesktopViewEnabled() const override { return false; }
    } arrangement;
};

TEST_F(PhonePicturesTest, AMineIsBuilt) {
    OpenOnline("round-4");
    Click("Mine");
    ClickHex(VessaPlanet);
    Click("HexAction0");
    Look("game-mobile");
    EXPECT_TRUE(Find("Confirm"));
}

TEST_F(PhonePicturesTest, AFactionIsChosen) {
    OpenOnline("factions");
    Click("Home0");
    Click("Faction1");
    loop.RunFor(1);
    Look("game-factions-mobile");
    Click("Buildings");
    loop.RunFor(1);
    Look("game-faction-board-mobile");
}

TEST_F(PhonePicturesTest, ThePastIsShown) {
    Open(PlayedUpTo(5, 7));
    room.Dialog.Hide();  // The first time there is help.
    Click("OpenLog");
    loop.RunFor(0.5);
    Look("game-history-now-mobile");
    Click("Stop2");
    loop.RunFor(0.5);
    Look("game-history-mobile");
}

TEST_F(PhonePicturesTest, WhatIsOpenedLastLiesInFront) {
    Open(PlayedUpTo(5, 7));
    room.Dialog.Hide();  // The first time there is help.
    room.Exchange.Show();
    // Asks whether a press in the middle of the stop would reach it. Merely finding the item is
    // not enough, as it can exist behind another panel.
    const auto canGoBack = [&] {
        const QQuickItem& stop = *Find("Stop2");
        return Surfaces(scene.Window()).Gets(stop, MiddleOf(stop));
    };
    Click("Face1");
    loop.RunFor(0.5);
    EXPECT_FALSE(room.Exchange.Shown());
    Click("OpenLog");
    loop.RunFor(0.5);
    Look("game-log-over-board-mobile");
    EXPECT_TRUE(canGoBack());
    constexpr int FootOfCross = 56;
    // Scene coordinates grow downwards, so the button must begin at 56 or below to leave the
    // question above it free.
    EXPECT_GE(Find("back")->mapToScene({}).y(), FootOfCross) << "the question that waits";
    room.SharedActions.Show();
    loop.RunFor(0.5);
    EXPECT_FALSE(room.History.InView());
    // The log was opened but lost its view to the shared actions, so toggling has to bring it to
    // the front again instead of closing it.
    room.History.Toggle();
    EXPECT_TRUE(canGoBack());
}

}  // namespace
}  // namespace ulvar
