#pragma once

#include "tests/robot/Robot.h"

#include <random>

namespace ulvar {

/// What becomes of the game when the player answers like this: the choice of a turn, and then perhaps a hex, or a hex
/// and a kind of academy. Null when the rules refuse it, or want an exchange first. The game itself stays as it is.
std::unique_ptr<Game> Try(const Game& game, const Guid& player, Enumerated choice, const std::vector<int>& place = {});

/// Lets the board show where a mine, an upgrade or a Vessa project is possible. What is marked as payable can be done
/// at once, and nothing else. At the beginning of the player's turn, with a mouse.
void CheckRings(Robot& robot, const Player& player);

/// Points at a planet that the player can settle, and at a building. What the tip says stands there, and costs that.
void CheckTips(Robot& robot, const Player& player, std::minstd_rand& luck);

}  // namespace ulvar
