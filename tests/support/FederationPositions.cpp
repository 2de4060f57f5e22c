/*
 * Sets up boards on which one player has many buildings, some already in federations, as a
 * starting point for the search for further ones. `GameWithBuildings` places an institute, builds
 * at random until the wanted federations have been formed, and then adds buildings that belong to
 * none. Every draw comes from the game's own generator, so a seed leads to the same position
 * again, but an added, dropped or moved draw changes all positions.
 */
#include "tests/support/FederationPositions.h"

#include "rules/actions/BoardSteps.h"
#include "rules/board/Federations.h"

namespace ulvar {
namespace {

// Needs at least one hex; with none, `at` has nothing to return and throws.
int DrawHex(SubtractiveRandom& random, const Bitboard& hexes) {
    return Bitboard::bitlist(hexes).at(random.Next(Bitboard::bitcount(hexes)));
}

// Repeated entries are weights: of ten draws, five are mines on average, two trading stations, two
// research labs and one an academy.
Structure DrawStructure(SubtractiveRandom& random) {
    static constexpr std::array kinds{Structure::Mine,           Structure::Mine,        Structure::Mine,
                                      Structure::Mine,           Structure::Mine,        Structure::TradingStation,
                                      Structure::TradingStation, Structure::ResearchLab, Structure::ResearchLab,
                                      Structure::Academy};
    return kinds.at(random.Next(static_cast<int>(kinds.size())));
}

// Dense sites lie within distance 2 of what the player has, the others at distance 3 or 4. If no
// free planet lies there, any free one will do.
int DrawSite(const Game& game, const Player& player, bool dense, SubtractiveRandom& random) {
    const Bitboard free = game.Map.UnoccupiedPlanetBitboard;
    const Bitboard own = player.StartingPointsBitboard();
    const Bitboard near = Bitboard::WithinDistance(own, 2);
    const Bitboard wanted = free & (dense ? near : Bitboard::WithinDistance(own, 4) & ~near);
    return DrawHex(random, wanted.isNotEmpty() ? wanted : free);
}

void PlaceSpaceStation(Game& game, Player& player, int hex) {
    game.Map.Hexes[hex].HasSpaceStation = true;
    game.Map.Hexes[hex].PowerLevel = 1;
    player.SpaceStationBitboard.turnOn(hex);
}

void Build(Game& game, Player& player, bool dense, SubtractiveRandom& random) {
    int site = 0;
    // The faction is tested first, so other factions do not use up a number here, and one seed
    // gives them different boards from this one.
    if (player.Faction == Faction::Rurud && random.Next(5) == 0) {
        const Bitboard around = Bitboard::WithinDistance(player.StartingPointsBitboard(), 2);
        site = DrawHex(random, MapController::GetAllEmptySpaceBitboard(game) & around);
        PlaceSpaceStation(game, player, site);
    } else {
        site = DrawSite(game, player, dense, random);
        PlaceStructure(game, player, site, DrawStructure(random));
        if (player.Faction == Faction::Derarid && random.Next(4) == 0) game.Map.Hexes[site].SecondaryOwner = player.Id;
    }
    UlvarDummyMessageManager nobody;
    ActionController::CheckForAdjacentFederations(game.Map, player, site, nobody);
}

int CountUnfederated(const Player& player) {
    return Bitboard::bitcount(player.StartingPointsBitboard() & ~player.FederationsBitboard);
}

}  // namespace

void JoinFederation(Game& game, Player& player, const Bitboard& hexes) {
    player.FederationsBitboard |= hexes;
    player.FederationTileIds.push_back(0);
    for (int hex : Hexes(hexes)) game.Map.Hexes[hex].InFederations.push_back(player.Id);
}

Game GameWithBuildings(const FederationPosition& position) {
    Game game = GameOnBoard(4, 10, true, position.seed);
    SubtractiveRandom& random = game.RandGenerator;
    Player& player = Seat(game, 0);
    player.Faction = position.Faction;
    player.IsAI = true;
    player.BrainstoneLocation = Player::NoBrainstone;
    player.SatelliteResource = Resource::PowerToken;
    player.Resources[Resource::Power1] = 4;

    PlaceStructure(game, player, DrawHex(random, game.Map.UnoccupiedPlanetBitboard), Structure::PlanetaryInstitute);
    // Counts only federations, not buildings: each round either builds once or, as soon as a
    // federation is possible, takes the first one found. Nothing is paid for it, so the power
    // tokens from above remain.
    for (int formed = 0; formed < position.federations;) {
        const std::vector<BitboardAndCost> federations = MapController::GetAllFederations(
            game, player, {.onlyOnePerGroup = true, .ignoreCost = true, .onlyCheapest = true, .cutEarly = true});
        if (federations.empty()) {
            Build(game, player, position.dense, random);
            continue;
        }
        JoinFederation(game, player, federations.front().bitboard);
        ++formed;
    }
    // The limit of 40 ends the loop even if new buildings do not raise the count, so a position
    // can have fewer of them than asked for.
    for (int attempt = 0; attempt < 40 && CountUnfederated(player) < position.unfederated; ++attempt)
        Build(game, player, position.dense, random);
    return game;
}

}  // namespace ulvar
