#pragma once

#include "client/ports/Games.h"

/// The boards and panels of the game screen, all at once.
namespace ulvar::GamePanels {

/// Closed, and without anything of the last game.
void Reset();
/// Showing this game. Its pending decision is put later.
void LinkToGame(const GamePtr& game);
void SetRetroLook(bool retro);

}  // namespace ulvar::GamePanels
