#pragma once

#include "rules/model/board/FederationTerms.h"

namespace ulvar::MapController {

/// A set of planet groups: bit i for group i.
using Combination = std::uint32_t;

constexpr Combination BitOf(std::size_t group) { return Combination{1} << group; }

/// For combinations of planet groups the fewest satellites that can join them. No search finds anything cheaper, so
/// this tells which searches are in vain.
class SatelliteBounds {
public:
    /// A number for every hex of the board, with room for the neighbours of its edge.
    class HexCosts {
    public:
        static constexpr int margin = 18;
        static constexpr int numHexes = 320;

        std::uint8_t operator[](int hex) const { return costs[static_cast<std::size_t>(hex + margin)]; }
        std::uint8_t& operator[](int hex) { return costs[static_cast<std::size_t>(hex + margin)]; }

        alignas(16) std::array<std::uint8_t, margin + numHexes + margin + 12> costs;
    };

    /// Looks at no more than `maxSatellites` satellites.
    SatelliteBounds(const FederationTerms& terms, std::span<const PlanetGroup> groups, int maxSatellites);

    /// Whether so many satellites could join the combination, and for the Rurud their federation with it. Every part of
    /// it that can be joined must have been asked for before.
    bool CanJoin(Combination combination, int maxSatellites);

    /// The fewest satellites of a federation that joins the combination and holds the hex. The combination must have
    /// been joinable.
    int FewestThrough(Combination combination, int hex) const { return costs_[TableOf(combination)][hex]; }

    /// The fewest satellites of a chain that leads from the hexes to one of the groups, or the federation, in `dest`.
    int FewestBetween(const Bitboard& from, const Bitboard& dest) const;

private:
    /// Terminals are the groups, behind the Rurud federation where there is one.
    using Terminals = std::uint32_t;
    static constexpr std::int32_t noTable = -1;

    Terminals TerminalsOf(Combination combination) const {
        return extendsFederation_ ? combination << 1 | 1 : combination;
    }
    std::size_t TableOf(Combination combination) const {
        return static_cast<std::size_t>(tables_[TerminalsOf(combination)]);
    }
    bool Add(Terminals terminals, int maxSatellites);
    HexCosts JoinParts(Terminals terminals) const;
    void Spread(HexCosts& costs) const;

    bool extendsFederation_;
    std::uint8_t unreachable_;
    /// What each hex costs: nothing where the player has a building.
    HexCosts weights_;
    std::vector<Bitboard> terminals_;
    std::vector<std::int32_t> tables_;
    std::vector<HexCosts> costs_;
};

}  // namespace ulvar::MapController
