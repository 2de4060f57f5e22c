/*
 * Checks passive charging from both ends: which offers a new building brings to the neighbours,
 * and what becomes of an offer when a player gets it. The first test builds on a shared board and
 * reads the reported offers and PendingPowerGains. The second hands AcceptPowerAction an offer
 * directly, answers the question if one is expected, and compares bowls and score.
 */
#include "tests/support/ResourceGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using content::Do;
using testing::ElementsAre;
using testing::IsEmpty;

TEST(PassiveChargingTest, OffersTheStrongestBuildingNearby) {
    Game game = GameOnBoard(4, 8);
    Player& neighbour = Seat(game, 1);
    // The mine is worth 1 and the trading station 2. The neighbour is offered the higher value, 2,
    // and not the sum of 3.
    PlaceStructure(game, neighbour, 66, Structure::Mine);
    PlaceStructure(game, neighbour, 101, Structure::TradingStation);
    // A second mine on the neighbour's planet has a power of its own.
    Player& guest = Seat(game, 2);
    // The guest's mine has to be entered on the hex and on the player's bitboards alike. It brings
    // an offer of 1, whatever the main building on the hex is worth.
    game.Map.Hexes[101].SecondaryOwner = guest.Id;
    guest.StructureBitboards[Structure::ALL].turnOn(101);
    guest.SecondaryMineBitboard.turnOn(101);
    PlaceStructure(game, Seat(game, 3), 65, Structure::Academy);
    PlaceStructure(game, Seat(game, 0), 85, Structure::Mine);

    ResourceReports reports;
    const ActionPtr check =
        Do<CheckForOpponentGainPowerAction>().With(&CheckForOpponentGainPowerAction::FromLocation, 85);
    game.CurrentPlayer = Seat(game, 0).Id;
    ActionController::CheckAndExecuteAction(check, game, Seat(game, 0), reports);
    EXPECT_THAT(reports.lines, ElementsAre("offer 2 from 11 5 to 13 4", "offer 1 from 11 5 to 13 4"));
    EXPECT_THAT(neighbour.PendingPowerGains, ElementsAre(2));
    EXPECT_THAT(guest.PendingPowerGains, ElementsAre(1));
    EXPECT_THAT(Seat(game, 3).PendingPowerGains, IsEmpty());
}

TEST(PassiveChargingTest, AsksOnlyForWhatThePlayerCanChargeAndPay) {
    const struct {
        const char* what;
        Faction faction;
        const char* before;
        float score;
        bool passedInLastRound;
        int offer;
        /// What the player is asked; nothing where the answer is clear.
        const char* question;
        const char* after;
        float scoreAfter;
    } cases[] = {
        {"a point less than the power", Faction::Zerid, "4 0 0 0", 10, false, 3, "accept 3?", "1 3 0 0", 8},
        {"never more points than there are", Faction::Zerid, "4 0 0 0", 2, false, 4, "accept 3?", "1 3 0 0", 0},
        {"the last charge is free", Faction::Zerid, "0 1 5 0", 10, false, 3, nullptr, "0 0 6 0", 10},
        {"nothing left to charge", Faction::Zerid, "0 0 5 0", 10, false, 3, nullptr, "0 0 5 0", 10},
        {"below zero points", Faction::Zerid, "4 0 0 0", -3, false, 3, nullptr, "4 0 0 0", -3},
        {"power may not suit the Zivav", Faction::Zivav, "4 0 0 0", 10, false, 1, "accept 1?", "3 1 0 0", 10},
        {"except at the very end", Faction::Zivav, "4 0 0 0", 10, true, 1, nullptr, "3 1 0 0", 10},
        {"when it is worth no point", Faction::Zerid, "4 0 0 0", 10, true, 2, nullptr, "4 0 0 0", 10},
        {"a new token can be charged too", Faction::Vazerod, "0 0 5* 0", 10, false, 4, "accept 2?", "0 0 6* 0", 9},
    };
    for (const auto& c : cases) {
        SCOPED_TRACE(c.what);
        ResourceGame play(c.before, c.faction);
        play.game.GamePhase = GamePhase::PassiveCharging;
        // Round indexes start at 0, and 5 is the last round, which the case flag refers to.
        play.game.CurrentRoundIndex = 5;
        play.player.Score = c.score;
        play.player.HasPassed = c.passedInLastRound;
        play.player.Resources[Resource::PlanetaryInstitute] = 1;
        play.Run(Do<AcceptPowerAction>().With(&AcceptPowerAction::PowerAmount, c.offer));
        if (c.question) {
            EXPECT_THAT(play.reports.lines, ElementsAre(c.question));
            play.Answer(true);
        }
        EXPECT_EQ(play.Power(), c.after);
        EXPECT_EQ(play.player.Score, c.scoreAfter);
    }
}

}  // namespace
}  // namespace ulvar
