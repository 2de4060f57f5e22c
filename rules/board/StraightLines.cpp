/*
 * Looks for short chains of satellites without a real search. TryStraightLine takes the near
 * targets from AllClosest one by one and lets StraightLine draw a way to each, in equal steps
 * rounded to hexes. The first way that fits is taken. GuessSatellites stands apart and only
 * estimates.
 */
#include "rules/board/StraightLines.h"

namespace ulvar::MapController {

std::vector<int> AllClosest(int start, const Bitboard& dest, int maxSatellites) {
    // A distance of d takes d - 1 satellites, so a budget of 1 looks no further than 2, and a
    // budget of 0 finds nothing.
    for (int distance = 2; distance <= std::min(3, maxSatellites + 1); ++distance)
        if (const Bitboard near = dest & Bitboard::WithinDistance(start, distance); near.isNotEmpty())
            return Bitboard::bitlist(near);
    return {};
}

std::optional<BitboardAndCost> StraightLine(int start, int dest, const Bitboard& obstacles) {
    // Keeps off the corners between hexes.
    constexpr float aside = 0.01f;
    const Coordinate from = GetCoordinate(start);
    const Coordinate to = GetCoordinate(dest);
    const int numSteps = DistanceBetween(start, dest);
    // One more than the distance, so that a start equal to dest doesn't divide by 0. From (0, 0)
    // to (3, 0) x becomes 0.76, 1.51 and 2.26, which round to 1, 2 and 2, at a cost of 2.
    const float stepX = static_cast<float>(to.X - from.X) / static_cast<float>(numSteps + 1);
    const float stepY = static_cast<float>(to.Y - from.Y) / static_cast<float>(numSteps + 1);
    float x = static_cast<float>(from.X) + aside;
    float y = static_cast<float>(from.Y) + aside;
    Bitboard line(start);
    for (int step = 0; step < numSteps; ++step) {
        x += stepX;
        y += stepY;
        const int hex = GetHexId({static_cast<int>(x + 0.5f), static_cast<int>(y + 0.5f)});
        if (obstacles.bitOn(hex)) return std::nullopt;
        line.turnOn(hex);
    }
    return BitboardAndCost{line, std::max(0, numSteps - 1)};
}

std::optional<BitboardAndCost> TryStraightLine(int start, const Bitboard& dest, const Bitboard& forbidden,
                                               int maxSatellites, const Bitboard& otherNonFed) {
    const Bitboard obstacles = Bitboard::WithinOne(otherNonFed);
    for (int hex : AllClosest(start, dest, maxSatellites)) {
        const std::optional<BitboardAndCost> line = StraightLine(start, hex, obstacles);
        // The start is part of the line, so a forbidden start rules out every way.
        if (!line || !Bitboard::hasOverlap(line->bitboard, forbidden)) return line;
    }
    return std::nullopt;
}

float GuessSatellites(const Bitboard& from, const Bitboard& to) {
    float furthest = 0;
    for (int start : Hexes(from)) {
        // If `to` is empty, this 99 stays as the distance.
        float nearest = 99;
        for (int end : Hexes(to)) nearest = std::min(nearest, StraightLineDistance(start, end));
        furthest = std::max(furthest, nearest);
    }
    return furthest - static_cast<float>(Bitboard::bitcount(to));
}

}  // namespace ulvar::MapController
