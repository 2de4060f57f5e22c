/*
 * Rounds a number of players to a power of the game size by way of its logarithm, and keeps a step
 * up from being rounded back.
 */
#include "client/menu/tournament/PlayerNumbers.h"

#include <cmath>

namespace ulvar {

int PlayerNumbers::Snap(int value, int playersPerGame) {
    if (value < 1) return 1;
    // The largest rounding error of an exponent that should be 0.
    constexpr float tolerance = 3.0518509e-05F;
    auto exponent =
        static_cast<float>(std::log(static_cast<double>(value)) / std::log(static_cast<double>(playersPerGame)));
    if (std::abs(exponent) > tolerance) {
        exponent = std::fmod(exponent, 1.0F) < 0.5F ? std::ceil(exponent) : std::floor(exponent);
    }
    return static_cast<int>(std::nearbyint(std::pow(static_cast<float>(playersPerGame), exponent)));
}

int PlayerNumbers::SnapFrom(int before, int value, int playersPerGame) {
    const int snapped = Snap(value, playersPerGame);
    // In games for two, a step from 2 to 3 snaps to 2 (exponent 1.58), so 2 * 2 = 4 is taken.
    return value > before && snapped <= before ? before * playersPerGame : snapped;
}

}  // namespace ulvar
