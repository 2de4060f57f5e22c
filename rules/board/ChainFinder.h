#pragma once

#include "rules/board/SatelliteSearch.h"
#include "rules/board/SearchHeap.h"

namespace ulvar::MapController {

/// Finds the cheapest chain of satellites from one set of hexes to another. The order in which it tries starts and
/// neighbours decides between equally cheap ones.
class ChainFinder {
public:
    struct Chain {
        /// The chain with the groups at both ends.
        Bitboard hexes;
        int cost = 0;
        /// The hexes of this chain and of dearer ones that were found before it.
        Bitboard used;
    };

    ChainFinder(const CombinationSearch& search, SatelliteBounds& bounds);

    /// `passable` are buildings outside the combination that cost nothing on the way.
    std::optional<Chain> Find(const Bitboard& starts, const Bitboard& dest, int maxSatellites, Bitboard passable);

private:
    /// Room for the neighbours of the board's edge.
    static constexpr int margin = 18;
    using CostsWithMargin = std::array<std::uint8_t, margin + Bitboard::NUM_HEXES + margin>;

    struct Start {
        int hex;
        /// The satellites still needed; a little less if all of `dest` is near.
        float estimate;
    };
    struct Node {
        std::int16_t hex;
        /// How many passable buildings the chain has not used.
        std::int16_t passableLeft;
    };

    void Prepare(const Bitboard& starts, const Bitboard& dest);
    Start TakeNearestStart();
    std::optional<Chain> FindFrom(int start, int maxSatellites, const Bitboard& passable);
    void Expand(const Node& node, const std::array<int, 6>& neighborOrder, int maxSatellites, const Bitboard& passable);
    Bitboard ChainTo(int hex) const;
    std::uint8_t& CostOf(int hex) { return costs_[hex + margin]; }

    const CombinationSearch& search_;
    SatelliteBounds& bounds_;
    Bitboard dest_;
    std::vector<Start> starts_;
    std::array<std::uint8_t, Bitboard::NUM_HEXES> distances_;
    /// By hex the satellites of the cheapest chain so far, from whichever start; 0 where no satellite may lie.
    CostsWithMargin costs_;
    CostsWithMargin initialCosts_{};
    /// The hex before this one on the chain, or -1 at its start.
    std::array<std::int16_t, Bitboard::NUM_HEXES> cameFrom_;
    SearchHeap<Node> queue_;
};

}  // namespace ulvar::MapController
