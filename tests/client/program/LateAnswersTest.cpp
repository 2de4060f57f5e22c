#include "client/core/Preferences.h"
#include "client/program/Program.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/WholePlatform.h"
#include "tests/platform/GameStarts.h"
#include "tests/platform/MadeUpPeople.h"

#include <QtQuick/private/qquickitem_p.h>
#include <QRegularExpression>
#include <QTemporaryDir>
#include <QTest>

namespace ulvar {
namespace {

/// What can be read on the screen, and what is there to click, line by line.
using Lines = std::set<std::string>;

void Read(const QQuickItem& item, Lines& lines) {
    // Lists keep some of their rows for later.
    if (!item.isVisible() || item.opacity() == 0 || QQuickItemPrivate::get(&item)->culled) return;
    const std::string text = item.property("text").toString().toStdString();
    // Each platform has other ids for the same things.
    static const QRegularExpression Id("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}");
    const std::string name = item.objectName().remove(Id).toStdString();
    // Letters of a gamepad's buttons come and go.
    if (text.size() > 2 || !name.empty()) lines.insert(name + '|' + text);
    for (const QQuickItem* child : item.childItems()) Read(*child, lines);
}

std::string NewIn(const Lines& after, const Lines& before) {
    std::string found;
    for (const std::string& line : after)
        if (!before.contains(line)) found += line + '\n';
    return found;
}

bool AsksForName(Program& program) { return program.Identity.Credentials.Panel()->Current() == "Enter"; }

/// Every page of the menu, and every dialog that shows something of an account. The way to each works from anywhere.
struct Destination {
    std::string Name;
    std::function<void(Program& program)> Go;
};

std::vector<Destination> Destinations() {
    const auto onTab = [](MenuTab page, int number) {
        return [=](Program& program) {
            program.Menu.Screen.GoToTab(page);
            if (AsksForName(program)) return;
            if (page == MenuTab::Profile) program.Menu.People.Profile.chooseTab(number);
            if (page == MenuTab::Lobbys) program.Menu.Lobbies.Page.chooseTab(number);
            if (page == MenuTab::RunningGames) program.Menu.Running.chooseTab(number);
        };
    };
    std::vector<Destination> places{{"friends' seats",
                                     [](Program& program) {
                                         program.Menu.Screen.GoToTab(MenuTab::NewGame2);
                                         program.Menu.Seats.InitCustomGame();
                                     }},
                                    {"ranked games", onTab(MenuTab::RunningGames, 0)},
                                    {"casual games", onTab(MenuTab::RunningGames, 1)},
                                    {"tournaments", onTab(MenuTab::RunningGames, 3)},
                                    {"profile", onTab(MenuTab::Profile, 0)},
                                    {"friends", onTab(MenuTab::Profile, 1)},
                                    {"ranking", onTab(MenuTab::Profile, 2)},
                                    {"replays", onTab(MenuTab::Profile, 3)},
                                    {"everybody's chat", onTab(MenuTab::Lobbys, 0)},
                                    {"lobbies", onTab(MenuTab::Lobbys, 1)},
                                    {"new lobby", onTab(MenuTab::Lobbys, 2)},
                                    {"own lobbies", onTab(MenuTab::Lobbys, 3)},
                                    {"new tournament", [](Program& program) { program.Menu.Tournament.Init({}); }},
                                    {"waiting for games",
                                     [](Program& program) {
                                         program.Menu.Screen.GoToTab(MenuTab::NewGame1);
                                         program.Menu.Lobbies.Ranked.Init(false);
                                     }},
                                    {"merging accounts", [](Program& program) { program.Identity.Merger.Show(); }}};
    for (int page = 0; page < static_cast<int>(MenuTab::Count); page++) {
        places.push_back({"page " + std::to_string(page), onTab(static_cast<MenuTab>(page), 0)});
    }
    return places;
}

class LateAnswersTest : public ScreenTest {
protected:
    /// The log tells of what is refused, which is no fault here.
    LateAnswersTest() { qInstallMessageHandler(nullptr); }

