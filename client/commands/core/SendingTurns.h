#pragma once

#include "client/commands/core/GameHolder.h"
#include "client/core/Promise.h"

/// How the end of an online turn reaches the platform. Nothing else happens in the game while the turn is on its way,
/// or while the user decides what to do with a turn that didn't arrive.
namespace ulvar {

/// Sends all answers of the turn to the platform. Resolves when the platform has taken them. If it rejects, the turn
/// doesn't end in this copy of the game.
Promise<> SendTurn(GameData& game);

}  // namespace ulvar
