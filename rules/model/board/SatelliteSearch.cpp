#include "rules/engine/GameLogicController.h"
#include "rules/model/board/SearchHeap.h"
#include "rules/model/board/SpanningTree.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

namespace ulvar::MapController {
namespace {

Bitboard HexesOf(std::span<const PlanetGroup> groups) {
    Bitboard hexes;
    for (const PlanetGroup& group : groups)
        hexes |= group.Bitboard;
    return hexes;
}

/// At least so many satellites join the groups: one satellite touches up to three groups.
int MinFederationCost(const CombinationSearch& search) {
    std::vector<int> sizes;
    for (const PlanetGroup& group : search.targetPlanetGroups)
        sizes.push_back(static_cast<int>(group.Members.size()));
    if (search.existingRurud)
        sizes.push_back(Bitboard::bitcount(search.RurudFed));
    if (sizes.size() < 2)
        return 0;
    std::ranges::sort(sizes, std::greater());
    int cost = 0;
    for (int reach = 1; reach < static_cast<int>(sizes.size()); ++cost)
        reach += sizes[static_cast<std::size_t>(cost)] + 2;
    return cost;
}

/// Estimates the satellites from how far the planets spread in the three directions of the board.
int FakeFederationCost(const Bitboard& planets) {
    std::array<int, 3> lowest{99, 99, 99};
    std::array<int, 3> highest{-99, -99, -99};
    for (int hex : Hexes(planets)) {
        const auto [x, y] = GetCoordinate(hex);
        const std::array<int, 3> position{x, y, x + y};
        for (std::size_t i = 0; i < 3; ++i) {
            lowest[i] = std::min(lowest[i], position[i]);
            highest[i] = std::max(highest[i], position[i]);
        }
    }
    std::array<int, 3> spans{};
    for (std::size_t i = 0; i < 3; ++i)
        spans[i] = highest[i] - lowest[i];
    std::ranges::sort(spans);
    double cost = Bitboard::bitcount(planets) * -0.81;
    cost = cost + 0.66;
    cost = cost + spans[2] * 0.23;
    cost = cost + spans[1] * 0.84;
    cost = spans[0] * 0.88 + cost;
    return static_cast<int>(std::max(0.0, cost));
}

int FakeRurudFederationCost(std::span<const PlanetGroup> toConnect, const Bitboard& existing) {
    double cost = std::pow(static_cast<double>(toConnect.size()), 0.919) * 0.725 + 0.5;
    for (const PlanetGroup& group : toConnect) {
        // A group next to the federation is part of it; the power of a negative number would be none.
        const int distance = std::max(2, DistanceBetween(group.Bitboard, existing));
        cost += std::pow(distance - 1.608, 0.929);
    }
    return static_cast<int>(std::max(0.0, cost));
}

/// A set of the estimated size: the planets and the first free hexes of the board.
std::vector<Bitboard> EstimatedFederation(const Game& game, const CombinationSearch& search, int& maxSatellites) {
    const Bitboard targets = HexesOf(search.targetPlanetGroups);
    const int cost = search.existingRurud ? FakeRurudFederationCost(search.targetPlanetGroups, search.RurudFed)
                                          : FakeFederationCost(targets);
    if (cost > maxSatellites)
        return {};
    maxSatellites = cost;
    const Bitboard taken = search.forbidden | game.Map.PlanetTypeBitboards[PlanetType::ALL] | targets;
    Bitboard federation = search.existingRurud ? targets | search.RurudFed : targets;
    int missing = cost;
    for (int hex : game.Map.HexesInPlay) {
        if (missing == 0)
            break;
        if (taken.bitOn(hex))
            continue;
        federation.turnOn(hex);
        --missing;
    }
    return {federation};
}

/// Grows sets of hexes satellite by satellite, the most promising first, and notes every federation it meets.
class SatelliteSearch {
public:
    SatelliteSearch(const CombinationSearch& search, bool firstIsEnough)
        : search_(search), firstIsEnough_(firstIsEnough), target_(HexesOf(search.targetPlanetGroups)) {}

