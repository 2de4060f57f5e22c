/*
 * Joins the target groups of a combination, or an existing federation with them, into one
 * connected set of hexes and reports how many satellites that costs. When just two things must be
 * joined, one chain is enough; otherwise trees grow chain by chain, first from single satellites
 * and then from the first target. Chains come from a best-first search in which a free hex costs 1
 * and a building of another group inside the search area costs 0. Each finished tree lowers the
 * shared budget, and otherNonFed_ shrinks as well, so the order of attempts affects the result.
 */
#include "rules/model/board/SatelliteSearch.h"
#include "rules/model/board/SearchHeap.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

// Marks a free hex not reached yet and a tree not found yet, so it must exceed any real cost and
// fit in the 8-bit cost arrays.
constexpr int notFound = 99;
constexpr int maxDistance = 17;
// Equals the largest step to a neighbour in Expand, so a step off either end of the board still
// lands inside the padded arrays.
constexpr int margin = 18;

// Keeps the smaller value per hex, so calling it once for each target leaves the distance to the
// nearest target.
void Lower(std::array<std::uint8_t, Bitboard::NUM_HEXES>& __restrict distances,
           const std::array<std::uint8_t, Bitboard::NUM_HEXES>& others) {
    for (std::size_t i = 0; i < 304; ++i) distances[i] = distances[i] < others[i] ? distances[i] : others[i];
}

/// The hexes inside the smallest hexagon around the points.
Bitboard InternalWaypoints(const Bitboard& points, bool keepOutsideBorder) {
    // The hexagon is bounded by the ranges of x, y and x + y. With an inset of 1 the points (0,0)
    // and (2,2) leave just (1,1); with an inset of 0 they give nine hexes, border included.
    // Without points the ranges stay inverted and the result is empty.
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
        for (int x = std::max(minX + inset, minSum + inset - y); x <= std::min(maxX - inset, maxSum - inset - y); ++x)
            inside.turnOn(GetHexId({x, y}));
    return inside;
}

/// Finds shortest chains of free hexes. Buildings of other groups inside the search area are passed for nothing.
class ChainFinder {
public:
    ChainFinder(const CombinationSearch& search, SatelliteBounds& bounds) : search_(search), bounds_(bounds) {
        for (int hex : Hexes(~search.terms.forbidden)) unvisited_[static_cast<std::size_t>(hex + margin)] = notFound;
    }

    /// The cheapest chain from any hex of `starts` to `dest`, with the groups at its ends; empty when there is none.
    /// `cost` is the budget and becomes the cost. Buildings on the chain leave both sets of passable ones.
    Bitboard Find(const Bitboard& starts, const Bitboard& dest, int& cost, Bitboard& otherNonFed, Bitboard& inside) {
        const int fewest = bounds_.FewestBetween(starts, dest);
        if (fewest > cost) return {};
        dest_ = dest;
        distances_.fill(maxDistance);
        for (int hex : Hexes(dest)) Lower(distances_, Bitboard::DISTANCE_BETWEEN[static_cast<std::size_t>(hex)]);
        // Costs are reset once per call and then shared by all starts, so a later start continues
        // only where it is strictly cheaper than the earlier ones.
        costs_ = unvisited_;
        for (int hex : Hexes(starts)) CostOf(hex) = 0;
        ListStarts(starts);
        const int insideCount = Bitboard::bitcount(inside);
        Bitboard result;
        int bound = cost;
        while (const Start* start = NextStart()) {
            // Starts come in order of estimate and each building inside saves at most one
            // satellite, so no later start can fit either. With bound 2 and one building, a start
            // whose targets are all 5 away has estimate 3.88, above 3, and ends the loop. The
            // count dates from before any chain used buildings, so it can only be too generous.
            if (start->estimate > static_cast<float>(bound + insideCount)) break;
            int limit = bound;
            const Bitboard chain = FindFrom(start->hex, limit, otherNonFed, inside);
            if (!chain.isNotEmpty()) continue;
            result = chain;
            cost = limit;
            bound = limit - 1;
            if (bound == 0 || cost == fewest || search_.dontNeedBest) break;
        }
        return result;
    }

private:
    struct Start {
        int hex;
        float estimate;
    };
    struct Node {
        std::int16_t hex;
        /// How many of the buildings inside the search area are still unused.
        std::int16_t insideCount;
    };

