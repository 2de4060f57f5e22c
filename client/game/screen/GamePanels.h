#pragma once

#include "client/ports/Games.h"

namespace ulvar::GamePanels {

/// Closes the panels and clears everything that belongs to the last game.
void Reset();
/// Shows this game on all boards and panels. The pending question is put later.
void LinkToGame(const GamePtr& game);
void SetRetroLook(bool retro);

}  // namespace ulvar::GamePanels
