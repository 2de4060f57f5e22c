/*
 * Drives a whole game screen with made-up keys, clicks, touches and controller buttons, and checks
 * where the focus goes and what the game makes of it. Each step sends an input, lets the loop run
 * for some time, and then reads the name of the item with the focus, the panels that are shown,
 * the length of the game's history or the state of the commit button. Pauses are part of the
 * tests, because presses that come too soon after a change are held back. The tests for phones
 * share no fixture with the others, so they open the saved game themselves.
 */
#include "client/board/BoardView.h"
#include "client/foundation/dialogs/NotificationsManager.h"
#include "client/foundation/dialogs/YesNoActionPanelManager.h"
#include "client/foundation/input/Gate.h"
#include "client/ports/online/Calls.h"
#include "client/stage/Surfaces.h"
#include "tests/client/support/InputMethod.h"
#include "tests/client/support/PhoneTest.h"
#include "tests/client/support/PlatformStandIn.h"

#include <QTest>
#include <ranges>

namespace ulvar {
namespace {

/// The first player's turn in the fourth round, without a pointer.
class SteeringInGameTest : public GameRoomTest {
protected:
    // Puts the saved game on the screen before each test body runs. Tests that need another state,
    // such as "factions" or "end", call Open again.
    SteeringInGameTest() { Open("round-4"); }

    /// Presses the key, and says what has the focus then.
    std::string After(Qt::Key key, double seconds = 0.5) {
        // The focus is read only after the given time has run, since a key may open or close a
        // panel that moves the focus later. Pass a longer time where a panel has to come or go,
        // and 0 to see what the key itself did.
        Press(key);
        loop.RunFor(seconds);
        const QQuickItem* selected = focus.GetCurrentSelected();
        // With no focus the answer is a word that is no item's name here, so a comparison fails
        // with a readable message instead of following a null pointer.
        return selected ? selected->objectName().toStdString() : "nothing";
    }

    /// Without looking.
    void PressOnAndOn(int times, double pause) {
        // Sends Return at a fixed pace whatever has the focus by then. This is how the tests tell
        // a hasty player from one who waits: the shorter the pause, the more of the presses should
        // be ignored.
        for (int i = 0; i < times; i++) {
            QTest::keyClick(&scene.Window(), Qt::Key_Return);
            loop.RunFor(pause);
        }
    }

    /// Nothing is left to do but to end the turn.
    void Pass() {
        const auto isFree = [](const RoundBooster& booster) { return booster.Owner.IsEmpty(); };
        // The result of the search is used at once, so the open game must have at least one
        // booster without an owner. The id then becomes the name of the button, for example
        // "Booster3" for id 3.
        const int booster = std::ranges::find_if(Current().RoundBoosters, isFree)->Id;
        // The order matters, as each click brings up the button for the next: first the wish to
        // pass, then the booster to take, then the consent. The second of waiting after each one
        // lets the new button appear and accept clicks.
        for (const QString& button : {QString("Pass"), "Booster" + QString::number(booster), QString("Confirm")}) {
            Click(button);
            loop.RunFor(1);
        }
    }
};

TEST_F(SteeringInGameTest, AMineIsBuiltByKeys) {
    // The history grows when something is really played, so its length before and after tells a
    // move from a mere choice on the screen.
    const std::size_t before = Current().GameHistory.size();
    EXPECT_EQ(After(Qt::Key_Tab), "Mine");
    // Only the first four letters count, because the number after them depends on which planet
    // gets the focus first.
    EXPECT_EQ(After(Qt::Key_Return).substr(0, 4), "hex ");
    After(Qt::Key_Return);
    SavePicture("keys-hex");
    // There are two ways to reach this planet; the one that is taken gives its place to the mint button.
    After(Qt::Key_Tab);
    EXPECT_EQ(After(Qt::Key_Return), "Confirm");
    SavePicture("keys-mint");
    After(Qt::Key_Return);
    EXPECT_GT(Current().GameHistory.size(), before);
}

TEST_F(SteeringInGameTest, ReturnClicksTheCommitButtonUnlessAnotherHasTheFrame) {
    // The first round gives the frame to an item by Tab, the second leaves it with nobody. The
    // panel of shared actions is open in both.
    for (const bool leads : {true, false}) {
        Pass();
        room.SharedActions.Show();
        loop.RunFor(1);
        if (leads) After(Qt::Key_Tab);
        // With the frame elsewhere, even three presses must leave the turn open. Without it, a
        // single press goes to the commit button and ends the turn, so Active is true in the first
        // round and false in the second.
        for (int i = 0; i < (leads ? 3 : 1); i++) After(Qt::Key_Return, 1);
        EXPECT_EQ(room.Commit.Active(), leads);
        // The turn is still open after the first round. Z takes it back, so that Pass can play it
        // once more.
        if (leads) After(Qt::Key_Z, 2);
        Click("Board");
        room.Panels.HideAll();
    }
}

TEST_F(SteeringInGameTest, HexesHaveTheFocusAlsoOnASlowDevice) {
    After(Qt::Key_Tab);
    // The board is laid out again only in the next frame.
    loop.NextFrame(&room.Bar, [this] { QTest::keyClick(&scene.Window(), Qt::Key_Return); });
    // Makes one frame last 0.2 seconds, with the press from above falling into it. The hexes must
    // be ready to take the focus although the key comes before the new layout has been on the
    // screen for any time.
    loop.RunFrame(0.2);
    loop.RunFor(0.5);
    EXPECT_EQ(focus.GetCurrentSelected()->objectName().left(4), "hex ");
}

TEST_F(SteeringInGameTest, EnterOnTheChosenPlanetBuilds) {
    const std::size_t before = Current().GameHistory.size();
    // Tab reaches the button for mines, the first Return asks for a planet, and the second chooses
    // the planet that has the focus. No Tab follows here, unlike in the test that goes on to the
    // mint button.
    for (const Qt::Key key : {Qt::Key_Tab, Qt::Key_Return, Qt::Key_Return}) After(key);
    // There are two ways to reach this planet.
    After(Qt::Key_Return);
    ASSERT_EQ(After(Qt::Key_Return), "Confirm");
    After(Qt::Key_Return);
    EXPECT_GT(Current().GameHistory.size(), before);
}

TEST_F(SteeringInGameTest, EnterOnAHomePlanetOnlyShowsIt) {
    Open("factions");
    loop.RunFor(1);
    After(Qt::Key_Tab);
    // Two factions share a home planet, so halving the faction's number gives the number of the
    // planet: 6 and 7 both lead to "Home3".
    const int home = room.FactionChoice.SelectedFaction() / 2;
    focus.GoTo(Find("Home" + QString::number(home)));
    // A second press would confirm a choice elsewhere on the board. Here neither press may do more
    // than show the planet, which is why both the open choice and the missing faction are checked.
    for (int i = 0; i < 2; i++) After(Qt::Key_Return, 1);
    EXPECT_TRUE(room.FactionChoice.Shown());
    EXPECT_EQ(Current().Players[SeatId(0)].Faction, Faction::None);
}

TEST_F(SteeringInGameTest, EnterFinishesWhatWasChosenByMouse) {
    constexpr int planet = 48;
    Click("Mine");
    loop.RunFor(1);
    // Find returns a plain item, and the cast holds only because the item named "Board" is a
    // BoardView. The view is needed for placeOf, which tells where a hex lies within it.
    const auto& view = static_cast<const BoardView&>(*Find("Board"));
    // The place is relative to the board, while the click needs a point in the window, so it is
    // mapped to the scene first.
    QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, view.mapToScene(view.placeOf(planet)).toPoint());
    loop.RunFor(1);
    // There are two ways to reach this planet.
    After(Qt::Key_Return, 1);
    ASSERT_EQ(After(Qt::Key_Return, 1), "Confirm");
    After(Qt::Key_Return, 1);
    // The owner of this very hex is checked, not just the history, since the keys must finish the
    // planet that the mouse chose and not one that the focus happened to reach.
    EXPECT_EQ(Current().Map.Hexes[planet].PrimaryOwner, SeatId(0));
}

TEST_F(SteeringInGameTest, EnterOnTheChosenBoosterTakesIt) {
    Click("Pass");
    loop.RunFor(1);
    // The first closes the hint.
    After(Qt::Key_Return, 1);
    After(Qt::Key_Return, 1);
    // After the hint is closed, one press only chooses the booster. The turn is complete, and can
    // be ended, only when the next press takes it.
    EXPECT_FALSE(room.Commit.Active());
    After(Qt::Key_Return, 1);
    EXPECT_TRUE(room.Commit.Active());
}

TEST_F(SteeringInGameTest, WhatIsClickedBesideAHintIsTakenByEnter) {
    Click("Pass");
    loop.RunFor(1);
    // Without an open hint the click below would prove nothing, so the test stops here if none has
    // come.
    ASSERT_TRUE(room.Dialog.Shown());
    const auto isFree = [](const RoundBooster& booster) { return booster.Owner.IsEmpty(); };
    // Searching from the back finds a free booster other than the one that Pass would take,
    // provided that more than one is free.
    const int last = std::ranges::find_if(Current().RoundBoosters | std::views::reverse, isFree)->Id;
    Click("Booster" + QString::number(last));
    // The first closes the hint.
    After(Qt::Key_Return, 1);
    // The click has already chosen the booster, so a single press after the hint takes it, where
    // keys alone need two.
    After(Qt::Key_Return, 1);
    EXPECT_TRUE(room.Commit.Active());
}

TEST_F(SteeringInGameTest, AfterAPanelEnterEndsTheTurn) {
    // Once, somebody clicked there.
    Find("Labels")->forceActiveFocus(Qt::MouseFocusReason);
    room.Research.Show();
    loop.RunFor(1);
    Click("Track0");
    loop.RunFor(0.5);
    // The first press takes the step on the chosen track, which makes the commit button active.
    // The second ends the turn, although the button for the labels had the focus before the panel
    // was opened.
    for (const bool isActive : {true, false}) {
        After(Qt::Key_Return, 2);
        EXPECT_EQ(room.Commit.Active(), isActive);
    }
}

/// The end of a turn can't be taken back.
TEST_F(SteeringInGameTest, WhoWasAboutToTakeSomethingNeverComesBackToTheEndOfTheTurn) {
    // The history can only go to a state that was saved, so a copy of the present game becomes the
    // single save point. Index 0 further down means this copy.
    Current().SavePoints = {std::make_shared<Game>(Current(), false, false)};
    After(Qt::Key_Tab);
    // The ranking takes the place of the research.
    for (const Qt::Key key : {Qt::Key_W, Qt::Key_Down, Qt::Key_Down, Qt::Key_Return, Qt::Key_O, Qt::Key_O})
        After(key, 1);
    // The ranking was opened and closed in between, and still the research goes on at the track
    // that two presses of Down had reached and Return had chosen.
    EXPECT_EQ(After(Qt::Key_W, 1), "Track2");
    After(Qt::Key_Escape, 1);
    Pass();
    // Puts the focus where it must not end up again. Everything below leads away from this button
    // and back, and a stray Return on it would end the turn for good.
    focus.GoTo(Find("EndTurn"));
    After(Qt::Key_T, 1);
    const std::string chosen = After(Qt::Key_Down);
    for (const Qt::Key key : {Qt::Key_Return, Qt::Key_U}) After(key, 1);
    // This closes the exchanges.
    room.History.goTo(0);
    loop.RunFor(1);
    // The exchanges were closed from outside while the history was open, so the way back to them
    // is gone. The focus goes to the button that opens them and not to the end of the turn, which
    // had it before.
    EXPECT_EQ(After(Qt::Key_U, 1), "Exchange");
    // One press opens the exchanges again, at the same line as before. This shows that the choice
    // was kept although its panel was closed.
    EXPECT_EQ(After(Qt::Key_Return, 1), chosen);
    EXPECT_EQ(After(Qt::Key_Escape, 1), "Exchange");
    EXPECT_TRUE(room.Commit.Active());
}

TEST_F(SteeringInGameTest, WhoHasUndoneATurnEndsTheNext) {
    // Plays a whole turn by taking a step on the first track, and returns what a Tab then reaches.
    // It is called twice, before and after the undo, and has to give the same answer.
    const auto research = [&] {
        room.Research.Show();
        loop.RunFor(1);
        Click("Track0");
        loop.RunFor(0.5);
        After(Qt::Key_Return, 2);
        return After(Qt::Key_Tab);
    };
    ASSERT_EQ(research(), "EndTurn");
    // The focus leaves the bar before the undo. The second answer can then not come from a focus
    // that simply stayed on the button.
    ASSERT_EQ(After(Qt::Key_Up).substr(0, 4), "hex ");
    After(Qt::Key_Z, 2);
    EXPECT_FALSE(room.Commit.Active());
    EXPECT_EQ(research(), "EndTurn");
}

TEST_F(SteeringInGameTest, CtrlAndZUndoATurn) {
    Pass();
    // Ctrl with Shift comes first and must change nothing, because the second round asserts that
    // the turn is still open. Only Ctrl alone, in the second round, takes it back.
    for (const Qt::KeyboardModifiers held :
         {Qt::ControlModifier | Qt::ShiftModifier, Qt::KeyboardModifiers(Qt::ControlModifier)}) {
        ASSERT_TRUE(room.Commit.Active());
        QTest::keyClick(&scene.Window(), Qt::Key_Z, held);
        loop.RunFor(2);
    }
    EXPECT_FALSE(room.Commit.Active());
}

TEST_F(SteeringInGameTest, WhoHasUndoneAnExchangeBeginsAnew) {
    ASSERT_EQ(After(Qt::Key_Tab), "Mine");
    // Steps off the first button, so that "Mine" at the end shows a new beginning and not a focus
    // that never moved.
    After(Qt::Key_Right);
    // Opens the exchanges, chooses one, makes it and closes the panel again. The undo that follows
    // takes back this exchange.
    for (const Qt::Key key : {Qt::Key_T, Qt::Key_Return, Qt::Key_Return, Qt::Key_Escape}) After(key, 1);
    EXPECT_EQ(After(Qt::Key_Z, 2), "Mine");
}

TEST_F(SteeringInGameTest, WhoPressesAgainAndAgainPlaysNothing) {
    const std::size_t before = Current().GameHistory.size();
    After(Qt::Key_Tab);
    // Twenty presses at 0.2 seconds are four seconds of hammering. With the half second that After
    // waits, five presses of the same key would build a mine, so it is the pace alone that keeps
    // the game unchanged.
    PressOnAndOn(20, 0.2);
    EXPECT_EQ(Current().GameHistory.size(), before);
}

TEST_F(SteeringInGameTest, WhoPressesBuildTwiceEndsNoTurn) {
    for (const Qt::Key key : {Qt::Key_Tab, Qt::Key_Return, Qt::Key_Return, Qt::Key_Tab}) After(key, 1);
    ASSERT_EQ(After(Qt::Key_Return, 1), "Confirm");
    // The first of these four presses builds the mine. The others follow within a second, when the
    // button for the end of the turn has just appeared, and must not reach it.
    PressOnAndOn(4, 0.25);
    loop.RunFor(2);
    // An active button says two things: the mine was built, as otherwise there would be no turn to
    // end, and none of the quick presses ended it.
    EXPECT_TRUE(ports::CommitButton::Instance().Active());
}

TEST_F(SteeringInGameTest, ASecondClickOnAWayBackAnswersNothing) {
    // The question for a tile lies below the choice in the bar, so that the place of "Back"
    // belongs to a tile as soon as the choice is gone.
    room.Research.DoSelectTechTile(Current().PlayerGuidsSorted[0]);
    room.Bar.Select(this,
                    {.Title = "Mines", .Choices = {{.Text = "Back", .Act = [&] { room.Bar.ClearSelection(this); }}}});
    loop.RunFor(1);
    // The point is kept from the time when the button still exists. Looking it up for the second
    // click would fail, since the first click removes the button.
    const QPoint place = Middle("Back");
    for (int i = 0; i < 2; i++) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
        loop.RunFor(0.6);
    }
    // Makes sure that a tile really lies under the point now. Otherwise the next check would pass
    // because the second click had hit nothing.
    EXPECT_EQ(Surfaces(scene.Window()).WhoGets(place)->objectName(), "FreeTile0");
    EXPECT_EQ(room.Research.WhatIsAsked(), ResearchBoardPanelManager::Tile);
    loop.RunFor(0.5);
    // The protection ends again: after another half second the same place takes clicks without
    // delay.
    EXPECT_EQ(Gate::Instance().SecondsToWait(place), 0);
}

