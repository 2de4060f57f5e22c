#include "client/board/BoardPlane.h"

#include <QLineF>
#include <cmath>
#include <map>
#include <numbers>

namespace ulvar::BoardPlane {

namespace {

/// The distance from the centre of a hex to the next column of hexes.
const double g_columnWidth = HexHeight * std::numbers::sqrt3 / 2;

QPointF CentreOf(Coordinate hex) { return {(hex.X + hex.Y) * g_columnWidth, (hex.Y - hex.X) * HexHeight / 2}; }

QPointF Corner(QPointF centre, int number, double inset) {
    const double angle = (120 - 60 * number) * std::numbers::pi / 180;
    const double radius = (HexHeight / 2 - inset) * 2 / std::numbers::sqrt3;
    return centre + QPointF(std::cos(angle), std::sin(angle)) * radius;
}

/// A key for a corner that hexes share. Each hex computes the same point, but not to the last bit.
std::pair<int, int> KeyOf(QPointF corner) {
    return {static_cast<int>(std::lround(corner.x())), static_cast<int>(std::lround(corner.y()))};
}

}  // namespace

QPointF CentreOf(int hex) { return CentreOf(MapController::GetCoordinate(hex)); }

Coordinate HexAt(QPointF point) {
    // A third coordinate makes the sum of all three 0. Rounding can break that, so the coordinate that rounding has
    // changed most is computed from the other two.
    const double x = point.x() / g_columnWidth / 2 - point.y() / HexHeight;
    const double y = point.x() / g_columnWidth / 2 + point.y() / HexHeight;
    const double z = -x - y;
    double roundX = std::round(x);
    double roundY = std::round(y);
    const double roundZ = std::round(z);
    const double lostX = std::abs(roundX - x);
    const double lostY = std::abs(roundY - y);
    const double lostZ = std::abs(roundZ - z);
    if (lostX > lostY && lostX > lostZ) {
        roundX = -roundY - roundZ;
    } else if (lostY > lostZ) {
        roundY = -roundX - roundZ;
    }
    return {static_cast<int>(roundX), static_cast<int>(roundY)};
}

QPolygonF CornersOf(int hex, double inset) {
    const QPointF centre = CentreOf(hex);
    QPolygonF corners;
    for (int i = 0; i < 6; i++) corners << Corner(centre, i, inset);
    return corners;
}

QRectF BoundsOf(std::span<const int> hexes) {
    QRectF bounds;
    for (const int hex : hexes) bounds |= CornersOf(hex).boundingRect();
    return bounds;
}

std::vector<QPolygonF> OutlinesOf(const Bitboard& hexes) {
    // For each side of a hex, the step from the neighbour beyond that side back to the hex.
    constexpr std::array stepsBack{Bitboard::ShiftSouth, Bitboard::ShiftSouthWest, Bitboard::ShiftNorthWest,
                                   Bitboard::ShiftNorth, Bitboard::ShiftNorthEast, Bitboard::ShiftSouthEast};
    // Sides run clockwise, so that each side ends where the next side of the same outline begins.
    std::map<std::pair<int, int>, QLineF> sides;
    for (int side = 0; side < Bitboard::NUM_DIRECTIONS; side++) {
        for (const int hex : Hexes(hexes & ~stepsBack[side](hexes))) {
            const QPolygonF corners = CornersOf(hex);
            sides.emplace(KeyOf(corners[side]), QLineF(corners[side], corners[(side + 1) % 6]));
        }
    }
    std::vector<QPolygonF> outlines;
    while (!sides.empty()) {
        QPolygonF outline;
        for (auto side = sides.begin(); side != sides.end(); side = sides.find(KeyOf(outline.back()))) {
            if (outline.empty()) outline << side->second.p1();
            outline << side->second.p2();
            sides.erase(side);
        }
        outlines.push_back(outline);
    }
    return outlines;
}

}  // namespace ulvar::BoardPlane
