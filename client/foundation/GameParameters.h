#pragma once

#include <vector>

namespace ulvar {

/// What this edition of the game offers: the kinds of games, the number of players, and the levels of computer players.
///
///     if (GameParameters::Current().AllowScenarios) ...
struct GameParameters {
    /// The parameters of this copy. For developers they are different.
    static const GameParameters& Current();

    int MinPlayerCount = 2;
    int MaxPlayerCount = 4;

    /// The level of a computer player that joins a game without having been chosen.
    int DefaultAi = 2;
    /// The levels that come first when a list shows them. All other levels follow in their own order.
    std::vector<int> AiDifficultyOrder;

    // What the menus offer. Everything except local games and scenarios needs the platform.
    bool AllowLocalGames = true;
    bool AllowScenarios = true;
    bool AllowLobbys = false;
    bool AllowTournaments = false;
    bool AllowRankedGames = false;
    bool AllowCasualGames = false;

    bool AllowPlanning = true;
    bool AllowToggleDeviceView = true;
    bool ParentalGate = false;
};

/// The rank whose frame is shown around a computer player's picture. A stronger level has a higher rank.
int RankOfComputer(int level);

}  // namespace ulvar
