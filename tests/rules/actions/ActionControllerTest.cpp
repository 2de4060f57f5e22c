/*
 * Drives the ActionController through a RunningGame and checks in which order actions run, when
 * they are refused or skipped, and when the player is asked. Run goes on until an action needs a
 * decision, Answer gives the reply and lets the rest go on, and Queue names what still waits. Most
 * orders are therefore tested by placing a Stop where the run should halt and reading the queue
 * behind it. Where a test needs its own message port or an unusual state, it calls the controller
 * directly.
 */
#include "rules/actions/ActionController.h"

#include <gmock/gmock.h>

#include "rules/content/ContentBuilder.h"
#include "rules/content/FactionFactory.h"
#include "tests/support/BoardGame.h"
#include "tests/support/RunningGame.h"

namespace ulvar {
namespace {

using namespace content;
using testing::HasSubstr;
using testing::ThrowsMessage;

/// A decision: the run stops here, and the queue behind it can be read.
ActionPtr Stop() { return Do<SelectActionAction>(); }

// The players here start with 4 ore, so 99 is out of reach, and exchanges aren't counted towards
// it.
PreconditionPtr Impossible() { return Has({{Resource::Ore, 99}}, WithoutExchanges); }

TEST(ActionController, FollowUpsComeBeforeTriggersAndTriggersBeforeTheQueue) {
    RunningGame running(2);
    // Triggers run in reverse: the one listed last comes first. RoundEnd and Pass therefore show
    // up as "Pass, RoundEnd" below.
    running.player.TriggerActions.Set(ActionType::Continue, {Do<RoundEndAction>(), Do<PassAction>()});
    running.queue.Append(Do<PlayerTurnAction>());
    // Stop is the first follow-up and is already taken out when the run halts, so BurnPower leads
    // the remaining queue.
    running.Run(Do<ContinueAction>().Then(Stop(), Do<BurnPowerAction>()));
    EXPECT_EQ(running.Queue(), "BurnPower, Pass, RoundEnd, PlayerTurn");
}

TEST(ActionController, StopsWhenActionsBringThemselvesAbout) {
    RunningGame running(2);
    // Each Continue brings about the next one. Without a limit in the controller this run would
    // never return.
    running.player.TriggerActions.Set(ActionType::Continue, {Do<ContinueAction>()});
    EXPECT_THAT([&] { running.Run(Do<ContinueAction>()); }, ThrowsMessage<RulesError>(HasSubstr("come to an end")));
}

TEST(ActionController, ALostPlanetCountsAsAMine) {
    RunningGame running(2);
    running.player.TriggerActions.Set(ActionType::PlaceLostPlanet, {Do<RoundEndAction>()});
    // Stop is listed last and so is met first. Behind it wait Pass from this list and then
    // RoundEnd from the other, which shows that both lists fire and that those of the mine come
    // first.
    running.player.TriggerActions.Set(ActionType::BuildMine, {Do<PassAction>(), Stop()});
    running.Run(Do<PlaceLostPlanetAction>());
    running.Answer(-1);
    EXPECT_EQ(running.Queue(), "Pass, RoundEnd");
}

TEST(ActionController, VevuvuHoldQICBeforeTheirAcademyIsPaid) {
    RunningGame running(2);
    Player& player = running.player;
    FactionFactory::AddFactionToPlayer(running.game, player, Faction::Vevuvu);
    // Empties the queue after the faction is set up, so that only the steps of the academy decide
    // what is pending.
    running.queue.clear();
    // Takes a hex of the home planet's type from the bitboard, so the test doesn't depend on where
    // the map puts one.
    const int planet = Bitboard::bitscan(running.game.Map.PlanetTypeBitboards[player.HomePlanet]);
    PlaceStructure(running.game, player, planet, Structure::ResearchLab);
    player.Resources[Resource::ResearchLabs] = 1;
    player.Resources[Resource::Ore] = 6;
    running.Run(player.BuildAcademyAction);
    running.Answer({planet, 1});
    // The payment still waits for an answer, yet the restriction on QIC is already lifted. Were
    // the payment first, the flag would still be set here.
    EXPECT_EQ(running.Pending(), ActionType::SpendResource);
    EXPECT_FALSE(player.UnableToGainQIC);
}

TEST(ActionController, RoundScoringThatChargesPowerComesLast) {
    struct Case {
        int version;
        int round;
        const char* queue;
    };
    // Version and round decide together. In round 4 the gain goes behind PlayerTurn in version 33
    // but not in 32, and in round 5 it stays before PlayerTurn even in 33.
    const Case cases[] = {
        {33, 4, "Pass, PlayerTurn, GainResource"},
        {0, 0, "Pass, PlayerTurn, GainResource"},
        {32, 4, "Pass, GainResource, PlayerTurn"},
        {33, 5, "Pass, GainResource, PlayerTurn"},
    };
    for (const Case& c : cases) {
        RunningGame running(3);
        running.game.CurrentChallenge = ChallengeType::AllHailTheBugKing;
        running.game.NetworkGameInfos->Version = c.version;
        running.game.CurrentRoundIndex = c.round;
        // Pass is listed last and runs first in every case, so only the place of the gain changes.
        running.player.TriggerActions.Set(ActionType::Continue,
                                          {Gain({{Resource::Score, 2}}).From(Source::RoundScoring), Do<PassAction>()});
        running.queue.Append(Do<PlayerTurnAction>());
        running.Run(Do<ContinueAction>().Then(Stop()));
        EXPECT_EQ(running.Queue(), c.queue) << "version " << c.version << ", round " << c.round;
    }
}

TEST(ActionController, SkipsWhatIsQuietlyImpossible) {
    RunningGame running(2);
    // If the skipped action set off its triggers, this Stop would halt the run and
    // ActionToComplete would be set.
    running.player.TriggerActions.Set(ActionType::Continue, {Stop()});
    const ActionPtr skipped =
        Do<ContinueAction>().OncePerRound().If(Quietly(Impossible())).Then(Gain({{Resource::Ore, 1}}));
    running.Run(skipped);
    EXPECT_FALSE(running.game.RoundDescription.ActionToComplete);
    // An action that is used once per round takes the main action when it runs, as the next test
    // shows. Skipped, it leaves the main action free.
    EXPECT_FALSE(running.player.TakenMainAction);
    EXPECT_EQ(running.player.Resources[Resource::Ore], 4);
    // Being skipped still uses the action up for the round and leaves one entry in the history.
    // The follow-up gain is dropped, so the ore stays at 4.
    EXPECT_EQ(skipped->ExhaustedPlayer, running.player.Id);
    EXPECT_EQ(running.game.GameHistory.size(), 1u);

    // Without Quietly the same condition is an error instead of a skip.
    EXPECT_THAT([&] { running.Run(Do<ContinueAction>().If(Impossible())); },
                ThrowsMessage<RulesError>(HasSubstr("Blocked!")));
}

TEST(ActionController, RefusesWhatIsUsedUp) {
    RunningGame running(2);
    const ActionPtr special = Do<ContinueAction>().OncePerRound();
    running.Run(special);
    EXPECT_THAT([&] { running.Run(special); }, ThrowsMessage<RulesError>("Action already exhausted"));
    // The run of special has already taken the main action, although it wasn't marked with
    // AsMainAction.
    EXPECT_THAT([&] { running.Run(Do<ContinueAction>().AsMainAction()); },
                ThrowsMessage<RulesError>("Player has already taken main action"));
    // The controller is still called with the first seat's player, so the turn and the player no
    // longer match.
    running.game.CurrentPlayer = SeatId(1);
    EXPECT_THAT([&] { running.Run(Do<ContinueAction>()); }, ThrowsMessage<RulesError>("Current player out of sync"));
    // Pass has no step that completes it with a reply. Such a type is an error and isn't ignored.
    running.game.RoundDescription.ActionToComplete = Do<PassAction>();
    EXPECT_THAT([&] { ActionController::CompleteAction(running.game, running.player, running.nobody); },
                ThrowsMessage<RulesError>("Action of type PassAction not implemented."));
}

TEST(ActionController, OffersExchangesOnceBeforeAPayment) {
    // Gives back a function and not an action, so that each case builds a fresh action when its
    // turn comes.
    const auto spend = [](Resource resource, Enumerated id = Enumerated::None) {
        return [=]() -> ActionPtr { return Spend({{resource, 1}}).ChosenAs(id).From(Source::PassiveCharge); };
    };
    const auto move = [](Resource from) {
        return [=]() -> ActionPtr {
            return Do<MovePowerAction>()
                .With(&MovePowerAction::FromArea, from)
                .With(&MovePowerAction::ToArea, Resource::PowerVessa)
                .With(&MovePowerAction::Amount, 1);
        };
    };
    struct Case {
        std::function<ActionPtr()> payment;
        int version;
        bool offered;
    };
    // An offer needs a resource that exchanges can bring, so credits get one and score doesn't. A
    // payment that is itself an exchange, such as Exch4c1q, gets none in version 42 but did in 8,
    // while the power action Act3pw2t gets one. Moving a PowerToken gets one in version 9 and not
    // in 8.
    const Case cases[] = {
        {spend(Resource::Credits), 42, true},
        {spend(Resource::Score), 42, false},
        {spend(Resource::Vessaformer), 42, false},
        {spend(Resource::Credits, Enumerated::Exch4c1q), 42, false},
        {spend(Resource::Credits, Enumerated::Exch4c1q), 8, true},
        {spend(Resource::Credits, Enumerated::Act3pw2t), 42, true},
        {move(Resource::PowerToken), 9, true},
        {move(Resource::PowerToken), 8, false},
        {move(Resource::Power2), 42, false},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(&c - cases);
        RunningGame running(2);
        running.game.NetworkGameInfos->Version = c.version;
        // Gives the player something to pay with in the Vessaformer case, so that it tests the
        // offer and not a lack of means.
        running.player.Resources[Resource::Vessaformer] = 1;
        const ActionPtr payment = c.payment();
        running.Run(payment);
        // Compares pointers: what waits for the reply has to be this very payment.
        EXPECT_EQ(running.game.RoundDescription.ActionToComplete == payment, c.offered);
        if (!c.offered) continue;
        // While the exchanges are on offer, the payment also stands in the queue. The empty answer
        // chooses none, and the payment then runs without being offered exchanges again.
        EXPECT_EQ(running.Queue(), NameOf(payment->Type));
        running.Answer(std::vector<Enumerated>{});
        EXPECT_EQ(running.Queue(), "");
    }
}

TEST(ActionController, ChosenExchangesRunBeforeThePayment) {
    RunningGame running(2);
    // With 4 ore the payment of 5 can't be met yet. The exchange turns the one QIC into the fifth
    // ore, and both end at 0. In the other order the payment would fail.
    running.Run(Spend({{Resource::Ore, 5}}));
    running.Answer({Enumerated::Exch1q1o});
    EXPECT_EQ(running.player.Resources[Resource::QIC], 0);
    EXPECT_EQ(running.player.Resources[Resource::Ore], 0);
}

TEST(ActionController, AsksAboutOptionalActionsOnlyWhereThereIsAChoice) {
    // Counts the questions, which the port of RunningGame wouldn't reveal.
    struct Questions : IUlvarMessageManager {
        int asked = 0;
        void InteractionOptional(const Guid&, const ActionPtr&) override { ++asked; }
    };
    const auto advance = [](ResearchArea area) {
        return Do<AdvanceResearchAction>()
            .With(&AdvanceResearchAction::restrictedTrack, true)
            .With(&AdvanceResearchAction::trackIndex, area)
            .Optional();
    };
    const auto money = [] { return Gain({{Resource::Credits, 1}}); };
    struct Case {
        const char* name;
        ActionPtr action;
        bool asks;
        bool taken;
    };
    // An impossible action is declined without a question. The mine and the plain step are
    // accepted without one. A gain and the step to the top of a track are put to the player.
    const Case cases[] = {
        {"a gain", money().Optional(), true, false},
        {"impossible", money().Optional().If(Impossible()), false, false},
        {"a mine", BuildMine().Optional(), false, true},
        {"the top of a track", advance(ResearchArea::Economy), true, false},
        {"a step on a track", advance(ResearchArea::Science), false, true},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.name);
        RunningGame running(2);
        // Makes the next step on Economy the one to the top, while Science stays lower.
        running.player.ResearchLevels[ResearchArea::Economy] = 4;
        Questions port;
        ActionController::CheckAndExecuteAction(c.action, running.game, running.player, port);
        // Compares a count with a bool, so being asked twice fails as well.
        EXPECT_EQ(port.asked, c.asks);
        // Where a question was asked nobody has answered yet, and the reply is still false.
        EXPECT_EQ(running.game.RoundDescription.BooleanReply, c.taken);
    }
}

TEST(ActionController, OptionalActionsRunOnlyOnAYes) {
    RunningGame running(2);
    const ActionPtr gain = Do<ContinueAction>().Optional().Then(Gain({{Resource::Ore, 1}}));
    // The yes stands between two noes, so the last round also shows that an earlier yes isn't
    // remembered.
    for (bool yes : {false, true, false}) {
        running.Run(gain);
        running.Answer(yes);
    }
    EXPECT_EQ(running.player.Resources[Resource::Ore], 5);
    // The questions, the action and its gain.
    EXPECT_EQ(running.game.GameHistory.size(), 5u);
}

TEST(ActionController, QueuesChoicesInTheirOrder) {
    using enum Enumerated;
    RunningGame running(4);
    Game& game = running.game;
    const auto choose = [&](const std::vector<Enumerated>& choices, bool insertToTop) {
        ActionController::AddToEnumsToEnqueuedActions(game, running.player, choices, insertToTop);
    };
    // These two are found through the player: one by its source Faction, the other by the id given
    // with ChosenAs.
    running.player.AdditionalActions = {Do<PlaceSpaceStationAction>().From(Source::Faction),
                                        Gain({{Resource::Knowledge, 3}}).ChosenAs(AdvancedTechKnowledge3)};
    choose({PlayerBuildMine, EndTurn}, false);
    // Three choices put on top keep their own order among themselves and don't end up reversed.
    choose({PlayerFactionExhaustableAction, Act7pw3k, Act4qTech}, true);
    choose({AdvancedTechKnowledge3, Pass}, false);
    EXPECT_EQ(running.Queue(),
              "PlaceSpaceStation, SpendResource, SpendResource, BuildMine, EndTurn, GainResource, Pass");
    // The queue calls both of these SpendResource. Only the pointers tell which action of the game
    // was taken.
    EXPECT_EQ(running.queue[1], game.PowerActions[6]);
    EXPECT_EQ(running.queue[2], game.QICActions[2]);
    EXPECT_EQ(running.queue[3], running.player.BuildMineAction);

    // A choice that the player does not have refuses the whole list.
    const std::string before = running.Queue();
    // The missing choice stands between two valid ones. As the queue is the same afterwards, the
    // list is checked before anything is added.
    for (Enumerated missing : {None, PlayerBooster, ChallengeAct3p2range, Exch4c1q, static_cast<Enumerated>(56)})
        EXPECT_THAT(
            [&] {
                choose({Pass, missing, Pass}, false);
            },
            ThrowsMessage<RulesError>("Don't have action defined for this enum"));
    EXPECT_EQ(running.Queue(), before);
}

TEST(ActionController, ToolsMayFillUpAndSkip) {
    RunningGame running(2, GamePhase::ActionPhase);
    const std::vector<Enumerated> choices{Enumerated::MaxResources, Enumerated::MaxPower,
                                          Enumerated::Skip_OnlyForPlanning};
    // One such choice is enough, also behind an ordinary one.
    for (Enumerated choice : choices) EXPECT_TRUE(ActionController::HoldsToolChoice({Enumerated::Pass, choice}));
    EXPECT_FALSE(ActionController::HoldsToolChoice({Enumerated::Pass, Enumerated::EndTurn}));

    running.Run(Do<PlayerTurnAction>());
    running.Answer(choices);
    // Skipping counts as the main action but doesn't end the turn: the same player is asked for
    // PlayerTurn again, now with full resources.
    EXPECT_TRUE(running.player.TakenMainAction);
    EXPECT_EQ(running.player.Resources[Resource::Credits], 30);
    EXPECT_EQ(running.player.Resources[Resource::Knowledge], 15);
    EXPECT_EQ(running.player.Resources[Resource::Power3], 50);
    EXPECT_EQ(running.Pending(), ActionType::PlayerTurn);
}

}  // namespace
}  // namespace ulvar
