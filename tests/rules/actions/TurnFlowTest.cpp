/*
 * Follows a turn from pending power offers through the main action to the next player, including
 * passing and choices between gains. Most tests call a single step directly and compare what it
 * leaves in the queue; the others run actions and answer them as a player would. Whether a step is
 * allowed depends on whose input or end of turn the game is waiting for and on whether the main
 * action has been taken.
 */
#include <gmock/gmock.h>

#include "rules/actions/ActionSteps.h"
#include "rules/content/ContentBuilder.h"
#include "tests/support/RunningGame.h"

namespace ulvar {
namespace {

using namespace content;
using testing::ThrowsMessage;

// Charging power, gaining tokens and gaining money are the three kinds that the last test tells
// apart.
ActionPtr Charge(int amount) { return Gain({{Resource::PowerAmount, amount}}); }
ActionPtr Tokens(int amount) { return Gain({{Resource::PowerToken, amount}}); }
ActionPtr Money() { return Gain({{Resource::Credits, 1}}); }

TEST(TurnFlow, PowerOffersOfAPlayerComeBeforeTheTurn) {
    struct Case {
        int version;
        const char* queue;
    };
    // Version 9 puts the offers into a phase of their own, returns to the player after each one
    // and restores ActionPhase before the turn. Version 8 queues the bare offers. Both keep the
    // order 3, 1.
    const Case cases[] = {
        {9, "PassiveCharging, AcceptPower 3, Player 1, AcceptPower 1, Player 1, ActionPhase, PlayerTurn"},
        {8, "AcceptPower 3, AcceptPower 1, PlayerTurn"},
    };
    for (const Case& c : cases) {
        RunningGame running(2, GamePhase::ActionPhase);
        running.game.NetworkGameInfos->Version = c.version;
        running.player.PendingPowerGains = {3, 1};
        (void)ActionController::ExecutePlayerTurnAction(Do<PlayerTurnAction>(), running.game, running.player,
                                                        running.nobody);
        EXPECT_EQ(running.Queue(), c.queue);
        // The offers now exist only in the queue; left in the list, they would be made a second
        // time.
        EXPECT_TRUE(running.player.PendingPowerGains.empty());
    }
}

TEST(TurnFlow, AfterATurnTheOthersDecideTheirOffers) {
    struct Case {
        const char* name;
        std::vector<int> passed;
        bool delayed;
        const char* queue;
    };
    // Seats 1 and 3 have offers in each case. Without delay they are queued before the next turn.
    // With delay they wait for the turn of their owner, except at the end of the round, where no
    // such turn follows and they are settled before RoundEnd.
    const Case cases[] = {
        {"offers",
         {},
         false,
         "Player 2, AcceptPower 2, Player 4, AcceptPower 1, Player 2, ActionPhase, Player 2, PlayerTurn"},
        {"delayed offers", {}, true, "Player 2, PlayerTurn"},
        {"passed players are left out", {1, 2}, true, "Player 4, PlayerTurn"},
        {"nobody else is left", {1, 2, 3}, true, "Player 1, PlayerTurn"},
        {"end of the round",
         {1, 2, 3, 0},
         true,
         "Player 2, AcceptPower 2, Player 4, AcceptPower 1, Player 1, ActionPhase, RoundEnd"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        RunningGame running(4, GamePhase::ActionPhase);
        running.game.OptionalRules[OptionalRuleOptions::DelayPowerAccept] = c.delayed;
        running.Seat(1).PendingPowerGains = {2};
        running.Seat(3).PendingPowerGains = {1};
        // Seats count from 0 and players from 1: with seats 1 and 2 passed, the next turn goes to
        // Player 4, and with seat 3 passed as well it comes back to Player 1.
        for (int seat : c.passed) {
            running.Seat(seat).HasPassed = true;
            running.game.PassedPlayerOrder.push_back(SeatId(seat));
        }
        // Completing the end of a turn is accepted only from a player the game is waiting for.
        running.game.AwaitingEndTurnFromPlayers = {running.player.Id};
        (void)ActionController::CompleteEndTurnStep(running.game, running.player, running.nobody);
        EXPECT_EQ(running.Queue(), c.queue);
    }
}

TEST(TurnFlow, ATurnEndsAfterItsMainAction) {
    RunningGame running(2, GamePhase::ActionPhase);
    running.Run(Do<PlayerTurnAction>());
    // The refused answer leaves the turn open, so the following one can still supply a main action
    // together with the end of the turn.
    EXPECT_THAT([&] { running.Answer({Enumerated::EndTurn}); },
                ThrowsMessage<RulesError>("Can't end your turn without taking your main action"));
    running.Answer({Enumerated::Skip_OnlyForPlanning, Enumerated::EndTurn});
    // Once the turn is being ended the player's input is no longer expected. The ids count from 1,
    // so seat 0 is the one ending in 1.
    EXPECT_THAT([&] { running.Answer({Enumerated::Skip_OnlyForPlanning}); },
                ThrowsMessage<RulesError>("Not expecting input from 00000000-0000-0000-0000-000000000001"));
    EXPECT_THAT([&] { ActionController::CompleteEndTurnAction(running.game, running.Seat(1), running.nobody); },
                ThrowsMessage<RulesError>("Not awaiting endturn from 00000000-0000-0000-0000-000000000002"));
    // Only this confirmation hands over: the next seat becomes current, is the only one waited for
    // and has its turn pending.
    running.EndTurn();
    EXPECT_EQ(running.game.CurrentPlayer, SeatId(1));
    EXPECT_EQ(running.game.AwaitingInputFromPlayers, std::vector{SeatId(1)});
    EXPECT_EQ(running.Pending(), ActionType::PlayerTurn);
}

// Records warnings instead of showing them, so the tests can count them. The player they are meant
// for is ignored.
struct Warnings : IUlvarMessageManager {
    std::vector<WarningType> warnings;
    void DisplayWarning(const Guid&, WarningType warning) override { warnings.push_back(warning); }
};

TEST(TurnFlow, PassingBringsABoosterAndAWarning) {
    struct Case {
        int round;
        bool isComputer;
        bool used;
        const char* queue;
        std::size_t warnings;
    };
    // An unused once-per-round action brings the warning. Round 5 is the last, so no booster is
    // chosen there. Computer players are not warned, and an action already used leaves nothing to
    // warn about.
    const Case cases[] = {{4, false, false, "SelectRoundBooster", 1},
                          {5, false, false, "", 1},
                          {0, true, false, "SelectRoundBooster", 0},
                          {0, false, true, "SelectRoundBooster", 0}};
    for (const Case& c : cases) {
        RunningGame running(2, GamePhase::ActionPhase);
        Warnings port;
        running.game.CurrentRoundIndex = c.round;
        running.player.IsAI = c.isComputer;
        running.player.AdditionalActions = {Do<PlaceSpaceStationAction>().OncePerRound()};
        running.player.AdditionalActions[0]->Exhausted = c.used;
        const ActionPtr pass = Do<PassAction>();
        running.player.TakenMainAction = true;
        // The refusal must not mark the player as passed, because the same action has to succeed
        // right afterwards.
        EXPECT_THAT([&] { (void)ActionController::ExecutePassAction(pass, running.game, running.player, port); },
                    ThrowsMessage<RulesError>("Can't pass after taking your main action"));
        running.player.TakenMainAction = false;
        (void)ActionController::ExecutePassAction(pass, running.game, running.player, port);
        EXPECT_EQ(running.Queue(), c.queue);
        // The refused attempt went through the same port, so this count also shows that it gave no
        // warning.
        EXPECT_EQ(port.warnings.size(), c.warnings);
        EXPECT_TRUE(running.player.TakenMainAction);
        // Passing has set TakenMainAction, yet the text is about having passed, so that check
        // comes before the one for the main action.
        EXPECT_THAT([&] { (void)ActionController::ExecutePassAction(pass, running.game, running.player, port); },
                    ThrowsMessage<RulesError>("Player already passed"));
    }
}

TEST(TurnFlow, PassingWarnsOnlyOfActionsThatWouldBringSomething) {
    const struct {
        ResourceList gain;
        int inBowl2;
        int credits;
        // A charge of 4 is worth a warning while one token can still move up from bowl 2, but not
        // when all of them are in bowl 3. With 30 credits a gain of 5 more brings nothing, but the
        // QIC in the same action still does.
        std::size_t warnings;
    } cases[] = {{{{Resource::PowerAmount, 4}}, 1, 0, 1},
                 {{{Resource::PowerAmount, 4}}, 0, 0, 0},
                 {{{Resource::QIC, 1}, {Resource::Credits, 5}}, 0, 30, 1},
                 {{{Resource::Credits, 5}}, 0, 30, 0}};
    for (const auto& c : cases) {
        RunningGame running(2, GamePhase::ActionPhase);
        Warnings port;
        Player& player = running.player;
        player.Resources[Resource::Power1] = 0;
        player.Resources[Resource::Power2] = c.inBowl2;
        player.Resources[Resource::Power3] = 6;
        player.Resources[Resource::Credits] = c.credits;
        player.AdditionalActions = {content::Gain(c.gain).OncePerRound()};
        (void)ActionController::ExecutePassAction(Do<PassAction>(), running.game, player, port);
        EXPECT_EQ(port.warnings.size(), c.warnings);
    }
}

TEST(TurnFlow, TheLastChoiceBetweenPowerGainsEndsATurnOfItsOwn) {
    struct Case {
        const char* name;
        ActionList options;
        int chosen;
        GamePhase phase;
        bool endTurnWaits;
        const char* queue;
    };
    using enum GamePhase;
    // What counts is what remains after the choice. If only charges or only tokens remain there is
    // nothing left to decide, and EndTurn is added. Tokens and charges together, or money, leave
    // the turn open. Within ActionPhase no EndTurn is added.
    const Case cases[] = {
        {"only charges left", {Charge(1), Charge(2), Charge(3)}, 1, IncomePhase, false, "GainResource, EndTurn"},
        {"only tokens left", {Tokens(1), Charge(2)}, 1, IncomePhase, false, "GainResource, EndTurn"},
        {"in a turn", {Charge(1), Charge(2)}, 0, ActionPhase, false, "GainResource"},
        {"ends already", {Charge(1), Charge(2)}, 0, IncomePhase, true, "GainResource, EndTurn"},
        {"both kinds left", {Charge(1), Tokens(1), Charge(2)}, 0, IncomePhase, false, "GainResource"},
        {"money left", {Charge(1), Money()}, 0, IncomePhase, false, "GainResource"},
        {"money taken", {Charge(1), Money()}, 1, IncomePhase, false, "GainResource, EndTurn"},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        RunningGame running(2, c.phase);
        running.Run(Do<SelectActionAction>().With(&SelectActionAction::ActionsToSelectFrom, c.options));
        // An EndTurn that is already waiting must not be joined by a second one.
        if (c.endTurnWaits) running.queue.Append(Do<EndTurnAction>());
        // Completed directly, so the chosen gain stays at the front of the queue and can be
        // compared with the option itself.
        running.game.RoundDescription.IntegerReply = c.chosen;
        (void)ActionController::CompleteSelectActionAction(running.game, running.player, running.nobody);
        EXPECT_EQ(running.Queue(), c.queue);
        EXPECT_EQ(running.queue[0], c.options[c.chosen]);
        // The longest list has three options, so index 3 is out of range in every case.
        EXPECT_THROW(running.Answer(3), std::out_of_range);
    }
}

}  // namespace
}  // namespace ulvar
