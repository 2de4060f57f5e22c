/*
 * Drives the whole client against a test platform and checks what happens when somebody leaves a
 * game: whether a question comes first, what it says, and that a turn, a plan, notes or a
 * half-composed word survive. The fixture plays a hosted game up to a given player's turn, opens
 * it on the screen and presses controls by name, running the loop so that the client can react.
 * Two states matter side by side, the hosted game on the platform and the client's own copy of it.
 * Trouble on the line comes from two switches, IsSlow, which holds answers back until AnswerAll,
 * and Online. Program and platform are shared by the rounds of a loop, so a round has to end in
 * the menu with both switches back before the next begins.
 */
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/menu/start/GameStarts.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/menu/Profile.h"
#include "publisher/core/PublisherAddress.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/Messages.h"
#include "tests/client/support/FullDisk.h"
#include "tests/client/support/InputMethod.h"
#include "tests/client/support/RandomPerson.h"
#include "tests/client/support/VisitorTest.h"
#include "tests/support/platform/OnlineClient.h"

#include <QGuiApplication>
#include <QTest>

namespace ulvar {
namespace {

/// Ann sits at the whole program and leaves games, however far she is in them.
class WaysOutTest : public VisitorTest {
protected:
    // Closing the window is one of the ways out under test. By default Qt ends the application
    // with its last window, and then the tests could not show the window again and go on.
    WaysOutTest() : VisitorTest("Ann") { QGuiApplication::setQuitOnLastWindowClosed(false); }

    // A click often only starts something, such as a request or a change of screens. The second
    // that follows lets it take effect before the next line looks, so tests that must act sooner
    // than that go through the port instead.
    void Choose(const QString& name) {
        Click(name);
        loop.RunFor(1);
    }

    /// An online game in its first round, in which this person is at turn.
    HostedGame& GameAtTurnOf(const Guid& person, int people = 2) {
        // Invitees are taken in this order: a game for two is against Ben, and one for three adds
        // Cleo. There are three names, so a request may hold at most three invitees.
        const std::vector<Guid> others{ben, cleo, dora};
        CustomGameDescription request = RequestFor(people, 0, 1);
        for (std::size_t i = 0; i < request.Invitees->size(); ++i) request.Invitees->at(i).HalvexAccountID = others[i];
        HostedGame& host = platform->Server.Games.StartCustomGame({.Id = ann, .Name = "Ann"}, request);
        // The loop below relies on this being the live state of the hosted game, which changes
        // with each turn that a device plays.
        const Game& game = host.State();
        while (game.GamePhase != GamePhase::ActionPhase || !Contains(game.AwaitingInputFromPlayers, person)) {
            for (const Guid& player : game.PlayerGuidsSorted) {
                OnlineClient device(player, host, 1);
                // Up to the action phase whoever is awaited plays, the given person included,
                // because nobody else could make the choices of the set-up for them.
                if (device.IsAwaited() && game.GamePhase != GamePhase::ActionPhase) device.PlayTurn();
                // Phase and turn are asked anew, as the line above may just have opened the action
                // phase. From there on the given person no longer plays. If Ann comes first and
                // Ben is wanted, Ann's device plays once and the loop stops at Ben.
                if (device.IsAwaited() && player != person) device.PlayTurn();
            }
        }
        // News of the set-up is thrown away, so that Hear later delivers just what has happened
        // since the game was ready.
        host.TakePushes();
        return host;
    }
    // Loads the game by its id, as the menu would, and waits until it can be on the screen. The
    // same game is returned so that calls can be chained, as in Open(GameAtTurnOf(ann)).State().
    HostedGame& Open(HostedGame& game) {
        program->Menu.Screen.ReloadGame(game.State().Id, false);
        loop.RunFor(4);
        return game;
    }

    /// Up to the end of the turn.
    void PassIn(const Game& game) {
        // The game has to be on the screen with Pass on offer, in a turn or in a plan. The end of
        // the turn is left to the caller, who first decides how the line behaves when the turn is
        // sent.
        Choose("Pass");
        // There is a special action left.
        Choose("Yes");
        // Picks the first booster that nobody owns. The state handed in must have one, since the
        // result is used unchecked, and it must agree with what is on the screen, since the id
        // becomes the name of the control to click.
        const auto free =
            std::ranges::find_if(game.RoundBoosters, [](const auto& tile) { return tile.Owner.IsEmpty(); });
        Choose("Booster" + QString::number(free->Id));
        Choose("Confirm");
    }
    /// The line breaks before anything is answered, and the log tells of it.
    void LoseAnswers() {
        // A null pointer brings back Qt's default message handler, so the failure that is logged
        // doesn't reach the handler that was installed before.
        qInstallMessageHandler(nullptr);
        // The line goes down before the held requests fail. Whatever the client sends in response
        // then meets a dead line, too.
        platform->Online = false;
        platform->AnswerAll(true);
        loop.RunFor(1);
    }

    /// To pass.
    HostedGame& WithPlan(HostedGame& game) {
        // The plan is stored on the platform and not in the client, so this has to come before
        // Open, which then finds it while loading.
        game.SaveOfflineActions(ann, Guid::NewGuid(), {{MoveKind::RequestCompleteEnumList, 0, {+Enumerated::Pass}}});
        return game;
    }
    // It is Ben's turn, so Ann can only plan. The plan is left with Pass chosen but nothing
    // confirmed, which already counts as something to lose.
    void PlanToPass() {
        Open(GameAtTurnOf(ben));
        Choose("Plan");
        loop.RunFor(2);
        Choose("Pass");
    }
    // What happens on the hosted game doesn't reach the client by itself in these tests. This
    // takes the waiting pushes, keeps those for Ann and hands them over as one packed batch.
    // Pushes for other players are dropped along the way.
    void Hear(HostedGame& game, double seconds = 4) {
        std::vector<std::string> news;
        for (const auto& push : game.TakePushes())
            if (push.Receiver == ann) news.push_back(push.Message);
        const Bytes batch = PackMessages(news);
        const QByteArray bytes(reinterpret_cast<const char*>(batch.data()), std::ssize(batch));
        // Base64 consists of ASCII characters, so the conversion from Latin-1 loses nothing of the
        // packed bytes.
        program->Online.News.Receive({{"serializedPackedMessages", QString::fromLatin1(bytes.toBase64())}});
        loop.RunFor(seconds);
    }

    /// Planning in it counts, too.
    static Guid GameOnScreen() {
        // Without a game the result is an empty id, which tests can compare with Guid() to say
        // that the menu is shown.
        const GameData* game = GameHolder::PlayedGameOrNull();
        return game ? game->Data->Id : Guid();
    }
    // Both parts are needed: a closed window may still have its game loaded behind it, and that
    // has to count as having left.
    bool IsInGame(const Guid& game) { return GameOnScreen() == game && scene.Window().isVisible(); }
    /// Whoever says yes goes. Without a question there is nothing to lose.
    void ExpectQuestion(const QString& question, const std::function<void()>& leave) {
        // The id is taken before leaving, because one of the ways out puts another game on the
        // screen. Without a game at the start the test would prove nothing, hence the assertion.
        const Guid game = GameOnScreen();
        ASSERT_FALSE(game.IsEmpty());
        leave();
        loop.RunFor(0.5);
        YesNoActionPanelManager& dialog = program->Foundation.YesNo;
        // A dialog that isn't active is read as an empty text, so one comparison covers both
        // expectations: the right question, or none.
        EXPECT_EQ((dialog.Active() ? dialog.Text() : "").toStdString(), question.toStdString());
        if (!question.isEmpty()) {
            EXPECT_TRUE(IsInGame(game));
            // The dialog's own text could be right while something else lies over it. The surface
            // in front is therefore asked as well.
            const Modal* front = Surfaces(scene.Window()).Dialog();
            ASSERT_TRUE(front);
            EXPECT_EQ(front->Subject().toStdString(), question.toStdString()) << "what people see";
            dialog.answer(true);
        }
        loop.RunFor(5);
        // After a yes, or at once if no question was expected, this very game must be off the
        // screen. Another game may have taken its place.
        EXPECT_FALSE(IsInGame(game));
        EXPECT_FALSE(dialog.Active());
        // Undoes what a way out has done, so that the next round finds a visible window and the
        // menu, whichever way was taken.
        scene.Window().show();
        Lifecycle::CloseGameAndGoToMainMenu();
        loop.RunFor(2);
    }

