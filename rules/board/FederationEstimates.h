#pragma once

#include "rules/board/SatelliteBounds.h"

namespace ulvar::MapController {

/// Guesses from how planet groups lie what a federation of them costs. Computer players that look ahead use it in place
/// of a search.
class FederationEstimates {
public:
    FederationEstimates(const FederationParts& parts, std::span<const PlanetGroup> groups);

    /// None when it passes the budget.
    std::optional<int> Cost(Combination combination, int maxSatellites) const;
    /// Whether the cost of any combination with so much power stays in the budget.
    bool AnyWithin(int neededPower, int maxSatellites) const;

private:
    /// How far hexes reach: by each coordinate, and by the sum of both, the distance of the furthest one from the one
    /// and the other end of the board.
    using Reach = std::array<std::uint8_t, 8>;
    struct Group {
        int numHexes;
        int power;
        Reach reach;
        /// What the distance from the federation of the Rurud adds.
        double distanceCost;
    };

    /// A combination to which groups are added one by one, in ascending order.
    struct Growing {
        Combination combination = 0;
        int numHexes = 0;
        int power = 0;
        Reach reach{};
    };

    bool AnyGrownWithin(const Growing& from, std::size_t next, int neededPower, int maxSatellites) const;
    static double CostOfNew(int numHexes, const Reach& reach);
    double CostOfNew(Combination combination) const;
    double CostOfExtension(Combination combination) const;
    bool CanTouchAll(Combination combination, int numSatellites) const;

    /// The size of the federation that is extended, 0 for a new one.
    int numFederationHexes_;
    std::vector<Group> groups_;
    /// What the groups from each one on have together.
    struct Rest {
        int numHexes = 0;
        int power = 0;
    };
    std::vector<Rest> rests_;
};

/// A set of the estimated size: the planets and the first free hexes of the board.
Bitboard EstimatedFederation(const UlvarMap& map, const FederationTerms& terms, const Bitboard& planets, int cost);

}  // namespace ulvar::MapController
