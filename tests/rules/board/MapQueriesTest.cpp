/*
 * Checks the geometry of the hex grid and what can be read from a map and its players. The first
 * tests work mostly on bare ids, coordinates, bitboards and sector locations. The later ones lay a
 * two-player board of seven sectors, put structures or planets on it and compare the counts and
 * bitboards that result. Within such a test the steps share one game, so later expectations depend
 * on what was placed before.
 */
#include "rules/board/MapController.h"
#include "tests/support/BoardGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using namespace MapController;
using testing::ElementsAre;
using testing::ThrowsMessage;

TEST(MapQueries, IdsAndCoordinatesMatch) {
    // An id is x + 18 * y, so 17 + 18 * 16 = 305 is the last hex of a grid 18 wide and 17 high.
    EXPECT_EQ(GetCoordinate(305), (Coordinate{17, 16}));
    EXPECT_EQ(GetHexId({17, 16}), 305);
    // Each axis needs its own range check. By the formula alone {18, 0} would give 18, which is
    // the id of {0, 1}.
    for (Coordinate outside : {Coordinate{18, 0}, {0, 17}, {-1, 5}, {5, -1}})
        EXPECT_EQ(GetHexId(outside), -1) << outside.ToString();
    EXPECT_EQ((Coordinate{3, 12}.ToString()), "X: 3  Y: 12");
}

TEST(MapQueries, MeasuresDistances) {
    EXPECT_EQ(DistanceBetween(133, 133 - 17 - 18), 2);
    // Offsets of the same sign add up, here 5 + 4 = 9. Offsets of opposite sign share steps: the
    // pair above is 1 and -2 apart and only 2 away. Coordinates may lie off the grid.
    EXPECT_EQ(DistanceBetween(Coordinate{-3, 0}, Coordinate{2, 4}), 9);
    EXPECT_EQ(DistanceBetween(133, Bitboard{133, 305}), 0);
    EXPECT_EQ(DistanceBetween(133, Bitboard{134, 305}), 1);
    EXPECT_EQ(DistanceBetween(0, Bitboard{16}), 16);
    // Hex 305 is 17 + 16 = 33 steps away, yet the answer is 17, the same as for an empty bitboard.
    // So 17 can also mean that nothing was found.
    EXPECT_EQ(DistanceBetween(0, Bitboard{305}), 17);
    EXPECT_EQ(DistanceBetween(0, Bitboard{}), 17);
    // The closest pair counts, here 20 and 23. If the first bitboard is empty the answer is 99,
    // not the 17 of the version for a single hex.
    EXPECT_EQ(DistanceBetween(Bitboard{0, 20}, Bitboard{23, 305}), 3);
    EXPECT_EQ(DistanceBetween(Bitboard{}, Bitboard{23}), 99);
    for (int step : Bitboard::OFFSET) EXPECT_NEAR(StraightLineDistance(133, 133 + step), 1, 1e-5) << step;
    // Hex 133 has the coordinate {7, 7}, so the offsets are 1.5 and 2 and the result is 6.25.
    EXPECT_EQ(SquaredDistanceFrom(133, 5.5f, 9), 1.5f * 1.5f + 4);
    EXPECT_TRUE(Neighbors(Bitboard{0, 20}, Bitboard{21}));
    // A shared hex counts as neighbouring too.
    EXPECT_TRUE(Neighbors(Bitboard{0, 20}, Bitboard{20}));
    EXPECT_FALSE(Neighbors(Bitboard{0, 20}, Bitboard{22}));
}

TEST(MapQueries, TerraformingStepsGoRoundTheRing) {
    EXPECT_EQ(ColorDistance(PlanetType::Terra, PlanetType::Ice), 1);
    EXPECT_EQ(ColorDistance(PlanetType::Terra, PlanetType::Desert), 3);
    // The ring has seven colours and the shorter way round counts, so 3 is the greatest distance.
    // A type outside the ring gives -1.
    EXPECT_EQ(ColorDistance(PlanetType::Titanium, PlanetType::Oxide), 3);
    EXPECT_EQ(ColorDistance(PlanetType::Terra, PlanetType::Vessa), -1);
}

