/*
 * Chooses among three fixed sets of parameters at every call, so the answer follows the options
 * and the developer setting while the program runs.
 */
#include "client/foundation/GameParameters.h"

#include "client/core/Options.h"
#include "client/ports/online/Diagnostics.h"

#include <algorithm>

namespace ulvar {

const GameParameters& GameParameters::Current() {
    static const GameParameters alone;
    static const GameParameters online{
        .AllowLobbys = true, .AllowTournaments = true, .AllowRankedGames = true, .AllowCasualGames = true};
    // Those who try things out don't wait for good moves.
    static const GameParameters developers = [] {
        GameParameters parameters = online;
        parameters.DefaultAi = 0;
        return parameters;
    }();
    // Comes before the look at the hub, so developers have the online menus even without one.
    if (ports::DebugViewManager::IsThere() && ports::DebugViewManager::Instance().Developer()) return developers;
    return Options<ConnectionOptions>().ApiSettings.CoreHub.isEmpty() ? alone : online;
}

int RankOfComputer(int level) {
    constexpr int ranksPerFrame = 6;
    // With a DefaultAi of 2, level 1 gives 0, level 2 gives 6, and level 3 or higher gives 12.
    return ranksPerFrame * std::clamp(level - GameParameters::Current().DefaultAi + 1, 0, 2);
}

}  // namespace ulvar
