#include "ai/GameRunner.h"
#include "ai/RandomPlayer.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/menu/games/GameDownloads.h"
#include "client/menu/games/RunningGamesManager.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/actions/FinalScoring.h"
#include "rules/protocol/GameSummary.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/SignedIn.h"
#include "tests/support/NewGames.h"
#include "tests/support/RunningGame.h"
#include "tests/support/platform/OnlineTable.h"

#include <QTemporaryDir>

namespace ulvar {
namespace {

class RunningGamesTest : public ScreenTest {
protected:
    /// A local game in the middle, of one person and computers.
    Game PlayedFor(int decisions, int seats, int seed) {
        GameLogicController::NewGameSettings settings = SettingsFor(seats);
        settings.GameType = GameType::Local;
        // The seed is part of the id, so games with different seeds are saved side by side and
        // don't replace each other.
        settings.GameId = {7, static_cast<std::uint64_t>(seed)};
        settings.RandomSeed = seed;
        const char* names[] = {"Mira", "Juno (Hard)", "Pip (Easy)", "Lark (Normal)"};
        for (int seat = 0; seat < seats; seat++) {
            settings.SortedPlayerNamePairs[seat].Name = names[seat];
            settings.SortedPlayerNamePairs[seat].isAI = seat > 0;
        }
        Game game = ReadyToStart(settings);
        QuestionPort port(game);
        GameRunner runner(game, port, GameRunner::Seats(seats, std::make_shared<RandomPlayer>()));
        // Random players answer for all seats, the person's too. It ends after the given number of
        // decisions, or earlier if the game has no further question.
        for (runner.Start(); decisions-- > 0 && runner.NextQuestion();) runner.AnswerNext();
        // Seat 0 is a person from here on, whoever has made its decisions.
        game.Players[SeatId(0)].IsAI = false;
        return game;
    }

