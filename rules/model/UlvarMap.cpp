/*
 * Converts between hex ids, which count row by row, and coordinates.
 */
#include "rules/model/UlvarMap.h"

namespace ulvar {

std::string Coordinate::ToString() const { return "X: " + std::to_string(X) + "  Y: " + std::to_string(Y); }

namespace MapController {

// Id 20 on a width of 18 gives (2, 1).
Coordinate GetCoordinate(int hexID, int mapWidth) { return {hexID % mapWidth, hexID / mapWidth}; }

int GetHexId(Coordinate coordinate) {
    const auto [x, y] = coordinate;
    // Without the check on x, (18, 0) would give 18, the id of (0, 1).
    if (x < 0 || y < 0 || x >= UlvarMap::MAP_WIDTH || y >= UlvarMap::MAP_LENGTH) return -1;
    return x + y * UlvarMap::MAP_WIDTH;
}

std::vector<Coordinate> GetCoordinateList(std::span<const int> hexIDs, int mapWidth) {
    std::vector<Coordinate> coordinates;
    coordinates.reserve(hexIDs.size());
    for (int hex : hexIDs) coordinates.push_back(GetCoordinate(hex, mapWidth));
    return coordinates;
}

}  // namespace MapController

}  // namespace ulvar
