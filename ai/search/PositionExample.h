#pragma once

#include "ai/Question.h"
#include "rules/model/Game.h"

namespace ulvar {

/// The networks that can look at positions: a small one for each round that only foresees points, one that looks at the
/// board hex by hex, and a plain one that looks at everything at once.
///
/// The others are on trial: one as the second but with deeper layers, a plain one that sees only the players and the
/// supply, and a pair of nets, of which one looks at each player and one at what the first made of them.
ULVAR_ENUM(NetworkType, Simple, Combo, Unified, Residual, Small, Pair)

/// How a game ended for a player.
struct PlayerResult {
    /// The points, then where they came from, each as a difference to the mean of all players.
    std::vector<float> Points;
    /// The hexes with a structure.
    std::vector<int> Hexes;

    static constexpr int NumPoints = 7;
    ULVAR_RECORD(PlayerResult, Points, Hexes)
};

/// A position as networks see it, with what there is to learn from it.
struct PositionExample {
    int Round = 0;
    /// The seats in the order in which the flags describe the players.
    std::vector<int> Seats;
    /// The flags, packed.
    std::vector<std::uint64_t> Flags;
    /// For simple networks: the counts of each seat instead, and the points that were foreseen for it.
    std::vector<std::vector<int>> Counts;
    std::vector<float> Foreseen;

    /// The classes of the possible moves, and how often a search made each: shares of 1.
    std::vector<int> Moves;
    std::vector<float> MoveShares;
    /// Who made which of them in the end.
    int Mover = 0;
    int MoveMade = -1;

    /// For each seat, once the game has ended.
    std::vector<PlayerResult> Results;

    /// The position alone.
    static PositionExample Of(const Game& game, QuestionKind question, NetworkType type);
    static std::vector<PlayerResult> ResultsOf(const Game& endedGame);

    ULVAR_RECORD(PositionExample, Round, Seats, Flags, Counts, Foreseen, Moves, MoveShares, Mover, MoveMade, Results)
};

}  // namespace ulvar
