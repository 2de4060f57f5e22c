#include "rules/board/ChainFinder.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

/// The hexes inside the smallest hexagon around the points, or inside and on it.
Bitboard InternalWaypoints(const Bitboard& points, bool keepOutsideBorder) {
    int minX = 99, maxX = -99, minY = 99, maxY = -99, minSum = 99, maxSum = -99;
    for (int hex : Hexes(points)) {
        const auto [x, y] = GetCoordinate(hex);
        minX = std::min(minX, x), maxX = std::max(maxX, x);
        minY = std::min(minY, y), maxY = std::max(maxY, y);
        minSum = std::min(minSum, x + y), maxSum = std::max(maxSum, x + y);
    }
    const int inset = keepOutsideBorder ? 0 : 1;
    Bitboard inside;
    for (int y = minY + inset; y <= maxY - inset; ++y)
        for (int x = std::max(minX, minSum - y) + inset; x <= std::min(maxX, maxSum - y) - inset; ++x)
            inside.turnOn(GetHexId({x, y}));
    return inside;
}

/// Grows a tree from one start hex after the other and keeps the cheapest.
class TreeSearch {
public:
    TreeSearch(const CombinationSearch& search, SatelliteBounds& bounds)
        : search_(search),
          bounds_(bounds),
          chains_(search, bounds),
          budget_(search.maxSatellites),
          points_(search.terms.RurudFed | search.Targets()),
          waypoints_(InternalWaypoints(points_, search.ExtendsFederation())),
          untouched_(search.OtherGroups()),
          passable_(untouched_ & Bitboard::WithinOne(waypoints_)) {}

    std::optional<BitboardAndCost> Find() {
        const int numParts = std::popcount(search_.combination) + (search_.ExtendsFederation() ? 1 : 0);
        if (numParts == 2) {
            const auto chain = chains_.Find(FirstTarget(), points_ & ~FirstTarget(), budget_, passable_);
            return chain ? std::optional(BitboardAndCost{chain->hexes, chain->cost}) : std::nullopt;
        }
        GrowFromSatellites();
        if (!search_.ExtendsFederation()) GrowFromFirstTarget();
        return best_;
    }

private:
    const Bitboard& FirstTarget() const { return search_.groups[std::countr_zero(search_.combination)].Bitboard; }

    /// Whether the budget could suffice for a tree with this hex.
    bool IsPromising(int hex) const { return bounds_.FewestThrough(search_.combination, hex) <= budget_; }

    Bitboard Promising(const Bitboard& starts) const {
        Bitboard promising;
        for (int hex : Hexes(starts))
            if (IsPromising(hex)) promising.turnOn(hex);
        return promising;
    }

    Bitboard StartSatellites() const {
        const Bitboard starts = waypoints_ & ~points_ & ~search_.terms.forbidden;
        return search_.ExtendsFederation() ? starts & Bitboard::WithinOne(search_.terms.RurudFed) : starts;
    }

    /// Grows one tree from each satellite that could be part of the federation. What a tree touches or uses is lost to
    /// the trees after it, even if it is never finished. So a start that can't lead to anything cheaper can be left out
    /// only when its tree would take nothing away from the promising ones to come.
    void GrowFromSatellites() {
        const Bitboard starts = StartSatellites();
        Bitboard promisingLeft = Promising(starts);
        for (int start : Hexes(starts)) {
            if (!promisingLeft.isNotEmpty()) return;
            const bool isPromising = promisingLeft.bitOn(start);
            promisingLeft.turnOff(start);

            const Bitboard neighbours = Bitboard::WithinDistance(start, 1);
            const Bitboard touched = search_.GroupsWith(neighbours & untouched_);
            untouched_ &= ~touched;
            if (!isPromising && !Bitboard::hasOverlap(untouched_, Bitboard::WithinOne(promisingLeft))) continue;

            const Bitboard tree = search_.terms.RurudFed | Bitboard(start) | touched;
            const Bitboard targets = search_.GroupsWith(neighbours & points_ & ~tree);
            const bool isCheapest = Grow(tree | targets, 1, passable_ & ~touched);
            if (isCheapest) promisingLeft = Promising(promisingLeft);
        }
    }

    void GrowFromFirstTarget() {
        if (IsPromising(Bitboard::bitscan(FirstTarget()))) Grow(FirstTarget(), 0, passable_);
    }

    /// Adds chain after chain until all targets are joined. False when that gets no cheaper than the best tree.
    bool Grow(Bitboard tree, int cost, Bitboard passable) {
        while (true) {
            const Bitboard missing = points_ & ~tree;
            if (!missing.isNotEmpty()) break;
            const auto chain = chains_.Find(tree, missing, budget_ - cost, passable);
            if (!chain) return false;
            tree |= chain->hexes;
            cost += chain->cost;
            passable &= ~chain->used;
            untouched_ &= ~chain->used;
        }
        if (best_ && cost >= best_->cost) return false;
        best_ = {tree, cost};
        budget_ = cost - 1;
        return true;
    }

    const CombinationSearch& search_;
    SatelliteBounds& bounds_;
    ChainFinder chains_;
    int budget_;
    /// The hexes to be joined.
    Bitboard points_;
    Bitboard waypoints_;
    /// Buildings outside the combination that no tree has touched yet.
    Bitboard untouched_;
    /// Those near the waypoints: they cost nothing on the way.
    Bitboard passable_;
    std::optional<BitboardAndCost> best_;
};

}  // namespace

std::optional<BitboardAndCost> SpanningTree(const CombinationSearch& search, SatelliteBounds& bounds) {
    if (std::has_single_bit(search.combination) && !search.ExtendsFederation())
        return BitboardAndCost{search.Targets(), 0};
    if (search.maxSatellites == 0) return std::nullopt;
    return TreeSearch(search, bounds).Find();
}

}  // namespace ulvar::MapController
