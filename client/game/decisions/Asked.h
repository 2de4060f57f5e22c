#pragma once

#include "client/commands/core/GameHolder.h"

namespace ulvar {

/// The game on screen. Throws when there is none.
inline const Game& AskedGame() { return *GameHolder::Instance().CurrentGame().Data; }

/// The player whose answer the game waits for, or nullptr. The pointer is good for the current call only, because undo
/// puts another game in place.
inline const Player* AskedPlayerOrNull() {
    const GameData* game = GameHolder::CurrentGameOrNull();
    if (!game || game->Data->AwaitingInputFromPlayers.empty()) return nullptr;
    return game->Data->Players.Find(game->Data->AwaitingInputFromPlayers.front());
}

}  // namespace ulvar
