#pragma once

// These headers come before those of the rules, which Qt's build tool can't read otherwise.
#include <QRectF>
#include <QString>

#include "rules/model/Game.h"

namespace ulvar {

/// The line around a player's buildings. Each seat has its own line.
enum class Orbit { None, Whole, Arcs, Dots, Halves };
Orbit OrbitOf(const Game& game, const Guid& player);

int SectorNumber(const UlvarMap& map, int sectorLocation);

/// What a hex shows. Players are named by their home planet, which has their colour.
struct HexLook {
    int Id = -1;
    PlanetType Planet = PlanetType::None;
    /// The planet's original kind when the owner has made it look like home, otherwise none.
    PlanetType TrueKind = PlanetType::None;
    /// The name of the building's sign, and the home planet of its owner.
    QString Building;
    PlanetType Owner = PlanetType::None;
    ulvar::Orbit Orbit = Orbit::None;
    bool HasSecondMine = false;
    std::vector<PlanetType> Satellites;
    /// The home planets of players with a federation here: for each side where a federation ends, and for the floor.
    std::array<PlanetType, Bitboard::NUM_DIRECTIONS> Borders;
    PlanetType Federation = PlanetType::None;

    static HexLook Of(const Game& game, int hex);
    bool operator==(const HexLook&) const = default;
};

/// Everything that a picture of the board depends on. Boards with equal looks are painted alike.
struct BoardLook {
    struct Sector {
        int Location = 0;
        int Number = 0;
        bool operator==(const Sector&) const = default;
    };
    std::vector<Sector> Sectors;
    std::vector<HexLook> Hexes;
    /// The board's rectangle on its plane, with a margin around the outermost hexes.
    QRectF Room;

    static BoardLook Of(const Game& game);
    const HexLook* Find(int hex) const;
    bool operator==(const BoardLook&) const = default;
};

}  // namespace ulvar
