#pragma once

#include "rules/board/SatelliteBounds.h"

#include <ostream>

/// Which satellites join one combination of a player's planet groups.
namespace ulvar::MapController {

/// One combination to be joined, for the Rurud together with their federation.
struct CombinationSearch {
    const FederationTerms& terms;
    /// All groups of the player, nearest to the weighted centre first, and which of them to join.
    std::span<const PlanetGroup> groups;
    Combination combination;
    int maxSatellites;
    /// The first way found will do.
    bool dontNeedBest;
    /// Gets the sets of hexes that were still to be tried when a thorough search ended.
    std::ostream* log = nullptr;

    bool ExtendsFederation() const { return terms.RurudFed.isNotEmpty(); }
    Bitboard Targets() const;
    Bitboard OtherGroups() const;
    /// Every group, target or not, that has one of the hexes.
    Bitboard GroupsWith(const Bitboard& hexes) const;
};

/// One federation, put together from shortest chains. Cheap, but not always the cheapest, and sometimes none although
/// there is one. The bounds must know that the combination can be joined.
std::optional<BitboardAndCost> SpanningTree(const CombinationSearch& search, SatelliteBounds& bounds);

/// Federations that cost the same. The first ones of a thorough search may be dearer.
struct FederationsAndCost {
    std::vector<Bitboard> federations;
    int cost = 0;
};

/// Every cheapest federation that a search over growing sets of hexes meets, some of them more than once.
FederationsAndCost CheapestFederations(const CombinationSearch& search);

}  // namespace ulvar::MapController
