#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Widgets.h"
#include "tests/client/support/GameRoomTest.h"

namespace ulvar {
namespace {

/// Two people share a phone and bid for their factions.
class AuctionTest : public GameRoomTest {
protected:
    AuctionTest() : GameRoomTest(true) {
        GameLogicController::NewGameSettings settings = SettingsFor(2);
        settings.OptionalRules[+OptionalRuleOptions::FactionAuction] = true;
        StartAtOneDevice(settings, services, room);
        loop.RunFor(1);
    }
    void Do(const QString& button) {
        Click(button);
        loop.RunFor(1);
    }
    QString PointsOf(int seat) { return room.Players.strip(seat)->Points(); }

    struct : ports::DesktopViewManager {
        bool DesktopViewEnabled() const override { return false; }
    } arrangement;
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { said << text; }
        QStringList said;
    } notices;
};

TEST_F(AuctionTest, EverybodyHearsWhoPlaysWhatForHowMuch) {
    Do("Confirm");
    Do("EndTurn");
    EXPECT_TRUE(Find("Before you: Player 1."));
    EXPECT_TRUE(Find("Has chosen"));
    Look("auction-named");
    Do("Confirm");
    Do("EndTurn");

    // What the first has opened is not there for the second.
    room.FactionBids.bid(0)->SetValue(9);
    Do("SeeBoard0");
    Look("auction-board");
    EXPECT_TRUE(room.FactionBoard.Shown() && room.FactionBids.IsAside());
    Do("Send bids");
    EXPECT_FALSE(room.FactionBoard.Shown());
    EXPECT_TRUE(Find("Has bid"));
    Look("auction-bids");
    room.History.Show();
    loop.RunFor(1);
    EXPECT_TRUE(room.FactionBids.IsAside()) << "while people look back";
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
    EXPECT_EQ(PointsOf(0), "10") << "bids are paid at the end";
    ASSERT_EQ(notices.said.size(), 1);
    EXPECT_TRUE(notices.said[0].contains("for 4 points")) << notices.said[0].toStdString();
    room.History.Show();
    loop.RunFor(1);
    Look("auction-log");
}

}  // namespace
}  // namespace ulvar
