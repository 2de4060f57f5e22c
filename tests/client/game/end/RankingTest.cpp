#include "tests/client/support/GameRoomTest.h"

namespace ulvar {
namespace {

class RankingTest : public GameRoomTest {};

TEST_F(RankingTest, TheRankingStandsAtTheEnd) {
    Open("end");
    loop.RunFor(1);
    Look("game-end");
    EXPECT_TRUE(Find("Mira wins with 148 points"));
    Click("Category2");
    loop.RunFor(0.5);
    EXPECT_TRUE(Find("For each research level from 3 on."));
}

TEST_F(RankingTest, ScoresAreShownDuringTheGameWithoutChangingIt) {
    const Game& game = Open("round-4");
    const std::string before = ToJson(game);
    Click("FinalScoring");
    loop.RunFor(0.5);
    Look("ranking-now");
    EXPECT_TRUE(room.Scores.Shown());
    EXPECT_EQ(ToJson(game), before);
}

}  // namespace
}  // namespace ulvar
