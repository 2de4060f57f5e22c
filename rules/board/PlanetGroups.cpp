/*
 * Gathers a player's locations into groups of touching hexes and measures power, satellites and
 * reach. ConsolidatePlanetGroups builds the groups, and SortByWeightedCenter then orders them
 * around their common centre, using the first member of each as its position. The connection
 * queries share one flood fill and differ in the hexes it may pass through. Power is read from the
 * hexes, so their levels must be up to date before totals are taken.
 */
#include "rules/base/ExactSort.h"
#include "rules/board/Federations.h"
#include "rules/model/RulesVersion.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

int TotalPowerLevel(const UlvarMap& map, const Bitboard& hexes) {
    int total = 0;
    for (int hex : Hexes(hexes)) total += map.Hexes[hex].PowerLevel;
    return total;
}

/// The location and everything in `among` that is chained to it.
Bitboard ConnectedHexes(int location, const Bitboard& among) {
    // The location is part of the result even if it is not in the given set.
    Bitboard connected(location);
    // Each round adds one ring of touching hexes. The loop ends when a round adds nothing, and
    // after 18 rounds at the latest.
    for (int step = 0; step < 18; ++step) {
        const Bitboard grown = connected | (Bitboard::WithinOne(connected) & among);
        if (grown == connected) break;
        connected = grown;
    }
    return connected;
}

}  // namespace

std::vector<PlanetGroup> ConsolidatePlanetGroups(const UlvarMap&, std::span<const int> locations,
                                                 std::span<const int> powerLevels) {
    std::vector<PlanetGroup> groups;
    groups.reserve(locations.size());
    // Holds the locations without a group yet. As a set it has each hex once, so a repeated
    // location joins only one group, with one power level.
    Bitboard left(locations);
    for (std::size_t first = 0; first < locations.size(); ++first) {
        if (left.bitOff(locations[first])) continue;
        PlanetGroup& group = groups.emplace_back();
        Bitboard touched;
        const auto add = [&](std::size_t index) {
            const int hex = locations[index];
            group.Members.push_back(hex);
            group.PowerLevel += powerLevels[index];
            group.Bitboard.turnOn(hex);
            left.turnOff(hex);
            touched |= Bitboard::WithinDistance(hex, 1);
        };
        add(first);
        while (Bitboard::hasOverlap(touched, left)) {
            // The last listed location that touches the group goes in next, which settles the
            // order of members. If the first of three locations touches both others, they come out
            // as first, third, second. The overlap tested above guarantees that this scan finds
            // one.
            std::size_t last = locations.size() - 1;
            while (!(touched & left).bitOn(locations[last])) --last;
            add(last);
        }
    }
    return groups;
}

void SortByWeightedCenter(const UlvarMap&, std::vector<PlanetGroup>& groups, int totalPower) {
    float centerX = 0;
    float centerY = 0;
    for (const PlanetGroup& group : groups) {
        const Coordinate first = GetCoordinate(group.Members.front());
        centerX += static_cast<float>(first.X * group.PowerLevel);
        centerY += static_cast<float>(first.Y * group.PowerLevel);
    }
    // The total divides both sums, so it must not be zero. The result is the weighted mean only if
    // it equals the summed power of the groups.
    centerX /= static_cast<float>(totalPower);
    centerY /= static_cast<float>(totalPower);

    const auto key = [&](const PlanetGroup& group) {
        // Each member takes 1 off the squared distance, so large groups move forward: three
        // members at 5 give 2 and come before a single one at 4, which gives 3.
        return SquaredDistanceFrom(group.Members.front(), centerX, centerY) - static_cast<float>(group.Members.size());
    };
    ExactSort(groups, [&](const PlanetGroup& a, const PlanetGroup& b) { return key(a) <=> key(b); });
}

int NumberOfSatellites(const UlvarMap& map, const Player& player, bool includeSpaceStations) {
    const Bitboard satellites = GetSatelliteBitboard(player, map);
    return Bitboard::bitcount(includeSpaceStations ? satellites : satellites & ~player.SpaceStationBitboard);
}

int NumberOfNewSatellites(const Game& game, const Player& player, std::span<const int> hexes) {
    // A space station can stand in for a satellite, by now only for its builders, the Rurud.
    const bool stationsCount = player.Faction == Faction::Rurud || GameLogicController::VersionOrOldest(game) < 19;
    int satellites = 0;
    // Hexes already in the player's federations cost nothing again, and the bitboard counts a
    // repeated hex once.
    for (int id : Hexes(Bitboard(hexes) & ~player.FederationsBitboard)) {
        const Hex& hex = game.Map.Hexes[id];
        satellites += hex.Planet == PlanetType::None && !(hex.HasSpaceStation && stationsCount);
    }
    return satellites;
}

int TotalPowerLevels(const UlvarMap& map, const Player& player) {
    return TotalPowerLevel(map, player.StructureBitboards[Structure::ALL]);
}

int TotalPowerLevelInsideFed(const UlvarMap& map, const Player& player) {
    // This and TotalPowerLevelOutsideFed split the starting points between them, whereas
    // TotalPowerLevels adds up all structures.
    return TotalPowerLevel(map, player.StartingPointsBitboard() & player.FederationsBitboard);
}

int TotalPowerLevelOutsideFed(const UlvarMap& map, const Player& player) {
    return TotalPowerLevel(map, player.StartingPointsBitboard() & ~player.FederationsBitboard);
}

std::vector<int> ListOfConnectedFederations(const UlvarMap&, const Player& player, int location) {
    return Bitboard::bitlist(ConnectedHexes(location, player.FederationsBitboard));
}

std::vector<int> ListOfConnectedPlanetGroups(const UlvarMap&, const Player& player, int location) {
    return Bitboard::bitlist(ConnectedHexes(location, player.StartingPointsBitboard()));
}

std::vector<int> ListOfAdjacentSpacesToPlanetGroup(const UlvarMap& map, const Player& player, int location) {
    // Without this check the flood fill would start from a hex that belongs to no group and return
    // its surroundings.
    if (player.StartingPointsBitboard().bitOff(location)) return {};
    const Bitboard group = ConnectedHexes(location, player.StartingPointsBitboard());
    // The group itself is returned along with the planet-free hexes around it.
    return Bitboard::bitlist(group | (Bitboard::WithinOne(group) & ~map.PlanetTypeBitboards[PlanetType::ALL]));
}

int QICToReach(const UlvarMap&, const Player& player, int location) {
    // Each QIC covers two steps beyond the basic range, rounded up. With range 3, distance 5 gives
    // 3 / 2 = 1 and distance 6 gives 4 / 2 = 2.
    return std::max(0, DistanceBetween(location, player.StartingPointsBitboard()) - player.BasicRange + 1) / 2;
}

}  // namespace ulvar::MapController