    /// A program in which somebody is about to sign in, on a platform full of people.
    struct Device {
        explicit Device(FrameLoop& clock) : loop(clock) {
            qputenv("XDG_DATA_HOME", folder.path().toUtf8());
            Prefs() = {};
            Secrets() = {};
            Prefs().SetInt("FirstTime", 0);
            Prefs().SetInt("HideScenarioUpdate", 1);
            program = std::make_unique<Program>();
            platform = std::make_unique<WholePlatform>();
            for (const char* name : names) {
                people.push_back(platform->Server.People.Register(name, "secret", name)->Profile.HalvexId);
            }
            MakeUpPeople(platform->Server, people[0]);
            const Guid friendOfSecond =
                platform->Server.People.Register("Ravenna", "secret", "Ravenna")->Profile.HalvexId;
            platform->Server.Known.Accept(people[1], friendOfSecond);
            platform->Server.Known.Accept(friendOfSecond, people[1]);
            Options<LoginOptions>().DisableSteam = true;
            ConnectionOptions& connection = Options<ConnectionOptions>();
            connection.IdentitySettings.TokenEndpoint = platform->Server.Url() + "/connect/token";
            connection.IdentitySettings.ClientId = "ulvar";
            program->Menu.Intro.SkipAll();
            loop.RunFor(2);
        }

        /// As people do, on any page that needs to know who they are.
        void SignIn(int person) {
            if (!AsksForName(*program)) program->Menu.Screen.GoToTab(MenuTab::Profile);
            program->Identity.Credentials.login(names[person], "secret");
            const auto isKnown = [&] {
                loop.RunFrame();
                return program->Identity.Identity.DeviceOwner() == people[person];
            };
            constexpr int mostMilliseconds = 60'000;
            EXPECT_TRUE(QTest::qWaitFor(isKnown, mostMilliseconds));
            loop.RunFor(1);
        }
        void Go(const Destination& place) {
            program->Identity.CloseDialogs();
            program->Menu.Lobbies.Ranked.Panel()->Exit();
            place.Go(*program);
            loop.RunFor(1);
        }

        static constexpr const char* names[]{"Miravale", "Tomasin"};

        FrameLoop& loop;
        QTemporaryDir folder;
        std::unique_ptr<Program> program;
        /// It comes last, so that everybody finds this one.
        std::unique_ptr<WholePlatform> platform;
        std::vector<Guid> people;
    };