TEST(MapQueries, KnowsSectorsWithoutABoard) {
    for (int location = 0; location < 10; ++location) {
        const int center = GetHexId(GetSectorCenter(location));
        EXPECT_EQ(GetSectorLocation(center), location);
        EXPECT_EQ(GetHexInSector(center), 9);
        // The numbers fit a count along rows of 3, 4, 5, 4 and 3 hexes, beginning at the greatest
        // y. The center is then 3 + 4 + 2 = 9, and the row two below it in y starts at 3 + 4 + 5 +
        // 4 = 16.
        EXPECT_EQ(GetHexInSector(center - 36), 16);
        EXPECT_EQ(GetHexInSector(center + 34), 0);
    }
    EXPECT_EQ(GetSectorLocation(0), -1);
    EXPECT_EQ(GetHexInSector(0), -1);
    // There is one entry for each of the six sides, with -1 where no location lies.
    EXPECT_THAT(GetNeighborSectorLocations(GetSectorCenter(2)), ElementsAre(4, 5, 6, 3, 1, 0));
    EXPECT_THAT(GetNeighborSectorLocations(GetSectorCenter(0)), ElementsAre(-1, 4, 2, 1, 9, -1));
    // The second neighbour is location 5, which stays empty on a board of eight sectors for three
    // players.
    EXPECT_THAT(GetNeighborSectorsInPlay(GameOnBoard(3, 8).Map, GetSectorCenter(2)),
                ElementsAre(true, false, true, true, true, true));
}

TEST(MapQueries, SortsDirectionsBySlope) {
    // Each list begins with the chosen direction, goes on with the two beside it, then the next
    // two, and ends with the opposite one, as in 2, 1, 3, 0, 4, 5. A step of {0, 0} still gets a
    // full list.
    struct Case {
        Coordinate step;
        std::array<int, 6> directions;
    };
    // A step on the border between two slopes belongs to the flatter one when it leads left, to the steeper one when
    // it leads right.
    const Case cases[] = {
        {{0, -1}, {1, 2, 0, 3, 5, 4}}, {{0, 0}, {4, 5, 3, 0, 2, 1}},   {{-1, 3}, {1, 0, 2, 5, 3, 4}},
        {{-1, 2}, {0, 1, 5, 2, 4, 3}}, {{-1, 1}, {0, 5, 1, 4, 2, 3}},  {{-2, 1}, {5, 0, 4, 1, 3, 2}},
        {{-1, 0}, {5, 4, 0, 3, 1, 2}}, {{-1, -1}, {4, 5, 3, 0, 2, 1}}, {{1, 2}, {1, 2, 0, 3, 5, 4}},
        {{1, 1}, {2, 1, 3, 0, 4, 5}},  {{1, 0}, {2, 3, 1, 4, 0, 5}},   {{2, -1}, {3, 2, 4, 1, 5, 0}},
        {{1, -1}, {3, 4, 2, 5, 1, 0}}, {{1, -2}, {4, 3, 5, 2, 0, 1}},
    };
    for (const Case& c : cases)
        EXPECT_EQ(SortedDirectionList({9, 9}, Coordinate{9, 9} + c.step), c.directions) << c.step.ToString();

    // Directions and places in a neighbour list number the same six sides differently: direction 0
    // is place 4 and direction 4 is place 0.
    EXPECT_THAT(ChangeDirectionListToNeighborList({0, 1, 2, 3, 4, 5}), ElementsAre(4, 5, 3, 1, 0, 2));
    EXPECT_THAT([] { ChangeDirectionListToNeighborList({6}); }, ThrowsMessage<RulesError>("Unknown"));
    // 135 and 131 are both 2 steps away, and the lower id wins. A target at distance 0 does not
    // count, so the next call returns 0 and not 5.
    EXPECT_EQ(FurthestTarget(133, Bitboard{132, 135, 131}), 131);
    EXPECT_EQ(FurthestTarget(5, Bitboard{5}), 0);
}