    // The question expected wherever a begun turn or a plan is at stake. Members are initialised
    // in the order in which they stand here, and the three opponents are registered before a test
    // begins.
    const QString turn = Translate("Game/Really Menu");
    const Guid ann = me;
    const Guid ben = Register("Ben");
    const Guid cleo = Register("Cleo");
    const Guid dora = Register("Dora");
};

TEST_F(WaysOutTest, AControllerGoesOnWhereItWasBeforeTheQuestion) {
    FocusManager& focus = program->Foundation.Focus;
    Gamepad& pad = program->Foundation.Input.Pad();
    // The stick is moved for one frame and released before the focus is set, so that this movement
    // can't shift the selection that is being tested.
    pad.Stick = {0.3, 0};
    loop.RunFrame();
    pad.Stick = {};
    focus.GoTo(Find("Menulobbies"));
    // B opens the question from the menu and A answers it. If A reached the lobbies' button
    // underneath instead, the question would still be active after the second round.
    for (const Gamepad::Button button : {Gamepad::Button::B, Gamepad::Button::A}) {
        pad.Press(button);
        loop.RunFor(1);
        EXPECT_EQ(program->Foundation.YesNo.Active(), button == Gamepad::Button::B);
    }
    EXPECT_EQ(focus.GetCurrentSelected(), Find("Menulobbies"));
}

// Each of the nine situations is left in each of the four ways, which makes 36 rounds. An empty
// question means that leaving must work at once, without a dialog.
TEST_F(WaysOutTest, EachAsksOnlyWhoeverWouldLoseSomething) {
    const struct {
        const char* What;
        std::function<void()> Begin;
        QString Question;
    } situations[]{
        {"nothing has been done", [this] { Open(GameAtTurnOf(ann)); }, ""},
        {"in a turn",
         [this] {
             Open(GameAtTurnOf(ann));
             Choose("Pass");
         },
         turn},
        {"in a turn in which somebody else has left",
         [this] {
             // With three people the game goes on after Ben has left, so Ann's begun turn still
             // counts. In the game for two further down, the same surrender ends the game and with
             // it the reason to ask.
             HostedGame& game = Open(GameAtTurnOf(ann, 3));
             Choose("Pass");
             game.Surrender(ben);
             Hear(game);
         },
         turn},
        {"in an auction, and somebody else has bid",
         [this] {
             // GameAtTurnOf stops only in the action phase, so this game is brought to the auction
             // by hand, with the same kind of loop.
             CustomGameDescription request = RequestFor(3, 0, 4);
             request.Invitees->at(0).HalvexAccountID = ben;
             request.Invitees->at(1).HalvexAccountID = cleo;
             HostedGame& game = platform->Server.Games.StartCustomGame({.Id = ann, .Name = "Ann"}, request);
             while (game.State().GamePhase != GamePhase::FactionAuctionPhase) {
                 for (const Guid& player : game.State().PlayerGuidsSorted) {
                     OnlineClient device(player, game, 1);
                     // The phase is asked again for each player, since the turn of the one before
                     // may have opened the auction. Otherwise the next device would already play
                     // in it.
                     if (device.IsAwaited() && game.State().GamePhase != GamePhase::FactionAuctionPhase)
                         device.PlayTurn();
                 }
             }
             game.TakePushes();
             Open(game);
             // Ann's choice goes in first, then Ben plays and the news of it arrives. What she has
             // entered must outlast that news, so the question is still due.
             program->Services.Port.RequestCompleteIntegerList(ann, {1, 2, 3}, game.State().Id);
             loop.RunFor(1);
             OnlineClient(ben, game, 1).PlayTurn();
             Hear(game);
         },
         turn},
        {"in a plan", [this] { PlanToPass(); }, turn},
        {"in a replay",
         [this] {
             // Ben gives up in a game for two, which ends it and leaves a complete record to show.
             // Watching a record leaves nothing unsent.
             HostedGame& game = GameAtTurnOf(ben);
             game.Surrender(ben);
             Lifecycle::DisplayReplayGame(RecordOf(game));
             loop.RunFor(4);
         },
         ""},
        {"in a lesson",
         [this] {
             program->Tutorial.Learn.startChapter(1);
             loop.RunFor(8);
         },
         ""},
        {"after giving up in a turn",
         [this] {
             HostedGame& game = Open(GameAtTurnOf(ann, 3));
             Choose("Pass");
             // The turn was begun before she gave up. Afterwards it can't be played any more, so
             // leaving must not ask about it although the other two play on.
             Lifecycle::RequestSurrenderAction(ann, game.State().Id);
             loop.RunFor(4);
         },
         ""},
        {"after the end",
         [this] {
             HostedGame& game = Open(GameAtTurnOf(ann));
             Choose("Pass");
             game.Surrender(ben);
             Hear(game);
         },
         ""},
    };
    // One game serves as the target for all rounds that leave for another game. It has to differ
    // from the games that the situations open, or ExpectQuestion would still find its game on the
    // screen.
    const Guid other = GameAtTurnOf(ann).State().Id;
    const std::pair<const char*, std::function<void()>> waysOut[]{
        {"the menu", [this] { program->Game.Screen.Menu()->leave(); }},
        {"the ranking", [this] { program->Game.Screen.ToMainMenuClicked(); }},
        {"another game", [&] { PushedNews::GoToGame(other); }},
        {"the window", [this] { scene.Window().close(); }},
    };
    for (const auto& [what, begin, question] : situations) {
        for (const auto& [way, leave] : waysOut) {
            SCOPED_TRACE(std::string(what) + ", by " + way);
            // The situation is built anew for each way out, because ExpectQuestion closes the game
            // at the end of each round.
            begin();
            ExpectQuestion(question, leave);
        }
    }
}

// Here something already covers the game when the window is closed: another question, or a wait.
// ExpectQuestion looks at the surface in front, so the question about leaving has to come before
// whatever was there.
TEST_F(WaysOutTest, PeopleAreAskedWhateverIsUnderWay) {
    const struct {
        const char* What;
        std::function<void()> Begin;
        QString Question;
    } situations[]{
        {"a question about the plan",
         [this] {
             PlanToPass();
             Choose("EndTurn");
         },
         turn},
        {"a plan that was played",
         [this] {
             // The stored plan is offered when the game opens, and Yes plays its moves. They are
             // not sent yet, so they count like moves made by hand.
             Open(WithPlan(GameAtTurnOf(ann)));
             Choose("Yes");
         },
         turn},
        {"a wait in a turn",
         [this] {
             Open(GameAtTurnOf(ann));
             Choose("Pass");
             program->Foundation.Blocker.ShowBlock(Translate("Generic/Loading"));
         },
         turn},
    };
    for (const auto& [what, begin, question] : situations) {
        SCOPED_TRACE(what);
        begin();
        ExpectQuestion(question, [this] { scene.Window().close(); });
    }
}

TEST_F(WaysOutTest, AGameThatTheDiskRefusesIsNotLostWithoutAQuestion) {
    // It warns, too.
    qInstallMessageHandler(nullptr);
    ports::MenuScreenManager::Instance().StartLocalPlay({{"Ann"}, {"Bo"}}, true);
    loop.RunFor(5);
    // The disk is full only within this function, that is, while the window tries to close and the
    // game has to be saved. It is free again before the question is answered, so the rest of the
    // round works as usual.
    ExpectQuestion(Translate("Game/Really quit unsaved"), [this] {
        const FullDisk disk(100);
        scene.Window().close();
    });
}

// An input method keeps a word to itself until it is confirmed, so the text field alone doesn't
// know it yet. Both kinds of confirmation are run through the notes and then through the report.
TEST_F(WaysOutTest, AWordThatAnInputMethodStillComposesIsNotLost) {
    for (const auto confirms : {InputMethod::Confirms::Twice, InputMethod::Confirms::WhenReset}) {
        SCOPED_TRACE(static_cast<int>(confirms));
        InputMethod method(confirms);
        ports::MenuScreenManager::Instance().StartLocalPlay({{"Ann"}, {"Bo"}}, true);
        loop.RunFor(5);
        const Guid game = GameOnScreen();
        while (program->Game.Dialog.Shown()) program->Game.Dialog.Confirm();
        program->Game.Notes.Show();
        loop.RunFor(1);
        QQuickItem* notes = Find("notes");
        notes->setProperty("text", "Plan: ");
        // The text has six characters, so the cursor stands at its end and the first word is
        // composed there.
        notes->setProperty("cursorPosition", 6);
        method.Compose("きょう");
        // The click moves the cursor to the front and has to settle the word in progress. The
        // second word is then composed at the start and is still open when the window closes,
        // which gives "はPlan: きょう" in the saved notes.
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, notes->mapToScene({10, 20}).toPoint());
        loop.RunFor(0.1);
        method.Compose("は");
        scene.Window().close();
        loop.RunFor(1);
        EXPECT_EQ(program->Services.Saves.Notes(game), "はPlan: きょう");

        scene.Window().show();
        Lifecycle::CloseGameAndGoToMainMenu();
        loop.RunFor(2);
        // Empties the kept report, so that the first round below really begins with an empty
        // field.
        program->Options.Reports.keep({});
        // The first round finds nothing, composes a word and clicks beside the report while the
        // word is still open. The second opens the report again and must find the word there.
        for (const bool isBegun : {false, true}) {
            ports::ReportBugManager::Instance().Show({});
            loop.RunFor(1);
            EXPECT_EQ(Find("Report")->property("text"), isBegun ? "きょう" : "");
            if (!isBegun) method.Compose("きょう");
            QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, {10, 10});
            loop.RunFor(1);
        }
    }
}

