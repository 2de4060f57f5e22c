#pragma once

#include "rules/base/Record.h"

#include <array>
#include <bit>
#include <cstddef>
#include <cstdint>
#include <initializer_list>
#include <iterator>
#include <span>
#include <vector>

namespace ulvar {

/// A set of hexes of the board.
///
/// The board has 18 columns and 17 rows; the hex at column x and row y, counted from the bottom left, has the id
/// x + 18 * y. Hex k is bit k % 64 of parts[k / 64], and the bits behind the last hex are always zero.
/// Every function that takes a hex id throws std::out_of_range when the board has no such hex.
class Bitboard {
public:
    static constexpr int NUM_COLUMNS = 18;
    static constexpr int NUM_ROWS = 17;
    static constexpr int NUM_HEXES = NUM_COLUMNS * NUM_ROWS;
    static constexpr int NUM_PARTS = 5;
    static constexpr std::uint64_t LAST_PART_MASK = 0x3FFFFFFFFFFFF;

    /// What a step adds to a hex id: north, north-east, south-east, south, south-west, north-west.
    static constexpr int NUM_DIRECTIONS = 6;
    static constexpr std::array<int, NUM_DIRECTIONS> OFFSET{17, 18, 1, -17, -18, -1};

    static const Bitboard EMPTY;
    static const Bitboard TOP_ROW, BOTTOM_ROW, LEFT_SIDE, RIGHT_SIDE;
    static const Bitboard NOT_TOP, NOT_BOTTOM, NOT_LEFT, NOT_RIGHT;

    /// The 19 hexes of each of the ten places where a sector can lie.
    static const std::array<Bitboard, 10> SECTORS;

    /// The number of steps between two hexes.
    static const std::array<std::array<std::uint8_t, NUM_HEXES>, NUM_HEXES> DISTANCE_BETWEEN;

    std::array<std::uint64_t, NUM_PARTS> parts{};

    constexpr Bitboard() = default;
    explicit constexpr Bitboard(int hex) { turnOn(hex); }
    explicit constexpr Bitboard(std::span<const int> hexes);
    explicit constexpr Bitboard(std::initializer_list<int> hexes) : Bitboard(std::span(hexes.begin(), hexes.size())) {}

    constexpr void turnOn(int hex);
    constexpr void turnOff(int hex);
    constexpr bool bitOn(int hex) const;
    constexpr bool bitOff(int hex) const { return !bitOn(hex); }
    constexpr bool isNotEmpty() const;
    static constexpr bool hasOverlap(const Bitboard& a, const Bitboard& b) { return (a & b).isNotEmpty(); }

    friend constexpr bool operator==(const Bitboard&, const Bitboard&) = default;
    constexpr Bitboard operator|(const Bitboard& other) const;
    constexpr Bitboard operator&(const Bitboard& other) const;
    constexpr Bitboard operator^(const Bitboard& other) const;
    constexpr Bitboard& operator|=(const Bitboard& other) { return *this = *this | other; }
    constexpr Bitboard& operator&=(const Bitboard& other) { return *this = *this & other; }
    constexpr Bitboard& operator^=(const Bitboard& other) { return *this = *this ^ other; }
    constexpr Bitboard operator~() const;

    /// Every hex moves `count` ids up or down, across the sides of the board; what passes an end vanishes.
    constexpr Bitboard operator<<(int count) const;
    constexpr Bitboard operator>>(int count) const;

    /// Every hex moves one step; what leaves the board vanishes.
    static constexpr Bitboard ShiftNorth(const Bitboard& b) { return (b & NOT_LEFT) << 17; }
    static constexpr Bitboard ShiftNorthEast(const Bitboard& b) { return b << 18; }
    static constexpr Bitboard ShiftSouthEast(const Bitboard& b) { return (b & NOT_RIGHT) << 1; }
    static constexpr Bitboard ShiftSouth(const Bitboard& b) { return (b & NOT_RIGHT) >> 17; }
    static constexpr Bitboard ShiftSouthWest(const Bitboard& b) { return b >> 18; }
    static constexpr Bitboard ShiftNorthWest(const Bitboard& b) { return (b & NOT_LEFT) >> 1; }

    /// The neighbours of all hexes in `b`. A hex of `b` is among them only if it neighbours another one.
    static constexpr Bitboard WithinOne(const Bitboard& b);

    /// The hexes at most `distance` steps away. As with WithinOne, distance 1 leaves out a hex without a neighbour in
    /// the set; every other distance includes the hexes themselves.
    static Bitboard WithinDistance(int hex, int distance);
    static Bitboard WithinDistance(const Bitboard& b, int distance);

    static constexpr int bitcount(const Bitboard& b);

    /// The lowest hex id. Throws std::logic_error when there is none.
    static constexpr int bitscan(const Bitboard& b);

    /// The hex ids in ascending order. Where no list is needed, `for (int hex : Hexes(b))` visits the same hexes.
    static std::vector<int> bitlist(const Bitboard& b);

    ULVAR_RECORD(Bitboard, parts)

private:
    static constexpr int MAX_TABLED_DISTANCE = 7;
    static const std::array<std::array<Bitboard, NUM_HEXES>, MAX_TABLED_DISTANCE + 1> WITHIN_DISTANCE;

    /// Written without a loop: the compiler would leave it standing, and neighbourhoods would take several times as
    /// long. In large files it would call the parts one by one, too.
    template <class PartAt>
    [[gnu::always_inline]] static constexpr Bitboard FromParts(PartAt partAt);

    static constexpr void CheckHex(int hex);
    [[noreturn]] static void ThrowNoSuchHex(int hex);
    [[noreturn]] static void ThrowEmpty();
};

/// The hex ids of a bitboard in ascending order, as a range. It holds a copy, so the bitboard may change meanwhile.
class Hexes {
public:
    class Iterator {
    public:
        using value_type = int;
        using difference_type = std::ptrdiff_t;

