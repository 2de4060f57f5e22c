/*
 * Checks how MapController lays a board from a game's challenge, rules and random generator, and
 * how it changes a board that is already laid. Recorded start states are built again and compared
 * by sector ids, rotations, planets and number of random draws. Each result then goes to
 * ExpectConsistent, which tests that the different views a map keeps of its hexes agree. The
 * smaller tests start from GameOnBoard and cover the choice of sectors, refused numbers, rotation
 * and touching planets.
 */
#include "rules/board/MapController.h"
#include "tests/support/BoardGame.h"
#include "tests/support/Places.h"

#include <gmock/gmock.h>
#include <fstream>
#include <nlohmann/json.hpp>

namespace ulvar {
namespace {

using testing::ElementsAreArray;
using testing::ThrowsMessage;
using LocationFlags = std::array<bool, 13>;

// Eight of the thirteen locations are set: 0 and 3 to 9. The three flags not listed in the braces
// are false.
constexpr LocationFlags RING{true, false, false, true, true, true, true, true, true, true};

/// Planets that the scenario itself rearranges once the board lies.
bool StartChangesPlanets(ChallengeType challenge) {
    return Contains(std::array{ChallengeType::FinalFrontier, ChallengeType::PlanetKiller,
                               ChallengeType::TheHitchhikersGuideToTerraforming, ChallengeType::Reravadude,
                               ChallengeType::TheDroidAwakens, ChallengeType::WaterWorld},
                    challenge);
}

// The map holds the same facts several times: in each hex, in bitboards and in the list
// HexesInPlay. A change that updates one of them without the others fails here.
void ExpectConsistent(const UlvarMap& map) {
    EXPECT_TRUE(MapController::ValidSetup(map));
    // Nobody has settled on a new board, so the unoccupied planets are all the planets.
    EXPECT_EQ(map.UnoccupiedPlanetBitboard, map.PlanetTypeBitboards[PlanetType::ALL]);
    EXPECT_EQ(Bitboard(map.HexesInPlay), map.InPlayBitboard);
    for (int id = 0; id < UlvarMap::NUM_HEXES; ++id) {
        const Hex& hex = map.Hexes[id];
        const bool inPlay = map.InPlayBitboard.bitOn(id);
        EXPECT_EQ(hex.InPlay, inPlay);
        EXPECT_EQ(hex.Id, inPlay ? id : -1);
        EXPECT_EQ(map.SectorIdByLocation[id], inPlay ? MapController::GetSectorLocation(id) : -1);
        std::vector<int> neighbors;
        // The expected neighbours come from distances alone and follow the order of HexesInPlay,
        // so the order of hex.Neighbors counts too. For a hex out of play the list must be empty.
        std::ranges::copy_if(map.HexesInPlay, std::back_inserter(neighbors),
                             [&](int other) { return inPlay && MapController::DistanceBetween(id, other) == 1; });
        EXPECT_TRUE(std::ranges::equal(hex.Neighbors, neighbors)) << id;
        for (int type = 0; type < 10; ++type) EXPECT_EQ(map.PlanetTypeBitboards[type].bitOn(id), +hex.Planet == type);
    }
}

TEST(MapCreation, LaysTheKnownBoards) {
    const auto known = nlohmann::json::parse(std::ifstream(TestData("start-states.json")));
    for (const auto& expected : known.at("games")) {
        const std::string name = expected.at("name");
        SCOPED_TRACE(name);
        Game game;
        game.PlayerGuidsSorted.resize(expected.at("seats"));
        // A name that matches no challenge falls back to NONE, so the records may also hold boards
        // without a scenario.
        game.CurrentChallenge = FromName<ChallengeType>(name).value_or(ChallengeType::NONE);
        game.OptionalRules[OptionalRuleOptions::FirstGameSetup] = name.starts_with("first game");
        game.RandGenerator = SubtractiveRandom(expected.at("seed"));
        std::optional<LocationFlags> locations;
        if (game.CurrentChallenge == ChallengeType::RingWorld) locations = RING;
        if (game.CurrentChallenge == ChallengeType::WaterWorld) locations = {true, true, true, true};

        const UlvarMap map = MapController::CreateMap(game, expected.at("numSectors"), locations);

        EXPECT_EQ(nlohmann::json(map.SectorsIDs.values), expected.at("sectorIds"));
        EXPECT_EQ(nlohmann::json(map.SectorRotations.values), expected.at("rotations"));
        EXPECT_EQ(map.HexesInPlay.size(), expected.at("hexesInPlay"));
        if (!StartChangesPlanets(game.CurrentChallenge)) {
            EXPECT_EQ(expected.at("planets"), PlanetLetters(map));
        }
        ExpectConsistent(map);

        // A second generator with the same seed is moved on by the recorded number of draws. If
        // CreateMap drew once more or once less, whatever the game draws later would change for
        // the same seed.
        SubtractiveRandom drawn(expected.at("seed"));
        for (int i = 0; i < expected.at("drawsMap"); ++i) drawn.Next();
        EXPECT_EQ(game.RandGenerator.Next(), drawn.Next());
    }
}

TEST(MapCreation, ChoosesSectorsForThreePlayers) {
    const auto ids = [](int numSectors) { return GameOnBoard(3, numSectors).Map.SectorsIDs.values; };
    // The -1 entries are empty locations: 5 and 8 with eight sectors, only 8 with nine.
    EXPECT_THAT(ids(8), ElementsAreArray({0, 1, 2, 3, 4, -1, 5, 6, -1, 7}));
    EXPECT_THAT(ids(9), ElementsAreArray({0, 1, 2, 3, 8, 9, 10, 11, -1, 12}));
}

TEST(MapCreation, RefusesWrongNumbers) {
    EXPECT_THAT([] { GameOnBoard(1, 7); }, ThrowsMessage<RulesError>("Number of players is 1"));
    EXPECT_THAT([] { GameOnBoard(3, 7); }, ThrowsMessage<RulesError>("Shouldn't use 7 for 3 players"));
    Game game = GameOnBoard(3, 8);
    // RING sets eight locations, one fewer than the nine sectors asked for.
    EXPECT_THAT([&] { MapController::CreateMap(game, 9, RING); }, ThrowsMessage<RulesError>("mismatch in sector IDs"));
}

TEST(MapCreation, SixRotationsBringASectorBack) {
    Game game = GameOnBoard(2, 7);
    const UlvarMap before = game.Map;
    // A rotation counts from the unturned sector, not from its last position: adding up would
    // bring the board back at 3 already, since 1 + 2 + 3 = 6. The steady count of 40 shows that
    // the old planets go before the new ones are laid.
    for (int rotation : {1, 2, 3, 4, 5, 0}) {
        MapController::PlaceSector(game.Map, game, 1, 1, rotation);
        EXPECT_EQ(game.Map == before, rotation == 0) << rotation;
        EXPECT_EQ(Bitboard::bitcount(game.Map.PlanetTypeBitboards[PlanetType::ALL]), 40);
    }
}

TEST(MapCreation, FindsTouchingPlanetsOfOneKind) {
    Game game = GameOnBoard(2, 7);
    MapController::PlacePlanet(game.Map, 136, PlanetType::Terra);
    MapController::PlacePlanet(game.Map, 122, PlanetType::Transdim);
    EXPECT_FALSE(MapController::ValidSetup(game.Map));
    // Seven lists are expected, the first with the pair 136 and 137, the other six empty. The
    // Transdim planet on 122 adds nothing to them.
    EXPECT_THAT(MapController::GetListOfAdjacentHomePlanets(game.Map),
                ElementsAreArray(std::array<std::vector<int>, 7>{{{136, 137}}}));
}

}  // namespace
}  // namespace ulvar
