/*
 * Drives the start and end of rounds, the phase between income and turns, and the choice of
 * boosters. The steps are mostly called directly instead of being run from the queue, so what they
 * enqueue stays there and can be compared as text. A round start raises the round index and queues
 * income, scoring triggers and phases; a round end frees used actions, sets the next player order
 * and queues either another start or the final scoring.
 */
#include <gmock/gmock.h>

#include "rules/actions/ActionSteps.h"
#include "rules/content/ContentBuilder.h"
#include "tests/support/RunningGame.h"

namespace ulvar {
namespace {

using namespace content;
using testing::ElementsAre;
using testing::ThrowsMessage;

// The step is executed outside the queue, so the actions it adds are not carried out and the tests
// can read them by position.
void StartRound(RunningGame& running) {
    (void)ActionController::ExecuteRoundStartAction(Do<RoundStartAction>(), running.game, running.player,
                                                    running.nobody);
}

void EndRound(RunningGame& running) {
    (void)ActionController::ExecuteRoundEndAction(Do<RoundEndAction>(), running.game, running.player, running.nobody);
}

TEST(Rounds, StartWithIncomeScoringAndVessaPhase) {
    struct Case {
        int version;
        const char* vessaPhase;
    };
    // The turn order below is Player 2, Player 3, Player 1. Version 5 puts the Zivav player first
    // and keeps turn order for the rest, giving 3, 2, 1; version 4 goes by seat, giving 1, 2, 3.
    const Case cases[] = {
        {5, "Player 3, ZivavVessaPhase, Player 2, VessaPhaseNonZivav, Player 1, VessaPhaseNonZivav"},
        {4, "Player 1, VessaPhaseNonZivav, Player 2, VessaPhaseNonZivav, Player 3, ZivavVessaPhase"},
    };
    for (const Case& c : cases) {
        RunningGame running(3);
        // The start of a round increments the index, so -1 leads to round 0.
        running.game.CurrentRoundIndex = -1;
        running.game.NetworkGameInfos->Version = c.version;
        running.game.CurrentPlayerOrder = {SeatId(1), SeatId(2), SeatId(0)};
        running.game.RoundScorings[0] = +SpecificRoundScoring::InstituteAcademy5;
        running.Seat(2).Faction = Faction::Zivav;
        running.Seat(2).VessaPhaseAction = Do<ZivavVessaPhaseAction>();
        StartRound(running);

        std::string expected;
        // Income and triggers are queued by seat, although the turn order starts with Player 2.
        // With the scoring chosen above, each player gets two AddTrigger entries.
        for (const char* player : {"Player 1", "Player 2", "Player 3"})
            expected += std::string(player) + ", GainResource, RemoveIncome, RemoveTrigger, AddTrigger, AddTrigger, ";
        expected += std::string("VessaPhase, ") + c.vessaPhase + ", ActionPhase, Player 2, PlayerTurn";
        EXPECT_EQ(running.Queue(), expected);
        EXPECT_EQ(running.game.CurrentRoundIndex, 0);
        // The save point of the round has to hold the complete queue, not one that was still being
        // filled.
        EXPECT_EQ(running.game.SavePoints->at(0)->RoundDescription.EnqueuedActions.size(), running.queue.size());
    }
}

TEST(Rounds, IncomeAddsUpGoodsButKeepsPowerApart) {
    RunningGame running(2);
    Player& player = running.player;
    player.Resources[Resource::Mines] = 3;
    player.Resources[Resource::TradingStations] = 1;
    player.Resources[Resource::PlanetaryInstitute] = 1;
    player.Resources[Resource::Academy1] = 1;
    // The ore of these two actions cancels out, +1 and -1, so the 3 ore in the result are what the
    // other sources give. The ore still forms a single entry at the place where it first appeared,
    // while the power tokens 1, 2 and 1 stay three entries.
    player.AdditionalIncomeActions = {Gain({{Resource::PowerToken, 1}, {Resource::Ore, 1}}),
                                      Gain({{Resource::PowerToken, 2}, {Resource::Ore, -1}})};
    StartRound(running);
    // Entry 0 of the queue switches to the player, so the income is entry 1.
    EXPECT_EQ(As<GainResourceAction>(running.queue[1]).ResourcesAndAmounts, (ResourceList{{Resource::PowerToken, 1},
                                                                                          {Resource::Ore, 3},
                                                                                          {Resource::PowerToken, 2},
                                                                                          {Resource::Credits, 3},
                                                                                          {Resource::Knowledge, 3},
                                                                                          {Resource::PowerAmount, 4},
                                                                                          {Resource::PowerToken, 1}}));
}

TEST(Rounds, ScoringChargesPowerInOneScenario) {
    for (int round : {4, 5}) {
        RunningGame running(3);
        running.game.CurrentChallenge = ChallengeType::AllHailTheBugKing;
        // The start adds one, so the round is played at the index given by the loop variable.
        // Every scoring slot holds the same scoring, which leaves the index as the only difference
        // between the two passes.
        running.game.CurrentRoundIndex = round - 1;
        running.game.RoundScorings.fill(+SpecificRoundScoring::Mine2);
        StartRound(running);
        // Entries 0 to 3 are the player, the income and the two removals, so the first trigger is
        // entry 4.
        const AddTriggerAction& trigger = As<AddTriggerAction>(running.queue[4]);
        EXPECT_EQ(trigger.Trigger, ActionType::BuildMine);
        EXPECT_THAT(As<GainResourceAction>(trigger.ActionToAdd).ResourcesAndAmounts,
                    ElementsAre(ResourceAndAmount{round == 4 ? Resource::PowerAmount : Resource::Score, 2}));
    }
}

TEST(Rounds, EndMakesEverythingUsableAgain) {
    for (bool inOrderOfPassing : {false, true}) {
        RunningGame running(4);
        Game& game = running.game;
        game.OptionalRules[OptionalRuleOptions::PassingPlayerOrder] = inOrderOfPassing;
        // The first to pass starts the next round either way. With the option the whole list is
        // taken over as 2, 0, 3, 1; without it play goes round the table from seat 2, giving 2, 3,
        // 0, 1.
        game.PassedPlayerOrder = {SeatId(2), SeatId(0), SeatId(3), SeatId(1)};
        running.player.HasPassed = true;
        const ActionPtr special = Do<ContinueAction>().OncePerRound();
        running.player.AdditionalActions = {special};
        // One action of each kind is used: a shared power action, a shared QIC action and the
        // player's own.
        for (const ActionPtr& used : {ActionPtr(game.PowerActions[1]), ActionPtr(game.QICActions[2]), special}) {
            used->Exhausted = true;
            used->ExhaustedPlayer = running.player.Id;
        }
        EndRound(running);

        EXPECT_EQ(running.Queue(), "RoundStart");
        if (inOrderOfPassing)
            EXPECT_THAT(game.CurrentPlayerOrder, ElementsAre(SeatId(2), SeatId(0), SeatId(3), SeatId(1)));
        else
            EXPECT_THAT(game.CurrentPlayerOrder, ElementsAre(SeatId(2), SeatId(3), SeatId(0), SeatId(1)));
        EXPECT_TRUE(game.PassedPlayerOrder.empty());
        EXPECT_FALSE(running.player.HasPassed);
        EXPECT_FALSE(special->Exhausted || game.PowerActions[1]->Exhausted || game.QICActions[2]->Exhausted);
        EXPECT_TRUE(special->ExhaustedPlayer.IsEmpty());
        // The logs are indexed by action and then by round. They keep the use in round 0 even
        // though the exhausted flags have just been cleared.
        EXPECT_TRUE(game.PowerActionUsedLog[1][0] && game.QICActionUsedLog[2][0]);
        EXPECT_FALSE(game.PowerActionUsedLog[0][0]);
        // The RoundStart from the first call is still waiting, and a round can't end while
        // anything is enqueued.
        EXPECT_THAT([&] { EndRound(running); }, ThrowsMessage<RulesError>("Still enqueued actions"));
    }
}

TEST(Rounds, LastRoundLeadsToTheFinalScoring) {
    RunningGame running(2);
    // Index 5 is the last of six rounds, so no further start is queued.
    running.game.CurrentRoundIndex = 5;
    running.game.PowerActions[6]->Exhausted = true;
    EndRound(running);
    EXPECT_EQ(running.Queue(), "ScoringAndEndGame");
    // The use is logged under action 6 and round 5, but the action stays exhausted because no
    // round follows that would need it.
    EXPECT_TRUE(running.game.PowerActionUsedLog[6][5] && running.game.PowerActions[6]->Exhausted);
}

TEST(Rounds, VessaPhaseBringsEverythingBack) {
    RunningGame running(2);
    Player& player = running.player;
    player.VessaformersInVessaArea = 2;
    player.Resources[Resource::PowerVessa] = 5;
    player.BrainstoneLocation = Player::BrainstoneInVessaArea;
    player.VessaTokensReturnToArea = Resource::Power2;
    // The conversions are queued from the highest hex to the lowest, 120, 75, 40, and not in the
    // order given here.
    player.VessaformerBitboard = Bitboard{120, 40, 75};
    const auto run = [&] {
        (void)ActionController::ExecuteVessaPhaseNonZivavAction(Do<VessaPhaseNonZivavAction>(), running.game, player,
                                                                running.nobody);
    };
    run();
    EXPECT_EQ(running.Queue(), "ConvertTransdim 120, ConvertTransdim 75, ConvertTransdim 40");
    EXPECT_EQ(player.Resources[Resource::Vessaformer], 2);
    // The 5 tokens from the Vessa area are part of these 9; they went to the bowl named by
    // VessaTokensReturnToArea.
    EXPECT_EQ(player.Resources[Resource::Power2], 9);
    EXPECT_EQ(player.Resources[Resource::PowerVessa], 0);
    EXPECT_EQ(player.BrainstoneLocation, 0);

    // A token is put back so that there is something to return when the bowl is refused. Power2
    // was accepted above, Power3 is not.
    player.Resources[Resource::PowerVessa] = 1;
    player.VessaTokensReturnToArea = Resource::Power3;
    EXPECT_THAT(run, ThrowsMessage<RulesError>("Power return not set correctly"));
}

TEST(Rounds, ZivavTakeTechTilesForPower) {
    struct Case {
        int power;
        int tiles;
        int powerLeft;
        const char* queue;
    };
    // A tile costs 4 power: 9 power pays for two tiles and leaves 1. With 4 power one tile would
    // be affordable, but taking none is allowed and keeps the power.
    const Case cases[] = {{9, 2, 1, "GainTechTile, GainTechTile, EndTurn"}, {4, 0, 4, "EndTurn"}};
    for (const Case& c : cases) {
        RunningGame running(2);
        running.player.Resources[Resource::PowerVessa] = c.power;
        running.Run(Do<ZivavVessaPhaseAction>());
        // A negative number is refused, and so are three tiles, which would cost 12. The question
        // stays open after a refusal, so it can be answered again.
        for (int wrong : {-1, 3})
            EXPECT_THAT([&] { running.Answer(wrong); }, ThrowsMessage<RulesError>("Not enough power in vessa area"));
        // The reply is stored and completed directly, so the queued tiles are not carried out
        // before the comparison.
        running.game.RoundDescription.IntegerReply = c.tiles;
        (void)ActionController::CompleteZivavVessaPhaseAction(running.game, running.player, running.nobody);
        EXPECT_EQ(running.Queue(), c.queue);
        EXPECT_EQ(running.player.Resources[Resource::PowerVessa], c.powerLeft);
    }

    RunningGame poor(2);
    poor.player.Resources[Resource::PowerVessa] = 3;
    poor.Run(Do<ZivavVessaPhaseAction>());
    // With 3 power not even one tile is affordable, so no question is left waiting.
    EXPECT_FALSE(poor.game.RoundDescription.ActionToComplete);
}

TEST(Rounds, ANewBoosterReplacesTheOldOne) {
    RunningGame running(2);
    Game& game = running.game;
    Player& player = running.player;
    const int freeStep = +SpecificRoundBooster::Income2Credits_FreeStep;
    const int perMine = +SpecificRoundBooster::IncomeOre_PassScore1PerMine;
    // Goes through the whole selection, so giving back the old booster and receiving the new one
    // both happen.
    const auto choose = [&](int booster) {
        running.Run(Do<SelectRoundBoosterAction>());
        running.Answer(booster);
    };
    choose(freeStep);
    EXPECT_EQ(player.AdditionalActions.size(), 1u);
    EXPECT_EQ(player.AdditionalIncomeActions.size(), 1u);
    player.AdditionalIncomeActions.clear();

    choose(perMine);
    // Changing boosters takes away the action that the old one had brought and leaves it without
    // an owner.
    EXPECT_TRUE(player.AdditionalActions.empty());
    EXPECT_EQ(player.TriggerActions[ActionType::Pass].size(), 1u);
    EXPECT_TRUE(game.RoundBoosters[freeStep].Owner.IsEmpty());
    EXPECT_EQ(game.RoundBoosters[perMine].Owner, player.Id);

    // The player may keep it.
    choose(perMine);
    // Still one trigger: keeping the same booster must not add its effect a second time.
    EXPECT_EQ(player.TriggerActions[ActionType::Pass].size(), 1u);

    game.RoundBoosters[freeStep].Owner = SeatId(1);
    // A number past the end of the list fails on the lookup itself, before any rule is applied.
    // The next two numbers do reach an entry and are refused by the rules.
    EXPECT_THROW(choose(12), std::out_of_range);
    EXPECT_THAT([&] { choose(freeStep); }, ThrowsMessage<RulesError>("Round booster already owned"));
    EXPECT_THAT([&] { choose(0); }, ThrowsMessage<RulesError>("Round booster index out of sync"));
}

}  // namespace
}  // namespace ulvar
