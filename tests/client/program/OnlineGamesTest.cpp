/*
 * Plays online games with the whole program against a platform inside the test, and checks what
 * people see when the line, their sign-in, a turn or a plan goes wrong. A test mostly sets up a
 * game on the platform, opens it in the program, and then acts either by clicks and keys or behind
 * the program's back through the platform. Until drives both sides: it handles the events of the
 * sockets and runs the program's frames until something is so. Faults, handlers and the signed-in
 * account are shared by all steps of a test, so tests that go through several cases put them back
 * before the next one.
 */
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/display/Advice.h"
#include "client/core/Options.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/program/Program.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/client/support/RandomPerson.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/SignedIn.h"
#include "tests/platform/GameStarts.h"
#include "tests/platform/PlatformServer.h"
#include "tests/support/GameFixtures.h"
#include "tests/support/platform/AnswerCollector.h"
#include "tests/support/platform/OnlineClient.h"

#include <QLoggingCategory>
#include <QThread>

namespace ulvar {
namespace {

/// Ann sits at the whole program, which talks to a platform over sockets. She plays against Ben, who is elsewhere.
class OnlineGamesTest : public ScreenTest {
protected:
    // The order matters. The preferences and the address of the platform are set before the
    // program is built, and SignIn needs the identity to exist already. Both accounts are there by
    // then, because they are registered while the members are initialised.
    OnlineGamesTest() {
        scene.Window().resize(1920, 1080);
        Prefs().SetInt("FirstTime", 0);
        Prefs().SetInt("Speed", 4);
        Prefs().SetInt("WatchReplay", 0);
        Options<ConnectionOptions>().ApiSettings.CoreHub = platform.HubUrl();
        platform.MillisecondsBetweenPings = 20;  // The program's time runs fast.
        program = std::make_unique<Program>();
        identity = std::make_unique<SignedIn>();
        SignIn(ann);
        program->Menu.Intro.SkipAll();
        RunFor(2);
    }
    // The filter rules hold for the whole process. Without this, a test that silences the log
    // would silence it for those that run after it, too.
    ~OnlineGamesTest() override { QLoggingCategory::setFilterRules({}); }

    // The name also serves as the password with which LapsedSignInTest signs in later.
    Guid Register(const char* name) {
        return platform.People.Register(QString(name) + "@example.org", name, name)->Profile.HalvexId;
    }
    // Exchanges the account beneath the program, without any of its sign-in panels. It writes to
    // the identity of this fixture, so it must not be called once that has been reset, as
    // LapsedSignInTest does.
    void SignIn(const Guid& account) {
        identity->Id = account;
        identity->Token = platform.People.Issue(account, QDateTime::currentSecsSinceEpoch());
    }

    // The seconds are those of the frame loop, not of the clock on the wall. The condition is
    // looked at after a frame, so it sees what the events just handled have led to. It returns
    // false when the time is up, which callers have to check.
    bool Until(const std::function<bool()>& isSo, double seconds = 30) {
        for (const double end = loop.Now() + seconds; loop.Now() < end;) {
            // Several rounds, as one event often brings about others, and a short sleep after
            // them, so that other threads get their turn between two frames.
            for (int round = 0; round < 4; ++round) QCoreApplication::processEvents();
            QThread::usleep(100);
            loop.RunFrame();
            if (isSo()) return true;
        }
        return false;
    }
    // The condition never holds, so the whole time passes and the result means nothing.
    void RunFor(double seconds) {
        Until([] { return false; }, seconds);
    }
    void Choose(const QString& name, double seconds = 1) {
        Click(name);
        RunFor(seconds);
    }

    // The platform hangs up on all its peers, not only on Ann. Unless a fault is set beforehand,
    // the program can connect again at once.
    void CloseLines() {
        for (const auto& peer : platform.Peers()) peer->Close("Out of order", true);
    }

    /// A game in its first round, in which this person is at turn.
    HostedGame& GameAtTurnOf(const Guid& person, int seed) {
        // Ann creates the game and Ben takes the place of the only invitee. The turns are then
        // played directly on the host, without the program taking part.
        CustomGameDescription request = RequestFor(2, 0, seed);
        request.Invitees->front().HalvexAccountID = ben;
        HostedGame& host = platform.Games.StartCustomGame({.Id = ann, .Name = "Ann"}, request);
        const Game& game = host.State();
        // Ann's moves go first when both are awaited. The loop ends only in the action phase, so a
        // person who is merely asked something before it, such as for a bid, doesn't count as
        // being at turn.
        while (game.GamePhase != GamePhase::ActionPhase || !Contains(game.AwaitingInputFromPlayers, person)) {
            OnlineClient device(ann, host, seed);
            if (!device.IsAwaited())
                OnlineClient(ben, host, seed).PlayTurn();
            else
                device.PlayTurn();
        }
        // The messages about the turns played so far are taken out and dropped. The program gets
        // the state as a whole when it opens the game.
        host.TakePushes();
        return host;
    }
    // A failed assertion leaves only this helper, not the test that has called it. The seconds at
    // the end let the game settle on the screen before anything is clicked.
    void Open(const HostedGame& game) {
        program->Menu.Screen.ReloadGame(game.State().Id, false);
        ASSERT_TRUE(Until([&] { return program->Services.Games.CurrentGameGuid() == game.State().Id; }));
        RunFor(3);
    }

