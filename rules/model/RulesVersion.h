#pragma once

#include "rules/model/Game.h"

/// Which rules a game is played under.
namespace ulvar::GameLogicController {

/// The version of the rules that new games are played under. Every game that is started carries it.
constexpr int LogicVersion = 42;
/// The releases of the platform's library and of these rules, as new games and bug reports name them.
constexpr std::string_view BaseLibraryVersion = "0.1.202.0";
constexpr std::string_view GameLibraryVersion = "0.1.790.0";

/// Whether the game plays under this version of the rules or a later one. Unversioned games count as newest.
bool IsMinimumVersion(const Game& game, int version);
/// The recorded version for rules that count an unversioned game as the oldest: 0 then.
int VersionOrOldest(const Game& game);

/// Whether all players bid at once in a faction auction: everywhere but in local games.
bool IsSimultaneousAuction(const Game& game);

}  // namespace ulvar::GameLogicController
