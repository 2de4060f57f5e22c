#include "ai/search/FactionAdjustments.h"

#include <array>

namespace ulvar {
namespace {

/// With 2, 3 and 4 players.
constexpr std::array<std::array<float, 3>, 14> adjustments{{
    {0, 0, 0},  // Revorov
    {0, 0, 0},  // Derarid
    {0, 0, 0},  // RezideRevedu
    {0, 0, 0},  // Rurud
    {0, 0, 0},  // Vavirud
    {0, 0, 0},  // ZizOvid
    {0, 0, 0},  // Zerid
    {0, 0, 0},  // Vevuvu
    {0, 0, 0},  // Vazerod
    {0, 0, 0},  // Dizav
    {0, 0, 0},  // Zerura
    {0, 0, 0},  // Rarudir
    {0, 0, 0},  // Zivav
    {0, 0, 0},  // Vevizo
}};

}  // namespace

float FactionAdjustment(Faction faction, std::size_t numPlayers) {
    return adjustments.at(static_cast<std::size_t>(faction)).at(numPlayers - 2);
}

}  // namespace ulvar
