/*
 * Searches the hex grid best-first for the cheapest link between two sets of hexes. Find first
 * asks the bounds whether a search can pay off. Prepare then fills distances and costs, and
 * FindFrom runs from one start after another, nearest first, with a budget one below the best cost
 * so far. The costs live on from start to start within one Find, so a later start gets no further
 * where an earlier one came as cheaply.
 */
#include "rules/board/ChainFinder.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

constexpr std::uint8_t unvisited = 99;
// Hexes further away count as this far, which can make an estimate too low but not too high.
constexpr std::uint8_t maxDistance = 17;

using Distances = std::array<std::uint8_t, Bitboard::NUM_HEXES>;

void Lower(Distances& __restrict distances, const Distances& others) {
    // Whole vector registers; the last two hexes are never in play.
    constexpr std::size_t numHexes = 304;
    for (std::size_t i = 0; i < numHexes; ++i) distances[i] = distances[i] < others[i] ? distances[i] : others[i];
}

}  // namespace

ChainFinder::ChainFinder(const CombinationSearch& search, SatelliteBounds& bounds) : search_(search), bounds_(bounds) {
    // The margin and the forbidden hexes keep 0, which Expand takes for reached at no cost. So it
    // needs no test for the edge of the board.
    for (int hex : Hexes(~search.terms.forbidden)) initialCosts_[hex + margin] = unvisited;
}

std::optional<ChainFinder::Chain> ChainFinder::Find(const Bitboard& starts, const Bitboard& dest, int maxSatellites,
                                                    Bitboard passable) {
    const int fewest = bounds_.FewestBetween(starts, dest);
    if (fewest > maxSatellites) return std::nullopt;

    Prepare(starts, dest);
    const int numPassable = Bitboard::bitcount(passable);
    std::optional<Chain> best;
    int budget = maxSatellites;
    while (!starts_.empty()) {
        const Start start = TakeNearestStart();
        // The starts come in ascending order, so the remaining ones are too far as well, even if
        // all passable buildings helped.
        if (start.estimate > static_cast<float>(budget + numPassable)) break;
        std::optional<Chain> chain = FindFrom(start.hex, budget, passable);
        if (!chain) continue;
        // A building that this chain passes costs a satellite in the searches that follow.
        passable &= ~chain->used;
        if (best) chain->used |= best->used;
        best = chain;
        budget = best->cost - 1;
        if (budget == 0 || best->cost == fewest || search_.dontNeedBest) break;
    }
    return best;
}

void ChainFinder::Prepare(const Bitboard& starts, const Bitboard& dest) {
    dest_ = dest;
    distances_.fill(maxDistance);
    for (int hex : Hexes(dest)) Lower(distances_, Bitboard::DISTANCE_BETWEEN[hex]);

    costs_ = initialCosts_;
    starts_.clear();
    for (int hex : Hexes(starts)) {
        // Cost 0 also keeps the chains of other starts from running through this one.
        CostOf(hex) = 0;
        const int furthest = Bitboard::DISTANCE_BETWEEN[hex][FurthestTarget(hex, dest)];
        // With the nearest target 4 away and the furthest 7, the estimate is 3 - 0.17 + 0.07 =
        // 2.9.
        starts_.push_back(
            {hex, static_cast<float>(distances_[hex] - 1) - 0.17f + static_cast<float>(furthest) * 0.01f});
    }
}

/// The lowest hex among equals.
ChainFinder::Start ChainFinder::TakeNearestStart() {
    const auto nearest = std::ranges::min_element(starts_, {}, &Start::estimate);
    const Start start = *nearest;
    starts_.erase(nearest);
    return start;
}

std::optional<ChainFinder::Chain> ChainFinder::FindFrom(int start, int maxSatellites, const Bitboard& passable) {
    const std::array<int, 6> neighborOrder = ChangeDirectionListToNeighborList(
        SortedDirectionList(GetCoordinate(start), GetCoordinate(FurthestTarget(start, dest_))));
    cameFrom_[start] = -1;
    queue_.clear();
    queue_.Enqueue({static_cast<std::int16_t>(start), static_cast<std::int16_t>(Bitboard::bitcount(passable))}, 0);

    std::optional<Chain> best;
    int mostHexes = 0;
    while (!queue_.empty()) {
        const auto [node, estimate] = queue_.Dequeue();
        if (estimate > maxSatellites) break;
        const Bitboard reached = Bitboard::WithinDistance(node.hex, 1) & dest_;
        if (!reached.isNotEmpty()) {
            Expand(node, neighborOrder, maxSatellites, passable);
            continue;
        }
        // Of equally cheap chains the one that joins the most hexes wins.
        const Bitboard chain = ChainTo(node.hex);
        const Bitboard joined = chain | search_.GroupsWith(reached | Bitboard(start));
        const int numHexes = Bitboard::bitcount(joined);
        if (numHexes <= mostHexes) continue;
        // Next to a target the distance part of the estimate is 0, so the estimate is the exact
        // cost.
        best = {joined, estimate, chain};
        mostHexes = numHexes;
        maxSatellites = estimate;
    }
    return best;
}

void ChainFinder::Expand(const Node& node, const std::array<int, 6>& neighborOrder, int maxSatellites,
                         const Bitboard& passable) {
    static constexpr std::array<int, 6> offsets{-18, -17, -1, 1, 17, 18};
    for (int slot : neighborOrder) {
        const int hex = node.hex + offsets[slot];
        if (CostOf(hex) <= CostOf(node.hex)) continue;
        const int price = passable.bitOn(hex) ? 0 : 1;
        const int cost = CostOf(node.hex) + price;
        if (cost > maxSatellites || cost >= CostOf(hex)) continue;
        CostOf(hex) = static_cast<std::uint8_t>(cost);
        cameFrom_[hex] = node.hex;
        const int passableLeft = node.passableLeft - 1 + price;
        // Assumes that all passable buildings left lie on the way, so that no chain is overrated:
        // cost 1, distance 4 and one building left give 1 + (4 - 1 - 1) = 3.
        const int estimate = cost + std::max(0, distances_[hex] - 1 - passableLeft);
        queue_.Enqueue({static_cast<std::int16_t>(hex), static_cast<std::int16_t>(passableLeft)}, estimate);
    }
}

Bitboard ChainFinder::ChainTo(int hex) const {
    Bitboard chain;
    for (; hex >= 0; hex = cameFrom_[hex]) chain.turnOn(hex);
    return chain;
}

}  // namespace ulvar::MapController
