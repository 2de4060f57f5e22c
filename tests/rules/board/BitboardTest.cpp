/*
 * Compares the bitboard's tables and operations with plain arithmetic on coordinates. A hex id is
 * x + 18 * y on a board of 18 columns and 17 rows, so ids run from 0 to 305. The small helpers
 * recompute distances and neighbourhoods by brute force, and the tests hold the fast versions
 * against them for the whole board. Special attention goes to the edges of the board and to the
 * borders between the 64-bit parts that store it.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <cstdlib>
#include <stdexcept>
#include <vector>

#include "rules/model/Bitboard.h"

namespace ulvar {
namespace {

constexpr int NO_HEX = -1;

int HexAt(int x, int y) { return x < 0 || x > 17 || y < 0 || y > 16 ? NO_HEX : x + 18 * y; }

// The axes are oblique, so dx + dy acts as a third axis. A step of (-1, 1) has the sum 0 and
// counts as distance 1, while from 0 to 305 the sum 17 + 16 gives 33.
int Distance(int a, int b) {
    const int dx = a % 18 - b % 18;
    const int dy = a / 18 - b / 18;
    return std::max({std::abs(dx), std::abs(dy), std::abs(dx + dy)});
}

// Ids are tried in ascending order, so the result can be compared directly with a bitlist. The hex
// itself is included.
std::vector<int> HexesNear(int hex, int distance) {
    std::vector<int> near;
    for (int other = 0; other < 306; ++other) {
        if (Distance(hex, other) <= distance) near.push_back(other);
    }
    return near;
}

// Another static object may ask for the tables before main.
const int distanceAtStart = Bitboard::DISTANCE_BETWEEN[0][305];
const int neighboursAtStart = Bitboard::bitcount(Bitboard::WithinDistance(133, 1));

TEST(Bitboard, TablesAreReadyBeforeMain) {
    EXPECT_EQ(distanceAtStart, 33);
    EXPECT_EQ(neighboursAtStart, 6);
}

TEST(Bitboard, EveryPairOfHexesHasItsDistance) {
    for (int a = 0; a < 306; ++a) {
        for (int b = 0; b < 306; ++b) ASSERT_EQ(Bitboard::DISTANCE_BETWEEN[a][b], Distance(a, b)) << a << " to " << b;
        for (int distance : {0, 1, 2, 5, 7, 8, 20, 33}) {
            std::vector<int> near = HexesNear(a, distance);
            // Distance 1 is the exception: it means the neighbours without the hex itself, while 0
            // and the larger distances include it.
            if (distance == 1) std::erase(near, a);
            ASSERT_EQ(Bitboard::bitlist(Bitboard::WithinDistance(a, distance)), near) << distance << " around " << a;
            ASSERT_EQ(Bitboard::bitlist(Bitboard::WithinDistance(Bitboard(a), distance)), near);
        }
    }
}

TEST(Bitboard, NeighbourhoodOfSeveralHexesJoinsTheirs) {
    // Each of the two is a neighbour of the other, so both appear although a lone hex is left out
    // of its own neighbourhood.
    const Bitboard neighbours{133, 134};
    EXPECT_TRUE(Bitboard::WithinDistance(neighbours, 1).bitOn(133));
    EXPECT_TRUE(Bitboard::WithinDistance(neighbours, 1).bitOn(134));
    const Bitboard apart{0, 133, 305};
    for (int distance : {0, 1, 2, 3, 7, 9}) {
        Bitboard joined;
        for (int hex : Hexes(apart)) joined |= Bitboard::WithinDistance(hex, distance);
        EXPECT_EQ(Bitboard::WithinDistance(apart, distance), joined) << distance;
        EXPECT_EQ(Bitboard::WithinDistance(Bitboard::EMPTY, distance), Bitboard::EMPTY) << distance;
    }
}

TEST(Bitboard, StepsLeadToTheNeighbourOrOffTheBoard) {
    struct Step {
        const char* name;
        Bitboard (*shift)(const Bitboard&);
        int dx, dy;
    };
    // The order must match Bitboard::OFFSET, because entry i is compared with step i. North, for
    // example, is (-1, 1) and adds -1 + 18 = 17 to the id.
    const std::vector<Step> steps{
        {"North", Bitboard::ShiftNorth, -1, 1},         {"NorthEast", Bitboard::ShiftNorthEast, 0, 1},
        {"SouthEast", Bitboard::ShiftSouthEast, 1, 0},  {"South", Bitboard::ShiftSouth, 1, -1},
        {"SouthWest", Bitboard::ShiftSouthWest, 0, -1}, {"NorthWest", Bitboard::ShiftNorthWest, -1, 0},
    };
    for (std::size_t i = 0; i < steps.size(); ++i) {
        const Step& step = steps[i];
        for (int hex = 0; hex < 306; ++hex) {
            // Working in coordinates catches wrapping. NorthWest of hex 18 would be id 17, but
            // that lies at the far end of the row below, so the shift must yield nothing.
            const int target = HexAt(hex % 18 + step.dx, hex / 18 + step.dy);
            const Bitboard expected = target == NO_HEX ? Bitboard::EMPTY : Bitboard(target);
            ASSERT_EQ(step.shift(Bitboard(hex)), expected) << step.name << " of " << hex;
            ASSERT_TRUE(target == NO_HEX || target == hex + Bitboard::OFFSET[i]) << step.name;
        }
    }
}

TEST(Bitboard, WholeBoardShiftsCountInIds) {
    // The counts lie on and around multiples of 64, where bits cross from one part to the next. A
    // shift by 306 must empty the board.
    for (int count : {1, 17, 63, 64, 88, 126, 200, 305, 306}) {
        for (int hex = 0; hex < 306; ++hex) {
            ASSERT_EQ(Bitboard(hex) << count, hex + count < 306 ? Bitboard(hex + count) : Bitboard::EMPTY) << count;
            ASSERT_EQ(Bitboard(hex) >> count, hex >= count ? Bitboard(hex - count) : Bitboard::EMPTY) << count;
        }
    }
}

TEST(Bitboard, SectorsLieAroundTheirCentres) {
    const std::vector<int> centres{HexAt(5, 12),  HexAt(7, 7),  HexAt(10, 9), HexAt(12, 4), HexAt(8, 14),
                                   HexAt(13, 11), HexAt(15, 6), HexAt(9, 2),  HexAt(4, 5),  HexAt(2, 10)};
    for (std::size_t i = 0; i < centres.size(); ++i) {
        // A centre with everything up to two steps away makes 1 + 6 + 12 = 19 hexes.
        EXPECT_EQ(Bitboard::bitlist(Bitboard::SECTORS[i]), HexesNear(centres[i], 2)) << "sector " << i;
    }
}

TEST(Bitboard, SidesHoldTheirHexes) {
    for (int hex = 0; hex < 306; ++hex) {
        ASSERT_EQ(Bitboard::LEFT_SIDE.bitOn(hex), hex % 18 == 0) << hex;
        ASSERT_EQ(Bitboard::RIGHT_SIDE.bitOn(hex), hex % 18 == 17) << hex;
        ASSERT_EQ(Bitboard::BOTTOM_ROW.bitOn(hex), hex / 18 == 0) << hex;
        ASSERT_EQ(Bitboard::TOP_ROW.bitOn(hex), hex / 18 == 16) << hex;
        ASSERT_EQ(Bitboard::NOT_TOP.bitOn(hex), hex / 18 != 16) << hex;
    }
}

TEST(Bitboard, ListsItsHexesInAscendingOrder) {
    // These ids sit at the first and last bits of the 64-bit parts.
    const std::vector<int> ends{0, 63, 64, 127, 128, 191, 255, 256, 305};
    Bitboard board(ends);
    EXPECT_EQ(Bitboard::bitlist(board), ends);
    EXPECT_EQ(Bitboard::bitcount(board), 9);
    board.turnOff(0);
    EXPECT_TRUE(board.bitOff(0));
    EXPECT_EQ(Bitboard::bitscan(board), 63);

    // Five parts have room for 320 bits, so the complement must leave the last 14 clear.
    EXPECT_EQ(Bitboard::bitcount(~Bitboard::EMPTY), 306);
    EXPECT_EQ((~Bitboard::EMPTY).parts[4], Bitboard::LAST_PART_MASK);
    EXPECT_EQ(Bitboard::bitlist(Bitboard::EMPTY), std::vector<int>{});
    EXPECT_THROW(Bitboard::bitscan(Bitboard::EMPTY), std::logic_error);
}

TEST(Bitboard, RefusesHexesOffTheBoard) {
    // Ids 306 to 319 would still fit into the fifth part, so the check has to be against the board
    // and not the storage.
    for (int hex : {-1, 306, 319, 320, 1 << 30}) {
        Bitboard board;
        EXPECT_THROW(board.turnOn(hex), std::out_of_range) << hex;
        EXPECT_THROW(board.turnOff(hex), std::out_of_range) << hex;
        EXPECT_THROW(board.bitOn(hex), std::out_of_range) << hex;
        EXPECT_THROW(Bitboard(std::vector{5, hex}), std::out_of_range) << hex;
        EXPECT_THROW(Bitboard::WithinDistance(hex, 2), std::out_of_range) << hex;
        // A refused change must leave the board as it was.
        EXPECT_EQ(board, Bitboard::EMPTY);
    }
    EXPECT_THROW(Bitboard::WithinDistance(5, -1), std::out_of_range);
}

}  // namespace
}  // namespace ulvar
