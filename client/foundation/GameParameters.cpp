#include "client/foundation/GameParameters.h"

#include "client/core/Options.h"

namespace ulvar {

const GameParameters& GameParameters::Current() {
    static const GameParameters alone;
    static const GameParameters online{
        .AllowLobbys = true, .AllowTournaments = true, .AllowRankedGames = true, .AllowCasualGames = true};
    return Options<ConnectionOptions>().ApiSettings.CoreHub.isEmpty() ? alone : online;
}

}  // namespace ulvar
