#include "rules/content/economy/PlayerController.h"
#include "rules/content/economy/PreconditionController.h"
#include "rules/engine/GameLogicController.h"
#include "rules/model/board/Federations.h"

#include <algorithm>

namespace ulvar::PreconditionController {

namespace {

using enum Resource;

/// What a new federation has to join. Rurud extend the one that they have, everybody else starts a new one.
struct Task {
    Bitboard unfederated;
    /// The power that the unfederated hexes have to bring.
    int neededPower = 0;
    Bitboard forbidden;
    int maxSatellites = 0;
    Bitboard RurudFed;
    bool existingRurud = false;
};

int PowerLevelFor(const Player& player, const Hex& hex) {
    // A second mine counts for itself; the hex's power level is the other player's.
    const bool isSecondMine = player.Faction != Faction::Rurud && hex.SecondaryOwner == player.Id;
    return isSecondMine ? 1 : hex.PowerLevel;
}

int PowerOf(const Game& game, const Player& player, const Bitboard& hexes) {
    int power = 0;
    for (int hex : Hexes(hexes)) power += PowerLevelFor(player, game.Map.Hexes[hex]);
    return power;
}

int AffordableSatellites(const Player& player) {
    if (player.SatelliteResource != QIC) return PlayerController::NumberOfTokens(player, false, true);
    return player.Resources[QIC] + (player.BrainstoneLocation >= 0 ? 1 : 0);
}

std::vector<PlanetGroup> GroupsOf(const Game& game, const Player& player, const Bitboard& hexes, int totalPower) {
    const std::vector<int> locations = Bitboard::bitlist(hexes);
    std::vector<int> powerLevels;
    powerLevels.reserve(locations.size());
    for (int hex : locations) powerLevels.push_back(PowerLevelFor(player, game.Map.Hexes[hex]));
    std::vector<PlanetGroup> groups = MapController::ConsolidatePlanetGroups(game.Map, locations, powerLevels);
    MapController::SortByWeightedCenter(game.Map, groups, totalPower);
    return groups;
}

/// Whether some combination of the groups has the power and can be joined.
bool CanJoinGroups(const CanFormFederationPrecondition& precondition, const Game& game, const Task& task,
                   const std::vector<PlanetGroup>& groups) {
    std::vector<PlanetGroup> chosen;
    const std::size_t combinations = std::size_t{1} << std::min<std::size_t>(groups.size(), 30);
    for (std::size_t combination = 1; combination < combinations; ++combination) {
        const auto isChosen = [&](std::size_t group) { return (combination >> group & 1) != 0; };
        int power = 0;
        for (std::size_t i = 0; i < groups.size(); ++i)
            if (isChosen(i)) power += groups[i].PowerLevel;
        if (power < task.neededPower) continue;

        chosen.clear();
        Bitboard others;
        for (std::size_t i = 0; i < groups.size(); ++i) {
            if (isChosen(i))
                chosen.push_back(groups[i]);
            else
                others |= groups[i].Bitboard;
        }
        int budget = task.maxSatellites;
        const MapController::CombinationSearch search{.allPlanetGroups = groups,
                                                      .targetPlanetGroups = chosen,
                                                      .forbidden = task.forbidden,
                                                      .onlyOne = !precondition.DoDetailedSearch,
                                                      .dontNeedBest = true,
                                                      .RurudFed = task.RurudFed,
                                                      .existingRurud = task.existingRurud,
                                                      .findFake = precondition.FindFake};
        if (!MapController::ValidFederations(game, search, budget, others).empty()) return true;
    }
    return false;
}

bool CanJoinEnough(const CanFormFederationPrecondition& precondition, const Game& game, const Player& player,
                   const Task& task) {
    const int power = PowerOf(game, player, task.unfederated);
    if (power < task.neededPower) return false;
    return CanJoinGroups(precondition, game, task, GroupsOf(game, player, task.unfederated, power));
}

/// Rurud own one federation, which grows with every token that they take.
bool CanExtendFederation(const CanFormFederationPrecondition& precondition, const Game& game, const Player& player) {
    const int power = MapController::TotalPowerLevelInsideFed(game.Map, player);
    const int needed = MapController::RurudFederationPower(player);
    if (power >= needed) return true;

    int satellites = AffordableSatellites(player);
    if (!player.IsAI && player.SatelliteResource == QIC && GameLogicController::IsMinimumVersion(game, 33))
        satellites += PlayerController::MaxPowerSpend(player, true, 0) / 4;
    return CanJoinEnough(precondition, game, player,
                         {.unfederated = player.StartingPointsBitboard() & ~player.FederationsBitboard,
                          .neededPower = needed - power,
                          .forbidden = (game.Map.PlanetTypeBitboards[PlanetType::ALL] | ~game.Map.InPlayBitboard) &
                                       ~player.StructureBitboards[Structure::ALL],
                          .maxSatellites = std::min(satellites, precondition.MaxSatellitesOverride),
                          .RurudFed = player.FederationsBitboard,
                          .existingRurud = power > 0});
}

bool CanFormNewFederation(const CanFormFederationPrecondition& precondition, const Game& game, const Player& player) {
    const Bitboard unfederated = player.StructureBitboards[Structure::ALL] & ~player.FederationsBitboard;
    const int room = MapController::MaxSatellites - MapController::NumberOfSatellites(game.Map, player, false);
    return CanJoinEnough(
        precondition, game, player,
        {.unfederated = unfederated,
         .neededPower = player.FederationPowerLevel,
         .forbidden = (Bitboard::WithinOne(player.FederationsBitboard) | game.Map.PlanetTypeBitboards[PlanetType::ALL] |
                       ~game.Map.InPlayBitboard) &
                      ~unfederated,
         .maxSatellites = std::min({AffordableSatellites(player), precondition.MaxSatellitesOverride, room})});
}

}  // namespace

bool EvaluateCanFormFederationPrecondition(const CanFormFederationPrecondition& precondition, const Game& game,
                                           const Player& activePlayer) {
    return activePlayer.Faction == Faction::Rurud ? CanExtendFederation(precondition, game, activePlayer)
                                                  : CanFormNewFederation(precondition, game, activePlayer);
}

}  // namespace ulvar::PreconditionController
