/*
 * Checks that somebody who waits can plan a turn on a copy of the running game, save it and have
 * it played when the turn comes. PlanATurn opens the game, gives the turn to another seat and
 * presses "Plan"; Pass and TakeBooster then act on the copy, and Finish ends the plan. BeginTurn
 * needs the real game to be current again, makes it the account's turn and loads the interaction,
 * which brings up the question about the saved plan. The fake dialog keeps what was asked and
 * told, and "sent" collects the plans that reach the platform.
 */
#include "client/commands/core/Lifecycle.h"
#include "client/core/ClassName.h"
#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/game/actions/BoardFilters.h"
#include "client/game/planning/Plans.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Games.h"
#include "client/stage/Surfaces.h"
#include "client/tutorial/lessons/ScreenParts.h"
#include "rules/model/MoveJson.h"
#include "rules/protocol/GameMessages.h"
#include "tests/client/support/OnlineRoomTest.h"
#include "tests/client/support/PlayedGame.h"

namespace ulvar {
namespace {

/// An online game in round 4, in which somebody else is at turn.
class PlanningTest : public OnlineRoomTest {
protected:
    // Answers in place of a person. A question that only tells is kept in "told", one with
    // YesFirst is rejected while isReplaced is set, and any other is added to "asked" and gets
    // "answer".
    struct Dialog : ports::YesNoActionPanelManager {
        Promise<bool> Show(const Question& question) override {
            // Notices stay out of "asked", so tests can count the real questions alone.
            if (question.OnlyTells) return told = question, Resolved(true);
            if (question.YesFirst && isReplaced) {
                const Deferred<bool> answered;
                // Rejected a moment later and not at once, so the caller is already waiting when
                // its question is dropped. The loop has to run beyond 0.1 for that.
                FrameLoop::Instance().After(0.1, nullptr, [answered] { answered.Reject(); });
                return answered;
            }
            asked.push_back(question.Text.toStdString());
            // Runs before the answer is given, so a test can look at the room or change something
            // while the question is open.
            if (onAsked) onAsked();
            return Resolved(answer);
        }
        std::function<void()> onAsked;
        Question told;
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
    // Kept apart from PlanATurn so that a test can change the game first, or plan again in the
    // same one. The turn must go to another seat before the press, as "Plan" is offered to whoever
    // waits.
    void PlanATurnIn(Game& real) {
        GoOnTo(real, real.PlayerGuidsSorted[2]);
        room.Bar.SetCallToAction("Juno is playing", true);
        loop.RunFor(0.2);
        SavePicture("planning-offered");
        Click("Plan");
        loop.RunFor(1);
        EXPECT_TRUE(room.Planning.Planning());
    }
    void TakeBooster() {
        // Looks in the current game, which is the copy while planning. At least one booster must
        // be free, for its id is read straight from the result.
        const auto free =
            std::ranges::find_if(Current().RoundBoosters, [](const auto& tile) { return tile.Owner.IsEmpty(); });
        Click("Booster" + QString::number(free->Id));
        loop.RunFor(0.2);
        Click("Confirm");
        loop.RunFor(0.5);
    }
    // Passing includes taking a booster for the next round, so a plan to pass holds two actions.
    // That is the 2 which several tests expect of PlanIn.
    void Pass() {
        Click("Pass");
        loop.RunFor(0.5);
        TakeBooster();
    }
    /// "Done" asks whether to save the plan.
    void Finish() {
        Click("EndTurn");
        loop.RunFor(1);
    }
    void BeginTurn(Game& real) {
        // A plan still open would leave the copy current. The ASSERT leaves only this helper; the
        // test itself goes on after a failure.
        ASSERT_EQ(services.Games.CurrentGameGuid(), real.Id);
        GoOnTo(real, account.id);
        room.Screen.LoadInteraction(services.Games.CurrentGame().Data);
        loop.RunFor(3);
    }
    // StoredOfflineActions must hold something here, so call this once a plan has been saved in
    // the game.
    std::vector<AIActionHolder>& PlanIn(Game& real) { return (*real.StoredOfflineActions)[account.id]; }
    bool CanPlan() const { return std::ranges::count(room.Bar.Asides(), "Plan", &BarButton::Name) > 0; }

