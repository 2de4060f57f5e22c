#pragma once

#include "rules/model/board/SatelliteBounds.h"

/// Which satellites join one combination of a player's planet groups.
namespace ulvar::MapController {

/// One combination to be joined, for the Rurud together with their federation.
struct CombinationSearch {
    const FederationTerms& terms;
    /// All groups of the player, nearest to the weighted centre first, and which of them to join.
    std::span<const PlanetGroup> groups;
    Combination combination;
    /// The first federation found will do.
    bool dontNeedBest = false;

    bool ExtendsFederation() const { return terms.RurudFed.isNotEmpty(); }
    bool IsTarget(std::size_t group) const { return (combination & BitOf(group)) != 0; }
    Bitboard Targets() const;
    Bitboard OtherGroups() const;
};

/// One federation, put together from shortest chains; empty when none is found. Cheap, but not always the cheapest.
/// `maxSatellites` is the budget and becomes the cost. The bounds must know the combination.
Bitboard SpanningTree(const CombinationSearch& search, SatelliteBounds& bounds, int& maxSatellites);

/// Every cheapest federation that a search over growing sets of hexes meets, some of them more than once. The first
/// ones may cost more than `maxSatellites` says in the end.
std::vector<Bitboard> CheapestFederations(const CombinationSearch& search, int& maxSatellites);

/// Guesses the cost from how the groups lie, for computer players that look ahead. None when it passes the budget.
std::optional<int> EstimatedCost(const CombinationSearch& search, int maxSatellites);
/// A set of the estimated size: the groups and the first free hexes of the board.
Bitboard EstimatedFederation(const UlvarMap& map, const CombinationSearch& search, int cost);

}  // namespace ulvar::MapController
