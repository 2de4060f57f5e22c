/*
 * Asks whether a player may place a mine, upgrade a building, start a Vessa project or form a
 * federation, on boards with known buildings and small stocks set by hand. The fixtures put
 * structures on numbered hexes, fill in a precondition object and pass it to
 * PreconditionController, mostly as a mere check, so that a refusal comes back as false.
 * Expectations build on one another: a test changes the player, the map or the version in place,
 * so its lines can't be reordered freely. One test uses no fixture and instead compares the
 * yes-or-no answer on random boards with the priced list of sites from MapController.
 */
#include "rules/actions/PreconditionController.h"
#include "rules/board/MapController.h"
#include "tests/support/FactionGame.h"

#include <gtest/gtest.h>

#include <random>

namespace ulvar {
namespace {

using enum Resource;

/// A Terra player with a mine on 137. Next to it lies a Desert planet (138); two steps away lie Oxide (101), Titanium
/// (118), Ice (173), Vessa (171) and Transdim (121).
class BoardPreconditions : public testing::Test {
protected:
    // Stays the first member, because the references below bind to what it owns and members are
    // initialised in the order of their declaration.
    FactionGame test{Faction::Revorov};
    Game& game = test.game;
    Player& player = test.player;
    Player& opponent = Seat(game, 1);

    BoardPreconditions() { PlaceStructure(game, player, 137, Structure::Mine); }

