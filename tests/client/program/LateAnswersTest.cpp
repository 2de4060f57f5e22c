/*
 * Checks that answers arriving late, or belonging to another account, leave no trace on the
 * screen. A screen is read into a set of lines, and two such sets are compared with NewIn, in both
 * directions where missing lines matter too. The usual course is to set IsSlow, make the client
 * ask, move on to another page, person or account, and only then let AnswerAll deliver or refuse
 * what was held. Destinations() supplies the pages, so most tests go through the same list.
 * Snapshots to be compared have to be taken in comparable situations, because any difference in
 * their lines counts.
 */
#include "tests/client/support/Destinations.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/platform/GameStarts.h"

#include <QtQuick/private/qquickitem_p.h>
#include <QRegularExpression>

namespace ulvar {
namespace {

/// What can be read on the screen, and what is there to click, line by line.
using Lines = std::set<std::string>;

// Collects an item and then its children, depth first. A hidden, fully transparent or culled item
// ends the descent, so nothing beneath it is read. As the lines form a set, equal ones merge: two
// identical rows can't be told from one.
void Read(const QQuickItem& item, Lines& lines) {
    // Lists keep some of their rows for later.
    if (!item.isVisible() || item.opacity() == 0 || QQuickItemPrivate::get(&item)->culled) return;
    // An item without such a property yields an invalid value, which becomes an empty string.
    const std::string text = item.property("text").toString().toStdString();
    // Each platform has other ids for the same things.
    static const QRegularExpression Id("[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}");
    // An item named "PlayAgain" without text still gives the line "PlayAgain|", so a missing
    // button is noticed. An unnamed item with the text "A" gives none, because its text is no
    // longer than two bytes.
    const std::string name = item.objectName().remove(Id).toStdString();
    // Letters of a gamepad's buttons come and go.
    if (text.size() > 2 || !name.empty()) lines.insert(name + '|' + text);
    for (const QQuickItem* child : item.childItems()) Read(*child, lines);
}

// Works in one direction only: lines that have disappeared are not reported. Calling it a second
// time with the arguments swapped finds those. An empty result means nothing was added, and
// otherwise the text lists the additions in the set's order.
std::string NewIn(const Lines& after, const Lines& before) {
    std::string found;
    for (const std::string& line : after)
        if (!before.contains(line)) found += line + '\n';
    return found;
}

// The base class is constructed first, so Qt's default message handler replaces any that was
// installed there.
class LateAnswersTest : public ScreenTest {
protected:
    /// The log tells of what is refused, which is no fault here.
    LateAnswersTest() { qInstallMessageHandler(nullptr); }

