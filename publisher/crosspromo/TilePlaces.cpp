/*
 * Finds places for tiles in a grid and chooses its number of columns.
 */
#include "publisher/crosspromo/TilePlaces.h"

#include <QRegion>
#include <cmath>

namespace ulvar {

std::vector<std::optional<QPoint>> PlaceTiles(const std::vector<QSize>& tiles, int columns) {
    constexpr int Rows = 100;
    QRegion taken;
    const auto findPlace = [&](const QSize& tile) -> std::optional<QPoint> {
        if (tile.isEmpty()) return {};
        for (int y = 0; y <= Rows - tile.height(); y++) {
            // With 3 columns, tiles of 2x1, 2x1 and 1x1 get (0, 0), (0, 1) and (2, 0): the last
            // fills the gap in the first row. A tile wider than the grid never enters this loop
            // and gets no place.
            for (int x = 0; x <= columns - tile.width(); x++) {
                const QRect place({x, y}, tile);
                if (taken.intersects(place)) continue;
                taken += place;
                return place.topLeft();
            }
        }
        return {};
    };
    std::vector<std::optional<QPoint>> places;
    for (const QSize& tile : tiles) places.push_back(findPlace(tile));
    return places;
}

int ColumnsOn(const QSizeF& screen, bool isHeld) {
    constexpr double SixInches = 152.4;
    return isHeld && std::hypot(screen.width(), screen.height()) > SixInches ? 4 : 3;
}

}  // namespace ulvar
