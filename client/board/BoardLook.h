#pragma once

// Before the rules: Qt's build tool can't read their headers otherwise.
#include <QRectF>
#include <QString>

#include "rules/model/Game.h"

namespace ulvar {

/// What a player's things wear around them: each seat has its own line.
enum class Orbit { None, Whole, Arcs, Dots, Halves };
Orbit OrbitOf(const Game& game, const Guid& player);

/// A sector's number, as people read it on the board.
int SectorNumber(const UlvarMap& map, int sectorLocation);

/// What a hex shows. Players are seen by the colour of their home planet.
struct HexLook {
    int Id = -1;
    PlanetType Planet = PlanetType::None;
    /// The planet's own kind where its owner has made it look like home.
    PlanetType TrueKind = PlanetType::None;
    /// The sign of the building, and whose it is.
    QString Building;
    PlanetType Owner = PlanetType::None;
    ulvar::Orbit Orbit = Orbit::None;
    bool HasSecondMine = false;
    std::vector<PlanetType> Satellites;
    /// Whose federation ends on which side, and whose colour lies on the floor.
    std::array<PlanetType, Bitboard::NUM_DIRECTIONS> Borders;
    PlanetType Federation = PlanetType::None;

    static HexLook Of(const Game& game, int hex);
    bool operator==(const HexLook&) const = default;
};

/// The board as a picture needs it. Two that are equal look the same.
struct BoardLook {
    struct Sector {
        int Location = 0;
        int Number = 0;
        bool operator==(const Sector&) const = default;
    };
    std::vector<Sector> Sectors;
    std::vector<HexLook> Hexes;
    /// On the board's plane, with what surrounds the outermost hexes.
    QRectF Room;

    static BoardLook Of(const Game& game);
    const HexLook* Find(int hex) const;
    bool operator==(const BoardLook&) const = default;
};

}  // namespace ulvar
