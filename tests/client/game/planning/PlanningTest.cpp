#include "client/commands/core/Lifecycle.h"
#include "client/commands/display/Advice.h"
#include "client/core/Texts.h"
#include "client/game/actions/BoardFilters.h"
#include "client/game/planning/Plans.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Games.h"
#include "client/stage/Surfaces.h"
#include "rules/engine/AskAgain.h"
#include "rules/model/Json.h"
#include "tests/client/support/OnlineRoomTest.h"
#include "tests/client/support/PlayedGame.h"

namespace ulvar {
namespace {

/// So many have taken their first booster.
std::function<bool(const Game&)> IsChosenBy(int count) {
    return [count](const Game& game) {
        const auto isTaken = [](const RoundBooster& booster) { return !booster.Owner.IsEmpty(); };
        return game.GamePhase == GamePhase::SelectInitialBoosters && game.AwaitingEndTurnFromPlayers.empty() &&
               std::ranges::count_if(game.RoundBoosters, isTaken) == count;
    };
}

/// An online game in round 4, in which somebody else is at turn.
class PlanningTest : public OnlineRoomTest {
protected:
    struct Dialog : ports::YesNoActionPanelManager {
        Promise<bool> Show(const QString& text) override {
            asked.push_back(text.toStdString());
            if (onAsked) onAsked();
            return Resolved(answer);
        }
        Promise<bool> ShowYesFirst(const QString& text) override {
            if (!isReplaced) return Show(text);
            const Deferred<bool> answered;
            FrameLoop::Instance().After(0.1, nullptr, [answered] { answered.Reject(false); });
            return answered;
        }
        void Init(const Question& question) override { told = question.Text; }
        std::function<void()> onAsked;
        QString told;
        std::vector<std::string> asked;
        bool answer = true;
        /// Something else takes the place of the questions about plans.
        bool isReplaced = false;
    } dialog;
    std::vector<std::string> sent;

    Game& PlanATurn() {
        Game& real = OpenOnline("round-4");
        PlanATurnIn(real);
        return real;
    }
    void PlanATurnIn(Game& real) {
        GoOnTo(real, real.PlayerGuidsSorted[2]);
        room.Bar.SetCallToAction("Juno is playing", true);
        loop.RunFor(0.2);
        SavePicture("planning-offered");
        Click("Plan");
        loop.RunFor(1);
        EXPECT_TRUE(room.Planning.Planning());
    }
    void Pass() {
        Click("Pass");
        loop.RunFor(0.5);
        const auto free =
            std::ranges::find_if(Current().RoundBoosters, [](const auto& tile) { return tile.Owner.IsEmpty(); });
        Click("Booster" + QString::number(free->Id));
        loop.RunFor(0.2);
        Click("Confirm");
        loop.RunFor(0.5);
    }
    /// The last seat has chosen, and the one before it is asked.
    Game& OpenWhileBoostersAreTaken(int seat) {
        Game& real = OpenOnline(PlayedUntil(IsChosenBy(1), 7), seat);
        LetTimeRun(real);
        return real;
    }
    bool CanPlan() const { return std::ranges::count(room.Bar.Asides(), "Plan", &BarButton::Name) > 0; }

