#pragma once

#include "client/commands/core/GameHolder.h"

/// Who sits where in a local game.
namespace ulvar::Seats {

/// Gives the seats of a stored game to the computer and to the people at this device, as they were.
void TakeAgain(GameData& game);

/// Gives everybody the picture that lists and profiles show: the account's own, or one of the guests' or the
/// computers'. Guests who have one keep it.
void GivePictures(GameData& game);

}  // namespace ulvar::Seats
