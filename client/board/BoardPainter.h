#pragma once

#include "client/board/BoardLook.h"
#include "client/board/BoardProjection.h"
#include "client/board/SignShelf.h"

#include <QPainter>
#include <map>

namespace ulvar {

/// What a ring around a hex says.
enum class Ring { None, Open, Asked, Exchange, Conflict, Chosen, Focused, Pointed };
using Rings = std::map<int, Ring>;

/// A piece that has just come, or changes.
struct Motion {
    enum class Part { Building, SecondMine, Satellite, Planet };
    int Hex = -1;
    Part What{};
    /// Whose satellite.
    PlanetType Owner = PlanetType::None;
    /// How large it is now, and how far the flash around it has spread, both in parts of its end.
    double Scale = 1;
    double Flash = 1;
};

/// A federation that is being planned.
struct FederationPlan {
    /// Whose things are lit: those of the player whose federations people look at.
    PlanetType Shown = PlanetType::None;
    Bitboard Federations;
    /// The hexes of the new one, and whose it will be.
    Bitboard Selection;
    PlanetType Owner = PlanetType::None;
    /// What the lit buildings count.
    std::map<int, int> Power;

    bool operator==(const FederationPlan&) const = default;
};

/// Paints the board, layer by layer: the floor with free planets, the veil, settled planets and buildings, rings.
class BoardPainter {
public:
    struct Style {
        bool OldBuildings = false;
        /// While the camera moves nobody sees small flaws.
        bool Rough = false;
        /// Sectors have a handle in place of their number, and the one with this location waits to be turned.
        bool Turning = false;
        int TurnedSector = -1;
        /// What lies on this hex is seen from closer.
        int CloseUp = -1;
    };

    BoardPainter(const BoardLook& look, const BoardProjection& projection, SignShelf& signs, Style style)
        : look_(look), projection_(projection), signs_(signs), style_(style) {}

    /// Free planets and the floor are that much darker than what people do with them. A veil comes on top.
    static constexpr double Dusk = 0.24;

    /// Light falls on the hexes with a ring, and more on the chosen one.
    void PaintFloor(QPainter& painter, const Rings& rings, int chosen, const std::map<int, QColor>& lights = {}) const;
    /// Darkens everything but these hexes; how much is its layer's business.
    void PaintVeil(QPainter& painter, const Bitboard& bright) const;
    void PaintPieces(QPainter& painter, const Bitboard& except = {}) const;
    void PaintRing(QPainter& painter, int hex, Ring ring) const;
    void PaintPiece(QPainter& painter, const HexLook& hex, const Motion& motion = {}) const;

    /// A plan is a floor with dark pieces under a veil, and what is lit above it.
    void PaintPlanFloor(QPainter& painter, const FederationPlan& plan) const;
    void PaintPlan(QPainter& painter, const FederationPlan& plan) const;

    const BoardProjection& Projection() const { return projection_; }
    /// Where the whole board lies in the picture.
    QRect Room() const;
    /// Where a hex lies in the picture, its rings and glow included, or a piece that is twice as large.
    QRect RoomOf(int hex) const;
    QRect LargeRoomOf(int hex) const;

private:
    QRect RoomAround(int hex, double radius) const;
    QPolygonF Project(const QPolygonF& polygon) const;
    double HexSize(int hex) const;
    /// What pieces on it are measured by.
    double PieceSize(int hex) const;
    double LineWidth() const;
    void PaintSectors(QPainter& painter) const;
    void PaintNumber(QPainter& painter, const BoardLook::Sector& sector) const;
    void PaintFederations(QPainter& painter) const;
    void PaintPower(QPainter& painter, int hex, int power) const;
    void PaintOrbit(QPainter& painter, const HexLook& hex, QPointF centre, double size) const;
    /// Centred, `size` in hex heights.
    void PaintSign(QPainter& painter, const QString& name, QPointF centre, double pixels,
                   const QColor& tint = {}) const;
    void PaintPlanet(QPainter& painter, PlanetType kind, QPointF centre, double pixels) const;

    const BoardLook& look_;
    BoardProjection projection_;
    SignShelf& signs_;
    Style style_;
};

}  // namespace ulvar
