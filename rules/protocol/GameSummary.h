#pragma once

#include "rules/model/Game.h"
#include "rules/protocol/OnlineGames.h"

namespace ulvar {

/// What lists of games show of this one.
CompactGame Summarize(const Game& game);
CompactGameState SummarizeState(const Game& game);

}  // namespace ulvar
