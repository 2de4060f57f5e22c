#pragma once

#include "rules/base/Record.h"

#include <array>
#include <cstdint>
#include <span>

namespace ulvar {

/// The random generator of a game. A seed gives the same numbers on every machine, and the public members are its whole
/// state: a generator that gets them back from a saved game continues where that game stopped.
///
/// It is a subtractive generator after Knuth: a ring of 55 numbers, of which each step replaces one by the difference
/// of two. How many steps a draw takes is part of the rules.
class SubtractiveRandom {
public:
    int inext = 0;
    int inextp = 0;
    std::array<int, 56> SeedArray{};  ///< entry 0 is not part of the ring
    bool IsInitialized = false;

    /// Starts from an unpredictable seed.
    SubtractiveRandom() : SubtractiveRandom(GenerateSeed()) {}
    explicit SubtractiveRandom(int seed);

    /// From 0 to 2147483646. One step.
    int Next();

    /// From 0 to maxValue - 1, and 0 if maxValue is 0. One step. Throws std::out_of_range if maxValue is negative.
    int Next(int maxValue);

    /// From minValue to maxValue - 1, and minValue if both are equal. One step, or two if the bounds lie further apart
    /// than 2147483647. Throws std::out_of_range if minValue is greater than maxValue.
    int Next(int minValue, int maxValue);

    /// At least 0 and less than 1. One step.
    double NextDouble();

    /// One step for each byte.
    void NextBytes(std::span<std::uint8_t> buffer);

    static int GenerateSeed();

    friend bool operator==(const SubtractiveRandom&, const SubtractiveRandom&) = default;
    ULVAR_RECORD(SubtractiveRandom, inext, inextp, SeedArray, IsInitialized)
};

}  // namespace ulvar