TEST_F(SteeringInGameTest, PressesWhileOthersMoveLeadNowhere) {
    After(Qt::Key_Tab);
    room.Bar.ClearActions();
    // The flag is true while the player has to wait for others, and false in the calls of these
    // tests that ask the player for something.
    room.Bar.SetCallToAction("Ben is playing", true);
    loop.RunFor(1);
    After(Qt::Key_Return, 1);
    const QQuickItem* selected = focus.GetCurrentSelected();
    // Either nothing has the focus or its frame is not drawn. Both are fine, since in neither case
    // does the screen promise that Return would do something.
    EXPECT_FALSE(selected && selected->property("visualFocus").toBool());
}

TEST_F(SteeringInGameTest, EnterOnTheChosenExchangeMakesIt) {
    const std::size_t before = Current().GameHistory.size();
    room.Exchange.Show();
    loop.RunFor(1);
    std::string last;
    for (int i = 0; i < 3; i++) last = After(Qt::Key_Return, 1);
    const std::size_t after = Current().GameHistory.size();
    EXPECT_GT(after, before);
    EXPECT_EQ(last.substr(0, 4), "Exch") << "people may want more of it";
    // After an exchange its line keeps the focus but is no longer chosen, so buying the same again
    // takes two presses. This one only chooses it, and the history must stay as long as it was.
    EXPECT_EQ(After(Qt::Key_Return, 1), last);
    EXPECT_EQ(Current().GameHistory.size(), after) << "the next press only chooses it";
}

TEST_F(SteeringInGameTest, EnterOnTheChosenWayPays) {
    Player& me = Current().Players[Current().PlayerGuidsSorted[0]];
    // With nothing in Power3 and 8 in Power2 the action cannot be paid for straight away, so the
    // player is asked for a way to pay, and "Way0" exists.
    me.Resources[Resource::Power3] = 0;
    me.Resources[Resource::Power2] = 8;
    room.SharedActions.Show();
    loop.RunFor(1);
    room.SharedActions.choose("Act4pw7c");
    loop.RunFor(1);
    focus.GoTo(Find("Way0"));
    // The first press only chooses the way, and the second pays. The player is held by reference,
    // so the check reads the running game and not a copy from before.
    for (const bool isPaid : {false, true}) {
        After(Qt::Key_Return, 1);
        EXPECT_EQ(me.TakenMainAction, isPaid);
    }
}

TEST_F(SteeringInGameTest, TheFrameStaysOnTheExchangeThatWasMade) {
    After(Qt::Key_Tab);
    After(Qt::Key_T, 2);
    for (int i = 0; i < 3; i++) {
        // Each round steps one line further down, so three different exchanges are tried. The
        // length of the history is read anew each time, because every one of them has to add to
        // it.
        const std::string chosen = After(Qt::Key_Down);
        const std::size_t before = Current().GameHistory.size();
        After(Qt::Key_Return);
        EXPECT_EQ(After(Qt::Key_Return, 2), chosen);
        EXPECT_GT(Current().GameHistory.size(), before);
    }
}

TEST_F(SteeringInGameTest, EnterOnACounterAtItsEndTakesNothingBack) {
    Click("Exchange");
    loop.RunFor(1);
    Click("Exch1pw1c");
    loop.RunFor(1);
    focus.GoTo(Find("plus"));
    // The button must keep the focus even when the counter can go no higher. If the focus moved on
    // to a neighbour then, the next of the twenty presses could lower the number again.
    for (int i = 0; i < 20; i++) EXPECT_EQ(After(Qt::Key_Return), "plus");
}

TEST_F(SteeringInGameTest, TheRoundsBeginAtTheCurrentOneOrTheOneThatWasPressed) {
    After(Qt::Key_Tab);
    // Zero means that no round was pressed, and then the panel begins at round 4, the current one.
    for (const int pressed : {0, 2, 6}) {
        room.Rounds.Show();
        // Rounds are chosen by an index from 0, while the names count from 1. A press on round 6
        // is chooseRound(5), and "Round6" must get the focus.
        if (pressed) room.Rounds.chooseRound(pressed - 1);
        loop.RunFor(1);
        EXPECT_EQ(focus.GetCurrentSelected()->objectName(), "Round" + QString::number(pressed ? pressed : 4));
        room.Rounds.Hide();
        loop.RunFor(1);
    }
}

TEST_F(SteeringInGameTest, APanelBeginsWithWhatItOffers) {
    After(Qt::Key_Tab);
    EXPECT_EQ(After(Qt::Key_T, 1).substr(0, 4), "Exch");
    After(Qt::Key_Escape, 1);
    // The two names are compared as strings at the end of the loop, since comparing two char
    // pointers would only compare addresses.
    for (const char* button : {"PowerQic", "Special"}) {
        focus.GoTo(Find(button));
        After(Qt::Key_Return, 1);
        // The player's own actions have the seat in their names.
        EXPECT_EQ(focus.GetCurrentSelected()->objectName().endsWith('0'), button == std::string("Special"));
        After(Qt::Key_Escape, 1);
    }
}

TEST_F(SteeringInGameTest, APanelBeginsWithWhatWasChosenBesideTheBoard) {
    After(Qt::Key_Tab);
    for (const char* chosen : {"SharedAct4pw7c", "SharedAct2qVP_types"}) {
        focus.GoTo(Find(chosen));
        // A small button beside the board has the name of its action with a word before it. From
        // "SharedAct4pw7c" the press must lead to "Act4pw7c" on the panel, which gives the whole
        // name again when put together.
        EXPECT_EQ("Shared" + After(Qt::Key_Return, 1), chosen);
        After(Qt::Key_Escape, 1);
        After(Qt::Key_Escape, 1);
    }
}

TEST_F(SteeringInGameTest, AZoomedMapFollowsTheFocus) {
    After(Qt::Key_Tab);
    room.Federations.Show();
    room.Federations.toggleZoom();
    loop.RunFor(2);
    auto* map = static_cast<BoardView*>(Find("FederationMap"));
    std::string before;
    // Walks down until the focus leaves the hexes or stays where it is, which happens at the lower
    // edge. The name before is empty at first, so the first hex is always looked at.
    for (std::string hex = After(Qt::Key_Down, 1); hex.substr(0, 3) == "hex" && hex != before;
         hex = After(Qt::Key_Down, 1)) {
        before = hex;
        // The number starts after four letters, so "hex 48" gives 48. The whole room of that hex
        // has to lie within the map, not just its middle, or the player would see a frame that is
        // cut off.
        EXPECT_TRUE(QRectF({}, map->size()).contains(map->roomOf(std::stoi(hex.substr(4))))) << hex;
    }
    SavePicture("keys-zoomed-federation");
}

