#pragma once

#include "rules/model/UlvarMap.h"

#include <QPointF>
#include <QPolygonF>
#include <QRectF>

/// The plane in which the hexes lie: x to the right, y up, flat sides on top and below. North in the rules is up.
namespace ulvar::BoardPlane {

constexpr double HexHeight = 104;

QPointF CentreOf(int hex);
/// The hex that contains this point. It may lie off the board.
Coordinate HexAt(QPointF point);

/// The corners of a hex, clockwise from the left one of the northern side. Side `d` lies between corners d and d + 1,
/// and beyond it the neighbour in direction `d` of Bitboard::OFFSET. `inset` moves every side inwards.
QPolygonF CornersOf(int hex, double inset = 0);

QRectF BoundsOf(std::span<const int> hexes);

/// The outlines of a set of hexes: one closed line for each coast.
std::vector<QPolygonF> OutlinesOf(const Bitboard& hexes);

}  // namespace ulvar::BoardPlane
