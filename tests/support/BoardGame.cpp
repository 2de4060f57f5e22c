/*
 * Builds game states for tests without playing them: a board with players, structures put straight
 * onto it, and its planets as text. `GameOnBoard` comes first; `Seat` and `PlaceStructure` then
 * work on the game it returns.
 */
#include "tests/support/BoardGame.h"

#include "rules/board/MapController.h"

namespace ulvar {

Game GameOnBoard(int numPlayers, int numSectors, bool shuffled, int seed) {
    Game game;
    game.RandGenerator = SubtractiveRandom(seed);
    game.OptionalRules[OptionalRuleOptions::FirstGameSetup] = !shuffled;
    for (int seat = 0; seat < numPlayers; ++seat) {
        Player player;
        player.Id = {0, static_cast<std::uint64_t>(seat) + 1};
        player.Faction = Faction::None;
        player.HomePlanet = PlanetType::None;
        player.BasicRange = 1;
        player.TerraformingStepCost = 3;
        player.VessaPlanetResource = Resource::QIC;
        player.FederationPowerLevel = 7;
        player.StructurePowerLevels = {{1, 2, 2, 3, 3, 3}};
        player.MineCost = {{Resource::Ore, 1}, {Resource::Credits, 2}};
        player.StandardTradingStationCost = {{Resource::Ore, 2}, {Resource::Credits, 6}};
        player.DiscountedTradingStationCost = {{Resource::Ore, 2}, {Resource::Credits, 3}};
        game.PlayerGuidsSorted.push_back(player.Id);
        game.Players.Set(player.Id, std::move(player));
    }
    // The map comes last, from a game that already has its generator, its rule and its players.
    game.Map = MapController::CreateMap(game, numSectors, std::nullopt);
    return game;
}

Player& Seat(Game& game, int seat) { return game.Players[game.PlayerGuidsSorted.at(seat)]; }

// Expects a hex without a structure, since no bit of an earlier kind is turned off. The power
// level is updated last, once the owner and the structure are set.
void PlaceStructure(Game& game, Player& player, int hex, Structure structure) {
    Hex& site = game.Map.Hexes[hex];
    site.PrimaryOwner = player.Id;
    site.Structure = structure;
    player.StructureBitboards[structure].turnOn(hex);
    player.StructureBitboards[Structure::ALL].turnOn(hex);
    game.Map.UnoccupiedPlanetBitboard.turnOff(hex);
    MapController::UpdatePowerLevel(game, hex);
}

std::string PlanetLetters(const UlvarMap& map) {
    std::string letters;
    for (int hex : map.HexesInPlay) {
        const PlanetType planet = map.Hexes[hex].Planet;
        // The planet's number picks the letter, `u` for 0 and `p` for 9, so the string must follow
        // the order of the enum. `None` is caught before it can serve as an index.
        letters += planet == PlanetType::None ? '-' : "uroybewg?p"[+planet];
    }
    return letters;
}

}  // namespace ulvar
