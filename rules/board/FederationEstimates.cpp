#include "rules/board/FederationEstimates.h"

#include <algorithm>
#include <cmath>

namespace ulvar::MapController {
namespace {

constexpr int maxX = UlvarMap::MAP_WIDTH - 1;
constexpr int maxY = UlvarMap::MAP_LENGTH - 1;

/// The groups of a combination in ascending order.
template <class Visitor>
void ForEachGroup(Combination combination, Visitor visit) {
    // Clears the lowest set bit each time: 10 visits group 1, then group 3.
    for (; combination != 0; combination &= combination - 1)
        visit(static_cast<std::size_t>(std::countr_zero(combination)));
}

// Merges two extents. Each direction is stored as a distance from the opposite edge, so one
// maximum serves for both ends and an extent of zeros changes nothing.
void Extend(std::array<std::uint8_t, 8>& reach, const std::array<std::uint8_t, 8>& other) {
    for (std::size_t i = 0; i < reach.size(); ++i) reach[i] = std::max(reach[i], other[i]);
}

}  // namespace

FederationEstimates::FederationEstimates(const FederationParts& parts, std::span<const PlanetGroup> groups)
    : numFederationHexes_(Bitboard::bitcount(parts.RurudFed)) {
    groups_.reserve(groups.size());
    for (const PlanetGroup& planets : groups) {
        Group group{static_cast<int>(planets.Members.size()), planets.PowerLevel, {}, 0};
        for (int hex : planets.Members) {
            const auto [x, y] = GetCoordinate(hex);
            Extend(group.reach, {static_cast<std::uint8_t>(x), static_cast<std::uint8_t>(maxX - x),
                                 static_cast<std::uint8_t>(y), static_cast<std::uint8_t>(maxY - y),
                                 static_cast<std::uint8_t>(x + y), static_cast<std::uint8_t>(maxX + maxY - x - y)});
        }
        // A group next to the federation would be part of it; the power of a negative number would be none.
        if (numFederationHexes_ > 0)
            group.distanceCost =
                std::pow(std::max(2, DistanceBetween(planets.Bitboard, parts.RurudFed)) - 1.608, 0.929);
        groups_.push_back(group);
    }
    // Sums from the end, with a zero entry behind the last group: powers 3, 2 and 1 give 6, 3, 1,
    // 0.
    rests_.resize(groups_.size() + 1);
    for (std::size_t i = groups_.size(); i-- > 0;)
        rests_[i] = {rests_[i + 1].numHexes + groups_[i].numHexes, rests_[i + 1].power + groups_[i].power};
}

bool FederationEstimates::AnyWithin(int neededPower, int maxSatellites) const {
    if (maxSatellites < 0) return false;
    if (numFederationHexes_ == 0) return AnyGrownWithin({}, 0, neededPower, maxSatellites);
    // The shortcuts of AnyGrownWithin rest on the formula for new federations, so extensions go
    // through all sets.
    for (Combination combination = 1; combination < BitOf(groups_.size()); ++combination) {
        int power = 0;
        ForEachGroup(combination, [&](std::size_t i) { power += groups_[i].power; });
        if (power >= neededPower && Cost(combination, maxSatellites)) return true;
    }
    return false;
}

bool FederationEstimates::AnyGrownWithin(const Growing& from, std::size_t next, int neededPower,
                                         int maxSatellites) const {
    // Further groups lower the cost by no more than what their hexes take off it.
    constexpr double roundingErrors = 1e-6;
    for (std::size_t i = next; i < groups_.size(); ++i) {
        // Later groups leave even less power, so the whole loop can end here.
        if (from.power + rests_[i].power < neededPower) return false;
        Growing grown{from.combination | BitOf(i), from.numHexes + groups_[i].numHexes, from.power + groups_[i].power,
                      from.reach};
        Extend(grown.reach, groups_[i].reach);
        // Spans can't shrink as groups join, so this is the least that any set grown from here can
        // cost. The limit is one higher because Cost rounds down: 3.9 still fits 3 satellites.
        if (CostOfNew(grown.numHexes + rests_[i + 1].numHexes, grown.reach) - roundingErrors >= maxSatellites + 1)
            continue;
        if (grown.power >= neededPower && Cost(grown.combination, maxSatellites)) return true;
        if (AnyGrownWithin(grown, i + 1, neededPower, maxSatellites)) return true;
    }
    return false;
}

std::optional<int> FederationEstimates::Cost(Combination combination, int maxSatellites) const {
    if (maxSatellites < 0 || !CanTouchAll(combination, maxSatellites)) return std::nullopt;
    const double estimate = numFederationHexes_ > 0 ? CostOfExtension(combination) : CostOfNew(combination);
    // Negative estimates become 0, and fractions are cut off.
    const int cost = static_cast<int>(std::max(0.0, estimate));
    return cost <= maxSatellites ? std::optional(cost) : std::nullopt;
}

double FederationEstimates::CostOfNew(Combination combination) const {
    int numHexes = 0;
    Reach reach{};
    ForEachGroup(combination, [&](std::size_t i) {
        numHexes += groups_[i].numHexes;
        Extend(reach, groups_[i].reach);
    });
    return CostOfNew(numHexes, reach);
}

double FederationEstimates::CostOfNew(int numHexes, const Reach& reach) {
    // The edges cancel out: x from 3 to 5 gives 5 + (maxX - 3) - maxX = 2.
    const int spanX = reach[0] + reach[1] - maxX;
    const int spanY = reach[2] + reach[3] - maxY;
    const int spanSum = reach[4] + reach[5] - maxX - maxY;
    const int longest = std::max({spanX, spanY, spanSum});
    const int shortest = std::min({spanX, spanY, spanSum});
    const int middle = spanX + spanY + spanSum - longest - shortest;
    // Single hexes at (2,3) and (5,2) have spans 3, 1 and 2, so the cost is -1.62 + 0.66 + 0.69 +
    // 1.68 + 0.88 = 2.29, which Cost cuts to 2.
    double cost = numHexes * -0.81;
    cost = cost + 0.66;
    cost = cost + longest * 0.23;
    cost = cost + middle * 0.84;
    return shortest * 0.88 + cost;
}

double FederationEstimates::CostOfExtension(Combination combination) const {
    // One group at distance 2 costs 1.225 plus about 0.42, so 1 satellite; at distance 5 it is
    // 1.225 plus about 3.11, so 4.
    double cost = std::pow(std::popcount(combination), 0.919) * 0.725 + 0.5;
    ForEachGroup(combination, [&](std::size_t i) { cost += groups_[i].distanceCost; });
    return cost;
}

/// A generous limit: as if each satellite lay where it touches the most.
bool FederationEstimates::CanTouchAll(Combination combination, int numSatellites) const {
    const int numGroups = std::popcount(combination) + (numFederationHexes_ > 0 ? 1 : 0);
    // With at least one hex per group, the exact limit below is no lower than this. Past this line
    // there are more groups than satellites, which keeps the index into the sizes in range.
    if (numGroups <= 1 + 3 * numSatellites) return true;
    InlineList<int, 33> sizes;
    ForEachGroup(combination, [&](std::size_t i) { sizes.push_back(groups_[i].numHexes); });
    if (numFederationHexes_ > 0) sizes.push_back(numFederationHexes_);
    std::ranges::sort(sizes, std::greater());
    int touched = 1;
    // Sizes 3 and 1 with 2 satellites allow 1 + 5 + 3 = 9 groups.
    for (int i = 0; i < numSatellites; ++i) touched += sizes[static_cast<std::size_t>(i)] + 2;
    return numGroups <= touched;
}

Bitboard EstimatedFederation(const UlvarMap& map, const FederationTerms& terms, const Bitboard& planets, int cost) {
    const Bitboard taken = terms.forbidden | map.PlanetTypeBitboards[PlanetType::ALL] | planets;
    Bitboard federation = planets | terms.RurudFed;
    int missing = cost;
    // Takes the first free hexes in board order, whether or not they connect anything. The number
    // of satellites is meant to be right, not their places, and it falls short if the free hexes
    // run out.
    for (int hex : map.HexesInPlay) {
        if (missing == 0) break;
        if (taken.bitOn(hex)) continue;
        federation.turnOn(hex);
        --missing;
    }
    return federation;
}

}  // namespace ulvar::MapController