// A turn that is complete and sent needs no question, but closing has to wait until the platform
// has answered. If no answer comes, the user may close all the same.
TEST_F(WaysOutTest, ATurnThatIsOnItsWayIsNotLost) {
    for (const bool isAnswered : {true, false}) {
        SCOPED_TRACE(isAnswered);
        const Game& game = Open(GameAtTurnOf(ann)).State();
        PassIn(game);
        // Set only now, so that loading the game and passing are answered as usual and nothing but
        // the end of the turn hangs.
        platform->IsSlow = true;
        Choose("EndTurn");
        scene.Window().close();
        loop.RunFor(1);
        EXPECT_TRUE(IsInGame(game.Id));
        EXPECT_FALSE(program->Foundation.YesNo.Active());
        if (isAnswered) platform->AnswerAll();
        loop.RunFor(5);
        platform->IsSlow = false;
        // With an answer the window has closed by itself. On a silent line it is still there after
        // these seconds and offers to close now.
        EXPECT_EQ(scene.Window().isVisible(), !isAnswered);
        if (!isAnswered) {
            SavePicture("turn-on-its-way");
            Choose("Close now");
            // The held answer is let go at last, so that it doesn't arrive in the middle of the
            // next round.
            platform->AnswerAll();
        }
        loop.RunFor(1);
        EXPECT_FALSE(scene.Window().isVisible());
        scene.Window().show();
        Lifecycle::CloseGameAndGoToMainMenu();
        loop.RunFor(2);
    }
}

// Two turns are under way in different games: one is sent but unanswered, the other is complete
// but not sent. Closing must wait for the first and still ask about the second.
TEST_F(WaysOutTest, WhileATurnIsOnItsWayTheOneInTheNextGameIsNotLostEither) {
    PassIn(Open(GameAtTurnOf(ann)).State());
    platform->IsSlow = true;
    Choose("EndTurn");
    // The first turn stays held, while the requests that load the next game are answered again.
    platform->IsSlow = false;
    Lifecycle::CloseGameAndGoToMainMenu();
    loop.RunFor(2);
    PassIn(Open(GameAtTurnOf(ann)).State());
    // Closing first waits for the turn on its way. Only after that wait is given up does the
    // question about the turn on the screen come, so both steps belong to the way out.
    ExpectQuestion(turn, [this] {
        scene.Window().close();
        loop.RunFor(5);
        Choose("Close now");
    });

    // A user who stays after all is neither shown out nor asked again when the first turn arrives.
    PassIn(Open(GameAtTurnOf(ann)).State());
    scene.Window().close();
    loop.RunFor(5);
    Choose("Close now");
    Choose("No");
    // The first turn has hung since the start of the test. The earlier wish to close must have
    // ended with No, or this late answer would shut the window.
    platform->AnswerAll();
    loop.RunFor(1);
    EXPECT_TRUE(scene.Window().isVisible());
    EXPECT_FALSE(program->Foundation.YesNo.Active());
}

// A turn that fails after its game was left is lost on the platform's side, so the reloaded game
// lets Ann play it again. The failed sending must not keep the window from closing after the
// second one succeeds.
TEST_F(WaysOutTest, TheWindowClosesAfterATurnThatWasPlayedAnew) {
    // The log tells that the first sending fails.
    qInstallMessageHandler(nullptr);
    HostedGame& game = Open(GameAtTurnOf(ann));
    PassIn(game.State());
    platform->IsSlow = true;
    Choose("EndTurn");
    Lifecycle::CloseGameAndGoToMainMenu();
    loop.RunFor(2);
    platform->AnswerAll(true);
    platform->IsSlow = false;
    PassIn(Open(game).State());
    // Both requests go through the port, since Choose would run the loop for a second. The window
    // is meant to close before the platform's answer is handled.
    program->Services.Port.RequestCompleteEnumList(ann, {Enumerated::EndTurn}, game.State().Id);
    program->Services.Port.RequestEndTurn(ann, game.State().Id);
    scene.Window().close();
    loop.RunFor(1);
    platform->AnswerAll();
    loop.RunFor(1);
    EXPECT_FALSE(Contains(game.State().AwaitingInputFromPlayers, ann));
    EXPECT_FALSE(scene.Window().isVisible());
}

// Two turns hang when the window is closed. The first is refused and the second accepted, and the
// success of the second must not hide the loss of the first.
TEST_F(WaysOutTest, AfterALostTurnTheNextOneDoesNotCloseTheWindow) {
    // The log tells of the loss.
    qInstallMessageHandler(nullptr);
    PassIn(Open(GameAtTurnOf(ann)).State());
    platform->IsSlow = true;
    Choose("EndTurn");
    platform->IsSlow = false;
    Lifecycle::CloseGameAndGoToMainMenu();
    loop.RunFor(2);
    HostedGame& next = Open(GameAtTurnOf(ann));
    PassIn(next.State());
    // This handler takes the place of the platform's own, so it has to pass the accepted turn on
    // to the game itself and report the sequence number in the reply. A turn for any other game
    // fails.
    platform->Server.On(GameCalls::EndTurn, [&](const Guid& account, const EndTurnSignal& turn) {
        if (turn.GameId != next.State().Id) throw std::runtime_error("Not now");
        GameCommandReplySignal reply;
        reply.CurrentMessageSequence = next.EndTurn(account, turn.Signals.value(), turn.S);
        return reply;
    });
    platform->IsSlow = true;
    program->Services.Port.RequestCompleteEnumList(ann, {Enumerated::EndTurn}, next.State().Id);
    program->Services.Port.RequestEndTurn(ann, next.State().Id);
    scene.Window().close();
    loop.RunFor(1);
    // Both ends of turns are held up to here, so a single release settles them: the first game's
    // is refused, the next one's goes through.
    platform->AnswerAll();
    loop.RunFor(1);
    EXPECT_FALSE(Contains(next.State().AwaitingInputFromPlayers, ann));
    EXPECT_TRUE(scene.Window().isVisible()) << "nobody would hear of the lost one";
}

// Covers text and plans that are already handed over but not yet confirmed. Closing and signing
// out are tried with an answer in time and on a silent line, declined terms on a silent line
// alone, which makes ten rounds.
TEST_F(WaysOutTest, WhatPeopleHaveWrittenOrPlannedIsNotLostWithoutAQuestion) {
    const std::pair<const char*, std::function<void()>> situations[]{
        {"notes",
         [this] {
             Open(GameAtTurnOf(ben));
             program->Game.Notes.Show();
             loop.RunFor(0.5);
             // The line becomes slow after the game is loaded and the notes are open, so that only
             // the written text is left waiting.
             platform->IsSlow = true;
             program->Game.Notes.write("Build more mines");
         }},
        {"a plan",
         [this] {
             Open(GameAtTurnOf(ben));
             Choose("Plan");
             loop.RunFor(2);
             // A plan exists in the client alone, and the platform's state knows nothing of it.
             // The booster is therefore looked up in the client's copy.
             PassIn(*program->Services.Games.CurrentGame().Data);
             platform->IsSlow = true;
             Choose("EndTurn");
             Choose("Yes");
             loop.RunFor(3);
         }},
    };
    struct Self : SignedIn {
        // Signing out is merely noted. The account stays as it is, and the following rounds can
        // use it.
        void Logout() override { IsGone = true; }
        bool IsGone = false;
    } self;
    self.Id = ann;
    const auto signOut = [this](const std::function<void()>& press) {
        // The menu's buttons are reached from a game only after it was left, so each press is
        // preceded by that. The returned function keeps its own copy of press, as the argument is
        // gone by the time it is called.
        return [=, this] {
            program->Game.Notes.Hide();
            Lifecycle::CloseGameAndGoToMainMenu();
            press();
        };
    };
    const struct {
        const char* Name;
        std::function<void()> Go;
        /// Nobody is asked who can't stay.
        bool MayStay = true;
    } waysOut[]{
        {"the window", [this] { scene.Window().close(); }},
        {"signing out", signOut([this] { program->Options.Account.logOut(); })},
        {"declined terms", signOut([this] { program->Options.Privacy.decline(); }), false},
    };
    for (const auto& [way, go, mayStay] : waysOut) {
        for (const auto& [what, begin] : situations) {
            for (const bool isAnswered : {true, false}) {
                if (isAnswered && !mayStay) continue;
                SCOPED_TRACE(std::string(way) + ", " + what + (isAnswered ? " in time" : " on a silent line"));
                self.IsGone = false;
                begin();
                go();
                loop.RunFor(1);
                // Signing out leaves the window open and closing it signs nobody out, so either
                // sign counts as gone.
                const auto isGone = [&] { return self.IsGone || !scene.Window().isVisible(); };
                // Whichever way is taken, there is first a short wait for the answer, even for
                // somebody who can't stay in the end.
                EXPECT_FALSE(isGone());
                if (isAnswered) platform->AnswerAll();
                loop.RunFor(7);
                // An answer in time lets people go by themselves. Without one, those who may stay
                // are held by the question, and the others go regardless.
                EXPECT_EQ(isGone(), isAnswered || !mayStay);
                if (!isAnswered) {
                    EXPECT_EQ(mayStay ? program->Foundation.YesNo.Text() : program->Foundation.Notices.Text(),
                              Translate(mayStay ? "Game/Really quit unsent" : "Notes/NotKept"));
                    SavePicture(mayStay ? "not-sent-yet" : "not-sent-any-more");
                    if (mayStay) Choose("Yes");
                    loop.RunFor(7);
                    EXPECT_TRUE(isGone());
                }
                // Switched off before the answers are let go, since an answer can lead to another
                // request, which would otherwise be held in turn. The loop goes on until nothing
                // is waiting.
                platform->IsSlow = false;
                while (platform->IsAwaited()) platform->AnswerAll();
                scene.Window().show();
                Lifecycle::CloseGameAndGoToMainMenu();
                loop.RunFor(2);
            }
        }
    }
}

