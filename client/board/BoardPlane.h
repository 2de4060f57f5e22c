#pragma once

#include "rules/model/UlvarMap.h"

#include <QPointF>
#include <QPolygonF>
#include <QRectF>

/// The plane in which the hexes lie: x to the right, y up, flat sides on top and below. A step of the rules to the
/// north leads up.
namespace ulvar::BoardPlane {

/// The height of a hex, from one flat side to the other.
constexpr double HexHeight = 104;

QPointF CentreOf(int hex);
/// The hex that contains this point. It may lie off the board.
Coordinate HexAt(QPointF point);

/// The corners of a hex, clockwise from the left one of the northern side. Side `d` lies between corners d and d + 1,
/// and beyond it the neighbour in direction `d` of Bitboard::OFFSET. `inset` moves every side into the hex by that
/// much.
QPolygonF CornersOf(int hex, double inset = 0);

/// The smallest rectangle around the hexes.
QRectF BoundsOf(std::span<const int> hexes);

/// The outlines of a set of hexes: one closed line for each coast.
std::vector<QPolygonF> OutlinesOf(const Bitboard& hexes);

}  // namespace ulvar::BoardPlane