    void ListStarts(const Bitboard& starts) {
        starts_.clear();
        for (int hex : Hexes(starts)) {
            const auto& distances = Bitboard::DISTANCE_BETWEEN[static_cast<std::size_t>(hex)];
            int nearest = 17;
            int furthest = 0;
            for (int target : Hexes(dest_)) {
                nearest = std::min<int>(nearest, distances[static_cast<std::size_t>(target)]);
                furthest = std::max<int>(furthest, distances[static_cast<std::size_t>(target)]);
            }
            // The nearest distance less one is the number of hexes in between. The small terms
            // break ties in favour of the start whose furthest target is closer, and up to
            // distance 17 they never raise the estimate: nearest 3 and furthest 5 give 2 - 0.17 +
            // 0.05 = 1.88, furthest 7 gives 1.90.
            starts_.push_back({hex, static_cast<float>(nearest - 1) - 0.17f + static_cast<float>(furthest) * 0.01f});
        }
    }

    /// The nearest start that was not tried yet, the lowest hex among equals.
    const Start* NextStart() {
        if (starts_.empty()) return nullptr;
        const auto next = std::ranges::min_element(starts_, {}, &Start::estimate);
        // Copied before the erase, which invalidates the iterator; the returned pointer holds its
        // value until the next call.
        current_ = *next;
        starts_.erase(next);
        return &current_;
    }

    // Searches by cost plus estimate and returns the chain merged with the groups at its ends, not
    // the bare chain. On success maxDist becomes the cost; on failure it and both sets stay
    // unchanged.
    Bitboard FindFrom(int start, int& maxDist, Bitboard& otherNonFed, Bitboard& inside) {
        const std::array<int, 6> neighborOrder = ChangeDirectionListToNeighborList(
            SortedDirectionList(GetCoordinate(start), GetCoordinate(FurthestTarget(start, dest_))));
        cameFrom_[static_cast<std::size_t>(start)] = -1;
        queue_.clear();
        queue_.Enqueue({static_cast<std::int16_t>(start), static_cast<std::int16_t>(Bitboard::bitcount(inside))}, 0);

        Bitboard result;
        int resultSize = 0;
        int end = -1;
        while (!queue_.empty()) {
            const auto [node, priority] = queue_.Dequeue();
            // After the first hit maxDist is that chain's cost, so the loop goes on just through
            // equally cheap nodes. This relies on the heap giving out the lowest priority first.
            if (priority > maxDist) break;
            const Bitboard reached = Bitboard::WithinDistance(node.hex, 1) & dest_;
            if (!reached.isNotEmpty()) {
                Expand(node, neighborOrder, maxDist, inside);
                continue;
            }
            // Among equally cheap chains the one that joins the most hexes wins.
            const Bitboard joined = ChainTo(node.hex) | GroupsWith(reached | Bitboard(start));
            const int size = Bitboard::bitcount(joined);
            if (size <= resultSize) continue;
            maxDist = priority;
            end = node.hex;
            result = joined;
            resultSize = size;
        }
        if (end > 0) {
            const Bitboard used = ChainTo(end);
            otherNonFed &= ~used;
            inside &= ~used;
        }
        return result;
    }

