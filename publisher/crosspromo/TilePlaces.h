#pragma once

#include <QPoint>
#include <QSize>
#include <optional>
#include <vector>

namespace ulvar {

/// Where tiles of these sizes lie in a grid, both in cells. One after the other takes the first place that is free:
/// the highest row, then the leftmost column. Those without a place there have none.
std::vector<std::optional<QPoint>> PlaceTiles(const std::vector<QSize>& tiles, int columns);

/// How many columns the grid has. Tablets have room for one more: they are held in the hand, with a screen of more than
/// six inches from corner to corner. Its size is in millimetres.
int ColumnsOn(const QSizeF& screen, bool isHeld);

}  // namespace ulvar
