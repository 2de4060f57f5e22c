#pragma once

#include "client/commands/core/GameHolder.h"

/// Who sits where in a local game.
namespace ulvar::Seats {

/// Gives the seats of a saved game to the computer and to the people at this device, as they were.
void TakeAgain(GameData& game);

/// Gives each player the picture that lists and profiles show: the account's own, or one for guests or computers. A
/// guest who has a picture keeps it.
void GivePictures(GameData& game);

}  // namespace ulvar::Seats
