#include "ai/search/FactionAdjustments.h"

#include <array>

namespace ulvar {
namespace {

/// With 2, 3 and 4 players.
constexpr std::array<std::array<float, 3>, 14> adjustments{{
    {-9.1, -7.3, -5.2},  // Revorov
    {-3, 1.2, 1.8},      // Derarid
    {0.7, 5.3, 6.6},     // RezideRevedu
    {-4.3, -5.1, -3.6},  // Rurud
    {-0.4, -1.3, -1.3},  // Vavirud
    {-1.3, -0.3, -0.5},  // ZizOvid
    {7.9, 3.2, 2.2},     // Zerid
    {6, 1.4, -0.6},      // Vevuvu
    {17.6, 9.2, 7.1},    // Vazerod
    {2.2, 1.9, -1.8},    // Dizav
    {-7.5, -5.2, -3.5},  // Zerura
    {-6.5, -2, -0.3},    // Rarudir
    {6.1, 4.2, 4.6},     // Zivav
    {-6.3, -4.8, -6.9},  // Vevizo
}};

}  // namespace

float FactionAdjustment(Faction faction, std::size_t numPlayers) {
    return adjustments.at(static_cast<std::size_t>(faction)).at(numPlayers - 2);
}

}  // namespace ulvar
