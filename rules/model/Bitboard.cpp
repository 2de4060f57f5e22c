/*
 * Builds the board's lookup tables during compilation and answers distance queries and hex
 * listings from them. Sector places come from shifting one shape, and neighbourhoods grow ring by
 * ring out of WithinOne. WithinDistance joins table rows for a set of hexes and repeats itself for
 * distances beyond the table.
 */
#include "rules/model/UlvarMap.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace ulvar {
namespace {

// Start ids for the shape below. It reaches two columns to either side of its start and four rows
// up, so a start needs column 2 to 15 and row 12 at most. 185 is column 5, row 10.
constexpr std::array<int, 10> FIRST_HEX_OF_SECTOR{185, 97, 136, 48, 224, 175, 87, 9, 58, 146};

// Ids 17, 34, 35, 52, 53, 70 and 71 lie across the left side here; they join the others only once
// the shift has moved the shape inwards.
constexpr Bitboard SECTOR_AT_ORIGIN{0, 1, 2, 17, 18, 19, 20, 34, 35, 36, 37, 38, 52, 53, 54, 55, 70, 71, 72};

}  // namespace

// The tables are worked out by the compiler: other static objects may use them while the program starts. They are
// filled through plain pointers because that halves the time it takes.

constinit const std::array<Bitboard, 10> Bitboard::SECTORS = [] {
    std::array<Bitboard, 10> sectors;
    for (std::size_t i = 0; i < sectors.size(); ++i) sectors[i] = SECTOR_AT_ORIGIN << FIRST_HEX_OF_SECTOR[i];
    return sectors;
}();

constinit const std::array<std::array<std::uint8_t, Bitboard::NUM_HEXES>, Bitboard::NUM_HEXES>
    Bitboard::DISTANCE_BETWEEN = [] {
        std::array<std::array<std::uint8_t, NUM_HEXES>, NUM_HEXES> distances{};
        for (int a = 0; a < NUM_HEXES; ++a) {
            const Coordinate from{a % NUM_COLUMNS, a / NUM_COLUMNS};
            std::uint8_t* row = distances[a].data();
            for (int b = 0; b < NUM_HEXES; ++b) {
                const Coordinate to{b % NUM_COLUMNS, b / NUM_COLUMNS};
                row[b] = static_cast<std::uint8_t>(MapController::DistanceBetween(from, to));
            }
        }
        return distances;
    }();

constinit const std::array<std::array<Bitboard, Bitboard::NUM_HEXES>, Bitboard::MAX_TABLED_DISTANCE + 1>
    Bitboard::WITHIN_DISTANCE = [] {
        std::array<std::array<Bitboard, NUM_HEXES>, MAX_TABLED_DISTANCE + 1> within;
        for (int hex = 0; hex < NUM_HEXES; ++hex) {
            within[0][hex] = Bitboard(hex);
            within[1][hex] = WithinOne(within[0][hex]);
        }
        // A distance must be finished for all hexes before the next one reads it. Distance 2
        // brings the hex itself back, since it neighbours its own neighbours.
        for (int d = 2; d <= MAX_TABLED_DISTANCE; ++d) {
            for (int hex = 0; hex < NUM_HEXES; ++hex) {
                std::uint64_t* area = within[d][hex].parts.data();
                for (int neighbour : Hexes(within[1][hex])) {
                    const std::uint64_t* nearer = within[d - 1][neighbour].parts.data();
                    for (int i = 0; i < NUM_PARTS; ++i) area[i] |= nearer[i];
                }
            }
        }
        return within;
    }();

Bitboard Bitboard::WithinDistance(const Bitboard& b, int distance) {
    if (distance == 0) return b;
    if (distance == 1) return WithinOne(b);
    // Nothing on the board is further away.
    distance = std::min(distance, NUM_COLUMNS + NUM_ROWS);
    // Distance 16 is covered as 7, 7 and 2. A negative distance becomes a huge index, and at()
    // throws.
    const auto& within = WITHIN_DISTANCE.at(std::min(distance, MAX_TABLED_DISTANCE));
    Bitboard result;
    for (int hex : Hexes(b)) result |= within[hex];
    return distance > MAX_TABLED_DISTANCE ? WithinDistance(result, distance - MAX_TABLED_DISTANCE) : result;
}

std::vector<int> Bitboard::bitlist(const Bitboard& b) {
    std::vector<int> hexes;
    hexes.reserve(bitcount(b));
    for (int hex : Hexes(b)) hexes.push_back(hex);
    return hexes;
}

// Not constexpr, so a bad id in a constant expression stops the compilation instead of throwing.
void Bitboard::ThrowNoSuchHex(int hex) { throw std::out_of_range("The board has no hex " + std::to_string(hex)); }

void Bitboard::ThrowEmpty() { throw std::logic_error("Empty bit board"); }

}  // namespace ulvar
