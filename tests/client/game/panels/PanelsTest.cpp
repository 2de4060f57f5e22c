/*
 * Drives a game room through clicks and direct calls on its panels and checks what is shown, in
 * view or drawn afterwards. Most tests open the saved game "round-4", bring up panels in a certain
 * order and then ask Shown or InView, because one panel can cover, hide or close another. Shown
 * and InView differ: a panel that waits behind a larger one comes back into view by itself. Where
 * a place or a click depends on movement, the loop runs before the check.
 */
#include "client/elements/Words.h"
#include "client/ports/tutorial/Tutorial.h"
#include "tests/client/support/PhoneTest.h"

#include <QTest>

namespace ulvar {
namespace {

// Goes down the tree depth first and stops at the first item whose "tweener" property holds this
// very pointer. An item without the property yields a null pointer, so the answer means something
// only for a panel that isn't null.
bool IsDrawn(const Tweener* panel, const QQuickItem& item) {
    return item.property("tweener").value<Tweener*>() == panel ||
           std::ranges::any_of(item.childItems(), [=](const QQuickItem* child) { return IsDrawn(panel, *child); });
}

TEST_F(GameRoomTest, EveryPanelIsDrawn) {
    for (const GamePanelManager::Panels& group : GamePanelManager::Groups()) {
        for (ports::GamePanel* member : group) {
            auto* panel = dynamic_cast<GamePanelBase*>(member);
            // The cast gives null for a member that is no GamePanelBase, and such a member has no
            // Panel() to look for.
            if (!panel || ClassName(*member) == "PaymentPanelManager") continue;
            EXPECT_TRUE(IsDrawn(panel->Panel(), *scene.Window().contentItem())) << ClassName(*member);
        }
    }
}

TEST_F(GameRoomTest, ASidePanelIsInItsPlaceAtOnceWhenTheWindowHasItsSize) {
    Open("round-4");
    speed.Length = 1;
    room.ChargePower.DoCharge(2, 3);
    loop.RunFor(1);
    scene.Window().resize(2400, 1080);
    QCoreApplication::processEvents();
    // Read right after the resize and again once the loop has run on; a panel still sliding to its
    // place would give two different points.
    const QPoint place = Middle("aside");
    loop.RunFor(1);
    EXPECT_EQ(place, Middle("aside"));
}

TEST_F(GameRoomTest, OnePressClosesTheHistoryAfterALargePanel) {
    Open("round-4");
    room.History.Show();
    room.Research.Show();
    EXPECT_FALSE(room.History.InView()) << "it lies behind";
    room.Research.Hide();
    EXPECT_TRUE(room.History.InView());
    // The tab toggles, so this press closes the history only if it counts as in view again after
    // Research has gone.
    room.Tabs.OnHistoryTabClicked();
    EXPECT_FALSE(room.History.Shown());
}

TEST_F(GameRoomTest, TheTimeLineStaysBehindAPanelThatAsks) {
    const Guid me = Open("round-4").PlayerGuidsSorted[0];
    room.Research.Show();
    room.History.Show();
    EXPECT_TRUE(room.History.InView()) << "people look at the research of an earlier round";
    for (const bool covers : {false, true}) {
        // Hidden first, so that Show below is a fresh request made while the question is open.
        room.History.Hide();
        // The question is put once on the research panel and once on the faction board; either one
        // must keep the history behind it.
        covers ? room.FactionBoard.DoSelectStandardTechTile(me) : room.Research.DoSelectTechTile(me);
        room.History.Show();
        EXPECT_FALSE(room.History.InView()) << covers;
        // Hiding the Full group frees the view, and the history appears without another Show.
        room.Panels.HideAll(ports::GamePanelManager::Group::Full);
        EXPECT_TRUE(room.History.InView()) << covers;
        room.Research.Show();
    }
}

/// A lesson that awaits nothing of what is pressed here.
TEST_F(GameRoomTest, ALessonHoldsBackOnlyWhatWouldLeadAstray) {
    // Refuses every step it is asked about, so what still works below works without the lesson's
    // leave. It is handed to nobody: constructing it is enough, and it has to exist before the
    // presses.
    struct Lesson : ports::TutorialManager {
        bool InTutorial() const override { return true; }
        bool Allows(Step, const StepSubject&) const override { return false; }
    } lesson;
    Open("round-4");
    room.PlanetDetail.ShowPlanetDetail(175);
    room.PlanetDetail.close();
    EXPECT_TRUE(room.PlanetDetail.Shown());
    room.Exchange.Show();
    room.Exchange.close();
    EXPECT_TRUE(room.Exchange.Shown());
    EXPECT_FALSE(room.Screen.Menu()->Shown());

    room.Federations.Show();
    // Looking things up stays possible in the lesson: the token is named in the bar, the zoom
    // toggles and the explanation opens. Only the close() at the end is refused.
    room.Federations.chooseToken(0);
    EXPECT_EQ(room.Bar.Title(), Words::FederationToken(0));
    room.Federations.toggleZoom();
    EXPECT_TRUE(room.Federations.IsZoomed());
    room.Federations.explain();
    EXPECT_TRUE(room.Dialog.Shown());
    room.Dialog.confirm();
    room.Federations.close();
    EXPECT_TRUE(room.Federations.Shown());
    EXPECT_TRUE(room.Screen.Menu()->Shown()) << "it lies over the menu's button";
}

TEST_F(GameRoomTest, AnExchangeLeavesTheFactionBoardOpen) {
    const Game& game = Open("round-4");
    room.FactionBoard.SetSelectedPlayerId(game.PlayerGuidsSorted[0]);
    room.FactionBoard.Show();
    // Called directly in place of a real exchange; a board opened just for looking must outlast
    // it.
    ports::GamePanelManager::Instance().AnyActionDone();
    EXPECT_TRUE(room.FactionBoard.Shown());
}

TEST_F(PhoneTest, HelpGoesWhenPeopleGoOn) {
    Open("round-4");
    // Hides the panel and then takes the bar's first choice. The check follows both, so it doesn't
    // tell which of them closed the help.
    const auto pressInBar = [this] {
        room.Federations.Hide();
        room.Bar.choose(0);
    };
    const std::pair<const char*, std::function<void()>> ways[] = {{"cross", [this] { room.Federations.close(); }},
                                                                  {"tab", [this] { room.Tabs.rounds(); }},
                                                                  {"notes", [this] { room.Tabs.OnNotesTabClicked(); }},
                                                                  {"player", [this] { Click("Strip0"); }},
                                                                  {"bar", pressInBar}};
    for (const auto& [name, goOn] : ways) {
        room.Federations.Show();
        room.Federations.explain();
        // Without an open dialog the check after goOn would pass and prove nothing, so the test
        // stops here.
        ASSERT_TRUE(room.Dialog.Shown());
        goOn();
        EXPECT_FALSE(room.Dialog.Shown()) << name;
    }
}

TEST_F(GameRoomTest, NoHexIsFramedAfterAPanelForThosePointing) {
    Open("round-4");
    room.Notes.Show();
    loop.RunFor(1);
    const QQuickItem& view = *Find("Board");
    // Presses on the window at a fixed point while the notes are open; once they are closed, no
    // hex may be left as the pointed one, which is what -1 says.
    QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, {700, 200});
    Click("closeNotes");
    loop.RunFor(1);
    EXPECT_EQ(view.property("pointed"), -1);
}

TEST_F(PhoneTest, WhatLiesBesideTheBoardTakesTurns) {
    Open("round-4");
    // Lists what is shown in a fixed order, so an expected string of one word also proves that the
    // other three are closed.
    const auto open = [this] {
        return std::string(room.Exchange.Shown() ? "exchange " : "") + (room.Notes.Shown() ? "notes " : "") +
               (room.History.Shown() ? "history " : "") + (room.Chat.Shown() ? "chat " : "");
    };
    services.Games.CurrentGame().IsLocal = false;
    room.History.Show();
    room.Exchange.Show();
    EXPECT_EQ(open(), "exchange ");
    room.Notes.Show();
    EXPECT_EQ(open(), "notes ");
    room.Screen.ToggleChatView();
    EXPECT_EQ(open(), "chat ");
    room.History.Show();
    EXPECT_EQ(open(), "history ");
    // A large panel shows the moment that people look at.
    room.Research.Show();
    EXPECT_EQ(open(), "history ");
    // The log and the time line would lie over it.
    room.History.Show();
    EXPECT_FALSE(room.Research.Shown());
    room.Research.Show();
    // The exchange takes the history's place but leaves the large panel open, whereas the history
    // shown after it closes that panel.
    room.Exchange.Show();
    EXPECT_EQ(open(), "exchange ");
    EXPECT_TRUE(room.Research.Shown());
    room.History.Show();
    EXPECT_FALSE(room.Research.Shown());
}

TEST_F(PhoneTest, TheLogCanBePutAwayWhileTheTimeLineStays) {
    Game& game = Open("round-4");
    // The copy of the present state gives the time line its stop 0, which is clicked below.
    game.SavePoints = {std::make_shared<Game>(game, false, false)};
    room.History.Show();
    loop.RunFor(0.5);
    Look("phone-log");
    Click("ToggleLog");
    loop.RunFor(0.5);
    Look("phone-log-away");
    Click("Stop0");
    EXPECT_EQ(room.History.Stop(), 0);
    room.Screen.OnUndoClicked();
    loop.RunFor(1);
    // Neither the jump to stop 0 nor the undo may bring the log back.
    EXPECT_TRUE(room.History.InView() && room.History.IsLogAway());
    Click("SharedActions");
    EXPECT_TRUE(room.SharedActions.Shown());
}

TEST_F(GameRoomTest, AtAnEarlierMomentNothingCanBeTaken) {
    Game& game = Open("round-4");
    const Guid me = game.PlayerGuidsSorted[0];
    // Set before the copy is made, so the earlier moment holds the token too and a refusal there
    // can't come from its absence.
    game.Players[me].FederationTileIds = {1};
    game.Players[me].FederationsGreen = {true};
    game.SavePoints = {std::make_shared<Game>(game, false, false)};
    const auto openOwnBoard = [&] { room.Players.strip(0)->open(); };
    const struct {
        const char* Answer;
        std::function<void()> Ask;
        std::function<void()> Open;
    } cases[] = {
        {"OwnTile0", [&] { room.FactionBoard.DoSelectStandardTechTile(me); }, openOwnBoard},
        {"OwnToken0", [&] { room.FactionBoard.DoSelectFederationToken(me); }, openOwnBoard},
        {"FederationToken0", [&] { room.Federations.DoSelectFederationToken(me); }, [&] { room.Federations.Show(); }},
    };
    for (const auto& [answer, ask, open] : cases) {
        // The second pass takes the same steps at the present moment and must succeed, which
        // proves that the click really reaches the tile or token.
        for (const bool isPast : {true, false}) {
            SCOPED_TRACE(answer);
            // The question is put first and its panels are hidden, so people open the panel by
            // hand while the question still waits.
            ask();
            room.Panels.HideAll();
            room.History.Show();
            if (isPast) room.History.goTo(0);
            open();
            loop.RunFor(1);
            Click(answer);
            const BarButton commit = room.Bar.Commit();
            // Another button in the bar or a disabled "Confirm" both count as not being able to
            // take it.
            EXPECT_EQ(commit.Name == "Confirm" && commit.Enabled, !isPast);
            room.Panels.HideAll();
            loop.RunFor(1);
        }
    }
}

}  // namespace
}  // namespace ulvar