TEST(MapQueries, CountsWhatAPlayerHas) {
    Game game = GameOnBoard(2, 7);
    Player& derarid = Seat(game, 0);
    Player& other = Seat(game, 1);
    derarid.Faction = Faction::Derarid;
    derarid.HomePlanet = PlanetType::Oxide;
    PlaceStructure(game, derarid, 101, Structure::TradingStation);
    PlaceStructure(game, derarid, 98, Structure::Mine);
    PlaceStructure(game, other, 85, Structure::Mine);
    // PlaceStructure has already given 85 to the other player, so the shared mine is entered by
    // hand: in its own bitboard and in those for mines and for all structures.
    derarid.SecondaryMineBitboard.turnOn(85);
    derarid.StructureBitboards[Structure::Mine].turnOn(85);
    derarid.StructureBitboards[Structure::ALL].turnOn(85);
    derarid.FederationsBitboard = Bitboard{98, 99, 100, 101};
    derarid.SpaceStationBitboard = Bitboard{83};

    EXPECT_EQ(NumberOfStructures(derarid), 3);
    EXPECT_EQ(NumberOfStructuresInFederations(derarid), 2);
    EXPECT_EQ(NumberOfOccupiedSectors(game.Map, derarid), 2);
    // Passing true leaves one of the three planets out: the Swamp count falls from 1 to 0 and the
    // number of types from 2 to 1.
    EXPECT_EQ(NumberOfPlanetsOfType(game.Map, derarid, PlanetType::Oxide, true), 2);
    EXPECT_EQ(NumberOfPlanetsOfType(game.Map, derarid, PlanetType::Swamp, false), 1);
    EXPECT_EQ(NumberOfPlanetsOfType(game.Map, derarid, PlanetType::Swamp, true), 0);
    EXPECT_EQ(NumberOfDifferentPlanetTypes(game.Map, derarid, false), 2);
    EXPECT_EQ(NumberOfDifferentPlanetTypes(game.Map, derarid, true), 1);

    // 99 and 100 are federation hexes without a structure. The space station on 83 is included
    // although it lies outside the federation.
    EXPECT_EQ(GetSatelliteBitboard(derarid, game.Map), (Bitboard{83, 99, 100}));
    for (int taken : {83, 99, 101, 0}) EXPECT_FALSE(IsEmptySpace(game, taken)) << taken;
    EXPECT_TRUE(IsEmptySpace(game, 102));
    // Seven sectors of 19 hexes make 133. The 40 planets and the hexes 83, 99 and 100 are not
    // empty.
    EXPECT_EQ(GetAllEmptySpace(game).size(), 133u - 40 - 3);

    // Both have a mine on 85. Distance 1 leaves out the hex itself.
    EXPECT_FALSE(HasOpponentWithinDistance(game, derarid, 85, 1));
    EXPECT_TRUE(HasOpponentWithinDistance(game, derarid, 85, 2));
    // 101 is 2 steps from the opponent's mine on 85, while 98 is 5 steps away.
    EXPECT_TRUE(HasOpponentWithinDistance(game, derarid, 101, 2));
    EXPECT_FALSE(HasOpponentWithinDistance(game, derarid, 98, 2));
    EXPECT_EQ(BitboardOfOpponentsWithinDistance(game, derarid, 2), Bitboard::WithinDistance(85, 2));
}

TEST(MapQueries, PlacesAndRemovesPlanets) {
    Game game = GameOnBoard(2, 7);
    const UlvarMap before = game.Map;
    PlacePlanet(game.Map, 102, PlanetType::Lost);
    EXPECT_TRUE(game.Map.PlanetTypeBitboards[PlanetType::Lost].bitOn(102));
    EXPECT_TRUE(game.Map.UnoccupiedPlanetBitboard.bitOn(102));
    EXPECT_THAT([&] { PlacePlanet(game.Map, 102, PlanetType::Ice); }, ThrowsMessage<RulesError>("Already planet here"));
    // Removing must undo all that placing did, since the whole map is compared with the earlier
    // copy.
    RemovePlanet(game.Map, 102);
    EXPECT_EQ(game.Map, before);
    EXPECT_THAT([&] { RemovePlanet(game.Map, 102); }, ThrowsMessage<RulesError>("No planet here"));
}

TEST(MapQueries, SettledPlanetsLookLikeTheOwnersHome) {
    Game game = GameOnBoard(2, 7);
    Player& player = Seat(game, 0);
    player.HomePlanet = PlanetType::Oxide;
    for (int hex : {85, 105, 117}) PlaceStructure(game, player, hex, Structure::Mine);
    EXPECT_EQ(GetDisplayedPlanet(game, 85), PlanetType::Oxide);
    EXPECT_EQ(GetDisplayedPlanet(game, 105), PlanetType::Oxide);
    // A Transdim planet keeps its look even with a mine on it.
    EXPECT_EQ(GetDisplayedPlanet(game, 117), PlanetType::Transdim);
    EXPECT_EQ(GetDisplayedPlanet(game, 86), PlanetType::Terra);
    EXPECT_EQ(GetDisplayedPlanet(game, 87), PlanetType::None);
}

TEST(MapQueries, PowerLevelFollowsTheStructure) {
    Game game = GameOnBoard(2, 7);
    Player& player = Seat(game, 0);
    player.HomePlanet = PlanetType::Terra;
    player.PlanetTypeBonus = true;
    Hex& hex = game.Map.Hexes[137];

    // The hex must stand in the bitboard of its present level and in no other, so UpdatePowerLevel
    // has to take it out of the former one. Level 0 has a bitboard as well.
    const auto expectLevel = [&](int level) {
        UpdatePowerLevel(game, 137);
        EXPECT_EQ(hex.PowerLevel, level);
        for (int i = 0; i < 6; ++i)
            EXPECT_EQ(game.Map.PowerLevelBitboards[i], i == level ? Bitboard{137} : Bitboard{}) << i;
    };
    hex.PrimaryOwner = player.Id;
    hex.Structure = Structure::PlanetaryInstitute;
    // The institute counts 3 and the bonus adds 1.
    expectLevel(4);
    player.PlanetTypeBonus = false;
    expectLevel(3);
    hex.Structure = Structure::None;
    expectLevel(0);
    hex.HasSpaceStation = true;
    expectLevel(1);
}

}  // namespace
}  // namespace ulvar