    // Clears the whole stock first, so nothing carries over from the case before. That includes
    // the building counts kept among the resources, such as TradingStations, but not the buildings
    // on the map.
    void Hold(const ResourceList& resources) {
        player.Resources = {};
        for (const auto& [resource, amount] : resources) player.Resources[resource] = amount;
    }
    // T has to be named by the caller, since it can't be deduced from a lambda. The lambda then
    // sets the fields that matter on a default-constructed precondition, and the rest keep their
    // defaults.
    template <class T>
    bool Holds(const std::function<void(T&)>& describe) const {
        T precondition;
        describe(precondition);
        return PreconditionController::EvaluatePrecondition(precondition, game, player, true);
    }
    bool CanPlaceMine(int location, int freeSteps = 0, int rangeBonus = 0) const {
        return Holds<CanPlaceSpecificMinePrecondition>([&](auto& mine) {
            mine.Location = location;
            mine.FreeSteps = freeSteps;
            mine.RangeBonus = rangeBonus;
        });
    }
    bool CanUpgrade(int location) const {
        return Holds<CanUpgradeSpecificBuildingPrecondition>([&](auto& upgrade) { upgrade.Location = location; });
    }
    bool CanStartVessaProject(int rangeBonus = 0) const {
        return Holds<CanStartVessaProjectPrecondition>([&](auto& project) { project.RangeBonus = rangeBonus; });
    }
};

TEST_F(BoardPreconditions, TestOnePlanetForAMine) {
    // Hex 138 needs ten ore without free steps but one ore with three, so the three terraforming
    // steps stand for nine ore. Hex 86 costs no terraforming but is out of range until a range
    // bonus or a QIC helps. Hex 171 takes two QIC: one for the range, as with 86, and one for the
    // Vessa planet itself. Both 86 and 171 are refused when a free step is offered, because there
    // is nothing to spend it on. Neither the Transdim planet 121 nor the player's own mine on 137
    // is a site.
    const struct {
        int location, freeSteps, rangeBonus;
        ResourceList held;
        bool canPlace;
    } cases[] = {
        {138, 0, 0, {{Ore, 10}, {Credits, 2}}, true},
        {138, 0, 0, {{Ore, 9}, {Credits, 2}}, false},
        {138, 0, 0, {{Ore, 10}}, true},  // Ore makes up for credits
        {138, 3, 0, {{Ore, 1}, {Credits, 2}}, true},
        {86, 0, 0, {{Ore, 1}, {Credits, 2}}, false},
        {86, 0, 2, {{Ore, 1}, {Credits, 2}}, true},
        {86, 0, 0, {{Ore, 1}, {Credits, 2}, {QIC, 1}}, true},
        {86, 1, 0, {{Ore, 1}, {Credits, 2}, {QIC, 1}}, false},
        {171, 0, 0, {{Ore, 1}, {Credits, 2}, {QIC, 1}}, false},
        {171, 0, 0, {{Ore, 1}, {Credits, 2}, {QIC, 2}}, true},
        {171, 1, 0, {{Ore, 1}, {Credits, 2}, {QIC, 2}}, false},
        {121, 0, 2, {{Ore, 1}, {Credits, 2}}, false},
        {137, 0, 0, {{Ore, 1}, {Credits, 2}}, false},
    };
    for (const auto& c : cases) {
        Hold(c.held);
        EXPECT_EQ(CanPlaceMine(c.location, c.freeSteps, c.rangeBonus), c.canPlace)
            << c.location << " with " << c.freeSteps << " free steps and range " << c.rangeBonus;
    }

    Hold({{Ore, 1}, {Credits, 2}});
    PlaceStructure(game, opponent, 138, Structure::Mine);
    EXPECT_FALSE(CanPlaceMine(138));
    // Only the faction changes, and the hex with the opponent's mine becomes a site. One ore and
    // two credits are enough for it, so no terraforming is charged.
    player.Faction = Faction::Derarid;
    EXPECT_TRUE(CanPlaceMine(138));
    // Being the secondary owner counts as having built here, so the same hex can't be taken twice.
    game.Map.Hexes[138].SecondaryOwner = player.Id;
    EXPECT_FALSE(CanPlaceMine(138));

    // A finished Vessa project lies in reach wherever it is.
    game.Map.Hexes[171].PrimaryOwner = player.Id;
    // The stock is still one ore and two credits without any QIC, while the table above asked for
    // two QIC on this hex. Owner and Vessaformer together lift both the range and the planet's own
    // price, yet a free step is still refused.
    game.Map.Hexes[171].HasVessaformer = true;
    EXPECT_TRUE(CanPlaceMine(171));
    EXPECT_FALSE(CanPlaceMine(171, 1));
}

// A ZizOvid player can turn a Vessaformer into a QIC, and a QIC would bring 86 into range. The two
// checks count this from different versions on: at 15 neither does, at 16 only the check for any
// mine, at 20 both. A change to one of them must leave this difference in place for stored
// versions.
TEST_F(BoardPreconditions, OlderGamesDontMakeRangeOfVessaformers) {
    Hold({{Ore, 1}, {Credits, 2}, {Vessaformer, 1}});
    player.Faction = Faction::ZizOvid;
    const auto canPlaceAny = [&] { return Holds<CanPlaceAnyMinePrecondition>([](auto&) {}); };
    for (const auto& [version, specific, any] : {std::tuple{15, false, false}, {16, false, true}, {20, true, true}}) {
        game.NetworkGameInfos->Version = version;
        EXPECT_EQ(CanPlaceMine(86), specific) << version;
        EXPECT_EQ(canPlaceAny(), any) << version;
    }
    // A game without network infos is answered like version 15, not like the newest one.
    game.NetworkGameInfos.reset();
    EXPECT_FALSE(canPlaceAny());
}

/// Whether any mine can be placed must agree with the list of sites, which is found in another way.
TEST(AnyMinePrecondition, AgreesWithTheListOfSites) {
    // The generator gives the same sequence with every standard library, which the standard
    // distributions don't promise. Drawing by remainder therefore keeps the run number in a
    // failure message repeatable. An added or removed draw changes all the draws after it.
    std::mt19937 random(1);
    // The upper bound is included: upTo(3) takes the remainder of a division by 4 and gives 0 to
    // 3.
    const auto upTo = [&](int most) { return static_cast<int>(random() % static_cast<unsigned>(most + 1)); };
    // The faction is the run modulo their number, so each one gets 40 boards.
    for (int run = 0; run < 40 * +Faction::COUNT; ++run) {
        FactionGame test(static_cast<Faction>(run % +Faction::COUNT));
        Game& game = test.game;
        Player& player = test.player;
        player.IsAI = upTo(1) == 1;
        const std::vector<int> planets = Bitboard::bitlist(game.Map.PlanetTypeBitboards[PlanetType::ALL]);
        // The first three tries build for seat 0 and the other 22 for seat 1. A hex that is
        // already occupied is skipped without a new draw, so a seat may end up with fewer mines
        // than tries.
        for (int built = 0; built < 25; ++built) {
            const int hex = planets[static_cast<std::size_t>(upTo(static_cast<int>(planets.size()) - 1))];
            if (game.Map.UnoccupiedPlanetBitboard.bitOn(hex))
                PlaceStructure(game, Seat(game, built < 3 ? 0 : 1), hex, Structure::Mine);
        }
        for (const Resource resource : {Ore, Knowledge, QIC, Power2, Power3}) player.Resources[resource] = upTo(3);
        player.Resources[Credits] = upTo(5);

        CanPlaceAnyMinePrecondition anyMine;
        anyMine.FreeSteps = upTo(2);
        anyMine.RangeBonus = upTo(2);
        // Takes the same free steps and range bonus as the precondition; with different values the
        // two answers could not be compared.
        const auto sites = MapController::GetListOfPotentialMines(game.Map, game, player, 3, anyMine.FreeSteps,
                                                                  anyMine.RangeBonus, true);
        // One payable site is enough for a yes. An empty list gives false, which must match the
        // precondition when nothing is in range.
        const bool canPay = std::ranges::any_of(sites, [&](const MapController::PlanetAndResources& site) {
            HasMinResourcesPrecondition price;
            price.ResourcesAndAmounts = site.resourcesAndAmounts;
            return PreconditionController::EvaluateHasMinResourcesPrecondition(price, player);
        });
        EXPECT_EQ(PreconditionController::EvaluatePrecondition(anyMine, game, player, true), canPay)
            << NameOf(player.Faction) << " in run " << run;
    }
}

TEST_F(BoardPreconditions, TestOneBuildingForAnUpgrade) {
    // Two ore and three credits don't pay for a trading station while no opponent is near. The
    // opponent's mine on 101, two steps away, lowers the price enough. Hex 101 itself stays
    // refused because it belongs to the opponent.
    Hold({{Ore, 2}, {Credits, 3}});
    EXPECT_FALSE(CanUpgrade(137));
    PlaceStructure(game, opponent, 101, Structure::Mine);
    EXPECT_TRUE(CanUpgrade(137));
    EXPECT_FALSE(CanUpgrade(101));
    // Four trading stations are the limit, so the upgrade is refused although it could still be
    // paid.
    player.Resources[TradingStations] = 4;
    EXPECT_FALSE(CanUpgrade(137));

    Hold({{Ore, 4}, {Credits, 6}});
    game.Map.Hexes[137].Structure = Structure::TradingStation;
    EXPECT_TRUE(CanUpgrade(137));
    // A trading station can become a research lab or the planetary institute. Three labs close the
    // first way only, so the upgrade stays possible until PlanetaryInstitute is set to 1 as well.
    player.Resources[ResearchLabs] = 3;
    EXPECT_TRUE(CanUpgrade(137));
    player.ResearchLabCost = {{Ore, 11}};
    EXPECT_FALSE(CanUpgrade(137));
    player.ResearchLabCost = {};
    player.Resources[PlanetaryInstitute] = 1;
    EXPECT_FALSE(CanUpgrade(137));

    game.Map.Hexes[137].Structure = Structure::ResearchLab;
    EXPECT_FALSE(CanUpgrade(137));
    // Four ore were too few for an academy and six are enough. Academy1 and Academy2 are counted
    // separately, so having one leaves the other open; with both built, the lab has nowhere to go.
    player.Resources[Ore] = player.Resources[Credits] = 6;
    player.Resources[Academy1] = 1;
    EXPECT_TRUE(CanUpgrade(137));
    player.Resources[Academy2] = 1;
    EXPECT_FALSE(CanUpgrade(137));
    game.Map.Hexes[137].Structure = Structure::Academy;
    EXPECT_FALSE(CanUpgrade(137));
}

TEST_F(BoardPreconditions, TestVessaProjects) {
    const auto canStartAt = [&](int location) {
        return Holds<CanStartSpecificVessaProjectPrecondition>([&](auto& project) { project.Location = location; });
    };
    // The two tokens in Power1 just cover this cost, so the first refusals come from the range
    // alone: 121 is two steps away, and a bonus of one step is enough.
    player.StartVessaProjectAction->Cost = 2;
    Hold({{Vessaformer, 1}, {Power1, 2}});
    EXPECT_FALSE(CanStartVessaProject());
    EXPECT_FALSE(canStartAt(121));
    EXPECT_TRUE(CanStartVessaProject(1));

    // Newer games count the QIC that power can buy.
    player.Resources[Power3] = 4;
    EXPECT_TRUE(CanStartVessaProject());
    game.NetworkGameInfos->Version = 10;
    EXPECT_FALSE(CanStartVessaProject());
    // The version stays at 10 from here on, so it is the QIC in hand, and not the four power, that
    // supplies the missing step.
    player.Resources[QIC] = 1;
    EXPECT_TRUE(CanStartVessaProject());
    EXPECT_TRUE(canStartAt(121));
    // Hex 138 is nearer than 121 but is a Desert planet, and a project needs a Transdim one.
    EXPECT_FALSE(canStartAt(138));
    player.Resources[Vessaformer] = 0;
    EXPECT_FALSE(CanStartVessaProject());
    EXPECT_FALSE(canStartAt(121));
}

/// Three trading stations and two mines, none beside another.
class FederationPrecondition : public testing::Test {
protected:
    Game game = GameOnBoard(2, 7);
    Player& player = Seat(game, 0);
    CanFormFederationPrecondition precondition;

