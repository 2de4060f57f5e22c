#pragma once

#include "client/board/BoardLook.h"
#include "client/board/BoardProjection.h"
#include "client/board/SignShelf.h"

#include <QPainter>
#include <map>

namespace ulvar {

/// What a ring around a hex says.
enum class Ring { None, Open, Asked, Exchange, Conflict, Chosen, Pointed };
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

/// Paints the board, layer by layer: the floor with free planets, the veil, settled planets and buildings, rings.
class BoardPainter {
public:
    struct Style {
        bool OldBuildings = false;
        /// While the camera moves nobody sees small flaws.
        bool Rough = false;
    };

    BoardPainter(const BoardLook& look, const BoardProjection& projection, SignShelf& signs, Style style)
        : look_(look), projection_(projection), signs_(signs), style_(style) {}

    /// Light falls on the hexes with a ring, and more on the chosen one.
    void PaintFloor(QPainter& painter, const Rings& rings, int chosen) const;
    /// Darkens everything but these hexes; how much is its layer's business.
    void PaintVeil(QPainter& painter, const Bitboard& bright) const;
    void PaintPieces(QPainter& painter, const Bitboard& except = {}) const;
    void PaintRing(QPainter& painter, int hex, Ring ring) const;
    void PaintPiece(QPainter& painter, const HexLook& hex, const Motion& motion = {}) const;

    /// Where a hex lies in the picture, its rings and glow included, or a piece that is twice as large.
    QRect RoomOf(int hex) const;
    QRect LargeRoomOf(int hex) const;

private:
    QRect RoomAround(int hex, double radius) const;
    QPolygonF Project(const QPolygonF& polygon) const;
    double HexSize(int hex) const;
    double LineWidth() const;
    void PaintSectors(QPainter& painter) const;
    void PaintNumber(QPainter& painter, const BoardLook::Sector& sector) const;
    void PaintFederations(QPainter& painter) const;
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
