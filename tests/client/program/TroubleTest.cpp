/*
 * Runs a Program against a PlatformServer in the same process and checks what it shows while calls
 * fail or connections are closed, and after that. Start builds the program and signs Ann in,
 * BeginTrouble switches the faults on, and assigning empty Faults ends them. Until drives both
 * sides in turn, the sockets through Qt's events and the program through frames. One test starts
 * the program during the trouble, the other lets the trouble begin in the middle of an action.
 */
#include "client/core/Options.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/program/Program.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/SignedIn.h"
#include "tests/platform/GameStarts.h"
#include "tests/platform/PlatformServer.h"

#include <QLoggingCategory>
#include <QThread>

namespace ulvar {
namespace {

/// Ann sits at the whole program, which talks over sockets to a platform that is in trouble for some seconds. Ben is
/// her friend.
class TroubleTest : public ScreenTest {
protected:
    TroubleTest() {
        // The log tells of each loss.
        QLoggingCategory::setFilterRules(QStringLiteral("ulvar=false"));
        Prefs().SetInt("FirstTime", 0);
        Prefs().SetInt("Speed", 4);
        // The address has to be in place before Start builds a Program.
        Options<ConnectionOptions>().ApiSettings.CoreHub = platform.HubUrl();
        platform.MillisecondsBetweenPings = 20;  // The program's time runs fast.
        Befriend(ann, ben);
    }
    // The rules hold for the whole process, so they are emptied again for the tests that follow.
    ~TroubleTest() override { QLoggingCategory::setFilterRules({}); }

    struct Identity : SignedIn {
        // While IsRenewing is set, every attempt to sign in is rejected; otherwise it succeeds at
        // once.
        Promise<QString> RegisterOrLogin() override { return IsRenewing ? Rejected(QString()) : Resolved(QString()); }
        bool IsRenewing = false;
    };

    void Start() {
        // Both are gone before the next program is built, so two never run side by side. The
        // identity goes first because it was made last.
        identity.reset();
        program.reset();
        program = std::make_unique<Program>();
        // It comes after the program's own, so that everybody finds this one.
        identity = std::make_unique<Identity>();
        identity->Id = ann;
        identity->Token = platform.People.Issue(ann, QDateTime::currentSecsSinceEpoch());
        program->Menu.Intro.SkipAll();
    }
    Guid Register(const char* name) {
        Account& account = *platform.People.Register(name, name, name);
        account.IsAlwaysOnline = true;
        account.Profile.GamesInfo.SetLastOnline("ulvar", FrameLoop::UtcNow);
        return account.Profile.HalvexId;
    }
    // Friendship takes an Accept from each side. One alone stays a request, as with Cleo in the
    // first test.
    void Befriend(const Guid& one, const Guid& other) {
        platform.Known.Accept(one, other);
        platform.Known.Accept(other, one);
    }

    // The seconds are those of the frame loop, while the sockets need real time, hence the event
    // rounds and the short sleep before each frame. The condition is asked only after a frame, so
    // at least one runs even if it holds already.
    bool Until(const std::function<bool()>& isSo, double seconds = 60) {
        for (const double end = loop.Now() + seconds; loop.Now() < end;) {
            for (int round = 0; round < 4; ++round) QCoreApplication::processEvents();
            QThread::usleep(100);
            loop.RunFrame();
            if (isSo()) return true;
        }
        return false;
    }
    void RunFor(double seconds) {
        // The condition never holds, so the time runs out in full while the sockets are still
        // served.
        Until([] { return false; }, seconds);
    }

    /// Each call ends with an error, or the platform turns everybody away.
    void BeginTrouble(bool isClosed) {
        platform.Faults.Failing = 100;
        if (!isClosed) return;
        // This comes before the peers are closed, so that a program which connects again at once
        // is refused already.
        platform.Faults.RefusesWith = 503;
        for (const auto& peer : platform.Peers()) peer->Close("Out of order", true);
    }

    // The tournament cases call this after BeginTrouble, so Ask has to get its answer even while
    // the faults are on.
    KoTournament MakeTournament(const Guid& host, const std::vector<Guid>& invited) {
        CreateKoTournamentSignal wanted;
        wanted.Invites = invited;
        wanted.MinPlayers = 2;
        wanted.MaxPlayers = 8;
        return *platform.Ask(host, TournamentCalls::CreateKoTournament, wanted).KoTournament;
    }
    HostedGame& Invite() {
        CustomGameDescription request = RequestFor(2, 0, 1);
        // The request must come with an invitee already, whose id is replaced by Ann's.
        request.Invitees->front().HalvexAccountID = ann;
        return platform.Games.StartCustomGame({.Id = ben, .Name = "Ben"}, request);
    }

