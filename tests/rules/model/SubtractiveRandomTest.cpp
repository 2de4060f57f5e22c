/*
 * Pins the random generator to known sequences, so that a seed keeps giving the same numbers, and
 * checks its edges: extreme seeds, empty ranges, copies and damaged state. The expected values
 * come from a test data file or stand in the tests. The last test uses the shuffle and checks that
 * it only reorders.
 */
#include <gtest/gtest.h>

#include <algorithm>
#include <bit>
#include <fstream>
#include <limits>
#include <nlohmann/json.hpp>
#include <numeric>
#include <stdexcept>
#include <string>
#include <vector>

#include "rules/base/ShuffleExtension.h"
#include "rules/base/SubtractiveRandom.h"
#include "tests/support/Places.h"

namespace ulvar {
namespace {

constexpr int LOWEST = std::numeric_limits<int>::min();
constexpr int HIGHEST = std::numeric_limits<int>::max();

TEST(SubtractiveRandom, DrawsTheKnownNumbersOfEverySeed) {
    std::ifstream file(TestData("start-states.json"));
    const nlohmann::json generators = nlohmann::json::parse(file).at("generator");
    // An empty list would skip the loop and pass without checking anything.
    ASSERT_FALSE(generators.empty());
    for (const nlohmann::json& known : generators) {
        const int seed = known.at("seed");
        SCOPED_TRACE(seed);
        // Starts a new generator for each kind of draw, so each list in the file counts from the
        // seed. The length of the list decides how many numbers are drawn.
        const auto expectDraws = [&](const char* name, auto draw) {
            SubtractiveRandom random(seed);
            for (const nlohmann::json& value : known.at(name)) EXPECT_EQ(draw(random), value) << name;
        };
        expectDraws("next", [](SubtractiveRandom& random) { return random.Next(); });
        expectDraws("next10", [](SubtractiveRandom& random) { return random.Next(10); });
        expectDraws("nextFullRange", [](SubtractiveRandom& random) { return random.Next(LOWEST, HIGHEST); });

        SubtractiveRandom doubles(seed);
        // Compares the bits, written as hexadecimal text, so that no rounding can hide a
        // difference in the last digit.
        for (const std::string bits : known.at("doubleBits")) {
            EXPECT_EQ(std::bit_cast<std::uint64_t>(doubles.NextDouble()), std::stoull(bits, nullptr, 16));
        }

        std::vector<std::uint8_t> bytes(8);
        SubtractiveRandom(seed).NextBytes(bytes);
        EXPECT_EQ(bytes, known.at("bytes8").get<std::vector<std::uint8_t>>());

        SubtractiveRandom later(seed);
        // Throws away 1000 numbers; the 1001st is the one compared.
        for (int i = 0; i < 1000; ++i) later.Next();
        EXPECT_EQ(later.Next(), known.at("after1000"));
    }
}

TEST(SubtractiveRandom, LargestSeedsWrapAround) {
    // LOWEST has no positive counterpart in an int, yet it must give the same numbers as HIGHEST.
    for (int seed : {HIGHEST, LOWEST}) {
        SubtractiveRandom random(seed);
        EXPECT_EQ(random.Next(), 1559595546);
        EXPECT_EQ(random.Next(), 1755192844);
        EXPECT_EQ(random.Next(), 1649316172);
    }
}

TEST(SubtractiveRandom, EmptyRangesTakeAStepToo) {
    SubtractiveRandom random(42), steps(42);
    EXPECT_EQ(random.Next(0), 0);
    EXPECT_EQ(random.Next(1), 0);
    EXPECT_EQ(random.Next(5, 5), 5);
    // The three draws above had only one possible result each, but each must use up one number, so
    // the plain generator takes three steps to catch up.
    for (int i = 0; i < 3; ++i) steps.Next();
    EXPECT_EQ(random, steps);

    EXPECT_THROW(random.Next(-1), std::out_of_range);
    EXPECT_THROW(random.Next(6, 5), std::out_of_range);
    // The refused calls must throw before they draw, so both generators are still level.
    EXPECT_EQ(random, steps);
}

TEST(SubtractiveRandom, ACopyDrawsOnItsOwn) {
    SubtractiveRandom original(42);
    SubtractiveRandom copy = original;
    for (int i = 0; i < 100; ++i) copy.Next();
    EXPECT_EQ(original, SubtractiveRandom(42));
}

TEST(SubtractiveRandom, ADamagedStateStaysInsideTheRing) {
    for (int position : {LOWEST, -1, 55, 56, HIGHEST}) {
        SubtractiveRandom random(42);
        // Sets both positions and all entries to the same extreme value, as a damaged file might.
        // Draws must still land in 0 to 9.
        random.inext = random.inextp = position;
        random.SeedArray.fill(position);
        for (int i = 0; i < 100; ++i) {
            const int drawn = random.Next(10);
            EXPECT_TRUE(drawn >= 0 && drawn < 10) << drawn;
        }
    }
}

TEST(ShuffleExtension, KeepsEveryEntry) {
    std::vector<int> list(1000);
    std::iota(list.begin(), list.end(), 0);
    const std::vector<int> before = list;
    ShuffleExtension::Shuffle(list);
    // A fair shuffle of 1000 entries leaves them in order with a chance of 1 in 1000 factorial, so
    // this does not fail by accident.
    EXPECT_NE(list, before);
    // Sorting must bring back exactly 0 to 999, which shows that no entry was lost or doubled.
    std::ranges::sort(list);
    EXPECT_EQ(list, before);
}

}  // namespace
}  // namespace ulvar
