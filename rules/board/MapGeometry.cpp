/*
 * Measures distances and directions between hexes. Step distances are looked up in the table
 * Bitboard::DISTANCE_BETWEEN, while straight-line measures are worked out from coordinates.
 * SortedDirectionList ranks the six directions by how well they lead to a goal, and
 * ChangeDirectionListToNeighborList can turn such a ranking into neighbour numbers. The functions
 * keep no state of their own.
 */
#include "rules/board/MapController.h"

#include <cmath>

namespace ulvar {

namespace MapController {

bool ListContainsCoordinate(std::span<const int> hexIDs, Coordinate coordinate) {
    return ulvar::Contains(hexIDs, GetHexId(coordinate));
}

int DistanceBetween(int loc1, int loc2) { return Bitboard::DISTANCE_BETWEEN.at(loc1).at(loc2); }

int DistanceBetween(int loc, const Bitboard& bb) {
    const auto& distances = Bitboard::DISTANCE_BETWEEN.at(loc);
    // An empty board gives 17, and no answer is larger than that.
    int nearest = 17;
    for (int hex : Hexes(bb)) nearest = std::min<int>(nearest, distances[hex]);
    return nearest;
}

int DistanceBetween(const Bitboard& smallerBB, const Bitboard& largerBB) {
    // This stays 99 if smallerBB is empty, whereas an empty largerBB alone gives 17.
    int nearest = 99;
    for (int hex : Hexes(smallerBB)) nearest = std::min(nearest, DistanceBetween(hex, largerBB));
    return nearest;
}

float StraightLineDistance(int loc1, int loc2) {
    const Coordinate from = GetCoordinate(loc1);
    const Coordinate to = GetCoordinate(loc2);
    // The axes are skewed: a step in X also moves half a step along Y, so steps of (1, 0), (0, 1)
    // and (1, -1) all come out at length 1.
    const float dx = 0.86603f * static_cast<float>(to.X - from.X);
    const float dy = static_cast<float>(to.Y - from.Y) + 0.5f * static_cast<float>(to.X - from.X);
    return std::sqrt(dx * dx + dy * dy);
}

float SquaredDistanceFrom(int location, float otherX, float otherY) {
    const Coordinate hex = GetCoordinate(location);
    // The skewed coordinates are compared as they are, so a step of (1, -1) counts 2 here.
    const float dx = static_cast<float>(hex.X) - otherX;
    const float dy = static_cast<float>(hex.Y) - otherY;
    return dx * dx + dy * dy;
}

int ColorDistance(PlanetType p1, PlanetType p2) {
    // The seven home kinds form a ring.
    constexpr int homeKinds = 7;
    if (+p1 >= homeKinds || +p2 >= homeKinds) return -1;
    const int oneWay = std::abs(+p1 - +p2);
    // The shorter way round counts: kinds 0 and 6 are 6 apart one way and 1 the other, which gives
    // 1. The result is at most 3.
    return std::min(oneWay, homeKinds - oneWay);
}

int FurthestTarget(int from, const Bitboard& to) {
    const auto& distances = Bitboard::DISTANCE_BETWEEN.at(from);
    // Hex 0 is also the answer if the board is empty or holds only the starting hex. On a tie the
    // hex met first stays.
    int furthest = 0;
    int longest = 0;
    for (int hex : Hexes(to))
        if (distances[hex] > longest) {
            longest = distances[hex];
            furthest = hex;
        }
    return furthest;
}

std::array<int, 6> SortedDirectionList(Coordinate fromLoc, Coordinate toLoc) {
    const int dx = toLoc.X - fromLoc.X;
    const int dy = toLoc.Y - fromLoc.Y;
    // Equal X must be dealt with first, as the slope would divide by zero.
    if (dx == 0) return dy < 0 ? std::array{1, 2, 0, 3, 5, 4} : std::array{4, 5, 3, 0, 2, 1};

    // The side and the slope choose the list, which runs from the best direction to the one
    // opposite it. A move of (3, -1) has slope -0.33 and gives 2, 3, 1, 4, 0, 5.
    const float slope = static_cast<float>(dy) / static_cast<float>(dx);
    if (dx < 0) {
        if (slope < -2) return {1, 0, 2, 5, 3, 4};
        if (slope < -1) return {0, 1, 5, 2, 4, 3};
        if (slope < -0.5f) return {0, 5, 1, 4, 2, 3};
        if (slope < 0) return {5, 0, 4, 1, 3, 2};
        if (slope < 1) return {5, 4, 0, 3, 1, 2};
        return {4, 5, 3, 0, 2, 1};
    }
    if (slope > 1) return {1, 2, 0, 3, 5, 4};
    if (slope > 0) return {2, 1, 3, 0, 4, 5};
    if (slope > -0.5f) return {2, 3, 1, 4, 0, 5};
    if (slope > -1) return {3, 2, 4, 1, 5, 0};
    if (slope > -2) return {3, 4, 2, 5, 1, 0};
    return {4, 3, 5, 2, 0, 1};
}

std::array<int, 6> ChangeDirectionListToNeighborList(std::array<int, 6> dirList) {
    // Indexed by direction, so the list 1, 2, 0, 3, 5, 4 becomes 5, 3, 4, 1, 2, 0.
    constexpr std::array<int, 6> neighborInDirection{4, 5, 3, 1, 0, 2};
    for (int& entry : dirList) {
        if (entry < 0 || entry > 5) throw RulesError("Unknown");
        entry = neighborInDirection[entry];
    }
    return dirList;
}

}  // namespace MapController
}  // namespace ulvar
