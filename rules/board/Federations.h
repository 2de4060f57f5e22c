#pragma once

#include "rules/board/FederationCache.h"
#include "rules/board/MapController.h"

/// Which federations a player could form, and whether a chosen one is legal.
namespace ulvar::MapController {

/// The most satellites that a player can have.
constexpr int MaxSatellites = 25;

// Groups of touching hexes

/// One group per chain of touching locations. `locations` ascend; `powerLevels` runs beside them.
std::vector<PlanetGroup> ConsolidatePlanetGroups(const UlvarMap& map, std::span<const int> locations,
                                                 std::span<const int> powerLevels);
/// Nearest to the weighted centre first.
void SortByWeightedCenter(const UlvarMap& map, std::vector<PlanetGroup>& groups, int totalPower);

int NumberOfSatellites(const UlvarMap& map, const Player& player, bool includeSpaceStations);
/// How many satellites the player has to pay for to join these hexes.
int NumberOfNewSatellites(const Game& game, const Player& player, std::span<const int> hexes);
/// Of all buildings; space stations count for federations only.
int TotalPowerLevels(const UlvarMap& map, const Player& player);
int TotalPowerLevelInsideFed(const UlvarMap& map, const Player& player);
int TotalPowerLevelOutsideFed(const UlvarMap& map, const Player& player);

std::vector<int> ListOfConnectedFederations(const UlvarMap& map, const Player& player, int location);
std::vector<int> ListOfConnectedPlanetGroups(const UlvarMap& map, const Player& player, int location);
std::vector<int> ListOfAdjacentSpacesToPlanetGroup(const UlvarMap& map, const Player& player, int location);
int QICToReach(const UlvarMap& map, const Player& player, int location);

/// The total power that the Rurud's one federation needs for their next token.
int RurudFederationPower(const Player& player);

// Searching federations

/// How a search for federations is narrowed or sped up.
struct FederationSearch {
    /// One federation per combination of groups.
    bool onlyOnePerGroup = false;
    bool dontNeedBest = false;
    /// Estimates are enough.
    bool findFake = false;
    /// The satellites that the player can pay for do not limit the search.
    bool ignoreCost = false;
    int maxSatelliteOverride = 99;
    /// Only combinations whose groups all touch this set.
    std::optional<Bitboard> testSubset;
    /// Rurud only: look for ever cheaper ones.
    bool onlyCheapest = false;
    /// Stop looking for expensive ones once three are found.
    bool cutEarly = false;
    /// Gets what a thorough search had still to try, for developers.
    std::ostream* log = nullptr;
};

std::vector<BitboardAndCost> GetAllFederations(const Game& game, const Player& player, const FederationSearch& search);
/// The same as lists of hex ids.
std::vector<std::vector<int>> GetIntListOfAllFederations(const Game& game, const Player& player,
                                                         const FederationSearch& search);
/// The number of hexes, that of satellites, and how far the hexes reach along x, y and x + y.
std::string FederationStatistics(std::span<const int> hexes, int cost);

/// Whether the player's buildings outside federations have the power for another one. Mostly they don't, and then
/// nothing else needs to be looked at.
bool HasPowerForFederation(const Game& game, const Player& player);

/// How sure an answer has to be. The quick search now and then misses a federation; an estimate errs on both sides.
enum class FederationTest { Estimate, Quick, Thorough };

/// Whether the player could form any federation with so many satellites.
bool CanFormFederation(const Game& game, const Player& player, int maxSatellites, FederationTest test);

/// Up to three suggestions as lists of hex ids, best first. A person's suggestions are kept in the player record until
/// the position changes.
std::vector<std::vector<int>> TopThreeFederations(const Game& game, Player& player, const FederationCaches& caches);
std::vector<BitboardAndCost> TopThreeFederationsBitboards(const Game& game, const Player& player, bool findFake,
                                                          int satOverride, bool ignoreCost);

// Judging a chosen federation

ULVAR_ENUM(FederationErrorCode, None, NotEnoughPowerLevels, SatellitesNotConnected, NotPartOfRurudMain,
           IncludesExistingFederation, ContainsUnownedPlanets, ExcludesPlanetsInPlanetGroup,
           CanBeConnectedWithFewerSatellites, SmallerFederationSubsetExists, TooManySatellites, UnknownError)

struct LegalFederationInformation {
    bool legal = false;
    FederationErrorCode errorCode = FederationErrorCode::None;
    /// A better federation that makes the chosen one illegal.
    std::optional<std::vector<int>> counterExample;
};

LegalFederationInformation LegalFederation(const Game& game, const Player& player, std::span<const int> federationList);

}  // namespace ulvar::MapController
