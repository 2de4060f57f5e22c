/*
 * Guesses what a federation would cost without searching for one, and fills in a set of hexes of
 * that size. EstimatedCost first turns down a combination whose lower bound passes the budget,
 * then uses one of two formulas: the distances from the Rurud federation where there is one, else
 * the spread of the planets. EstimatedFederation marks as many hexes as the cost says, and these
 * need not be connected.
 */
#include "rules/model/board/SatelliteSearch.h"

#include <algorithm>
#include <cmath>

namespace ulvar::MapController {
namespace {

/// At least so many satellites join the groups.
int MinFederationCost(const CombinationSearch& search) {
    std::vector<int> sizes;
    for (std::size_t i = 0; i < search.groups.size(); ++i)
        if (search.IsTarget(i)) sizes.push_back(static_cast<int>(search.groups[i].Members.size()));
    if (search.ExtendsFederation()) sizes.push_back(Bitboard::bitcount(search.terms.RurudFed));
    std::ranges::sort(sizes, std::greater());
    int cost = 0;
    // Every round uses the largest group left and raises `reach` by its size plus 2, until `reach`
    // covers the number of groups. Seven groups of one planet give 1, 4, 7, so 2 satellites.
    // `reach` stays ahead of `cost`, which keeps the index in range.
    for (int reach = 1; reach < static_cast<int>(sizes.size()); ++cost)
        reach += sizes[static_cast<std::size_t>(cost)] + 2;
    return cost;
}

/// From how far the planets spread in the three directions of the board.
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
    for (std::size_t i = 0; i < 3; ++i) spans[i] = highest[i] - lowest[i];
    std::ranges::sort(spans);
    // Two planets at (0, 0) and (3, 0) have the spans 0, 3, 3: -1.62 + 0.66 + 0.69 + 2.52 is 2.25,
    // cut to 2 satellites.
    double cost = Bitboard::bitcount(planets) * -0.81;
    cost = cost + 0.66;
    cost = cost + spans[2] * 0.23;
    cost = cost + spans[1] * 0.84;
    cost = spans[0] * 0.88 + cost;
    return static_cast<int>(std::max(0.0, cost));
}

/// From how far the groups lie from the federation.
int FakeRurudFederationCost(const CombinationSearch& search) {
    double cost = std::pow(std::popcount(search.combination), 0.919) * 0.725 + 0.5;
    for (std::size_t i = 0; i < search.groups.size(); ++i) {
        if (!search.IsTarget(i)) continue;
        // A group next to the federation is part of it; the power of a negative number would be none.
        const int distance = std::max(2, DistanceBetween(search.groups[i].Bitboard, search.terms.RurudFed));
        // One group at distance 3 gives 1.225 + 1.36, cut to 2.
        cost += std::pow(distance - 1.608, 0.929);
    }
    return static_cast<int>(std::max(0.0, cost));
}

}  // namespace

std::optional<int> EstimatedCost(const CombinationSearch& search, int maxSatellites) {
    if (maxSatellites < MinFederationCost(search)) return std::nullopt;
    const int cost =
        search.ExtendsFederation() ? FakeRurudFederationCost(search) : FakeFederationCost(search.Targets());
    return cost <= maxSatellites ? std::optional(cost) : std::nullopt;
}

Bitboard EstimatedFederation(const UlvarMap& map, const CombinationSearch& search, int cost) {
    const Bitboard targets = search.Targets();
    const Bitboard free = ~(search.terms.forbidden | map.PlanetTypeBitboards[PlanetType::ALL] | targets);
    Bitboard federation = targets | search.terms.RurudFed;
    int missing = cost;
    // Stops at exactly 0, so `cost` must not be negative; with too few free hexes the set comes
    // out smaller.
    for (int hex : map.HexesInPlay) {
        if (missing == 0) break;
        if (!free.bitOn(hex)) continue;
        federation.turnOn(hex);
        --missing;
    }
    return federation;
}

}  // namespace ulvar::MapController