TEST_F(SteeringInGameTest, EnterFinishesWhatWasBegunOnAPanelBeforeTheTurn) {
    Pass();
    // Taken after the pass, which has itself added to the history. Only the exchange can make the
    // difference then.
    const std::size_t before = Current().GameHistory.size();
    Click("Exchange");
    loop.RunFor(1);
    Click("Exch1pw1c");
    loop.RunFor(0.5);
    After(Qt::Key_Return, 1);
    EXPECT_GT(Current().GameHistory.size(), before);
    EXPECT_TRUE(room.Commit.Active());
}

TEST_F(SteeringInGameTest, AControllerEndsNoTurnBesideTheExchanges) {
    InputTypeHelper& input = InputTypeHelper::Instance();
    input.EnableControllerInput();
    Pass();
    // The same button opens the exchanges in the first round and closes them in the second. X on
    // the controller must leave the turn alone beside the open panel, and end it once the panel is
    // gone.
    for (const bool isOpen : {true, false}) {
        Click("Exchange");
        loop.RunFor(1);
        EXPECT_EQ(room.Exchange.Shown(), isOpen);
        input.Pad().Press(Gamepad::Button::X);
        loop.RunFor(1);
        EXPECT_EQ(room.Commit.Active(), isOpen);
    }
}

TEST_F(SteeringInGameTest, NobodyStaysOnWhatWasSwitchedOff) {
    Pass();
    ASSERT_EQ(After(Qt::Key_Tab), "EndTurn");
    // The undo switches off the button that has the focus. The focus must not wait there but begin
    // again at the first button of the bar.
    EXPECT_EQ(After(Qt::Key_Z, 2), "Mine");
    while (After(Qt::Key_Right, 0.1) != "EndTurn") ASSERT_FALSE(HasFailure());
    // A button that is switched off can still be reached by arrows. A press on it keeps the focus
    // there and does nothing else to it.
    EXPECT_EQ(After(Qt::Key_Return), "EndTurn") << "it says why it is off";
}

TEST_F(SteeringInGameTest, EnterOnTheCurrentRoundOnlyReadsIt) {
    After(Qt::Key_Tab);
    room.SharedActions.open("Act4pw7c");
    loop.RunFor(1);
    room.Rounds.Show();
    // A default Guid as owner finds a booster that nobody has. Now both an action and a booster
    // are chosen beside the round, so a press that went to either of them would show in the
    // history.
    room.Rounds.chooseBooster(std::ranges::find(Current().RoundBoosters, Guid(), &RoundBooster::Owner)->Id);
    loop.RunFor(1);
    focus.GoTo(Find("Round4"));
    const std::size_t before = Current().GameHistory.size();
    After(Qt::Key_Return, 1);
    EXPECT_EQ(Current().GameHistory.size(), before);
}

TEST_F(SteeringInGameTest, WhoHasDoneEverythingEndsTheTurn) {
    Pass();
    EXPECT_EQ(After(Qt::Key_Tab), "EndTurn") << "not Exchange, which comes first in the bar";
}

TEST_F(SteeringInGameTest, TheSpaceBarEndsNoTurnAfterAClickOnWhatCameBefore) {
    Pass();
    After(Qt::Key_Z, 2);
    // This time no hint opens, which would take the focus away.
    Pass();
    // The last click was on "Confirm", which has made way for other buttons since. Space must not
    // be passed on to the one that ends the turn.
    After(Qt::Key_Space, 1);
    EXPECT_TRUE(room.Commit.Active());
}

TEST_F(SteeringInGameTest, ArrowsLeadToEveryHex) {
    After(Qt::Key_Tab);
    After(Qt::Key_Return);
    // Each case gives the hexes that can be chosen, picked for an awkward arrangement, and how far
    // the board is zoomed in.
    const struct {
        const char* About;
        std::vector<int> Hexes;
        int Zoom;
    } cases[]{{"two lie far from the others, between upwards and to the right", {201, 205, 206, 218, 272}, 0},
              {"one lies above another, which has a nearer one aside", {80, 154, 182, 221, 224, 294}, 0},
              {"some lie beyond the edges of the screen", {88, 111, 115, 200, 208, 238}, 4}};
    for (const auto& [about, hexes, zoom] : cases) {
        Bitboard open;
        for (const int hex : hexes) open.turnOn(hex);
        board.SetHighlights({.Open = open});
        board.Camera().Zoom(zoom, {});
        loop.RunFor(1);
        // For each hex, the names of everything that one arrow leads to. As a set it holds a goal
        // once, even if two arrows lead there.
        std::map<std::string, std::set<std::string>> ways;
        for (const int hex : hexes) {
            const QString name = "hex " + QString::number(hex);
            for (const Qt::Key arrow : {Qt::Key_Up, Qt::Key_Right, Qt::Key_Down, Qt::Key_Left}) {
                focus.GoTo(Find(name));
                // On a zoomed board the view may have to follow to a hex beyond the edge, which
                // takes longer. Without zoom a moment is enough, and it keeps the many steps
                // short.
                loop.RunFor(zoom ? 0.5 : 0.02);
                ways[name.toStdString()].insert(After(arrow, 0.02));
            }
        }
        // From every hex the walk must reach all the others. It is not enough that this works from
        // one, since an arrow that leads somewhere may have no counterpart that leads back.
        for (const auto& [start, next] : ways) {
            std::vector<std::string> reached{start};
            // The list grows while the loop runs through it, which is why it goes by index: adding
            // names may move the elements and would break an iterator. If 205 led to 206 and 206
            // to 201, the list would become 205, 206, 201, and end there when nothing new is
            // found.
            for (std::size_t i = 0; i < reached.size(); i++) {
                std::ranges::copy_if(ways[reached[i]], std::back_inserter(reached), [&](const std::string& name) {
                    // Drops goals that are no hexes of this case, such as buttons in the bar, and
                    // names that are listed already. Because of the first condition, looking up a
                    // listed name adds no entry to the map that is being walked through.
                    return ways.contains(name) && !std::ranges::count(reached, name);
                });
            }
            EXPECT_EQ(reached.size(), hexes.size()) << about << ", from " << start;
        }
        focus.GoTo(Find("hex " + QString::number(hexes.front())));
        // Arrows must not be caught among the hexes either: from the first one, eight steps down
        // are enough to arrive in the bar.
        for (int i = 0; i < 8; i++) After(Qt::Key_Down, 0.1);
        EXPECT_TRUE(Find("ActionBar")->isAncestorOf(focus.GetCurrentSelected())) << about;
    }
}

TEST_F(SteeringInGameTest, HexesThatNeedAnExchangeHaveTheFocusWhenThereAreNoOthers) {
    After(Qt::Key_Tab);
    Bitboard hexes;
    hexes.turnOn(205);
    // Nothing is marked as open, so the hex that needs an exchange is the only candidate. It
    // should get the focus as soon as the bar asks for a choice.
    board.SetHighlights({.AfterExchange = hexes});
    loop.RunFor(1);
    room.Bar.SetCallToAction("Upgrade: choose a building", false);
    loop.RunFor(0.2);
    EXPECT_EQ(focus.GetCurrentSelected()->objectName(), "hex 205");
    EXPECT_GT(Gate::Instance().SecondsToWait(), 0) << "a press may be meant for what had the frame before";
}

/// By their places, if the layout has no such letter or digit.
TEST_F(SteeringInGameTest, KeysOpenPanelsOnEveryLayout) {
    const struct {
        const char* About;
        // An int instead of Qt::Key, as letters without a name in that enumeration arrive as their
        // Unicode number. That is how the two Russian letters are written below.
        int Key;
        // The place on the keyboard, whatever is printed there: 24 is where an English keyboard
        // has its Q, and 38 is where a French one has it.
        quint32 ScanCode;
        // The panel that should be open after the key, or null if the key must open none.
        const ports::GamePanel* Opened;
        Qt::KeyboardModifiers Held = Qt::NoModifier;
    } cases[] = {
        {"English Q", Qt::Key_Q, 24, &room.Rounds},
        {"French Q", Qt::Key_Q, 38, &room.Rounds},
        {"French A, in the place of Q", Qt::Key_A, 24, nullptr},
        {"Russian, in the place of Q", 0x419, 24, &room.Rounds},
        {"Russian, in the place of W", 0x426, 25, &room.Research},
        {"French, in the place of 1", Qt::Key_Ampersand, 10, &room.FactionBoard},
        {"French, in the place of 2", Qt::Key_Eacute, 11, &room.FactionBoard},
        {"Dvorak, in the place of W", Qt::Key_Comma, 25, nullptr},
        {"French 1", Qt::Key_1, 10, &room.FactionBoard, Qt::ShiftModifier},
        {"English !", Qt::Key_Exclam, 10, nullptr, Qt::ShiftModifier},
        {"Shift and Q", Qt::Key_Q, 24, nullptr, Qt::ShiftModifier},
        {"Ctrl and Q", Qt::Key_Q, 24, nullptr, Qt::ControlModifier},
    };
    After(Qt::Key_Tab);
    for (const auto& [about, key, scanCode, opened, held] : cases) {
        // The event is built by hand because QTest::keyClick takes no scan code, and without one a
        // place on the keyboard could not be tested.
        QKeyEvent press(QEvent::KeyPress, key, held, scanCode, 0, 0);
        QCoreApplication::sendEvent(&scene.Window(), &press);
        loop.RunFor(1);
        // Kept in a variable, since the search returns an iterator into the list and compares it
        // with the list's end afterwards.
        const auto large = GamePanelManager::LargePanels();
        const auto front = std::ranges::find_if(large, &ports::GamePanel::Shown);
        EXPECT_EQ(front == large.end() ? nullptr : *front, opened) << about;
        room.Panels.HideAll();
        loop.RunFor(1);
    }
}

TEST_F(SteeringInGameTest, WhateverClosesThePlaceIsTheSame) {
    After(Qt::Key_Tab);
    // One step away from the first button, so that coming back to this place differs from
    // beginning anew.
    const std::string start = After(Qt::Key_Right);
    // Each key opens something that the Escape afterwards closes. Escape itself is in the list
    // because it opens the menu when nothing else is left to close.
    for (const Qt::Key key : {Qt::Key_Q, Qt::Key_W, Qt::Key_E, Qt::Key_R, Qt::Key_T, Qt::Key_U, Qt::Key_I, Qt::Key_O,
                              Qt::Key_1, Qt::Key_2, Qt::Key_Escape}) {
        SCOPED_TRACE(QKeySequence(key).toString().toStdString());
        After(key, 1);
        EXPECT_EQ(After(Qt::Key_Escape, 1), start);
        EXPECT_TRUE(focus.GetCurrentSelected()->property("visualFocus").toBool());
    }
}

