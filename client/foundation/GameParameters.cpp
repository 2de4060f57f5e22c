#include "client/foundation/GameParameters.h"

#include "client/ports/online/Diagnostics.h"

namespace ulvar {

const GameParameters& GameParameters::Current() {
    static const GameParameters shipped;
    static const GameParameters developers{
        .AllowLobbys = true, .AllowTournaments = true, .AllowRankedGames = true, .AllowCasualGames = true};
    return ports::DebugViewManager::Instance().Developer() ? developers : shipped;
}

}  // namespace ulvar
