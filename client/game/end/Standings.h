#pragma once

#include "rules/model/Game.h"

namespace ulvar {

/// How the players would stand if the game ended now. It is worked out on a copy, so the game itself stays as it is.
struct Standings {
    /// A place in the ranking of a final scoring.
    struct Place {
        /// The id of the player, or an empty id for the neutral competitor.
        Guid PlayerId;
        int Value = 0;
        int Points = 0;
        bool operator==(const Place&) const = default;
    };
    /// The rankings of both final scorings, best first.
    std::array<std::vector<Place>, 2> FinalScorings;
    Dictionary<Guid, UlvarScoreDetail> Scores;

    explicit Standings(const Game& game);
    /// The players by their total, best first. Equal totals are in seat order, and those who gave up come last.
    std::vector<Guid> BestFirst() const;

private:
    std::vector<Guid> gaveUp_;

    static std::vector<Place> RankingOf(const Game& scored, std::size_t finalScoring);
};

}  // namespace ulvar