    ports::LPManager messages;
    QTemporaryDir folder;
    SavedGames saves{folder.path()};
    GameHolder holder;
};

TEST_F(RunningGamesTest, LocalGamesShowTheirBoardRoundAndScores) {
    // The number of seats also serves as the seed, so these are games 2, 3 and 4. With the one
    // below, whose seed is 1, the list has four rows.
    for (const int seats : {2, 3, 4}) saves.Save(PlayedFor(45 * seats, seats, seats));
    // People are still choosing their factions.
    saves.Save(PlayedFor(1, 4, 1));
    RunningGamesManager games;
    scene.Window().resize(1920, 1080);
    scene.SetReferenceResolution({1920, 1080});
    Show("Ulvar.Menu", "RunningGamesPage", {{"manager", QVariant::fromValue(&games)}});
    games.Open();
    games.Page()->Enter();
    loop.RunFor(1);
    SavePicture("running-games");
    ASSERT_EQ(games.Games()->rowCount(), 4);
}

TEST_F(RunningGamesTest, GuestsAtThisDeviceAreToldApartFromItsOwner) {
    Game game = PlayedFor(1, 3, 1);
    // A second person now sits at this device, beside the owner on seat 0. The third seat remains
    // a computer, so all three roles occur.
    game.Players[SeatId(1)].IsAI = false;
    game.Players[SeatId(1)].AvatarElements = {"avatars/ulvar_3"};
    QStringList roles;
    for (const ListedPlayer& player : Describe(ListedGame(SummarizeLocal(game), "a game"), {}, {}).Players) {
        roles << player.Role;
    }
    EXPECT_EQ(roles, QStringList({"own", "guest", "computer"}));
}

TEST_F(RunningGamesTest, CopiesOfALocalGameSayWhenTheyWerePlayed) {
    const QDateTime noon(QDate(2026, 3, 4), QTime(12, 0));
    // The time given with the copy appears in its row. The game itself is not asked for one.
    const GameRow row = Describe(ListedGame(SummarizeLocal(PlayedFor(9, 2, 2)), "a copy", noon), SeatId(0), {});
    EXPECT_EQ(row.Saved, "4 March, 12:00");
}

TEST_F(RunningGamesTest, EndedGamesSayWhatTheirRankingSays) {
    RunningGame running(3);
    running.game.MetaGameInfos.GameType = GameType::Casual;
    running.Seat(0).Score = 30;
    // One point behind before the end, but with a research level that counts in the final scoring.
    running.Seat(1).Score = 29;
    running.Seat(1).ResearchLevels[ResearchArea::Economy] = 5;
    // Whoever gives up comes last with any score.
    running.Seat(2).Score = 90;
    running.Seat(2).IsAI = running.Seat(2).DroppedOut = true;
    running.Seat(0).ScoreDetail.AuctionScore = -2;
    // While the game runs, the two points of the auction are not taken off: the row shows 30.
    EXPECT_EQ(Describe(ListedGame(Summarize(running.game)), SeatId(0), {}).Players[0].Score, 30) << "as on the board";
    // From here on the totals of the ranking count. They put seat 1 before seat 0, though it had
    // 29 points against 30.
    GameLogicController::EndPhase(running.game, running.nobody);

    const GameRow row = Describe(ListedGame(Summarize(running.game)), SeatId(0), {});
    EXPECT_EQ(row.Detail, "You came second");
    for (const int seat : {0, 1}) EXPECT_EQ(row.Players[seat].Score, running.Seat(seat).ScoreDetail.TotalScore);
    // Nobody has chosen a faction.
    EXPECT_EQ(row.Players[2].Role, "friend");
    Show("Ulvar.Menu", "GameEntry", {{"game", QVariant::fromValue(row)}, {"width", 1200}});
    SavePicture("running-games-gave-up");
    // Both texts have the same grandparent, so the remark stands in the row of the player who
    // left.
    EXPECT_EQ(Find("Left early")->parentItem()->parentItem(), Find("Player 3")->parentItem()->parentItem());
}

TEST_F(RunningGamesTest, ARowNamesThePlayerWhoseTimeItShows) {
    const Guid me{7, 1}, ben{7, 2}, ada{7, 3};
    const DateTime now = FrameLoop::UtcNow();
    CompactGame game;
    game.GameType = GameType::Casual;
    game.Players = {{{.Id = me, .Name = "Mira"}, {.Id = ben, .Name = "Ben"}, {.Id = ada, .Name = "Ada"}}};
    game.CurrentPlayers = {{ben, ada}};
    game.PlayerDueTimes->Set(ben, now + TimeSpan::FromMinutes(120));
    // Ada's time runs out first, 60 minutes from now against 120 for Ben. So the row names her and
    // counts down one hour, although Ben comes first among the current players.
    game.PlayerDueTimes->Set(ada, now + TimeSpan::FromMinutes(60));
    const GameRow row = Describe(ListedGame(game), me, now);
    EXPECT_EQ(row.Title, "Waiting for Ada");
    EXPECT_EQ(row.Clock, "01:00:00");
    // After 90 minutes Ada is 30 minutes late, while Ben has 30 minutes left.
    EXPECT_EQ(Describe(ListedGame(game), me, now + TimeSpan::FromMinutes(90)).Title, "Time is up for Ada");
}

/// The platform with one game and what else can be in a list.
struct OnlineGames : PlatformStandIn, ports::HalvexIdentityManager {
    // The handlers keep a reference to the host, so the table has to outlive this object. They
    // look at it again for each request and thus answer with its latest state.
    explicit OnlineGames(HostedGame& host) : me(Creator().Id) {
        Accept(GameCalls::RequestChatThreadForGame, GameCalls::RequestGameMessages,
               TournamentCalls::AvailableKoTournaments);
        ListGamesOf(host);
        On(GameCalls::GameAsTurnSteps, [&](const GuidSignal& game) {
            GameAsTurnStepsReplySignal reply;
            // Any other game gets a reply without turn steps.
            if (game.Guid == host.State().Id) reply.GameAsTurnSteps = host.Stored();
            return Resolved(reply);
        });
        On(GameCalls::CustomGameReply, [&](const CustomGameReplySignal& answer) {
            calls += answer.Accept ? "accept " : "decline ";
            return Resolved(EmptySignal());
        });
        On(GameCalls::SurrenderGame, [&](const GuidSignal&) {
            calls += "surrender ";
            return Rejected(GameCommandReplySignal());
        });
        On(GameCalls::ArchiveGame, [&](const GuidSignal&) {
            calls += "archive ";
            return Resolved(EmptySignal());
        });
        On(GameCalls::EndGameBecauseOfDueTime, [&](const GuidSignal&) {
            calls += "claim ";
            return Resolved(GameCommandReplySignal());
        });
        // The manager asks this after a claim to learn whether the game has really ended.
        On(GameCalls::CompactGame, [&](const GuidSignal&) {
            CompactGame claimed;
            claimed.GameEnded = isClaimRight;
            return Resolved(CompactGameReplySignal(claimed));
        });
    }

