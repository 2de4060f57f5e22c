/*
 * Covers the way from the settings of a game to its first turn: the random set-up, the changes
 * made by scenarios, the queue of set-up actions, and the answers players give to them. Known
 * start states are read from a JSON file and compared with games created from the same seed. Tests
 * of the queue run a single start action on a RunningGame and compare the queued steps as text,
 * while the last test goes through the public requests from start to first turn.
 */
#include <gmock/gmock.h>

#include <fstream>
#include <nlohmann/json.hpp>

#include "rules/actions/ActionSteps.h"
#include "rules/board/MapController.h"
#include "tests/support/BoardGame.h"
#include "tests/support/Places.h"
#include "tests/support/RunningGame.h"

namespace ulvar {
namespace {

using nlohmann::json;
using testing::ThrowsMessage;

// Creates a game from a JSON entry and runs its start action. The entry needs name, seats,
// numSectors and seed, since at() throws when a key is absent.
Game StartedGame(const json& known) {
    const std::string name = known.at("name");
    GameLogicController::NewGameSettings settings = SettingsFor(known.at("seats"));
    settings.NumSectors = known.at("numSectors");
    settings.RandomSeed = known.at("seed");
    // One name serves two purposes: it selects a challenge if it matches one, and otherwise the
    // game has none. A name that starts with "first game" turns on the fixed first set-up.
    settings.Challenge = FromName<ChallengeType>(name).value_or(ChallengeType::NONE);
    settings.OptionalRules[+OptionalRuleOptions::FirstGameSetup] = name.starts_with("first game");
    Game game = GameLogicController::CreateNewGame(settings, nullptr);

    UlvarDummyMessageManager nobody;
    (void)ActionController::ExecuteStartGameAction(std::make_shared<StartGameAction>(), game, game.Players[SeatId(0)],
                                                   nobody);
    return game;
}

TEST(GameStart, MeetsTheKnownStartStates) {
    const json known = json::parse(std::ifstream(TestData("start-states.json")));
    for (const json& expected : known.at("games")) {
        SCOPED_TRACE(expected.at("name"));
        Game game = StartedGame(expected);

        // The set-up takes its random draws from one generator, so a draw added, dropped or moved
        // can change the components drawn after it.
        EXPECT_EQ(expected.at("planets"), PlanetLetters(game.Map));
        EXPECT_EQ(Bitboard::bitcount(game.Map.PlanetTypeBitboards[PlanetType::ALL]), expected.at("planetCount"));
        EXPECT_EQ(json(game.StandardTechsOnResearchAreas.values), expected.at("standardOnAreas"));
        EXPECT_EQ(json(game.StandardTechsOnFreeAreas), expected.at("standardFree"));
        EXPECT_EQ(json(game.AdvancedTechsOnResearchAreas.values), expected.at("advancedOnAreas"));
        EXPECT_EQ(game.TerraformingFederation, expected.at("terraformingFederation"));
        EXPECT_EQ(json(game.FederationTilesLeft), expected.at("federationTilesLeft"));
        EXPECT_EQ(json(game.RoundScorings), expected.at("roundScorings"));
        EXPECT_EQ(json(game.EndScorings), expected.at("endScorings"));
        json boosters = json::array();
        for (const RoundBooster& booster : game.RoundBoosters) boosters.push_back(booster.Id);
        EXPECT_EQ(boosters, expected.at("boosterIds"));

        // A new generator with the same seed is advanced by the expected number of draws.
        // Comparing whole generators shows an extra or a lost draw even where the components
        // happen to agree.
        SubtractiveRandom drawn(expected.at("seed"));
        for (int i = 0; i < expected.at("drawsTotal"); ++i) drawn.Next();
        EXPECT_EQ(game.RandGenerator, drawn);
        // This draw advances the game's own generator, so it has to come after the comparison with
        // the replayed one.
        EXPECT_EQ(game.RandGenerator.Next(), expected.at("nextDraw"));
        EXPECT_EQ(game.SavePoints->size(), 1u);
    }
}

TEST(GameStart, ScenariosChangeTheirComponents) {
    // Seed and sectors are the same for each scenario, so the tests differ in name and seats.
    const auto start = [](const char* name, int seats) {
        return StartedGame({{"name", name}, {"seats", seats}, {"numSectors", 10}, {"seed", 1}});
    };
    const Game cheaper = start("MorePower", 4);
    const SpendResourceAction& action = *cheaper.PowerActions.at(6);
    // The price is stored twice, as what is spent and as the minimum the player must have. A
    // scenario has to change both, or the action would be offered at one price and paid at
    // another.
    EXPECT_EQ(action.ResourcesAndAmounts.at(0), (ResourceAndAmount{Resource::PowerAmount, 6}));
    EXPECT_EQ(static_cast<HasMinResourcesPrecondition&>(*action.Preconditions.back()).ResourcesAndAmounts,
              action.ResourcesAndAmounts);

    EXPECT_EQ(start("SquidProQuo", 4).AllRoundScorings.at(+SpecificRoundScoring::Federation5)->ScoreAmount, 10);

    const Game stronger = start("Reravadude", 4);
    EXPECT_EQ(stronger.Players[SeatId(3)].StructurePowerLevels[Structure::Mine], 2);
    const TechTile& tile = *stronger.AllStandardTechTiles.at(+SpecificStandardTechTile::PowerLevelTo4);
    // The tile works in two directions: taking it raises the level to 5 and covering it sets the
    // level to 4, so the scenario has to leave each action with its own value.
    EXPECT_EQ(As<ChangeInstituteAcademyPowerLevelAction>(tile.ActionWhenTaken).NewLevel, 5);
    EXPECT_EQ(As<ChangeInstituteAcademyPowerLevelAction>(tile.ActionWhenCovered).NewLevel, 4);
}

TEST(GameStart, QueuesTheWholeSetUp) {
    struct Case {
        std::vector<OptionalRuleOptions> rules;
        FactionSelectionMethod method;
        GameType type;
        const char* queue;
    };
    using enum OptionalRuleOptions;
    using enum FactionSelectionMethod;
    // Players who choose a faction end their turn after it, while random selection needs no
    // EndTurn. In a local auction the seats bid one after another and ResolveAuction follows; the
    // casual game queues a single FactionBid without naming a player. With an auction, the queue
    // stops before the placement of mines.
    const Case cases[] = {
        {{},
         PlayerChoice,
         GameType::Local,
         "SelectFactionPhase, Player 1, SelectFaction, EndTurn, Player 2, SelectFaction, EndTurn, "
         "InitialMinePlacementPhase, StartInitialMinePlacements"},
        {{LastPlayerRotatesTiles},
         Random,
         GameType::Local,
         "Player 2, RotateSector, SelectFactionPhase, Player 1, SelectFaction, Player 2, SelectFaction, "
         "InitialMinePlacementPhase, StartInitialMinePlacements"},
        {{FactionAuction},
         Random,
         GameType::Local,
         "SelectFactionPhase, Player 1, SelectFaction, Player 2, SelectFaction, FactionAuctionPhase, "
         "Player 1, FactionBid, EndTurn, Player 2, FactionBid, EndTurn, ResolveAuction"},
        {{FactionAuction},
         Random,
         GameType::Casual,
         "SelectFactionPhase, Player 1, SelectFaction, Player 2, SelectFaction, FactionAuctionPhase, FactionBid"},
    };
    for (const Case& c : cases) {
        RunningGame running(2, GamePhase::StartPhase);
        // The start action has to set up the order of players itself, so the one RunningGame
        // provides is removed.
        running.game.CurrentPlayerOrder.clear();
        running.game.FactionSelectionMethod = c.method;
        running.game.MetaGameInfos.GameType = c.type;
        for (OptionalRuleOptions rule : c.rules) running.game.OptionalRules[rule] = true;
        (void)ActionController::ExecuteStartGameAction(std::make_shared<StartGameAction>(), running.game,
                                                       running.player, running.nobody);
        EXPECT_EQ(running.Queue(), c.queue);
    }
}

TEST(GameStart, ZeridAndRurudPlaceTheirOwnWay) {
    RunningGame running(3, GamePhase::InitialMinePlacementPhase);
    running.Seat(0).Faction = Faction::Rurud;
    running.Seat(1).Faction = Faction::Zerid;
    (void)ActionController::ExecuteStartInitialMinePlacementsAction(
        std::make_shared<StartInitialMinePlacementsAction>(), running.game, running.player, running.nobody);
    // Mines go round in seat order and then back: players 2, 3, 3, 2. Zerid then places a third
    // mine, and Rurud, left out of both rounds, places its institute last. Boosters are chosen
    // from the last seat to the first.
    EXPECT_EQ(running.Queue(),
              "Player 2, Mine, EndTurn, Player 3, Mine, EndTurn, Player 3, Mine, EndTurn, Player 2, Mine, EndTurn, "
              "Player 2, Mine, EndTurn, Player 1, PlanetaryInstitute, EndTurn, SelectInitialBoosters, "
              "Player 3, SelectRoundBooster, EndTurn, Player 2, SelectRoundBooster, EndTurn, "
              "Player 1, SelectRoundBooster, EndTurn, RoundStart");
}

TEST(GameStart, LastPlayerTurnsSectorsUntilTheBoardIsLegal) {
    RunningGame running(2, GamePhase::RotateSectorPhase);
    UlvarMap& map = running.game.Map;
    const int rotation = map.SectorRotations[3];
    running.Run(std::make_shared<RotateSectorAction>());
    // An answer is a pair of sector and direction. Sector 9 exists but isn't used with two
    // players, while 10 is out of bounds, and so is the second value of an answer with one entry.
    EXPECT_THAT([&] { running.Answer({9, 1}); }, ThrowsMessage<RulesError>("This sector location is not in play"));
    EXPECT_THROW(running.Answer({10, 1}), std::out_of_range);
    EXPECT_THROW(running.Answer(std::vector{3}), std::out_of_range);

    // Direction 1 adds a step and 0 takes one back, so these answers leave the sector one step
    // further. The counter still goes up to 3, because it counts turns and not their sum; the
    // refused answers above don't count.
    running.Answer({3, 1});
    running.Answer({3, 1});
    running.Answer({3, 0});
    EXPECT_EQ(map.SectorRotations[3], (rotation + 1) % 6);
    EXPECT_EQ(running.game.SectorRotationsCount, 3);

    const int mine = Bitboard::bitscan(map.PlanetTypeBitboards[PlanetType::Terra]);
    // Looks for empty space next to a Terra planet. The result is dereferenced at once, so the
    // planet found must have such a neighbour.
    const int beside =
        *std::ranges::find(map.Hexes[mine].Neighbors, PlanetType::None, [&](int hex) { return map.Hexes[hex].Planet; });
    // Two planets of the same kind side by side make the map illegal.
    MapController::PlacePlanet(map, beside, PlanetType::Terra);
    // Sector -1 means that the player has finished turning. It is refused while the map is
    // illegal, and the question stays open, so the same answer works once the planet is gone.
    EXPECT_THAT([&] { running.Answer({-1, 0}); }, ThrowsMessage<RulesError>("Illegal map configuration"));
    MapController::RemovePlanet(map, beside);
    running.Answer({-1, 0});
    EXPECT_EQ(running.game.AwaitingEndTurnFromPlayers, std::vector{running.player.Id});
}

/// The smallest whole set-up: nobody is asked before the boosters.
TEST(GameStart, FirstGameComesToItsFirstTurn) {
    GameLogicController::NewGameSettings settings = SettingsFor(2);
    settings.OptionalRules[+OptionalRuleOptions::FirstGameSetup] = true;
    Game game = ReadyToStart(settings);
    UlvarDummyMessageManager nobody;
    GameLogicController::StartGame(game, nobody);

    // The last seat picks its booster first. The order is asserted before each request, since the
    // answers that follow make sense just for that seat.
    for (const auto& [seat, booster] : {std::pair(1, 2), std::pair(0, 0)}) {
        ASSERT_EQ(game.CurrentPlayer, SeatId(seat));
        GameLogicController::RequestCompleteInteger(game, SeatId(seat), nobody, booster);
        GameLogicController::RequestEndTurn(game, SeatId(seat), nobody);
    }

    struct Seat {
        Faction faction;
        std::vector<int> resources;  // Credits to Power3
        Bitboard mines;
    };
    // Zerid has three mines and the other faction two, as in the placement by hand, though here
    // the set-up places them without asking.
    const Seat seats[] = {{Faction::RezideRevedu, {20, 8, 4, 1, 0, 3, 5, 0}, Bitboard{101, 187}},
                          {Faction::Zerid, {17, 7, 4, 2, 0, 2, 4, 0}, Bitboard{138, 152, 202}}};
    for (int i = 0; i < 2; ++i) {
        const Player& player = game.Players[SeatId(i)];
        EXPECT_EQ(player.Faction, seats[i].faction);
        EXPECT_EQ(std::vector(player.Resources.begin(), player.Resources.begin() + 8), seats[i].resources);
        EXPECT_EQ(player.StructureBitboards[Structure::Mine], seats[i].mines);
        EXPECT_EQ(player.Score, 10);
    }
    EXPECT_EQ(game.CurrentRoundIndex, 0);
    EXPECT_EQ(game.GamePhase, GamePhase::ActionPhase);
    EXPECT_EQ(game.CurrentPlayer, SeatId(0));
    EXPECT_EQ(game.RoundDescription.ActionToComplete->Type, ActionType::PlayerTurn);
    // The start of the game made the first save point, and reaching the first turn adds another.
    EXPECT_EQ(game.SavePoints->size(), 2u);
}

}  // namespace
}  // namespace ulvar