        explicit constexpr Iterator(const Bitboard& b) : parts_(b.parts.data()), word_(b.parts[0]) { SkipEmptyParts(); }

        constexpr int operator*() const { return part_ * 64 + std::countr_zero(word_); }
        constexpr Iterator& operator++() {
            word_ &= word_ - 1;
            SkipEmptyParts();
            return *this;
        }
        constexpr void operator++(int) { ++*this; }
        constexpr bool operator==(std::default_sentinel_t) const { return word_ == 0; }

    private:
        constexpr void SkipEmptyParts() {
            while (word_ == 0 && part_ + 1 < Bitboard::NUM_PARTS) word_ = parts_[++part_];
        }

        const std::uint64_t* parts_;
        std::uint64_t word_;
        int part_ = 0;
    };

    explicit constexpr Hexes(const Bitboard& b) : bitboard_(b) {}

    constexpr Iterator begin() const { return Iterator(bitboard_); }
    constexpr std::default_sentinel_t end() const { return {}; }

private:
    Bitboard bitboard_;
};

constexpr void Bitboard::CheckHex(int hex) {
    if (static_cast<unsigned>(hex) >= static_cast<unsigned>(NUM_HEXES)) ThrowNoSuchHex(hex);
}

constexpr Bitboard::Bitboard(std::span<const int> hexes) {
    for (int hex : hexes) turnOn(hex);
}

constexpr void Bitboard::turnOn(int hex) {
    CheckHex(hex);
    parts[hex / 64u] |= std::uint64_t{1} << (hex % 64u);
}

constexpr void Bitboard::turnOff(int hex) {
    CheckHex(hex);
    parts[hex / 64u] &= ~(std::uint64_t{1} << (hex % 64u));
}

constexpr bool Bitboard::bitOn(int hex) const {
    CheckHex(hex);
    return (parts[hex / 64u] >> (hex % 64u) & 1) != 0;
}

constexpr bool Bitboard::isNotEmpty() const { return (parts[0] | parts[1] | parts[2] | parts[3] | parts[4]) != 0; }

template <class PartAt>
constexpr Bitboard Bitboard::FromParts(PartAt partAt) {
    Bitboard result;
    result.parts = {partAt(0), partAt(1), partAt(2), partAt(3), partAt(4) & LAST_PART_MASK};
    return result;
}

constexpr Bitboard Bitboard::operator|(const Bitboard& other) const {
    return FromParts([&](int i) { return parts[i] | other.parts[i]; });
}

constexpr Bitboard Bitboard::operator&(const Bitboard& other) const {
    return FromParts([&](int i) { return parts[i] & other.parts[i]; });
}

constexpr Bitboard Bitboard::operator^(const Bitboard& other) const {
    return FromParts([&](int i) { return parts[i] ^ other.parts[i]; });
}

constexpr Bitboard Bitboard::operator~() const {
    return FromParts([&](int i) { return ~parts[i]; });
}

constexpr Bitboard Bitboard::operator<<(int count) const {
    if (count > 63) return (*this << 63) << (count - 63);
    return FromParts([&](int i) { return parts[i] << count | (i > 0 ? parts[i - 1] >> 1 >> (63 - count) : 0); });
}

constexpr Bitboard Bitboard::operator>>(int count) const {
    if (count > 63) return (*this >> 63) >> (count - 63);
    return FromParts([&](int i) { return parts[i] >> count | (i < 4 ? parts[i + 1] << 1 << (63 - count) : 0); });
}

inline constexpr Bitboard Bitboard::EMPTY{};
inline constexpr Bitboard Bitboard::BOTTOM_ROW{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11, 12, 13, 14, 15, 16, 17};
inline constexpr Bitboard Bitboard::TOP_ROW = BOTTOM_ROW << 288;
inline constexpr Bitboard Bitboard::LEFT_SIDE{0,   18,  36,  54,  72,  90,  108, 126, 144,
                                              162, 180, 198, 216, 234, 252, 270, 288};
inline constexpr Bitboard Bitboard::RIGHT_SIDE = LEFT_SIDE << 17;
inline constexpr Bitboard Bitboard::NOT_TOP = ~TOP_ROW;
inline constexpr Bitboard Bitboard::NOT_BOTTOM = ~BOTTOM_ROW;
inline constexpr Bitboard Bitboard::NOT_LEFT = ~LEFT_SIDE;
inline constexpr Bitboard Bitboard::NOT_RIGHT = ~RIGHT_SIDE;

constexpr Bitboard Bitboard::WithinOne(const Bitboard& b) {
    // The six shifts, put together so that the most steps are shared.
    const Bitboard up = b << 1;
    const Bitboard down = b >> 1;
    return ((up | (b & NOT_LEFT)) << 17) | ((down | (b & NOT_RIGHT)) >> 17) | (up & NOT_LEFT) | (down & NOT_RIGHT);
}

inline Bitboard Bitboard::WithinDistance(int hex, int distance) {
    CheckHex(hex);
    if (distance <= MAX_TABLED_DISTANCE) return WITHIN_DISTANCE.at(distance)[hex];
    return WithinDistance(WITHIN_DISTANCE[MAX_TABLED_DISTANCE][hex], distance - MAX_TABLED_DISTANCE);
}

constexpr int Bitboard::bitcount(const Bitboard& b) {
    int count = 0;
    for (std::uint64_t part : b.parts) count += std::popcount(part);
    return count;
}

constexpr int Bitboard::bitscan(const Bitboard& b) {
    if (!b.isNotEmpty()) ThrowEmpty();
    return *Hexes(b).begin();
}

}  // namespace ulvar
