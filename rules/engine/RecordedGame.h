#pragma once

#include "rules/model/Game.h"
#include "rules/protocol/OnlineGames.h"

namespace ulvar {

/// The game that a stored online game describes: created from its set-up, started, and played again by its messages. It
/// stands where the stored one stood. Throws the error of the first message that fails, with its place in the turn.
Game RebuildGame(const TurnStepAdditionalDataTuple& stored, Clock utcNow);
/// The same for a game that has been created from its set-up already.
Game RebuildGame(const TurnStepAdditionalDataTuple& stored, Game game);

/// Gives recorded messages the id of their game. Stored games have messages without it: those that nobody but their
/// sender had to hear of.
void AddMissingGameIds(Game& game);

}  // namespace ulvar
