/*
 * Builds the board of a new game. CreateMap chooses sector designs and locations, shuffles the
 * designs, and lays them with new rotations until no two home planets of one kind touch. Only then
 * does it fill in the hexes in play and their neighbours. All chance comes from the game's
 * generator, so the number and order of draws decide which map a game gets.
 */
#include "rules/board/MapController.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

/// One flag per sector location. The last three belong to no location of the board.
using LocationFlags = std::array<bool, 13>;

/// The sector designs of a game and the locations where they lie.
struct SectorChoice {
    std::vector<int> ids;
    LocationFlags locations{};
};

LocationFlags Locations(std::initializer_list<int> locations) {
    LocationFlags flags{};
    for (int location : locations) flags.at(location) = true;
    return flags;
}

// The number of sectors matters only with 3 players: 2 players always get 7 and 4 players always
// 10. Each list of ids is as long as its list of locations.
SectorChoice SectorsOfFreeGame(int numPlayers, int numSectors) {
    if (numPlayers == 2) return {{0, 1, 2, 3, 10, 11, 12}, Locations({0, 1, 2, 3, 4, 5, 6})};
    if (numPlayers != 3 && numPlayers != 4) throw RulesError("Number of players is " + std::to_string(numPlayers));
    if (numPlayers == 4 || numSectors == 10)
        return {{0, 1, 2, 3, 4, 5, 6, 7, 8, 9}, Locations({0, 1, 2, 3, 4, 5, 6, 7, 8, 9})};
    if (numSectors == 9) return {{0, 1, 2, 3, 8, 9, 10, 11, 12}, Locations({0, 1, 2, 3, 4, 5, 6, 7, 9})};
    if (numSectors == 8) return {{0, 1, 2, 3, 4, 5, 6, 7}, Locations({0, 1, 2, 3, 4, 6, 7, 9})};
    throw RulesError("Shouldn't use " + std::to_string(numSectors) + " for 3 players");
}

SectorChoice ChooseSectors(const Game& game, int numSectors, const std::optional<LocationFlags>& specificSectors) {
    // This challenge lays the same design four times and brings its own locations; without them,
    // value() throws.
    if (game.CurrentChallenge == ChallengeType::WaterWorld) return {{0, 0, 0, 0}, specificSectors.value()};
    SectorChoice choice = SectorsOfFreeGame(static_cast<int>(game.PlayerGuidsSorted.size()), numSectors);
    if (specificSectors) choice.locations = *specificSectors;
    return choice;
}

// Draws one number per id and sorts by it. The stable sort keeps ids with equal numbers in their
// old order, so the result depends on the draws alone.
void Shuffle(std::vector<int>& ids, SubtractiveRandom& random) {
    std::vector<std::pair<int, int>> drawn;
    for (int id : ids) drawn.emplace_back(random.Next(), id);
    std::ranges::stable_sort(drawn, {}, &std::pair<int, int>::first);
    std::ranges::transform(drawn, ids.begin(), &std::pair<int, int>::second);
}

/// The planets of a kind that touch another one of it.
Bitboard TouchingPlanets(const UlvarMap& map, int planetType) {
    // A planet stays only if it is a neighbour of another one in the set. This relies on WithinOne
    // not adding the set itself; otherwise ValidSetup would refuse every board with a home planet.
    const Bitboard& planets = map.PlanetTypeBitboards[planetType];
    return planets & Bitboard::WithinOne(planets);
}

}  // namespace

UlvarMap CreateMap(Game& game, int numSectors, const std::optional<std::array<bool, 13>>& specificSectors) {
    SectorChoice sectors = ChooseSectors(game, numSectors, specificSectors);
    // Given locations replace the usual ones but not the ids, so the numbers can differ. The check
    // keeps the loop below from reading past the last id.
    if (std::ranges::count(sectors.locations, true) != std::ssize(sectors.ids))
        throw RulesError("mismatch in sector IDs");

    const bool firstGame = game.OptionalRules[OptionalRuleOptions::FirstGameSetup];
    if (!firstGame) Shuffle(sectors.ids, game.RandGenerator);

    UlvarMap map;
    map.SectorsIDs.values.fill(-1);
    map.SectorIdByLocation.values.fill(-1);
    // Ids go to the used locations in ascending order, and next advances only there. If location 5
    // is unused, location 6 gets the id at index 5.
    for (int location = 0, next = 0; location < UlvarMap::NUM_SECTORS; ++location) {
        if (!sectors.locations[location]) continue;
        map.SectorLocationsInPlay.push_back(location);
        map.SectorsIDs[location] = sectors.ids[next++];
        map.InPlayBitboard |= Bitboard::SECTORS[location];
        for (int hex : Hexes(Bitboard::SECTORS[location])) map.SectorIdByLocation[hex] = location;
    }

    // A failed try changes only the rotations; designs and locations stay. The first game always
    // uses rotation 0, so its layout has to be valid at once: another round would lay the same
    // board.
    do {
        for (int location : map.SectorLocationsInPlay)
            PlaceSector(map, game, map.SectorsIDs[location], location, firstGame ? 0 : -1);
    } while (!ValidSetup(map));

    map.HexesInPlay = Bitboard::bitlist(map.InPlayBitboard);
    // This appends to the lists, so it has to run once, after the loop above and not within it.
    for (int hex : map.HexesInPlay)
        for (int neighbor : GetNeighbors(map, hex)) map.Hexes[hex].Neighbors.push_back(neighbor);
    return map;
}

bool ValidSetup(const UlvarMap& map) {
    // Counts through the kinds from Terra to Ice, so the home kinds must follow one another in the
    // enum. Other kinds may touch.
    for (int type = +PlanetType::Terra; type <= +PlanetType::Ice; ++type)
        if (TouchingPlanets(map, type).isNotEmpty()) return false;
    return true;
}

std::array<std::vector<int>, 7> GetListOfAdjacentHomePlanets(const UlvarMap& map) {
    std::array<std::vector<int>, 7> adjacent;
    // The kind is also the index, so Terra to Ice must lie within 0 to 6.
    for (int type = +PlanetType::Terra; type <= +PlanetType::Ice; ++type)
        adjacent[type] = Bitboard::bitlist(TouchingPlanets(map, type));
    return adjacent;
}

}  // namespace ulvar::MapController