/// A question lies on its panel, and in the bar while that is closed.
TEST_F(SteeringInGameTest, WhoLooksAtSomethingElseGoesOnAtTheSameAnswer) {
    const Guid me = Current().PlayerGuidsSorted[0];
    const auto isFree = [](const RoundBooster& booster) { return booster.Owner.IsEmpty(); };
    // The first and the last free booster serve as the earlier choice and the answer, so the case
    // only means something while two or more are free.
    const int first = std::ranges::find_if(Current().RoundBoosters, isFree)->Id;
    const int last = std::ranges::find_if(Current().RoundBoosters | std::views::reverse, isFree)->Id;
    // Leaves a planet chosen: the first press asks where the mine should go, and the second
    // chooses the hex that has the focus.
    const auto choosePlanet = [&] {
        room.Panels.DoAnyAction(me);
        loop.RunFor(1);
        focus.GoTo(Find("Mine"));
        for (int i = 0; i < 2; i++) After(Qt::Key_Return, 1);
    };
    // The resources are set each time, as the cases run one after another in the same game, and
    // only an action that cannot be paid at once offers ways to pay.
    const auto chooseWay = [&] {
        room.Panels.DoAnyAction(me);
        Current().Players[me].Resources[Resource::Power3] = 0;
        Current().Players[me].Resources[Resource::Power2] = 8;
        room.SharedActions.open("Act4pw7c");
        loop.RunFor(1);
        focus.GoTo(Find("Way0"));
        After(Qt::Key_Return);
    };
    // Lets the player read about an action while another question, the one about power, is
    // waiting. No answer to that question is touched.
    const auto readAction = [&] {
        room.ChargePower.DoCharge(2, 3);
        room.SharedActions.Show();
        loop.RunFor(1);
        focus.GoTo(Find("Act4pw7c"));
        After(Qt::Key_Return, 1);
    };
    const auto orderGains = [&] {
        ActionList gains;
        for (const Resource resource : {Resource::PowerAmount, Resource::PowerAmount, Resource::PowerToken}) {
            const auto gain = std::make_shared<GainResourceAction>();
            gain->ResourcesAndAmounts = {{resource, 1}};
            // Every gain is an object of its own, even where two have the same content, because
            // the order is a matter of three separate entries.
            gains.push_back(gain);
        }
        room.PowerOrder.DoSelectPowerOrder(me, gains);
        room.PowerOrder.putLast(0);
    };
    // One row for each kind of question: how to ask it, the answer on which the player stops, and
    // how to get to its panel if it has one.
    const struct {
        std::function<void()> Ask;
        std::string Answer;
        /// The key that opens the question's panel. Enter does it on the tab of a panel that was put aside.
        std::optional<Qt::Key> Panel;
        /// Another answer, which the player chooses first on the panel.
        std::string Before;
    } cases[] = {
        {[&] { room.ChargePower.DoCharge(2, 3); }, "Decline", Qt::Key_Return},
        {[&] {
             room.Dialog.DoYesOrNo(me, "Pass?", "");
             // Puts the question into the bar, where the answer is found first. Only later does
             // the test open its panel again.
             room.Dialog.PutAside(true);
         },
         "DialogNo", Qt::Key_Return},
        {[&] {
             room.Dialog.ShowMessage({.Title = "Cover tiles?", .CounterText = "Tiles", .CounterMax = 3});
             room.Dialog.PutAside(true);
         },
         "Counter0minus", Qt::Key_Return},
        {[&] { room.TerranResources.DoTerranResourceExchange(me, 4); }, "Counter1plus", Qt::Key_Return},
        {[&] {
             room.FactionBids.DoFactionBid(me, {Faction::Derarid, Faction::Vavirud});
         },
         "Counter1plus", Qt::Key_Return},
        {orderGains, "Gain2", Qt::Key_Return},
        {[&] { room.Research.DoSelectTechTile(me); }, "FreeTile2", Qt::Key_W, "FreeTile0"},
        {[&] { room.Research.DoSelectResearchArea(me, false); }, "Track2", Qt::Key_W},
        {[&] { room.Federations.DoSelectFederationToken(me); }, "FederationToken3", Qt::Key_E, "FederationToken0"},
        {[&] { room.Rounds.DoSelectRoundBooster(me); }, "Booster" + std::to_string(last), Qt::Key_Q,
         "Booster" + std::to_string(first)},
        {[&] { room.FactionBoard.DoSelectStandardTechTile(me); }, "OwnTile1", Qt::Key_1, "OwnTile0"},
        {readAction, "Act4pw7c", {}},
        {choosePlanet, "hex 48", {}},
        {choosePlanet, "HexAction2", {}},
        {choosePlanet, "Cancel", {}},
        {chooseWay, "Way0", {}},
        {chooseWay, "Cancel", {}},
    };
    for (const auto& [ask, answer, panel, before] : cases) {
        SCOPED_TRACE(answer);
        // Clears away what the case before has left on the screen, since no case answers its
        // question.
        room.Screen.InitGameScreen();
        ask();
        loop.RunFor(1);
        // The earlier answer has to be chosen on the panel. If the item is not inside one yet, the
        // key of this question opens the panel first.
        if (!before.empty() && !Modal::Around(Find(QString::fromStdString(before)))) After(*panel, 1);
        if (!before.empty()) {
            focus.GoTo(Find(QString::fromStdString(before)));
            After(Qt::Key_Return, 1);
        }
        focus.GoTo(Find(QString::fromStdString(answer)));
        // Each of these keys is pressed twice, once to open the history, the notes or whatever it
        // belongs to, and once to close it. Afterwards the focus must be on the same answer.
        for (const Qt::Key look : {Qt::Key_U, Qt::Key_I, Qt::Key_O}) {
            // The ranking drops what is chosen on the board or on another panel.
            if (look == Qt::Key_O && !panel) continue;
            // So far this answer only has the frame, while the earlier one is still the chosen
            // one. The ranking takes the panel's place, and what remains afterwards is the choice,
            // so it has to be made first.
            if (look == Qt::Key_O && !before.empty()) After(Qt::Key_Return, 1);
            After(look, 1);
            EXPECT_EQ(After(look, 1), answer) << QKeySequence(look).toString().toStdString();
        }
        if (!panel) continue;
        // By now the question's panel is closed, and the item with the focus is its counterpart in
        // the bar. Both have the same name, so only the missing panel around it tells them apart.
        EXPECT_FALSE(Modal::Around(focus.GetCurrentSelected()));
        // Enter on the answer itself would give the answer. It opens the panel only from the tab,
        // so the focus goes there first.
        if (panel == Qt::Key_Return) focus.GoTo(Find("back"));
        EXPECT_EQ(After(*panel, 1), answer);
        // Completes the check of the name: this time the answer must be the one on the panel.
        EXPECT_TRUE(Modal::Around(focus.GetCurrentSelected()));
    }
}

TEST_F(SteeringInGameTest, WhoReadsAboutATrackBesideTheBoardEndsNoTurn) {
    Pass();
    room.Research.Show();
    room.Research.chooseBesideBoard(2);
    loop.RunFor(1);
    // A track that was only opened for reading has the press now. It must not fall through to the
    // button that ends the turn, which is active after the pass.
    After(Qt::Key_Return);
    EXPECT_TRUE(room.Commit.Active());
}

TEST_F(SteeringInGameTest, EnterGoesOnAtTheTrackThatWasPressedBesideTheBoard) {
    // A reference into the running game, so it shows the new level after the presses. The number
    // from before is copied for the comparison.
    const int& level = Current().Players[Current().PlayerGuidsSorted[0]].ResearchLevels[ResearchArea::Intelligence];
    const int before = level;
    room.Research.Show();
    room.Research.chooseBesideBoard(+ResearchArea::Intelligence);
    loop.RunFor(1);
    // Three presses, a second apart, all count as meant. Still the level may rise by one only, and
    // not once for each press.
    PressOnAndOn(3, 1);
    EXPECT_EQ(level, before + 1);
}

TEST_F(SteeringInGameTest, EnterLeadsFromWhatCannotBeTakenToTheAnswers) {
    room.Research.DoSelectTechTile(Current().PlayerGuidsSorted[0]);
    room.Research.Show();
    loop.RunFor(1);
    // This tile cannot be taken at present. The click only shows it, and the next press has to
    // lead on to a tile that can.
    Click("AdvancedTile0");
    loop.RunFor(1);
    EXPECT_EQ(After(Qt::Key_Return), "Tile1");
}

TEST_F(SteeringInGameTest, EnterLeadsFromAClickedActionToTheWaysToPay) {
    const Guid me = Current().PlayerGuidsSorted[0];
    Current().Players[me].Resources[Resource::Power3] = 0;
    Current().Players[me].Resources[Resource::Power2] = 8;
    // The choice of ways only comes when the player is asked for an action, and the resources
    // above make sure that there is more to decide than yes or no.
    room.Panels.DoAnyAction(me);
    room.SharedActions.Show();
    loop.RunFor(1);
    Click("Act4pw7c");
    loop.RunFor(1);
    EXPECT_EQ(After(Qt::Key_Return), "Way0");
}

TEST_F(SteeringInGameTest, WhoLooksIntoThePastGoesOnWithWhatWasBegun) {
    Current().SavePoints = {std::make_shared<Game>(Current(), false, false)};
    room.Panels.DoAnyAction(Current().PlayerGuidsSorted[0]);
    loop.RunFor(1);
    focus.GoTo(Find("Mine"));
    std::string begun;
    // Keeps the name that the fourth press leads to. By then a planet has been chosen, and the
    // mine waits for the last consent.
    for (int i = 0; i < 4; i++) begun = After(Qt::Key_Return, 1);
    After(Qt::Key_U, 1);
    // The history shows an old state now, in which nothing can be chosen. The arrow moves the
    // focus away from the mine that was begun, so coming back to it is the work of the last key.
    room.History.goTo(0);
    loop.RunFor(1);
    EXPECT_EQ(After(Qt::Key_Up, 1), "hex 9") << "can't be chosen now";
    EXPECT_EQ(After(Qt::Key_U, 1), begun);
}

TEST_F(SteeringInGameTest, EnterTakesTheNumberThatTheBarProposes) {
    int taken = 0;
    room.Dialog.ShowMessage(
        {.Title = "Tech tiles", .Confirm = [&] { taken = room.Dialog.CounterValue(); }, .CounterMax = 3});
    loop.RunFor(1);
    Click("aside");
    loop.RunFor(1);
    // One press leads into the question, which lies in the bar now, and the next confirms it. The
    // number starts as 0 here and is set only by the confirmation, so 3 is the proposal of the
    // bar, equal to the maximum.
    PressOnAndOn(2, 1);
    EXPECT_EQ(taken, 3);
}

TEST_F(SteeringInGameTest, EnterSendsNoBidsBeforeTheyAreMade) {
    room.FactionBids.DoFactionBid(Current().PlayerGuidsSorted[0], {Faction::Derarid, Faction::Vavirud});
    loop.RunFor(1);
    Click("aside");
    loop.RunFor(1);
    // The same two presses that take a proposed number above must not send bids, as a bid that
    // nobody has entered is no proposal. The focus waits at the first counter instead.
    PressOnAndOn(2, 1);
    ASSERT_TRUE(room.FactionBids.Shown());
    EXPECT_EQ(focus.GetCurrentSelected()->objectName(), "Counter0plus");
}

TEST_F(SteeringInGameTest, WhoClosesAPanelIsBackOnWhatHasOpenedIt) {
    After(Qt::Key_Tab);
    for (const char* button : {"Exchange", "PowerQic"}) {
        focus.GoTo(Find(button));
        After(Qt::Key_Return, 1);
        // Without this the last check would also pass if the button had opened nothing and the
        // focus had never left it.
        EXPECT_NE(focus.GetCurrentSelected()->objectName(), button);
        EXPECT_EQ(After(Qt::Key_Escape, 1), button);
    }
}

