/*
 * Checks which sentences are sent out as notifications when the parts, rounds and turns of a game
 * begin. A recorder collects every notification in order, so a single comparison at the end shows
 * both a missing line and one that comes twice. The recorder is handed to nobody: constructing it
 * is enough to be reached.
 */
#include "client/board/Announcements.h"

#include "client/ports/foundation/Dialogs.h"
#include "tests/client/support/GameTest.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

struct Notices : ports::NotificationsManager {
    void NewNotification(const QString& text, std::function<void()>) override { read += text.toStdString() + "\n"; }
    std::string read;
};

// Two players get a turn in four phases, which makes eight calls, yet a set-up phase is read once,
// not once per player. Rounds count from zero here and from one in the text, so 0 reads as "Round
// 1".
TEST_F(GameTest, EveryPartOfAGameIsAnnouncedOnce) {
    Notices notices;
    Announcements announcements;
    Game& game = Show(ReadyToStart(SettingsFor(2)), SeatId(0), true);
    for (const GamePhase phase : {GamePhase::SelectFactionPhase, GamePhase::InitialMinePlacementPhase,
                                  GamePhase::IncomePhase, GamePhase::ActionPhase}) {
        game.GamePhase = phase;
        for (const Guid& player : game.PlayerGuidsSorted) port.InteractionPlayerTurn(player);
        loop.RunFrame();
    }
    for (const int round : {0, Game::LastRound}) announcements.AnimateNewRound(round);
    EXPECT_EQ(notices.read,
              "Set-up: everybody chooses a faction.\nSet-up: everybody places the first mines.\nRound 1\n"
              "Round 6 is the last one. Use up what you have.\n");
}

TEST_F(GameTest, WhoHasTheDeviceIsNotCalledAgain) {
    Notices notices;
    Announcements announcements;
    const Game& game = Show(ReadyToStart(SettingsFor(2)), SeatId(0), true);
    games.CurrentGame().LocalPlayers = game.PlayerGuidsSorted;
    // Four calls give three lines: the second 0 in a row is silent, while the 0 after the 1 is
    // called again because the device has changed hands.
    for (const int seat : {0, 0, 1, 0}) announcements.AnimateNewTurn(game.Players[SeatId(seat)]);
    EXPECT_EQ(notices.read, "Player 1, it is your turn.\nPlayer 2, it is your turn.\nPlayer 1, it is your turn.\n");
}

TEST_F(GameTest, EveryTurnIsAnnouncedWhoeverPlays) {
    Notices notices;
    Announcements announcements;
    const Game& game = Show(ReadyToStart(SettingsFor(3)), SeatId(0), true);
    for (const int seat : {0, 1, 2, 0, 1}) announcements.AnimateNewTurn(game.Players[SeatId(seat)]);
    EXPECT_EQ(notices.read, "It is your turn.\nPlayer 2 plays.\nPlayer 3 plays.\nIt is your turn.\nPlayer 2 plays.\n");
}

}  // namespace
}  // namespace ulvar
