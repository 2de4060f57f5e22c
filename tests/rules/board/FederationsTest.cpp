/*
 * Checks how federations are found, judged, suggested and extended. The first fixture clears the
 * board of planets, so a test controls every building, gap and power level, and results are
 * compared as text of cost and hexes. The second fixture generates many positions from seeds and
 * holds the searches, the legality check, the suggestions and the yes-or-no question against one
 * another. What a search offers depends on the tokens that pay for satellites, the power level
 * needed, the player's existing federations and the buildings of others.
 */
#include "rules/actions/BoardSteps.h"
#include "rules/board/FederationTerms.h"
#include "rules/board/StraightLines.h"
#include "tests/support/FederationPositions.h"

#include <gmock/gmock.h>
#include <sstream>

namespace ulvar {
namespace {

using namespace MapController;

std::string AsText(const std::vector<BitboardAndCost>& federations) {
    std::ostringstream text;
    for (const auto& [hexes, cost] : federations) {
        text << (text.tellp() > 0 ? ", " : "") << cost << ":";
        for (int hex : Hexes(hexes)) text << " " << hex;
    }
    return text.str();
}

/// Empty space with nothing but the planets that a test settles. The row of hex 148 runs through the middle.
class FederationsTest : public testing::Test {
protected:
    // Without a brainstone, three tokens pay for at most three satellites. The power level of 6 is
    // met by exactly two institutes of 3 each, which keeps the sums in the tests short.
    FederationsTest() {
        for (int hex : Hexes(game.Map.PlanetTypeBitboards[PlanetType::ALL])) RemovePlanet(game.Map, hex);
        player.IsAI = true;
        player.BrainstoneLocation = Player::NoBrainstone;
        player.SatelliteResource = Resource::PowerToken;
        player.Resources[Resource::Power1] = 3;
        player.FederationPowerLevel = 6;
    }

    void Settle(Player& owner, Structure structure, std::initializer_list<int> hexes) {
        for (int hex : hexes) {
            PlacePlanet(game.Map, hex, PlanetType::Terra);
            PlaceStructure(game, owner, hex, structure);
        }
    }

    std::string Find(FederationSearch search = {.onlyOnePerGroup = true}) {
        return AsText(GetAllFederations(game, player, search));
    }

