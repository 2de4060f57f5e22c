/*
 * Draws numbers from a ring that the constructor fills from the seed. All other draws go through
 * Next(), which moves both positions and replaces one entry, so an added, dropped or reordered
 * call changes the numbers that follow.
 */
#include "rules/base/SubtractiveRandom.h"

#include <random>
#include <stdexcept>

namespace ulvar {
namespace {

constexpr int MBIG = 2147483647;
constexpr int MSEED = 161803398;

// Multiplying by the rounded reciprocal is not the same as dividing by MBIG: some draws would differ.
constexpr double RECIPROCAL = 1.0 / MBIG;

// Seeds beyond MSEED rely on the difference wrapping around.
int Subtract(int a, int b) { return static_cast<int>(static_cast<unsigned>(a) - static_cast<unsigned>(b)); }

int SubtractInRing(int a, int b) {
    const int difference = Subtract(a, b);
    return difference < 0 ? difference + MBIG : difference;
}

// Unsigned, so that a damaged position from a saved game cannot lead out of the ring.
int Advance(int position) {
    // 55 is followed by 1, since entry 0 is outside the ring.
    const unsigned next = static_cast<unsigned>(position) + 1;
    return next < 56 ? static_cast<int>(next) : 1;
}

double SampleLargeRange(SubtractiveRandom& random) {
    const int magnitude = random.Next();
    const bool negative = random.Next() % 2 == 0;
    // The sum runs from 0 to 4294967292, so the quotient stays below 1.
    return ((negative ? -magnitude : magnitude) + 2147483646.0) / 4294967293.0;
}

}  // namespace

SubtractiveRandom::SubtractiveRandom(int seed) : inextp(21), IsInitialized(true) {
    // The smallest int has no positive counterpart, so it counts as MBIG. Seeds 5 and -5 give the
    // same ring.
    const int magnitude = seed >= 0 ? seed : seed == -MBIG - 1 ? MBIG : -seed;
    int previous = MSEED - magnitude;
    int current = 1;
    SeedArray[55] = previous;
    for (int i = 1; i < 55; ++i) {
        // 21 and 55 share no factor, so the positions 21, 42, 8 and so on reach each entry from 1
        // to 54 once; entry 55 is already set.
        const int position = 21 * i % 55;
        SeedArray[position] = current;
        current = SubtractInRing(previous, current);
        previous = SeedArray[position];
    }
    for (int pass = 0; pass < 4; ++pass) {
        for (int i = 1; i < 56; ++i) SeedArray[i] = SubtractInRing(SeedArray[i], SeedArray[1 + (i + 30) % 55]);
    }
}

int SubtractiveRandom::Next() {
    inext = Advance(inext);
    inextp = Advance(inextp);
    int result = Subtract(SeedArray[inext], SeedArray[inextp]);
    // Keeps the result at 2147483646 or less, without which NextDouble could reach 1.
    if (result == MBIG) --result;
    if (result < 0) result += MBIG;
    SeedArray[inext] = result;
    return result;
}

int SubtractiveRandom::Next(int maxValue) {
    if (maxValue < 0) throw std::out_of_range("maxValue: ArgumentOutOfRange_MustBePositive");
    return static_cast<int>(NextDouble() * maxValue);
}

int SubtractiveRandom::Next(int minValue, int maxValue) {
    if (minValue > maxValue) throw std::out_of_range("Argument_MinMaxValue: minValue, maxValue");
    const std::int64_t range = std::int64_t{maxValue} - minValue;
    const double sample = range <= MBIG ? NextDouble() : SampleLargeRange(*this);
    // Cutting off the fraction before adding minValue rounds downwards for negative bounds too:
    // from -3 with range 7, a sample of 0.1 gives 0 - 3 = -3.
    return static_cast<int>(static_cast<std::int64_t>(sample * static_cast<double>(range)) + minValue);
}

double SubtractiveRandom::NextDouble() { return Next() * RECIPROCAL; }

void SubtractiveRandom::NextBytes(std::span<std::uint8_t> buffer) {
    for (std::uint8_t& byte : buffer) byte = static_cast<std::uint8_t>(Next());
}

int SubtractiveRandom::GenerateSeed() {
    // The seed must be passed here, because the default constructor would call GenerateSeed again.
    thread_local SubtractiveRandom source(static_cast<int>(std::random_device{}()));
    return source.Next();
}

}  // namespace ulvar