TEST_F(SteeringInGameTest, EscapeClosesWhatLiesInFront) {
    for (ports::GamePanel* panel : std::initializer_list<ports::GamePanel*>{&room.Research, &room.Federations}) {
        // The details of the planet come first, so the panel opened after them lies in front. One
        // Escape closes one of them, from front to back.
        room.PlanetDetail.ShowPlanetDetail(48);
        panel->Show();
        loop.RunFor(1);
        After(Qt::Key_Escape, 1);
        EXPECT_FALSE(panel->Shown());
        EXPECT_TRUE(room.PlanetDetail.Shown());
        After(Qt::Key_Escape, 1);
        EXPECT_FALSE(room.PlanetDetail.Shown());
    }
}

TEST_F(SteeringInGameTest, WhatIsCoveredIsPassedOver) {
    room.Research.Show();
    loop.RunFor(0.5);
    std::set<std::string> reached;
    // Goes round more than once if need be, which does no harm, as the set holds each name a
    // single time.
    for (int i = 0; i < 100; i++) reached.insert(After(Qt::Key_Tab));
    // One name from the panel and one from the bar show that Tab has visited both. Only then do
    // the missing names below mean anything.
    EXPECT_TRUE(reached.contains("close") && reached.contains("Pass"));
    for (const char* covered : {"Menu", "History", "Labels"}) EXPECT_FALSE(reached.contains(covered)) << covered;
}

TEST_F(SteeringInGameTest, TabGoesFromTrackToTrack) {
    const auto isInTracks = [&] { return Find("ResearchPart")->isAncestorOf(focus.GetCurrentSelected()); };
    while (!isInTracks()) After(Qt::Key_Tab, 0.1);
    int reached = 0;
    // Counts the places inside the part: each Tab that starts there adds one, including the last,
    // which leaves it. With six tracks of three places and three free tiles this makes 21.
    for (; isInTracks(); reached++) After(Qt::Key_Tab, 0.1);
    EXPECT_EQ(reached, 6 * 3 + 3) << "a level and two tiles for each track, and the free tiles";
}

TEST_F(SteeringInGameTest, ArrowsGoFromTrackToTrack) {
    After(Qt::Key_Tab);
    // The levels differ widely from track to track, so neighbouring places do not lie in line.
    // Arrows have to go by the track and not by the nearest item on the screen. Each list has six
    // numbers, one for each track.
    for (const std::vector<int>& levels : {std::vector{0, 4, 1, 3, 0, 2}, {2, 0, 0, 1, 4, 0}}) {
        std::ranges::copy(levels, Current().Players[Current().PlayerGuidsSorted[0]].ResearchLevels.begin());
        room.Research.Show();
        loop.RunFor(1);
        focus.GoTo(Find("Track0"));
        for (int track = 0; track < 6; track++) {
            EXPECT_EQ(focus.GetCurrentSelected()->property("track"), track);
            // Down leads from track 0 to track 5 in five steps. The last round goes up instead,
            // which is why track 4 has the focus after the loop.
            After(track < 5 ? Qt::Key_Down : Qt::Key_Up);
        }
        EXPECT_EQ(focus.GetCurrentSelected()->property("track"), 4);
        room.Research.Hide();
        loop.RunFor(1);
    }
}

TEST_F(SteeringInGameTest, EnterPressesWhatIsLitUnlessAnotherHasTheFrame) {
    Pass();
    focus.GoTo(Find("Labels"));
    // The labels are opened twice by the same key. After Escape their button still has the frame,
    // so Return opens them once more, and after the click it has lost it.
    for (const bool isClicked : {false, true}) {
        After(Qt::Key_Return);
        ASSERT_TRUE(room.Labels.Shown());
        isClicked ? Click("EndTurn") : Press(Qt::Key_Escape);
        loop.RunFor(0.5);
        EXPECT_FALSE(room.Labels.Shown());
        EXPECT_EQ(Find("Labels")->property("visualFocus").toBool(), !isClicked);
    }
    // The click on the end of the turn only closed the labels. The turn is still open until the
    // next press, which goes to the lit button because nothing else has the frame.
    EXPECT_TRUE(room.Commit.Active());
    After(Qt::Key_Return);
    EXPECT_FALSE(room.Commit.Active());
}

TEST_F(SteeringInGameTest, WhoHasWrittenSomethingGoesOnWithWhatIsLit) {
    Pass();
    // Once, somebody clicked there.
    Find("Labels")->forceActiveFocus(Qt::MouseFocusReason);
    room.Notes.Show();
    loop.RunFor(1);
    Click("notes");
    for (const Qt::Key key : {Qt::Key_H, Qt::Key_M, Qt::Key_Escape}) After(key);
    EXPECT_FALSE(room.Notes.Shown());
    EXPECT_TRUE(room.Commit.Active());
    After(Qt::Key_Return);
    EXPECT_FALSE(room.Commit.Active());
}

/// A turn that is over could be ended or taken back.
TEST_F(SteeringInGameTest, WhoWritesNotesDoesNothingElse) {
    Pass();
    // Where the board's origin appears in the view. It changes as soon as an arrow moves the
    // camera, so it serves as a trace of keys that went astray.
    const QPointF before = board.Camera().Projection().ToView({0, 0});
    // Types words and then four keys that mean something elsewhere: arrows move the board or the
    // focus, and Return and Space press buttons.
    const auto write = [this] {
        for (const char letter : std::string("my plan")) {
            QTest::keyClick(&scene.Window(), letter);
            loop.RunFor(0.1);
        }
        for (const Qt::Key key : {Qt::Key_Down, Qt::Key_Return, Qt::Key_Right, Qt::Key_Space}) After(key);
    };
    // Return becomes a line break and Space a blank, while the arrows leave no trace: "my plan", a
    // new line and a blank. In the second round the same is added behind it, since the notes were
    // kept when they were closed.
    for (const char* kept : {"my plan\n ", "my plan\n my plan\n "}) {
        After(Qt::Key_Escape);
        focus.GoTo(Find("Notes"));
        After(Qt::Key_Return, 1);
        write();
        EXPECT_EQ(room.Notes.Text().toStdString(), kept);
        After(Qt::Key_Escape, 1);
    }
    room.Notes.Show();
    loop.RunFor(1);
    // The notes stay open from here on, but the click leads away from them. What is typed now, and
    // the blank on the button below, must still not end the turn or move the board.
    Click("Board");
    write();
    focus.GoTo(Find("EndTurn"));
    QTest::keyClick(&scene.Window(), ' ');
    loop.RunFor(1);
    EXPECT_TRUE(room.Notes.Shown());
    EXPECT_TRUE(room.Commit.Active());
    EXPECT_EQ(board.Camera().Projection().ToView({0, 0}), before);
}

TEST_F(SteeringInGameTest, QuestionsLeadNobodyBackIntoOpenNotes) {
    room.Notes.Show();
    After(Qt::Key_Tab);
    // Fills in the text without keys, so the focus is not drawn into the notes by typing.
    room.Notes.write("my plan");
    focus.GoTo(Find("Mine"));
    EXPECT_EQ(After(Qt::Key_Return, 1).substr(0, 4), "hex ");
}

TEST_F(SteeringInGameTest, EscapeClosesWhatIsReadBeforeTheChoiceBehindIt) {
    for (const Qt::Key key : {Qt::Key_Tab, Qt::Key_Return, Qt::Key_Return}) After(key, 1);
    ASSERT_TRUE(room.Bar.Drawn().IsSelecting);
    // The second entry names the item that should have the focus, and null leaves the focus where
    // opening the panel has put it. The history is tried both ways.
    const std::pair<ports::GamePanel*, const char*> read[] = {
        {&room.Notes, nullptr}, {&room.History, nullptr}, {&room.History, "LogLines"}};
    for (const auto& [panel, item] : read) {
        panel->Show();
        loop.RunFor(1);
        if (item) focus.GoTo(Find(item));
        After(Qt::Key_Escape, 1);
        EXPECT_FALSE(panel->Shown());
        // The choice of a planet was begun before the panel opened. One Escape may close only the
        // panel, and the player goes on choosing.
        EXPECT_TRUE(room.Bar.Drawn().IsSelecting);
    }
}

TEST_F(SteeringInGameTest, ArrowsGoAlongTheBar) {
    const std::string first = After(Qt::Key_Tab);
    const std::string second = After(Qt::Key_Right);
    EXPECT_NE(second, first);
    // Both buttons must stand in the same row. Right may not lead to a button above or below, even
    // if that one is nearer.
    EXPECT_EQ(Find(QString::fromStdString(second))->y(), Find(QString::fromStdString(first))->y());
    EXPECT_EQ(After(Qt::Key_Left), first);
}

TEST_F(SteeringInGameTest, TabLeadsFromTheHexesToTheBar) {
    const std::string first = After(Qt::Key_Tab);
    // Above the first button lies the one for the labels.
    After(Qt::Key_Right);
    ASSERT_EQ(After(Qt::Key_Up).substr(0, 4), "hex ");
    // The bar was left from its second button, yet Tab enters it at the first and does not
    // remember the place.
    EXPECT_EQ(After(Qt::Key_Tab), first);
}

TEST_F(SteeringInGameTest, AChoiceThatWasGivenUpBeginsAnew) {
    After(Qt::Key_Tab);
    for (int i = 0; i < 2; i++) {
        EXPECT_EQ(After(Qt::Key_Return).substr(0, 4), "hex ");
        EXPECT_EQ(After(Qt::Key_Tab).substr(0, 4), "Mine");
        After(Qt::Key_Right);
        After(Qt::Key_Escape, 1);
        // Both rounds start from the same button. The second shows that neither the hex nor the
        // place reached by Right is left over from the choice given up in the first.
        focus.GoTo(Find("Mine"));
    }
}

TEST_F(SteeringInGameTest, AFederationBeginsWithABuilding) {
    After(Qt::Key_Tab);
    // The name splits at the blank, so "hex 48" becomes "hex" and "48". The number then leads to
    // the hex on the map, which has to belong to the player's own seat.
    const QStringList hex = QString::fromStdString(After(Qt::Key_E)).split(' ');
    ASSERT_EQ(hex.front(), "hex");
    EXPECT_EQ(Current().Map.Hexes[hex.back().toInt()].PrimaryOwner, SeatId(0));
}

TEST_F(SteeringInGameTest, TheFrameBelongsToWhoeverMovesItWhenTheirTurnBegins) {
    const std::string first = After(Qt::Key_Tab);
    // Shows a question, lets a single frame pass, and sends a key before the focus has settled.
    // The pair holds the item with the focus right after the key, and the one a second later.
    const auto begin = [&](const char* question, Qt::Key key) {
        room.Bar.SetCallToAction(question, false);
        loop.RunFrame();
        const std::string moved = After(key, 0);
        loop.RunFor(1);
        return std::pair(moved, focus.GetCurrentSelected()->objectName().toStdString());
    };
    const auto [moved, later] = begin("Your turn, Ben", Qt::Key_Right);
    EXPECT_NE(moved, first);
    EXPECT_EQ(later, moved);
    // Shift alone moves nothing, so this time the new question may place the frame where it
    // begins.
    EXPECT_EQ(begin("Your turn, Mira", Qt::Key_Shift).second, first) << "nobody has moved it now";
    // Right and Left end on the same button, but they show that the player is steering. The Return
    // after them therefore needs no waiting time.
    After(Qt::Key_Right, 0);
    After(Qt::Key_Left, 0);
    EXPECT_EQ(After(Qt::Key_Return).substr(0, 4), "hex ") << "a press leads on at once";
}