TEST_F(WaysOutTest, ATurnThatIsSentAgainIsNotLost) {
    const Game& game = Open(GameAtTurnOf(ann)).State();
    PassIn(game);
    platform->IsSlow = true;
    Choose("EndTurn");
    LoseAnswers();
    // Yes sends the turn again although the line is still down. The window is then closed during
    // this second attempt, which must not count as a way out when the attempt fails as well.
    Choose("Yes");
    scene.Window().close();
    platform->AnswerAll();
    loop.RunFor(1);
    EXPECT_TRUE(IsInGame(game.Id));
    LoseAnswers();
    EXPECT_TRUE(IsInGame(game.Id));
    EXPECT_EQ(program->Foundation.YesNo.Text(), Translate("Specific/TurnNotSent"));

    // Nobody answers.
    platform->Online = true;
    platform->IsSlow = false;
    // The question stays open, and nobody presses anything. Once the line is back the turn reaches
    // the platform on its own, and the window stays open although somebody tried to close it
    // earlier.
    loop.RunFor(35);
    EXPECT_FALSE(Contains(game.AwaitingInputFromPlayers, ann)) << "the platform has it";
    EXPECT_TRUE(IsInGame(game.Id));
}

// Runs one turn through refusals, broken lines and a second device of the same person. A single
// refusal is made good without a word, a turn played elsewhere wins over the one here, and a
// question appears only after two refusals.
TEST_F(WaysOutTest, ATurnIsLostNeitherByPassingTroubleNorByAnotherDevice) {
    // It tells of each failure.
    qInstallMessageHandler(nullptr);
    // A pointer, because the handler and the helpers below refer to whichever game the current
    // case has opened.
    HostedGame* game = nullptr;
    int refusals = 0;
    // Undone fails before the game has taken the turn, Done fails after it, and InReply answers
    // regularly but with an error inside. To the client the first two look alike, though the
    // platform's state differs.
    enum { Undone, Done, InReply } trouble = Undone;
    platform->Server.On(GameCalls::EndTurn, [&](const Guid& account, const EndTurnSignal& turn) {
        // The count goes down with each sending. With one refusal the first call sees 1 and is
        // refused, the next sees 0 and goes through, and further calls find it below zero.
        const bool isRefused = refusals-- > 0;
        GameCommandReplySignal reply;
        // The comma sets the error first and then yields the reply as the value to return.
        if (isRefused && trouble == InReply) return reply.Error = "Not now", reply;
        if (isRefused && trouble == Undone) throw std::runtime_error("Not now");
        // This point is reached by accepted turns and by those of the kind Done. The latter are
        // played in full, and only then is the client told of a failure.
        reply.CurrentMessageSequence = game->EndTurn(account, turn.Signals.value(), turn.S);
        if (isRefused) throw std::runtime_error("Not now");
        return reply;
    });
    // Count and kind have to be set before the click that sends the turn. The kind is taken as
    // auto because its enumeration has no name.
    const auto refuse = [&](int times, auto how) {
        refusals = times;
        trouble = how;
        Choose("EndTurn");
    };
    // Until it is Ann's turn again, in which she can still pass.
    const auto playElsewhere = [&](bool isHeard = false) {
        OnlineClient(ann, *game, 2).PlayTurn();
        // When heard, the news covers Ann's turn on the other device but not what Ben plays
        // afterwards, so the client here knows only part of it.
        if (isHeard) Hear(*game, 0.1);
        while (!OnlineClient(ann, *game, 2).IsAwaited()) OnlineClient(ben, *game, 2).PlayTurn();
    };
    // When the break is known, the line is down before the turn is ended. Otherwise the turn
    // leaves on a line that seems fine, and its answer is lost afterwards. Either way the line
    // stays down until comeBack.
    const auto endWithoutLine = [&](bool isKnown) {
        platform->IsSlow = true;
        platform->Online = !isKnown;
        Choose("EndTurn");
        platform->Online = false;
        if (!isKnown) platform->AnswerAll(true);
        loop.RunFor(1);
    };
    const auto comeBack = [&] {
        platform->Online = true;
        platform->IsSlow = false;
        // The line has to work before Yes is pressed, or the new attempt would fail like the
        // first. The remaining held requests are answered after that.
        if (program->Foundation.YesNo.Active()) Choose("Yes");
        platform->AnswerAll();
    };
    const QString refused = Translate("Specific/TurnRefused");
    const struct {
        const char* What;
        std::function<void()> End;
        // Whether the turn ended on this device is the one that counts in the end.
        bool IsPlayedHere = true;
        QString Question = {};
    } cases[]{
        {"refused once", [&] { refuse(1, Undone); }},
        {"refused once in the reply", [&] { refuse(1, InReply); }},
        {"refused, though it has arrived", [&] { refuse(1, Done); }},
        {"refused twice", [&] { refuse(2, Undone); }, false, refused},
        {"refused twice in the reply to somebody who closes the window",
         [&] {
             platform->IsSlow = true;
             // The line is slow while the turn is sent, so the window is closed before the first
             // refusal arrives. Both refusals come afterwards, and the question has to appear in
             // spite of the wish to close.
             refuse(2, InReply);
             scene.Window().close();
             platform->IsSlow = false;
             platform->AnswerAll();
         },
         false, refused},
        {"refused behind somebody who leaves",
         [&] {
             platform->IsSlow = true;
             // The refusal arrives when the game is no longer on the screen. The turn has to be
             // sent again from the menu, without the user noticing.
             refuse(1, Undone);
             Lifecycle::CloseGameAndGoToMainMenu();
             loop.RunFor(2);
             platform->IsSlow = false;
             platform->AnswerAll();
         }},
        {"left while the platform is away for long",
         [&] {
             endWithoutLine(false);
             Lifecycle::CloseGameAndGoToMainMenu();
             // Several attempts fail one after the other with the game already left. The turn must
             // still be kept, and the long wait after the return gives the next attempt time to
             // start.
             for (int tries = 0; tries < 3; ++tries) {
                 platform->AnswerAll(true);
                 loop.RunFor(2);
             }
             comeBack();
             loop.RunFor(30);
         }},
        {"ended without a line",
         [&] {
             endWithoutLine(true);
             comeBack();
         }},
        {"played elsewhere without a line here",
         [&] {
             endWithoutLine(true);
             playElsewhere();
             comeBack();
         },
         false},
        {"played elsewhere, and the game left here",
         [&] {
             endWithoutLine(true);
             playElsewhere();
             Lifecycle::CloseGameAndGoToMainMenu();
             loop.RunFor(2);
             comeBack();
         },
         false},
        {"played elsewhere while the line was broken unnoticed",
         [&] {
             endWithoutLine(false);
             playElsewhere();
             comeBack();
         },
         false},
        {"played elsewhere while the line was broken unnoticed, and the game left here",
         [&] {
             endWithoutLine(false);
             playElsewhere();
             Lifecycle::CloseGameAndGoToMainMenu();
             loop.RunFor(2);
             comeBack();
         },
         false},
        {"played elsewhere, and only the new times were heard here",
         [&] {
             playElsewhere(true);
             Choose("EndTurn");
         },
         false},
        {"played elsewhere, and the line is just back here",
         [&] {
             playElsewhere();
             // The request for the missing moves is followed by the end of the turn directly, so
             // the turn can be ended before those moves have been shown here.
             NewMessageReceiver::AskForMissingMessages();
             Choose("EndTurn");
         },
         false},
        {"played elsewhere, and the platform has not sent the moves here",
         [&] {
             playElsewhere();
             platform->IsSlow = true;
             NewMessageReceiver::AskForMissingMessages();
             // The request for the missing moves fails, so the client ends its turn on an outdated
             // state without knowing it.
             platform->AnswerAll(true);
             platform->IsSlow = false;
             loop.RunFor(2);
             Choose("EndTurn");
         },
         false},
    };
    for (const auto& [what, end, isPlayedHere, question] : cases) {
        SCOPED_TRACE(what);
        game = &Open(GameAtTurnOf(ann));
        PassIn(game->State());
        refusals = 0;
        end();
        loop.RunFor(5);
        // The turn played here passes, while the one on the other device leaves passing open. This
        // flag on the platform therefore tells which of the two has counted.
        EXPECT_EQ(game->State().Players[ann].HasPassed, isPlayedHere);
        const YesNoActionPanelManager& dialog = program->Foundation.YesNo;
        EXPECT_EQ((dialog.Active() ? dialog.Text() : "").toStdString(), question.toStdString());
        const GameData* here = GameHolder::CurrentGameOrNull();
        // Without a question the client's copy must have caught up with the platform. It may
        // differ while a refused turn is still being asked about, and there is nothing to compare
        // once the game was left.
        EXPECT_TRUE(!here || !question.isEmpty() || LooksTheSame(*here->Data, game->State()));
        if (!here && !isPlayedHere) {
            // Whoever has left the game can't see that another turn took the place of theirs, so a
            // notice has to say it.
            EXPECT_EQ(program->Foundation.Notices.Text(), Translate("Notifications/TurnReplaced"));
        }
        Lifecycle::CloseGameAndGoToMainMenu();
        loop.RunFor(2);
    }
}

