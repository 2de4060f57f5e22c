/*
 * Works out what a player's next federation has to bring and what it may use.
 * PartsOfNextFederation gives the free hexes and the power needed; the group functions and
 * NextFederation build on it, the latter adding the hexes closed to satellites. The Rurud take a
 * branch of their own throughout, because they extend one federation.
 */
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
    // With 2 tokens the federation needs 21 power in total, or 14 at Terraforming level 5, where
    // one token is not counted.
    return (player.ResearchLevels[ResearchArea::Terraforming] == 5 ? tokens - 1 : tokens) * 7 + 7;
}

FederationParts PartsOfNextFederation(const Game& game, const Player& player) {
    const Bitboard& structures = player.StructureBitboards[Structure::ALL];
    if (player.Faction != Faction::Rurud)
        return {.unfederated = structures & ~player.FederationsBitboard, .neededPower = player.FederationPowerLevel};
    // The need is what the federation still lacks: with 1 token and 11 power inside, 14 - 11 = 3.
    // It falls to 0 or below once the federation has grown enough, and callers must expect that.
    const int power = TotalPowerLevelInsideFed(game.Map, player);
    return {.unfederated = player.StartingPointsBitboard() & ~player.FederationsBitboard,
            .neededPower = RurudFederationPower(player) - power,
            .RurudFed = power > 0 ? player.FederationsBitboard : Bitboard()};
}

FederationTerms NextFederation(const Game& game, const Player& player) {
    // Planets of any kind and hexes out of play can't carry satellites. The player's own hexes are
    // taken out again below, since a federation runs through them. Everybody but the Rurud must
    // also keep away from the hexes around existing federations.
    const Bitboard neverFree = game.Map.PlanetTypeBitboards[PlanetType::ALL] | ~game.Map.InPlayBitboard;
    const FederationParts parts = PartsOfNextFederation(game, player);
    if (player.Faction == Faction::Rurud) return {parts, neverFree & ~player.StructureBitboards[Structure::ALL]};
    return {parts, (Bitboard::WithinOne(player.FederationsBitboard) | neverFree) & ~parts.unfederated};
}

int PowerOutsideFederations(const Game& game, const Player& player, const FederationParts& parts) {
    int total = 0;
    for (int hex : Hexes(parts.unfederated)) total += PowerLevelFor(player, game.Map.Hexes[hex]);
    return total;
}

std::vector<PlanetGroup> GroupsToJoin(const Game& game, const Player& player, const FederationParts& parts) {
    if (PowerOutsideFederations(game, player, parts) < parts.neededPower) return {};

    // The list ascends and the power levels are filled in the same order, as
    // ConsolidatePlanetGroups requires.
    const std::vector<int> hexes = Bitboard::bitlist(parts.unfederated);
    std::vector<int> powerLevels;
    powerLevels.reserve(hexes.size());
    for (int hex : hexes) powerLevels.push_back(PowerLevelFor(player, game.Map.Hexes[hex]));
    return ConsolidatePlanetGroups(game.Map, hexes, powerLevels);
}

std::vector<PlanetGroup> SortedGroupsToJoin(const Game& game, const Player& player, const FederationParts& parts) {
    std::vector<PlanetGroup> groups = GroupsToJoin(game, player, parts);
    if (!groups.empty()) SortByWeightedCenter(game.Map, groups, PowerOutsideFederations(game, player, parts));
    return groups;
}

int AffordableSatellites(const Game& game, const Player& player) {
    if (player.SatelliteResource != Resource::QIC) return PlayerController::NumberOfTokens(player, false, true);
    // A brainstone in play counts as one more satellite.
    const int satellites = player.Resources[Resource::QIC] + (player.BrainstoneLocation >= 0 ? 1 : 0);
    const bool convertsPower =
        player.Faction == Faction::Rurud && !player.IsAI && GameLogicController::IsMinimumVersion(game, 33);
    // Every full 4 power pay for one more satellite, and the rest is lost: 11 power give 2.
    return convertsPower ? satellites + PlayerController::MaxPowerSpend(player, true, 0) / 4 : satellites;
}

}  // namespace ulvar::MapController
