#pragma once

#include <QPoint>
#include <QSize>
#include <optional>
#include <vector>

namespace ulvar {

/// The places of tiles in a grid; sizes and places are in cells. Each tile gets the first free place: the highest row,
/// then the leftmost column. A tile that is too wide for the grid gets none.
std::vector<std::optional<QPoint>> PlaceTiles(const std::vector<QSize>& tiles, int columns);

/// The number of columns in the grid. `screen` is the size of the display in millimetres. Tablets, which are held in
/// the hand and measure more than six inches from corner to corner, have one column more.
int ColumnsOn(const QSizeF& screen, bool isHeld);

}  // namespace ulvar