    /// Without what people are told wherever they are.
    Lines Screen() {
        loop.RunFor(5);
        Picture();
        Lines lines;
        Read(*scene.Window().contentItem(), lines);
        return lines;
    }
};

TEST_F(LateAnswersTest, TheSecondAccountOnADeviceFindsItAsIfNobodyHadBeenThere) {
    const auto look = [&](Device& device) {
        // What the platform says would be theirs by right.
        device.platform->IsSlow = true;
        device.SignIn(1);
        std::map<std::string, Lines> seen;
        for (const Destination& place : Destinations()) {
            device.Go(place);
            seen[place.Name] = Screen();
        }
        return seen;
    };
    std::map<std::string, Lines> fresh;
    {
        Device device(loop);
        fresh = look(device);
    }
    Device device(loop);
    device.SignIn(0);
    for (const bool isSlow : {false, true}) {
        device.platform->IsSlow = isSlow;
        for (const Destination& place : Destinations()) device.Go(place);
    }
    device.program->Menu.People.Profile.LogoutClicked();
    device.platform->AnswerAll();
    loop.RunFor(1);
    for (const auto& [place, lines] : look(device)) {
        EXPECT_EQ(NewIn(lines, fresh[place]), "") << place;
        EXPECT_EQ(NewIn(fresh[place], lines), "") << place;
    }
}

TEST_F(LateAnswersTest, WhoeverSignsInOnAPageFindsTheirOwn) {
    std::map<std::string, Lines> own;
    {
        Device device(loop);
        device.SignIn(1);
        for (const Destination& place : Destinations()) {
            device.Go(place);
            own[place.Name] = Screen();
        }
    }
    Device device(loop);
    int pages = 0;
    for (const bool isNew : {true, false}) {
        for (const Destination& place : Destinations()) {
            SCOPED_TRACE(place.Name + (isNew ? ", on a new device" : ", after somebody else"));
            device.program->Menu.People.Profile.LogoutClicked();
            if (!isNew) {
                device.SignIn(0);
                device.Go(place);
                device.program->Menu.People.Profile.LogoutClicked();
            }
            device.Go(place);
            if (!AsksForName(*device.program)) continue;
            ++pages;
            device.SignIn(1);
            // They choose a tab when nothing covers it any more.
            place.Go(*device.program);
            EXPECT_EQ(NewIn(Screen(), own[place.Name]), "");
        }
    }
    EXPECT_GT(pages, 20);
}

/// Whoever has gone elsewhere stays there, and is told nothing that concerns the page they have left.
TEST_F(LateAnswersTest, EndWithTheirPage) {
    Device device(loop);
    device.SignIn(0);
    const Destination elsewhere{"options", [](Program& program) { program.Menu.Screen.GoToTab(MenuTab::Options); }};
    for (const Destination& place : Destinations()) {
        for (const bool isRefused : {false, true}) {
            SCOPED_TRACE(place.Name + std::string(isRefused ? ", refused" : ", answered"));
            device.platform->IsSlow = true;
            device.Go(place);
            device.Go(elsewhere);
            const Lines before = Screen();
            while (device.platform->IsAwaited()) {
                device.platform->AnswerAll(isRefused);
                loop.RunFor(0.5);
                EXPECT_EQ(NewIn(Screen(), before), "");
            }
            device.platform->IsSlow = false;
        }
    }
}

/// What was asked for one person, lobby or thread never reaches the next one.
TEST_F(LateAnswersTest, EndWithWhatIsShown) {
    Device device(loop);
    device.SignIn(0);
    Program& program = *device.program;
    PlatformServer& server = device.platform->Server;
    const auto settings = std::make_shared<UlvarAdditionalData>(GameStarts::UsualSettings(3));
    const auto lobbyOf = [&](int host, const char* name) {
        const LobbySetupSignal setup(name, GameType::Casual, false, true, 3, 0, 0, false, settings);
        return CompactLobby(*server.Ask(device.people[host], LobbyCalls::CreateLobby, setup).Lobby);
    };
    const auto tournamentFor = [&](int players) {
        CreateKoTournamentSignal wanted;
        wanted.MinPlayers = 2;
        wanted.MaxPlayers = players;
        wanted.PlayGroupAccessMode = PlayGroupAccessMode::Public;
        return *server.Ask(device.people[1], TournamentCalls::CreateKoTournament, wanted).KoTournament;
    };
    const CompactLobby lobbies[]{lobbyOf(1, "Early"), lobbyOf(1, "Late")};
    const KoTournament tournaments[]{tournamentFor(8), tournamentFor(16)};
    device.Go({"messages", [](Program& menu) { menu.Menu.Screen.GoToTab(MenuTab::Messages); }});
    ProfileManager& profile = program.Menu.People.Profile;
    LobbyRoomManager& room = program.Menu.Lobbies.Room;
    MessagesManager& messages = program.Menu.People.Messages;
    std::vector<FriendInfo> friends =
        *server.Ask(device.people[0], SocialCalls::Friends, GuidSignal(device.people[0])).Friends;
    std::erase_if(friends, [](const FriendInfo& info) { return !info.IsFriend(); });
    const auto person = [&](int number) { return friends.at(number).HalvexAccountID; };
    const auto openThread = [&](int number) {
        messages.openThread(MessagesManager::ThreadOf(device.people[0], person(number)));
    };
    const auto card = [&](int number) {
        ports::SmallProfileManager::Instance().Init(
            {.Id = person(number), .Name = QString::fromStdString(*friends.at(number).DisplayName)}, false, false,
            false);
    };
    using Tab = ProfileManager::Tab;
    const auto openTab = [&](Tab tab, bool isOwn) {
        device.platform->IsSlow = false;
        isOwn ? program.Menu.Screen.GoToTab(MenuTab::Profile) : profile.OpenPerson(person(1));
        loop.RunFor(1);
        device.platform->IsSlow = isOwn;
        profile.chooseTab(static_cast<int>(tab));
    };
    const struct {
        const char* Name;
        std::function<void()> First;
        std::function<void()> Second;
    } changes[]{
        {"friends", [&] { openTab(Tab::Friends, true); }, [&] { openTab(Tab::Friends, false); }},
        {"ratings", [&] { openTab(Tab::Ranking, true); }, [&] { openTab(Tab::Ranking, false); }},
        {"replays", [&] { openTab(Tab::Replays, true); }, [&] { openTab(Tab::Replays, false); }},
        {"profiles", [&] { profile.OpenPerson(person(0)); }, [&] { profile.OpenPerson(person(1)); }},
        {"own profile", [&] { program.Menu.Screen.GoToTab(MenuTab::Profile); }, [&] { profile.OpenPerson(person(1)); }},
        {"a new name",
         [&] {
             device.platform->IsSlow = false;
             program.Menu.Screen.GoToTab(MenuTab::Profile);
             loop.RunFor(1);
             device.platform->IsSlow = true;
             profile.rename("Mirabel");
         },
         [&] { profile.OpenPerson(person(1)); }},
        {"cards", [&] { card(0); }, [&] { card(1); }},
        {"threads",
         [&] {
             device.platform->IsSlow = false;
             program.Menu.Screen.GoToTab(MenuTab::Messages);
             device.platform->IsSlow = true;
             openThread(0);
         },
         [&] { openThread(1); }},
        {"searches", [&] { program.Menu.People.Friends.Search()->search("Tom"); },
         [&] { program.Menu.People.Friends.Search()->search("Ines"); }},
        {"lobbies", [&] { room.Enter(lobbies[0]); }, [&] { room.Enter(lobbies[1]); }},
        {"a seat in the last lobby",
         [&] {
             device.platform->IsSlow = false;
             room.Enter(lobbies[0]);
             device.platform->IsSlow = true;
             room.go();
         },
         [&] { room.Enter(lobbies[1]); }},
        {"a lobby that closes",
         [&] {
             device.platform->IsSlow = false;
             room.Enter(lobbyOf(0, "Own"));
             device.platform->IsSlow = true;
             room.goOut();
             program.Foundation.YesNo.answer(true);
         },
         [&] { room.Enter(lobbies[1]); }},
        {"tournaments", [&] { program.Menu.Tournament.Init(tournaments[0]); },
         [&] { program.Menu.Tournament.Init(tournaments[1]); }},
        {"a new tournament",
         [&] {
             program.Menu.Tournament.Init({});
             program.Menu.Tournament.create();
         },
         [&] { program.Menu.Tournament.Init(tournaments[1]); }},
        {"lists of lobbies", [&] { program.Menu.Lobbies.List.Load(false); },
         [&] { program.Menu.Lobbies.List.Load(true); }},
    };
    for (const auto& change : changes) {
        for (const bool isRefused : {false, true}) {
            SCOPED_TRACE(change.Name + std::string(isRefused ? ", refused" : ", answered"));
            device.platform->IsSlow = true;
            change.First();
            loop.RunFor(0.5);
            device.platform->IsSlow = false;
            change.Second();
            loop.RunFor(1);
            const Lines before = Screen();
            while (device.platform->IsAwaited()) {
                device.platform->AnswerAll(isRefused);
                loop.RunFor(0.5);
            }
            EXPECT_EQ(NewIn(Screen(), before), "");
        }
    }
}

}  // namespace
}  // namespace ulvar