// Both ways of getting the state anew fail here. As long as the game exists this is mere trouble
// and the begun moves stay; if Ben has declined it, there is nothing left to keep them for.
TEST_F(WaysOutTest, ABegunTurnStaysUnlessItsGameIsGone) {
    // It tells that there are no messages.
    qInstallMessageHandler(nullptr);
    // It takes arguments of whatever kind and number, and as it ends by throwing, its return type
    // has to be spelled out.
    const auto refuse = [](const auto&...) -> EmptySignal { throw std::runtime_error("Not now"); };
    platform->Server.On(GameCalls::RequestGameMessages, refuse);
    platform->Server.On(GameCalls::CompactGame,
                        [](const auto&...) -> CompactGameReplySignal { throw std::runtime_error("Not now"); });
    for (const bool isGone : {false, true}) {
        SCOPED_TRACE(isGone);
        const Game& game = Open(GameAtTurnOf(ann)).State();
        Choose("Pass");
        if (isGone) platform->Server.Ask(ben, GameCalls::CustomGameReply, CustomGameReplySignal(false, game.Id));
        NewMessageReceiver::AskForMissingMessages();
        loop.RunFor(5);
        EXPECT_EQ(IsInGame(game.Id), !isGone);
        // The current game is looked at only if it should still be there, because the first half
        // already settles the other case.
        EXPECT_TRUE(isGone || !program->Services.Games.CurrentGame().Unsent.empty());
        Lifecycle::CloseGameAndGoToMainMenu();
        loop.RunFor(2);
    }
}

// The begun turn belongs to a different game than the record. Kept moves must not be taken for
// moves of the replay, which has to run to its end and stay a replay.
TEST_F(WaysOutTest, ABegunTurnEndsNoReplay) {
    HostedGame& recorded = GameAtTurnOf(ann);
    recorded.Surrender(ben);
    Open(GameAtTurnOf(ann));
    Choose("Pass");
    Lifecycle::CloseGameAndGoToMainMenu();
    loop.RunFor(2);
    Lifecycle::DisplayReplayGame(RecordOf(recorded));
    // Long enough for the whole record to be played, as the end of the game is checked next.
    loop.RunFor(60);
    ASSERT_TRUE(IsInGame(recorded.State().Id));
    const Game& here = *program->Services.Games.CurrentGame().Data;
    EXPECT_TRUE(here.MetaGameInfos.GameEnded);
    EXPECT_EQ(here.MetaGameInfos.GameType, GameType::Replay);
}

TEST_F(WaysOutTest, TheNextPlayersTimeIsThePlatformsBeforeItsNewsCome) {
    // The clock here is years behind the platform's, which is known from the list of games.
    program->Menu.Running.refresh();
    PassIn(Open(GameAtTurnOf(ann)).State());
    Choose("EndTurn");
    // Just the hours are compared, since minutes and seconds go on running. Reckoned with the
    // clock here, the remaining time would be off by years.
    EXPECT_EQ(program->Game.Timer.Text().left(3).toStdString(), "23:");
}

TEST_F(WaysOutTest, WhoClosesTheWindowFromAnotherGameReadsFirstThatATurnMayBeLost) {
    PassIn(Open(GameAtTurnOf(ann)).State());
    platform->IsSlow = true;
    Choose("EndTurn");
    Lifecycle::CloseGameAndGoToMainMenu();
    loop.RunFor(2);
    platform->IsSlow = false;
    Open(GameAtTurnOf(ann));
    // In the first round the other game's turn is lost while the window waits for it, so the
    // window stays for that to be read. In the second the loss is known, and closing works at
    // once.
    for (const bool isKnown : {false, true}) {
        scene.Window().close();
        if (!isKnown) LoseAnswers();
        loop.RunFor(1);
        EXPECT_EQ(scene.Window().isVisible(), !isKnown);
    }
}

TEST_F(WaysOutTest, ATurnThatIsNotSentAgainCanBeTakenBack) {
    PassIn(Open(GameAtTurnOf(ann)).State());
    platform->IsSlow = true;
    Choose("EndTurn");
    LoseAnswers();
    // With No the finished turn stays on the screen unsent. Undo then has to lead back to its
    // start, where Pass can be chosen again.
    Choose("No");
    SavePicture("turn-not-sent-again");
    Choose("Undo");
    EXPECT_TRUE(Find("Pass")->isEnabled());
}

// Taking back a turn returns to an earlier state, and Ben's leaving must not vanish with it. He
// leaves either during Ann's turn or just before it, while his news is still waiting to be shown.
TEST_F(WaysOutTest, ATurnInWhichSomebodyElseLeavesCanBeTakenBackAndPlayed) {
    for (const bool isBegun : {true, false}) {
        SCOPED_TRACE(isBegun);
        HostedGame& game = Open(GameAtTurnOf(ann, 3));
        if (isBegun) Choose("Pass");
        // Before the turn, the last moves of the others are still shown when the news comes.
        Dispatcher::Instance().SetMessagePlaybackPause(!isBegun);
        game.Surrender(ben);
        Hear(game);
        if (!isBegun) {
            // The point to return to is set while the playback still stands, that is, before Ben's
            // leaving has been shown. Undo must nevertheless end in a state that includes it.
            program->Game.Screen.SetResetPoint(true);
            Dispatcher::Instance().SetMessagePlaybackPause(false);
            Choose("Pass");
        }
        Choose("Undo");
        const Game& here = *program->Services.Games.CurrentGame().Data;
        // The comparison is made after Undo and before anything is played again. At that moment
        // the platform has none of Ann's moves, so both states have to agree.
        EXPECT_TRUE(LooksTheSame(here, game.State()));
        EXPECT_TRUE(here.Players[ben].DroppedOut);
        PassIn(game.State());
        Choose("EndTurn");
        EXPECT_TRUE(game.State().Players[ann].HasPassed);
        Lifecycle::CloseGameAndGoToMainMenu();
        loop.RunFor(2);
    }
}

// The turn is on its way when the game ends for Ann, so the platform will refuse it. Neither that
// refusal nor its timing may bring up a question, and the ranking is shown instead.
TEST_F(WaysOutTest, NobodyIsAskedAboutATurnThatComesAfterTheEndOfTheGame) {
    const struct {
        const char* What;
        std::function<void(HostedGame& game)> End;
        int People = 2;
        /// The line was down, and the platform refuses the turn before the news is here.
        bool IsNewsLate = false;
    } cases[]{
        {"the last opponent gives up", [this](HostedGame& game) { game.Surrender(ben); }},
        {"the last opponent has given up unheard", [this](HostedGame& game) { game.Surrender(ben); }, 2, true},
        {"the computer has taken one's seat",
         [this](HostedGame& game) {
             game.Replace(ann);
             game.RequestGameMessages(ann, game.State().MetaGameInfos.CurrentMessageSequence);
         },
         3},
    };
    // It tells that the turn was refused.
    qInstallMessageHandler(nullptr);
    for (const auto& [what, end, people, isNewsLate] : cases) {
        SCOPED_TRACE(what);
        HostedGame& game = Open(GameAtTurnOf(ann, people));
        PassIn(game.State());
        platform->IsSlow = true;
        Choose("EndTurn");
        end(game);
        // Here the end is heard before the turn is refused. In the late case the refusal comes
        // first, and the client has to hold its question back until the news explains it.
        if (!isNewsLate) Hear(game, 0.1);
        platform->AnswerAll();
        if (isNewsLate) {
            loop.RunFor(0.2);
            Hear(game, 0.1);
        }
        loop.RunFor(1);
        SavePicture("turn-after-the-end");
        EXPECT_FALSE(program->Foundation.YesNo.Active());
        platform->IsSlow = false;
        platform->AnswerAll();
        loop.RunFor(5);
        EXPECT_TRUE(IsInGame(game.State().Id));
        EXPECT_TRUE(program->Game.Scores.InView()) << "the ranking";
        EXPECT_TRUE(program->Services.Games.CurrentGame().Data->MetaGameInfos.GameEnded);
        Lifecycle::CloseGameAndGoToMainMenu();
        loop.RunFor(2);
    }
}

