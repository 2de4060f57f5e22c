#pragma once

#include "rules/model/Game.h"

#include <span>

/// Questions about the board, and the few operations that change it.
namespace ulvar::MapController {

// Laying the board

/// The board of a new game. All random numbers come from the game's generator, in a fixed order.
/// `specificSectors` (13 flags) replaces the usual sector locations.
UlvarMap CreateMap(Game& game, int numSectors, const std::optional<std::array<bool, 13>>& specificSectors);
/// Lays a sector design with a rotation from 0 to 5; a negative one is drawn.
void PlaceSector(UlvarMap& map, Game& game, int sectorID, int sectorLocation, int rotation);
/// Whether no two planets of one home kind touch.
bool ValidSetup(const UlvarMap& map);
void PlacePlanet(UlvarMap& map, int location, PlanetType type);
void RemovePlanet(UlvarMap& map, int location);

// Ids and coordinates

bool ListContainsCoordinate(std::span<const int> hexIDs, Coordinate coordinate);

// Distances

int DistanceBetween(int loc1, int loc2);
/// To the nearest hex of the set, at most 17.
int DistanceBetween(int loc, const Bitboard& bb);
/// 99 when the first set is empty.
int DistanceBetween(const Bitboard& smallerBB, const Bitboard& largerBB);
float StraightLineDistance(int loc1, int loc2);
float SquaredDistanceFrom(int location, float otherX, float otherY);
/// Terraforming steps between two home planet kinds; -1 for other kinds.
int ColorDistance(PlanetType p1, PlanetType p2);

// Neighbours and opponents

std::vector<int> GetNeighbors(const UlvarMap& map, int location);
/// Whether two groups share a hex or touch.
bool Neighbors(const Bitboard& group1, const Bitboard& group2);
bool HasOpponentWithinDistance(const Game& game, const Player& player, int location, int distance);
Bitboard BitboardOfOpponentsWithinDistance(const Game& game, const Player& player, int distance);

// What a player has on the board

int NumberOfStructures(const Player& player);
int NumberOfStructuresInFederations(const Player& player);
int NumberOfPlanetsOfType(const UlvarMap& map, const Player& player, PlanetType type, bool excludeSecondaryMines);
int NumberOfDifferentPlanetTypes(const UlvarMap& map, const Player& player, bool excludeSecondaryMines);
int NumberOfOccupiedSectors(const UlvarMap& map, const Player& player);
/// Federation hexes without a planet, and the space stations.
Bitboard GetSatelliteBitboard(const Player& player, const UlvarMap& map);
std::vector<int> GetLocationsOfStructuresOfType(const UlvarMap& map, const Player& player, Structure type,
                                                bool excludeNonUpgradableMines);

// What lies on the board

/// Per home planet kind the planets that touch another one of their kind.
std::array<std::vector<int>, 7> GetListOfAdjacentHomePlanets(const UlvarMap& map);
bool IsEmptySpace(const Game& game, int location);
Bitboard GetAllEmptySpaceBitboard(const Game& game);
std::vector<int> GetAllEmptySpace(const Game& game);
/// The planet kind to draw: a settled planet looks like its owner's home.
PlanetType GetDisplayedPlanet(const Game& game, int hexId);

// Sectors

/// The sector location of a hex, and its place there in reading order; -1 outside all sectors.
int GetSectorLocation(int hexId);
int GetHexInSector(int hexId);
Coordinate GetSectorCenter(int location, int mapWidth = UlvarMap::MAP_WIDTH);
std::array<int, 6> GetNeighborSectorLocations(Coordinate coordinate);
std::array<bool, 6> GetNeighborSectorsInPlay(const UlvarMap& map, Coordinate coordinate);

// Directions for the federation path search

int FurthestTarget(int from, const Bitboard& to);
std::array<int, 6> SortedDirectionList(Coordinate fromLoc, Coordinate toLoc);
/// Replaces direction codes by positions in a hex's list of neighbours.
std::array<int, 6> ChangeDirectionListToNeighborList(std::array<int, 6> dirList);

// Build sites

struct PlanetAndResources {
    int location = 0;
    /// Empty where a mine finishes a Vessa project. It costs the usual Player::MineCost there.
    ResourceList resourcesAndAmounts;
};

/// The hexes where a player may put a mine now, each with its planet's price. A site is listed once, at the cheapest
/// range the player can pay for.
std::vector<PlanetAndResources> GetListOfPotentialMines(const UlvarMap& map, const Game& game, const Player& player,
                                                        int maxPurchaseSteps, int freeSteps, int bonusRange,
                                                        bool includeUnaffordable);
/// The planets of others where the Derarid can settle too; none for everybody else. Range and price aside.
Bitboard GetSecondMineSites(const Game& game, const Player& player);
/// Computer players look at so many prices that these lie in place.
using SitePrice = InlineList<ResourceAndAmount, 8>;
/// Hexes that cost the same.
struct PricedSites {
    Bitboard hexes;
    /// Empty where a mine finishes a Vessa project, as above.
    SitePrice price;
};

/// The same hexes in the same order, put together where they have the same price. A price can occur twice.
std::vector<PricedSites> GetPotentialMinesByPrice(const Game& game, const Player& player, int freeSteps,
                                                  int bonusRange);
/// The hexes of those that the player can pay for, free conversions included.
std::vector<int> GetListOfPotentialMinesWithConversions(const UlvarMap& map, const Game& game, const Player& player,
                                                        int freeSteps, int bonusRange);
std::vector<PlanetAndResources> GetListOfPotentialVessaProjects(const UlvarMap& map, const Player& player,
                                                                int bonusRange, bool includeUnaffordable);
std::vector<PlanetAndResources> GetListOfPotentialTradingStations(const Game& game, const Player& player,
                                                                  bool includeUnaffordable);
/// Where the player can put another space station. Range aside.
Bitboard GetSpaceStationSites(const UlvarMap& map, const Player& player);
/// Brings a hex's power level up to date after something was built or removed there.
void UpdatePowerLevel(Game& game, int location);

}  // namespace ulvar::MapController