TEST_F(SteeringInGameTest, LettersAreNoAnswersToAQuestionThatHasJustCome) {
    After(Qt::Key_Tab, 1);
    // Pretends that the item with the focus has appeared just now. Escape is then held back as a
    // possible answer to it, while a letter that opens a panel can't be mistaken for one and works
    // at once.
    Gate::Instance().NoteArrival(*focus.GetCurrentSelected());
    QTest::keyClick(&scene.Window(), Qt::Key_Escape);
    EXPECT_FALSE(room.Screen.Menu()->Shown());
    QTest::keyClick(&scene.Window(), Qt::Key_U);
    EXPECT_TRUE(room.History.Shown());
}

TEST_F(SteeringInGameTest, WhoReadsAPanelStaysThereWhenTheTurnBegins) {
    After(Qt::Key_Tab);
    for (ports::GamePanel* panel :
         std::initializer_list<ports::GamePanel*>{&room.Rounds, &room.Exchange, &room.Research}) {
        room.Bar.SetCallToAction("Ben is playing", true);
        panel->Show();
        loop.RunFor(1);
        // Moves off the place where the panel begins. If the new turn set the focus anew, the name
        // would differ from the one remembered here.
        After(Qt::Key_Right);
        const std::string read = After(Qt::Key_Down);
        room.Bar.SetCallToAction("Your turn, Mira", false);
        loop.RunFor(1);
        EXPECT_EQ(focus.GetCurrentSelected()->objectName().toStdString(), read);
    }
}

TEST_F(SteeringInGameTest, WhoReadsAPanelGoesOnThereAfterHintsAndQuestions) {
    const struct {
        bool IsQuestion;
        // The keys that close the message. For a question, Return takes the button with the focus,
        // and Left before it takes the other one.
        std::vector<Qt::Key> Answer;
    } cases[] = {{false, {Qt::Key_Return}},
                 {false, {Qt::Key_Escape}},
                 {true, {Qt::Key_Return}},
                 {true, {Qt::Key_Left, Qt::Key_Return}}};
    After(Qt::Key_Tab);
    for (ports::GamePanel* panel :
         std::initializer_list<ports::GamePanel*>{&room.Rounds, &room.Exchange, &room.Research}) {
        panel->Show();
        loop.RunFor(1);
        After(Qt::Key_Right);
        const std::string read = After(Qt::Key_Down);
        for (const auto& [isQuestion, answer] : cases) {
            room.Bar.SetCallToAction(QString::fromStdString(read) + QString::number(answer.size()), false);
            room.Dialog.ShowMessage({.Title = "Mines", .AllowCancel = isQuestion, .DisplayOnly = !isQuestion});
            loop.RunFor(1);
            std::string now;
            // Only the name after the last key is compared, since the message is still open after
            // Left.
            for (const Qt::Key key : answer) now = After(key, 1);
            EXPECT_FALSE(room.Dialog.Shown());
            EXPECT_EQ(now, read) << isQuestion << answer.size();
        }
    }
}

TEST_F(SteeringInGameTest, AfterTheEndAPlanetLeadsNowhere) {
    Open("end");
    loop.RunFor(1);
    // The scores lie in front once a game is over. They are put aside here, and no press on a
    // planet may bring them back.
    room.Scores.Hide();
    After(Qt::Key_Tab, 1);
    const std::string planet = After(Qt::Key_Up);
    ASSERT_EQ(planet.substr(0, 4), "hex ");
    for (int i = 0; i < 3; i++) EXPECT_EQ(After(Qt::Key_Return, 1), planet);
    EXPECT_FALSE(room.Scores.Shown());
}

TEST_F(SteeringInGameTest, ArrowsMoveTheBoardWhileNoHexHasTheFocus) {
    const auto place = [&] { return board.Camera().Projection().ToView({0, 0}); };
    board.Camera().Zoom(5, {800, 500});
    for (const bool hasClosedPanel : {false, true}) {
        if (hasClosedPanel) {
            room.Research.Show();
            loop.RunFor(1);
            Click("close");
        }
        loop.RunFor(1);
        const QPointF before = place();
        // The key is pressed and held, as the board moves for as long as it is down. The view goes
        // to the right, so the board's origin moves to the left and its x gets smaller.
        QTest::keyPress(&scene.Window(), Qt::Key_Right);
        loop.RunFor(0.3);
        QTest::keyRelease(&scene.Window(), Qt::Key_Right);
        EXPECT_LT(place().x(), before.x()) << hasClosedPanel;
    }
    // The key goes up in another window.
    loop.RunFor(1);
    QTest::keyPress(&scene.Window(), Qt::Key_Right);
    // When another window becomes active, this one does not learn that the key was released. The
    // board must stop by itself then, or it would go on moving for ever.
    QWindow other;
    other.show();
    other.requestActivate();
    QCoreApplication::processEvents();
    // Read after the change of windows has been processed, because the board may move up to that
    // moment.
    const QPointF before = place();
    loop.RunFor(0.3);
    EXPECT_EQ(place(), before);
}

TEST_F(SteeringInGameTest, HelpHasTheFocusAndEscapeClosesIt) {
    After(Qt::Key_Tab);
    room.Dialog.ShowMessage({.Title = "Boosters", .Text = "They bring income.", .DisplayOnly = true});
    loop.RunFor(0.5);
    EXPECT_EQ(focus.GetCurrentSelected()->property("text"), "Got it");
    SavePicture("keys-help");
    Press(Qt::Key_Escape);
    EXPECT_FALSE(room.Dialog.Shown());
    // The key is used up by the help. It must not also open the menu, which is what Escape does
    // when nothing is open.
    EXPECT_FALSE(room.Screen.Menu()->Shown());
}

TEST_F(SteeringInGameTest, AWarningIsAnsweredByKeys) {
    for (const bool undoes : {false, true}) {
        QString answer;
        After(Qt::Key_Tab);
        room.Dialog.ShowMessage({.Title = "Really?",
                                 .Text = "This earns nothing.",
                                 .AllowCancel = true,
                                 .Confirm = [&] { answer = "Yes"; },
                                 .Cancel = [&] { answer = "Undo"; },
                                 .DisplayOnly = true,
                                 .Warning = true});
        loop.RunFor(0.5);
        SavePicture("keys-warning");
        EXPECT_EQ(focus.GetCurrentSelected()->property("text"), "Yes");
        // "Yes" has the focus at first. Left leads to the other button, whose action sets the
        // answer to "Undo".
        if (undoes) After(Qt::Key_Left);
        After(Qt::Key_Return);
        EXPECT_EQ(answer.toStdString(), undoes ? "Undo" : "Yes");
    }
}

TEST_F(SteeringInGameTest, AfterAHintEnterTakesThePower) {
    After(Qt::Key_Tab);
    room.Dialog.ShowMessage({.Title = "Power", .Text = "It comes from neighbours.", .DisplayOnly = true});
    loop.RunFor(0.5);
    // The question about power comes while the hint is still open, so the focus has to find its
    // way from the one to the other when the hint goes.
    room.ChargePower.DoCharge(2, 3);
    loop.RunFor(0.5);
    EXPECT_EQ(After(Qt::Key_Return), "Accept");
}

TEST_F(SteeringInGameTest, EnterClosesHelpAlsoAfterAClick) {
    Click("Board");
    room.Dialog.ShowMessage({.Title = "Boosters", .Text = "They bring income.", .DisplayOnly = true});
    // Somebody asks before it has been drawn.
    Gate::Dialog();
    loop.RunFor(0.5);
    EXPECT_TRUE(focus.GetCurrentSelected()->property("visualFocus").toBool()) << "people see what it would press";
    Press(Qt::Key_Return);
    EXPECT_FALSE(room.Dialog.Shown());
}

TEST_F(SteeringInGameTest, KeysCloseAWarningAndKeepTheMove) {
    int undone = 0;
    // Shows the warning anew for each list of keys, presses them, and returns how often the move
    // was undone.
    const auto after = [&](std::initializer_list<Qt::Key> keys) {
        Click("Board");
        room.Dialog.ShowMessage({.Title = "Power is lost",
                                 .AllowCancel = true,
                                 .Cancel = [&] { undone++; },
                                 .DisplayOnly = true,
                                 .Warning = true});
        loop.RunFor(0.5);
        for (const Qt::Key key : keys) After(key);
        EXPECT_FALSE(room.Dialog.Shown());
        // Returns the number and sets it back to 0, so each call counts only its own undo.
        return std::exchange(undone, 0);
    };
    EXPECT_EQ(after({Qt::Key_Return}), 0);
    // Escape closes the warning just as the first button does. It does not count as the button
    // that undoes the move.
    EXPECT_EQ(after({Qt::Key_Escape}), 0);
    EXPECT_EQ(after({Qt::Key_Left, Qt::Key_Return}), 1) << "on the other button";
}

TEST_F(SteeringInGameTest, BesideAHintPeoplePointAndKeysBelongToIt) {
    const auto isFilled = [](const QQuickItem* button) { return button->property("filled").toBool(); };
    Pass();
    room.Dialog.ShowMessage({.Title = "Mines", .Text = "They bring ore.", .ToggleText = "Hide", .DisplayOnly = true});
    loop.RunFor(0.5);
    Click("Research");
    loop.RunFor(0.5);
    SavePicture("keys-beside-hint");
    EXPECT_TRUE(room.Research.Shown());
    EXPECT_TRUE(room.Dialog.Shown());
    // The panel opened by the click lies beside the hint, but the focus stays with the hint's
    // button, so that Return closes the hint and nothing else.
    EXPECT_TRUE(isFilled(focus.GetCurrentSelected()));
    EXPECT_FALSE(isFilled(Find("EndTurn"))) << "only one looks like the answer";

    After(Qt::Key_E);
    // While the hint is open, letters open no panels, although the mouse has just opened one.
    EXPECT_FALSE(room.Federations.Shown());
    After(Qt::Key_Return);
    EXPECT_FALSE(room.Dialog.Shown());
    EXPECT_TRUE(room.Commit.Active());
    // Closes the research, which is still open. With nothing left in front, the button for the end
    // of the turn is lit again and takes the Return below.
    After(Qt::Key_Escape);
    EXPECT_TRUE(isFilled(Find("EndTurn")));
    Click("Board");
    After(Qt::Key_Return);
    EXPECT_FALSE(room.Commit.Active());
}

TEST_F(SteeringInGameTest, ADecisionBesideAHintMakesItPointless) {
    bool isRead = false;
    room.Dialog.ShowMessage({.Title = "Turns",
                             .Text = "They end.",
                             .Confirm = [&] { isRead = true; },
                             .ToggleText = "Hide",
                             .DisplayOnly = true});
    loop.RunFor(0.5);
    // The decision goes past the dialog, straight to the game. The hint has to vanish with it, but
    // without its confirmation, as that would count it as read.
    MessageManager::Instance().RequestCompleteEnumList(Current().AwaitingInputFromPlayers.front(), {}, Current().Id);
    EXPECT_FALSE(room.Dialog.Shown());
    EXPECT_FALSE(isRead) << "it comes again";
}