    void Expand(const Node& node, const std::array<int, 6>& neighborOrder, int maxDist, const Bitboard& inside) {
        static constexpr std::array<int, 6> offsets{-18, -17, -1, 1, 17, 18};
        const int costHere = CostOf(node.hex);
        for (int slot : neighborOrder) {
            const int next = node.hex + offsets[static_cast<std::size_t>(slot)];
            // Blocked hexes cost 0 from the outset.
            if (CostOf(next) <= costHere) continue;
            const int price = inside.bitOn(next) ? 0 : 1;
            const int cost = costHere + price;
            if (cost > maxDist || cost >= CostOf(next)) continue;
            CostOf(next) = static_cast<std::uint8_t>(cost);
            cameFrom_[static_cast<std::size_t>(next)] = node.hex;
            // Falls by one on a building and stays the same on a paid hex: from 2, price 0 gives 1
            // and price 1 gives 2.
            const int insideCount = node.insideCount - 1 + price;
            // Assumes that every remaining building lies on the way, so it doesn't overestimate.
            // At distance 5 with one building left it is 5 - 1 - 1 = 3, and with a cost of 2 the
            // priority is 5.
            const int estimate = std::max(0, distances_[static_cast<std::size_t>(next)] - 1 - insideCount);
            queue_.Enqueue({static_cast<std::int16_t>(next), static_cast<std::int16_t>(insideCount)}, cost + estimate);
        }
    }

    std::uint8_t& CostOf(int hex) { return costs_[static_cast<std::size_t>(hex + margin)]; }

    Bitboard ChainTo(int hex) const {
        Bitboard chain;
        for (; hex > 0; hex = cameFrom_[static_cast<std::size_t>(hex)]) chain.turnOn(hex);
        return chain;
    }

    Bitboard GroupsWith(const Bitboard& hexes) const {
        Bitboard result;
        for (const PlanetGroup& group : search_.groups)
            if (Bitboard::hasOverlap(group.Bitboard, hexes)) result |= group.Bitboard;
        return result;
    }

    const CombinationSearch& search_;
    SatelliteBounds& bounds_;
    Bitboard dest_;
    std::vector<Start> starts_;
    Start current_{};
    /// By hex the cheapest chain so far, from whichever start, and the hex before it on the way.
    std::array<std::uint8_t, margin + Bitboard::NUM_HEXES + margin> costs_;
    std::array<std::uint8_t, margin + Bitboard::NUM_HEXES + margin> unvisited_{};
    std::array<std::uint8_t, Bitboard::NUM_HEXES> distances_;
    // Has no initial values: FindFrom and Expand write an entry before ChainTo reads it, and the
    // -1 at the start ends the walk back.
    std::array<std::int16_t, Bitboard::NUM_HEXES> cameFrom_;
    SearchHeap<Node> queue_{100};
};

/// Grows a tree from one start hex after the other and keeps the cheapest.
class TreeSearch {
public:
    TreeSearch(const CombinationSearch& search, SatelliteBounds& bounds, int maxSatellites)
        : search_(search),
          bounds_(bounds),
          chains_(search, bounds),
          maxSatellites_(maxSatellites),
          otherNonFed_(search.OtherGroups()) {
        points_ = search.terms.RurudFed | search.Targets();
        waypoints_ = InternalWaypoints(points_, search.ExtendsFederation());
        inside_ = otherNonFed_ & Bitboard::WithinOne(waypoints_);
    }

    // Without a result the cost depends on the path taken: the single chain leaves the budget as
    // it was, the trees give notFound. The returned board tells whether anything was found.
    Bitboard Find(int& cost) {
        const int numTargets = std::popcount(search_.combination);
        if (search_.ExtendsFederation() ? numTargets == 1 : numTargets == 2) return FindChain(cost);
        GrowFromSatellites();
        if (!search_.ExtendsFederation()) GrowFromFirstTarget();
        cost = bestCost_;
        return bestTree_;
    }

private:
    struct Tree {
        Bitboard hexes;
        /// Buildings of other groups that a chain may still pass for nothing.
        Bitboard inside;
    };

    const PlanetGroup& FirstTarget() const {
        return search_.groups[static_cast<std::size_t>(std::countr_zero(search_.combination))];
    }

    Bitboard FindChain(int& cost) {
        const Bitboard& start = FirstTarget().Bitboard;
        return chains_.Find(start, points_ & ~start, cost, otherNonFed_, inside_);
    }