    void ListGamesOf(const HostedGame& host) {
        // Builds the reply anew for each request, so due times are relative to the moment of
        // asking. A later call of On with the same signal replaces it.
        On(GameCalls::MyGamesCompact, [&](const EmptySignal&) { return Resolved(AllGames(host.State())); });
    }
    // Makes four entries out of one real game: the game itself, one whose current player is a
    // minute late, one that has ended, and an invitation. The invitation has no game state, since
    // nothing has been played.
    static MyGamesCompactReplySignal AllGames(const Game& game) {
        const CompactGame running = Summarize(game);
        CompactGame late = running;
        late.Id = {8, 1};
        late.CurrentPlayers = {{7, 2}};
        late.PlayerDueTimes->Set({7, 2}, FrameLoop::UtcNow() + TimeSpan::FromMinutes(-1));
        CompactGame ended = running;
        ended.Id = {8, 2};
        ended.GameEnded = true;
        CompactGame invitation = running;
        invitation.Id = {8, 3};
        invitation.GameState = nullptr;
        return {{late, running}, {invitation}, {ended}, FrameLoop::UtcNow()};
    }

    // An empty id stands for nobody, so both answers of this account depend on the same switch.
    Guid HalvexId() const override { return isSignedIn ? me : Guid(); }
    Promise<QString> RegisterOrLogin() override {
        return isSignedIn ? Resolved(QString()) : Rejected(QString("Cancel"));
    }

