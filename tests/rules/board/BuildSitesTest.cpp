/*
 * Checks which hexes are offered for mines, Vessa projects and trading stations, and at what
 * price. The fixture puts one mine on a known board, and each test changes resources, faction or
 * neighbours before asking again. Lists are turned into text, so an expectation covers the hexes,
 * their order and every part of the price. Range is counted from the player's buildings, starting
 * at one step and growing with the bonus and with QIC spent.
 */
#include "rules/board/MapController.h"
#include "tests/support/BoardGame.h"

#include <gmock/gmock.h>
#include <sstream>

namespace ulvar {
namespace {

using namespace MapController;

/// "138: 10 Ore 2 Credits, 171: ..."
std::string AsText(const std::vector<PlanetAndResources>& sites) {
    std::ostringstream text;
    for (const PlanetAndResources& site : sites) {
        text << (text.tellp() > 0 ? ", " : "") << site.location << ":";
        for (const ResourceAndAmount& price : site.resourcesAndAmounts)
            text << " " << price.Amount << " " << NameOf(price.Resource);
    }
    return text.str();
}

/// A Terra player with a mine on 137. Next to it lies a Desert planet (138); two steps away lie Oxide (101), Titanium
/// (118), Ice (173), Vessa (171) and Transdim (121).
class BuildSites : public testing::Test {
protected:
    // The game has to be declared before the two references into it, since members are initialised
    // in that order.
    Game game = GameOnBoard(2, 7);
    Player& player = Seat(game, 0);
    Player& opponent = Seat(game, 1);

    BuildSites() {
        player.HomePlanet = PlanetType::Terra;
        PlaceStructure(game, player, 137, Structure::Mine);
    }

