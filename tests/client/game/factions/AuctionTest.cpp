/*
 * Plays an auction of factions between two people who share one device. Both name a faction, then
 * both bid, and a card comes between them when the device changes hands. The tests check that the
 * second person finds nothing the first has opened, that a hasty second press bids for nobody
 * else, and that the keys begin anew for the next person.
 */
#include "client/foundation/dialogs/YesNoActionPanelManager.h"
#include "client/ports/foundation/Widgets.h"
#include "tests/client/support/GameRoomTest.h"

#include <QTest>

namespace ulvar {
namespace {

/// Two people share a phone and bid for their factions.
class AuctionTest : public GameRoomTest {
protected:
    // The members below are ready before this body runs, so the game already starts with the
    // desktop view switched off. The card is added to the blocker layer afterwards.
    AuctionTest() : GameRoomTest(true) {
        GameLogicController::NewGameSettings settings = SettingsFor(2);
        settings.OptionalRules[+OptionalRuleOptions::FactionAuction] = true;
        StartAtOneDevice(settings, services, room);
        loop.RunFor(1);
        scene.Add({SceneLayer::Blocker, "Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&card)}}});
    }
    // Leaves a second after the click, so that a panel or the card can come or go before the next
    // one.
    void Do(const QString& button) {
        Click(button);
        loop.RunFor(1);
    }
    QString PointsOf(int seat) { return room.Players.strip(seat)->Points(); }

    struct : ports::DesktopViewManager {
        bool DesktopViewEnabled() const override { return false; }
    } arrangement;
    YesNoActionPanelManager card;
};

TEST_F(AuctionTest, EverybodyHearsWhoPlaysWhatForHowMuch) {
    Do("Confirm");
    Do("EndTurn");
    EXPECT_TRUE(Find("Player 2: Factions for the auction"));
    room.FactionChoice.Hide();
    EXPECT_EQ(room.Bar.Title(), "Player 2: Factions for the auction");
    room.FactionChoice.Show();
    EXPECT_TRUE(Find("Before you: Player 1."));
    EXPECT_TRUE(Find("Has chosen"));
    Look("auction-named");
    Do("Confirm");
    Do("EndTurn");

    Do("OK");
    // What the first has opened is not there for the second.
    room.FactionBids.bid(0)->SetValue(9);
    Do("SeeBoard0");
    Look("auction-board");
    EXPECT_TRUE(room.FactionBoard.Shown() && room.FactionBids.IsAside());
    Do("FactionInfo");
    EXPECT_EQ(room.FactionChoice.SelectedFaction(), +Current().FactionsForAuction[0]);
    Do("Send bids");
    Do("OK");
    EXPECT_FALSE(room.FactionChoice.Shown());
    EXPECT_TRUE(Find("Has bid"));
    Look("auction-bids");
    room.History.Show();
    loop.RunFor(1);
    EXPECT_TRUE(room.FactionBids.IsAside()) << "while people look back";
    // Gives the history a moment to go back to. Calling bringBack from there has to return to the
    // present before the bids can be changed.
    Current().SavePoints = {std::make_shared<Game>(Current(), false, false)};
    room.History.goTo(0);
    ASSERT_TRUE(room.History.Moment());
    room.FactionBids.bringBack();
    EXPECT_FALSE(room.History.Moment()) << "an answer belongs to the present";
    loop.RunFor(1);
    room.FactionBids.bid(0)->SetValue(4);
    Do("SendBids");

    const Game& game = Current();
    EXPECT_EQ(game.Players[SeatId(0)].Faction, game.FactionsForAuction[0]);
    // Had the bid of 9 been taken off at once, 1 would be left.
    EXPECT_EQ(PointsOf(0), "10") << "bids are paid at the end";
    room.History.Show();
    loop.RunFor(1);
    Look("auction-log");
}

TEST_F(AuctionTest, WhoPressesTwiceBidsForNobodyElse) {
    for (const char* button : {"Confirm", "EndTurn", "Confirm", "EndTurn", "OK"}) Do(button);
    // The place is remembered, not the button: the second click lands on whatever is there 0.9
    // seconds later.
    const QPoint place = Middle("SendBids");
    for (int i = 0; i < 2; i++) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
        loop.RunFor(0.9);
    }
    Look("auction-card");
    EXPECT_TRUE(Find("Player 2: Bid for the factions"));
    // Seat 0 must have bids and seat 1 none, so the second press was not taken as an answer.
    for (const int seat : {0, 1}) EXPECT_EQ(Current().Players[SeatId(seat)].AuctionBids.empty(), seat == 1);
}

TEST_F(AuctionTest, KeysBeginAtTheBidsAlsoForTheNextPerson) {
    for (const char* button : {"Confirm", "EndTurn", "Confirm", "EndTurn", "OK", "DialogYes"}) Do(button);
    focus.GoTo(Find("SendBids"));
    // Sends the bids, and closes the card for the next person.
    for (int i = 0; i < 2; i++) {
        Press(Qt::Key_Return);
        loop.RunFor(1);
    }
    // The last person ended on SendBids; the next one starts at the plus of the first bid.
    EXPECT_EQ(focus.GetCurrentSelected()->objectName(), "Counter0plus");
}

}  // namespace
}  // namespace ulvar