TEST_F(SteeringInGameTest, WordsInTheChatPressNothing) {
    services.Games.CurrentGame().IsLocal = false;
    loop.RunFor(1);
    const struct {
        const char* About;
        bool IsWarning;
        bool IsChatFirst;
        bool StaysOpen;
    } cases[]{{"help comes while the player writes", false, true, true},
              {"the chat opens in the place of help", false, false, false},
              {"the chat opens beside a warning", true, false, true}};
    // The chat keeps its text when it is closed, so the words add up over the cases: after the
    // second, the line stands there twice.
    std::string words;
    for (const auto& [about, isWarning, isChatFirst, staysOpen] : cases) {
        SCOPED_TRACE(about);
        if (isChatFirst) Click("Chat");
        room.Dialog.ShowMessage(
            {.Title = "Boosters", .AllowCancel = isWarning, .DisplayOnly = true, .Warning = isWarning});
        loop.RunFor(1);
        if (!isChatFirst) Click("Chat");
        loop.RunFor(1);
        SavePicture("keys-chat-beside-hint");
        // The words contain blanks and letters like E, R and O, which press buttons and open
        // panels when the chat is closed. A missing letter in the text would mean that one of them
        // went elsewhere.
        for (const char letter : std::string("one more round ")) {
            QTest::keyClick(&scene.Window(), letter);
            loop.RunFor(0.2);
        }
        words += "one more round ";
        EXPECT_EQ(Find("chatText")->property("text").toString().toStdString(), words);
        Press(Qt::Key_Escape);
        EXPECT_FALSE(room.Chat.Shown());
        // One Escape closes the chat. Whether a message is still there is decided by the case,
        // since only help gives way to a chat that opens later.
        EXPECT_EQ(room.Dialog.Shown(), staysOpen);
        room.Dialog.Hide();
        loop.RunFor(1);
    }
}

TEST_F(SteeringInGameTest, AKeyCountsAfterTheChatWasClosedInTheMiddleOfAWord) {
    services.Games.CurrentGame().IsLocal = false;
    QString written;
    // Input methods differ in how they finish a word that is cut off, and the chat has to cope
    // with both ways.
    for (const auto confirms : {InputMethod::Confirms::Twice, InputMethod::Confirms::WhenReset}) {
        InputMethod method(confirms);
        Click("Board");
        Press(Qt::Key_P);
        loop.RunFor(1);
        // At the first opening the text is empty, and at the second it is the word from the first.
        // The exchange hands out the expected text and stores the one for the next round.
        EXPECT_EQ(Find("chatText")->property("text"), std::exchange(written, "きょう"));
        method.Compose("きょう");
        // The word is still being composed when the chat closes. The key below must work as a
        // command nevertheless and not be swallowed by the unfinished word.
        Click("closeChat");
        loop.RunFor(1);
        QTest::keyClick(&scene.Window(), Qt::Key_W);
        loop.RunFor(1);
        EXPECT_TRUE(room.Research.Shown());
        room.Panels.HideAll();
        loop.RunFor(1);
    }
}

TEST_F(SteeringInGameTest, EnterInTheChatSendsTheLineAndNothingElse) {
    PlatformStandIn platform;
    std::vector<std::string> sent;
    platform.Accept(GameCalls::RequestChatThreadForGame);
    // Keeps each message that would go to the other players, so the test can count them, and
    // answers at once as if it had been sent.
    platform.On(GameCalls::ChatInGame, [&](const ChatInGameSignal& signal) {
        sent.push_back(*signal.ChatThreadMessage->Message);
        return Resolved(EmptySignal());
    });
    services.Games.CurrentGame().IsLocal = false;
    room.Chat.Setup(Current().Id, SeatId(0));
    Pass();
    ASSERT_TRUE(room.Commit.Active());
    Press(Qt::Key_P);
    loop.RunFor(0.5);
    for (const Qt::Key enter : {Qt::Key_Return, Qt::Key_Enter}) {
        QTest::keyClick(&scene.Window(), 'a');
        // One real press and two repeats, as they come when the key is held down. The repeats may
        // neither send empty lines nor end the turn.
        for (const bool isRepeated : {false, true, true}) {
            // Built by hand, because the mark for a repeated key has to be set. The text is what a
            // real Return key brings with it.
            QKeyEvent press(QEvent::KeyPress, enter, {}, "\r", isRepeated);
            QCoreApplication::sendEvent(&scene.Window(), &press);
            loop.RunFor(0.1);
        }
        QTest::keyRelease(&scene.Window(), enter);
        loop.RunFor(0.5);
    }
    EXPECT_EQ(sent, (std::vector<std::string>{"a", "a"}));
    EXPECT_TRUE(room.Commit.Active()) << "the turn goes on";
    EXPECT_EQ(focus.GetCurrentSelected(), Find("chatText"));
}

TEST_F(SteeringInGameTest, WhoClosesHelpByEnterGoesOnInThePanelBelow) {
    Click("Research");
    room.Dialog.ShowMessage({.Title = "Research", .Text = "Each step costs knowledge.", .DisplayOnly = true});
    loop.RunFor(0.5);
    // The Return that closes the help must not also take the first track below. It only gives it
    // the focus, with a visible frame.
    ASSERT_EQ(After(Qt::Key_Return), "Track0");
    EXPECT_TRUE(focus.GetCurrentSelected()->property("visualFocus").toBool());
}

TEST_F(PhoneTest, AFingerOnANoticeMeansTheNotice) {
    // Counts what arrives at the board. It returns false, so the events go on to the board as if
    // nobody were listening.
    struct : QObject {
        bool eventFilter(QObject*, QEvent* event) override {
            // The comparison adds 1 or 0. Both kinds are counted, as a touch may arrive as such or
            // as a press of the mouse.
            touches += event->type() == QEvent::MouseButtonPress || event->type() == QEvent::TouchBegin;
            return false;
        }
        int touches = 0;
    } watch;
    Open("round-4");
    Find("Board")->installEventFilter(&watch);
    NotificationsManager notices;
    Show("Ulvar.Foundation", "NotificationBar", {{"manager", QVariant::fromValue(&notices)}});
    const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
    const QPoint place = Middle("Board");
    const auto tap = [&](QPoint point) {
        QTest::touchEvent(&scene.Window(), screen.get()).press(0, point);
        QTest::touchEvent(&scene.Window(), screen.get()).release(0, point);
        loop.RunFor(1);
        // Hands out the number of touches since the last tap and starts again at 0.
        return std::exchange(watch.touches, 0);
    };
    // Shows that the filter notices touches at all. The zero below would mean nothing without it.
    EXPECT_GT(tap(place), 0);
    notices.NewNotification("It is your turn.", {});
    loop.RunFor(1);
    EXPECT_EQ(tap(Middle("It is your turn.")), 0);
}

TEST_F(PhoneTest, TheChatOpensInFrontOfLargePanels) {
    Open("round-4");
    services.Games.CurrentGame().IsLocal = false;
    room.Research.Show();
    loop.RunFor(0.5);
    Press(Qt::Key_P);
    loop.RunFor(0.5);
    // The letter would otherwise open or close the research, so its place in the text shows that
    // the chat has the focus in front of the panel.
    QTest::keyClick(&scene.Window(), 'w');
    SavePicture("keys-chat-over-panel");
    EXPECT_EQ(Find("chatText")->property("text"), "w");
}

TEST_F(PhoneTest, EnterTakesTheBoosterThatWasChosenBesideItsPanel) {
    Open("round-4");
    Press(Qt::Key_Tab);
    focus.GoTo(Find("Pass"));
    // The second closes the hint, and the last chooses the second of the small boosters.
    for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Return, Qt::Key_Escape, Qt::Key_Right, Qt::Key_Return}) {
        Press(key);
        loop.RunFor(1);
    }
    // Choosing the small booster has opened the panel again with the same booster chosen there.
    // One more press takes it.
    EXPECT_TRUE(room.Rounds.Shown());
    EXPECT_TRUE(focus.GetCurrentSelected()->property("chosen").toBool());
    Press(Qt::Key_Return);
    loop.RunFor(1);
    EXPECT_TRUE(room.Commit.Active());
}

TEST_F(PhoneTest, WhoIsFreeToPassBeginsAtTheChosenBooster) {
    Open("round-4");
    Press(Qt::Key_Tab);
    focus.GoTo(Find("EndTurn"));
    const auto isBooster = [this] { return focus.GetCurrentSelected()->property("booster").isValid(); };
    // Gives up after 40 steps, so that a booster that can't be reached makes the test fail instead
    // of running for ever.
    for (int i = 0; i < 40 && !isBooster(); i++) Press(Qt::Key_Tab);
    ASSERT_TRUE(isBooster());
    Press(Qt::Key_Return);
    loop.RunFor(1);
    EXPECT_TRUE(room.Rounds.Shown());
    EXPECT_TRUE(isBooster() && focus.GetCurrentSelected()->property("chosen").toBool());
}

TEST_F(PhoneTest, TheResearchBeginsWithTheStepThatWasChosenBesideIt) {
    Open("round-4");
    Press(Qt::Key_Tab);
    for (const bool isAsked : {false, true}) {
        // In the second round the game asks for a step, in the first the player only looks. The
        // panel must begin at the same track both times.
        if (isAsked) room.Research.DoSelectResearchArea(Current().PlayerGuidsSorted[0], false);
        for (QQuickItem* stop : Surfaces(scene.Window()).Stops()) {
            // Of all the places where Tab stops, only those in the small research beside the board
            // are tried.
            if (!Find("ResearchPart")->isAncestorOf(stop)) continue;
            focus.GoTo(stop);
            Press(Qt::Key_Return);
            loop.RunFor(1);
            const QQuickItem* chosen = focus.GetCurrentSelected();
            EXPECT_TRUE(Find("ResearchBoard")->isAncestorOf(chosen));
            // The pressed item and the one on the large board are different items, so they are
            // compared by the track that both carry.
            EXPECT_EQ(chosen->property("track"), stop->property("track"));
            room.Research.Hide();
            loop.RunFor(1);
        }
    }
}

TEST_F(PhoneTest, ArrowsLeadIntoTheBarButNotToWhatTakesBackTheTurn) {
    Open("round-4");
    // Passes by telling the game directly, without any buttons, so no click has left a focus in
    // the bar.
    services.Port.RequestCompleteEnumList(Current().PlayerGuidsSorted[0], {Enumerated::Pass}, Current().Id);
    services.Port.RequestCompleteInteger(Current().PlayerGuidsSorted[0], 0, Current().Id);
    loop.RunFor(1);
    // Closes the hint.
    Press(Qt::Key_Return);
    loop.RunFor(1);
    std::set<std::string> entries;
    for (QQuickItem* stop : Surfaces(scene.Window()).Stops()) {
        // The way into the bar is what counts, so places within it are no starting points.
        if (Find("ActionBar")->isAncestorOf(stop)) continue;
        focus.GoTo(stop);
        Press(Qt::Key_Down);
        loop.RunFor(0.1);
        const QQuickItem* next = focus.GetCurrentSelected();
        if (Find("ActionBar")->isAncestorOf(next)) entries.insert(next->objectName().toStdString());
    }
    // From wherever Down enters the bar, it may arrive at these two buttons only. If it could
    // arrive at the one for the undo, a Return right after it would take the turn back.
    EXPECT_EQ(entries, (std::set<std::string>{"EndTurn", "Exchange"}));
}

TEST_F(PhoneTest, EscapeLeadsBackToTheButtonThatWasPressed) {
    Open("round-4");
    const auto press = [this](std::initializer_list<Qt::Key> keys) {
        for (const Qt::Key key : keys) {
            Press(key);
            loop.RunFor(1);
        }
        return focus.GetCurrentSelected()->objectName().toStdString();
    };
    ASSERT_EQ(press({Qt::Key_Tab}), "Mine");
    // Three presses lead from the button into the choice, and a single Escape leads all the way
    // back, not just one step.
    EXPECT_EQ(press({Qt::Key_Return, Qt::Key_Return, Qt::Key_Return, Qt::Key_Escape}), "Mine");
    // With the history open in between, the first Escape closes the history and the second gives
    // up the choice.
    EXPECT_EQ(press({Qt::Key_Return, Qt::Key_Return, Qt::Key_Return, Qt::Key_U, Qt::Key_Escape, Qt::Key_Escape}),
              "Mine");
}

