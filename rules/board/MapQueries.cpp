/*
 * Answers questions about what stands where on the map, mostly by masking and counting bitboards,
 * and makes the few changes that keep those bitboards in step with the hexes. The planet and the
 * power level of a hex are stored twice, in the Hex and in a bitboard per type or level, so
 * PlacePlanet, RemovePlanet and UpdatePowerLevel write both. Queries read either copy and would
 * contradict each other if a change reached only one. Opponents' structures, settlements and empty
 * space are each put together in one helper that several queries share.
 */
#include "rules/board/MapController.h"

namespace ulvar::MapController {
namespace {

Bitboard StructuresOfOpponents(const Game& game, const Player& player) {
    Bitboard structures;
    for (const auto& [id, other] : game.Players)
        if (id != player.Id) structures |= other.StructureBitboards[Structure::ALL];
    return structures;
}

/// The hexes of a player's buildings; second mines on other players' planets can be left out.
Bitboard Settlements(const Player& player, bool excludeSecondaryMines) {
    const Bitboard& structures = player.StructureBitboards[Structure::ALL];
    // For factions other than Derarid the flag changes nothing.
    if (excludeSecondaryMines && player.Faction == Faction::Derarid) return structures & ~player.SecondaryMineBitboard;
    return structures;
}

}  // namespace

std::vector<int> GetNeighbors(const UlvarMap& map, int location) {
    // The mask drops positions that are not in play on this map.
    return Bitboard::bitlist(Bitboard::WithinDistance(location, 1) & map.InPlayBitboard);
}

bool Neighbors(const Bitboard& group1, const Bitboard& group2) {
    // Adding group1 itself makes groups that overlap count as neighbours too.
    return Bitboard::hasOverlap(group1 | Bitboard::WithinOne(group1), group2);
}

bool HasOpponentWithinDistance(const Game& game, const Player& player, int location, int distance) {
    return Bitboard::hasOverlap(Bitboard::WithinDistance(location, distance), StructuresOfOpponents(game, player));
}

Bitboard BitboardOfOpponentsWithinDistance(const Game& game, const Player& player, int distance) {
    // The result holds the hexes near opponents, not just the opponents' buildings, so one board
    // can answer for many locations.
    return Bitboard::WithinDistance(StructuresOfOpponents(game, player), distance);
}

int NumberOfStructures(const Player& player) { return Bitboard::bitcount(player.StructureBitboards[Structure::ALL]); }

int NumberOfStructuresInFederations(const Player& player) {
    return Bitboard::bitcount(player.StructureBitboards[Structure::ALL] & player.FederationsBitboard);
}

int NumberOfPlanetsOfType(const UlvarMap& map, const Player& player, PlanetType type, bool excludeSecondaryMines) {
    return Bitboard::bitcount(map.PlanetTypeBitboards[type] & Settlements(player, excludeSecondaryMines));
}

int NumberOfDifferentPlanetTypes(const UlvarMap& map, const Player& player, bool excludeSecondaryMines) {
    const Bitboard settlements = Settlements(player, excludeSecondaryMines);
    int types = 0;
    // A type adds 1 however many of its planets are held. Types outside this range don't count, so
    // the result depends on the order of the enum.
    for (int type = +PlanetType::Terra; type <= +PlanetType::Transdim; ++type)
        types += Bitboard::hasOverlap(map.PlanetTypeBitboards[type], settlements);
    return types;
}

int NumberOfOccupiedSectors(const UlvarMap& map, const Player& player) {
    int sectors = 0;
    // A sector adds 1 as soon as one building stands in it.
    for (int location : map.SectorLocationsInPlay)
        sectors += Bitboard::hasOverlap(Bitboard::SECTORS.at(location), player.StructureBitboards[Structure::ALL]);
    return sectors;
}

Bitboard GetSatelliteBitboard(const Player& player, const UlvarMap& map) {
    // A federation hex without a planet counts as a satellite. Space stations are added on their
    // own, so they are included outside federations as well.
    return (player.FederationsBitboard & ~map.PlanetTypeBitboards[PlanetType::ALL]) | player.SpaceStationBitboard;
}

std::vector<int> GetLocationsOfStructuresOfType(const UlvarMap& map, const Player& player, Structure type,
                                                bool excludeNonUpgradableMines) {
    Bitboard structures = player.StructureBitboards[type];
    // For any other structure type the flag is ignored.
    if (excludeNonUpgradableMines && (type == Structure::Mine || type == Structure::ALL))
        structures &= ~(player.SecondaryMineBitboard | map.PlanetTypeBitboards[PlanetType::Lost]);
    return Bitboard::bitlist(structures);
}

void PlacePlanet(UlvarMap& map, int location, PlanetType type) {
    Hex& hex = map.Hexes[location];
    // The check comes before the first write, so a refused call leaves the map as it was.
    if (hex.Planet != PlanetType::None) throw RulesError("Already planet here");
    map.PlanetTypeBitboards[type].turnOn(location);
    map.PlanetTypeBitboards[PlanetType::ALL].turnOn(location);
    map.UnoccupiedPlanetBitboard.turnOn(location);
    hex.Planet = type;
}

void RemovePlanet(UlvarMap& map, int location) {
    Hex& hex = map.Hexes[location];
    if (hex.Planet == PlanetType::None) throw RulesError("No planet here");
    // The hex still tells which type's bitboard to clear, so its planet may only be reset
    // afterwards.
    map.PlanetTypeBitboards[hex.Planet].turnOff(location);
    map.PlanetTypeBitboards[PlanetType::ALL].turnOff(location);
    map.UnoccupiedPlanetBitboard.turnOff(location);
    hex.Planet = PlanetType::None;
}

bool IsEmptySpace(const Game& game, int location) { return GetAllEmptySpaceBitboard(game).bitOn(location); }

Bitboard GetAllEmptySpaceBitboard(const Game& game) {
    Bitboard taken = game.Map.PlanetTypeBitboards[PlanetType::ALL];
    for (const auto& [id, player] : game.Players) taken |= GetSatelliteBitboard(player, game.Map);
    // Buildings need no mask of their own where they stand on planets, since all planets are taken
    // out already.
    return game.Map.InPlayBitboard & ~taken;
}

std::vector<int> GetAllEmptySpace(const Game& game) { return Bitboard::bitlist(GetAllEmptySpaceBitboard(game)); }

PlanetType GetDisplayedPlanet(const Game& game, int hexId) {
    const Hex& hex = game.Map.Hexes[hexId];
    const bool settled = !hex.PrimaryOwner.IsEmpty() && hex.Structure != Structure::None;
    // A settled planet of a type up to Vessa shows the home type of its owner. Later types keep
    // their own look even when settled.
    if (settled && +hex.Planet <= +PlanetType::Vessa) return game.Players[hex.PrimaryOwner].HomePlanet;
    return hex.Planet;
}

// Works the level out afresh from the hex and its owner, so it has to run after those have
// changed.
void UpdatePowerLevel(Game& game, int location) {
    Hex& hex = game.Map.Hexes[location];
    int level = hex.HasSpaceStation ? 1 : 0;
    if (!hex.PrimaryOwner.IsEmpty() && hex.Structure != Structure::None) {
        const Player& owner = game.Players[hex.PrimaryOwner];
        const bool atHome = owner.PlanetTypeBonus && hex.Planet == owner.HomePlanet;
        // A building replaces the level of a space station instead of adding to it. A structure
        // worth 2 gives 3 on the owner's home type if the owner has the bonus.
        level = owner.StructurePowerLevels[hex.Structure] + (atHome ? 1 : 0);
    }
    // The hex still holds the old level here. Clearing comes before setting because the two levels
    // may be equal, and the other order would then wipe the bit just set.
    game.Map.PowerLevelBitboards[hex.PowerLevel].turnOff(location);
    game.Map.PowerLevelBitboards[level].turnOn(location);
    hex.PowerLevel = level;
}

}  // namespace ulvar::MapController
