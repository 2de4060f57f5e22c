#pragma once

#include "client/board/BoardLook.h"
#include "client/board/BoardProjection.h"
#include "client/board/SignShelf.h"

#include <QPainter>
#include <map>

namespace ulvar {

/// What the ring around a hex says.
enum class Ring { None, Open, Asked, Exchange, Conflict, Chosen, Focused, Pointed };
using Rings = std::map<int, Ring>;

/// A piece that is appearing or changing.
struct Motion {
    enum class Part { Building, SecondMine, Satellite, Planet };
    int Hex = -1;
    Part What{};
    /// For a satellite, the home planet of its owner.
    PlanetType Owner = PlanetType::None;
    /// The size of the piece, and of the flash around it, in parts of the final size.
    double Scale = 1;
    double Flash = 1;
};

struct FederationPlan {
    /// The home planet of the player whose buildings and federations are lit.
    PlanetType Shown = PlanetType::None;
    Bitboard Federations;
    /// The hexes of the planned federation, and the home planet of the player who plans it.
    Bitboard Selection;
    PlanetType Owner = PlanetType::None;
    /// The power of each lit building, by hex.
    std::map<int, int> Power;

    bool operator==(const FederationPlan&) const = default;
};

/// Paints the board, layer by layer: the floor with free planets, the veil, settled planets and buildings, rings.
class BoardPainter {
public:
    struct Style {
        bool OldBuildings = false;
        /// Paints faster and less exactly, for as long as the camera moves.
        bool Rough = false;
        /// See BoardModel::TurnedSector(). Sectors that can be turned show a handle beside their number.
        std::optional<int> TurnedSector;
        /// The hex whose pieces are drawn larger, or -1.
        int CloseUp = -1;
    };

    BoardPainter(const BoardLook& look, const BoardProjection& projection, SignShelf& signs, Style style)
        : look_(look), projection_(projection), signs_(signs), style_(style) {}

    /// How much darker the floor and free planets are than buildings. The veil darkens the board further.
    static constexpr double Dusk = 0.24;

    /// Paints the floor and the free planets. Hexes with a ring are lit, the chosen hex twice as much. `lights` colours
    /// further hexes.
    void PaintFloor(QPainter& painter, const Rings& rings, int chosen, const std::map<int, QColor>& lights = {}) const;
    /// Darkens all hexes but these. How much is decided by the opacity of the layer.
    void PaintVeil(QPainter& painter, const Bitboard& bright) const;
    void PaintPieces(QPainter& painter, const Bitboard& except = {}) const;
    void PaintRing(QPainter& painter, int hex, Ring ring) const;
    void PaintPiece(QPainter& painter, const HexLook& hex, const Motion& motion = {}) const;

    /// A plan is a floor with dark pieces, a veil over it, and the lit pieces on top. PaintPlan() paints the lit ones.
    void PaintPlanFloor(QPainter& painter, const FederationPlan& plan) const;
    void PaintPlan(QPainter& painter, const FederationPlan& plan) const;

    const BoardProjection& Projection() const { return projection_; }
    /// Where the whole board lies in the picture.
    QRect Room() const;
    /// Where a hex lies in the picture. RoomOf() includes its rings and glow, LargeRoomOf() a piece of twice the size.
    QRect RoomOf(int hex) const;
    QRect LargeRoomOf(int hex) const;

private:
    QRect RoomAround(int hex, double radius) const;
    QPolygonF Project(const QPolygonF& polygon) const;
    double HexSize(int hex) const;
    /// The size of the hex by which its pieces are measured. It is larger for the hex in close-up.
    double PieceSize(int hex) const;
    double LineWidth() const;
    void PaintSectors(QPainter& painter) const;
    void PaintNumber(QPainter& painter, const BoardLook::Sector& sector) const;
    void PaintFederations(QPainter& painter) const;
    void PaintSecondMine(QPainter& painter, int hex, double scale = 1) const;
    void PaintPower(QPainter& painter, int hex, int power) const;
    void PaintOrbit(QPainter& painter, const HexLook& hex, QPointF centre, double size) const;
    /// Paints a sign with its middle at `centre`, as wide and high as `pixels`.
    void PaintSign(QPainter& painter, const QString& name, QPointF centre, double pixels,
                   const QColor& tint = {}) const;
    void PaintPlanet(QPainter& painter, PlanetType kind, QPointF centre, double pixels) const;

    const BoardLook& look_;
    BoardProjection projection_;
    SignShelf& signs_;
    Style style_;
};

}  // namespace ulvar