    bool isSignedIn = true;
    /// Whether a claim ends the game. It doesn't if the late player has moved just before.
    bool isClaimRight = false;
    Guid me;
    std::string calls;
};

/// People say yes to everything.
struct Agreement : ports::YesNoActionPanelManager {
    Promise<bool> Show(const Question& question) override {
        questions += question.Text;
        return Resolved(true);
    }
    QStringList questions;
};

TEST_F(RunningGamesTest, OnlineGamesAreAnsweredClaimedAndRebuilt) {
    Table table(2, 1, 3);
    // Plays at most 30 turns and delivers each of them. It stops early if no turn can be played.
    for (int turns = 0; turns < 30 && table.PlayTurn(); turns++) table.Deliver();
    OnlineGames platform(table.host);
    Agreement dialog;
    struct Screen : ports::MainGameScreenManager {
        // Keeps the game that is current when the screen begins to load, so that it can be
        // compared with the host's.
        void BeginLoading() override { opened = GameHolder::Instance().CurrentGame().Data; }
        GamePtr opened;
    } screen;
    Dispatcher queues;
    MessageManager port;
    GameDownloads downloads;
    RunningGamesManager games;
    scene.Window().resize(1920, 1080);
    scene.SetReferenceResolution({1920, 1080});
    Show("Ulvar.Menu", "RunningGamesPage", {{"manager", QVariant::fromValue(&games)}});
    platform.On(GameCalls::MyGamesCompact, [](const EmptySignal&) { return Rejected(MyGamesCompactReplySignal()); });
    games.Open();
    games.Page()->Enter();
    loop.RunFor(1);
    Click("Casual");
    loop.RunFor(1);
    SavePicture("running-games-not-loaded");
    EXPECT_TRUE(Find("Not all online games could be loaded."));
    platform.isSignedIn = false;
    Click("Refresh");
    loop.RunFor(1);
    EXPECT_TRUE(Find("You are not signed in, so your online games are missing."));
    platform.isSignedIn = true;

    platform.ListGamesOf(table.host);
    Click("Refresh");
    loop.RunFor(1);
    SavePicture("running-games-online");
    ASSERT_EQ(games.Games()->rowCount(), 4);
    // The account is away for this one request. The rows that are already there stay, and that is
    // why the message is shorter than the one above.
    platform.isSignedIn = false;
    games.refresh();
    platform.isSignedIn = true;
    EXPECT_EQ(games.Problem(), "You are not signed in.") << "no game is missing";

    // The platform refuses: nothing has happened to the game.
    Click("GiveUp");
    loop.RunFor(0.1);
    EXPECT_EQ(games.Games()->rowCount(), 4);
    for (const char* button : {"Accept", "Claim victory", "Claim victory", "PutAway"}) {
        Click(button);
        loop.RunFor(0.1);
        // Set after a press, so it counts for the next one. The first claim meets a game that goes
        // on, the second one ends it, and the last press puts another game away.
        platform.isClaimRight = button == std::string("Claim victory");
    }
    // A single press of PutAway comes after the claims, so the first of the two archive calls
    // belongs to the claim that succeeded.
    EXPECT_EQ(platform.calls, "surrender accept claim claim archive archive ");
    EXPECT_EQ(dialog.questions.filter("Time is up for ").size(), 2) << dialog.questions.join(' ').toStdString();

    // What a device rebuilds is the game that the platform has.
    Prefs().SetInt("WatchReplay", 0);
    Click("Game" + QString::fromStdString(table.host.State().Id.ToString()));
    loop.RunFor(1);
    ASSERT_TRUE(screen.opened);
    EXPECT_EQ(screen.opened->Map, table.host.State().Map);
    EXPECT_EQ(screen.opened->AwaitingInputFromPlayers, table.host.State().AwaitingInputFromPlayers);

    // The rows belong to the account, so they go with it, without another request.
    ports::LPManager::Instance().HandleMessage(ports::SignedOut(), false);
    EXPECT_EQ(games.Games()->rowCount(), 0);
}

TEST_F(RunningGamesTest, WhatEndsAGameIsSentOnceAndWhatCameOfItIsAsked) {
    Table table(2, 1, 3);
    for (int turns = 0; turns < 30 && table.PlayTurn(); turns++) table.Deliver();
    OnlineGames platform(table.host);
    Agreement dialog;
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { shown = text; }
        QString shown;
    } notices;
    std::vector<Deferred<GameCommandReplySignal>> sent;
    // Keeps a handle on each request. Nothing is answered until the test does it, so the second
    // press meets a request that is still open.
    const auto wait = [&](const GuidSignal&) { return sent.emplace_back(); };
    // Takes the place of the handlers that note their calls, so the notes stay empty unless
    // something else is sent, such as an archive call.
    platform.On(GameCalls::SurrenderGame, wait);
    platform.On(GameCalls::EndGameBecauseOfDueTime, wait);
    RunningGamesManager games;
    games.OpenAt(table.host.State().Id);
    const Guid late{8, 1};
    for (const Guid& game : {table.host.State().Id, late}) {
        for (const bool isOver : {false, true}) {
            SCOPED_TRACE(game == late ? "claim" : "surrender");
            SCOPED_TRACE(isOver);
            platform.calls.clear();
            notices.shown.clear();
            sent.clear();
            for (int press = 0; press < 2; ++press) games.act(QString::fromStdString(game.ToString()));
            // Two presses, one request: while the first is open, the second must do nothing.
            ASSERT_EQ(sent.size(), 1u);
            // Decides what the platform says about the game when it is asked after the refusal.
            platform.isClaimRight = isOver;
            sent[0].Reject();
            EXPECT_EQ(platform.calls, "") << "the list shows how it has ended";
            // A refused request can mean that the game is over already. Then no notice is shown,
            // since the list tells it. If the game goes on, people have to hear that their request
            // has failed.
            EXPECT_EQ(notices.shown.isEmpty(), isOver) << notices.shown.toStdString();
        }
    }
}

TEST_F(RunningGamesTest, AGameControllerPressesTheButtonsOfTheCurrentRow) {
    Table table(2, 1, 3);
    for (int turns = 0; turns < 30 && table.PlayTurn(); turns++) table.Deliver();
    OnlineGames platform(table.host);
    Agreement dialog;
    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
    RunningGamesManager games;
    platform.isSignedIn = false;
    EXPECT_EQ(games.CurrentTab(), 2) << "Strangers have local games alone";
    platform.isSignedIn = true;
    Show("Ulvar.Menu", "RunningGamesPage", {{"manager", QVariant::fromValue(&games)}});
    platform.On(GameCalls::MyGamesCompact, [](const EmptySignal&) { return Resolved(MyGamesCompactReplySignal()); });
    games.Open();
    games.Page()->Enter();
    loop.RunFor(1);
    // One frame with the stick pushed is one step. It is let go at once, or the focus would wander
    // on during the half second that follows.
    const auto push = [&](QPointF direction) {
        inputType.Pad().Stick = direction;
        loop.RunFrame();
        inputType.Pad().Stick = {};
        loop.RunFor(0.5);
        // Lists take their rows when they are drawn.
        Picture();
    };
    const auto press = [&](Gamepad::Button button) {
        inputType.Pad().Press(button);
        loop.RunFor(0.5);
    };
    // Where there are no games, people still get to the other tabs.
    push({0, -1});
    EXPECT_EQ(scene.Window().activeFocusItem()->property("text"), "Ranked");
    // From now on each request lists the same four games, so an invitation is there again after it
    // has been declined.
    platform.ListGamesOf(table.host);
    games.Update();
    // Tab 1 holds the casual games, to which the host's game and its variants belong.
    games.chooseTab(1);
    Picture();
    push({0, -1});
    SavePicture("running-games-controller");

    press(Gamepad::Button::X);
    EXPECT_FALSE(games.ShowsMoves());
    press(Gamepad::Button::B);
    // They are on the next row now; above it stands a new invitation.
    push({0, 1});
    press(Gamepad::Button::Y);
    press(Gamepad::Button::A);
    // Four buttons are pressed, but two calls arrive. The other presses must not reach the
    // platform, least of all as a surrender or a claim.
    EXPECT_EQ(platform.calls, "decline accept ");
}

TEST_F(RunningGamesTest, TheListOpensOnTheTabThatWasChosenLastAndTheMenuCountsWhatWaits) {
    const Guid me{7, 1}, ben{7, 2};
    // Counts how often a sign-in is asked for, and can pretend that nobody is there.
    struct : SignedIn {
        Guid HalvexId() const override { return isHere ? Id : Guid(); }
        Promise<QString> RegisterOrLogin() override { return asked++, Resolved(QString()); }
        bool isHere = true;
        int asked = 0;
    } identity;
    identity.Id = me;
    struct : ports::MenuScreenManager {
        // Counts for other tabs leave the badge as it is.
        void SetCount(MenuTab tab, int count) override { badge = tab == MenuTab::RunningGames ? count : badge; }
        int badge = 0;
    } menu;
    PlatformStandIn platform;
    platform.Accept(TournamentCalls::AvailableKoTournaments);
    MyGamesCompactReplySignal listed;
    // Gates the answers: the list is sent as soon as this is done, and with what it contains then.
    // A resolved promise means at once, an open one lets the test act while the list is loading.
    Promise<> way = Resolved();
    platform.On(GameCalls::MyGamesCompact, [&](const EmptySignal&) {
        const Deferred<MyGamesCompactReplySignal> reply;
        way.Done([&, reply] { reply.Resolve(listed); });
        return reply;
    });

    std::uint64_t number = 0;
    // Each summary gets a new id, so no two of them can be mistaken for the same game.
    const auto game = [&](GameType type, const Guid& awaited) {
        CompactGame summary;
        summary.Id = {8, ++number};
        summary.GameType = type;
        summary.CurrentPlayers = {{awaited}};
        summary.Players = {{{.Id = me, .Name = "Mira"}, {.Id = ben, .Name = "Ben"}}};
        return summary;
    };
    CompactGame invitation = game(GameType::Casual, me);
    invitation.ReadyPlayers = {{ben}};
    // The badge counts invitations and games in which the own move is awaited. The tab stays at 0
    // while it has a game, even if one waits elsewhere, as in the third case. It changes when tab
    // 0 would be empty and a game waits under another one, as in the fourth.
    const struct {
        const char* what;
        std::vector<CompactGame> running, invites;
        int badge, tab = 0;
    } cases[]{{"Nothing is there", {}, {}, 0},
              {"The only game is under another tab", {game(GameType::Casual, ben)}, {}, 0},
              {"A move is awaited", {game(GameType::Ranked, ben), game(GameType::Casual, me)}, {}, 1},
              {"The tab would be empty", {game(GameType::Casual, me)}, {}, 1, 1},
              {"Somebody invites", {game(GameType::Ranked, ben)}, {invitation}, 1}};
    for (const auto& [what, running, invites, badge, tab] : cases) {
        SCOPED_TRACE(what);
        listed = {running, invites, {}, FrameLoop::UtcNow()};
        // Each case has its own manager, so the tab reached in one doesn't influence the next.
        RunningGamesManager games;
        games.Update();
        EXPECT_EQ(menu.badge, badge);
        games.Open();
        EXPECT_EQ(games.CurrentTab(), tab);
        int waiting = 0;
        for (const QVariant& each : games.Tabs()) waiting += each.toMap()["waiting"].toInt();
        // The tabs share the badge out among them, so their sum has to be the same number.
        EXPECT_EQ(waiting, badge);
        // People who are sent to a game find it, and come back to their own tab.
        if (running.empty()) continue;
        games.OpenAt(running.back().Id);
        EXPECT_EQ(games.CurrentTab(), static_cast<int>(running.back().GameType));
        games.Open();
        EXPECT_EQ(games.CurrentTab(), tab);
        if (!invites.empty()) continue;
        // To open a game from the list counts as a choice of its tab, unlike OpenAt, which sends
        // people there for one visit.
        games.open(ListedGame(running.back()).Id());
        games.Open();
        EXPECT_EQ(games.CurrentTab(), static_cast<int>(running.back().GameType)) << "the game is where it was";
    }
    EXPECT_EQ(Describe(ListedGame(invitation, {}, true), me, {}).Title, "Ben invites you");
    {
        CompactGame taken = invitation;
        // A computer has taken the own seat in the invitation. It can only be put away, and it no
        // longer counts as waiting.
        taken.AiPlayers = {{me}};
        listed = {{}, {taken}, {}, FrameLoop::UtcNow()};
        RunningGamesManager games;
        games.OpenAt(taken.Id);
        EXPECT_EQ(games.Games()->index(0, 0).data(Qt::UserRole).value<GameRow>().Action, "putAway")
            << "to decline would end the game of the others";
        EXPECT_EQ(menu.badge, 0);
    }

    // What waits for people stands first, and then what is over.
    const CompactGame bensTurn = game(GameType::Casual, ben), ownTurn = game(GameType::Casual, me);
    CompactGame ended = game(GameType::Casual, ben);
    ended.GameEnded = true;
    listed = {{bensTurn, ownTurn}, {invitation}, {ended}, FrameLoop::UtcNow()};
    RunningGamesManager inOrder;
    inOrder.Open();
    inOrder.chooseTab(1);
    std::vector<QString> ids;
    for (int row = 0; row < inOrder.Games()->rowCount(); ++row)
        ids.push_back(inOrder.Games()->index(row, 0).data(Qt::UserRole).value<GameRow>().Id);
    std::vector<QString> expected;
    // The reply names the running games first and the ended one last. In the list the invitation
    // leads, then come the ended game, the own turn and Ben's turn.
    for (const CompactGame& each : {invitation, ended, ownTurn, bensTurn}) expected.push_back(ListedGame(each).Id());
    EXPECT_EQ(ids, expected);
    // However much is over, the list opens where a game waits.
    Show("Ulvar.Menu", "RunningGamesPage", {{"manager", QVariant::fromValue(&inOrder)}});
    inOrder.Page()->Enter();
    listed.Invites.reset();
    // With the one from before there are ten ended games above the row that waits, more than the
    // page shows at once. Each has an id of its own, or the rows would fall together.
    for (int games = 0; games < 9; ++games) (ended.Id = {9, ++number}, listed.UnarchivedEndedGames->push_back(ended));
    inOrder.Open();
    loop.RunFor(1);
    SavePicture("running-games-waiting");
    Find("Your turn");
    // Whoever has scrolled before the answer comes stays there.
    const Deferred<> slow;
    // Holds the next answer back, so that the list can be scrolled between the question and the
    // reply.
    way = slow;
    inOrder.Open();
    QQuickItem* list = Find("GameRows");
    list->setProperty("contentY", 100);
    slow.Resolve();
    EXPECT_EQ(list->property("contentY"), 100);
    // A list that becomes shorter has moved by itself when the tournaments come.
    way = Resolved();
    const Deferred<KoTournamentsReplySignal> tournaments;
    platform.On(TournamentCalls::AvailableKoTournaments, [&](const EmptySignal&) { return tournaments; });
    QMetaObject::invokeMethod(list, "positionViewAtEnd");
    // Shortens the list from ten ended games to seven while it is scrolled to its end. The view
    // has to move by itself, and the manager must not take this for scrolling by hand.
    listed.UnarchivedEndedGames->resize(7);
    inOrder.OpenAt(listed.UnarchivedEndedGames->front().Id);
    loop.RunFor(0.5);
    tournaments.Resolve({});
    // The game that was asked for is the first ended one. Without invitations it heads the list,
    // so the list has to stand at its very top.
    EXPECT_EQ(list->property("contentY"), 0);
    listed.Invites = {invitation};
    // One invitation and one ended game are left, the two rows that are added to the running games
    // below.
    listed.UnarchivedEndedGames->resize(1);

    // Something happens elsewhere after a visit to the games of this device.
    saves.Save(PlayedFor(5, 2, 1));
    for (const bool isSentThere : {false, true}) {
        inOrder.chooseTab(2);
        listed.RunningGames->push_back(game(GameType::Casual, me));
        // Asks for the casual tab at the next opening. Without it the list stays with the local
        // games, even though a new online game waits.
        if (isSentThere) inOrder.OpenNextAtGamesOf(GameType::Casual);
        inOrder.Open();
        EXPECT_EQ(inOrder.CurrentTab(), isSentThere ? 1 : 2);
        if (!isSentThere) inOrder.chooseTab(1);
        // The tab was filled while another one was on show, and still it has the game that came
        // meanwhile: three running games and two others in the first round, four and two in the
        // second.
        EXPECT_EQ(inOrder.Games()->rowCount(), std::ssize(*listed.RunningGames) + 2);
    }

    // An online tab was chosen last.
    identity.isHere = false;
    // Forgets the sign-ins of the visits above, so that those of the new manager count alone.
    identity.asked = 0;
    RunningGamesManager games;
    games.Open();
    EXPECT_EQ(identity.asked, 0) << "a look at the games of this device is no reason to ask who is there";
    EXPECT_EQ(games.CurrentTab(), 2);
}

TEST_F(RunningGamesTest, NewsOfAGameAskForItAloneAndForTheCount) {
    const Guid me{7, 1}, ben{7, 2};
    SignedIn identity;
    identity.Id = me;
    struct : ports::MenuScreenManager {
        void SetCount(MenuTab, int count) override { badge = count; }
        int badge = 0;
    } menu;
    CompactGame bensTurn;
    bensTurn.Id = {8, 1};
    bensTurn.GameType = GameType::Ranked;
    bensTurn.CurrentPlayers = {{ben}};
    bensTurn.Players = {{{.Id = me, .Name = "Mira"}, {.Id = ben, .Name = "Ben"}}};
    // The same game with the same id, one move later.
    CompactGame ownTurn = bensTurn;
    ownTurn.CurrentPlayers = {{me}};
    int lists = 0;
    std::vector<Deferred<CompactGameReplySignal>> entries;
    PlatformStandIn platform;
    platform.Accept(TournamentCalls::AvailableKoTournaments, GameCalls::RequestChatThreadForGame);
    platform.On(GameCalls::MyGamesCompact, [&](const EmptySignal&) {
        lists++;
        return Resolved(MyGamesCompactReplySignal({{bensTurn}}, {}, {}, FrameLoop::UtcNow()));
    });
    platform.On(GameCalls::CompactGame, [&](const GuidSignal& game) {
        EXPECT_EQ(game.GameId, game.Guid) << "platforms look in both places";
        // Each request gets its own entry, so the test can answer them in any order.
        return entries.emplace_back();
    });
    // A number that the listed games could not give, because Ben is to move in the only one. A
    // badge of 3 thus proves that the platform was asked for the count.
    platform.On(GameCalls::MyRunningGamesWithMyTurnCount,
                [](const EmptySignal&) { return Resolved(IntegerSignal(3)); });
    RunningGamesManager games;
    games.Open();
    const auto title = [&] { return games.Games()->index(0, 0).data(Qt::UserRole).value<GameRow>().Title; };
    EXPECT_EQ(title(), "Waiting for Ben");

    for (int push = 0; push < 2; push++) games.UpdateGame(bensTurn.Id);
    EXPECT_EQ(menu.badge, 3);
    ASSERT_EQ(entries.size(), 2u);
    // The newer answer is faster.
    entries[1].Resolve(CompactGameReplySignal(ownTurn));
    // The older answer still names Ben and must be dropped, or the row would go back to a state
    // that is over.
    entries[0].Resolve(CompactGameReplySignal(bensTurn));
    EXPECT_EQ(title(), "Your turn");
    // The news about a listed game has not led to another request for the complete list.
    EXPECT_EQ(lists, 1);
    // No row has this id, so there is nothing to update, and the list is fetched as a whole.
    games.UpdateGame({8, 2});
    EXPECT_EQ(lists, 2) << "it is new";
}

TEST_F(RunningGamesTest, TheBadgeIsRightHoweverAnswersCome) {
    const Guid me{7, 1}, ben{7, 2}, played{8, 1}, match{8, 2};
    SignedIn identity;
    identity.Id = me;
    struct : ports::MenuScreenManager {
        void SetCount(MenuTab tab, int count) override { badge = tab == MenuTab::RunningGames ? count : badge; }
        int badge = 0;
    } menu;
    PlatformStandIn platform;
    platform.Accept(GameCalls::RequestChatThreadForGame);
    // A vector for the requests of each kind, in the order in which they were sent. Its size tells
    // how often was asked, and its last element is the request that is still open.
    std::vector<Deferred<MyGamesCompactReplySignal>> games;
    std::vector<Deferred<KoTournamentsReplySignal>> tournaments;
    platform.On(GameCalls::MyGamesCompact, [&](const EmptySignal&) { return games.emplace_back(); });
    platform.On(TournamentCalls::AvailableKoTournaments,
                [&](const EmptySignal&) { return tournaments.emplace_back(); });

    // The match counts as a competition, and the other game as a casual one.
    const auto game = [&](const Guid& id, const Guid& awaited) {
        CompactGame summary;
        summary.Id = id;
        summary.GameType = id == match ? GameType::Competition : GameType::Casual;
        summary.CurrentPlayers = {{awaited}};
        summary.Players = {{{.Id = me, .Name = "Mira"}, {.Id = ben, .Name = "Ben"}}};
        return summary;
    };
    // A list with a single game that waits for this player, so the badge should be 1 for the own
    // id and 0 for Ben's.
    const auto awaits = [&](const Guid& player) {
        return MyGamesCompactReplySignal({{game(played, player)}}, {}, {}, FrameLoop::UtcNow());
    };
    RunningGamesManager list;
    // Lets time pass and tells how many lists were requested during it. This shows whether the
    // manager tries again by itself.
    const auto askAfter = [&](double seconds) {
        const std::size_t before = games.size();
        loop.RunFor(seconds);
        return games.size() - before;
    };

    // The newer answer is faster.
    list.OpenAt(played);
    tournaments.at(0).Resolve({});
    list.Update();
    ASSERT_EQ(games.size(), 2u);
    games[1].Resolve(awaits(ben));
    // This answer belongs to the first request and says that the own move is awaited. The second
    // has already said otherwise, so the badge stays at 0.
    games[0].Resolve(awaits(me));
    EXPECT_EQ(menu.badge, 0);
    // The next part counts from index 0 again.
    games.clear();

    // News comes while the list loads.
    list.OpenAt(played);
    list.Update();
    // The news leads to a second request although the first is still open, because that one may
    // have been answered before the news arose.
    ASSERT_EQ(games.size(), 2u);
    tournaments.back().Resolve({});
    games[0].Resolve(awaits(me));
    EXPECT_TRUE(list.IsLoading()) << "the list may be older than the news";
    games[1].Resolve(awaits(ben));
    EXPECT_FALSE(list.IsLoading());

    // An answer is lost, and another one refused.
    list.Update();
    list.Update();
    // Two more pieces of news while nothing is answered lead to one request, the third in all. The
    // next one would cover both.
    ASSERT_EQ(games.size(), 3u) << "one question is enough";
    // The open request is never answered. Within 20 seconds it is given up, and exactly one new
    // one is sent.
    EXPECT_EQ(askAfter(20), 1u);
    games.back().Reject();
    // A refusal is followed by one more attempt, too.
    EXPECT_EQ(askAfter(20), 1u);
    games.back().Resolve(awaits(me));
    EXPECT_EQ(menu.badge, 1);
    // Once there is an answer, the attempts have to stop, or each client would keep on asking.
    EXPECT_EQ(askAfter(60), 0u);

    // The line goes, with the answer.
    list.Update();
    platform.Online = false;
    games.back().Reject();
    // Without a line there is no point in trying, so a minute passes without a request.
    EXPECT_EQ(askAfter(60), 0u);
    platform.Online = true;
    // The return of the line has to cause a new request. Otherwise the last element would be the
    // one that was rejected above, and nothing could be answered.
    messages.HandleMessage(ports::LineIsBack(), false);
    games.back().Resolve(awaits(ben));
    EXPECT_EQ(menu.badge, 0);

    // A tournament's game has ended; the list of games tells it first.
    const auto tournamentWith = [&](const CompactGame& current) {
        KoTournament tournament;
        tournament.CompetitionState = CompetitionState::Running;
        tournament.PlayGroup.emplace().Participants = {{.Id = me}, {.Id = ben}};
        tournament.Rounds = {{.Matches = {{.CompactGame = current, .Id = match, .Participants = {{.Id = me}}}}}};
        KoTournamentsReplySignal reply;
        reply.PublicTournaments = {{tournament}};
        return reply;
    };
    list.CountInvitations();
    tournaments.back().Resolve(tournamentWith(game(match, me)));
    // Ben is to move in the listed game, so this one comes from the tournament's match.
    EXPECT_EQ(menu.badge, 1);
    list.Update();
    // The match is in neither version of the list of games, so that answer alone can't settle the
    // badge. The tournaments have to be asked again, and their new answer takes the ended match
    // out of the count.
    games.back().Resolve(awaits(ben));
    CompactGame ended = game(match, me);
    ended.GameEnded = true;
    tournaments.back().Resolve(tournamentWith(ended));
    EXPECT_EQ(menu.badge, 0);
}

}  // namespace
}  // namespace ulvar