TEST_F(PhoneTest, KeysLeadToTheNewestOfTheLogAndToTheFinalScoring) {
    Open("round-4");
    const auto after = [this](Qt::Key key) {
        Press(key);
        loop.RunFor(1);
        return focus.GetCurrentSelected();
    };
    // Switches to keys without pressing one, since a Tab would already move the focus.
    inputType.TakeKeys();
    focus.GoTo(Find("OpenLog"));
    const QQuickItem* log = after(Qt::Key_Return);
    SavePicture("keys-log");
    // The list stands at its very beginning, where the newest entry is.
    EXPECT_EQ(log->property("contentY"), log->property("originY"));
    after(Qt::Key_Escape);

    // Starts from the item that follows the free boosters in the order of Tab, because the
    // boosters' container is not itself the place to start from.
    focus.GoTo(Find("FreeBoosters")->nextItemInFocusChain());
    EXPECT_TRUE(Find("FinalScoring")->isAncestorOf(after(Qt::Key_Down)));
    SavePicture("keys-final-scoring");
    after(Qt::Key_Return);
    EXPECT_TRUE(room.Scores.Shown());
}

/// Above the time line lies the board, although the log belongs to the same panel.
TEST_F(PhoneTest, AnArrowLeadsFromTheTimeLineToTheBoard) {
    Open("round-4");
    // Asks for a planet, so there are hexes that can take the focus.
    Click("Mine");
    room.History.Show();
    loop.RunFor(1);
    focus.GoTo(Find("ToggleLog"));
    Press(Qt::Key_Up);
    EXPECT_EQ(focus.GetCurrentSelected()->objectName().toStdString().substr(0, 4), "hex ");
}

TEST_F(SteeringInGameTest, WhoeverWritesGoesOnAfterAQuestion) {
    YesNoActionPanelManager question;
    Show("Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&question)}});
    room.Notes.Show();
    loop.RunFor(1);
    for (const char letter : {'a', 'b'}) {
        QTest::keyClick(&scene.Window(), letter);
        question.Show({"Surrender?"});
        loop.RunFor(1);
        // The question is answered by mouse, which takes the focus away from the notes. The next
        // letter must arrive in them without another click.
        Click("No");
        loop.RunFor(1);
    }
    EXPECT_EQ(room.Notes.Text(), "ab");
}

TEST_F(SteeringInGameTest, TheFocusLeadsToTheNextQuestionOnTheSamePanel) {
    const Guid player = Current().PlayerGuidsSorted[0];
    Press(Qt::Key_Tab);
    room.Research.DoSelectTechTile(player);
    room.Research.Show();
    loop.RunFor(1);
    focus.GoTo(Find("FreeTile1"));
    loop.RunFor(1);
    // Replaces the question while its panel stays open. The tile with the focus is no answer to
    // the new one, so the focus has to move on to a track.
    room.Research.DoSelectResearchArea(player, false);
    loop.RunFor(1);
    EXPECT_TRUE(focus.GetCurrentSelected()->objectName().startsWith("Track"))
        << focus.GetCurrentSelected()->objectName().toStdString();
}

TEST_F(SteeringInGameTest, TheFocusFollowsFromPanelToPanel) {
    Press(Qt::Key_Tab);
    // The research comes twice, so a panel that was left before is entered once more.
    for (const Qt::Key panel : {Qt::Key_W, Qt::Key_1, Qt::Key_Q, Qt::Key_W}) {
        Press(panel);
        loop.RunFor(1);
        // The panel around the focus has to be the one in front. Two names would not do, as panels
        // may have items with the same name.
        EXPECT_EQ(Modal::Around(focus.GetCurrentSelected()), Surfaces(scene.Window()).Open().front()) << panel;
    }
}

TEST_F(SteeringInGameTest, WhileAPanelClosesKeysBelongToWhatLiesBelow) {
    for (const bool leads : {true, false}) {
        for (const Qt::Key panel : {Qt::Key_Escape, Qt::Key_W, Qt::Key_E, Qt::Key_Q, Qt::Key_R, Qt::Key_T, Qt::Key_1}) {
            SCOPED_TRACE(QKeySequence(panel).toString().toStdString() + (leads ? " by keys" : " beside the mouse"));
            if (leads) After(Qt::Key_Tab);
            After(panel, 1);
            // In the second round the mouse is in use again before the key, so the panel closes
            // with no frame on the screen.
            if (!leads) inputType.ForceEnablePointer();
            QTest::keyClick(&scene.Window(), Qt::Key_Escape);
            // Short enough that the panel is still on its way out when the next key comes.
            loop.RunFor(0.06);
            QTest::keyClick(&scene.Window(), Qt::Key_Return);
            const QQuickItem* selected = focus.GetCurrentSelected();
            const Modal* around = Modal::Around(selected);
            // The focus may be outside all panels, on a panel itself, or inside one that is open.
            // What is forbidden is an item inside a panel that is just closing, as the press would
            // go to something that vanishes.
            EXPECT_TRUE(!around || around == selected || around->IsOpen()) << selected->objectName().toStdString();
            QTest::keyClick(&scene.Window(), Qt::Key_U);
            loop.RunFor(1);
            // A letter works at once, even though Return is still held back at this moment.
            EXPECT_TRUE(room.History.Shown());
            room.History.Hide();
            loop.RunFor(1);
        }
    }
}

TEST_F(SteeringInGameTest, WhoeverClosesTheMenuAndPressesAtOnceEndsNoTurn) {
    Pass();
    // Takes the first pass back and plays it again, since the hint comes only the first time and
    // would take the focus.
    After(Qt::Key_Z, 2);
    Pass();
    After(Qt::Key_Tab);
    focus.GoTo(Find("EndTurn"));
    After(Qt::Key_Escape, 1);
    // The first Escape has opened the menu and this one closes it. The Return 0.12 seconds later
    // was meant for the menu and must not end the turn, though the button behind it has the focus
    // again.
    QTest::keyClick(&scene.Window(), Qt::Key_Escape);
    loop.RunFor(0.12);
    QTest::keyClick(&scene.Window(), Qt::Key_Return);
    loop.RunFor(0.3);
    EXPECT_TRUE(room.Commit.Active());
    After(Qt::Key_Return, 1);
    EXPECT_FALSE(room.Commit.Active()) << "although the press before came too soon";
}

TEST_F(SteeringInGameTest, AQuickSecondPressWaitsForTheNextPanel) {
    Pass();
    After(Qt::Key_Tab);
    for (const Qt::Key next : {Qt::Key_Return, Qt::Key_Left}) {
        After(Qt::Key_1, 1);
        // Goes to an item on the faction's board that opens another panel, so one panel closes
        // while the next one opens.
        focus.GoTo(Find("FactionInfo"));
        loop.RunFor(1);
        QTest::keyClick(&scene.Window(), Qt::Key_Return);
        // The panel before is still closing.
        loop.RunFor(0.06);
        QTest::keyClick(&scene.Window(), next);
        loop.RunFor(1);
        // Whichever key came too early, the focus must end up in the new front panel and not in
        // the one that is closing or on the board.
        EXPECT_EQ(Modal::Around(focus.GetCurrentSelected()), Surfaces(scene.Window()).Open().front()) << next;
        room.Panels.HideAll();
        loop.RunFor(1);
    }
}

/// Phones have one place for the notes, the log and the players' boards.
TEST_F(PhoneTest, WordsCostNothingAfterTheNotesHaveMadeRoom) {
    Open("round-4");
    const auto type = [this](const std::string& words) {
        for (const char letter : words) {
            QTest::keyClick(&scene.Window(), letter);
            loop.RunFor(0.3);
        }
    };
    room.Research.Show();
    loop.RunFor(1);
    Click("Track0");
    loop.RunFor(0.5);
    Press(Qt::Key_Return);
    loop.RunFor(2);
    const std::size_t before = Current().GameHistory.size();
    // Each of these takes the place of the notes and closes them while the player is still typing.
    for (const char* other : {"OpenLog", "Strip1"}) {
        // What the player goes on typing begins with a blank, a letter or Return, and contains a
        // Z. Outside the notes these could press a button, end the turn or undo it.
        for (const char* words : {" and then", "yes", "\r zz"}) {
            room.Notes.Show();
            loop.RunFor(1);
            type("my plan");
            Click(other);
            loop.RunFor(3);
            EXPECT_FALSE(room.Notes.Shown());
            type(words);
            EXPECT_TRUE(room.Commit.Active()) << other << words;
            EXPECT_EQ(Current().GameHistory.size(), before) << other << words;
            room.Panels.HideAll();
            loop.RunFor(1);
        }
    }
    // After a pause keys are commands again, but the space bar presses only what has the focus.
    for (const Qt::Key key : {Qt::Key_Space, Qt::Key_Space, Qt::Key_Z}) {
        EXPECT_TRUE(room.Commit.Active());
        Press(key);
        loop.RunFor(2);
    }
    EXPECT_FALSE(room.Commit.Active());
}

TEST_F(PhoneTest, NotesCanBeWrittenAtOnceAfterTheLog) {
    Open("round-4");
    // Once at full speed and once with almost no animation, because the old panel may finish
    // closing before or after the new one has opened, and the notes must get the focus either way.
    for (const double motion : {1.0, 0.01}) {
        scene.Theme().setProperty("motion", motion);
        Click("OpenLog");
        loop.RunFor(1);
        Click("Menu");
        loop.RunFor(1);
        Click("Notes");
        loop.RunFor(1);
        QTest::keyClick(&scene.Window(), 'a');
        loop.RunFor(1);
    }
    EXPECT_EQ(room.Notes.Text(), "aa");
}

/// A question comes where the chat is.
TEST_F(PhoneTest, NobodyWhoWritesIsInterrupted) {
    Open("round-4");
    services.Games.CurrentGame().IsLocal = false;
    room.Screen.InitGameScreen();
    Click("Board");
    Press(Qt::Key_P);
    // Each letter comes after another disturbance: "o" after the chat has opened, "n" after a
    // question and a panel, "e" after the screen was set up anew. If one of them took the focus,
    // its letter would be missing from "one".
    const auto write = [&](char letter) {
        QTest::keyClick(&scene.Window(), letter);
        loop.RunFor(0.5);
    };
    write('o');
    room.ChargePower.DoCharge(2, 3);
    loop.RunFor(0.5);
    EXPECT_FALSE(room.Bar.Choices().isEmpty()) << "the answers stand there";
    room.Research.Show();
    write('n');
    room.Screen.InitGameScreen();
    write('e');
    SavePicture("keys-writing-mobile");
    EXPECT_EQ(Find("chatText")->property("text"), "one");

    room.ChargePower.DoCharge(2, 3);
    loop.RunFor(0.5);
    Click("closeChat");
    // Brings the question back to the front once the chat is closed. Opening the chat again must
    // put it aside, as both want the same place.
    room.ChargePower.PutAside(false);
    Press(Qt::Key_P);
    loop.RunFor(0.5);
    EXPECT_FALSE(room.ChargePower.InView()) << "the chat would lie behind it";
    // Goes on behind the old text, which shows that closing the chat has neither emptied it nor
    // lost the focus for the next opening.
    write('!');
    EXPECT_EQ(Find("chatText")->property("text"), "one!");
}

}  // namespace
}  // namespace ulvar