    // maxSteps limits the terraforming steps that are paid for, and freeSteps come on top of them.
    std::string Mines(int maxSteps, int freeSteps, int bonusRange, bool includeUnaffordable = false) {
        return AsText(
            GetListOfPotentialMines(game.Map, game, player, maxSteps, freeSteps, bonusRange, includeUnaffordable));
    }
};

TEST_F(BuildSites, MinesCostTheirTerraformingSteps) {
    // A mine costs 1 Ore and each step adds 3, so Desert at three steps costs 1 + 3 * 3 = 10 and
    // Oxide at one step costs 4.
    EXPECT_EQ(Mines(3, 0, 0), "138: 10 Ore 2 Credits");
    EXPECT_EQ(Mines(3, 0, 1),
              "101: 4 Ore 2 Credits, 138: 10 Ore 2 Credits, 118: 7 Ore 2 Credits, 173: 4 Ore 2 Credits");
    EXPECT_EQ(Mines(1, 0, 1), "101: 4 Ore 2 Credits, 173: 4 Ore 2 Credits");
    // Titanium needs two steps: one is free and one is paid, which gives 1 + 3 = 4 Ore. Desert
    // would need two paid steps and drops out.
    EXPECT_EQ(Mines(1, 1, 1), "101: 1 Ore 2 Credits, 118: 4 Ore 2 Credits, 173: 1 Ore 2 Credits");
    player.HomePlanet = PlanetType::None;
    EXPECT_EQ(Mines(3, 0, 0, true), "");
}

TEST_F(BuildSites, QICBuysTwoHexesOfRange) {
    player.Resources[Resource::QIC] = 1;
    // Hex 86 is three steps away: one of basic range and two from the QIC. Vessa on 171 is nearer
    // but missing, because it would take one QIC for range and another for the planet itself.
    EXPECT_EQ(Mines(0, 0, 0), "86: 1 Ore 2 Credits 1 QIC");
    EXPECT_EQ(Mines(0, 0, 1), "171: 1 Ore 2 Credits 1 QIC, 86: 1 Ore 2 Credits 1 QIC");
    // Hex 86 is within reach here too, but it needs no terraforming, and a request with a free
    // step lists only planets that can use it.
    EXPECT_EQ(Mines(1, 1, 0),
              "101: 1 Ore 2 Credits 1 QIC, 118: 4 Ore 2 Credits 1 QIC, "
              "191: 4 Ore 2 Credits 1 QIC, 173: 1 Ore 2 Credits 1 QIC");

    // The whole board lies within ten QIC: 40 planets but the player's own and seven Transdim ones.
    EXPECT_EQ(GetListOfPotentialMines(game.Map, game, player, 0, 0, 0, true).size(), 32u);
}

TEST_F(BuildSites, FreeConversionsHelpToPay) {
    const auto sites = [&] { return GetListOfPotentialMinesWithConversions(game.Map, game, player, 0, 3); };
    player.Resources[Resource::Ore] = 1;
    // Hex 86 costs 1 Ore 2 Credits, so one credit is missing until the Knowledge can be converted.
    player.Resources[Resource::Credits] = 1;
    EXPECT_THAT(sites(), testing::IsEmpty());
    player.Resources[Resource::Knowledge] = 1;
    EXPECT_THAT(sites(), testing::ElementsAre(86));
}

TEST_F(BuildSites, VessaPlanetsCanCostOre) {
    player.VessaPlanetResource = Resource::Ore;
    player.Resources[Resource::Ore] = 1;
    EXPECT_EQ(Mines(0, 0, 1), "");
    // One Ore pays for the mine and the other replaces the QIC that a Vessa planet costs
    // otherwise.
    player.Resources[Resource::Ore] = 2;
    EXPECT_EQ(Mines(0, 0, 1), "171: 2 Ore 2 Credits");
}

TEST_F(BuildSites, DeraridSettleBesideOthers) {
    player.Faction = Faction::Derarid;
    PlaceStructure(game, opponent, 138, Structure::Academy);
    game.Map.UnoccupiedPlanetBitboard.turnOff(121);
    opponent.VessaformerBitboard.turnOn(121);
    // Beside an opponent the Desert planet costs no terraforming, so 1 Ore instead of 10. A planet
    // with just an opponent's Vessaformer is not offered.
    EXPECT_EQ(Mines(0, 0, 1), "138: 1 Ore 2 Credits");
    EXPECT_EQ(Mines(0, 1, 0), "");
}

TEST_F(BuildSites, FinishedVessaProjectsAreFree) {
    RemovePlanet(game.Map, 121);
    PlacePlanet(game.Map, 121, PlanetType::Vessa);
    game.Map.UnoccupiedPlanetBitboard.turnOff(121);
    player.VessaformerBitboard.turnOn(121);
    // The finished project has no price at all, and it is offered although 121 is two steps away
    // and the range is one.
    EXPECT_EQ(Mines(3, 0, 0), "138: 10 Ore 2 Credits, 121:");
    EXPECT_EQ(Mines(3, 1, 0), "138: 7 Ore 2 Credits");
}

TEST_F(BuildSites, VessaProjectsNeedAVessaformer) {
    const auto projects = [&](int bonusRange, bool includeUnaffordable) {
        return AsText(GetListOfPotentialVessaProjects(game.Map, player, bonusRange, includeUnaffordable));
    };
    EXPECT_EQ(projects(0, false), "");
    EXPECT_EQ(projects(1, false), "121: 1 Vessaformer");
    player.Resources[Resource::QIC] = 1;
    EXPECT_EQ(projects(0, false), "117: 1 Vessaformer 1 QIC, 121: 1 Vessaformer 1 QIC");
    // The range is three here and each QIC adds two, so 296, nine steps away, takes three.
    EXPECT_EQ(projects(2, true),
              "117: 1 Vessaformer, 121: 1 Vessaformer, 206: 1 Vessaformer 1 QIC, "
              "195: 1 Vessaformer 2 QIC, 240: 1 Vessaformer 2 QIC, 246: 1 Vessaformer 2 QIC, "
              "296: 1 Vessaformer 3 QIC");
}

TEST_F(BuildSites, TradingStationsAreCheaperNearOpponents) {
    const auto stations = [&](bool includeUnaffordable) {
        return AsText(GetListOfPotentialTradingStations(game, player, includeUnaffordable));
    };
    for (int hex : {101, 191, 98}) PlaceStructure(game, player, hex, Structure::Mine);
    // Hex 85 is two steps from 101 but three from 137, so only the mine on 101 gets the lower
    // price.
    PlaceStructure(game, opponent, 85, Structure::Mine);
    // Neither a secondary mine (98) nor a mine on the Lost planet (136) can become a trading
    // station, even when unaffordable sites are listed.
    player.SecondaryMineBitboard.turnOn(98);
    PlacePlanet(game.Map, 136, PlanetType::Lost);
    PlaceStructure(game, player, 136, Structure::Mine);

    player.Resources[Resource::Credits] = 5;
    EXPECT_EQ(stations(false), "101: 2 Ore 3 Credits");
    EXPECT_EQ(stations(true), "101: 2 Ore 3 Credits, 137: 2 Ore 6 Credits, 191: 2 Ore 6 Credits");
    player.Resources[Resource::Credits] = 6;
    EXPECT_EQ(stations(false), stations(true));
}

}  // namespace
}  // namespace ulvar