    Game game = GameOnBoard(4, 10);
    Player& player = Seat(game, 0);
    Player& opponent = Seat(game, 1);
};

struct Reports : IUlvarMessageManager {
    std::vector<Coordinate> expansions;
    void DisplayFederationExpansion(const Guid&, Coordinate location) override { expansions.push_back(location); }
};

TEST_F(FederationsTest, GroupsListTheirHexesInTheOrderOfMerging) {
    // 149 and 151 touch only through 168 and 167.
    const std::vector<int> hexes{149, 151, 160, 167, 168};
    // Power levels belong to the hexes by position. The connected group adds up to 1 + 1 + 1 + 2 =
    // 5, while 160 touches nothing and stays alone.
    const std::vector<int> powerLevels{1, 2, 4, 1, 1};
    std::vector<PlanetGroup> groups = ConsolidatePlanetGroups(game.Map, hexes, powerLevels);
    ASSERT_EQ(groups.size(), 2u);
    EXPECT_THAT(groups[0].Members, testing::ElementsAre(149, 167, 168, 151));
    EXPECT_EQ(groups[0].PowerLevel, 5);
    EXPECT_EQ(groups[0].Bitboard, Bitboard({149, 151, 167, 168}));
}

TEST_F(FederationsTest, NewBuildingsJoinTheFederationTheyTouchWithAllThatIsChainedToThem) {
    Settle(player, Structure::Mine, {148, 150, 151, 169});
    JoinFederation(game, player, Bitboard({148}));
    Reports reports;
    // The chain 150, 151, 169 does not touch the federation on 148 yet, so nothing may be
    // reported.
    ActionController::CheckForAdjacentFederations(game.Map, player, 151, reports);
    EXPECT_TRUE(reports.expansions.empty());

    // Hex 149 closes the gap between 148 and 150. The second call must add nothing, because each
    // building may join and be reported only once.
    Settle(player, Structure::Mine, {149});
    ActionController::CheckForAdjacentFederations(game.Map, player, 149, reports);
    ActionController::CheckForAdjacentFederations(game.Map, player, 149, reports);
    EXPECT_THAT(reports.expansions,
                testing::ElementsAre(GetCoordinate(149), GetCoordinate(150), GetCoordinate(151), GetCoordinate(169)));
    EXPECT_EQ(player.FederationsBitboard, Bitboard({148, 149, 150, 151, 169}));
    EXPECT_EQ(game.Map.Hexes[169].InFederations.size(), 1u);
}

TEST_F(FederationsTest, SatellitesJoinPlanetGroups) {
    Settle(player, Structure::PlanetaryInstitute, {149, 152});
    EXPECT_EQ(Find(), "2: 149 150 151 152");
    // One token cannot pay for the satellites on 150 and 151. Only a search that ignores cost
    // still finds the federation.
    player.Resources[Resource::Power1] = 1;
    EXPECT_EQ(Find(), "");
    EXPECT_EQ(Find({.onlyOnePerGroup = true, .ignoreCost = true}), "2: 149 150 151 152");
    // The brainstone counts as one more token, so two satellites can be paid for again.
    player.BrainstoneLocation = 2;
    EXPECT_EQ(Find(), "2: 149 150 151 152");
    // Two institutes give 6 power, one short of the new level.
    player.FederationPowerLevel = 7;
    EXPECT_EQ(Find(), "");
}

TEST_F(FederationsTest, SatellitesTakeInWhatTheyTouch) {
    Settle(player, Structure::PlanetaryInstitute, {149, 152});
    Settle(player, Structure::Mine, {168});
    // The mine on 168 touches the satellites, so it must be included. The cost stays at two
    // because a building needs no satellite.
    EXPECT_EQ(Find(), "2: 149 150 151 152 168");
}

TEST_F(FederationsTest, SatellitesKeepAwayFromOtherPlanetsAndFederations) {
    Settle(player, Structure::PlanetaryInstitute, {149, 151});
    Settle(opponent, Structure::Mine, {150});
    // The opponent's planet blocks the direct way over 150, so the chain takes two hexes around
    // it.
    EXPECT_EQ(Find(), "2: 132 133 149 151");
    Settle(player, Structure::Mine, {114});
    JoinFederation(game, player, Bitboard({114}));
    // The way over 132 would touch 114, which now belongs to a federation, so the chain goes round
    // the other side.
    EXPECT_EQ(Find(), "2: 149 151 167 168");
}

TEST_F(FederationsTest, NoFederationHoldsACheaperOne) {
    Settle(player, Structure::PlanetaryInstitute, {149, 151, 154});
    // Joining all three institutes would cost three satellites, but that federation contains both
    // cheaper ones and is therefore left out.
    EXPECT_EQ(Find(), "1: 149 150 151, 2: 151 152 153 154");
}

TEST_F(FederationsTest, OnlyTheThoroughSearchListsEveryWay) {
    Settle(player, Structure::PlanetaryInstitute, {149, 184});
    EXPECT_EQ(Find(), "1: 149 166 184");
    EXPECT_EQ(Find({}), "1: 149 166 184, 1: 149 167 184");
}

TEST_F(FederationsTest, StraightLinesJoinWhatIsNear) {
    // The line that comes back holds the start and its satellites, but not the destination it
    // reaches.
    const auto lineFrom149 = [&](const Bitboard& dest, int maxSatellites, const Bitboard& forbidden = {},
                                 const Bitboard& others = {}) {
        const auto line = TryStraightLine(149, dest, forbidden, maxSatellites, others);
        return line ? AsText({*line}) : "";
    };
    EXPECT_EQ(lineFrom149(Bitboard({152, 155}), 2), "2: 149 150 151");
    EXPECT_EQ(lineFrom149(Bitboard({152}), 1), "");
    // Hex 155 is six steps away and is not tried, even though nine satellites would be allowed.
    EXPECT_EQ(lineFrom149(Bitboard({155}), 9), "");
    // Past a forbidden hex to the next one, but never along other buildings
    EXPECT_EQ(lineFrom149(Bitboard({151, 185}), 2, Bitboard({150})), "1: 149 167");
    EXPECT_EQ(lineFrom149(Bitboard({151, 185}), 2, {}, Bitboard({133})), "");
    // The furthest of the first set counts, to the nearest of the second.
    EXPECT_NEAR(GuessSatellites(Bitboard({149, 150}), Bitboard({152, 156})), 3 - 2, 1e-4);
}

TEST_F(FederationsTest, ReportsSayWhatASearchFoundAndWhatItLeft) {
    Settle(player, Structure::PlanetaryInstitute, {149, 152});
    game.NetworkGameInfos.emplace().Version = 42;
    std::ostringstream left;
    EXPECT_THAT(GetIntListOfAllFederations(game, player, {.dontNeedBest = true, .log = &left}),
                testing::ElementsAre(testing::SizeIs(4)));
    EXPECT_THAT(left.str(), testing::MatchesRegex("([0-9]+\n)+"));
    EXPECT_EQ(FederationStatistics(std::vector{149, 166, 184}, 1), "3 1 1 2 1");
}

TEST_F(FederationsTest, SecondMinesCountOne) {
    Settle(opponent, Structure::PlanetaryInstitute, {151});
    // The player's second mine shares the hex with the opponent's institute, so the fixture's
    // Settle cannot place it and the records are set by hand.
    player.StructureBitboards[Structure::ALL].turnOn(151);
    game.Map.Hexes[151].SecondaryOwner = player.Id;
    Settle(player, Structure::PlanetaryInstitute, {149});
    Settle(player, Structure::Mine, {153});
    // The shared hex gives the player 1 power and not the institute's 3, so the sum is 3 + 1 + 1 =
    // 5 and misses the level of 6.
    EXPECT_EQ(Find(), "");
    player.FederationPowerLevel = 5;
    EXPECT_EQ(Find(), "2: 149 150 151 152 153");
}

TEST_F(FederationsTest, RurudExtendTheirFederation) {
    player.Faction = Faction::Rurud;
    Settle(player, Structure::PlanetaryInstitute, {149, 151, 154});
    Settle(player, Structure::Mine, {167, 168});
    JoinFederation(game, player, Bitboard({149, 150, 151, 167, 168}));
    // Eight power in it: enough for a first token, not yet for a second one.
    EXPECT_EQ(Find(), "");
    Settle(player, Structure::PlanetaryInstitute, {156});
    // With 156 as well the sum is 8 + 3 + 3 = 14. The result lists just the hexes that are added,
    // with satellites on 152, 153 and 155.
    EXPECT_EQ(Find(), "3: 152 153 154 155 156");
    player.ResearchLevels[ResearchArea::Terraforming] = 5;
    // The existing federation is now enough by itself. The result is one federation without new
    // hexes at no cost, which differs from the empty text of a search that finds nothing.
    EXPECT_EQ(Find(), "0:");
}

TEST_F(FederationsTest, SuggestionsAvoidOverlapAndAreKeptForPeople) {
    Settle(player, Structure::PlanetaryInstitute, {149, 151, 154, 240, 244});
    // The third one is cheaper than the second, with two satellites against three, but shares 151
    // with the first and so comes last.
    const std::vector<std::vector<int>> best{{149, 150, 151}, {240, 241, 242, 243, 244}, {151, 152, 153, 154}};
    const FederationCaches nothingKnown;
    EXPECT_EQ(TopThreeFederations(game, player, nothingKnown), best);
    EXPECT_EQ(player.StoredFederationKey, 0u);

    player.IsAI = false;
    EXPECT_EQ(TopThreeFederations(game, player, nothingKnown), best);
    // The planted list is no real federation. Getting it back proves that the stored answer is
    // used while the situation stays the same.
    player.StoredTop3Federations = {{1}};
    EXPECT_EQ(TopThreeFederations(game, player, nothingKnown), player.StoredTop3Federations);

    // Fewer tokens make the stored list out of date. The key for the cache has to be taken after
    // this change, or the entry would not be found.
    player.Resources[Resource::Power1] = 2;
    FederationCaches caches;
    caches.RealFederationHash.record(GetLongFederationKey(game, player, 25), {{Bitboard({149, 150, 151}), 1}});
    // A new search would also find the federation from 151 to 154 for two satellites, so its
    // absence shows that the cached list was used.
    EXPECT_EQ(TopThreeFederations(game, player, caches), (std::vector<std::vector<int>>{{149, 150, 151}}));
}

TEST_F(FederationsTest, TheKeyTellsFederationSituationsApart) {
    Settle(player, Structure::Mine, {149, 151});
    std::vector<std::uint64_t> keys;
    // Each change is noted on top of the earlier ones, and the keys must differ pairwise, not just
    // from one to the next.
    const auto note = [&] { keys.push_back(GetLongFederationKey(game, player, 25)); };
    note();
    game.Map.Hexes[149].PowerLevel = 2;
    note();
    game.Map.Hexes[149].PowerLevel = 0;
    note();
    Settle(opponent, Structure::Mine, {200});
    note();
    player.Resources[Resource::Power3] = 1;
    note();
    player.FederationPowerLevel = 7;
    note();
    JoinFederation(game, player, Bitboard({149}));
    note();
    for (std::size_t i = 0; i < keys.size(); ++i)
        for (std::size_t j = 0; j < i; ++j) EXPECT_NE(keys[i], keys[j]) << i << " " << j;
    // Without a change the key must stay the same, or nothing stored under it would be found
    // again.
    EXPECT_EQ(GetLongFederationKey(game, player, 25), keys.back());
}

TEST(FederationCacheTest, KeepsOneListPerSlot) {
    Hash cache;
    EXPECT_EQ(cache.size(), 10591u);
    cache.record(5, {{Bitboard({1}), 2}});
    ASSERT_TRUE(cache.retrieve(5));
    EXPECT_EQ(cache.retrieve(5)->at(0).cost, 2);
    // 10596 is 5 + 10591, so both keys share a slot and the later entry replaces the earlier one.
    // The old key must then count as absent instead of returning a list that belongs to another
    // situation. An empty list is an entry too.
    cache.record(10596, {});
    EXPECT_FALSE(cache.hasEntry(5));
    EXPECT_TRUE(cache.hasEntry(10596));
    cache.clear_table();
    EXPECT_FALSE(cache.retrieve(10596));
}

TEST_F(FederationsTest, JudgesAChosenFederation) {
    Settle(player, Structure::PlanetaryInstitute, {149, 152});
    Settle(player, Structure::Mine, {186, 60});
    Settle(opponent, Structure::Mine, {148});
    JoinFederation(game, player, Bitboard({60, 61, 62}));

    using enum FederationErrorCode;
    using Hexes = std::vector<int>;
    struct Case {
        Hexes chosen;
        FederationErrorCode errorCode;
        // Filled in where a cheaper or smaller federation proves that the choice is not the best.
        std::optional<Hexes> counterExample;
    };
    const Hexes cheapest{149, 150, 151, 152};
    // A choice can break several rules, and the expected code tells which one is reported. For
    // example, 148 and 149 also lack power, but the opponent's planet is named. In the case with
    // 167, 168 and 169, hex 168 touches the mine on 186, which was not chosen. The long chain over
    // 133 ends on 80, next to the federation on 62.
    const std::vector<Case> cases{
        {cheapest, None, {}},
        {{152, 150, 149, 151}, None, {}},
        {{}, NotEnoughPowerLevels, {}},
        {{149}, NotEnoughPowerLevels, {}},
        {{149, 150, 152}, SatellitesNotConnected, {}},
        {{148, 149}, ContainsUnownedPlanets, {}},
        {{149, 167, 168, 169, 152}, ExcludesPlanetsInPlanetGroup, {}},
        {{149, 150, 151, 152, 133, 115, 97, 80}, IncludesExistingFederation, {}},
        {{149, 132, 133, 134, 152}, CanBeConnectedWithFewerSatellites, cheapest},
        {{149, 150, 151, 152, 168, 186}, SmallerFederationSubsetExists, cheapest},
    };
    for (const Case& c : cases) {
        const LegalFederationInformation judgement = LegalFederation(game, player, c.chosen);
        EXPECT_EQ(NameOf(judgement.errorCode), NameOf(c.errorCode)) << testing::PrintToString(c.chosen);
        EXPECT_EQ(judgement.legal, c.errorCode == None);
        EXPECT_EQ(judgement.counterExample, c.counterExample);
    }
    EXPECT_THROW(LegalFederation(game, player, Hexes{149, 306}), std::out_of_range);

    // This adds 19 + 5 = 24 hexes without buildings to the satellites on 61 and 62, so the two
    // that the cheapest federation needs no longer fit under the limit.
    JoinFederation(game, player, Bitboard::SECTORS[6] | Bitboard({216, 217, 218, 219, 220}));
    EXPECT_EQ(LegalFederation(game, player, cheapest).errorCode, TooManySatellites);
}

TEST_F(FederationsTest, RurudNeedNoNewHexesOnceTheirFederationIsStrongEnough) {
    player.Faction = Faction::Rurud;
    Settle(player, Structure::PlanetaryInstitute, {149, 150, 151});
    JoinFederation(game, player, Bitboard({149, 150, 151}));
    // Three institutes give 9 power, which is too little for a second token, so choosing no new
    // hexes is not allowed yet.
    EXPECT_FALSE(LegalFederation(game, player, {}).legal);
    player.ResearchLevels[ResearchArea::Terraforming] = 5;
    EXPECT_TRUE(LegalFederation(game, player, {}).legal);
    // Once no new hexes are needed, adding an empty one is refused.
    EXPECT_EQ(LegalFederation(game, player, std::vector{152}).errorCode, FederationErrorCode::NotEnoughPowerLevels);
}

/// Positions of every kind, as players get into them.
class FederationPositionsTest : public testing::Test {
protected:
    template <class Check>
    static void InPosition(int seed, Check check) {
        // The seed fixes all settings, so a failure can be repeated from the number in the trace.
        // Seed 7, for example, means Rurud, 5 + 3 = 8 unfederated, not dense and no federations.
        static constexpr std::array factions{Faction::None, Faction::Rurud, Faction::Derarid};
        SCOPED_TRACE(seed);
        Game game = GameWithBuildings({.seed = seed,
                                       .Faction = factions[seed % 3],
                                       .unfederated = 5 + seed % 4,
                                       .dense = seed % 2 == 0,
                                       .federations = seed / 2 % 3});
        check(game, Seat(game, 0));
    }
    template <class Check>
    static void ForEachPosition(Check check) {
        for (int seed = 1; seed <= 180; ++seed) InPosition(seed, check);
    }
};

// Devices must agree to the last satellite. A change of this number changes which federations players are offered.
TEST_F(FederationPositionsTest, SearchesFindWhatTheyAlwaysFound) {
    std::uint64_t hash = 14695981039346656037u;
    // Mixing in one value after another makes the result depend on the order of the federations as
    // well as on their hexes and costs. A change to the seeds, the settings of the positions or
    // the list of searches changes it too.
    const auto add = [&](std::uint64_t value) { hash = (hash ^ value) * 1099511628211u; };
    ForEachPosition([&](const Game& game, const Player& player) {
        for (const FederationSearch& search : std::vector<FederationSearch>{
                 {.onlyOnePerGroup = true, .ignoreCost = true},
                 {.onlyOnePerGroup = true, .dontNeedBest = true, .onlyCheapest = true, .cutEarly = true},
                 {.onlyOnePerGroup = true, .findFake = true},
                 {.maxSatelliteOverride = 3}})
            for (const auto& [hexes, cost] : GetAllFederations(game, player, search)) {
                for (std::uint64_t part : hexes.parts) add(part);
                add(static_cast<std::uint64_t>(cost));
            }
    });
    EXPECT_EQ(hash, 1709193993593080079u);
}

TEST_F(FederationPositionsTest, FederationsFoundAreLegalAndNeedAllTheirSatellites) {
    int numFederations = 0;
    int numWasteful = 0;
    ForEachPosition([&](const Game& game, const Player& player) {
        for (const auto& [hexes, cost] :
             GetAllFederations(game, player, {.onlyOnePerGroup = true, .ignoreCost = true})) {
            ++numFederations;
            EXPECT_TRUE(LegalFederation(game, player, Bitboard::bitlist(hexes)).legal);
            // Takes away the hexes without a building of the player one at a time. If the rest is
            // still legal, that satellite was not needed.
            for (int satellite : Hexes(hexes & ~player.StartingPointsBitboard()))
                if (LegalFederation(game, player, Bitboard::bitlist(hexes ^ Bitboard(satellite))).legal) ++numWasteful;
        }
    });
    // Guards against a test that passes because the searches find next to nothing.
    EXPECT_GT(numFederations, 400);
    // The quick search is greedy: now and then a chain touches what an earlier one has joined already.
    EXPECT_LE(numWasteful, 2);
}

TEST_F(FederationPositionsTest, SuggestionsAreLegal) {
    const auto check = [](const Game& game, Player& player) {
        // The caches are empty, so the suggestions come from a search and not from an earlier
        // answer.
        for (const std::vector<int>& suggestion : TopThreeFederations(game, player, FederationCaches()))
            EXPECT_EQ(NameOf(LegalFederation(game, player, suggestion).errorCode), "None");
    };
    ForEachPosition(check);
    // The quick search finds a federation that may not be formed, and one whose better form may not be formed either.
    for (const int seed : {41302, 2959446}) InPosition(seed, check);
}

TEST_F(FederationPositionsTest, ThePlainQuestionAgreesWithTheSearches) {
    int numPossible = 0;
    ForEachPosition([&](const Game& game, const Player& player) {
        const bool possible = !GetAllFederations(game, player, {}).empty();
        // Satellites are limited twice: by what the player can pay and by how many may still be
        // placed.
        const int satellites =
            std::min(AffordableSatellites(game, player), MaxSatellites - NumberOfSatellites(game.Map, player, false));
        EXPECT_EQ(CanFormFederation(game, player, satellites, FederationTest::Thorough), possible);
        // The quick test may miss a federation, but it must not claim one that the thorough search
        // cannot find.
        EXPECT_LE(CanFormFederation(game, player, satellites, FederationTest::Quick), possible);
        numPossible += possible;
    });
    // Both answers have to occur often among the 180 positions, or agreement would prove little.
    EXPECT_GT(numPossible, 60);
    EXPECT_LT(numPossible, 160);
}

}  // namespace
}  // namespace ulvar
