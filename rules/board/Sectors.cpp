/*
 * Lays the 19-hex sector designs onto the map and tells which sector a hex belongs to. PlaceSector
 * walks a design's letters and a table of steps side by side, so both must keep the same order:
 * letter i lands on the centre plus step i. The lookups after it go the other way, from a hex or
 * coordinate back to a sector, by the same masks in Bitboard::SECTORS. A location of -1 means that
 * no sector covers the hex.
 */
#include "rules/board/MapController.h"

#include <string_view>

namespace ulvar::MapController {
namespace {

constexpr int HEXES_PER_SECTOR = 19;

/// What lies on the hexes of each sector design, in reading order.
constexpr std::array<std::string_view, 13> DESIGNS{
    "-----up-b---y--o--r", "e--o-wy------b-p-r-", "p-----e-g-w------uy", "e---r-----buwo-----", "w-p---r-g--------oy",
    "-p---u--b--y--gp---", "-b--r--p--g--g----e", "u-p-w-----e--o---p-", "-pwo------g--e--b--", "-pp-----y-g-----ur-",
    "w-p---r-g--------o-", "-p---u-----y--gp---", "----g--p--b--g----e"};

PlanetType PlanetOfLetter(char letter) {
    switch (letter) {
    case '-': return PlanetType::None;
    case 'u': return PlanetType::Terra;
    case 'r': return PlanetType::Oxide;
    case 'o': return PlanetType::Volcanic;
    case 'y': return PlanetType::Desert;
    case 'b': return PlanetType::Swamp;
    case 'e': return PlanetType::Titanium;
    case 'w': return PlanetType::Ice;
    case 'g': return PlanetType::Vessa;
    case 'p': return PlanetType::Transdim;
    }
    throw RulesError("Don't recognize character");
}

/// For every rotation the steps from a sector's centre to its hexes, in the reading order of the unrotated sector.
constexpr std::array<std::array<Coordinate, HEXES_PER_SECTOR>, 6> HEX_STEPS = [] {
    std::array<std::array<Coordinate, HEXES_PER_SECTOR>, 6> steps;
    int hex = 0;
    // The bounds keep x, y and x + y within -2 to 2, which gives rows of 3, 4, 5, 4 and 3 hexes,
    // 19 in all.
    for (int y = 2; y >= -2; --y)
        for (int x = std::max(-2, -2 - y); x <= std::min(2, 2 - y); ++x) steps[0][hex++] = {x, y};
    for (int rotation = 1; rotation < 6; ++rotation)
        for (int i = 0; i < HEXES_PER_SECTOR; ++i) {
            const Coordinate before = steps[rotation - 1][i];
            // A sixth of a turn: (2, 0) goes to (0, 2), then to (-2, 2), (-2, 0), (0, -2) and (2,
            // -2).
            steps[rotation][i] = {-before.Y, before.X + before.Y};
        }
    return steps;
}();

/// From a sector's centre to the centres of the sectors around it.
constexpr std::array<Coordinate, 6> STEPS_TO_NEIGHBOR_SECTORS{{{-2, 5}, {3, 2}, {5, -3}, {2, -5}, {-3, -2}, {-5, 3}}};

}  // namespace

// A negative rotation asks for a random one and takes a number from the game's generator. A given
// rotation takes none, so later draws differ between the two.
void PlaceSector(UlvarMap& map, Game& game, int sectorID, int sectorLocation, int rotation) {
    const std::string_view design = DESIGNS.at(sectorID);
    const Bitboard outside = ~Bitboard::SECTORS.at(sectorLocation);
    if (rotation < 0) rotation = game.RandGenerator.Next(6);
    const auto& steps = HEX_STEPS.at(rotation);

    // The old planets must go from all masks first: the loop below calls PlacePlanet only for
    // hexes that get a planet, and the empty ones would keep stale bits.
    for (Bitboard& planets : map.PlanetTypeBitboards) planets &= outside;
    map.UnoccupiedPlanetBitboard &= outside;
    map.SectorRotations[sectorLocation] = rotation;

    const Coordinate center = GetSectorCenter(sectorLocation);
    for (int i = 0; i < HEXES_PER_SECTOR; ++i) {
        const int id = GetHexId(center + steps[i]);
        Hex& hex = map.Hexes[id];
        hex.InPlay = true;
        hex.Id = id;
        hex.Planet = PlanetType::None;
        if (const PlanetType planet = PlanetOfLetter(design[i]); planet != PlanetType::None)
            PlacePlanet(map, id, planet);
    }
}

int GetSectorLocation(int hexId) {
    if (hexId < 0 || hexId >= UlvarMap::NUM_HEXES) return -1;
    for (int location = 0; location < UlvarMap::NUM_SECTORS; ++location)
        if (Bitboard::SECTORS[location].bitOn(hexId)) return location;
    return -1;
}

int GetHexInSector(int hexId) {
    const int location = GetSectorLocation(hexId);
    if (location < 0) return -1;
    const Coordinate center = GetSectorCenter(location);
    const Coordinate hex = GetCoordinate(hexId);
    // Uses the unrotated steps whatever the sector's rotation, so the result is a place on the
    // map, not an index into the design. The centre is 9.
    return IndexOf(HEX_STEPS[0], Coordinate{hex.X - center.X, hex.Y - center.Y});
}

Coordinate GetSectorCenter(int location, int mapWidth) {
    return GetCoordinate(Bitboard::bitscan(Bitboard::SECTORS.at(location)) + 2 * mapWidth, mapWidth);
}

// Entry i belongs to step i, with opposite sides three entries apart, and is -1 where the step
// meets no sector. The steps fit when the coordinate is a sector's centre.
std::array<int, 6> GetNeighborSectorLocations(Coordinate coordinate) {
    std::array<int, 6> locations;
    for (std::size_t i = 0; i < locations.size(); ++i)
        locations[i] = GetSectorLocation(GetHexId(coordinate + STEPS_TO_NEIGHBOR_SECTORS[i]));
    return locations;
}

std::array<bool, 6> GetNeighborSectorsInPlay(const UlvarMap& map, Coordinate coordinate) {
    const std::array<int, 6> locations = GetNeighborSectorLocations(coordinate);
    std::array<bool, 6> inPlay;
    // A missing neighbour is looked up as -1, and so counts as not in play as long as the list
    // holds no -1.
    for (std::size_t i = 0; i < inPlay.size(); ++i) inPlay[i] = Contains(map.SectorLocationsInPlay, locations[i]);
    return inPlay;
}

}  // namespace ulvar::MapController
