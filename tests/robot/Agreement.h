#pragma once

#include "client/board/BoardLook.h"
#include "tests/robot/Robot.h"

namespace ulvar {

// What the screen says about the game on it is true. Each throws a DeadEnd that names what is wrong.

void Expect(const QString& what, const QString& shown, const QString& expected);
void Expect(const QString& what, int shown, int expected);

/// Resources, power and points of every player.
void CheckStrips(Robot& robot);
/// Whose buildings stand where, on the board or on a plan of it.
void CheckBoard(const BoardLook& look, const Game& game);

}  // namespace ulvar