    FederationPrecondition() {
        player.BrainstoneLocation = Player::NoBrainstone;
        // Satellites are paid in power tokens unless a test switches this to QIC, so the tokens in
        // Power1 set how many can be afforded.
        player.SatelliteResource = PowerToken;
        for (const int hex : {152, 167, 202}) PlaceStructure(game, player, hex, Structure::TradingStation);
        for (const int hex : {115, 239}) PlaceStructure(game, player, hex, Structure::Mine);
    }

    bool Holds(bool justChecking = true) const {
        return PreconditionController::EvaluatePrecondition(precondition, game, player, justChecking);
    }
};

TEST_F(FederationPrecondition, IsSearchedThoroughlyBeforeItStopsTheGame) {
    // Four tokens are enough for a federation that the quick check doesn't find. When the caller
    // insists, the search goes deeper before it gives up, and DoDetailedSearch asks for the same
    // depth while just checking. A quick no is therefore not final.
    player.Resources[Power1] = 4;
    EXPECT_FALSE(Holds());
    EXPECT_TRUE(Holds(false));
    precondition.DoDetailedSearch = true;
    EXPECT_TRUE(Holds());
    // With at most three satellites even the detailed search finds nothing, and only then does the
    // insisting call throw.
    precondition.MaxSatellitesOverride = 3;
    EXPECT_FALSE(Holds());
    EXPECT_THROW(Holds(false), RulesError);
}

TEST_F(FederationPrecondition, NeedsPowerAndSatellites) {
    player.Resources[Power1] = 9;
    EXPECT_TRUE(Holds());
    // The nine power tokens no longer count once satellites cost QIC, so the answer turns to no
    // until QIC are there.
    player.SatelliteResource = QIC;
    EXPECT_FALSE(Holds());
    player.Resources[QIC] = 9;
    EXPECT_TRUE(Holds());
    // Nine QIC are still in hand, so this refusal comes from the power the federation needs, not
    // from the satellites.
    player.FederationPowerLevel = 9;
    EXPECT_FALSE(Holds());
}

TEST_F(FederationPrecondition, RurudExtendTheirOne) {
    player.Faction = Faction::Rurud;
    player.SatelliteResource = QIC;
    // Every building is already part of the federation, so the checks below differ only in the
    // tokens taken for it.
    player.FederationsBitboard = player.StructureBitboards[Structure::ALL];
    EXPECT_TRUE(Holds());
    player.FederationTileIds = {1};
    EXPECT_FALSE(Holds());
    // The token of the terraforming track is no federation.
    player.ResearchLevels[ResearchArea::Terraforming] = 5;
    // Level 5 accounts for one token, which leaves 1 - 1 = 0 tokens for federations, as in the
    // first check.
    EXPECT_TRUE(Holds());
}

}  // namespace
}  // namespace ulvar
