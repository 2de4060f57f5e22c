/*
 * Plays a complete game on a Table, takes the host's record of it and shows that record through
 * Lifecycle::DisplayReplayGame. The tests then press the replay's buttons, letting the loop run in
 * between so that playback, history and menu changes can take effect. Progress is read as a turn
 * step and an action within it.
 */
#include "client/commands/core/Lifecycle.h"
#include "client/core/Texts.h"
#include "client/ports/menu/Start.h"
#include "tests/client/support/GameRoomTest.h"
#include "tests/support/platform/OnlineTable.h"

namespace ulvar {
namespace {

GameReplayData RecordOfAWholeGame() {
    // A do-while loop delivers before the first turn as well as after each later one; PlayTurn
    // returning false ends the game.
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
    // Flattens a place into one running number, so that steps crossing a turn border still add up.
    // With turns of 4 and 3 actions, place (2, 1) gives 4 + 3 + 1 = 8.
    const auto messagesUpTo = [&](std::pair<int, int> place) {
        int count = place.second;
        for (int turn = 0; turn < place.first; turn++) count += record.TurnSteps->at(turn).Actions.size();
        return count;
    };
    for (int i = 0; i < 3; i++) Click("Step");
    loop.RunFor(3);
    EXPECT_EQ(messagesUpTo(position()), messagesUpTo(rest) + 3) << "every press counts";

    room.History.Show();
    EXPECT_EQ(room.History.Now(), Current().CurrentRoundIndex + 2) << "the time line ends at the present";
    room.History.goTo(0);
    loop.RunFor(0.5);
    Look("replay-set-up");
    EXPECT_EQ(room.Rounds.Finals().size(), 2) << "the tiles lay there before anybody began";
    room.History.goTo(room.History.Now());
    // Compares addresses: at the present the history shows the live game object itself, not an
    // equal copy.
    EXPECT_EQ(ShownGame().get(), &Current());
    room.History.Hide();
    loop.RunFor(0.5);
    Click("Play");
    loop.RunFor(240);
    Look("replay-end");
    // The index ends one past the last turn step.
    EXPECT_EQ(room.Replay.TurnStepIndex, static_cast<int>(record.TurnSteps->size()));
    EXPECT_TRUE(Current().MetaGameInfos.GameEnded);
    EXPECT_TRUE(room.Scores.Shown());
    EXPECT_TRUE(Find("Pause")) << "its controls stay";
    EXPECT_EQ(Find("ReplayState")->property("text"), Translate("CallToAction/GameOver"));
    EXPECT_TRUE(Find("ToMenu"));
}

TEST_F(GameRoomTest, AReplayLeadsBackToWhereItWasChosen) {
    struct Menu : ports::MenuScreenManager {
        void GoToTab(MenuTab tab) override { last = tab; }
        // Starts at Count, so Profile at the end can only come from a GoToTab call.
        MenuTab last = MenuTab::Count;
    } menu;
    const GameReplayData record = RecordOfAWholeGame();
    const std::function<void()> waysOut[]{[this] { room.Screen.ToRunningGamesClicked(); },
                                          [] { Lifecycle::CloseGameAndGoToMainMenu(); }};
    for (const auto& leave : waysOut) {
        Lifecycle::DisplayReplayGame(record);
        loop.RunFor(3);
        EXPECT_TRUE(room.Replay.property("shown").toBool());
        leave();
        loop.RunFor(6);
        EXPECT_FALSE(room.Replay.property("shown").toBool());
    }
    EXPECT_EQ(menu.last, MenuTab::Profile);
}

}  // namespace
}  // namespace ulvar