    /// Without what people are told wherever they are.
    Lines Screen() {
        // Reading moves the clock on by 5, so work still under way in the client can finish
        // between two snapshots.
        loop.RunFor(5);
        Picture();
        Lines lines;
        Read(*scene.Window().contentItem(), lines);
        return lines;
    }
};

// Person 1 looks at the pages on a new device, then on one that person 0 has used. Both looks must
// match line for line, whether person 0 signed out or the sign-in ran out.
TEST_F(LateAnswersTest, TheSecondAccountOnADeviceFindsItAsIfNobodyHadBeenThere) {
    // Signs in person 1 and reads each page while the platform's answers are held, so what shows
    // up comes from the device itself.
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
    // The device used for comparison lives only in the inner block and is gone before the next one
    // is made.
    std::map<std::string, Lines> fresh;
    {
        Device device(loop);
        fresh = look(device);
    }
    for (const bool hasRunOut : {false, true}) {
        SCOPED_TRACE(hasRunOut ? "over a sign-in that has run out" : "after a sign-out");
        Device device(loop);
        device.SignIn(0);
        // The first tour is answered and fills the client with person 0's data. The second leaves
        // calls unanswered, which are delivered only after person 0 has gone.
        for (const bool isSlow : {false, true}) {
            device.platform->IsSlow = isSlow;
            for (const Destination& place : Destinations()) device.Go(place);
        }
        // Next come traces that visiting pages alone would not leave: a report being written, a
        // search for a game and a filter on the players.
        device.program->Options.Reports.keep("The second is a cheat");
        device.program->Menu.Lobbies.Page.lookForGame(true);
        device.program->Menu.Lobbies.Players.chooseFilter(static_cast<int>(PlayersManager::Filter::Friends));
        hasRunOut ? device.RunOut() : device.program->Menu.People.Profile.LogoutClicked();
        // The answers person 0 was still waiting for arrive now, when nobody should take them in
        // any more.
        device.platform->AnswerAll();
        loop.RunFor(1);
        // Looking again sets IsSlow and signs in person 1 exactly as on the new device, so the two
        // maps can be compared place by place.
        for (const auto& [place, lines] : look(device)) {
            EXPECT_EQ(NewIn(lines, fresh[place]), "") << place;
            EXPECT_EQ(NewIn(fresh[place], lines), "") << place;
        }
        // The report is opened separately, and the text kept for person 0 must not be in it.
        device.program->Options.Reports.Show({});
        EXPECT_EQ(device.program->Options.Reports.property("text"), "");
    }
}

/// Each of the two calls says both, and nobody waits for the first.
TEST_F(LateAnswersTest, ANewNameAndANewPortraitLeaveEachOtherAlone) {
    // Each order is tried, so either change can be the one whose answer carries the older state of
    // the other.
    for (const bool isNameFirst : {false, true}) {
        SCOPED_TRACE(isNameFirst);
        Device device(loop);
        device.SignIn(0);
        PeopleScreen& people = device.program->Menu.People;
        device.program->Menu.Screen.GoToTab(MenuTab::Profile);
        loop.RunFor(1);
        people.AvatarEditor.open();
        loop.RunFor(1);
        people.AvatarEditor.press("avatars/ulvar_faction-zerid");
        device.platform->IsSlow = true;
        // With true the pair is rename and then save, with false it is save and then rename.
        for (const bool isName : {isNameFirst, !isNameFirst}) {
            isName ? people.Profile.rename("Mirabel") : people.AvatarEditor.save();
            loop.RunFor(5);
            // Dismisses the wait for the first call, so that the second goes out while the first
            // is still unanswered.
            device.program->Foundation.Blocker.buttonClicked();
        }
        while (device.platform->IsAwaited()) {
            device.platform->AnswerAll();
            // After each batch of answers the new name must show, unless more answers are to come.
            // A lasting return to the old name would fail here.
            EXPECT_TRUE(people.Profile.Described().Name == "Mirabel" || device.platform->IsAwaited());
        }
        // The platform's record is checked as well as the client's view. The portrait was chosen
        // with "avatars/" in front, but is stored without it.
        const HalvexAccountInfo& profile = device.platform->Server.People.Find(device.people[0])->Profile;
        EXPECT_EQ(profile.DisplayName, "Mirabel");
        EXPECT_EQ(profile.ProfilePicUrl, "ulvar_faction-zerid");
        EXPECT_EQ(people.Profile.Described().Name, "Mirabel");
    }
}

/// Only a guest goes on with the page that has asked for the sign-in.
TEST_F(LateAnswersTest, WhoeverSignsInOverSomebodyElsesSignInBeginsAnew) {
    const auto openPlay = [](Program& program) { program.Menu.Screen.PlayClicked(); };
    Lines own;
    {
        Device device(loop);
        device.SignIn(1);
        device.Go({"play", openPlay});
        own = Screen();
    }
    Device device(loop);
    for (const Destination& place : Destinations()) {
        SCOPED_TRACE(place.Name);
        // Ends the sign-in of person 1 left by the previous place, so that each round begins with
        // person 0 signing in from outside.
        device.program->Menu.People.Profile.LogoutClicked();
        device.SignIn(0);
        device.Go(place);
        // Unlike the sign-out above, this ends the sign-in while person 0's page is open, and
        // person 1 signs in right over it.
        device.RunOut();
        device.SignIn(1);
        const Lines found = Screen();
        EXPECT_EQ(NewIn(found, own), "") << "somebody else's";
        EXPECT_EQ(NewIn(own, found), "") << "missing";
    }
}

// A page opened without a sign-in may ask for one. Whoever then signs in must see there what they
// would have seen by signing in first.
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
    // The round for the new device has to come first: during it only person 1 signs in, whereas
    // the second round brings in person 0 before each page.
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
            // Pages that are open to guests ask for nothing and are skipped, so they don't count.
            if (!AsksForName(*device.program)) continue;
            ++pages;
            device.SignIn(1);
            // They choose a tab when nothing covers it any more.
            place.Go(*device.program);
            const Lines found = Screen();
            EXPECT_EQ(NewIn(found, own[place.Name]), "") << "somebody else's";
            EXPECT_EQ(NewIn(own[place.Name], found), "") << "missing";
        }
    }
    // Guards against a test that passes because it skipped nearly everything. The count covers
    // both rounds, so a page that asks each time adds two.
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
            // An answer can make the client ask again while IsSlow is still set, so this goes on
            // until nothing is held.
            while (device.platform->IsAwaited()) {
                device.platform->AnswerAll(isRefused);
                loop.RunFor(0.5);
                // Checked after every batch, so that a message which soon vanishes has less chance
                // to be missed. Lines may disappear, since only additions count.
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
    // Creates the lobby on the server in the host's name, so the client under test plays no part
    // in it.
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
    // The two tournaments differ in their largest number of players, 8 and 16, which makes it
    // possible to tell them apart.
    const KoTournament tournaments[]{tournamentFor(8), tournamentFor(16)};
    device.Go({"messages", [](Program& menu) { menu.Menu.Screen.GoToTab(MenuTab::Messages); }});
    ProfileManager& profile = program.Menu.People.Profile;
    LobbyRoomManager& room = program.Menu.Lobbies.Room;
    MessagesManager& messages = program.Menu.People.Messages;
    std::vector<FriendInfo> friends =
        *server.Ask(device.people[0], SocialCalls::Friends, GuidSignal(device.people[0])).Friends;
    // The platform's list also holds entries that are not friends. The pairs below need at least
    // two real ones, and at() throws if there are fewer.
    std::erase_if(friends, [](const FriendInfo& info) { return !info.IsFriend(); });
    const auto person = [&](int number) { return friends.at(number).HalvexAccountID; };
    const auto openThread = [&](int number) {
        messages.OpenThread(MessagesManager::ThreadOf(device.people[0], person(number)));
    };
    const auto card = [&](int number) {
        ports::SmallProfileManager::Instance().Init(
            {{.HalvexAccountID = person(number), .DisplayName = friends.at(number).DisplayName}});
    };
    using Tab = ProfileManager::Tab;
    // The page of the person is loaded with answers on, and only the call for the tab is held, and
    // only for one's own profile. Otherwise the held answer could be that of the whole page.
    const auto openTab = [&](Tab tab, bool isOwn) {
        device.platform->IsSlow = false;
        isOwn ? program.Menu.Screen.GoToTab(MenuTab::Profile) : profile.OpenPerson(person(1));
        loop.RunFor(1);
        device.platform->IsSlow = isOwn;
        profile.chooseTab(static_cast<int>(tab));
    };
    // First must leave at least one call unanswered when it returns, or the pair proves nothing.
    // Entries that need a loaded page turn IsSlow off for that and on again before the call that
    // matters.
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
             // Closing uses the lobby up, so each round creates its own, with person 0 as host.
             // The question whether to close it is confirmed at once, which sends the call that is
             // held.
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
            // Gives First time to send its calls while they are still held. Turning IsSlow off
            // afterwards doesn't release them; that is left to AnswerAll.
            loop.RunFor(0.5);
            device.platform->IsSlow = false;
            change.Second();
            loop.RunFor(1);
            // Taken once the second thing has been answered and shown, so that everything added
            // later stems from the first.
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