// Ben declines either while the game is loading or when it is already open. He does so unheard in
// both cases, and the client must end at the list of running games.
TEST_F(WaysOutTest, AGameThatWasDeclinedUnheardLeadsToTheRunningGames) {
    // It tells that there are no messages.
    qInstallMessageHandler(nullptr);
    for (const bool isLoading : {false, true}) {
        SCOPED_TRACE(isLoading);
        const Guid game = GameAtTurnOf(ann).State().Id;
        const auto decline = [&] {
            platform->Server.Ask(ben, GameCalls::CustomGameReply, CustomGameReplySignal(false, game));
        };
        // The game is loaded directly because Open would run the loop, leaving no moment between
        // the start of loading and Ben's refusal.
        program->Menu.Screen.ReloadGame(game, false);
        if (isLoading) decline();
        loop.RunFor(4);
        if (!isLoading) {
            EXPECT_TRUE(IsInGame(game));
            decline();
            NewMessageReceiver::AskForMissingMessages();
        }
        loop.RunFor(5);
        SavePicture("game-declined-unheard");
        EXPECT_FALSE(IsInGame(game));
        EXPECT_EQ(program->Menu.Screen.Tab(), MenuTab::RunningGames);
        // Moves off the tab just checked, so that the next round can't pass merely because the tab
        // was still chosen.
        program->Menu.Screen.GoToTab(MenuTab::Options);
    }
}

TEST_F(WaysOutTest, WhoeverLoadsAGameThatIsDeclinedMeanwhileReadsByWhom) {
    // It tells that there is no such game.
    qInstallMessageHandler(nullptr);
    for (const bool isInAnotherGame : {false, true}) {
        SCOPED_TRACE(isInAnotherGame);
        if (isInAnotherGame) Open(GameAtTurnOf(ann));
        NotifyCustomTwoplayerGameAnswerStremMessage refusal;
        refusal.GameId = GameAtTurnOf(ann).State().Id;
        refusal.AcceptorName = "Ben";
        // Loading begins, and the game is declined before the loop runs again. The message naming
        // Ben is also handled first, so the failed loading can be explained by it.
        Lifecycle::RequestChangeGame(refusal.GameId);
        platform->Server.Ask(ben, GameCalls::CustomGameReply, CustomGameReplySignal(false, refusal.GameId));
        ports::LPManager::Instance().HandleMessage(refusal, false);
        loop.RunFor(5);
        // In another game a notice is enough, because play goes on there. In the menu the wait
        // itself turns into the message and has to be confirmed.
        const QString text = isInAnotherGame ? program->Foundation.Notices.Text() : program->Foundation.Blocker.Text();
        EXPECT_EQ(text, "Ben has declined, so the game will not take place.");
        if (!isInAnotherGame) Choose("OK");
    }
}

TEST_F(WaysOutTest, WhoeverReadsThatAGameWasDeclinedReadsNothingElse) {
    qInstallMessageHandler(nullptr);
    HostedGame& game = Open(GameAtTurnOf(ann));
    NotifyCustomTwoplayerGameAnswerStremMessage refusal;
    refusal.GameId = game.State().Id;
    refusal.AcceptorName = "Ben";
    ports::LPManager::Instance().HandleMessage(refusal, false);
    platform->Server.Ask(ben, GameCalls::CustomGameReply, CustomGameReplySignal(false, game.State().Id));
    NewMessageReceiver::AskForMissingMessages();
    loop.RunFor(5);
    // The message has already said who declined. The failed request for messages afterwards must
    // not add a second, vaguer explanation.
    EXPECT_EQ(program->Foundation.Notices.Text(), "");
    Choose("OK");
    EXPECT_FALSE(IsInGame(refusal.GameId));
}

TEST_F(WaysOutTest, NobodyIsAskedAboutARefusedTurnOfAGameThatWasDeclined) {
    qInstallMessageHandler(nullptr);
    for (const bool isHeard : {true, false}) {
        SCOPED_TRACE(isHeard);
        HostedGame& game = Open(GameAtTurnOf(ann));
        NotifyCustomTwoplayerGameAnswerStremMessage refusal;
        refusal.GameId = game.State().Id;
        refusal.AcceptorName = "Ben";
        PassIn(game.State());
        platform->Server.Ask(ben, GameCalls::CustomGameReply, CustomGameReplySignal(false, refusal.GameId));
        // On the slow line the news that Ben has declined overtakes the refusal of the turn.
        // Otherwise the refusal comes first and is all that the client learns, so a general notice
        // takes the place of Ben's message.
        platform->IsSlow = isHeard;
        Choose("EndTurn");
        if (isHeard) ports::LPManager::Instance().HandleMessage(refusal, false);
        platform->IsSlow = false;
        platform->AnswerAll();
        loop.RunFor(3);
        EXPECT_FALSE(program->Foundation.YesNo.Active());
        if (isHeard) Choose("OK");
        loop.RunFor(2);
        EXPECT_FALSE(IsInGame(refusal.GameId));
        EXPECT_EQ(program->Foundation.Notices.Text(), isHeard ? "" : Translate("Notifications/GameNotLoaded"));
    }
}

/// What became of the plan doesn't reach the platform, and the game is loaded anew before it is sent once more.
TEST_F(WaysOutTest, WhoeverComesBackIsNotAskedAgainAboutAPlan) {
    HostedGame& game = Open(WithPlan(GameAtTurnOf(ann)));
    platform->IsSlow = true;
    Choose("No");
    // The failure is silenced for this one step. The earlier handler comes back right after it, so
    // later messages are treated as strictly as before.
    const QtMessageHandler strict = qInstallMessageHandler([](auto...) {});
    platform->AnswerAll(true);
    qInstallMessageHandler(strict);
    platform->IsSlow = false;
    program->Game.Screen.ToMainMenuClicked();
    loop.RunFor(3);
    // The platform still has the plan, as it never heard the answer. The client has to remember by
    // itself that the plan was dealt with.
    Open(game);
    EXPECT_TRUE(IsInGame(game.State().Id));
    EXPECT_FALSE(program->Foundation.YesNo.Active());
}

// A base class of its own and named before the fixture, so that the address is set before the
// fixture's constructor runs.
struct AtPublisher {
    AtPublisher() { UsePublisherAt("localhost:1"); }
};

/// Something is open while one screen takes the place of another by itself.
class OpenDialogsTest : AtPublisher, public WaysOutTest {
protected:
    // Open brings up one dialog and takes nothing, so that each case can bring along whatever it
    // needs.
    struct Case {
        const char* What;
        std::function<void()> Open;
    };

    // Hands the client the message that a match was found, as if it had just arrived. Nobody
    // presses anything here; the screen has to change by itself during the following seconds.
    void BeginFastGame(const HostedGame& game) {
        MatchMakedGameCreatedStreamMessage found;
        found.GameId = game.State().Id;
        found.Prefix = "ulvar";
        found.FastQueue = true;
        ports::LPManager::Instance().HandleMessage(found, false);
        loop.RunFor(6);
    }
    /// Whether the dialog has gone with the screen over which it has opened.
    void ExpectToGo(const Case& dialog, const std::function<void()>& change) {
        SCOPED_TRACE(dialog.What);
        dialog.Open();
        loop.RunFor(1);
        // A QPointer turns null when its object is deleted. The check below thus accepts a dialog
        // that was destroyed with its screen as well as one that was merely closed.
        const QPointer<Modal> open = Surfaces(scene.Window()).Dialog();
        ASSERT_TRUE(open);
        change();
        EXPECT_FALSE(open && open->IsOpen());
        Lifecycle::CloseGameAndGoToMainMenu();
        loop.RunFor(2);
    }

    HostedGame& game = GameAtTurnOf(ann);
    const std::vector<Case> anywhere{
        {"a question", [this] { program->Menu.Screen.Quit(); }},
        {"how many ranked games", [this] { program->Menu.Lobbies.Ranked.Init(false); }},
        {"somebody's card", [this] { program->Menu.People.Card.Init({{.HalvexAccountID = ben}}); }},
        {"a report", [this] { program->Options.Reports.ShowWithoutPromise({}); }},
        {"a question for grown-ups", [this] { program->Options.Gate.Show([] { FAIL(); }); }},
        {"a sign-in", [this] { program->Identity.Credentials.RetrieveCredentials(); }},
        {"a new account", [this] { program->Identity.Registration.Register(); }},
    };
};