    explicit PlanningTest(bool compact = false) : OnlineRoomTest(compact) {
        // Takes every plan at once. Tests that need a refusal or a late answer register a handler
        // of their own for the same call.
        platform.On(GameCalls::SendOfflineActions, [this](const SendOfflineActionsSignal& plan) {
            sent.push_back(*plan.SerializedAiActionHolderList);
            return Resolved(EmptySignal());
        });
    }
};

TEST_F(PlanningTest, ATurnIsPlannedOnACopyAndPlayedWhenItComes) {
    Game& real = PlanATurn();
    // The copy has an id of its own, which is how tests tell whether the room shows the plan or
    // the real game.
    EXPECT_NE(services.Games.CurrentGameGuid(), real.Id);
    EXPECT_FALSE(room.Commit.TakesPress()) << "the turn could not end yet";
    const int told = room.History.Lines()->rowCount();
    Look("planning");
    Pass();
    Look("planning-done");
    EXPECT_EQ(room.History.Lines()->rowCount(), told) << "nothing has happened";

    Finish();
    // The exchange empties the list while reading it, so the check after BeginTurn sees the
    // question about playing and nothing older.
    EXPECT_EQ(std::exchange(dialog.asked, {}), std::vector<std::string>{"Save this plan: pass?"});
    EXPECT_EQ(services.Games.Games.size(), 1u) << "the copy is gone";
    EXPECT_EQ(room.Bar.Text(), "<check>&nbsp; Planned for your turn: <i>pass</i>");
    // Set only after the plan is saved, so it runs during the question whether to play. By then
    // the room must already be in the person's own turn.
    dialog.onAsked = [&] {
        EXPECT_EQ(room.Bar.Title(), "Your turn") << "what lies below the question";
        EXPECT_FALSE(CanPlan());
    };
    BeginTurn(real);
    EXPECT_EQ(dialog.asked,
              std::vector<std::string>{"You have planned this for your turn: pass. Do you want to play it now?"});
    EXPECT_TRUE(Current().Players[account.id].HasPassed);
    EXPECT_FALSE(room.Planning.Executing()) << "hints come again";
    EXPECT_TRUE(PlanIn(Current()).empty());
    EXPECT_EQ(sent.size(), 2u) << "saved, and dropped when it was played";
    for (const char* line : {"SAVE PLANNED ACTION", "Offline Actions Saved!", "Offline Actions Cleared!"})
        EXPECT_GT(std::ranges::count(Db::RecentEntries(), line, &ConsoleLogEntry::Condition), 0) << line;
}

TEST_F(PlanningTest, APlanIsNoTurn) {
    Game& real = OpenOnline("round-4");
    // Gives the history an earlier moment to go to; it has to be there before the plan copies the
    // game.
    real.SavePoints = {std::make_shared<Game>(real, false, false)};
    PlanATurnIn(real);
    const auto chips = [this] {
        // The chips are read after the loop has run, so that they have caught up with the last
        // change.
        loop.RunFor(0.2);
        QStringList said;
        for (int seat = 0; seat < 4; seat++) said << room.Players.strip(seat)->Chip().Text;
        return said;
    };
    EXPECT_EQ(chips()[0], "Planning");
    room.History.Show();
    room.History.goTo(0);
    EXPECT_FALSE(chips().contains(Translate("Players/YourTurn"))) << chips().join(", ").toStdString();
}

/// Whoever plans sees the frame and its label around each panel, and the whole panel.
class PlanningFrameTest : public PlanningTest, public testing::WithParamInterface<bool> {
protected:
    // The parameter becomes "compact", so each test runs with false and with true. The framework
    // sets it before the fixture is built, which is why GetParam works here.
    PlanningFrameTest() : PlanningTest(GetParam()) {}
};
INSTANTIATE_TEST_SUITE_P(OnEachScreen, PlanningFrameTest, testing::Bool());

TEST_P(PlanningFrameTest, CoversNothing) {
    PlanATurn();
    for (ports::GamePanel* panel : std::initializer_list<ports::GamePanel*>{
             &room.FactionBoard, &room.Federations, &room.Research, &room.SharedActions, &room.Rounds, &room.Scores}) {
        // The board has to know whose it is before it is shown.
        if (panel == &room.FactionBoard) room.FactionBoard.SetSelectedPlayerId(account.id);
        panel->Show();
        loop.RunFor(0.5);
        const QQuickItem& label = *Find("PlanningLabel");
        SavePicture("planning over " + QString::fromStdString(ClassName(*panel)) + (GetParam() ? " mobile" : ""));
        // Each place returned is a failure, so the test passes only on an empty result.
        // ADD_FAILURE doesn't stop the test, and one run reports all panels that are covered.
        for (const QRectF& covered : ScreenParts::PlacesBeside(&label, ScreenParts::PlaceOf(label))) {
            ADD_FAILURE() << ClassName(*panel) << ": " << covered.x() << ' ' << covered.y();
        }
    }
}

/// Ground has to be paid before the mine, and for that alone no exchange would be needed.
TEST_F(PlanningTest, AMineThatTakesAnExchangeIsPlayedAsPlanned) {
    Game& real = OpenOnline("round-4");
    auto& held = real.Players[account.id].Resources;
    // Without credits no mine can be paid at once, while the ore leaves something to exchange, so
    // sites turn up in AfterExchange. Set before planning, so that the copy and the real game
    // agree.
    held[Resource::Credits] = 0;
    held[Resource::Ore] = 9;
    PlanATurnIn(real);
    Click("Mine");
    const BoardFilters::Offers sites = BoardFilters::Mines(Current(), Current().Players[account.id]);
    int site = -1;
    // Keeps the last site that has no primary owner yet; otherwise the final check could pass
    // without a mine being built. If there is none, -1 stays and the ASSERT stops the test.
    for (const int hex : Hexes(sites.AfterExchange)) {
        if (Current().Map.Hexes[hex].PrimaryOwner.IsEmpty()) site = hex;
    }
    ASSERT_GE(site, 0);
    board.Click(site, {});
    // Confirms when it can and otherwise takes the first choice, until the turn can end. The limit
    // of nine steps ends the loop if the bar gets stuck.
    for (int steps = 0; steps < 9 && !room.Commit.Active(); steps++) {
        room.Bar.Commit().Enabled ? room.Bar.confirm() : room.Bar.choose(0);
        loop.RunFor(1);
    }
    Finish();
    BeginTurn(real);
    EXPECT_EQ(Current().Map.Hexes[site].PrimaryOwner, account.id);
    // An empty text means that no notice about a failed plan came up.
    EXPECT_EQ(dialog.told.Text, "");
}

TEST_F(PlanningTest, WhoeverSaysNoToAPlanIsNotAskedAgainAfterUndo) {
    Game& real = PlanATurn();
    Pass();
    Finish();
    dialog.answer = false;
    // Drops the question about saving, so the 1 below counts only the question about playing.
    dialog.asked.clear();
    BeginTurn(real);
    ASSERT_EQ(dialog.asked.size(), 1u);

    Pass();
    ASSERT_TRUE(room.Screen.CanUndo());
    // The undo leads back to the state in which the plan was first offered. The number of
    // questions must stay at 1 all the same.
    room.Screen.OnUndoClicked();
    loop.RunFor(1);
    EXPECT_FALSE(Current().Players[account.id].HasPassed);
    EXPECT_EQ(dialog.asked.size(), 1u);
}

TEST_F(PlanningTest, AGameThatIsLoadedAnewKeepsItsPlan) {
    struct SlowDownload : ports::GameByTurnstepDownloader {
        // The promise is never settled, so the reload that starts during the question is still
        // under way at the final check.
        Promise<GamePtr> GetGame(const Guid&) override { return Deferred<GamePtr>(); }
    } download;
    Game& real = PlanATurn();
    Pass();
    Finish();
    dialog.onAsked = [] { MessageManager::Instance().LoadAnew(); };
    BeginTurn(real);
    // The pass and its booster are both still there: a yes given while the game is being loaded
    // anew must not use up the plan.
    EXPECT_EQ(PlanIn(real).size(), 2u);
}

TEST_F(PlanningTest, NotesBelongToTheGameThatIsPlayed) {
    // Keyed by the game id in each message, so a note filed under the copy's id would show up as a
    // second entry in the final check.
    std::map<Guid, std::string> kept;
    platform.On(GameCalls::GetNotesForGame, [&](const EmptySignal& question) {
        StringSignal notes;
        notes.String = kept[question.GameId];
        return Resolved(notes);
    });
    platform.On(GameCalls::SetNotesForGame, [&](const StringSignal& notes) {
        kept[notes.GameId] = *notes.String;
        return Resolved(EmptySignal());
    });
    const auto write = [this](const char* words) {
        room.Notes.Show();
        room.Notes.write(room.Notes.Text() + words);
    };
    Game& real = OpenOnline("round-4");
    write("before");
    PlanATurnIn(real);
    write(" meanwhile");
    // A second press on "Plan" leaves the plan, so the last words are written in the real game
    // again.
    Click("Plan");
    loop.RunFor(1);
    write(" after");
    room.Notes.Hide();
    EXPECT_EQ(kept, (std::map<Guid, std::string>{{real.Id, "before meanwhile after"}}));
}

TEST_F(PlanningTest, TheFirstRoundBoosterIsPlannedToo) {
    // Stops the played game while first boosters are chosen, with one of them taken and no end of
    // turn awaited, so it isn't caught in the middle of somebody's turn.
    const auto isChosenByOne = [](const Game& game) {
        const auto isTaken = [](const RoundBooster& booster) { return !booster.Owner.IsEmpty(); };
        return game.GamePhase == GamePhase::SelectInitialBoosters && game.AwaitingEndTurnFromPlayers.empty() &&
               std::ranges::count_if(game.RoundBoosters, isTaken) == 1;
    };
    Game& real = OpenOnline(PlayedUntil(isChosenByOne, 7));
    LetTimeRun(real);
    Click("Plan");
    loop.RunFor(2);
    EXPECT_EQ(Current().AwaitingInputFromPlayers, std::vector{account.id});
    const QString time = room.Timer.property("text").toString();
    EXPECT_TRUE(time.contains("29:")) << "the time of the others: " << time.toStdString();
    Look("planning-booster");
    TakeBooster();
    Finish();
    // One action and not two, since a first booster is chosen without a pass before it.
    ASSERT_EQ(PlanIn(real).size(), 1u);

    // Somebody else has taken the planned one.
    ASSERT_TRUE(Plans::GoOnTo(account.id, real));
    const auto taken = std::ranges::find_if(real.RoundBoosters, [](const auto& tile) { return !tile.Owner.IsEmpty(); });
    // The action's argument is the booster's index in the list, hence the distance from begin().
    // Pointing it at a booster with an owner makes the plan fail when it is played.
    PlanIn(real).back().Arguments = {static_cast<int>(taken - real.RoundBoosters.begin())};
    // The failure is expected to write to the log, so a handler that does nothing takes the
    // messages meanwhile. The former one must be put back at once, or later messages would go
    // unnoticed too.
    const QtMessageHandler strict = qInstallMessageHandler([](auto...) {});
    BeginTurn(real);
    qInstallMessageHandler(strict);
    EXPECT_EQ(dialog.told.Text, Translate("Specific/PlannedError"));
    // An index below 0 means that no booster is held: the failed plan left nothing behind, and the
    // choice can be made by hand.
    EXPECT_LT(Current().Players[account.id].CurrentRoundBoosterIndex, 0);
    TakeBooster();
    EXPECT_GE(Current().Players[account.id].CurrentRoundBoosterIndex, 0);
}

TEST_F(PlanningTest, WhoeverLeavesAPlanFindsTheMenu) {
    struct Transitions : ports::TransitionQueueManager {
        // Keeps the name and counts the transition as played at once, so nobody waits for an
        // animation.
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
        // No game is current any more, yet one remains in the list: the real one.
        EXPECT_TRUE(services.Games.CurrentGameGuid().IsEmpty());
        EXPECT_EQ(services.Games.Games.size(), 1u) << "the copy is gone";
    }
    EXPECT_TRUE(dialog.asked.empty()) << "nothing was planned";
}

TEST_F(PlanningTest, AfterPassingTheNextRoundIsPlannedIfThereIsOne) {
    Game& game = OpenOnline("round-4");
    game.AwaitingInputFromPlayers = {game.PlayerGuidsSorted[2]};
    for (const int round : {0, 3, Game::LastRound}) {
        for (const bool hasPassed : {false, true}) {
            game.CurrentRoundIndex = round;
            game.Players[account.id].HasPassed = hasPassed;
            // Set anew for each case, so that the offer is worked out from the changed fields. In
            // rounds 0 and 3 it comes either way; in LastRound it comes only without a pass, as no
            // round follows.
            room.Bar.SetCallToAction("Juno is playing", true);
            EXPECT_EQ(CanPlan(), round < Game::LastRound || !hasPassed) << round;
        }
    }
}

TEST_F(PlanningTest, ATurnBeginsWhenItsQuestionIsPut) {
    Game& game = OpenOnline("round-4");
    // Hands the turn to the third seat and keeps the former list, which is put back when the turn
    // comes.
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
    // For a while neither is true: the data already await the account, so there is nothing to
    // plan, but the strip keeps quiet until the paused messages go on.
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
    // Remembered while the button is there. "Plan" appears soon after it has gone, and a hasty
    // second press at the same point must not reach it.
    const QPointF place = MiddleOf(*Find("EndTurn"));
    room.Commit.Deactivate();
    game.AwaitingInputFromPlayers = {game.PlayerGuidsSorted[2]};
    room.Bar.SetCallToAction("Juno is playing", true);
    loop.RunFor(0.2);
    EXPECT_FALSE(Surfaces(scene.Window()).Gets(*Find("Plan"), place));
}

TEST_F(PlanningTest, APlanThatWasSavedWithoutALineIsSentWhenItIsBack) {
    PlanATurn();
    Pass();
    bool isOnline = false;
    // Records a plan only after the line is back, so "sent" holds just what got through.
    platform.On(GameCalls::SendOfflineActions, [&](const SendOfflineActionsSignal& plan) {
        if (!isOnline) return Rejected(EmptySignal());
        sent.push_back(*plan.SerializedAiActionHolderList);
        return Resolved(EmptySignal());
    });
    const QtMessageHandler strict = qInstallMessageHandler([](auto...) {});
    Finish();
    qInstallMessageHandler(strict);
    isOnline = true;
    // The line comes back twice, but the plan may go out only once: after the first success
    // nothing is left to send.
    for (int times = 0; times < 2; ++times) ports::LPManager::Instance().HandleMessage(ports::LineIsBack(), false);
    EXPECT_EQ(sent, std::vector{PlanToSend(PlanIn(Current()))});
}

TEST_F(PlanningTest, OfTwoPlansTheNewerOneCountsWhicheverAnswerComesFirst) {
    // Answers stay open until the test settles them. The copy that the handler returns shares its
    // state with the one kept here.
    std::vector<Deferred<EmptySignal>> answers;
    platform.On(GameCalls::SendOfflineActions, [&](const SendOfflineActionsSignal& plan) {
        sent.push_back(*plan.SerializedAiActionHolderList);
        return answers.emplace_back();
    });
    Game& real = PlanATurn();
    for (int plans = 0; plans < 2; plans++) {
        if (plans > 0) PlanATurnIn(real);
        Pass();
        Finish();
    }
    ASSERT_EQ(sent.size(), 2u);
    // The newer plan is accepted before the older one fails. That late failure must not mark
    // anything for sending, so the count stays at 2 when the line is back.
    answers[1].Resolve();
    const QtMessageHandler strict = qInstallMessageHandler([](auto...) {});
    answers[0].Reject();
    qInstallMessageHandler(strict);
    ports::LPManager::Instance().HandleMessage(ports::LineIsBack(), false);
    EXPECT_EQ(sent.size(), 2u) << "the first one is sent again";
}

TEST_F(PlanningTest, OnlyYesSavesAPlan) {
    Game& real = PlanATurn();
    Pass();
    // The question is dropped without a yes or a no, so the plan stays open and can be finished
    // again.
    dialog.isReplaced = true;
    Finish();
    EXPECT_TRUE(room.Planning.Planning()) << "nobody has answered";
    EXPECT_EQ(room.Bar.Title(), "Planned: pass");
    dialog.isReplaced = false;
    Finish();
    EXPECT_EQ(PlanIn(real).size(), 2u);

    const std::function<void()> waysBack[]{[this] { Click("Plan"); }, [this] { Finish(); }};
    dialog.answer = false;
    for (const auto& goBack : waysBack) {
        PlanATurnIn(real);
        EXPECT_FALSE(Current().Players[account.id].HasPassed) << "each plan begins anew";
        Pass();
        dialog.asked.clear();
        goBack();
        loop.RunFor(1);
        EXPECT_EQ(services.Games.CurrentGameGuid(), real.Id);
        // Compares a size with a truth value: for the first way, the press on "Plan", it is 0, and
        // for Finish it is 1, the question that gets a no. Either way the plan saved earlier stays
        // the only one sent.
        EXPECT_EQ(dialog.asked.size(), &goBack != waysBack) << "the exit asks nothing";
        EXPECT_EQ(sent.size(), 1u);
    }
    // Now the question whether to play is dropped. The plan is kept, and the turn is open for
    // moves by hand.
    dialog.isReplaced = true;
    BeginTurn(real);
    EXPECT_EQ(PlanIn(real).size(), 2u) << "nobody has said no";
    EXPECT_TRUE(Find("Mine")->isEnabled()) << "the turn begins by hand";
}

TEST_F(PlanningTest, WhoeverRunsOutOfTimeMeanwhileIsBackInTheGame) {
    struct : ports::LoadingBlockerManager {
        void ShowBlock(const Block& block) override { told = block.Text; }
        QString told;
    } message;
    const auto push = [](auto&& news, const Guid& game) {
        // The news carries the id of the real game although the copy is current, and it must end
        // the planning nevertheless.
        news.GameId = game;
        ports::LPManager::Instance().HandleMessage(news, false);
    };
    for (const bool isHandedOver : {true, false}) {
        const Guid real = PlanATurn().Id;
        isHandedOver ? push(NotifyAiTakeOverMessage(account.id), real)
                     : push(NotifyEndGameBecauseOfTimeOutStreamMessage(), real);
        loop.RunFor(1);
        EXPECT_EQ(services.Games.CurrentGameGuid(), real);
        // A takeover sets GameEnded and shows no message; the time-out shows the message and
        // leaves GameEnded unset. The takeover goes first, while "told" is still empty.
        EXPECT_EQ(Current().MetaGameInfos.GameEnded, isHandedOver);
        EXPECT_EQ(message.told, isHandedOver ? "" : "The game has ended because a player's time was up.");
    }
}

/// Somebody else has taken the round booster since.
TEST_F(PlanningTest, APlanThatFailsLeadsBackToTheBeginningOfTheTurn) {
    Game& real = PlanATurn();
    Pass();
    Finish();
    // The last action takes the booster, and its first argument is the index. Only this step
    // becomes impossible; the pass before it could still be played, so HasPassed being false below
    // shows that the pass was taken back too.
    real.RoundBoosters[PlanIn(real).back().Arguments.front()].Owner = real.PlayerGuidsSorted[2];
    dialog.asked.clear();
    // The log tells what was wrong.
    const QtMessageHandler strict = qInstallMessageHandler([](auto...) {});
    BeginTurn(real);
    qInstallMessageHandler(strict);
    Look("planning-failed");
    EXPECT_EQ(dialog.asked.size(), 1u) << "whether to play it";
    EXPECT_EQ(dialog.told.Text, "A planned move is no longer possible. Your turn begins anew.");
    EXPECT_TRUE(dialog.told.CanFold);
    EXPECT_FALSE(Current().Players[account.id].HasPassed);
    EXPECT_TRUE(PlanIn(Current()).empty());
    EXPECT_TRUE(Find("Mine")->isEnabled());
}

TEST_F(PlanningTest, PlanningBeginsAfterTheMovesThatAreBeingShown) {
    // A command that lasts until the test settles its deferred, like a move that is still being
    // shown.
    struct Move : ICommand {
        explicit Move(Deferred<> end) : end(std::move(end)) {}
        Promise<> Execute() override { return end; }
        Deferred<> end;
    };
    for (const bool isOwnTurn : {false, true}) {
        Game& real = OpenOnline("round-4");
        GoOnTo(real, real.PlayerGuidsSorted[2]);
        room.Bar.SetCallToAction("Juno is playing", true);
        const Deferred<> shown;
        // Both moves share one deferred, so a single Resolve ends them. Planning has to wait for
        // the whole queue, not just for the first move.
        for (int moves = 0; moves < 2; ++moves) Dispatcher::Instance().TryDisplay(std::make_shared<Move>(shown));
        loop.RunFor(0.2);
        Click("Plan");
        loop.RunFor(0.2);
        EXPECT_FALSE(Find("Plan")->isEnabled()) << "it has been pressed";
        EXPECT_FALSE(room.Planning.Planning());
        // The moves say who is at turn, and each takes the offer away for a moment.
        room.Bar.SetCallToAction({}, false);
        // If the moves end with the person's own turn, the press on "Plan" that was waiting must
        // be dropped.
        if (isOwnTurn) real.AwaitingInputFromPlayers = {account.id};
        shown.Resolve();
        loop.RunFor(1);
        EXPECT_EQ(room.Planning.Planning(), !isOwnTurn);
        // True in both cases, or the old press could start a plan later on.
        EXPECT_FALSE(room.Planning.IsEntering());
    }
}

}  // namespace
}  // namespace ulvar