    void GrowFromSatellites() {
        Bitboard starts = waypoints_ & ~points_ & ~search_.terms.forbidden;
        if (search_.ExtendsFederation()) starts &= Bitboard::WithinOne(search_.terms.RurudFed);
        Bitboard promising = Promising(starts);
        for (int start : Hexes(starts)) {
            if (!promising.isNotEmpty()) return;
            // Read before the bit is cleared. Afterwards `promising` holds just the later starts,
            // which the early return and the check below depend on.
            const bool inVain = promising.bitOff(start);
            promising.turnOff(start);
            Tree tree{search_.terms.RurudFed | Bitboard(start), inside_};
            const Bitboard neighbours = Bitboard::WithinDistance(start, 1);
            // What this start takes in stays taken for the later ones.
            const Bitboard touched = GroupsWith(neighbours & otherNonFed_);
            tree.hexes |= touched | GroupsWith(neighbours & points_ & ~tree.hexes);
            tree.inside &= ~touched;
            otherNonFed_ &= ~touched;
            // Even a tree that can't be finished uses up buildings that later starts would touch.
            if (inVain && !Bitboard::hasOverlap(otherNonFed_, Bitboard::WithinOne(promising))) continue;
            const int budget = maxSatellites_;
            // The 1 pays for the start satellite. The tree is passed by value, so its `inside`
            // belongs to this attempt, while buildings on its chains leave the shared otherNonFed_
            // for good.
            Grow(tree, 1);
            if (maxSatellites_ < budget) promising = Promising(promising);
        }
    }

    /// The starts from which the budget could suffice.
    Bitboard Promising(const Bitboard& starts) const {
        Bitboard promising;
        for (int start : Hexes(starts))
            if (bounds_.FewestThrough(search_.combination, start) <= maxSatellites_) promising.turnOn(start);
        return promising;
    }

    void GrowFromFirstTarget() {
        const Bitboard& target = FirstTarget().Bitboard;
        if (bounds_.FewestThrough(search_.combination, Bitboard::bitscan(target)) > maxSatellites_) return;
        // Changes points_ for good, so this method has to run after GrowFromSatellites, which
        // reads it.
        points_ &= ~target;
        Grow({target, inside_}, 0);
    }

    // Adds one chain at a time to whatever the search reaches most cheaply, so the total isn't
    // always the smallest possible. With a budget of 5 and cost 1 the first chain may cost 4; if
    // it takes 2, the next may cost 2. A chain that can't be found drops the whole tree.
    void Grow(Tree tree, int cost) {
        while (true) {
            const Bitboard missing = points_ & ~tree.hexes;
            if (!missing.isNotEmpty()) break;
            int chainCost = maxSatellites_ - cost;
            const Bitboard chain = chains_.Find(tree.hexes, missing, chainCost, otherNonFed_, tree.inside);
            if (!chain.isNotEmpty()) return;
            tree.hexes |= chain;
            cost += chainCost;
        }
        if (cost >= bestCost_) return;
        bestCost_ = cost;
        bestTree_ = tree.hexes;
        // Later trees must be strictly cheaper, and GrowFromSatellites uses the drop to thin out
        // the remaining starts.
        maxSatellites_ = cost - 1;
    }

    Bitboard GroupsWith(const Bitboard& hexes) const {
        Bitboard result;
        for (const PlanetGroup& group : search_.groups)
            if (Bitboard::hasOverlap(group.Bitboard, hexes)) result |= group.Bitboard;
        return result;
    }

    const CombinationSearch& search_;
    SatelliteBounds& bounds_;
    ChainFinder chains_;
    int maxSatellites_;
    Bitboard otherNonFed_;
    Bitboard points_;
    Bitboard waypoints_;
    Bitboard inside_;
    int bestCost_ = notFound;
    Bitboard bestTree_;
};

}  // namespace

Bitboard SpanningTree(const CombinationSearch& search, SatelliteBounds& bounds, int& maxSatellites) {
    if (std::has_single_bit(search.combination) && !search.ExtendsFederation()) {
        maxSatellites = 0;
        return search.Targets();
    }
    if (maxSatellites == 0) return {};
    return TreeSearch(search, bounds, maxSatellites).Find(maxSatellites);
}

}  // namespace ulvar::MapController
