#pragma once

#include "rules/board/FederationTerms.h"

namespace ulvar::MapController {

/// A set of planet groups: bit i for group i.
using Combination = std::uint32_t;

constexpr Combination BitOf(std::size_t group) { return Combination{1} << group; }

/// The next combination in ascending order that does not hold all of this one.
constexpr Combination NextWithout(Combination combination) { return combination + (combination & -combination); }

int PowerOf(std::span<const PlanetGroup> groups, Combination combination);

/// For combinations of planet groups the fewest satellites that can join them, where the buildings of other groups may
/// help for nothing. No search finds anything cheaper, so this tells which searches would be in vain.
///
/// It is the Steiner tree problem, solved from small combinations to large ones: two trees that meet in a hex make one.
class SatelliteBounds {
public:
    /// Looks at no more than `maxSatellites` satellites.
    SatelliteBounds(const FederationTerms& terms, std::span<const PlanetGroup> groups, int maxSatellites);

    /// Whether so many satellites could join the combination, and for the Rurud their federation with it. Combinations
    /// must be asked for after all their parts. One that can't be joined can't be part of a larger one either.
    bool CanJoin(Combination combination, int maxSatellites);

    /// The fewest satellites of a federation that joins the combination and holds the hex. The combination must have
    /// been found joinable.
    int FewestThrough(Combination combination, int hex);

    /// The fewest satellites of a chain that leads from the hexes to one of the groups, or the federation, in `dest`.
    int FewestBetween(const Bitboard& from, const Bitboard& dest);

private:
    /// What is joined: the groups, behind the federation of the Rurud where there is one.
    using Terminals = std::uint32_t;

    /// A number for every hex, with room for the neighbours of the board's edge, in whole vector registers.
    struct HexCosts {
        static constexpr std::size_t margin = 18;
        static constexpr std::size_t numHexes = 320;

        alignas(16) std::array<std::uint8_t, margin + numHexes + margin + 12> costs;

        std::uint8_t& operator[](int hex) { return costs[static_cast<std::size_t>(hex) + margin]; }
    };
    /// Per hex the cheapest tree that holds it and joins the terminals.
    struct Trees {
        HexCosts costs;
        /// Until then only the hexes where two smaller trees meet are right.
        bool isComplete = false;
    };
    static constexpr std::int32_t none = -1;

    Terminals TerminalsOf(Combination combination) const {
        return extendsFederation_ ? combination << 1 | 1 : combination;
    }
    bool Add(Terminals terminals, int maxSatellites);
    HexCosts JoinParts(Terminals terminals);
    HexCosts& CompleteTrees(Terminals terminals);
    void Spread(HexCosts& costs) const;
    static std::uint8_t Cheapest(const HexCosts& costs);
    static void Lower(HexCosts& __restrict costs, const HexCosts& a, const HexCosts& b, const HexCosts& shared);

    bool extendsFederation_;
    std::uint8_t unreachable_;
    /// What each hex costs: nothing where the player has a building.
    HexCosts prices_;
    std::vector<Bitboard> terminals_;
    /// By terminals the position in trees_.
    std::vector<std::int32_t> positions_;
    std::vector<Trees> trees_;
};

}  // namespace ulvar::MapController