// A fast game replaces the menu while a dialog is open over it. The common dialogs are joined by
// those that belong to the menu, sixteen in all.
TEST_F(OpenDialogsTest, GoWithTheMenu) {
    MenuRoom& menu = program->Menu;
    std::vector<Case> dialogs = anywhere;
    dialogs.insert(dialogs.end(),
                   {{"the portrait",
                     [&] {
                         menu.Screen.GoToTab(MenuTab::Profile);
                         loop.RunFor(1);
                         menu.People.AvatarEditor.open();
                     }},
                    {"a scenario's rewards", [this] { program->Tutorial.Scenarios.showRewards(0); }},
                    {"a lesson's video", [this] { program->Tutorial.Videos.Panel()->Enter(); }},
                    {"the account", [this] { program->Options.Account.Show(); }},
                    {"a legal text", [this] { program->Options.Privacy.ShowText("Legal/Privacy"); }},
                    {"two accounts", [this] { program->Identity.Merger.Show(); }},
                    {"the publisher's sign-in", [this] { program->Publisher.Account.answer(false); }},
                    {"a picture of another game", [this] { Q_EMIT program->Publisher.View.screenshotChosen(0); }},
                    // They ask once more in the menu.
                    {"legal texts", [this] {
                         program->Options.Privacy.Init(
                             {.Licence = true, .PrivacyPolicy = true, .TermsOfUse = true, .AsksForConsent = true});
                     }}});
    for (const Case& dialog : dialogs) {
        ExpectToGo(dialog, [this] {
            BeginFastGame(game);
            EXPECT_TRUE(IsInGame(game.State().Id));
        });
    }
    // The request for consent stands last in the list for this check: it goes with the menu like
    // the others, but returns with it, because it is still unanswered.
    EXPECT_TRUE(program->Options.Privacy.Panel()->IsShown());
}

TEST_F(OpenDialogsTest, GoWithTheGame) {
    GameRoom& room = program->Game;
    const HostedGame& other = GameAtTurnOf(ann);
    std::vector<Case> dialogs = anywhere;
    dialogs.insert(dialogs.end(), {{"the menu", [&] { room.Screen.ToMenuView(); }},
                                   {"the labels", [&] { room.Labels.Show(); }},
                                   {"a hex's menu", [&] {
                                        room.HexMenu.Show({{.Text = "Mine"}}, {500, 400});
                                    }}});
    // Ten dialogs are opened over a game, once before another game takes its place and once before
    // the menu does, which gives twenty rounds.
    for (const bool isFastGame : {true, false}) {
        SCOPED_TRACE(isFastGame ? "for a fast game" : "for the menu");
        for (const Case& dialog : dialogs) {
            Open(game);
            ExpectToGo(dialog, [&] {
                isFastGame ? BeginFastGame(other) : Lifecycle::CloseGameAndGoToMainMenu();
                loop.RunFor(2);
                EXPECT_EQ(GameOnScreen(), isFastGame ? other.State().Id : Guid());
            });
        }
    }
}

// A message waits for its OK even when the screen beneath it changes, and a report that was begun
// is closed but keeps its text for the next time.
TEST_F(OpenDialogsTest, StayIfTheyHaveToBeRead) {
    program->Options.Reports.ShowWithoutPromise({});
    loop.RunFor(1);
    Find("Report")->setProperty("text", "It is");
    ShowMessage("Read me");
    BeginFastGame(game);
    Choose("OK");
    EXPECT_TRUE(IsInGame(game.State().Id));
    program->Options.Reports.ShowWithoutPromise({});
    loop.RunFor(1);
    EXPECT_EQ(Find("Report")->property("text"), "It is");
}

// When the opponent gives up, whatever Ann was being asked has lost its sense. Each dialog has to
// close without an answer and make room for the ranking.
TEST_F(OpenDialogsTest, OfATurnGoUnansweredWithTheEndOfTheGame) {
    GameRoom& room = program->Game;
    const std::pair<const char*, std::function<void()>> cases[]{
        {"a question of the rules", [&] { room.Dialog.DoYesOrNo(ann, "Power", "Spend the brainstone?"); }},
        {"a hex's menu",
         [&] {
             room.HexMenu.Show({{.Text = "Mine"}}, {500, 400});
         }},
        {"whether to give up", [&] { room.Screen.SurrenderClicked(); }},
        {"an earlier moment",
         [&] {
             room.History.Show();
             // An earlier state is on the screen when the news comes. The end of the game has to
             // lead back to the present first, so no moment may be left afterwards.
             room.History.goTo(0);
         }},
    };
    for (const auto& [what, open] : cases) {
        SCOPED_TRACE(what);
        HostedGame& won = Open(GameAtTurnOf(ann));
        open();
        loop.RunFor(1);
        won.Surrender(ben);
        Hear(won);
        loop.RunFor(2);
        SavePicture("game-over-meanwhile");
        EXPECT_TRUE(room.Scores.InView());
        EXPECT_FALSE(room.Dialog.Shown() || program->Foundation.YesNo.Active() || room.History.Moment());
        EXPECT_TRUE(room.HexMenu.Lines().isEmpty() || !scene.Find("HexMenu"));
        EXPECT_TRUE(Find("Final ranking"));
        Choose("ToMenu");
        loop.RunFor(3);
        EXPECT_TRUE(program->Menu.Screen.Shown());
    }
}

/// A game that begins by itself whatever is going on.
class FastGamesTest : public OpenDialogsTest {
protected:
    /// Something that is still shown, and never ends.
    struct Endless : ICommand {
        // Nobody keeps the Deferred, so nothing can complete it, and whatever waits for this
        // command waits forever.
        Promise<> Execute() override { return Deferred<>(); }
    };

    HostedGame& fast = GameAtTurnOf(ann);
};

// Each case leaves some other change of screens unfinished when the fast game begins. The fast
// game has to win, and the leftovers must not displace it later.
TEST_F(FastGamesTest, OpenInTheEndAndStay) {
    const std::pair<const char*, std::function<void()>> cases[]{
        {"while a last move is shown to somebody who leaves",
         [this] {
             Open(game);
             Dispatcher::Instance().TryDisplay(std::make_shared<Endless>());
             loop.RunFor(1);
             Lifecycle::RequestBackToMenu(true);
             loop.RunFor(1);
             BeginFastGame(fast);
         }},
        {"while the menu loads another game",
         [this] {
             platform->IsSlow = true;
             program->Menu.Screen.ReloadGame(game.State().Id, false);
             loop.RunFor(1);
             // The earlier request remains held while new ones are answered, so the fast game
             // overtakes the other one.
             platform->IsSlow = false;
             BeginFastGame(fast);
         }},
        {"on the way from one game to another",
         [this] {
             Open(game);
             platform->IsSlow = true;
             Lifecycle::RequestChangeGame(GameAtTurnOf(ben).State().Id);
             loop.RunFor(2);
             platform->IsSlow = false;
             BeginFastGame(fast);
         }},
        {"while a game with friends is ordered",
         [this] {
             platform->IsSlow = true;
             GameStarts::StartCustom({{.Account = {.HalvexAccountID = ann}}, {.Account = {.HalvexAccountID = ben}}});
             loop.RunFor(1);
             platform->IsSlow = false;
             BeginFastGame(fast);
         }},
        {"after somebody has declined another game",
         [this] {
             Open(game);
             NotifyCustomTwoplayerGameAnswerStremMessage refusal;
             refusal.GameId = game.State().Id;
             refusal.GamePrefix = "ulvar";
             ports::LPManager::Instance().HandleMessage(refusal, false);
             BeginFastGame(fast);
             Choose("OK");
         }},
    };
    for (const auto& [what, begin] : cases) {
        SCOPED_TRACE(what);
        begin();
        loop.RunFor(5);
        // Whatever comes late changes nothing.
        while (platform->IsAwaited()) {
            // Answers to the overtaken requests are let go only now, with the fast game on the
            // screen. This is repeated because an answer can lead to another request.
            platform->AnswerAll();
            loop.RunFor(3);
        }
        EXPECT_TRUE(IsInGame(fast.State().Id));
        EXPECT_EQ(program->Foundation.Curtain.Current(), "Exit");
        EXPECT_FALSE(program->Foundation.Blocker.IsWaiting() && program->Foundation.Blocker.Cover()->IsShown());
        const Surfaces surfaces(scene.Window());
        EXPECT_TRUE(std::ranges::none_of(surfaces.Open(), &Modal::IsPage)) << "a page of the menu";
        Lifecycle::CloseGameAndGoToMainMenu();
        loop.RunFor(3);
    }
}

TEST_F(FastGamesTest, AreToldIfTheyCannotBeLoaded) {
    // It tells that there is no such game.
    qInstallMessageHandler(nullptr);
    const std::pair<const char*, std::function<void()>> cases[]{
        {"in the menu", [] {}},
        {"in a game", [this] { Open(game); }},
        {"on the way from one game to another",
         [this] {
             Open(game);
             platform->IsSlow = true;
             Lifecycle::RequestChangeGame(GameAtTurnOf(ben).State().Id);
             loop.RunFor(2);
         }},
    };
    NotificationsManager& notices = program->Foundation.Notices;
    for (const auto& [what, begin] : cases) {
        SCOPED_TRACE(what);
        begin();
        platform->IsSlow = true;
        BeginFastGame(GameAtTurnOf(ann));
        // Removes what was announced while the game was loading. The text read below must
        // therefore come from the failure.
        notices.Clear();
        platform->AnswerAll(true);
        platform->IsSlow = false;
        const auto isTold = [&] { return notices.Text() == "New Game started!" && notices.LeadsOn(); };
        // Waits up to ten seconds in steps of a tenth and stops as soon as the notice is there, so
        // that it isn't missed if it passes soon.
        for (int waits = 0; waits < 100 && !isTold(); ++waits) loop.RunFor(0.1);
        EXPECT_TRUE(isTold());
        loop.RunFor(2);
        SavePicture("fast-game-not-loaded");
        EXPECT_TRUE(program->Menu.Screen.Shown());
        EXPECT_EQ(program->Menu.Screen.Tab(), MenuTab::RunningGames);
        program->Foundation.Blocker.buttonClicked();
        program->Menu.Screen.GoToTab(MenuTab::Options);
    }
}

