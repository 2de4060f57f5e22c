#pragma once

#include "rules/model/Game.h"

namespace ulvar {

/// Plays the music of the player's faction, and after it that of the home planet of whoever watches.
void PlayMusicOf(const Player& player, const Game& game);

}  // namespace ulvar
