#pragma once

#include "rules/base/Collections.h"
#include "rules/base/Guid.h"
#include "rules/model/Vocabulary.h"

#include <span>
#include "rules/model/Bitboard.h"

namespace ulvar {

/// The (x, y) form of a hex id: id = X + Y * 18.
struct Coordinate {
    int X = 0;
    int Y = 0;

    constexpr Coordinate operator+(Coordinate other) const { return {X + other.X, Y + other.Y}; }
    constexpr bool operator==(const Coordinate&) const = default;
    std::string ToString() const;
    ULVAR_RECORD(Coordinate, X, Y)
};

/// One hex of the board and what stands on it.
struct Hex {
    /// Unused; stored games carry it.
    std::optional<Coordinate> Location;
    int Id = -1;
    /// The neighbours in play, ascending.
    InlineList<int, 6> Neighbors;
    PlanetType Planet = PlanetType::None;
    Guid PrimaryOwner;
    /// The Derarid player whose second mine stands on this occupied planet.
    Guid SecondaryOwner;
    /// The players whose federation includes the hex.
    InlineList<Guid, 4> InFederations;
    ulvar::Structure Structure = ulvar::Structure::None;
    bool HasVessaformer = false;
    bool HasSpaceStation = false;
    int PowerLevel = 0;
    bool InPlay = false;

    bool operator==(const Hex&) const = default;
    ULVAR_RECORD(Hex, Location, Id, Neighbors, Planet, PrimaryOwner, SecondaryOwner, InFederations, Structure,
                 HasVessaformer, HasSpaceStation, PowerLevel, InPlay)
};

/// The board: 18 by 17 hexes, in play where sectors lie. Copied like a value.
struct UlvarMap {
    static constexpr int MAP_WIDTH = 18;
    static constexpr int MAP_LENGTH = 17;
    static constexpr int NUM_HEXES = MAP_WIDTH * MAP_LENGTH;
    static constexpr int NUM_SECTORS = 10;

    /// Indexed by hex id; a wrong id throws.
    EnumArray<int, Hex, NUM_HEXES> Hexes;
    /// Per sector location the design that lies there (0 to 12), -1 for none, and its rotation (0 to 5).
    EnumArray<int, int, NUM_SECTORS> SectorsIDs;
    EnumArray<int, int, NUM_SECTORS> SectorRotations;
    /// Per hex the sector location that covers it, -1 outside play.
    EnumArray<int, int, NUM_HEXES> SectorIdByLocation;
    std::vector<int> SectorLocationsInPlay;
    std::vector<int> HexesInPlay;
    /// Per planet kind the hexes that hold one; entry ALL holds every planet.
    EnumArray<PlanetType, Bitboard, 11> PlanetTypeBitboards;
    /// Planets on which nobody has built a mine or started a Vessa project.
    Bitboard UnoccupiedPlanetBitboard;
    Bitboard InPlayBitboard;
    /// Per power level (0 to 5) the hexes that were last set to it.
    EnumArray<int, Bitboard, 6> PowerLevelBitboards;

    bool operator==(const UlvarMap&) const = default;
    ULVAR_RECORD(UlvarMap, Hexes, SectorsIDs, SectorRotations, SectorIdByLocation, SectorLocationsInPlay, HexesInPlay,
                 PlanetTypeBitboards, UnoccupiedPlanetBitboard, InPlayBitboard, PowerLevelBitboards)
};

// Places as ids and as coordinates
namespace MapController {

Coordinate GetCoordinate(int hexID, int mapWidth = UlvarMap::MAP_WIDTH);
/// -1 off the board.
int GetHexId(Coordinate coordinate);
std::vector<Coordinate> GetCoordinateList(std::span<const int> hexIDs, int mapWidth = UlvarMap::MAP_WIDTH);

/// In steps from hex to hex, on the board or off it.
constexpr int DistanceBetween(Coordinate loc1, Coordinate loc2) {
    const int dx = loc1.X - loc2.X;
    const int dy = loc1.Y - loc2.Y;
    return ((dx < 0 ? -dx : dx) + (dy < 0 ? -dy : dy) + (dx + dy < 0 ? -dx - dy : dx + dy)) / 2;
}

}  // namespace MapController

/// A chain of touching hexes of one player, the unit of every federation search.
struct PlanetGroup {
    std::vector<int> Members;
    int PowerLevel = 0;
    ulvar::Bitboard Bitboard;
};

/// A federation's hexes and the satellites it costs.
struct BitboardAndCost {
    Bitboard bitboard;
    int cost = 0;

    bool operator==(const BitboardAndCost&) const = default;
};

}  // namespace ulvar