    // The order of these members matters. Register needs the platform while ann and ben are
    // initialised, and at the end the identity and the program go before the platform they talk
    // to.
    PlatformServer platform;
    const Guid ann = Register("Ann");
    const Guid ben = Register("Ben");
    std::unique_ptr<Program> program;
    std::unique_ptr<Identity> identity;
};

TEST_F(TroubleTest, AtTheStartDelaysTheBadges) {
    Invite();
    MakeTournament(ben, {ann});
    platform.Known.Accept(Register("Cleo"), ann);
    platform.Ask(ben, SocialCalls::ChatToUser, ChatToUserSignal(ann, ChatThreadMessage{.Message = "Hi"}));
    for (const char* trouble : {"errors", "closed", "no sign-in"}) {
        SCOPED_TRACE(trouble);
        BeginTrouble(trouble == std::string("closed"));
        Start();
        // Start makes a new Identity, so the flag can only be set after it. No frame has run by
        // then.
        identity->IsRenewing = trouble == std::string("no sign-in");
        RunFor(5);
        const auto count = [this](MenuTab tab) { return program->Menu.Screen.Count(tab); };
        EXPECT_EQ(count(MenuTab::RunningGames), 0);
        platform.Faults = {};
        identity->IsRenewing = false;
        EXPECT_TRUE(Until([&] {
            // The game and the tournament make 2, Cleo's request 1 and Ben's message 1. Nothing is
            // clicked, so the program has to fetch them by itself.
            return count(MenuTab::RunningGames) == 2 && count(MenuTab::Profile) == 1 && count(MenuTab::Messages) == 1;
        }));
    }
}

TEST_F(TroubleTest, PassesWithoutALossOrAnUntruth) {
    Start();
    RunFor(2);
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { Said << text; }
        QStringList Said;
    } notices;
    MenuRoom& menu = program->Menu;
    LobbyScreen& lobbies = menu.Lobbies;
    // A call made in the trouble may or may not have been carried out. Either is fine as long as
    // the program lists as many as the platform has.
    const auto compare = [](std::size_t listed, std::size_t there) { return listed == there ? "as it is" : "untrue"; };
    Guid game;
    const auto isPlaying = [&] { return Contains(platform.Games.RunningGamesOf(ann), game); };
    const struct {
        const char* What;
        std::function<void()> Prepare;
        std::function<bool()> IsReady;
        std::function<void()> Do;
        /// What the program shows of it during the trouble, if that is certain, and afterwards.
        std::function<std::string()> Shown;
        // Null where the state during the trouble is open; the check is then left out.
        const char* During;
        const char* After;
    } cases[]{
        {"a lobby",
         [&] {
             LobbySetupSignal setup = lobbies.Filters.Wanted();
             setup.SlotCount = 4;
             setup.OpenForPublic = true;
             const Guid id = platform.Ask(ben, LobbyCalls::CreateLobby, setup).Lobby->Id;
             platform.Ask(ann, LobbyCalls::SetLobbySlot, {id, -1, {}, ann, false});
             lobbies.Room.Enter(CompactLobby(*platform.Ask(ann, LobbyCalls::Lobby, GuidSignal(id)).Lobby));
         },
         [&] { return !lobbies.Room.IsLoading(); }, [&] { lobbies.Room.refresh(); },
         [&] { return lobbies.Room.Current() ? "open" : "closed"; }, "open", "open"},
        {"a fast game, and another window", [&] { lobbies.Ranked.SetFastQueue(true); },
         [&] { return lobbies.Ranked.IsFastAwaited(); }, [&] { lobbies.Ranked.FollowWindow(Qt::ApplicationInactive); },
         [&] {
             // Either side may still think that Ann waits, so "left" needs both the platform and
             // the program to agree.
             const auto known = platform.Ask(ann, MatchMakingCalls::MatchMakingRequestInfo, StringSignal("ulvar"));
             const bool isWaiting = known.FastQueueMatchMakingRequest.has_value();
             return isWaiting || lobbies.Ranked.IsFastAwaited() ? "waiting" : "left";
         },
         nullptr, "left"},
        {"signing out of a fast lobby",
         [&] {
             const auto settings = std::make_shared<UlvarAdditionalData>(GameStarts::UsualSettings(3));
             const LobbySetupSignal setup("Any", GameType::Ranked, true, true, 3, 0, 0, true, settings);
             platform.Ask(ann, LobbyCalls::CreateLobby, setup);
         },
         [] { return true; }, [&] { menu.People.Profile.LogoutClicked(); },
         [&] {
             // Only the platform is asked, as the lobby has to be left there and not just on the
             // screen.
             const auto own = platform.Ask(ann, LobbyCalls::MyLobbys).Lobbys;
             return std::ranges::any_of(*own, &CompactLobby::FastMode) ? "in it" : "left";
         },
         nullptr, "left"},
        {"a friend's tournament", [] {}, [] { return true; }, [&] { menu.Tournament.Init(MakeTournament(ben, {ann})); },
         [&] { return menu.Tournament.placeAt(0).Player.Name.toStdString(); }, "Unknown player", "Ben"},
        {"an own tournament", [] {}, [] { return true; }, [&] { menu.Tournament.Init(MakeTournament(ann, {})); },
         [&] { return menu.Tournament.Hint().left(12).toStdString(); }, "Loading", "Drag friends"},
        {"merging accounts", [] {}, [] { return true; }, [&] { program->Identity.Merger.Show(); },
         [&] { return program->Identity.Merger.property("key").toString().isEmpty() ? "no key" : "a key"; }, "no key",
         "a key"},
        {"giving up",
         [&] {
             HostedGame& invited = Invite();
             invited.SetReady(ann);
             // The id is kept for act below and for isPlaying, which decides later whether a
             // notice was true.
             game = invited.State().Id;
             menu.Screen.RunningClicked(game);
         },
         [&] { return menu.Running.Games()->rowCount() > 0 && !menu.Running.IsLoading(); },
         [&] {
             menu.Running.act(QString::fromStdString(game.ToString()));
             program->Foundation.YesNo.answer(true);
         },
         [&] {
             // Only rows that offer to surrender count, because the platform's figure covers
             // running games and nothing else in the list.
             std::size_t running = 0;
             for (int row = 0; row < menu.Running.Games()->rowCount(); ++row)
                 running +=
                     menu.Running.Games()->index(row, 0).data(Qt::UserRole).value<GameRow>().Action == "surrender";
             return compare(running, platform.Games.RunningGamesOf(ann).size());
         },
         nullptr, "as it is"},
        {"a new lobby",
         [&] {
             menu.Screen.GoToTab(MenuTab::Lobbys);
             lobbies.Page.chooseTab(static_cast<int>(LobbyPageManager::Tab::CreateLobby));
         },
         [&] { return lobbies.NewLobby.CanOpen(); }, [&] { lobbies.NewLobby.open(); },
         [&] { return compare(lobbies.List.Shown().size(), platform.Ask(ann, LobbyCalls::MyLobbys).Lobbys->size()); },
         nullptr, "as it is"},
        {"friends on their seats", [&] { menu.Play.choose("CasualGame"); },
         [&] { return menu.Seats.Waiting().size() == 2; },
         [&] {
             menu.Seats.seat(2);
             menu.Seats.PlayClicked();
             // The game cannot start now. Once the message is dismissed and the page chosen again,
             // Ben must still be on the second seat, index 1.
             Until([&] {
                 LoadingBlockerManager& message = program->Foundation.Blocker;
                 return message.Cover()->IsShown() && message.Text().startsWith("There was no answer");
             });
             program->Foundation.Blocker.buttonClicked();
             RunFor(1);
             menu.Play.choose("CasualGame");
         },
         [&] { return menu.Seats.Seats()[1].Name.toStdString(); }, "Ben", "Ben"},
    };
    // One program goes through all cases, each with failing calls first and closed connections
    // second. What a run leaves behind is there for the next.
    for (const auto& [what, prepare, isReady, act, shown, during, after] : cases) {
        for (const bool isClosed : {false, true}) {
            SCOPED_TRACE(what + std::string(isClosed ? ", closed" : ""));
            menu.Screen.GoToTab(MenuTab::NewGame1);
            prepare();
            ASSERT_TRUE(Until(isReady));
            notices.Said.clear();
            BeginTrouble(isClosed);
            act();
            // This call goes out after the action. Its rejection, or the loss of the connection,
            // shows that the trouble has reached the program.
            const auto probe = program->Online.Hub.Call(SocialCalls::MergeKey);
            ASSERT_TRUE(Until([&] { return probe.IsRejected() || !program->Online.Hub.IsOnline(); }));
            RunFor(1);
            if (during) {
                EXPECT_EQ(shown(), during);
            }
            platform.Faults = {};
            EXPECT_TRUE(Until([&] { return program->Online.Hub.IsOnline() && shown() == after; })) << shown();
            // A late answer could still change what is shown, so it is checked again after two
            // more seconds.
            RunFor(2);
            EXPECT_EQ(shown(), after);
            notices.Said.removeAll(Translate("Account/Unreachable"));
            notices.Said.removeIf([](const QString& text) { return text.startsWith("A game with Ben"); });
            // This notice is true only while the game still runs. Otherwise it stays in the list
            // and fails the check below.
            if (isPlaying()) notices.Said.removeAll("You could not give up. The game goes on.");
            EXPECT_EQ(notices.Said.join(' ').toStdString(), "");
            program->Identity.Merger.close();
        }
    }
}

}  // namespace
}  // namespace ulvar
