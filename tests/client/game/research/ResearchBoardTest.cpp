#include "tests/client/support/GameRoomTest.h"

namespace ulvar {
namespace {

class ResearchBoardTest : public GameRoomTest {};

TEST_F(ResearchBoardTest, AStepIsChosenAndPaid) {
    const Game& game = Open("round-4");
    const Guid player = game.PlayerGuidsSorted.front();
    const int level = game.Players[player].ResearchLevels[ResearchArea::Intelligence];
    Click("ResearchPart");
    loop.RunFor(0.5);
    Click("Track2");
    loop.RunFor(0.5);
    SavePicture("game-research");
    Click("Confirm");
    loop.RunFor(1);
    EXPECT_EQ(Current().Players[player].ResearchLevels[ResearchArea::Intelligence], level + 1);
    EXPECT_FALSE(room.Research.Shown());
}

}  // namespace
}  // namespace ulvar
