/*
 * Computes for sets of terminals how few satellites a connected federation through each hex needs,
 * in the manner of the Dreyfus-Wagner method for Steiner trees. Each table grows out of those of
 * smaller sets: JoinParts merges two parts at a shared hex, Spread carries the costs on to other
 * hexes, and Add stores the result in costs_ and its index in tables_. CanJoin must therefore see
 * smaller combinations before larger ones.
 */
#include "rules/model/board/SatelliteBounds.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

using HexCosts = SatelliteBounds::HexCosts;

constexpr std::uint8_t Min(std::uint8_t a, std::uint8_t b) { return a < b ? a : b; }

std::uint8_t Cheapest(const HexCosts& costs) {
    std::uint8_t cheapest = costs.costs[0];
    for (std::uint8_t cost : costs.costs) cheapest = Min(cheapest, cost);
    return cheapest;
}

// Parts of 2 and 3 satellites that share a hex of cost 1 make 4. No table entry is below the
// weight of its hex, so the byte can't wrap below 0.
void Lower(HexCosts& __restrict costs, const HexCosts& a, const HexCosts& b, const HexCosts& shared) {
    for (std::size_t i = 0; i < costs.costs.size(); ++i)
        costs.costs[i] = Min(costs.costs[i], static_cast<std::uint8_t>(a.costs[i] + b.costs[i] - shared.costs[i]));
}

/// More satellites than any search may use, and few enough for three of them to fit a byte.
constexpr int mostSatellites = 80;

}  // namespace

SatelliteBounds::SatelliteBounds(const FederationTerms& terms, std::span<const PlanetGroup> groups, int maxSatellites)
    : extendsFederation_(terms.RurudFed.isNotEmpty()),
      unreachable_(static_cast<std::uint8_t>(std::clamp(maxSatellites + 1, 1, mostSatellites))) {
    if (extendsFederation_) terminals_.push_back(terms.RurudFed);
    for (const PlanetGroup& group : groups) terminals_.push_back(group.Bitboard);
    tables_.resize(std::size_t{1} << terminals_.size(), noTable);
    costs_.reserve(128);

    weights_.costs.fill(unreachable_);
    for (int hex : Hexes(~terms.forbidden)) weights_[hex] = 1;
    // Terminals come last, so their hexes cost nothing even where they are forbidden.
    for (const Bitboard& terminal : terminals_)
        for (int hex : Hexes(terminal)) weights_[hex] = 0;
    if (extendsFederation_) Add(1, maxSatellites);
}

bool SatelliteBounds::CanJoin(Combination combination, int maxSatellites) {
    // Leaves out one group at a time: 0b101 tests 0b100 and 0b001. A part that can't be joined
    // rules out the whole, and JoinParts reads the tables of the parts.
    for (Combination rest = combination; rest != 0; rest &= rest - 1) {
        const Combination part = combination ^ (rest & -rest);
        if (part != 0 && tables_[TerminalsOf(part)] == noTable) return false;
    }
    if (!extendsFederation_) return Add(combination, maxSatellites);
    // The set without the federation goes first, as it is a part of the set with it.
    return Add(combination << 1, maxSatellites) && Add(combination << 1 | 1, maxSatellites);
}

int SatelliteBounds::FewestBetween(const Bitboard& from, const Bitboard& dest) const {
    int fewest = unreachable_;
    for (std::size_t i = 0; i < terminals_.size(); ++i) {
        if (!Bitboard::hasOverlap(terminals_[i], dest)) continue;
        // Each terminal picked here needs its own table, so CanJoin must have accepted that group
        // alone.
        const HexCosts& costs = costs_[static_cast<std::size_t>(tables_[std::size_t{1} << i])];
        for (int hex : Hexes(from)) fewest = std::min(fewest, costs[hex] - weights_[hex]);
    }
    return fewest;
}

bool SatelliteBounds::Add(Terminals terminals, int maxSatellites) {
    HexCosts costs;
    if (std::has_single_bit(terminals)) {
        costs.costs.fill(unreachable_);
        for (int hex : Hexes(terminals_[static_cast<std::size_t>(std::countr_zero(terminals))])) costs[hex] = 0;
    } else {
        costs = JoinParts(terminals);
    }
    // Spread never lowers the cheapest cost, so the test can come before it. The second limit
    // keeps the filler `unreachable_` from passing as a real cost.
    if (Cheapest(costs) > std::min<int>(maxSatellites, unreachable_ - 1)) return false;
    Spread(costs);
    tables_[terminals] = static_cast<std::int32_t>(costs_.size());
    costs_.push_back(costs);
    return true;
}

/// Two parts meet in a hex, whose own cost counts once.
HexCosts SatelliteBounds::JoinParts(Terminals terminals) const {
    HexCosts joined;
    joined.costs.fill(unreachable_);
    // Visits each split once, the larger number first: 0b111 gives 0b110, 0b101 and 0b100, then
    // stops because 0b011 is below 0b100.
    for (Terminals part = (terminals - 1) & terminals; part > (terminals ^ part); part = (part - 1) & terminals)
        Lower(joined, costs_[static_cast<std::size_t>(tables_[part])],
              costs_[static_cast<std::size_t>(tables_[terminals ^ part])], weights_);
    return joined;
}

/// Lets chains run on from hex to hex until nothing gets cheaper.
void SatelliteBounds::Spread(HexCosts& costs) const {
    HexCosts from = costs;
    while (true) {
        HexCosts to = from;
        std::uint8_t difference = 0;
        // The margins keep `unreachable_`, so neighbours beyond the edge can be read without a
        // check.
        for (std::size_t i = HexCosts::margin; i < HexCosts::margin + HexCosts::numHexes; ++i) {
            const std::uint8_t nearest =
                Min(Min(Min(from.costs[i - 18], from.costs[i - 17]), Min(from.costs[i - 1], from.costs[i + 1])),
                    Min(from.costs[i + 17], from.costs[i + 18]));
            to.costs[i] = Min(from.costs[i], static_cast<std::uint8_t>(nearest + weights_.costs[i]));
            difference |= to.costs[i] ^ from.costs[i];
        }
        if (difference == 0) break;
        from = to;
    }
    costs = from;
}

}  // namespace ulvar::MapController