    PlanningTest() {
        platform.On(GameCalls::SendOfflineActions, [this](const SendOfflineActionsSignal& plan) {
            sent.push_back(*plan.SerializedAiActionHolderList);
            return Resolved(EmptySignal());
        });
    }
};

TEST_F(PlanningTest, ATurnIsPlannedOnACopyAndPlayedWhenItComes) {
    Game& real = PlanATurn();
    EXPECT_NE(services.Games.CurrentGameGuid(), real.Id);
    const int told = room.History.Lines()->rowCount();
    Look("planning");
    Pass();
    Look("planning-done");
    EXPECT_EQ(room.History.Lines()->rowCount(), told) << "nothing has happened";

    room.Research.Show();
    Look("planning-panel");
    GoOnTo(real, account.id);
    Look("planning-own-turn");
    EXPECT_TRUE(Find("Your turn"));
    dialog.onAsked = [&] {
        if (services.Games.CurrentGameGuid() != real.Id) return;
        EXPECT_EQ(room.Bar.Title(), "Your turn") << "what lies below the question";
        EXPECT_FALSE(CanPlan());
    };
    Click("OwnTurn");
    loop.RunFor(1);

    EXPECT_EQ(services.Games.CurrentGameGuid(), real.Id);
    EXPECT_FALSE(room.Research.Shown()) << "they want to see the game";
    EXPECT_EQ(services.Games.Games.size(), 1u) << "the copy is gone";
    EXPECT_EQ(dialog.asked,
              std::vector<std::string>{"You have planned this for your turn: pass. Do you want to play it now?"});
    EXPECT_TRUE(Current().Players[account.id].HasPassed);
    EXPECT_FALSE(room.Planning.Executing()) << "hints come again";
    EXPECT_TRUE((*Current().StoredOfflineActions)[account.id].empty());
    EXPECT_EQ(sent.size(), 2u) << "saved, and dropped when it was played";
}

TEST_F(PlanningTest, WhoeverSaysNoToAPlanIsNotAskedAgainAfterUndo) {
    Game& real = PlanATurn();
    Pass();
    GoOnTo(real, account.id);
    dialog.answer = false;
    Click("OwnTurn");
    loop.RunFor(1);
    ASSERT_EQ(dialog.asked.size(), 1u);

    Pass();
    ASSERT_TRUE(room.Screen.CanUndo());
    room.Screen.OnUndoClicked();
    loop.RunFor(1);
    EXPECT_FALSE(Current().Players[account.id].HasPassed);
    EXPECT_EQ(dialog.asked.size(), 1u);
}

TEST_F(PlanningTest, AGameThatIsLoadedAnewKeepsItsPlan) {
    struct SlowDownload : ports::GameByTurnstepDownloader {
        Promise<GamePtr> GetGame(const Guid&) override { return Deferred<GamePtr>(); }
    } download;
    Game& real = PlanATurn();
    Pass();
    GoOnTo(real, account.id);
    dialog.onAsked = [] { MessageManager::Instance().LoadAnew(); };
    Click("OwnTurn");
    loop.RunFor(1);
    EXPECT_EQ(dialog.asked.size(), 1u);
    EXPECT_EQ((*real.StoredOfflineActions)[account.id].size(), 2u);
}

TEST_F(PlanningTest, NobodyTakesABoosterInAPlanButThePlanner) {
    for (const bool hasChosen : {false, true}) {
        Game& real = OpenWhileBoostersAreTaken(hasChosen ? 3 : 0);
        Click("Plan");
        loop.RunFor(2);
        ASSERT_NE(services.Games.CurrentGameGuid(), real.Id);
        EXPECT_EQ(Current().AwaitingInputFromPlayers, std::vector{account.id});
        EXPECT_EQ(Current().GamePhase, hasChosen ? GamePhase::ActionPhase : GamePhase::SelectInitialBoosters);
        for (std::size_t i = 0; i < real.RoundBoosters.size(); i++) {
            EXPECT_EQ(Current().RoundBoosters[i].Owner, real.RoundBoosters[i].Owner);
        }
        const QString time = room.Timer.property("text").toString();
        EXPECT_TRUE(time.contains("29:")) << "the time of the others: " << time.toStdString();
        Look(hasChosen ? "planning-first-turn" : "planning-booster");
    }
}

TEST_F(PlanningTest, APlanThatHasNotBegunHasWhatOthersDoMeanwhile) {
    Game& real = OpenWhileBoostersAreTaken(0);
    Click("Plan");
    loop.RunFor(2);
    QuestionPort port(real);
    RandomPlayer others;
    GameLogicController::AskAgain(real, real.AwaitingInputFromPlayers.front(), port);
    while (!IsChosenBy(2)(real)) Answer(real, port.TakeQuestion(), others, port);
    Q_EMIT services.Games.turnCompleted(real.Id);
    loop.RunFor(0.1);
    EXPECT_TRUE(IsChosenBy(2)(Current()));
    EXPECT_EQ(Current().AwaitingInputFromPlayers, std::vector{account.id});

    while (!Contains(real.AwaitingInputFromPlayers, account.id)) Answer(real, port.TakeQuestion(), others, port);
    Q_EMIT services.Games.turnCompleted(real.Id);
    loop.RunFor(1);
    EXPECT_FALSE(room.Planning.Planning()) << "there is nothing to keep, and it is the planner's turn";
    EXPECT_EQ(services.Games.CurrentGameGuid(), real.Id);
}

TEST_F(PlanningTest, WhoeverLeavesAPlanFindsTheMenu) {
    struct Transitions : ports::TransitionQueueManager {
        Promise<> Play(const QString& name) override { return last = name, Resolved(); }
        QString last;
    } transitions;
    const std::function<void()> waysOut[]{[this] { room.Screen.ToRunningGamesClicked(); },
                                          [] { Lifecycle::CloseGameAndGoToMainMenu(); }};
    for (const auto& leave : waysOut) {
        PlanATurn();
        leave();
        loop.RunFor(1);
        EXPECT_EQ(transitions.last, "ExitSideBars") << "the board doesn't come back";
        EXPECT_FALSE(room.Planning.Planning());
        EXPECT_TRUE(services.Games.CurrentGameGuid().IsEmpty());
        EXPECT_EQ(services.Games.Games.size(), 1u) << "the copy is gone";
    }
    EXPECT_TRUE(dialog.asked.empty()) << "nothing was planned";
}

TEST_F(PlanningTest, WhoeverHasPassedHasNothingToPlan) {
    Game& game = OpenOnline("round-4");
    game.AwaitingInputFromPlayers = {game.PlayerGuidsSorted[2]};
    for (const int round : {0, 3, Game::LastRound}) {
        for (const bool hasPassed : {false, true}) {
            game.CurrentRoundIndex = round;
            game.Players[account.id].HasPassed = hasPassed;
            room.Bar.SetCallToAction("Juno is playing", true);
            EXPECT_EQ(CanPlan(), !hasPassed) << round;
        }
    }
}

TEST_F(PlanningTest, ATurnBeginsWhenItsQuestionIsPut) {
    Game& game = OpenOnline("round-4");
    const std::vector<Guid> awaited = std::exchange(game.AwaitingInputFromPlayers, {game.PlayerGuidsSorted[2]});
    room.Bar.SetCallToAction("Juno is playing", true);
    room.Players.UpdatePlayerInfos();
    loop.RunFrame();
    EXPECT_TRUE(CanPlan());
    Dispatcher::Instance().SetMessagePlaybackPause(true);  // as while Juno's move is shown
    game.AwaitingInputFromPlayers = awaited;
    room.Screen.LoadInteraction(services.Games.CurrentGame().Data);
    room.Players.UpdatePlayerInfos();
    loop.RunFrame();
    EXPECT_FALSE(CanPlan());
    EXPECT_FALSE(room.Players.strip(0)->IsAwaited());
    Dispatcher::Instance().SetMessagePlaybackPause(false);
    loop.RunFor(0.2);
    EXPECT_TRUE(room.Players.strip(0)->IsAwaited());
}

TEST_F(PlanningTest, ASecondPressOnEndTurnPlansNothing) {
    Game& game = OpenOnline("round-4");
    room.Commit.Activate(account.id);
    loop.RunFor(0.2);
    const QPointF place = MiddleOf(*Find("EndTurn"));
    room.Commit.Deactivate();
    game.AwaitingInputFromPlayers = {game.PlayerGuidsSorted[2]};
    room.Bar.SetCallToAction("Juno is playing", true);
    loop.RunFor(0.2);
    EXPECT_FALSE(Surfaces(scene.Window()).Gets(*Find("Plan"), place));
}

TEST_F(PlanningTest, APlanThatWasSavedWithoutALineIsSentWhenItIsBack) {
    PlanATurn();
    Click("Pass");
    loop.RunFor(0.5);
    bool isOnline = false;
    platform.On(GameCalls::SendOfflineActions, [&](const SendOfflineActionsSignal& plan) {
        if (!isOnline) return Rejected(EmptySignal());
        sent.push_back(*plan.SerializedAiActionHolderList);
        return Resolved(EmptySignal());
    });
    const QtMessageHandler strict = qInstallMessageHandler([](auto...) {});
    room.Planning.SavePlannedAction();
    loop.RunFor(1);
    qInstallMessageHandler(strict);
    isOnline = true;
    for (int times = 0; times < 2; ++times) ports::LPManager::Instance().HandleMessage(ports::LineIsBack(), false);
    EXPECT_EQ(sent, std::vector{ToJson((*Current().StoredOfflineActions)[account.id])});
}

TEST_F(PlanningTest, OfTwoPlansTheNewerOneCountsWhicheverAnswerComesFirst) {
    std::vector<Deferred<EmptySignal>> answers;
    platform.On(GameCalls::SendOfflineActions, [&](const SendOfflineActionsSignal& plan) {
        sent.push_back(*plan.SerializedAiActionHolderList);
        return answers.emplace_back();
    });
    Game& real = PlanATurn();
    Click("Pass");
    loop.RunFor(0.5);
    room.Planning.stop();
    loop.RunFor(1);
    PlanATurnIn(real);
    room.Screen.OnUndoClicked();
    loop.RunFor(1);
    room.Planning.stop();
    loop.RunFor(1);
    ASSERT_EQ(sent.size(), 2u);
    answers[1].Resolve();
    const QtMessageHandler strict = qInstallMessageHandler([](auto...) {});
    answers[0].Reject();
    qInstallMessageHandler(strict);
    ports::LPManager::Instance().HandleMessage(ports::LineIsBack(), false);
    EXPECT_EQ(sent.size(), 2u) << "the first one is sent again";
}

TEST_F(PlanningTest, NobodyLosesAPlanWithoutAnAnswer) {
    const std::function<void()> waysOut[]{[this] { room.Screen.ToRunningGamesClicked(); },
                                          [this] { Click("EndTurn"); }};
    for (const auto& leave : waysOut) {
        dialog.isReplaced = false;
        PlanATurn();
        Pass();
        const QList<BarButton> offered = room.Bar.Asides();
        dialog.isReplaced = true;
        leave();
        loop.RunFor(1);
        EXPECT_TRUE(room.Planning.Planning()) << "nobody has said that they want to go";
        EXPECT_EQ(room.Bar.Title(), "Planned: pass");
        EXPECT_EQ(room.Bar.Asides(), offered);
    }
    Game& real = *GameHolder::PlayedGameOrNull()->Data;
    const std::vector<AIActionHolder>& saved = (*real.StoredOfflineActions)[account.id];
    EXPECT_EQ(saved.size(), 2u);
    room.Planning.stop();
    loop.RunFor(1);
    GoOnTo(real, account.id);
    room.Screen.LoadInteraction(services.Games.CurrentGame().Data);
    loop.RunFor(1);
    EXPECT_EQ(saved.size(), 2u) << "whether to play it";
    EXPECT_TRUE(Find("Mine")->isEnabled()) << "the turn begins by hand";

    dialog.isReplaced = false;
    dialog.asked.clear();
    real.GamePhase = GamePhase::PassiveCharging;
    room.Planning.ExecutePlanning();
    EXPECT_TRUE(dialog.asked.empty()) << "it waits for the turn";
    EXPECT_EQ(saved.size(), 2u);
}

/// The player plans to pass with the first free booster, and somebody else moves.
TEST_F(PlanningTest, APlanIsLaidAnewOverWhatOthersDo) {
    for (const bool isTaken : {false, true}) {
        SCOPED_TRACE(isTaken);
        Game& real = PlanATurn();
        Click("Pass");
        loop.RunFor(0.5);
        const auto free =
            std::ranges::find_if(real.RoundBoosters, [](const auto& tile) { return tile.Owner.IsEmpty(); });
        Click("Booster" + QString::number(free->Id));
        loop.RunFor(0.2);
        Click("Confirm");
        loop.RunFor(0.5);
        ASSERT_TRUE(Current().Players[account.id].HasPassed);

        Player& other = real.Players[real.PlayerGuidsSorted[2]];
        other.Resources[Resource::Credits] = 1;
        if (isTaken) free->Owner = other.Id;
        GoOnTo(real, other.Id);
        Look(isTaken ? "planning-lost" : "planning-anew");
        ASSERT_NE(services.Games.CurrentGameGuid(), real.Id);
        EXPECT_EQ(Current().Players[other.Id].Resources[Resource::Credits], 1);
        EXPECT_TRUE(Current().Players[account.id].HasPassed);
        EXPECT_EQ(dialog.told,
                  isTaken ? "This is no longer possible: take a round booster. Your plan ends before it." : "");
        EXPECT_TRUE(room.Screen.CanUndo());
        room.Planning.stop();
        loop.RunFor(1);
        EXPECT_EQ((*real.StoredOfflineActions)[account.id].size(), isTaken ? 1u : 2u);
    }
}

TEST_F(PlanningTest, OthersMovesTakeNothingOutOfThePlannersHand) {
    const auto chooseSite = [&] {
        Click("Mine");
        const BoardFilters::Offers sites = BoardFilters::Mines(Current(), Current().Players[account.id]);
        board.Click(*Hexes(sites.Open | sites.AfterExchange).begin(), {});
    };
    const auto chooseExchange = [&] {
        room.Exchange.Show();
        loop.RunFor(0.5);
        Click("Exch1q1o");
    };
    const auto canCommit = [&] { return room.Bar.Commit().Enabled; };
    const struct {
        const char* What;
        std::function<void()> Begin;
        std::function<bool()> IsStillThere;
    } cases[]{
        {"a building", chooseSite, [&] { return room.Bar.IsSelecting(); }},
        {"an exchange", chooseExchange, [&] { return room.Exchange.CanConfirm(); }},
        {"a power action", [&] { room.SharedActions.open("Act4pw7c"); }, canCommit},
        {"a large panel", [&] { room.Research.Show(); }, [&] { return room.Research.InView(); }},
    };
    for (const auto& [what, begin, isStillThere] : cases) {
        SCOPED_TRACE(what);
        Game& real = PlanATurn();
        begin();
        loop.RunFor(0.5);
        ASSERT_TRUE(isStillThere());
        const Guid other = real.PlayerGuidsSorted[2];
        real.Players[other].Resources[Resource::Credits] = 1;
        GoOnTo(real, other);
        EXPECT_EQ(Current().Players[other].Resources[Resource::Credits], 1) << "the plan goes on from there";
        EXPECT_TRUE(isStillThere());
        GoOnTo(real, account.id);
        EXPECT_FALSE(room.Planning.Planning()) << "nothing has been planned, and the turn has come";
        EXPECT_TRUE(isStillThere());
    }
}

TEST_F(PlanningTest, AWarningStaysOpenWhileOthersMove) {
    Game& real = PlanATurn();
    room.Dialog.ShowMessage({.Title = "Special action left", .DisplayOnly = true, .Warning = true});
    GoOnTo(real, real.PlayerGuidsSorted[2]);
    EXPECT_TRUE(room.Dialog.IsWarning());
}

/// Burnt tokens are lost for the whole game, and power may have come since the plan was made.
TEST_F(PlanningTest, NoMoreIsBurntThanThePriceTakes) {
    Game& game = OpenOnline("round-4");
    Player& me = game.Players[account.id];
    const std::vector<AIActionHolder> plan{
        {MoveKind::RequestCompleteEnumList, 0, {+Enumerated::Act4pw7c}},
        {MoveKind::RequestCompleteEnumList, 0, {+Enumerated::PlayerBurn, +Enumerated::PlayerBurn}}};
    for (const int power : {1, 2, 3, 4, 6}) {
        me.Resources[Resource::Power2] = 4;
        me.Resources[Resource::Power3] = power;
        const Plans::Fitted fitted = Plans::Fit(game, account.id, plan);
        const std::size_t burns = std::max(0, 4 - power);
        EXPECT_EQ(fitted.Lost.empty(), burns <= 2) << power;
        EXPECT_EQ(fitted.Moves.size() < 2 ? 3 : fitted.Moves[1].Arguments.size(), burns) << power;
    }
}

/// Somebody else takes what the player has planned to take: in time, or while the player is asked whether to play it.
TEST_F(PlanningTest, WhatTheRulesRefuseIsDroppedFromThePlan) {
    enum { PowerAction, Booster, BoosterTooLate };
    for (const int lost : {PowerAction, Booster, BoosterTooLate}) {
        SCOPED_TRACE(lost);
        Game& game = OpenOnline("round-4");
        LetTimeRun(game);
        AIActionHolder pass{.ActionIdentifier = MoveKind::RequestCompleteEnumList};
        pass.Arguments = {+Enumerated::Pass};
        AIActionHolder take{.ActionIdentifier = MoveKind::RequestCompleteInteger};
        const auto free =
            std::ranges::find_if(game.RoundBoosters, [](const auto& tile) { return tile.Owner.IsEmpty(); });
        take.Arguments = {static_cast<int>(free - game.RoundBoosters.begin())};
        AIActionHolder act{.ActionIdentifier = MoveKind::RequestCompleteEnumList};
        act.Arguments = {+Enumerated::Act4pw7c};
        const AIActionHolder pay{.ActionIdentifier = MoveKind::RequestCompleteEnumList};
        const std::vector plan = lost == PowerAction ? std::vector{act, pay} : std::vector{pass, take};
        game.StoredOfflineActions->Set(account.id, plan);
        dialog.asked.clear();
        dialog.told.clear();
        const Guid& other = game.PlayerGuidsSorted[2];
        const std::vector<Guid> awaited = std::exchange(game.AwaitingInputFromPlayers, {other});
        const Guid current = std::exchange(game.CurrentPlayer, other);
        const auto lose = [&] {
            free->Owner = other;
            for (const auto& action : game.PowerActions) action->Exhausted = true;
        };
        dialog.onAsked = [&, isLate = lost == BoosterTooLate] {
            EXPECT_FALSE(room.Dialog.Shown()) << "help below the question";
            if (isLate) lose();
        };
        if (lost != BoosterTooLate) lose();
        room.Bar.SetCallToAction("Juno is playing", true);
        EXPECT_EQ(room.Bar.Text().contains("no longer possible: take a "), lost != BoosterTooLate);

        game.AwaitingInputFromPlayers = awaited;
        game.CurrentPlayer = current;
        ShowHelp(account.id, InGameHelpType::IncomePhase);
        EXPECT_TRUE(room.Dialog.Shown());
        room.Screen.LoadInteraction(services.Games.CurrentGame().Data);
        // The log tells what was wrong.
        const QtMessageHandler strict = qInstallMessageHandler([](auto...) {});
        loop.RunFor(3);
        qInstallMessageHandler(strict);
        EXPECT_TRUE((*Current().StoredOfflineActions)[account.id].empty());
        EXPECT_EQ(dialog.asked.size(), lost != PowerAction) << "whether to play it";
        EXPECT_EQ(Current().Players[account.id].HasPassed, lost == Booster);
        if (lost == Booster) {
            EXPECT_EQ(dialog.asked.back(),
                      "This is no longer possible: take a round booster. Your plan ends before it.\n\n"
                      "You have planned this for your turn: pass. Do you want to play it now?");
            EXPECT_EQ(room.Bar.Title(), "Choose a round booster");
        } else {
            EXPECT_TRUE(dialog.told.contains("no longer possible"));
            EXPECT_TRUE((*room.Screen.LastStadium()->StoredOfflineActions)[account.id].empty())
                << "whoever takes moves back isn't told again";
            EXPECT_TRUE(Find("Mine")->isEnabled()) << "the turn begins anew";
        }
    }
}

TEST_F(PlanningTest, WhoeverHearsOfALossInThePlanIsNotToldAgain) {
    Game& real = OpenOnline("round-4");
    AIActionHolder act{.ActionIdentifier = MoveKind::RequestCompleteEnumList};
    act.Arguments = {+Enumerated::Act4pw7c};
    real.StoredOfflineActions->Set(account.id, {act, {.ActionIdentifier = MoveKind::RequestCompleteEnumList}});
    for (const auto& action : real.PowerActions) action->Exhausted = true;
    PlanATurnIn(real);
    EXPECT_TRUE(std::exchange(dialog.told, {}).contains("no longer possible"));
    GoOnTo(real, account.id);
    loop.RunFor(1);
    EXPECT_TRUE(Find("Mine")->isEnabled()) << "the turn has begun";
    EXPECT_EQ(dialog.told, "");
    EXPECT_EQ(sent, std::vector<std::string>{"[]"});
}

TEST_F(PlanningTest, PlanningGoesOnFromTheSavedPlan) {
    enum Change { Nothing, Undone, Changed, Refused };
    for (const Change change : {Nothing, Undone, Changed, Refused}) {
        SCOPED_TRACE(change);
        Game& real = PlanATurn();
        std::vector<AIActionHolder>& saved = (*real.StoredOfflineActions)[account.id];
        EXPECT_FALSE(room.Commit.TakesPress()) << "there is nothing to keep";
        Click("Pass");
        loop.RunFor(0.5);
        EXPECT_TRUE(room.Commit.TakesPress()) << "half a plan is one, too";
        room.Planning.stop();
        loop.RunFor(1);
        EXPECT_EQ(saved.size(), 1u);
        EXPECT_EQ(room.Bar.Text(), "<check>&nbsp; Planned for your turn: pass");

        PlanATurnIn(real);
        EXPECT_TRUE(Current().Players[account.id].HasPassed);
        EXPECT_EQ(room.Bar.Title(), "Choose a round booster");
        if (change == Nothing) Look("planning-goes-on");
        if (change == Undone) {
            room.Screen.OnUndoClicked();
            loop.RunFor(1);
            EXPECT_FALSE(Current().Players[account.id].HasPassed);
            dialog.isReplaced = true;
            room.Planning.stop();
            loop.RunFor(1);
            EXPECT_TRUE(Find("Plan")->isEnabled()) << "nobody has answered, so they can press it again";
            dialog.isReplaced = false;
        } else if (change != Nothing) {
            const auto free =
                std::ranges::find_if(real.RoundBoosters, [](const auto& tile) { return tile.Owner.IsEmpty(); });
            Click("Booster" + QString::number(free->Id));
            loop.RunFor(0.2);
            Click("Confirm");
            loop.RunFor(0.5);
        }
        dialog.answer = change != Refused;
        dialog.asked.clear();
        room.Planning.stop();
        loop.RunFor(1);
        EXPECT_EQ(dialog.asked.size(), change != Nothing) << "nothing else has to be decided";
        EXPECT_EQ(saved.size(), change == Undone ? 0u : change == Changed ? 2u : 1u);
        EXPECT_EQ(sent.back() == "[]", change == Undone);
    }
}

TEST_F(PlanningTest, NobodyPlansWhatOthersAreAsked) {
    for (const ActionType type : {ActionType::SelectAction, ActionType::GainTerranResources}) {
        SCOPED_TRACE(NameOf(type));
        const auto isAsked = [&](const Game& game) {
            const ActionPtr& asked = game.RoundDescription.ActionToComplete;
            return game.GamePhase != GamePhase::ActionPhase && game.CurrentRoundIndex >= 0 && asked &&
                   asked->Type == type && game.GamePhase != GamePhase::PassiveCharging;
        };
        GamePtr game;
        for (int seed = 1; !game || game->MetaGameInfos.GameEnded; ++seed) game = PlayedUntil(isAsked, seed);
        const Guid asked = game->AwaitingInputFromPlayers.front();
        const int seat = static_cast<int>(IndexOf(game->PlayerGuidsSorted, asked));

        Game& others = OpenOnline(CopyToPlayOn(*game), (seat + 1) % 4);
        LetTimeRun(others);
        Click("Plan");
        loop.RunFor(2);
        EXPECT_NE(services.Games.CurrentGameGuid(), others.Id);
        EXPECT_EQ(Current().AwaitingInputFromPlayers, std::vector{account.id}) << "not what somebody else is asked";
        room.Planning.stop();
        loop.RunFor(1);
    }
}

TEST_F(PlanningTest, PlanningBeginsAfterTheMovesThatAreBeingShown) {
    struct Move : ICommand {
        explicit Move(Deferred<> end) : end(std::move(end)) {}
        Promise<> Execute() override { return end; }
        Deferred<> end;
    };
    for (const bool isOwnTurn : {false, true}) {
        Game& real = OpenWhileBoostersAreTaken(0);
        const Deferred<> shown;
        for (int moves = 0; moves < 2; ++moves) Dispatcher::Instance().TryDisplay(std::make_shared<Move>(shown));
        loop.RunFor(0.2);
        Click("Plan");
        loop.RunFor(0.2);
        EXPECT_FALSE(Find("Plan")->isEnabled()) << "it has been pressed";
        EXPECT_FALSE(room.Planning.Planning());
        // The moves say who is at turn, and each takes the offer away for a moment.
        room.Bar.SetCallToAction({}, false);
        if (isOwnTurn) real.AwaitingInputFromPlayers = {account.id};
        shown.Resolve();
        loop.RunFor(1);
        EXPECT_EQ(room.Planning.Planning(), !isOwnTurn);
        EXPECT_FALSE(room.Planning.IsPressedAhead());
    }
}

}  // namespace
}  // namespace ulvar
