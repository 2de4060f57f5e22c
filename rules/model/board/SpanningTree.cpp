#include "rules/model/board/SpanningTree.h"

#include "rules/model/board/SearchHeap.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

constexpr int NotFound = 99;

/// What a hex costs to reach, by the cheapest chain seen so far.
using CostTable = EnumArray<int, int, Bitboard::NUM_HEXES>;

CostTable UnknownCosts() {
    CostTable costs;
    costs.values.fill(NotFound);
    return costs;
}

Bitboard GroupsWithLocations(std::span<const PlanetGroup> groups, const Bitboard& locations) {
    Bitboard result;
    for (const PlanetGroup& group : groups)
        if (Bitboard::hasOverlap(group.Bitboard, locations))
            result |= group.Bitboard;
    return result;
}

/// The cheapest chain from one hex to `dest`.
class ChainSearch {
public:
    ChainSearch(std::span<const PlanetGroup> groups, const Bitboard& dest, const Bitboard& forbidden, CostTable& costs,
                Bitboard& otherNonFed, Bitboard& otherNonFedInside)
        : groups_(groups),
          dest_(dest),
          forbidden_(forbidden),
          costs_(costs),
          otherNonFed_(otherNonFed),
          otherNonFedInside_(otherNonFedInside) {}

    /// The chain with the groups at both ends; `maxDist` is the budget and becomes its cost.
    Bitboard Find(int start, const std::array<int, 6>& neighborOrder, int& maxDist) {
        cameFrom_.values.fill(0);
        cameFrom_[start] = -1;
        costs_[start] = 0;
        queue_.clear();
        queue_.Enqueue({start, Bitboard::bitcount(otherNonFedInside_)}, 0);

        Bitboard result;
        int resultSize = 0;
        int end = -1;
        while (!queue_.empty()) {
            const auto [node, priority] = queue_.Dequeue();
            if (priority > maxDist)
                break;
            const Bitboard reached = Bitboard::WithinDistance(node.hex, 1) & ~forbidden_ & dest_;
            if (!reached.isNotEmpty()) {
                Expand(node, neighborOrder, maxDist);
                continue;
            }
            const Bitboard joined = GroupsWithLocations(groups_, reached) | ChainTo(node.hex) |
                                    GroupsWithLocations(groups_, Bitboard(start));
            if (Bitboard::bitcount(joined) > resultSize) {
                maxDist = priority;
                end = node.hex;
                result = joined;
                resultSize = Bitboard::bitcount(joined);
            }
        }
        if (end > 0) {
            const Bitboard used = ChainTo(end);
            otherNonFed_ &= ~used;
            otherNonFedInside_ &= ~used;
        }
        return result;
    }

private:
    struct Node {
        int hex;
        /// How many hexes of other groups are still unused.
        int nonFedCount;
    };

    Bitboard ChainTo(int hex) const {
        Bitboard chain;
        for (; hex > 0; hex = cameFrom_[hex])
            chain.turnOn(hex);
        return chain;
    }

    void Expand(const Node& node, const std::array<int, 6>& neighborOrder, int maxDist) {
        static constexpr std::array<int, 6> Offsets{-18, -17, -1, 1, 17, 18};
        for (int slot : neighborOrder) {
            const int next = node.hex + Offsets.at(static_cast<std::size_t>(slot));
            if (next < 1 || next >= Bitboard::NUM_HEXES || forbidden_.bitOn(next))
                continue;
            const bool free = otherNonFedInside_.bitOn(next);
            const int cost = costs_[node.hex] + (free ? 0 : 1);
            if (cost > maxDist || cost >= costs_[next])
                continue;
            cameFrom_[next] = node.hex;
            costs_[next] = cost;
            const int nonFedCount = node.nonFedCount - (free ? 1 : 0);
            const int estimate = std::max(0, DistanceBetween(next, dest_) - 1 - nonFedCount);
            queue_.Enqueue({next, nonFedCount}, cost + estimate);
        }
    }

    std::span<const PlanetGroup> groups_;
    Bitboard dest_;
    Bitboard forbidden_;
    CostTable& costs_;
    Bitboard& otherNonFed_;
    Bitboard& otherNonFedInside_;
    EnumArray<int, int, Bitboard::NUM_HEXES> cameFrom_;
    SearchHeap<Node> queue_{100};
};

struct Start {
    int hex;
    int furthestTarget;
    float estimate;
};

/// The starts by their estimated way, equal ones in ascending order.
std::vector<Start> SortedStarts(const Bitboard& starts, const Bitboard& dest) {
    std::vector<Start> sorted;
    for (int hex : Hexes(starts)) {
        const int furthest = FurthestTarget(hex, dest);
        const float estimate = static_cast<float>(DistanceBetween(hex, dest) - 1) - 0.17f +
                               static_cast<float>(DistanceBetween(hex, furthest)) * 0.01f;
        sorted.push_back({hex, furthest, estimate});
    }
    std::ranges::stable_sort(sorted, {}, &Start::estimate);
    return sorted;
}

