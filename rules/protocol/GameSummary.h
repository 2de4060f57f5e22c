#pragma once

#include "rules/model/Game.h"
#include "rules/protocol/OnlineGames.h"

namespace ulvar {

/// What lists of games show of this one.
CompactGame Summarize(const Game& game);

/// What a device keeps of a game on its disk. The platform's lists don't know the planets.
struct LocalGameSummary : CompactGame {
    /// The hexes of those that nobody has settled; nothing in summaries of older versions.
    std::optional<std::vector<int>> FreePlanets;
    ULVAR_DERIVED_RECORD(LocalGameSummary, CompactGame, FreePlanets)
};
LocalGameSummary SummarizeLocal(const Game& game);

}  // namespace ulvar
