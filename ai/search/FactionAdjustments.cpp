#include "ai/search/FactionAdjustments.h"

#include <array>

namespace ulvar {
namespace {

/// With 2, 3 and 4 players.
constexpr std::array<std::array<float, 3>, 14> adjustments{{
    {-7.9, -6.3, -4.5},  // Revorov
    {-4.1, 0.5, 2.2},    // Derarid
    {0.2, 1.2, 2.7},     // RezideRevedu
    {-0.5, -1.9, -1.8},  // Rurud
    {-0.3, 0.2, -0.3},   // Vavirud
    {-0.2, -0.2, 0.1},   // ZizOvid
    {3.9, 2.8, 2.3},     // Zerid
    {1.7, -0.4, -3.6},   // Vevuvu
    {10, 3.9, 3.4},      // Vazerod
    {1.9, 2.5, 1.4},     // Dizav
    {-0.2, -2.5, -3.3},  // Zerura
    {-0.9, -1.1, 0.3},   // Rarudir
    {3.3, 5, 4},         // Zivav
    {-3.1, -2.6, -5.8},  // Vevizo
}};

}  // namespace

float FactionAdjustment(Faction faction, std::size_t numPlayers) {
    return adjustments.at(static_cast<std::size_t>(faction)).at(numPlayers - 2);
}

}  // namespace ulvar
