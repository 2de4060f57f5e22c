#pragma once

#include <vector>

namespace ulvar {

/// What this edition of the game offers: kinds of play, limits, and computer players by their level.
///
///     if (GameParameters::Current().AllowScenarios) ...
struct GameParameters {
    /// Developers have parameters of their own.
    static const GameParameters& Current();

    int MinPlayerCount = 2;
    int MaxPlayerCount = 4;

    /// Of a computer player who joins without having been chosen.
    int DefaultAi = 2;
    /// In which order lists show the levels; the others follow in their own.
    std::vector<int> AiDifficultyOrder;

    // What the menus offer. All but local games and scenarios needs the platform.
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

/// The frame around a computer player's picture, as that of a person's rank: it shows how strong the level is.
int RankOfComputer(int level);

}  // namespace ulvar
