#pragma once

#include "tests/robot/Robot.h"

#include <random>

namespace ulvar {

struct Player;

/// Lets the board show where a mine, an upgrade or a Vessa project is possible. What is marked as payable can be done
/// at once, what takes an exchange after one, and nothing else. The bar names the price of one of them. At the
/// beginning of the player's turn, with a mouse.
void CheckRings(Robot& robot, const Player& player, std::minstd_rand& luck);

/// Points at a planet that the player can settle, and at a building. What the tip says stands there, and costs that.
void CheckTips(Robot& robot, const Player& player, std::minstd_rand& luck);

}  // namespace ulvar
