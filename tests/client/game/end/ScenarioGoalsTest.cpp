/*
 * Checks the goals of scenarios against the rules alone, without a screen. A table gives each
 * scenario one way to reach its goal and one to miss it, mostly by a single step, and both are
 * played on a fresh ScenarioGame. The verdict of PassedChallenge and the tick in the words of
 * ScenarioGoals have to agree with the table. A second test follows how the credits of a round
 * booster enter the progress shown.
 */
#include "client/game/end/ScenarioGoals.h"

#include "rules/actions/FinalScoring.h"
#include "tests/support/SettledGame.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

using enum ChallengeType;

/// A game in which the first player reaches whatever a scenario asks for.
struct ScenarioGame : SettledGame {
    ScenarioGame() : SettledGame(Faction::Revorov) {}

    // Makes count hexes planets of this kind and puts a building of the player on each. The next
    // free hex is kept in the game, so several calls never share one: eight kinds with one planet
    // each take hexes 20 to 27.
    void Settle(PlanetType kind, int count) {
        for (; count > 0; count--, hex++) {
            game.Map.PlanetTypeBitboards[kind].turnOn(hex);
            player.StructureBitboards[Structure::ALL].turnOn(hex);
        }
    }
    // Replaces the sectors in play by the first count ones and builds on the first hex of each, so
    // the player is present in every sector of this map.
    void SettleSectors(int count) {
        game.Map.SectorLocationsInPlay.clear();
        for (int sector = 0; sector < count; sector++) {
            game.Map.SectorLocationsInPlay.push_back(sector);
            player.StructureBitboards[Structure::ALL].turnOn(Bitboard::bitlist(Bitboard::SECTORS.at(sector)).front());
        }
    }
    int hex = 20;
};

// Reach does just enough for the goal and Miss does not. Both change the game they are given, so
// neither may follow the other on the same one.
struct Case {
    ChallengeType Scenario;
    int Stars;
    std::function<void(ScenarioGame&)> Reach;
    std::function<void(ScenarioGame&)> Miss;
};

