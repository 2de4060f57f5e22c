/*
 * Derives rule choices from a game's network record and game type.
 */
#include "rules/model/RulesVersion.h"

namespace ulvar::GameLogicController {

// Version 0 passes here as newest, whereas VersionOrOldest hands the same 0 on as oldest.
bool IsMinimumVersion(const Game& game, int version) {
    return !game.NetworkGameInfos || game.NetworkGameInfos->Version == 0 || game.NetworkGameInfos->Version >= version;
}

int VersionOrOldest(const Game& game) { return game.NetworkGameInfos ? game.NetworkGameInfos->Version : 0; }

bool IsSimultaneousAuction(const Game& game) { return game.MetaGameInfos.GameType != GameType::Local; }

}  // namespace ulvar::GameLogicController
