/*
 * Follows the banners through their promises: a promise resolves when its banner has had its time,
 * and a later banner takes over the text.
 */
#include "tests/client/support/GameRoomTest.h"

namespace ulvar {
namespace {

TEST_F(GameRoomTest, BannersTellOfRoundsAndTurns) {
    const Game& game = Open("round-4");
    const Player& player = game.Players[game.PlayerGuidsSorted[1]];
    Banners& banners = room.Announcements;
    EXPECT_TRUE(banners.AnimateNewRound(-1).IsResolved()) << "people in a hurry wait for nothing";
    EXPECT_EQ(banners.Text(), "Set-up");

    speed.Length = 1.5;
    const Promise<> round = banners.AnimateNewRound(0);
    loop.RunFor(1);
    SavePicture("banner-round");
    EXPECT_EQ(banners.Text(), "Round 1");
    loop.RunFor(2);
    // With a length of 1.5 it is still open after 1 + 2 = 3 seconds and done by 3.6.
    EXPECT_FALSE(round.IsResolved());
    loop.RunFor(0.6);
    EXPECT_TRUE(round.IsResolved());

    const Promise<> first = banners.AnimateYourTurn();
    loop.RunFor(2);
    const Promise<> second = banners.AnimateNewTurn(player);
    loop.RunFor(2);
    SavePicture("banner-turn");
    // Four seconds after its start the first is over, the second only halfway.
    EXPECT_TRUE(first.IsResolved());
    EXPECT_FALSE(second.IsResolved());
    EXPECT_EQ(banners.Text().toStdString(), player.Name);
    EXPECT_TRUE(banners.Panel()->IsShown()) << "as long as any other";

    banners.Reset();
    EXPECT_FALSE(banners.Panel()->IsShown());
}

}  // namespace
}  // namespace ulvar
