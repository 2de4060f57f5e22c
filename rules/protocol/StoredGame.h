#pragma once

#include "rules/model/Game.h"

/// Games as files and peers keep them.
namespace ulvar {

std::string SaveGame(const Game& game);

/// The saved game, which plays on like the one that was saved. Its clock is still missing. Throws a JsonError for a
/// text that is no game, and for a game that could not be played.
Game LoadGame(std::string_view json);

}  // namespace ulvar