TEST(ScenarioGoalsTest, EveryScenarioIsWonByReachingItsGoalsAndLostWithoutThem) {
    // Raises the first tracks research areas to level 5 and leaves the others alone. With 0 it
    // changes nothing, which is how Fahrenheit451 is won, while one track at 5 loses it.
    const auto hasLevels = [](int tracks) {
        return [tracks](ScenarioGame& scenario) {
            for (int track = 0; track < tracks; track++) {
                scenario.player.ResearchLevels[static_cast<ResearchArea>(track)] = 5;
            }
        };
    };
    const auto settles = [](PlanetType kind, int count) {
        return [=](ScenarioGame& scenario) { scenario.Settle(kind, count); };
    };
    const auto settlesKinds = [](int kinds) {
        return [kinds](ScenarioGame& scenario) {
            for (int kind = 0; kind < kinds; kind++) scenario.Settle(static_cast<PlanetType>(kind), 1);
        };
    };
    const auto has = [](Resource resource, int amount) {
        return [=](ScenarioGame& scenario) { scenario.player.Resources[resource] = amount; };
    };
    // The same location is entered several times, because the number of entries is what differs
    // between 3 and 2. The tile is there in both cases, so it cannot be what decides.
    const auto destroys = [](int planets) {
        return [planets](ScenarioGame& scenario) {
            scenario.game.DestroyedPlanetLocations.assign(static_cast<std::size_t>(planets), 1);
            scenario.player.AdvancedTechTileIds = {+SpecificAdvancedTechTile::Action10PowerToDestroyPlanet};
        };
    };
    // Takes a pointer to the member, so one helper serves federation tiles and technology tiles
    // alike. The list is filled with the same number; its length is what the cases vary.
    const auto holds = [](std::vector<int> Player::*tiles, std::size_t count) {
        return [=](ScenarioGame& scenario) { (scenario.player.*tiles).assign(count, 1); };
    };
    // Turns on hexes 0 to count - 1 in whichever bitboard of the player is named.
    const auto marks = [](Bitboard Player::*hexes, int count) {
        return [=](ScenarioGame& scenario) {
            for (int hex = 0; hex < count; hex++) (scenario.player.*hexes).turnOn(hex);
        };
    };
    // Builds on Terra planets that the map already has; at() throws if there are fewer of them
    // than stations.
    const auto trades = [](int stations) {
        return [stations](ScenarioGame& scenario) {
            const std::vector<int> planets =
                Bitboard::bitlist(scenario.game.Map.PlanetTypeBitboards[PlanetType::Terra]);
            for (int i = 0; i < stations; i++) scenario.Build(0, planets.at(i), Structure::TradingStation);
        };
    };
    const Case cases[] = {
        {TheSpiceMustFlow, 1, [](auto& scenario) { scenario.SettleSectors(10); },
         [](auto& scenario) { scenario.SettleSectors(9); }},
        {Fahrenheit451, 1, hasLevels(0), hasLevels(1)},
        {FinalFrontier, 3, settles(PlanetType::Vessa, 9), settles(PlanetType::Vessa, 8)},
        {PropertyTax, 1, trades(4), trades(3)},
        {PlanetKiller, 4, destroys(3), destroys(2)},
        {TheHitchhikersGuideToTerraforming, 1, settlesKinds(8), settlesKinds(7)},
        {RingWorld, 2, holds(&Player::FederationTileIds, 4), holds(&Player::FederationTileIds, 3)},
        {AllHailTheBugKing, 1, has(Resource::Power1, 15), has(Resource::Power1, 1)},
        {SquidProQuo, 2, holds(&Player::StandardTechTileIds, 9), holds(&Player::StandardTechTileIds, 8)},
        {CrimsonPlague, 1, marks(&Player::SpaceStationBitboard, 15), marks(&Player::SpaceStationBitboard, 14)},
        {MorePower, 4, has(Resource::QIC, 11), has(Resource::QIC, 10)},
        {TheDroidAwakens, 2, hasLevels(3), hasLevels(2)},
        {WaterWorld, 1, marks(&Player::SecondaryMineBitboard, 8), marks(&Player::SecondaryMineBitboard, 7)},
    };
    for (const Case& c : cases) {
        for (const bool reaches : {true, false}) {
            ScenarioGame scenario;
            scenario.game.CurrentChallenge = c.Scenario;
            scenario.game.CurrentChallengeStars = c.Stars;
            (reaches ? c.Reach : c.Miss)(scenario);
            EXPECT_EQ(GameLogicController::PassedChallenge(scenario.game), reaches) << NameOf(c.Scenario);
            // The tick is looked for in the last line of the goals, in words meant for the player.
            const bool hasTick = ScenarioGoals::InWords(scenario.game, scenario.player).back().contains("<check>");
            EXPECT_EQ(hasTick, reaches) << NameOf(c.Scenario);

            // One point for the second player is enough to lose, even with the goal reached. This
            // has to come last, since it spoils the game for the checks above.
            scenario.Seat(1).ScoreDetail.TotalScore = 1;
            EXPECT_FALSE(GameLogicController::PassedChallenge(scenario.game)) << NameOf(c.Scenario);
        }
    }
}

// Boosters come and go: only the last one's credits are there when the game ends.
TEST(ScenarioGoalsTest, CreditsCountAsTheyWillInTheEnd) {
    ScenarioGame scenario;
    scenario.game.CurrentChallenge = PropertyTax;
    // Reads the first number of the progress. It is called once before the booster is added, so
    // the comparisons below see the booster's share alone: from 7 to 11 would be the 4 credits.
    const auto income = [&] { return GameLogicController::ProgressInChallenge(scenario.game, scenario.player).at(0); };
    const int withoutBooster = income();
    const auto booster = std::make_shared<GainResourceAction>();
    // The source tells these credits from income that lasts.
    booster->Source = Source::RoundBooster;
    booster->ResourcesAndAmounts = {{Resource::Credits, 4}};
    scenario.player.AdditionalIncomeActions.push_back(booster);
    // In round 4 the booster counts only once the player has passed, in round 5 either way, and in
    // round 2 not at all.
    struct {
        int Round;
        bool HasPassed, Counts;
    } const cases[] = {{2, false, false}, {2, true, false}, {4, false, false},
                       {4, true, true},   {5, false, true}, {5, true, true}};
    for (const auto& [round, hasPassed, counts] : cases) {
        scenario.game.CurrentRoundIndex = round;
        scenario.player.HasPassed = hasPassed;
        EXPECT_EQ(income() - withoutBooster, counts ? 4 : 0) << "round " << round << (hasPassed ? ", passed" : "");
    }
}

}  // namespace
}  // namespace ulvar