    // The order of the members counts: the accounts are registered with the platform while they
    // are initialised, so it has to come first. On the way out the program is destroyed before the
    // platform it talks to.
    PlatformServer platform;
    const Guid ann = Register("Ann");
    const Guid ben = Register("Ben");
    std::unique_ptr<Program> program;
    /// It comes after the program's own, so that everybody finds this one.
    std::unique_ptr<SignedIn> identity;
};

// The second game is there only so that the button to the next game appears. Each case breaks
// something just before that button is pressed, and has to end in a menu that can be used.
TEST_F(OnlineGamesTest, WhoLosesTheLineBetweenTwoGamesIsBackInTheMenu) {
    const HostedGame& first = GameAtTurnOf(ann, 1);
    GameAtTurnOf(ann, 2);
    struct {
        const char* what;
        std::function<void()> fault;
        /// After a while people may press it.
        const char* button;
    } const cases[] = {
        {"nobody answers any more", [this] { platform.Faults.Silent = 1; }, nullptr},
        {"nobody answers, and people don't wait", [this] { platform.Faults.Silent = 1; }, "Cancel"},
        {"the line breaks and stays away",
         [this] {
             // The refusal is set before the lines are closed. The other way round, the program
             // could be connected again before the fault takes hold.
             platform.Faults.RefusesWith = 503;
             CloseLines();
         },
         nullptr},
    };
    // The log tells of each loss.
    QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
    for (const auto& [what, fault, button] : cases) {
        SCOPED_TRACE(what);
        Open(first);
        ASSERT_TRUE(Until([&] { return program->Game.NextGame.Shown(); }));
        RunFor(1);
        fault();
        // With a button the test waits six seconds for it to appear and presses it, and the menu
        // must follow within a second. Without one, the program gets up to 70 seconds to give up
        // by itself.
        Choose("nextGame", button ? 6 : 0.1);
        if (button) Choose(button);
        const double patience = button ? 1 : 70;
        ASSERT_TRUE(Until([&] { return program->Menu.Screen.Shown(); }, patience));
        RunFor(1);
        SavePicture("line-lost-between-games");
        // Find throws when there is nothing of that name, unlike the scene's own Find, whose
        // result other tests use as a condition. The lambda puts the search off until one of the
        // two expectations runs it.
        const auto look = [this] { return Find(Translate("Account/Unreachable")); };
        if (button)
            EXPECT_ANY_THROW(look()) << "who cancels knows it";
        else
            EXPECT_TRUE(look());
        Choose("Menuoptions");
        EXPECT_EQ(program->Menu.Screen.Tab(), MenuTab::Options) << "something lies over the menu";

        // The next case opens the first game again, which needs a working line. The long wait
        // leaves room for the pauses between the program's attempts to connect.
        platform.Faults = {};
        ASSERT_TRUE(Until([&] { return program->Online.Hub.IsOnline(); }, 100));
    }
}

TEST_F(OnlineGamesTest, WhoeverIsBroughtToTheMenuBecauseAGameCannotBeLoadedIsToldSo) {
    Open(GameAtTurnOf(ann, 1));
    QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
    platform.Faults.RefusesWith = 503;
    CloseLines();
    // The game is loaded anew while the platform refuses connections, so the answer can't come and
    // the program has to fall back to the menu.
    program->Services.Port.LoadAnew();
    ASSERT_TRUE(Until([&] { return program->Menu.Screen.Shown(); }, 70));
    RunFor(1);
    SavePicture("game-not-loaded-anew");
    EXPECT_TRUE(Find(Translate("Account/Unreachable")));
}

// The program has to notice that moves are missing, ask for them, and ask again when the first
// request fails.
TEST_F(OnlineGamesTest, MovesThatWereMissedAreAskedForUntilTheyCome) {
    HostedGame& game = GameAtTurnOf(ben, 1);
    Open(game);
    QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
    bool isInTrouble = true;
    platform.On(GameCalls::RequestGameMessages, [&](const Guid& account, const IntegerSignal& first) {
        // The exchange returns the old value and leaves false behind, so the first request fails
        // and the later ones are answered.
        if (std::exchange(isInTrouble, false)) throw std::runtime_error("Not now");
        game.RequestGameMessages(account, static_cast<int>(first.Integer));
        platform.GoOnWith(game);
        return EmptySignal();
    });
    // Ben's turn happens on the host, and its messages are dropped before they are sent. The
    // program can only learn of it by asking after the line is back.
    OnlineClient(ben, game, 1).PlayTurn();
    game.TakePushes();
    CloseLines();
    EXPECT_TRUE(Until([&] { return LooksTheSame(*program->Services.Games.CurrentGame().Data, game.State()); }, 35));
}

TEST_F(OnlineGamesTest, PeopleHearOfRankedGamesThatWereFoundWhileTheLineWasLost) {
    // The log tells of each loss.
    QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
    JoinQueueSignal join;
    join.GameRequestCount = 1;
    // The line is cut at the very moment something is pushed to Ann. What goes to others leaves it
    // alone, so Ben and Cleo can join the queue without setting it off.
    const auto loseLine = [&] {
        // No message arrives, nor does the answer to the call that has led to it.
        platform.OnPush = [&](const Guid& account, const std::string&) {
            if (account == ann) CloseLines();
        };
    };
    NotificationsManager& notices = program->Foundation.Notices;
    const auto isTold = [&] {
        const auto isStarted = [&] { return notices.Text() == "New Game started!"; };
        // Another try would bring a second game.
        Until([&] { return isStarted() || notices.Text().endsWith("Please try again."); });
        // Noted before the six seconds pass, as the notice may be gone by then. The handler is
        // removed first, so that the line holds again. A request to try again ends the waiting
        // early but counts as not told.
        const bool hasCome = isStarted();
        platform.OnPush = {};
        RunFor(6);
        return hasCome;
    };
    // The first half: Ann already waits in the queue, and it is Ben's joining that starts the
    // game. Her program learns nothing from a call of its own.
    platform.Ask(ann, MatchMakingCalls::JoinQueue, join);
    RunFor(5);
    loseLine();
    platform.Ask(ben, MatchMakingCalls::JoinQueue, join);
    EXPECT_TRUE(isTold()) << "who has waited for it";

    // The notice of the first half has to go, otherwise the second one would find its text at
    // once. Cleo then waits in the queue before Ann asks, so Ann's own call starts the game.
    notices.Clear();
    platform.Ask(Register("Cleo"), MatchMakingCalls::JoinQueue, join);
    program->Menu.Screen.LaunchMatchmaker(false);
    RunFor(1);
    Choose("MoreGames");
    loseLine();
    Choose("WaitForGames", 0.1);
    EXPECT_TRUE(isTold()) << "whose wish has come true at once";
    EXPECT_EQ(notices.Text(), "New Game started!") << "nobody is asked to try again";
}

// Follows a chat through a message that arrives, one that is sent and one that is refused, then
// through a game where the reader isn't a player, and at last through panels that lie over the
// game.
TEST_F(OnlineGamesTest, PeopleWriteToEachOther) {
    const HostedGame& game = GameAtTurnOf(ben, 1);
    const Guid gameId = game.State().Id;
    Open(game);
    std::vector<std::string> arrived;
    // Only the first message is taken. The second one is refused, which gives the chat a line that
    // wasn't sent.
    platform.On(GameCalls::ChatInGame, [&](const Guid&, const ChatInGameSignal& signal) {
        EXPECT_EQ(signal.GameId, gameId);
        if (!arrived.empty()) throw std::runtime_error("Too many words");
        arrived.push_back(*signal.ChatThreadMessage->Message);
        return EmptySignal();
    });
    // The letters are pressed as keys, whose codes in Qt are those of the capital letters. Words
    // are therefore given in capitals and arrive in small letters: "THANKS" becomes "thanks".
    const auto write = [&](const char* words) {
        Click("chatText");
        for (const char* letter = words; *letter; ++letter) Press(static_cast<Qt::Key>(*letter));
        Press(Qt::Key_Return);
        RunFor(3);
    };
    const auto typed = [&] { return Find("chatText")->property("text").toString(); };

    NotifyNewChatMessage news;
    news.Msg = ChatThreadMessage{.Message = "Good luck!", .TimeUTC = FrameLoop::UtcNow(), .Sender = ben};
    news.TargetType = ChatTargetType::Game;
    news.GameId = gameId;
    platform.Push(ann, news);
    RunFor(1);
    EXPECT_EQ(program->Game.Chat.Unread(), 1);
    Choose("Chat");
    EXPECT_TRUE(Find("Good luck!"));
    write("THANKS");
    write("BYE");
    // The model's last line is the newest message. It shows up at once and is marked only when the
    // refusal has come back, hence the waiting.
    ASSERT_TRUE(Until([&] {
        const QAbstractItemModel& lines = *program->Game.Chat.Lines();
        return lines.index(lines.rowCount() - 1, 0).data(Qt::UserRole).value<ChatLine>().NotSent;
    }));
    RunFor(0.1);
    SavePicture("chat-in-a-game");
    EXPECT_EQ(arrived, std::vector<std::string>{"thanks"});
    EXPECT_TRUE(Find("bye"));
    EXPECT_TRUE(Find("not sent"));
    // The field is empty although "bye" wasn't sent: its words stand in the chat, with the mark
    // beside them.
    EXPECT_EQ(typed(), "");

    // Somebody who only looks on has nobody to write to, and least of all in the game before.
    SignIn(Register("Cleo"));
    Open(GameAtTurnOf(ben, 2));
    Choose("Chat");
    write("HELLO");
    // The Return key has neither sent nor cleared the words, as Cleo isn't a player of this game.
    // The number of messages that arrived stays at one.
    EXPECT_EQ(typed(), "hello");
    EXPECT_EQ(arrived.size(), 1u);

    ports::LoadingBlockerManager::Instance().ShowBlock("Sending your turn");
    RunFor(1);
    Press(Qt::Key_S);
    EXPECT_EQ(typed(), "hellos") << "people write on meanwhile";
    ports::LoadingBlockerManager::Instance().HideBlock();
    RunFor(1);
    // While the question is open, the letter still goes to the chat, and Return must not press a
    // button of the question. That is why the promise has to be unfulfilled at the end.
    const Promise<bool> answer = ports::YesNoActionPanelManager::Instance().Show({"Do you want to play it now?"});
    RunFor(1);
    for (const Qt::Key key : {Qt::Key_S, Qt::Key_Return}) Press(key);
    EXPECT_EQ(typed(), "helloss");
    EXPECT_FALSE(answer.IsFulfilled());
}

TEST_F(OnlineGamesTest, PeopleSeeInAGameAndInTheMenuWhatTheyWaitFor) {
    // Tells whether the sign opens the panel of the ranked games. The state is read before Escape
    // closes the panel again, so that the next sign can be clicked.
    const auto leadsToTheChoice = [&](const char* sign) {
        Choose(sign, 3);
        const bool isOpen = program->Menu.Lobbies.Ranked.Panel()->IsShown();
        Press(Qt::Key_Escape);
        RunFor(1);
        return isOpen;
    };
    Open(GameAtTurnOf(ann, 1));
    // Uses the scene's own Find, since missing signs are an ordinary answer here, not an error.
    const auto areShown = [&](std::initializer_list<const char*> signs) {
        return std::ranges::all_of(signs, [&](const char* sign) { return scene.Find(sign); });
    };
    EXPECT_FALSE(scene.Find("AwaitedRankedGames") || scene.Find("AwaitedFastGame") || scene.Find("News"));
    JoinQueueSignal join;
    join.GameRequestCount = 2;
    platform.Ask(ann, MatchMakingCalls::JoinQueue, join);
    platform.Ask(ann, MatchMakingCalls::FastQueue, BoolSignal(true));
    platform.Ask(ben, SocialCalls::PublishFriendRequest, FriendInfoSignal(FriendInfo{.HalvexAccountID = ann}));
    ASSERT_TRUE(Until([&] { return areShown({"AwaitedRankedGames", "AwaitedFastGame", "News"}); }));
    SavePicture("waiting-in-a-game");
    EXPECT_EQ(Find("AwaitedRankedGames")->property("count"), 2);
    EXPECT_TRUE(leadsToTheChoice("AwaitedRankedGames"));

    Lifecycle::RequestBackToMenu(false);
    ASSERT_TRUE(Until([&] { return program->Menu.Screen.Shown(); }));
    RunFor(2);
    SavePicture("waiting-in-the-menu");
    EXPECT_TRUE(leadsToTheChoice("AwaitedRankedGames"));
    EXPECT_TRUE(leadsToTheChoice("AwaitedFastGame"));
    // The request is withdrawn at the platform, without the program doing it. Asking for the
    // queues again lets the program find out.
    platform.Ask(ann, MatchMakingCalls::CancelMatchMaking, CancelMatchMakingSignal());
    program->Menu.Lobbies.Ranked.UpdateQueues();
    EXPECT_TRUE(Until([&] { return !areShown({"AwaitedRankedGames"}); }));

    program->Identity.Identity.Logout();
    // The platform is asked again after each frame until the request is gone. It was made with the
    // fast queue above, and signing out has to withdraw it.
    EXPECT_TRUE(Until([&] {
        return !platform.Ask(ann, MatchMakingCalls::MatchMakingRequestInfo).FastQueueMatchMakingRequest;
    })) << "a fast game would begin without them";
}

// The invitation is handed straight to the program, without the platform. The profile that was
// opened before it must still be shown afterwards.
TEST_F(OnlineGamesTest, AnInvitationLeavesAloneWhatPeopleReadInAGame) {
    program->Menu.Screen.RunningClicked({});
    RunFor(1);
    Open(GameAtTurnOf(ann, 1));
    program->Game.Screen.ShowSmallProfile(1, false);
    RunFor(1);
    NotifyCustomTwoPlayerGameCreated invitation;
    invitation.GamePrefix = "ulvar";
    invitation.CreatorID = ben;
    ports::LPManager::Instance().HandleMessage(invitation, false);
    RunFor(1);
    SavePicture("invitation-in-a-game");
    EXPECT_TRUE(program->Menu.People.Card.Panel()->IsShown());
}

// Switches between the two layouts within the same open game. The colon shows that the field holds
// a time and isn't empty.
TEST_F(OnlineGamesTest, PeopleSeeHowMuchTimeTheirTurnHasLeft) {
    Open(GameAtTurnOf(ann, 1));
    for (const bool isPhone : {false, true}) {
        ports::DesktopViewManager::Instance().ToggleClicked(!isPhone);
        scene.Window().resize(isPhone ? QSize(1280, 720) : QSize(1920, 1080));
        RunFor(2);
        SavePicture(isPhone ? "own-turn-online-phone" : "own-turn-online");
        EXPECT_TRUE(Find("time")->property("text").toString().contains(':')) << isPhone;
    }
}

// Ben gives up, so Ann wins without another move. The waiting covers both the end of the game and
// the reading of the new rating.
TEST_F(OnlineGamesTest, AfterARankedGameTheNewRatingIsReadAndTheNextGameIsFound) {
    HostedGame& game = StartRankedGame(platform.Games, {platform.ProfileOf(ann), platform.ProfileOf(ben)});
    const Guid gameId = game.State().Id;
    Open(game);
    platform.Ask(ben, GameCalls::SurrenderGame, GuidSignal(gameId));
    RunFor(8);
    SavePicture("ranked-game-won");
    EXPECT_TRUE(Find("Your new rating is 342 (Bronze 4)."));

    Choose("Play again", 8);
    SavePicture("ranked-game-again");
    EXPECT_EQ(program->Menu.Running.CurrentTab(), 1) << "among the casual games";
    // The new game has to be in the first row and focused. The one that has ended is no longer
    // kept by the program, which the last expectation checks.
    const QModelIndex first = program->Menu.Running.Games()->index(0, 0);
    EXPECT_TRUE(first.data(Qt::UserRole).value<GameRow>().IsFocused);
    EXPECT_FALSE(program->Services.Games.Find(gameId)) << "the platform has it";
}

/// Ann signs in by her password, in the program's own way.
class LapsedSignInTest : public OnlineGamesTest {
protected:
    // The base class has put its own identity in front of the program's. Resetting it makes the
    // program's own sign-in count again, and this has to happen before anybody signs in.
    LapsedSignInTest() {
        identity.reset();
        Options<LoginOptions>().DisableSteam = true;
        auto& settings = Options<ConnectionOptions>().IdentitySettings;
        settings.TokenEndpoint = platform.Url() + "/connect/token";
        settings.ClientId = "ulvar";
        program->Identity.Identity.RegisterOrLogin();
        SignInSlowly();
    }
    bool IsAsked() const { return program->Identity.Credentials.Panel()->Current() == "Enter"; }
    // The password comes later than a call may take. Whatever waits for the sign-in therefore has
    // to outlast CoreHub::SecondsOfCall, or be tried anew afterwards.
    void SignInSlowly() {
        RunFor(CoreHub::SecondsOfCall + 5);
        program->Identity.Credentials.login("Ann@example.org", "Ann");
        RunFor(3);
    }
    /// The platform no longer takes Ann's sign-in, and she doesn't want to sign in just then.
    void Lapse() {
        // The tokens are revoked before the lines are closed, so that connecting again fails with
        // the old sign-in and the program has to ask for the password. Callers need
        // ASSERT_NO_FATAL_FAILURE, as an assertion in here only leaves this method.
        platform.People.RevokeAll();
        CloseLines();
        ASSERT_TRUE(Until([&] { return IsAsked(); }));
        Refuse();
    }
    void Refuse() {
        RunFor(1);
        Press(Qt::Key_Escape);
        RunFor(1);
    }
};

// Each deed is done twice while the sign-in has lapsed. The first time Ann turns the question for
// the password down, the second time she signs in, and then the deed has to go through in the game
// that is still open.
TEST_F(LapsedSignInTest, WhatPeopleDoAsksThemAgainAndLeadsBackToTheGame) {
    const HostedGame& game = GameAtTurnOf(ann, 1);
    const Guid gameId = game.State().Id;
    Open(game);
    Choose("Chat");
    const auto write = [&] {
        Click("chatText");
        Press(Qt::Key_A);
        Press(Qt::Key_Return);
    };
    // Passing needs a booster that nobody owns yet. It is found in the program's copy of the game,
    // and its button is named after its id: an id of 3 gives "Booster3".
    const auto endTurn = [&] {
        Choose("Pass");
        const Game& copy = *program->Services.Games.CurrentGame().Data;
        const auto free =
            std::ranges::find_if(copy.RoundBoosters, [](const auto& tile) { return tile.Owner.IsEmpty(); });
        Choose("Booster" + QString::number(free->Id));
        Choose("Confirm");
        program->Game.Dialog.confirm();
        RunFor(1);
        Choose("EndTurn");
    };
    // The moves have already been made by the first attempt, so only the sending is repeated, by
    // the Return key.
    const auto endAgain = [&] {
        for (int i = 0; i < 2; ++i) {
            Press(Qt::Key_Return);
            RunFor(1);
        }
    };
    const struct {
        const char* Deed;
        std::function<void()> Do, DoAgain;
    } cases[]{{"ChatInGame", write, write}, {"EndTurn", endTurn, endAgain}};
    // The log tells of each loss.
    QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
    for (const auto& [deed, act, actAgain] : cases) {
        SCOPED_TRACE(deed);
        ASSERT_NO_FATAL_FAILURE(Lapse());
        // Long enough for the program to try to connect at least once more. That attempt fails as
        // well, but must not bring up the panel, because nobody has done anything that needs the
        // platform.
        Choose("time", CoreHub::SecondsBetweenTries + 5);
        EXPECT_FALSE(IsAsked()) << "by the program itself";
        act();
        EXPECT_TRUE(Until([&] { return IsAsked(); }));
        Refuse();
        EXPECT_FALSE(IsAsked()) << "at once again";
        actAgain();
        EXPECT_TRUE(Until([&] { return IsAsked(); }));
        SignInSlowly();
        SavePicture("signed-in-again");
        // The deed was done twice, yet the platform must have been called for it exactly once.
        EXPECT_EQ(platform.Count.Calls[deed], 1);
        EXPECT_EQ(program->Services.Games.CurrentGameGuid(), gameId);
        EXPECT_FALSE(program->Foundation.YesNo.Active());
    }

    Lifecycle::RequestBackToMenu(true);
    RunFor(3);
    ASSERT_NO_FATAL_FAILURE(Lapse());
    program->Foundation.Input.Pad().Press(Gamepad::Button::RightBumper);
    RunFor(1);
    program->Menu.Screen.ReloadGame(gameId, false);
    RunFor(1);
    EXPECT_TRUE(IsAsked());
    SignInSlowly();
    SavePicture("signed-in-for-a-game");
    EXPECT_EQ(program->Services.Games.CurrentGameGuid(), gameId);
}

// The same sign-out is tried with two kinds of trouble. With revoked tokens, leaving the lobby
// would take the password, so the lobby stays. With tokens that are still good, the lobby has to
// be left.
TEST_F(LapsedSignInTest, WhoeverSignsOutLeavesFastLobbiesIfThatTakesNoPassword) {
    // The log tells of the losses.
    QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
    const auto settings = std::make_shared<UlvarAdditionalData>(GameStarts::UsualSettings(2));
    platform.Ask(ann, LobbyCalls::CreateLobby, {"Any", GameType::Ranked, true, true, 2, 0, 0, true, settings});
    const auto lobbies = [&] { return platform.Ask(ann, LobbyCalls::MyLobbys, {}).Lobbys->size(); };
    // Signing out must not bring up the question for the password. The seven seconds give the
    // program time to try leaving the lobby before the account has to be gone.
    const auto signOut = [&] {
        Press(Qt::Key_Shift);
        ports::ProfileManager::Instance().LogoutClicked();
        RunFor(1);
        EXPECT_FALSE(IsAsked());
        RunFor(7);
        EXPECT_TRUE(program->Identity.Identity.HalvexId().IsEmpty());
    };
    ASSERT_NO_FATAL_FAILURE(Lapse());
    signOut();
    EXPECT_EQ(lobbies(), 1u);

    program->Identity.Identity.RegisterOrLogin();
    SignInSlowly();
    // The connection is refused as unauthorised, though no token is revoked. The program asks for
    // the password as if the sign-in had lapsed, but once the refusal is lifted its tokens work
    // again.
    platform.Faults.RefusesWith = 401;
    CloseLines();
    ASSERT_TRUE(Until([&] { return IsAsked(); }));
    Refuse();
    platform.Faults.RefusesWith = 0;
    signOut();
    EXPECT_EQ(lobbies(), 0u);
}

// Ann's bid can't be sent, and then Ben signs in at the same program. Whatever she answers to the
// question about the unsent turn, even nothing at all, the bid must not turn up as his.
TEST_F(LapsedSignInTest, ATurnIsNeverSentAsThatOfAnotherPlayer) {
    // The log tells of each loss.
    QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
    for (const char* answer : {"", "Yes", "No"}) {
        SCOPED_TRACE(answer);
        // An auction, in which both bid at once.
        CustomGameDescription request = RequestFor(2, 0, 4);
        request.Invitees->front().HalvexAccountID = ben;
        HostedGame& host = platform.Games.StartCustomGame({.Id = ann, .Name = "Ann"}, request);
        const Game& game = host.State();
        // Plays on until both players are awaited together. Only then would a bid sent under Ben's
        // account be accepted as one of his own, which is what the test has to rule out.
        while (game.AwaitingInputFromPlayers.size() < 2)
            OnlineClient(game.AwaitingInputFromPlayers.front(), host, 1).PlayTurn();
        Open(host);
        ASSERT_NO_FATAL_FAILURE(Lapse());
        RunFor(CoreHub::SecondsBetweenTries + 5);
        Choose("time");
        MessageManager& port = program->Services.Port;
        // The bid and the end of the turn are requested directly at the port. As the sign-in has
        // lapsed, they bring up the question for the password, which Refuse turns down.
        port.RequestCompleteIntegerList(ann, {1, 2}, game.Id);
        port.RequestEndTurn(ann, game.Id);
        Refuse();
        EXPECT_EQ(program->Foundation.YesNo.Text(), Translate("Specific/TurnNotSent"));
        if (*answer) Choose(answer);

        program->Identity.Identity.RegisterOrLogin();
        RunFor(1);
        program->Identity.Credentials.login("Ben@example.org", "Ben");
        // Waits past the next attempt to connect, so that a turn still lying ready would have been
        // sent by now.
        RunFor(CoreHub::SecondsBetweenTries + 5);
        ASSERT_EQ(OwnId(), ben);
        EXPECT_TRUE(game.Players[ben].AuctionBids.empty());
        EXPECT_FALSE(port.IsTurnUncertain(game.Id));
        // Ann signs in again, since the next answer is tried with her as the player once more.
        program->Identity.Identity.Logout();
        program->Identity.Identity.RegisterOrLogin();
        SignInSlowly();
    }
}

TEST_F(LapsedSignInTest, TheClockOfATurnThatWasMissedIsRight) {
    // The log tells of each loss.
    QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
    HostedGame& game = GameAtTurnOf(ben, 1);
    Open(game);
    ASSERT_NO_FATAL_FAILURE(Lapse());
    // Ben's turn is played while Ann's program has no line, and its messages are dropped. Writing
    // in the chat afterwards is what makes the program ask for the password.
    OnlineClient(ben, game, 1).PlayTurn();
    game.TakePushes();
    RunFor(CoreHub::SecondsBetweenTries);
    Choose("Chat");
    Click("chatText");
    Press(Qt::Key_A);
    Press(Qt::Key_Return);
    RunFor(1);
    // The news is read on another thread, whose time doesn't run faster.
    FrameTask pauses = loop.EveryFrame(FrameStage::End, nullptr, [](double) { QThread::msleep(5); });
    program->Identity.Credentials.login("Ann@example.org", "Ann");
    RunFor(4);
    pauses.Cancel();
    const Game& copy = *program->Services.Games.CurrentGame().Data;
    EXPECT_TRUE(LooksTheSame(copy, game.State()));
    // The time by which Ann has to move is compared to the tick, because a clock that was started
    // anew on arrival would be off by the time that had passed.
    EXPECT_EQ(copy.MetaGameInfos.PlayerDueTimes[ann].Ticks, game.State().MetaGameInfos.PlayerDueTimes[ann].Ticks);
}

// An error of the server is different from a refused token: the program has to try again later
// instead of asking for the password.
TEST_F(LapsedSignInTest, APassingErrorOfTheServerAsksNobodyForAPassword) {
    Open(GameAtTurnOf(ann, 1));
    QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
    platform.Faults.RefusesWith = 500;
    const int before = platform.Count.TokenRequests;
    TokenStore& store = program->Identity.Store;
    // Saves only the refresh token, without one for access, so the program has to request a new
    // one when the line is closed.
    store.SaveToken({.RefreshToken = store.RefreshToken()->toStdString(), .HalvexId = ann});
    CloseLines();
    // The fault is lifted only after a token has been requested under it. Otherwise the program
    // might never have met the error.
    ASSERT_TRUE(Until([&] { return platform.Count.TokenRequests > before; }));
    platform.Faults = {};
    EXPECT_TRUE(Until([&] { return program->Online.Hub.IsOnline(); }));
    EXPECT_FALSE(IsAsked());
}

/// Ann plans to pass with a certain booster, while Ben is at turn.
class PlannedTurnTest : public OnlineGamesTest {
protected:
    // Ben has to be at turn. The plan is complete when this returns, but neither saved nor sent:
    // callers press the button for ending the turn themselves.
    void PlanToPass(const HostedGame& game) {
        Open(game);
        Choose("Plan", 3);
        ASSERT_TRUE(program->Game.Planning.Planning());
        Choose("Pass");
        const Game& copy = *program->Services.Games.CurrentGame().Data;
        const auto free =
            std::ranges::find_if(copy.RoundBoosters, [](const auto& tile) { return tile.Owner.IsEmpty(); });
        Choose("Booster" + QString::number(free->Id));
        Choose("Confirm");
        EXPECT_TRUE(program->Game.Dialog.IsWarning()) << "a special action is left";
        program->Game.Dialog.confirm();
    }
    // The plan is read back from what the platform has stored, not from the program. Its last move
    // holds the index of the booster, on which LetBenPass and the tests rely.
    void Plan(const HostedGame& game) {
        ASSERT_NO_FATAL_FAILURE(PlanToPass(game));
        Choose("EndTurn");
        SavePicture("plan-saved");
        Choose("Yes", 3);
        plan = *game.Stored().StoredOfflineActions->Find(ann);
        ASSERT_EQ(plan.size(), 2u) << "the platform has the plan";
    }
    /// With another booster than the one in the plan.
    void LetBenPass(HostedGame& game) {
        // Ben makes the same moves as in Ann's plan and only the booster differs. The argument is
        // a place in the list, not an id. The last free one wins: if 0, 2 and 4 are free and the
        // plan takes 2, Ben gets 4.
        std::vector<AIActionHolder> another = plan;
        const auto& boosters = game.State().RoundBoosters;
        for (int index = 0; index < static_cast<int>(boosters.size()); ++index) {
            const bool isLeft = boosters[index].Owner.IsEmpty() && plan.back().Arguments.front() != index;
            if (isLeft) another.back().Arguments = {index};
        }
        LetBenPlay(game, another);
    }
    // The moves are taken by value, because the end of the turn is added to them. The signals are
    // made from the state before the turn, and GoOnWith then lets the platform carry on, so that
    // Ann's program hears of it.
    void LetBenPlay(HostedGame& game, std::vector<AIActionHolder> moves) {
        moves.push_back({.ActionIdentifier = MoveKind::RequestCompleteEnumList, .Arguments = {+Enumerated::EndTurn}});
        game.EndTurn(ben, SignalsFor(game.State(), ben, moves));
        platform.GoOnWith(game);
        RunFor(3);
    }
    std::vector<AIActionHolder> plan;
};

TEST_F(PlannedTurnTest, IsPlayedWhenItsTimeHasCome) {
    HostedGame& game = GameAtTurnOf(ben, 1);
    ASSERT_NO_FATAL_FAILURE(Plan(game));
    LetBenPass(game);
    SavePicture("plan-offered");
    Choose("Yes", 3);
    SavePicture("plan-played");
    // Accepting the plan makes its moves, but the turn still has to be ended by hand. Only after
    // that does the platform's game show the booster as Ann's, and the stored plan is empty.
    Choose("EndTurn", 3);
    EXPECT_EQ(game.State().RoundBoosters[plan.back().Arguments.front()].Owner, ann);
    EXPECT_TRUE(game.Stored().StoredOfflineActions->Find(ann)->empty());
}

TEST_F(PlannedTurnTest, IsOfferedOnlyUntilItsTurnIsPlayedOnAnotherDevice) {
    HostedGame& game = GameAtTurnOf(ben, 1);
    ASSERT_NO_FATAL_FAILURE(Plan(game));
    LetBenPass(game);
    ASSERT_TRUE(program->Foundation.YesNo.Active());
    // Ann's turn is played on the host, as if by another device. The question in the program then
    // has nothing left to offer and has to close by itself.
    OnlineClient(ann, game, 1).PlayTurn();
    platform.GoOnWith(game);
    EXPECT_TRUE(Until([&] { return !program->Foundation.YesNo.Active(); }));
    RunFor(5);
    SavePicture("plan-played-elsewhere");
    EXPECT_TRUE(LooksTheSame(*program->Services.Games.CurrentGame().Data, game.State()));
}

TEST_F(PlannedTurnTest, BeginsAfterWhatIsStillToBeShown) {
    HostedGame& game = GameAtTurnOf(ben, 1);
    Open(game);
    // With the playback paused, Ben's turn arrives but stays in the queue. Planning is asked for
    // while the screen still shows the older state, and when the queue has run through, it is
    // Ann's real turn.
    Dispatcher::Instance().SetMessagePlaybackPause(true);  // as while something is shown
    OnlineClient(ben, game, 1).PlayTurn();
    platform.GoOnWith(game);
    ASSERT_TRUE(Until([] { return !Dispatcher::Instance().AreQueuesEmpty(); }));
    program->Game.Planning.Enter();
    RunFor(2);
    Dispatcher::Instance().SetMessagePlaybackPause(false);
    RunFor(5);
    EXPECT_FALSE(program->Game.Planning.Planning()) << "it is Ann's turn by then";
    ASSERT_EQ(program->Services.Games.CurrentGameGuid(), game.State().Id);
    EXPECT_TRUE(LooksTheSame(*program->Services.Games.CurrentGame().Data, game.State()));
}

TEST_F(PlannedTurnTest, DoesNotBeginInAGameThatIsLoadedAnew) {
    HostedGame& game = GameAtTurnOf(ben, 1);
    Open(game);
    program->Game.Planning.Enter();
    // The platform doesn't answer, so the loading goes on for as long as the test looks at it.
    platform.Faults.Silent = 1;
    program->Services.Port.LoadAnew();
    RunFor(3);
    SavePicture("plan-in-a-game-loaded-anew");
    EXPECT_FALSE(program->Game.Planning.Planning()) << "below the cover";
}

// Ann's turn comes while she is still planning. She may finish in peace, and leaves the plan only
// when she presses the button herself.
TEST_F(PlannedTurnTest, LeadsToTheTurnThatHasComeMeanwhile) {
    HostedGame& game = GameAtTurnOf(ben, 1);
    const Guid gameId = game.State().Id;
    ASSERT_NO_FATAL_FAILURE(PlanToPass(game));
    OnlineClient(ben, game, 1).PlayTurn();
    platform.GoOnWith(game);
    RunFor(5);
    SavePicture("plan-while-awaited");
    EXPECT_TRUE(program->Game.Planning.Planning()) << "nobody is torn out of it";
    EXPECT_TRUE(Find("To the question"));
    // The button can also be pressed while a large panel covers the board.
    program->Game.Research.Show();
    ShowHelp(ann, InGameHelpType::AdvanceResearch);
    RunFor(1);
    SavePicture("next-game-beside-panel");
    // The two items may have different parents, so their places are compared in the coordinates of
    // the scene. There y grows downwards: the dialog has to end above the button.
    const auto placeOf = [](const QQuickItem* item) { return item->mapRectToScene(item->boundingRect()); };
    EXPECT_LE(placeOf(Find("DialogArea")).bottom(), placeOf(Find("nextGame")).top());
    // The answer gives up the plan. The same game stays open and shows the platform's state again,
    // without the planned moves.
    Choose("nextGame");
    Choose("Yes", 3);
    EXPECT_EQ(program->Services.Games.CurrentGameGuid(), gameId);
    EXPECT_TRUE(LooksTheSame(*program->Services.Games.CurrentGame().Data, game.State()));
    // First she is offered power from what Ben has built.
    EXPECT_TRUE(Find("Decline"));
}

/// Neither is ever sent by hand again.
TEST_F(PlannedTurnTest, AndNotesArriveWhateverHappens) {
    QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
    bool isRefusing = false;
    std::string notes;
    // These handlers stand in for the platform's own, so that the test can look at the notes and
    // refuse calls when it likes.
    platform.On(GameCalls::GetNotesForGame, [&](const Guid&, const EmptySignal&) { return StringSignal(notes); });
    platform.On(GameCalls::SetNotesForGame, [&](const Guid&, const StringSignal& written) {
        if (isRefusing) throw std::runtime_error("Not now");
        notes = *written.String;
        return EmptySignal();
    });
    platform.On(GameCalls::SendOfflineActions, [&](const Guid& account, const SendOfflineActionsSignal& signal) {
        if (isRefusing) throw std::runtime_error("Not now");
        platform.Games.Find(signal.GameId)
            .SaveOfflineActions(account, signal.S,
                                FromJson<std::vector<AIActionHolder>>(*signal.SerializedAiActionHolderList));
        return EmptySignal();
    });
    // Begin runs twice in each case, before the plan is saved and before the notes are. So "Hurry.
    // " stands there twice when Ann's notes arrive, and her own text has to follow after an empty
    // line instead of replacing it.
    const struct {
        const char* What;
        std::function<void()> Begin;
        std::function<void()> End = [] {};
        const char* Notes = "Build more mines";
    } cases[]{
        {"the platform is in trouble", [&] { platform.Faults.Failing = 100; }, [&] { platform.Faults = {}; }},
        {"the platform refuses it once", [&] { isRefusing = true; }, [&] { isRefusing = false; }},
        {"she writes with her phone, too", [&] { notes += "Hurry. "; }, [] {}, "Hurry. Hurry. \n\nBuild more mines"},
        {"she does so while the platform is in trouble",
         [&] {
             notes += "Hurry. ";
             platform.Faults.Failing = 100;
         },
         [&] { platform.Faults = {}; }, "Hurry. Hurry. \n\nBuild more mines"},
    };
    for (const auto& [what, begin, end, kept] : cases) {
        SCOPED_TRACE(what);
        notes = "";
        HostedGame& game = GameAtTurnOf(ben, 1);
        ASSERT_NO_FATAL_FAILURE(PlanToPass(game));
        Choose("EndTurn");
        begin();
        // The trouble lasts ten seconds after the plan is confirmed. The 70 seconds after its end
        // give the program time to try again by itself, as nothing is pressed meanwhile.
        Choose("Yes", 10);
        end();
        RunFor(70);
        EXPECT_EQ(game.Stored().StoredOfflineActions->Find(ann)->size(), 2u);
        program->Game.Notes.Show();
        // The notes come from the platform first, so writing has to wait until they can be edited.
        ASSERT_TRUE(Until([&] { return program->Game.Notes.IsEditable(); }));
        program->Game.Notes.write("Build more mines");
        begin();
        // Hiding the panel is what sends the notes, which is why the trouble begins just before
        // it.
        program->Game.Notes.Hide();
        RunFor(10);
        end();
        RunFor(70);
        EXPECT_EQ(notes, kept);
        EXPECT_EQ(program->Game.Notes.Text().toStdString(), kept);
        // Back to the menu, so that the next case opens its own new game with no plan left over
        // from this one.
        Lifecycle::CloseGameAndGoToMainMenu();
        RunFor(3);
    }
}

TEST_F(PlannedTurnTest, IsLeftWithItsGameWhenSomebodyElseSignsIn) {
    for (const bool isPlan : {true, false}) {
        SCOPED_TRACE(isPlan ? "a plan" : "a begun turn");
        HostedGame& game = GameAtTurnOf(isPlan ? ben : ann, 1);
        if (isPlan) {
            ASSERT_NO_FATAL_FAILURE(PlanToPass(game));
        } else {
            Open(game);
            Choose("Pass");
        }
        // The account changes beneath the program, and the message afterwards tells it that the
        // former one has signed out. Each pass registers somebody new, Cleo and then Dora.
        SignIn(Register(isPlan ? "Cleo" : "Dora"));
        ports::LPManager::Instance().HandleMessage(ports::SignedOut(), false);
        EXPECT_TRUE(Until([&] { return program->Menu.Screen.Shown(); }));
        RunFor(2);
        SavePicture("game-of-somebody-else");
        // The game has to be closed without a question about the unfinished turn, because the
        // answer would come from somebody else.
        EXPECT_TRUE(program->Services.Games.CurrentGameGuid().IsEmpty());
        EXPECT_FALSE(program->Foundation.YesNo.Active());
        SignIn(ann);
    }
}

// The counterpart to the test above: this game was loaded from a fixture and doesn't belong to an
// account at the platform, so it stays open.
TEST_F(OnlineGamesTest, AGameOnThisDeviceGoesOnWhenSomebodyElseSignsIn) {
    Lifecycle::DisplayReloadGame(std::make_shared<Game>(GameFixture("round-4")), true);
    RunFor(3);
    SignIn(Register("Cleo"));
    ports::LPManager::Instance().HandleMessage(ports::SignedOut(), false);
    RunFor(2);
    EXPECT_FALSE(program->Services.Games.CurrentGameGuid().IsEmpty());
}

// The game ends while the program asks whether to save the plan. The question and the planning
// have to go, but the game stays open for its result.
TEST_F(PlannedTurnTest, EndsWithTheGame) {
    HostedGame& game = GameAtTurnOf(ben, 1);
    ASSERT_NO_FATAL_FAILURE(PlanToPass(game));
    Choose("EndTurn");
    EXPECT_TRUE(program->Foundation.YesNo.Active());
    platform.Ask(ben, GameCalls::SurrenderGame, GuidSignal(game.State().Id));
    RunFor(8);
    SavePicture("plan-of-an-ended-game");
    EXPECT_FALSE(program->Foundation.YesNo.Active()) << "whether to save it";
    EXPECT_FALSE(program->Game.Planning.Planning());
    EXPECT_EQ(program->Services.Games.CurrentGameGuid(), game.State().Id);
    EXPECT_TRUE(program->Game.Scores.InView()) << "the ranking";
}

TEST_F(PlannedTurnTest, LeadsBackToTheBeginningOfTheTurnWhenItHasGoneStale) {
    HostedGame& game = GameAtTurnOf(ben, 1);
    ASSERT_NO_FATAL_FAILURE(Plan(game));
    // Ben plays Ann's own plan and so takes the very booster she wanted. Her plan can no longer be
    // carried out.
    LetBenPlay(game, plan);
    // The log tells what was wrong.
    QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
    Choose("Yes", 3);
    SavePicture("plan-refused");
    EXPECT_TRUE(Find("A planned move is no longer possible. Your turn begins anew."));
    Choose("fold");
    SavePicture("plan-refused-folded");
    // Passing has to be possible again, which shows that no move of the refused plan is left
    // standing. The platform must have dropped the plan, too, or it would be offered once more.
    const QQuickItem* pass = Find("Pass");
    EXPECT_TRUE(pass && pass->isEnabled()) << "the turn begins anew";
    EXPECT_TRUE(game.Stored().StoredOfflineActions->Find(ann)->empty());
}

}  // namespace
}  // namespace ulvar