// A fast game can begin while signing out still waits for the platform. Whoever was about to sign
// out then stays signed in and gets the game.
TEST_F(FastGamesTest, KeepWhoeverIsSigningOut) {
    struct Self : SignedIn {
        void Logout() override { ++SignOuts; }
        // Counted over the whole test and not reset. The first case brings it to one, and it has
        // to stay there, because in the others the fast game comes before the sign-out is carried
        // out.
        int SignOuts = 0;
    } self;
    self.Id = ann;
    const auto answer = [this] {
        platform->IsSlow = false;
        platform->AnswerAll();
    };
    const std::pair<const char*, std::function<void()>> cases[]{
        {"none begins", answer},
        {"one begins meanwhile",
         [&] {
             BeginFastGame(fast);
             answer();
         }},
        {"the news comes right after the answer",
         [&] {
             answer();
             BeginFastGame(fast);
         }},
    };
    for (const auto& [what, goOn] : cases) {
        SCOPED_TRACE(what);
        platform->IsSlow = true;
        ports::ProfileManager::Instance().LogoutClicked();
        loop.RunFor(0.5);
        goOn();
        loop.RunFor(5);
        EXPECT_EQ(self.SignOuts, 1);
        // Both sides are pointers into the same table, so this comparison tells the first case
        // from the others without looking at the text.
        EXPECT_EQ(IsInGame(fast.State().Id), what != cases[0].first);
        Lifecycle::CloseGameAndGoToMainMenu();
        loop.RunFor(2);
    }

    // One begins while the question closes whether to leave without what isn't sent.
    Open(game);
    program->Game.Notes.Show();
    program->Game.Notes.write("Build more mines");
    // Hiding the notes sends them, so the line has to be slow beforehand for something to remain
    // unsent.
    platform->IsSlow = true;
    program->Game.Notes.Hide();
    Lifecycle::CloseGameAndGoToMainMenu();
    program->Options.Account.logOut();
    loop.RunFor(4);
    EXPECT_EQ(program->Foundation.YesNo.Text(), Translate("Game/Really quit unsent"));
    platform->IsSlow = false;
    program->Foundation.YesNo.answer(true);
    // Follows the answer without running the loop, so the game begins while the question is still
    // closing.
    BeginFastGame(fast);
    EXPECT_EQ(self.SignOuts, 1);
    EXPECT_TRUE(IsInGame(fast.State().Id));
}

TEST_F(FastGamesTest, AreToldToWhoeverEndsATurnFirst) {
    Open(game);
    Choose("Pass");
    BeginFastGame(fast);
    EXPECT_EQ(program->Foundation.Notices.Text(), "New Game started!") << "the question doesn't say why it comes";
    // Gives the first notice time to pass, so that the one read after No is a new one.
    loop.RunFor(10);
    Choose("No");
    EXPECT_EQ(program->Foundation.Notices.Text(), "New Game started!");
    EXPECT_TRUE(IsInGame(game.State().Id));

    loop.RunFor(10);
    program->Foundation.YesNo.Show({"Try to send the turn again?"});
    BeginFastGame(fast);
    // A question that is already open must not be pushed aside by the new game. The notice alone
    // tells of it.
    EXPECT_EQ(program->Foundation.YesNo.Text(), "Try to send the turn again?");
    EXPECT_EQ(program->Foundation.Notices.Text(), "New Game started!");
}

// Somebody who returns to the list should find the selection on the game just left, whether it is
// an online or a local one and however it was reached.
TEST_F(WaysOutTest, LeadToTheGameInTheList) {
    const Guid first = GameAtTurnOf(ann).State().Id;
    const Guid second = GameAtTurnOf(ann, 3).State().Id;
    program->Menu.Screen.StartLocalPlay({{"Ann"}, {"Bo"}}, true);
    loop.RunFor(4);
    const Guid local = GameOnScreen();
    FocusManager& focus = program->Foundation.Focus;
    const auto nameOf = [](const Guid& game) { return "Game" + QString::fromStdString(game.ToString()); };
    const auto leave = [&](const Guid& game) {
        EXPECT_TRUE(IsInGame(game));
        // A key is pressed first, since the check is about where the selection of a keyboard user
        // lands.
        Press(Qt::Key_Tab);
        program->Game.Screen.ToRunningGamesClicked();
        loop.RunFor(4);
        const QQuickItem* item = focus.GetCurrentSelected();
        // No selection is read as an empty name, so a failure shows up as a comparison and not as
        // a crash.
        EXPECT_EQ((item ? item->objectName() : "").toStdString(), nameOf(game).toStdString());
    };
    leave(local);
    // The order covers a change of games, the same game twice running, and changes between the
    // tabs, local games being on tab 2 and online ones on tab 1.
    for (const Guid& game : {second, first, first, second, local, second}) {
        program->Menu.Running.chooseTab(game == local ? 2 : 1);
        loop.RunFor(1);
        focus.GoTo(Find(nameOf(game)));
        Press(Qt::Key_Return);
        loop.RunFor(4);
        leave(game);
    }
    program->Menu.Screen.ReloadGame(second, false);
    loop.RunFor(4);
    // Goes from one game straight to another. The list must then point to the game left last and
    // not to the one it was entered with.
    program->Game.Screen.ToGameClicked(first);
    loop.RunFor(4);
    leave(first);
    program->Menu.Screen.ReloadGame(second, false);
    loop.RunFor(4);
    program->Game.Screen.ToMainMenuClicked();
    loop.RunFor(4);
    program->Menu.Screen.ReloadGame(local, true);
    loop.RunFor(4);
    leave(local);

    program->Menu.Running.chooseTab(1);
    program->Menu.Screen.ReloadGame(local, true);
    loop.RunFor(4);
    program->Game.Screen.DisplayEndGame();
    loop.RunFor(4);
    program->Game.Screen.ToRunningGamesClicked();
    loop.RunFor(4);
    // An ended game has no place in the list to return to, so the tab chosen before it was opened
    // stays.
    EXPECT_EQ(program->Menu.Running.CurrentTab(), 1) << "the local game has ended";
}

TEST_F(WaysOutTest, WhoeverUsesKeysBeginsAtTheGameThatWaitsAtEachVisit) {
    const QString waiting = "Game" + QString::fromStdString(GameAtTurnOf(ann).State().Id.ToString());
    GameAtTurnOf(ben);
    program->Foundation.Input.TakeKeys();
    for (int visits = 0; visits < 2; ++visits) {
        // Another tab was chosen last, and it is empty.
        Prefs().SetInt(pref::RunningGamesFilter, 0);
        // The list arrives only after the page is open. The selection has to wait for it and then
        // find the game in which Ann is at turn, not Ben's.
        platform->IsSlow = true;
        program->Menu.Screen.GoToTab(MenuTab::RunningGames);
        loop.RunFor(2);
        platform->IsSlow = false;
        platform->AnswerAll();
        loop.RunFor(2);
        EXPECT_EQ(program->Foundation.Focus.GetCurrentSelected()->objectName(), waiting);
        // Leaves the page, so that the second visit builds its selection anew.
        program->Menu.Screen.GoToTab(MenuTab::NewGame1);
        loop.RunFor(2);
    }
}

TEST_F(WaysOutTest, NobodyComesBackToAnEmptyMenu) {
    // A grown-up has to unlock the page of the replays.
    ParameterHolder::UseParentalLock = ParameterHolder::ParentalLockOn = true;
    struct Lock : ports::ParentalLockManager {
        // Does nothing with the function it is given, as if the lock were never opened.
        void Init(const std::function<void()>&) override {}
    } lock;
    HostedGame& game = GameAtTurnOf(ben);
    game.Surrender(ben);
    Lifecycle::DisplayReplayGame(RecordOf(game));
    loop.RunFor(4);
    program->Game.Screen.ToMainMenuClicked();
    loop.RunFor(5);
    // These switches are static and would outlast the test, so they are put back before the check.
    ParameterHolder::UseParentalLock = ParameterHolder::ParentalLockOn = false;
    SavePicture("menu-after-replay");
    // The page of the replays can't be shown behind the lock, so another page has to be there with
    // something to choose.
    EXPECT_TRUE(Find("LocalGame"));
}

TEST_F(WaysOutTest, EachGameBringsItsMusic) {
    struct Sounds : ports::SoundManager {
        // Plays nothing and merely notes that opening the game has asked for its music.
        void StartPlayingGameMusic() override { hasBegun = true; }
        bool hasBegun = false;
    } sounds;
    Open(GameAtTurnOf(ben));
    EXPECT_TRUE(sounds.hasBegun) << "or the menu's music goes on";
}

}  // namespace
}  // namespace ulvar
