#include "ai/search/FactionAdjustments.h"

#include <array>

namespace ulvar {
namespace {

/// With 2, 3 and 4 players.
constexpr std::array<std::array<float, 3>, 14> adjustments{{
    {-3.4, 0.1, -1.3},  // Revorov
    {-4, 0.2, 1.7},     // Derarid
    {0.7, 0.2, 1.6},    // RezideRevedu
    {-1.6, -1.4, -5},   // Rurud
    {-1.2, 1.5, 1.5},   // Vavirud
    {2.5, -1.3, -0.4},  // ZizOvid
    {2.2, -0.4, 1.2},   // Zerid
    {0.4, 0.4, -0.6},   // Vevuvu
    {7.4, 0.5, -1},     // Vazerod
    {0.3, -0.5, -0.5},  // Dizav
    {1.4, -1.8, 0.8},   // Zerura
    {-0.6, -0.9, 2.1},  // Rarudir
    {2.4, 2.8, 1.3},    // Zivav
    {-4.3, 1.1, -1.4},  // Vevizo
}};

}  // namespace

float FactionAdjustment(Faction faction, std::size_t numPlayers) {
    return adjustments.at(static_cast<std::size_t>(faction)).at(numPlayers - 2);
}

}  // namespace ulvar
