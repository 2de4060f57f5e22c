/*
 * Works out, for growing combinations of groups, the cheapest tree through every hex, as a table
 * of byte costs. CanJoin stores a table for each combination that stays within the limit, built by
 * joining the tables of its parts. A table is spread over the board only when CompleteTrees first
 * needs it. FewestThrough and FewestBetween read these tables, so CanJoin must have accepted the
 * combination, or the single groups, before.
 */
#include "rules/board/SatelliteBounds.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

/// More satellites than any search may use, and few enough for three times as many to fit a byte.
constexpr int mostSatellites = 80;

constexpr std::uint8_t Min(std::uint8_t a, std::uint8_t b) { return a < b ? a : b; }

}  // namespace

int PowerOf(std::span<const PlanetGroup> groups, Combination combination) {
    int power = 0;
    // Clears the lowest set bit each round, so 101 in binary adds groups 0 and 2.
    for (; combination != 0; combination &= combination - 1)
        power += groups[static_cast<std::size_t>(std::countr_zero(combination))].PowerLevel;
    return power;
}

SatelliteBounds::SatelliteBounds(const FederationTerms& terms, std::span<const PlanetGroup> groups, int maxSatellites)
    : extendsFederation_(terms.RurudFed.isNotEmpty()),
      unreachable_(static_cast<std::uint8_t>(std::clamp(maxSatellites + 1, 1, mostSatellites))) {
    // The federation must come first, because TerminalsOf and CanJoin give it bit 0 and shift the
    // groups up by one.
    if (extendsFederation_) terminals_.push_back(terms.RurudFed);
    for (const PlanetGroup& group : groups) terminals_.push_back(group.Bitboard);
    positions_.resize(std::size_t{1} << terminals_.size(), none);
    trees_.reserve(64);

    // The order matters: everything starts out of reach, allowed hexes then cost 1, and buildings
    // end up free even where the terms forbid the hex. The margin keeps the first value, so no
    // tree leads round the edge of the board.
    prices_.costs.fill(unreachable_);
    for (int hex : Hexes(~terms.forbidden)) prices_[hex] = 1;
    for (const Bitboard& terminal : terminals_)
        for (int hex : Hexes(terminal)) prices_[hex] = 0;
    // Larger sets are split into parts, and the federation alone is one of them.
    if (extendsFederation_) Add(1, maxSatellites);
}

bool SatelliteBounds::CanJoin(Combination combination, int maxSatellites) {
    for (Combination rest = combination; rest != 0; rest &= rest - 1) {
        const Combination part = combination ^ (rest & -rest);
        // A single group leaves an empty part, which has no table and must not count as a failure.
        if (part != 0 && positions_[TerminalsOf(part)] == none) return false;
    }
    if (!extendsFederation_) return Add(combination, maxSatellites);
    // The groups without the federation go first, since joining them with it uses that table as a
    // part.
    return Add(combination << 1, maxSatellites) && Add(combination << 1 | 1, maxSatellites);
}

int SatelliteBounds::FewestThrough(Combination combination, int hex) {
    return CompleteTrees(TerminalsOf(combination))[hex];
}

int SatelliteBounds::FewestBetween(const Bitboard& from, const Bitboard& dest) {
    int fewest = unreachable_;
    for (std::size_t i = 0; i < terminals_.size(); ++i) {
        if (!Bitboard::hasOverlap(terminals_[i], dest)) continue;
        HexCosts& costs = CompleteTrees(Terminals{1} << i);
        // The cost of the starting hex is taken off again. A free hex next to the group costs 1,
        // which leaves a chain of 0.
        for (int hex : Hexes(from)) fewest = std::min(fewest, costs[hex] - prices_[hex]);
    }
    return fewest;
}

bool SatelliteBounds::Add(Terminals terminals, int maxSatellites) {
    const HexCosts costs = JoinParts(terminals);
    // Spreading only adds to costs, so the cheapest entry is already final here. The second limit
    // keeps the mark for unreachable from passing as a real cost.
    if (Cheapest(costs) > std::min<int>(maxSatellites, unreachable_ - 1)) return false;
    positions_[terminals] = static_cast<std::int32_t>(trees_.size());
    trees_.push_back({costs});
    return true;
}

/// Two parts meet in a hex, whose own price counts once.
SatelliteBounds::HexCosts SatelliteBounds::JoinParts(Terminals terminals) {
    HexCosts joined;
    joined.costs.fill(unreachable_);
    if (std::has_single_bit(terminals))
        for (int hex : Hexes(terminals_[std::countr_zero(terminals)])) joined[hex] = 0;
    // Takes each split in two once, by stopping when the part is no longer the larger number. For
    // 111 these are 110, 101 and 100 with their complements.
    for (Terminals part = (terminals - 1) & terminals; part > (terminals ^ part); part = (part - 1) & terminals)
        Lower(joined, CompleteTrees(part), CompleteTrees(terminals ^ part), prices_);
    return joined;
}

SatelliteBounds::HexCosts& SatelliteBounds::CompleteTrees(Terminals terminals) {
    // Adding a table can move the others, so the returned reference must not be kept across a call
    // of Add.
    Trees& trees = trees_.at(positions_[terminals]);
    if (!trees.isComplete) Spread(trees.costs);
    trees.isComplete = true;
    return trees.costs;
}

/// Lets the trees grow from hex to hex until none gets cheaper.
void SatelliteBounds::Spread(HexCosts& costs) const {
    HexCosts from = costs;
    while (true) {
        HexCosts to = from;
        std::uint8_t difference = 0;
        for (std::size_t i = HexCosts::margin; i < HexCosts::margin + HexCosts::numHexes; ++i) {
            // The six neighbours lie at these fixed offsets, and the margin of 18 keeps them
            // inside the array at both ends.
            const std::uint8_t neighbours =
                Min(Min(Min(from.costs[i - 18], from.costs[i - 17]), Min(from.costs[i - 1], from.costs[i + 1])),
                    Min(from.costs[i + 17], from.costs[i + 18]));
            to.costs[i] = Min(from.costs[i], static_cast<std::uint8_t>(neighbours + prices_.costs[i]));
            // Stays zero only if no hex changed in this round, which means that the costs are
            // final.
            difference |= to.costs[i] ^ from.costs[i];
        }
        if (difference == 0) break;
        from = to;
    }
    costs = from;
}

// The loops below run over whole vector registers.

std::uint8_t SatelliteBounds::Cheapest(const HexCosts& costs) {
    std::uint8_t cheapest = costs.costs[0];
    for (std::uint8_t cost : costs.costs) cheapest = Min(cheapest, cost);
    return cheapest;
}

void SatelliteBounds::Lower(HexCosts& __restrict costs, const HexCosts& a, const HexCosts& b, const HexCosts& shared) {
    // With trees of 2 and 3 that meet in a hex of price 1, the result is 2 + 3 - 1 = 4. Two
    // unreachable costs add up to 160 at most, which still fits a byte.
    for (std::size_t i = 0; i < costs.costs.size(); ++i)
        costs.costs[i] = Min(costs.costs[i], static_cast<std::uint8_t>(a.costs[i] + b.costs[i] - shared.costs[i]));
}

}  // namespace ulvar::MapController
