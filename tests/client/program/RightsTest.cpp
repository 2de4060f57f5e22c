#include "client/core/Preferences.h"
#include "client/program/Program.h"
#include "client/stage/Surfaces.h"
#include "tests/client/support/OwnFolder.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/SignedIn.h"
#include "tests/client/support/WholePlatform.h"
#include "tests/platform/GameStarts.h"
#include "tests/platform/MadeUpPeople.h"

#include <QTest>

namespace ulvar {
namespace {

/// What people are to each other, and to what they have open together.
enum class Role { Stranger, Invited, Member, Host };

class RightsTest : public ScreenTest {
protected:
    RightsTest() : ScreenTest({1920, 1080}) {
        Prefs().SetInt("FirstTime", 0);
        program = std::make_unique<Program>();
        platform = std::make_unique<WholePlatform>();
        for (const char* name : {"Mira", "Kelda", "Vero"})
            people.push_back(platform->Server.People.Register(name, "secret", name)->Profile.HalvexId);
        MakeUpPeople(platform->Server, people[0]);
        self.Id = people[0];
        program->Menu.Intro.SkipAll();
        loop.RunFor(2);
    }

    template <class Sent, class Reply>
    Reply Ask(int person, const HubCall<Sent, Reply>& call, const std::type_identity_t<Sent>& signal) {
        return platform->Server.Ask(people[person], call, signal);
    }

    /// The buttons of the page or the dialog in front.
    std::vector<QQuickItem*> Buttons() {
        Picture();
        const Surfaces surfaces(scene.Window());
        std::vector<QQuickItem*> buttons = surfaces.Clickable();
        std::erase_if(buttons, [&](const QQuickItem* item) {
            return !item->inherits("QQuickAbstractButton") || item->objectName().startsWith("Menu") ||
                   !surfaces.Gets(*item, MiddleOf(*item));
        });
        return buttons;
    }
    static std::string NameOf(const QQuickItem& button) {
        return (button.objectName() + '|' + button.property("text").toString()).toStdString();
    }
    /// False when there is none.
    bool Press(const std::string& name) {
        const std::vector<QQuickItem*> buttons = Buttons();
        const auto button = std::ranges::find(buttons, name, [](const QQuickItem* item) { return NameOf(*item); });
        if (button == buttons.end()) return false;
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, MiddleOf(**button).toPoint());
        loop.RunFor(0.5);
        return true;
    }
    std::set<std::string> Offered() {
        std::set<std::string> names;
        for (const QQuickItem* button : Buttons()) names.insert(NameOf(*button));
        return names;
    }

    /// Opens the same thing anew for each of its buttons, presses it and what that brings, and says yes to every
    /// question. The platform refuses none of it.
    void PressEverything(const std::function<void()>& open, const std::function<void()>& check) {
        const auto isAllowed = [&](const std::vector<std::string>& way) {
            open();
            loop.RunFor(1);
            const bool isThere = std::ranges::all_of(way, [this](const std::string& name) { return Press(name); });
            const std::set<std::string> next = Offered();
            for (int questions = 0; questions < 3 && program->Foundation.YesNo.Active(); questions++) {
                program->Foundation.YesNo.answer(true);
                loop.RunFor(0.5);
            }
            const std::string refusals = std::exchange(platform->Refusals, {}).join(", ").toStdString();
            EXPECT_EQ(refusals, "") << way.back();
            if (isThere) check();
            program->Foundation.Blocker.HideBlock();
            return next;
        };
        open();
        loop.RunFor(1);
        const std::set<std::string> first = Offered();
        EXPECT_GT(first.size(), 2u);
        for (const std::string& name : first) {
            for (const std::string& next : isAllowed({name}))
                if (!first.contains(next)) isAllowed({name, next});
        }
    }

    OwnFolder folder;
    std::unique_ptr<Program> program;
    std::unique_ptr<WholePlatform> platform;
    SignedIn self;
    std::vector<Guid> people;
};

TEST_F(RightsTest, NobodyIsOfferedWhatALobbyRefuses) {
    const auto settings = std::make_shared<UlvarAdditionalData>(GameStarts::UsualSettings(4));
    for (const Role role : {Role::Stranger, Role::Invited, Role::Member, Role::Host}) {
        SCOPED_TRACE(static_cast<int>(role));
        const int host = role == Role::Host ? 0 : 1;
        Guid id;
        const auto open = [&] {
            if (!id.IsEmpty()) {
                try {
                    Ask(host, LobbyCalls::CloseLobby, GuidSignal(id));
                } catch (const std::exception&) {
                    // The last button has closed it.
                }
            }
            const LobbySetupSignal setup("Lobby", GameType::Casual, false, true, 4, 0, 0, false, settings);
            const Lobby lobby = *Ask(host, LobbyCalls::CreateLobby, setup).Lobby;
            id = lobby.Id;
            const auto sit = [&](int person) {
                Ask(person, LobbyCalls::SetLobbySlot, {id, -1, {}, people[person], false});
            };
            sit(2);
            if (role == Role::Member) sit(0);
            if (role == Role::Invited) Ask(host, LobbyCalls::LobbyInvite, {id, people[0], false});
            program->Menu.Lobbies.Room.Enter(CompactLobby(lobby));
        };
        PressEverything(open, [] {});
    }
}

TEST_F(RightsTest, NobodyIsOfferedWhatATournamentRefuses) {
    for (const Role role : {Role::Stranger, Role::Invited, Role::Member, Role::Host}) {
        SCOPED_TRACE(static_cast<int>(role));
        const int host = role == Role::Host ? 0 : 1;
        Guid id;
        const auto open = [&] {
            CreateKoTournamentSignal wanted;
            wanted.MinPlayers = 2;
            wanted.MaxPlayers = 8;
            wanted.PlayGroupAccessMode = PlayGroupAccessMode::Public;
            if (role == Role::Invited) wanted.Invites = {people[0]};
            KoTournament tournament = *Ask(host, TournamentCalls::CreateKoTournament, wanted).KoTournament;
            id = tournament.Id;
            Ask(2, TournamentCalls::JoinCompetition, GuidSignal(id));
            if (role == Role::Member) Ask(0, TournamentCalls::JoinCompetition, GuidSignal(id));
            program->Menu.Tournament.Init(tournament);
        };
        PressEverything(open, [&] {
            try {
                const KoTournament now = *Ask(host, TournamentCalls::GetKoTournament, GuidSignal(id)).KoTournament;
                EXPECT_TRUE(Contains(now.PlayGroup->Participants, Participant{.Id = people[host]}))
                    << "nobody can start it any more";
            } catch (const std::exception&) {
                EXPECT_EQ(role, Role::Host) << "only the host cancels it";
            }
        });
    }
}

TEST_F(RightsTest, NobodyIsOfferedWhatAProfileRefuses) {
    ports::ProfileRepo::Instance().MyFriends();
    for (const FriendInfo& known :
         platform->Server.Ask(self.Id, SocialCalls::Friends, GuidSignal(self.Id)).Friends.value()) {
        if (known.DisplayName == "Tomas") continue;
        PressEverything([&] { program->Menu.People.Profile.OpenPerson(known.HalvexAccountID); }, [] {});
        break;
    }
    PressEverything([&] { program->Menu.People.Profile.OpenPerson(people[1]); }, [] {});
}

}  // namespace
}  // namespace ulvar
