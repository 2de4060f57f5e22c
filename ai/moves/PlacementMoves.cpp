/*
 * Lists the hexes for placing, destroying or swapping something on the board. The functions
 * combine bitboards into a mask of permitted hexes, then walk over its hexes and add each with a
 * value made of distances, neighbours and the price of range. They write to the list inside the
 * Choice, which has to be empty at the start because the water world fallback tests that.
 */
#include "ai/moves/Choice.h"
#include "rules/board/MapController.h"

namespace ulvar {
namespace {

using MapController::DistanceBetween;

Bitboard WithinReach(const Player& player) {
    return Bitboard::WithinDistance(player.StartingPointsBitboard(),
                                    player.BasicRange + player.Resources[Resource::QIC] / 2);
}

/// The middle of the board.
int Anchor(const UlvarMap& map) { return Contains(map.SectorLocationsInPlay, 9) ? 153 : 172; }

/// Without a place for it the scenario of water worlds goes on without the thing to place.
void AddWaterWorldFallback(Choice& choice, double value) {
    // The answer -1 stands for no hex. In other challenges the list stays empty, and ListMoves
    // turns that into an error.
    if (choice.moves.empty() && choice.game.CurrentChallenge == ChallengeType::WaterWorld) choice.AddInteger(-1, value);
}

}  // namespace

// All hexes get the value 0, so the list states what is legal and prefers nothing.
void ListPlaceLostPlanetMoves(Choice& choice) {
    for (int hex : Hexes(MapController::GetAllEmptySpaceBitboard(choice.game) & WithinReach(choice.player)))
        choice.AddInteger(hex, 0);
    AddWaterWorldFallback(choice, 0);
}

void ListPlaceSpaceStationMoves(Choice& choice) {
    const UlvarMap& map = choice.game.Map;
    const Player& player = choice.player;
    const auto& planets = map.PlanetTypeBitboards;
    const int anchor = Anchor(map);
    const Bitboard starts = player.StartingPointsBitboard();
    // Planets within basic range of the starting points gain nothing from a station, so only those
    // farther away count.
    const Bitboard beyondReach = map.UnoccupiedPlanetBitboard & ~Bitboard::WithinDistance(starts, player.BasicRange);
    const Bitboard good = (planets[PlanetType::Oxide] | planets[PlanetType::Vessa]) & beyondReach;
    const Bitboard fair = (planets[PlanetType::Terra] | planets[PlanetType::Volcanic]) & beyondReach;
    // Early stations are worth more. In round 2 a fair planet weighs 4 * 0.8 = 3.2 and a good one
    // 9.6.
    const float fairWeight = static_cast<float>(6 - choice.round) * 0.8f;
    const float goodWeight = 3 * fairWeight;
    const float qic = choice.worth.Cost(Resource::QIC);
    const auto count = [](const Bitboard& wanted, int hex, int distance) {
        return static_cast<float>(Bitboard::bitcount(wanted & Bitboard::WithinDistance(hex, distance)));
    };

    const Bitboard sites =
        ~planets[PlanetType::ALL] & ~player.SpaceStationBitboard & map.InPlayBitboard & WithinReach(player);
    for (int hex : Hexes(sites)) {
        const int extraRange = std::max(0, DistanceBetween(hex, starts) - player.BasicRange);
        // Planets within 1 are also within 3 and so count twice. In round 2 a good planet next to
        // the site brings 19.2, and one at distance 3 brings 9.6.
        choice.AddInteger(hex, qic * static_cast<float>(extraRange / 2) -
                                   0.2f * static_cast<float>(DistanceBetween(hex, anchor)) +
                                   goodWeight * count(good, hex, 1) + goodWeight * count(good, hex, 3) +
                                   fairWeight * count(fair, hex, 1) + fairWeight * count(fair, hex, 3));
    }
    AddWaterWorldFallback(choice, -99);
}

// Only free planets of the player's home type are offered. A hex 4 from the anchor, crowded and
// with company, gets -12 - 20 + 30 = -2 for a faction that seeks opponents, and -22 for the
// others.
void ListPlaceStructureFreelyMoves(Choice& choice) {
    const UlvarMap& map = choice.game.Map;
    const Player& player = choice.player;
    const int anchor = Anchor(map);
    const Bitboard opponents = OpponentStructures(choice, Structure::ALL);
    const int companyValue = SeeksOpponents(choice) ? 30 : 10;
    for (int hex : Hexes(map.UnoccupiedPlanetBitboard & map.PlanetTypeBitboards[player.HomePlanet])) {
        const bool crowded =
            Bitboard::hasOverlap(Bitboard::WithinDistance(hex, 3), player.StructureBitboards[Structure::ALL]);
        const bool hasCompany = Bitboard::hasOverlap(Bitboard::WithinDistance(hex, 2), opponents);
        choice.AddInteger(hex,
                          -3 * DistanceBetween(hex, anchor) - (crowded ? 20 : 0) + (hasCompany ? companyValue : 0));
    }
}

void ListDestroyPlanetMoves(Choice& choice) {
    const UlvarMap& map = choice.game.Map;
    const Player& player = choice.player;
    const float qic = choice.worth.Cost(Resource::QIC);
    // The player's own structures and Vessaformers are no targets, so a structure found on a
    // target belongs to somebody else.
    const Bitboard targets = map.PlanetTypeBitboards[PlanetType::ALL] & ~player.StructureBitboards[Structure::ALL] &
                             ~player.VessaformerBitboard;
    Bitboard ring = Bitboard::WithinDistance(player.StartingPointsBitboard(), player.BasicRange);
    Bitboard reached = ring;
    // Each round of the loop spends one more QIC, which reaches 2 hexes farther. With a basic
    // range of 1 and 2 QIC the rings are 0 to 1, 2 to 3 and 4 to 5. Without any QIC the loop still
    // runs once.
    for (int spent = 0; spent <= player.Resources[Resource::QIC]; ++spent) {
        for (int hex : Hexes(ring & targets)) {
            const Structure structure = map.Hexes[hex].Structure;
            const float loss = structure == Structure::None ? 0 : choice.worth.Gain(CounterOf(structure));
            choice.AddInteger(hex, qic * static_cast<float>(spent) + loss);
        }
        // Taking out what was reached before lists each planet only once, at the fewest QIC that
        // reach it.
        ring = Bitboard::WithinDistance(reached, 2) & ~reached;
        reached |= ring;
    }
}

void ListSwapPlanetaryInstituteMoves(Choice& choice) {
    const Player& player = choice.player;
    // A mine in a federation stays a legal answer, but its value puts it behind all mines outside.
    for (int hex : MapController::GetLocationsOfStructuresOfType(choice.game.Map, player, Structure::Mine, true))
        choice.AddInteger(hex, player.FederationsBitboard.bitOn(hex) ? -9999 : 0);
}

}  // namespace ulvar
