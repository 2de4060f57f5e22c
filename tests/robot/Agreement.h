#pragma once

#include "tests/robot/Robot.h"

namespace ulvar {

// What the screen says about the game on it is true. Each throws a DeadEnd that names what is wrong.

/// The final ranking: who is where, with how many points.
void CheckRanking(Robot& robot);
/// Resources, power and points of every player.
void CheckStrips(Robot& robot);
/// Whose buildings stand where.
void CheckBoard(Robot& robot);

}  // namespace ulvar
