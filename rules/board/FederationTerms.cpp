#include "rules/board/FederationTerms.h"

#include "rules/economy/PlayerController.h"
#include "rules/model/RulesVersion.h"

namespace ulvar::MapController {

int PowerLevelFor(const Player& player, const Hex& hex) {
    // The hex's level is that of the other player's building beside a second mine.
    const bool isSecondMine = player.Faction != Faction::Rurud && hex.SecondaryOwner == player.Id;
    return isSecondMine ? 1 : hex.PowerLevel;
}

int RurudFederationPower(const Player& player) {
    const int tokens = static_cast<int>(player.FederationTileIds.size());
    return (player.ResearchLevels[ResearchArea::Terraforming] == 5 ? tokens - 1 : tokens) * 7 + 7;
}

FederationTerms NextFederation(const Game& game, const Player& player) {
    const Bitboard neverFree = game.Map.PlanetTypeBitboards[PlanetType::ALL] | ~game.Map.InPlayBitboard;
    const Bitboard& structures = player.StructureBitboards[Structure::ALL];
    FederationTerms terms;
    if (player.Faction == Faction::Rurud) {
        const int power = TotalPowerLevelInsideFed(game.Map, player);
        terms.unfederated = player.StartingPointsBitboard() & ~player.FederationsBitboard;
        terms.neededPower = RurudFederationPower(player) - power;
        terms.forbidden = neverFree & ~structures;
        if (power > 0) terms.RurudFed = player.FederationsBitboard;
        return terms;
    }
    terms.unfederated = structures & ~player.FederationsBitboard;
    terms.neededPower = player.FederationPowerLevel;
    terms.forbidden = (Bitboard::WithinOne(player.FederationsBitboard) | neverFree) & ~terms.unfederated;
    return terms;
}

int PowerOutsideFederations(const Game& game, const Player& player, const FederationTerms& terms) {
    int total = 0;
    for (int hex : Hexes(terms.unfederated)) total += PowerLevelFor(player, game.Map.Hexes[hex]);
    return total;
}

std::vector<PlanetGroup> GroupsToJoin(const Game& game, const Player& player, const FederationTerms& terms) {
    const int total = PowerOutsideFederations(game, player, terms);
    if (total < terms.neededPower) return {};

    const std::vector<int> hexes = Bitboard::bitlist(terms.unfederated);
    std::vector<int> powerLevels;
    powerLevels.reserve(hexes.size());
    for (int hex : hexes) powerLevels.push_back(PowerLevelFor(player, game.Map.Hexes[hex]));
    std::vector<PlanetGroup> groups = ConsolidatePlanetGroups(game.Map, hexes, powerLevels);
    SortByWeightedCenter(game.Map, groups, total);
    return groups;
}

int AffordableSatellites(const Game& game, const Player& player) {
    if (player.SatelliteResource != Resource::QIC) return PlayerController::NumberOfTokens(player, false, true);
    const int satellites = player.Resources[Resource::QIC] + (player.BrainstoneLocation >= 0 ? 1 : 0);
    const bool convertsPower =
        player.Faction == Faction::Rurud && !player.IsAI && GameLogicController::IsMinimumVersion(game, 33);
    return convertsPower ? satellites + PlayerController::MaxPowerSpend(player, true, 0) / 4 : satellites;
}

}  // namespace ulvar::MapController
