#pragma once

#include "client/ports/game/Panels.h"
#include "tests/robot/Robot.h"

namespace ulvar {

struct GameRoom;

/// A panel that tells about the game.
struct PanelToRead {
    const char* Name;
    ports::GamePanel* Port;
    /// Compares what is seen in it with the game, counted from the rules' own records. Throws a DeadEnd. The player is
    /// the one whose board it is, or who uses the screen.
    void (*Check)(const QQuickItem& panel, const Game& game, const Player& player);
};

std::vector<PanelToRead> PanelsOf(GameRoom& room);

/// The same for what always stands around the board.
void CheckSurroundings(Robot& robot, const Game& game);

}  // namespace ulvar
