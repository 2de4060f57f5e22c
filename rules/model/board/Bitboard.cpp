/*
 * Builds the board's lookup tables as constants and answers range questions from them. A sector is
 * one shape shifted to its place, distances come from a formula, and each table of hexes within d
 * steps widens the one for d - 1. WithinDistance joins these tables over the hexes of a board.
 */
#include "rules/model/board/Bitboard.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace ulvar {
namespace {

constexpr std::array<int, 10> FIRST_HEX_OF_SECTOR{185, 97, 136, 48, 224, 175, 87, 9, 58, 146};

// Rows of 3, 4, 5, 4 and 3 hexes. Hex 34 stands for two rows down and two columns left of hex 0,
// so a shift has to start in columns 2 to 15, or the shape wraps into a wrong row.
constexpr Bitboard SECTOR_AT_ORIGIN{0, 1, 2, 17, 18, 19, 20, 34, 35, 36, 37, 38, 52, 53, 54, 55, 70, 71, 72};

constexpr int Magnitude(int value) { return value < 0 ? -value : value; }

}  // namespace

// The tables are constants: other static objects may use them while the program starts.

constinit const std::array<Bitboard, 10> Bitboard::SECTORS = [] {
    std::array<Bitboard, 10> sectors;
    for (std::size_t i = 0; i < sectors.size(); ++i) sectors[i] = SECTOR_AT_ORIGIN << FIRST_HEX_OF_SECTOR[i];
    return sectors;
}();

constinit const std::array<std::array<std::uint8_t, Bitboard::NUM_HEXES>, Bitboard::NUM_HEXES>
    Bitboard::DISTANCE_BETWEEN = [] {
        std::array<std::array<std::uint8_t, NUM_HEXES>, NUM_HEXES> distances{};
        for (int a = 0; a < NUM_HEXES; ++a) {
            // Distance is symmetric and zero from a hex to itself, so half the pairs suffice. From
            // hex 18 to hex 2 it is (2 + 1 + 1) / 2 = 2.
            for (int b = 0; b < a; ++b) {
                const int dx = a % NUM_COLUMNS - b % NUM_COLUMNS;
                const int dy = a / NUM_COLUMNS - b / NUM_COLUMNS;
                const int distance = (Magnitude(dx) + Magnitude(dy) + Magnitude(dx + dy)) / 2;
                distances[a][b] = distances[b][a] = static_cast<std::uint8_t>(distance);
            }
        }
        return distances;
    }();

constinit const std::array<std::array<Bitboard, Bitboard::NUM_HEXES>, Bitboard::MAX_TABLED_DISTANCE + 1>
    Bitboard::WITHIN_DISTANCE = [] {
        std::array<std::array<Bitboard, NUM_HEXES>, MAX_TABLED_DISTANCE + 1> within;
        for (int hex = 0; hex < NUM_HEXES; ++hex) {
            within[0][hex] = Bitboard(hex);
            for (int d = 1; d <= MAX_TABLED_DISTANCE; ++d) within[d][hex] = WithinOne(within[d - 1][hex]);
        }
        return within;
    }();

// From 3 steps on, takes the union of the table entries; what lies beyond the table's reach is
// added by recursion. A negative distance makes at() throw.
Bitboard Bitboard::WithinDistance(const Bitboard& b, int distance) {
    if (distance == 0) return b;
    if (distance == 1) return WithinOne(b);
    if (distance == 2) return WithinOne(WithinOne(b));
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

void Bitboard::ThrowNoSuchHex(int hex) { throw std::out_of_range("The board has no hex " + std::to_string(hex)); }

void Bitboard::ThrowEmpty() { throw std::logic_error("Empty bit board"); }

}  // namespace ulvar
