#pragma once

#include "rules/model/PlatformRecords.h"

#include <span>

/// How rated games change what their players are worth. Both ways come to the same result on every machine: the order
/// of each operation and the rounding of halves to the even neighbour belong to them.
namespace ulvar {

// Estimates with an uncertainty, which shrinks with every game. People see the estimate less three times that.

inline constexpr PlayerRank NewPlayer{.Uncertainty = 350, .HiddenRating = 1050, .PublicRating = 0};

int PublicRatingOf(const PlayerRank& rank);

/// Gives everybody in a game the new rank. It needs the current rank, the position (the greater, the better) and who
/// ran out of time, which leaves the uncertainty as it was.
void DoRankAdjustment(std::span<MatchResult> players, bool enforceMinimumUncertainty = true);

/// After the game, and before it. Results of another rating system have no such ranks: they throw.
const PlayerRank& CurrentRankOf(const MatchResult& result);
const PlayerRank& OldRankOf(const MatchResult& result);

// Points with named bands

struct ELORank {
    int MinValue = 0;
    int MaxValue = 0;
    Text Title;
    /// Whoever is in this band loses nothing.
    bool PointLossBlock = false;
    int InactivePenalty = 0;
    /// How much a single game weighs.
    int K = 0;
    ULVAR_RECORD(ELORank, MinValue, MaxValue, Title, PointLossBlock, InactivePenalty, K)
};

struct ELOManager {
    int StartPoints = 0;
    std::vector<ELORank> Ranks;
    /// Whoever has that many points more is expected to win ten games out of eleven.
    double diff = 400;
    ULVAR_RECORD(ELOManager, StartPoints, Ranks, diff)

    /// The first band that holds so many points, or nothing.
    const ELORank* GetRank(double rankingPoints) const;
    /// Rates everybody against everybody, in order: later pairs meet with the points that earlier ones have left.
    void DoMatch(std::span<MatchResult> players) const;
    /// Throws when no band holds the points of one of them, before or after, and changes nothing then.
    void AdjustPoints(MatchResult& p1, MatchResult& p2) const;
};

}  // namespace ulvar