/// The cheapest chain from any hex of `starts` to `dest`, with the groups that it reaches. `cost` stays as it is when
/// there is none.
Bitboard FindPath(const CombinationSearch& search, const Bitboard& starts, const Bitboard& dest, int maxDist, int& cost,
                  Bitboard& otherNonFed, Bitboard& otherNonFedInside) {
    CostTable costs = UnknownCosts();
    ChainSearch chains(search.allPlanetGroups, dest, search.forbidden | starts, costs, otherNonFed, otherNonFedInside);
    const int insideCount = Bitboard::bitcount(otherNonFedInside);
    Bitboard result;
    int bound = maxDist;
    for (const Start& start : SortedStarts(starts, dest)) {
        if (start.estimate > static_cast<float>(bound + insideCount))
            break;
        const std::array<int, 6> neighborOrder = ChangeDirectionListToNeighborList(
            SortedDirectionList(GetCoordinate(start.hex), GetCoordinate(start.furthestTarget)));
        int limit = bound;
        const Bitboard chain = chains.Find(start.hex, neighborOrder, limit);
        if (!chain.isNotEmpty())
            continue;
        result = chain;
        cost = limit;
        bound = cost - 1;
        if (bound == 0 || search.dontNeedBest)
            break;
    }
    return result;
}

/// Trees that grow from one start hex after the other.
class TreeSearch {
public:
    TreeSearch(const CombinationSearch& search, Bitboard& otherNonFed, const Bitboard& points,
               const Bitboard& otherNonFedInside)
        : search_(search), otherNonFed_(otherNonFed), points_(points), inside_(otherNonFedInside) {}

    Bitboard Find(const Bitboard& startSatellites, int& maxSatellites) {
        for (int start : Hexes(startSatellites))
            Grow(FromSatellite(start), 1, maxSatellites);
        if (!search_.existingRurud)
            Grow(FromFirstTarget(), 0, maxSatellites);
        maxSatellites = bestCost_;
        return bestTree_;
    }

private:
    struct Tree {
        Bitboard hexes;
        /// Hexes of other groups that a chain may still pass.
        Bitboard inside;
    };

    Tree FromSatellite(int start) {
        Tree tree{search_.RurudFed | Bitboard(start), inside_};
        const Bitboard neighbours = Bitboard::WithinDistance(start, 1);
        tree.hexes |= GroupsWithLocations(search_.allPlanetGroups, neighbours & points_ & ~tree.hexes);
        // What this start takes in stays taken for the later ones.
        const Bitboard touched = GroupsWithLocations(search_.allPlanetGroups, neighbours & otherNonFed_);
        tree.hexes |= touched;
        tree.inside &= ~touched;
        otherNonFed_ &= ~touched;
        return tree;
    }

    Tree FromFirstTarget() {
        const PlanetGroup& target = search_.targetPlanetGroups.front();
        const int root = target.Members.front();
        points_.turnOff(root);
        Tree tree{search_.RurudFed | Bitboard(root), inside_};
        if (target.Members.size() >= 2) {
            tree.hexes |= target.Bitboard;
            points_ &= ~target.Bitboard;
        }
        return tree;
    }

    void Grow(Tree tree, int cost, int& maxSatellites) {
        while (true) {
            const Bitboard missing = points_ & ~tree.hexes;
            if (!missing.isNotEmpty())
                break;
            int pathCost = NotFound;
            tree.hexes |=
                FindPath(search_, tree.hexes, missing, maxSatellites - cost, pathCost, otherNonFed_, tree.inside);
            if (pathCost >= NotFound)
                return;
            cost += pathCost;
        }
        if (cost >= bestCost_)
            return;
        bestCost_ = cost;
        bestTree_ = tree.hexes;
        maxSatellites = cost - 1;
    }

    const CombinationSearch& search_;
    Bitboard& otherNonFed_;
    Bitboard points_;
    Bitboard inside_;
    int bestCost_ = NotFound;
    Bitboard bestTree_;
};

} // namespace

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
        for (int x = minX + inset; x <= maxX - inset; ++x)
            if (x + y >= minSum + inset && x + y <= maxSum - inset)
                inside.turnOn(GetHexId({x, y}));
    return inside;
}

Bitboard SpanningTree(const CombinationSearch& search, int& maxSatellites, Bitboard& otherNonFed) {
    const std::span<const PlanetGroup> targets = search.targetPlanetGroups;
    if (targets.size() == 1 && !search.existingRurud) {
        maxSatellites = 0;
        return targets.front().Bitboard;
    }
    if (maxSatellites == 0)
        return {};

    Bitboard points = search.RurudFed;
    for (const PlanetGroup& target : targets)
        points |= target.Bitboard;
    const Bitboard waypoints = InternalWaypoints(points, search.existingRurud);
    Bitboard inside = otherNonFed & Bitboard::WithinOne(waypoints);

    const bool onePath = targets.size() == (search.existingRurud ? 1 : 2);
    if (onePath) {
        const Bitboard& dest = search.existingRurud ? search.RurudFed : targets.back().Bitboard;
        int cost = NotFound;
        const Bitboard path =
            FindPath(search, targets.front().Bitboard, dest, maxSatellites, cost, otherNonFed, inside);
        if (cost < NotFound)
            maxSatellites = cost;
        return path;
    }

    Bitboard starts = waypoints & ~points & ~search.forbidden;
    if (search.existingRurud)
        starts &= Bitboard::WithinOne(search.RurudFed);
    return TreeSearch(search, otherNonFed, points, inside).Find(starts, maxSatellites);
}

} // namespace ulvar::MapController
