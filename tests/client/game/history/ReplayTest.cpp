#include "client/commands/core/Lifecycle.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/support/platform/OnlineTable.h"

namespace ulvar {
namespace {

GameReplayData RecordOfAWholeGame() {
    Table table(2, 1, 4);
    do {
        table.Deliver();
    } while (table.PlayTurn());
    return RecordOf(table.host);
}

TEST_F(GameRoomTest, ARecordedGameRunsAndRestsAsTheButtonsSay) {
    const GameReplayData record = RecordOfAWholeGame();
    Lifecycle::DisplayReplayGame(record);
    loop.RunFor(3);
    Click("Pause");
    loop.RunFor(1);
    Look("replay");
    const auto position = [&] { return std::pair(room.Replay.TurnStepIndex, room.Replay.ActionIndex); };
    const auto rest = position();
    loop.RunFor(2);
    EXPECT_EQ(position(), rest);
    for (int i = 0; i < 3; i++) {
        const auto before = position();
        Click("Step");
        loop.RunFor(1);
        EXPECT_GT(position(), before);
    }
    Click("Play");
    loop.RunFor(120);
    Look("replay-end");
    EXPECT_EQ(room.Replay.TurnStepIndex, static_cast<int>(record.TurnSteps->size()));
    EXPECT_TRUE(Current().MetaGameInfos.GameEnded);
    EXPECT_TRUE(room.Scores.Shown());
    EXPECT_TRUE(Find("To the menu"));
}

}  // namespace
}  // namespace ulvar