    std::vector<Bitboard> Find(const Bitboard& otherNonFed, int& maxSatellites) {
        const Bitboard& start = search_.existingRurud ? search_.RurudFed : search_.targetPlanetGroups.back().Bitboard;
        if (start == target_) {
            maxSatellites = 0;
            return {start};
        }
        queue_.Enqueue({start, otherNonFed, NoHex, Bitboard::bitcount(otherNonFed), 0}, 0);
        while (!queue_.empty()) {
            const auto [node, priority] = queue_.Dequeue();
            if (priority > maxSatellites)
                break;
            if (node.cost + 1 > maxSatellites)
                continue;
            const Bitboard ring =
                node.lastAdded == NoHex ? Bitboard::WithinOne(node.hexes) : Bitboard::WithinDistance(node.lastAdded, 1);
            for (int satellite : Hexes(ring & ~node.hexes & ~search_.forbidden)) {
                Add(node, satellite, maxSatellites);
                if (firstIsEnough_ && !found_.empty())
                    return found_;
            }
        }
        return found_;
    }

private:
    static constexpr int NoHex = -1;

    struct Node {
        Bitboard hexes;
        /// Hexes of other groups that are not taken in yet, and their number.
        Bitboard nonFed;
        /// The last satellite; none after the set took in planets.
        int lastAdded;
        int nonFedCount;
        int cost;
    };

    void Add(const Node& from, int satellite, int& maxSatellites) {
        Node node = from;
        node.hexes.turnOn(satellite);
        ++node.cost;
        const bool grew = TakeInNeighbours(node);
        if (grew && !(target_ & ~node.hexes).isNotEmpty()) {
            found_.push_back(node.hexes);
            maxSatellites = std::min(maxSatellites, node.cost);
            return;
        }
        node.lastAdded = grew ? NoHex : satellite;
        const int estimate = node.cost + MissingSatellites(node);
        if (estimate <= maxSatellites)
            queue_.Enqueue(node, estimate);
    }

    /// Planets that the set touches join it for nothing.
    bool TakeInNeighbours(Node& node) const {
        bool grew = false;
        while (true) {
            const Bitboard targets = Bitboard::WithinOne(node.hexes) & ~node.hexes & target_;
            const Bitboard others = Bitboard::WithinOne(node.hexes) & ~node.hexes & node.nonFed;
            if (!(targets | others).isNotEmpty())
                return grew;
            node.hexes |= targets | others;
            node.nonFed &= ~others;
            node.nonFedCount -= Bitboard::bitcount(others);
            grew = true;
        }
    }

    int MissingSatellites(const Node& node) const {
        const Bitboard missing = target_ & ~node.hexes;
        int nearest = 99;
        int furthest = 0;
        for (int hex : Hexes(missing)) {
            const int distance = DistanceBetween(hex, node.hexes);
            nearest = std::min(nearest, distance);
            furthest = std::max(furthest, distance);
        }
        return std::max(0, std::max(nearest - 1, furthest - Bitboard::bitcount(missing)) - node.nonFedCount);
    }

    const CombinationSearch& search_;
    bool firstIsEnough_;
    Bitboard target_;
    SearchHeap<Node> queue_{500};
    std::vector<Bitboard> found_;
};

} // namespace

std::vector<Bitboard> ValidFederations(const Game& game, const CombinationSearch& search, int& maxSatellites,
                                       Bitboard& otherNonFed) {
    if (maxSatellites < MinFederationCost(search))
        return {};
    if (search.findFake)
        return EstimatedFederation(game, search, maxSatellites);
    if (search.onlyOne) {
        Bitboard tree = SpanningTree(search, maxSatellites, otherNonFed);
        if (search.existingRurud)
            tree &= ~search.RurudFed;
        return tree.isNotEmpty() ? std::vector{tree} : std::vector<Bitboard>{};
    }
    const bool firstIsEnough = search.dontNeedBest && GameLogicController::VersionOrOldest(game) > 19;
    return SatelliteSearch(search, firstIsEnough).Find(otherNonFed, maxSatellites);
}

} // namespace ulvar::MapController
