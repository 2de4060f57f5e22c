/*
 * Compares what the program offers Mira in lobbies, tournaments, friendships, replays and games
 * with what the platform grants her. A test brings the server into some state by asking it in the
 * name of other people, opens a page, and reads its offers as a map from names to actions.
 * ExpectOffers compares the names and then carries out each action in a state made anew, since one
 * action may spoil the next. Further tests deal with second presses, answers that come late,
 * changes made elsewhere and signing out. All of them share one program and one server per test,
 * so the functions that open something must cope with what earlier calls left behind.
 */
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Numbers.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/Surfaces.h"
#include "rules/protocol/Messages.h"
#include "tests/client/support/VisitorTest.h"
#include "tests/platform/GameStarts.h"
#include "tests/support/platform/OnlineClient.h"

#include <QTest>

namespace ulvar {
namespace {

/// What a page lets the user do, by name.
using Offers = std::map<std::string, std::function<void()>>;

/// Mira sits at the whole program. Whatever she is to the others, she is offered what the platform allows her.
class RightsTest : public VisitorTest {
protected:
    // Ada has to be a friend because she is the one whom the offers below invite or give a seat.
    // The constructor's body runs after all members are set, so she is registered by then.
    RightsTest() : VisitorTest("Mira") { BeFriends(ada, true, true); }

    // Goes straight to the server in the name of any person, past the program, which may therefore
    // still show the older state. Sent is deduced from the call alone, because type_identity_t
    // keeps the signal out of it. That is why callers can pass a plain list in braces.
    template <class Sent, class Reply>
    Reply Ask(const Guid& person, const HubCall<Sent, Reply>& call, const std::type_identity_t<Sent>& signal = {}) {
        return platform->Server.Ask(person, call, signal);
    }
    /// Or not, or only one of them wants to.
    void BeFriends(const Guid& other, bool miraWants, bool otherWants) {
        Acquaintances& known = platform->Server.Known;
        // Parting first wipes out what earlier rounds left, so the two flags alone decide. With
        // both set they are friends; with one, a request is waiting for the other side.
        known.Part(mira, other);
        if (miraWants) known.Accept(mira, other);
        if (otherWants) known.Accept(other, mira);
        // The friendship was changed on the server behind the program's back, so the program is
        // made to ask for it again.
        ports::ProfileRepo::Instance().Logout();
        ports::ProfileRepo::Instance().MyFriends();
    }

    /// From now on Mira hears at once what the others do.
    void LetMiraHear() {
        // Messages for other accounts are dropped here, as only Mira has a program that could read
        // them. The handler stays until OnPush is set again.
        platform->Server.OnPush = [this](const Guid& account, const std::string& message) {
            if (account == mira) ports::LPManager::Instance().HandleMessage(*MessageFromJson(message), false);
        };
    }

    // The map sorts the names, so the expected lists must be in the same order, with capitals
    // before small letters: "Remove Vero" comes before "Remove the computer". No offers at all
    // give an empty text.
    static std::string NamesOf(const Offers& offers) {
        std::string names;
        for (const auto& [name, act] : offers) names += (names.empty() ? "" : ", ") + name;
        return names;
    }
    /// Each of them is done after everything has been opened anew, and the platform refuses none.
    void ExpectOffers(const char* names, const std::function<void()>& open, const std::function<Offers()>& read) {
        // Opening includes a second for the platform's answers and the page's movements. For n
        // offers it happens n + 1 times: the host of a lobby has 12, so 13 lobbies are opened one
        // after the other.
        const auto openAnew = [&] {
            open();
            loop.RunFor(1);
            return read();
        };
        EXPECT_EQ(NamesOf(openAnew()), names);
        // Only the names of this reading are used. Its actions belong to a page that is opened
        // again before each step, so the action is taken from the fresh reading.
        for (const auto& [name, old] : read()) {
            const Offers offers = openAnew();
            // Cleared after the opening, so that only what the action itself causes is counted.
            platform->Refusals.clear();
            ASSERT_TRUE(offers.contains(name)) << name;
            offers.at(name)();
            loop.RunFor(0.5);
            // Some actions ask before they act, and an unanswered question would mean that the
            // platform was never asked. The limit of three ends the loop if the questions do not
            // stop.
            for (int questions = 0; questions < 3 && program->Foundation.YesNo.Active(); ++questions) {
                program->Foundation.YesNo.answer(true);
                loop.RunFor(0.5);
            }
            EXPECT_EQ(platform->Refusals.join(", "), "") << name;
        }
    }

    static Offers AboutFriendship(FriendButtonsManager& buttons) {
        Offers offers;
        if (buttons.CanAdd()) offers["Ask"] = [&] { buttons.add(); };
        // One button serves both cases: it withdraws a request that is still unanswered, or ends a
        // friendship. The actions hold the manager by reference, so it must outlive the offers.
        if (buttons.CanRemove()) offers[buttons.IsUnanswered() ? "Take back" : "Part"] = [&] { buttons.remove(); };
        if (buttons.CanAnswer()) {
            offers["Accept"] = [&] { buttons.accept(); };
            offers["Decline"] = [&] { buttons.decline(); };
        }
        return offers;
    }

    // Lobbies

    enum class Guest { Stranger, Invited, Awaited, Member, Host };

    /// It has a free seat, unless Mira has it.
    void OpenLobby(Guest role) {
        // Closes what earlier openings left, whether Mira or Kelda was the host then. Lobbies in
        // which they are but guests are passed over.
        for (const Guid& host : {mira, kelda}) {
            const CompactLobbyListReplySignal joined = Ask(host, LobbyCalls::MyLobbys);
            for (const CompactLobby& last : *joined.Lobbys)
                if (last.Host == host) Ask(host, LobbyCalls::CloseLobby, GuidSignal(last.Id));
        }
        const Guid host = role == Guest::Host ? mira : kelda;
        const auto settings = std::make_shared<UlvarAdditionalData>(GameStarts::UsualSettings(4));
        const LobbySetupSignal setup("Lobby", GameType::Casual, false, true, 4, 0, 0, false, settings);
        // Of the four seats, the host, Vero and a computer take three. The fourth stays free for a
        // stranger or somebody invited, is reserved if Mira is awaited, and is hers if she is a
        // member.
        const Lobby lobby = *Ask(host, LobbyCalls::CreateLobby, setup).Lobby;
        // The first person is the one who asks, the second the one who is to sit there. They
        // differ when a host seats a computer or reserves a place.
        const auto seat = [&](const Guid& who, const Guid& sitter, bool isReserved = false) {
            Ask(who, LobbyCalls::SetLobbySlot, {lobby.Id, -1, {}, sitter, isReserved});
        };
        seat(vero, vero);
        seat(host, AIGuids().front());
        // Juno never answers in this function, so there is an invitation that can be taken back.
        Ask(host, LobbyCalls::LobbyInvite, {lobby.Id, juno, false});
        if (role == Guest::Invited) Ask(host, LobbyCalls::LobbyInvite, {lobby.Id, mira, false});
        if (role == Guest::Awaited) seat(host, mira, true);
        if (role == Guest::Member) seat(mira, mira);
        // The lobby is handed over as it was at its creation. Whoever took a seat since then
        // becomes known through the platform, so the loop has to run before the offers are read.
        program->Menu.Lobbies.Room.Enter(CompactLobby(lobby));
        program->Menu.Lobbies.Room.Players()->refresh();
    }

    Offers InLobby() {
        LobbyScreen& lobbies = program->Menu.Lobbies;
        LobbyRoomManager& room = lobbies.Room;
        PlayersManager& players = *room.Players();
        Offers offers;
        // The button's own words become the name of the offer. One button thus appears as "Leave",
        // "Decline" or "Close lobby", depending on who Mira is.
        if (!room.WayOut().isEmpty()) offers[room.WayOut().toStdString()] = [&] { room.goOut(); };
        if (!room.Commit().isEmpty() && room.CanCommit()) offers[room.Commit().toStdString()] = [&] { room.go(); };
        // Seats that offer the same thing share one name, and the later seat replaces the earlier.
        // Several people whose profile can be viewed therefore count as one offer.
        for (int seat = 0; seat < room.Seats().size(); ++seat) {
            const std::vector<SeatAction> actions = LobbySeats::ActionsAt(seat, *room.Current(), mira);
            for (int i = 0; i < static_cast<int>(actions.size()); ++i) {
                const SeatAction& action = actions[i];
                // An action without words of its own needs a name for the map. What is neither
                // joining nor showing the players counts as viewing a profile.
                const char* const unnamed = action.Does == SeatAction::Kind::Join          ? "Join"
                                            : action.Does == SeatAction::Kind::ShowPlayers ? "Invite players"
                                                                                           : "View profile";
                // One computer is like another, and people are not.
                QString name = action.Text.isEmpty() ? unnamed : action.Text.section(',', 0, 0);
                if (action.Text == "Remove the player") name = "Remove " + room.Seats()[seat].Sitter.Name;
                // The action is copied into the function, because the list it comes from is gone
                // after this seat.
                offers[name.toStdString()] = [=, &room, &players, this, isNamed = !action.Text.isEmpty()] {
                    // Pressing the seat is the whole of an unnamed action. A named one has to be
                    // picked afterwards by its place in the list, and reserving also needs a
                    // person, which is Ada.
                    room.press(seat);
                    if (isNamed) room.act(i);
                    if (action.Does == SeatAction::Kind::Reserve) players.choose(ToId(ada));
                };
            }
        }
        // The list beside the seats. A row without a sign has nothing to press, a plus invites,
        // and any other sign takes an invitation back.
        const QAbstractItemModel& rows = *players.Players();
        for (int row = 0; row < rows.rowCount(); ++row) {
            const auto player = rows.index(row, 0).data(Qt::UserRole).value<PlayerRow>();
            if (player.Sign.isEmpty()) continue;
            offers[player.Sign == "plus" ? "Invite" : "Take back"] = [=, &players] {
                players.choose(player.Player.Id);
            };
        }
        // Turns the first setting over, so 1 becomes 0 and 0 becomes 1. This relies on the first
        // row being one that knows just these two values.
        const QList<SettingRow> settings = lobbies.Settings.Rows();
        if (!settings.isEmpty())
            offers["Settings"] = [=, &lobbies] { lobbies.Settings.change(settings[0].Name, 1 - settings[0].Value); };
        return offers;
    }

    // Tournaments

    Guid OpenTournament(Guest role, bool hasBegun = false) {
        const Guid host = role == Guest::Host ? mira : kelda;
        CreateKoTournamentSignal wanted;
        wanted.MinPlayers = 2;
        wanted.MaxPlayers = 8;
        wanted.PlayGroupAccessMode = PlayGroupAccessMode::Public;
        // Juno remains invited and Vero joins, so a host has one of each kind to remove. Nothing
        // closes earlier tournaments: each call makes another and shows that one.
        wanted.Invites->push_back(juno);
        if (role == Guest::Invited) wanted.Invites->push_back(mira);
        const KoTournament tournament = *Ask(host, TournamentCalls::CreateKoTournament, wanted).KoTournament;
        Ask(vero, TournamentCalls::JoinCompetition, GuidSignal(tournament.Id));
        if (role == Guest::Member) Ask(mira, TournamentCalls::JoinCompetition, GuidSignal(tournament.Id));
        if (hasBegun) Ask(host, TournamentCalls::StartCompetition, GuidSignal(tournament.Id));
        // Asked for again, because the first reply knows nothing of those who have joined since,
        // nor of the beginning.
        program->Menu.Tournament.Init(
            *Ask(host, TournamentCalls::GetKoTournament, GuidSignal(tournament.Id)).KoTournament);
        return tournament.Id;
    }
    Offers InTournament() {
        TournamentManager& page = program->Menu.Tournament;
        Offers offers;
        if (!page.WayOut().isEmpty()) offers[page.WayOut().toStdString()] = [&] { page.goOut(); };
        if (!page.Commit().isEmpty() && page.CanCommit()) offers[page.Commit().toStdString()] = [&] { page.go(); };
        for (int i = 0; i < page.PlaceCount(); ++i) {
            const TournamentPlace place = page.placeAt(i);
            if (!place.IsRemovable) continue;
            offers["Remove " + place.Player.Name.toStdString()] = [&page, id = place.Player.Id] { page.remove(id); };
        }
        // Inviting takes two steps, placing a friend and confirming, and is possible only on the
        // stage for players. Without this condition, confirming on another stage would do
        // something else under the name of "Invite".
        if (page.CurrentStage() == TournamentManager::Players && page.MayInvite() && page.Friends()->rowCount() > 0) {
            offers["Invite"] = [&] {
                page.place(ToId(ada));
                page.go();
            };
        }
        return offers;
    }

    // Games

    /// Of three people, in which everybody has played at random until it is so.
    HostedGame& PlayUntil(const std::vector<Guid>& players, int turnMinutes,
                          const std::function<bool(const Game& game)>& isSo, int computers = 0) {
        CustomGameDescription request = RequestFor(static_cast<int>(players.size()), computers, 1);
        request.TurnTimeInMinutes = turnMinutes;
        // The first of the players is the host and needs no invitation, so players[1] goes to
        // place 0, players[2] to place 1.
        for (std::size_t i = 1; i < players.size(); ++i) request.Invitees->at(i - 1).HalvexAccountID = players[i];
        HostedGame& host = platform->Server.Games.StartCustomGame({.Id = players[0], .Name = "Host"}, request);
        for (const Guid& player : players) host.SetReady(player);
        // The condition is asked before each round, in which everybody who is awaited plays one
        // turn. It has to come true at some such point, for there is no other way out of the loop.
        // One that already holds at the beginning lets nobody play.
        while (!isSo(host.State())) {
            for (const Guid& player : players) {
                OnlineClient device(player, host, 1);
                if (device.IsAwaited()) device.PlayTurn();
            }
        }
        // Takes away the messages that the play has caused, so that they do not mix with those of
        // the test itself.
        host.TakePushes();
        return host;
    }
    void OpenList(const Guid& game) {
        // By way of another tab, the list is entered anew even if it was already shown. The game
        // to open at is named before the list is entered.
        program->Menu.Screen.GoToTab(MenuTab::Options);
        program->Menu.Running.OpenNextAt(game, false);
        program->Menu.Screen.GoToTab(MenuTab::RunningGames);
    }
    // The offers come from the game's own row. No row, or one without an action, gives none.
    Offers InList(const Guid& game) {
        RunningGamesManager& list = program->Menu.Running;
        for (int row = 0; row < list.Games()->rowCount(); ++row) {
            const auto listed = list.Games()->index(row, 0).data(Qt::UserRole).value<GameRow>();
            if (listed.Id != ToId(game) || listed.Action.isEmpty()) continue;
            if (listed.Action != "answer") {
                return {{listed.Action.toStdString(), [&list, game] { list.act(ToId(game)); }}};
            }
            // An invitation has a single action in the row but two answers, so it becomes two
            // offers.
            return {{"accept", [&list, game] { list.answer(ToId(game), true); }},
                    {"decline", [&list, game] { list.answer(ToId(game), false); }}};
        }
        return {};
    }
    Offers OnBoard() {
        GameRoom& room = program->Game;
        // Without an open game there would be no offers either, and the cases that expect none
        // would prove nothing.
        EXPECT_TRUE(program->Services.Games.CurrentGameOrNull()) << "the game is open";
        Offers offers;
        if (room.Screen.Menu()->CanSurrender()) offers["Give up"] = [&] { room.Screen.SurrenderClicked(); };
        if (std::ranges::count(room.Bar.Asides(), "Plan", &BarButton::Name) > 0)
            offers["Plan"] = [&] { room.Planning.Enter(); };
        return offers;
    }
    static QString ToId(const Guid& id) { return QString::fromStdString(id.ToString()); }

    // Set in this order, after the base class has signed Mira in and before the constructor's
    // body, which needs her and Ada.
    const Guid mira = me;
    const Guid kelda = Register("Kelda");
    const Guid vero = Register("Vero");
    const Guid juno = Register("Juno");
    const Guid ada = Register("Ada");
};

TEST_F(RightsTest, InALobby) {
    // Somebody invited, or awaited on a reserved seat, has a way to decline on top of what a
    // stranger has. A member can invite as well, but filling and clearing seats is for the host.
    const std::pair<Guest, const char*> roles[]{
        {Guest::Stranger, "Join, Settings, View profile"},
        {Guest::Invited, "Decline, Join, Settings, View profile"},
        {Guest::Awaited, "Decline, Join, Settings, View profile"},
        {Guest::Member, "Invite, Leave, Settings, Take back, View profile"},
        {Guest::Host,
         "Add a computer, Close lobby, Computer, Invite, Invite players, Remove Vero, Remove the computer, "
         "Reserve this seat, Settings, Start the game, Take back, View profile"},
    };
    for (const auto& [role, offers] : roles) {
        SCOPED_TRACE(offers);
        ExpectOffers(
            offers, [&, role = role] { OpenLobby(role); }, [this] { return InLobby(); });
    }
}

TEST_F(RightsTest, InATournament) {
    // Somebody invited may pass the invitation on before joining. Once the tournament has begun,
    // neither a member nor the host is offered anything here.
    const struct {
        Guest Role;
        bool HasBegun;
        const char* Offers;
    } cases[]{
        {Guest::Stranger, false, "Join"},
        {Guest::Invited, false, "Decline, Invite, Join"},
        {Guest::Member, false, "Invite, Leave"},
        {Guest::Host, false, "Cancel the tournament, Invite, Remove Juno, Remove Vero, Start the tournament"},
        {Guest::Member, true, ""},
        {Guest::Host, true, ""},
    };
    for (const auto& [role, hasBegun, offers] : cases) {
        SCOPED_TRACE(offers);
        ExpectOffers(
            offers, [&, role = role, hasBegun = hasBegun] { OpenTournament(role, hasBegun); },
            [this] { return InTournament(); });
    }
}

/// People press again when nothing seems to happen.
TEST_F(RightsTest, ASecondPressTakesNothingBack) {
    const auto inLobby = [&](Guest role) { OpenLobby(role); };
    const auto inTournament = [&](Guest role) { OpenTournament(role); };
    const auto isInLobby = [&] { return Ask(mira, LobbyCalls::MyLobbys).Lobbys->size() == 1; };
    // Read from the page, unlike the lobby, for which the platform is asked. A stranger may not
    // invite, while members and those invited may, so this also turns false when an invitation is
    // declined.
    const auto isInTournament = [&] { return program->Menu.Tournament.MayInvite(); };
    // After is expected following the first press and again following the second. With two
    // arrangements, six cases and two ways to press, that makes 24 rounds and 48 presses.
    const struct {
        const char* About;
        std::function<void(Guest)> Open;
        Guest Before;
        const char* Pressed;
        std::function<bool()> IsIn;
        bool After;
    } cases[]{{"join a lobby", inLobby, Guest::Stranger, "Commit", isInLobby, true},
              {"leave a lobby", inLobby, Guest::Member, "WayOut", isInLobby, false},
              {"decline a lobby", inLobby, Guest::Invited, "WayOut", isInLobby, false},
              {"join a tournament", inTournament, Guest::Stranger, "Commit", isInTournament, true},
              {"leave a tournament", inTournament, Guest::Member, "WayOut", isInTournament, false},
              {"decline a tournament", inTournament, Guest::Invited, "WayOut", isInTournament, false}};
    for (const bool isPhone : {false, true}) {
        program->Foundation.Arrangement.ToggleDesktopView(!isPhone);
        for (const auto& [about, open, before, pressed, isIn, after] : cases) {
            for (const bool isClick : {false, true}) {
                SCOPED_TRACE(about);
                open(before);
                loop.RunFor(1);
                // Measured once, before the first press. The second click falls on the same spot,
                // whatever lies there by then, just as it would for somebody in a hurry.
                const QPoint place = Middle(pressed);
                if (!isClick) program->Foundation.Focus.GoTo(Find(pressed));
                for (int presses = 0; presses < 2; ++presses) {
                    isClick ? QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place) : Press(Qt::Key_Return);
                    loop.RunFor(1);
                    EXPECT_EQ(isIn(), after) << presses;
                }
                // The second press may have opened an explanation.
                while (Surfaces(scene.Window()).Dialog()) {
                    // An explanation left open would cover the page in the next round.
                    Press(Qt::Key_Escape);
                    loop.RunFor(1);
                }
            }
        }
    }
}

TEST_F(RightsTest, ASeatIsTakenOnlyOnceItCanBeSeen) {
    // Slowness holds back the answers to the program, so the room cannot show its seats yet. The
    // calls in OpenLobby go to the server directly and are answered at once.
    platform->IsSlow = true;
    OpenLobby(Guest::Stranger);
    loop.RunFor(1);
    platform->IsSlow = false;
    platform->AnswerAll();
    // A single frame, so that the seats are there but have had no time to appear.
    loop.RunFrame();
    for (const bool isSeen : {false, true}) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, Middle("Seat3"));
        // Serves both rounds: it gives a click time to take effect, and after the first one it
        // lets the seat come into view. The count of lobbies is then 0 for the early click and 1
        // for the later.
        loop.RunFor(0.5);
        EXPECT_EQ(Ask(mira, LobbyCalls::MyLobbys).Lobbys->size(), isSeen);
    }
}

TEST_F(RightsTest, BetweenTwoPeople) {
    PeopleScreen& people = program->Menu.People;
    const struct {
        Guid Person;
        bool MiraWants;
        bool OtherWants;
        const char* Offers;
    } cases[]{
        {kelda, false, false, "Ask"}, {kelda, true, false, "Take back"}, {kelda, false, true, "Accept, Decline"},
        {kelda, true, true, "Part"},  {mira, false, false, ""},
    };
    for (const auto& [person, miraWants, otherWants, offers] : cases) {
        SCOPED_TRACE(offers);
        // Sets the friendship again before each action, since the one before may have changed it.
        // With herself there is nothing to set, and nothing may be offered.
        const auto meet = [&, person = person, miraWants = miraWants, otherWants = otherWants] {
            if (person != mira) BeFriends(person, miraWants, otherWants);
        };
        ExpectOffers(
            offers,
            [&, person = person] {
                meet();
                people.Profile.OpenPerson(person);
            },
            [&] { return AboutFriendship(*people.Profile.Friendship()); });
        // The same people again, this time on the card that opens from the list of players in a
        // lobby. Both places must offer the same.
        ExpectOffers(
            offers,
            [&, person = person] {
                meet();
                OpenLobby(Guest::Stranger);
                // The lobby has to be there before somebody in it can be chosen.
                loop.RunFor(0.5);
                program->Menu.Lobbies.Room.Players()->choose(ToId(person));
            },
            [&] { return AboutFriendship(*people.Card.Friendship()); });
    }
}

/// The user looks at somebody who changes the friendship meanwhile, also while the line is broken.
TEST_F(RightsTest, BetweenTwoPeopleAfterTheOtherOneHasActed) {
    const auto ask = [&] {
        Ask(kelda, SocialCalls::PublishFriendRequest, FriendInfoSignal({.HalvexAccountID = mira}));
    };
    const auto part = [&] { Ask(kelda, SocialCalls::RemoveFriend, GuidSignal(mira)); };
    // Two changes in a row while Mira looks on. She must end up with a request to answer, and not
    // with the friendship she saw before.
    const auto askAnew = [&] {
        part();
        ask();
    };
    const auto answer = [&](bool yes) { Ask(kelda, SocialCalls::AnswerFriendRequest, {yes, false, mira}); };
    const struct {
        bool MiraWants;
        bool KeldaWants;
        std::function<void()> Act;
        const char* Offers;
    } cases[]{{false, false, ask, "Accept, Decline"},
              {false, true, part, "Ask"},
              {true, false, [&] { answer(true); }, "Part"},
              {true, false, [&] { answer(false); }, "Ask"},
              {true, true, part, "Ask"},
              {true, true, askAnew, "Accept, Decline"}};
    PeopleScreen& people = program->Menu.People;
    // The managers are held by reference and stay the same in all rounds, so whatever one round
    // leaves in them must be overcome by the next opening.
    const std::pair<FriendButtonsManager&, std::function<void()>> windows[]{
        {*people.Profile.Friendship(), [&] { people.Profile.OpenPerson(kelda); }},
        {*people.Card.Friendship(), [&] { people.Card.Init({{.HalvexAccountID = kelda, .DisplayName = "Kelda"}}); }}};
    for (const auto& [miraWants, keldaWants, act, offers] : cases) {
        for (const auto& [buttons, open] : windows) {
            for (const bool isMissed : {false, true}) {
                SCOPED_TRACE(testing::Message()
                             << miraWants << keldaWants << " " << offers << (isMissed ? ", missed" : ""));
                BeFriends(kelda, miraWants, keldaWants);
                open();
                loop.RunFor(0.5);
                // Set only once the window is open, so that it is Kelda's act alone that Mira
                // hears of or misses.
                isMissed ? void(platform->Server.OnPush = {}) : LetMiraHear();
                act();
                // The news that the line is back says nothing of friendships. It is the sign for
                // the page to ask again what it may have missed.
                if (isMissed) ports::LPManager::Instance().HandleMessage(ports::LineIsBack(), false);
                // Read without letting the loop run, so the buttons must have changed by the time
                // the message has been handled.
                EXPECT_EQ(NamesOf(AboutFriendship(buttons)), offers);
            }
        }
    }
}

TEST_F(RightsTest, WhoeverTakesARequestBackLosesNoFriendWhoHasJustAccepted) {
    LetMiraHear();
    const auto accept = [&] { Ask(kelda, SocialCalls::AnswerFriendRequest, {true, false, mira}); };
    const auto areFriends = [&] { return platform->Server.Known.AreFriends(mira, kelda); };
    PeopleScreen& people = program->Menu.People;

    // First way: the question is already open when Kelda accepts. It must vanish, for a yes to it
    // would now end a friendship instead of a request.
    BeFriends(kelda, true, false);
    people.Profile.OpenPerson(kelda);
    people.Profile.Friendship()->remove();
    EXPECT_TRUE(program->Foundation.YesNo.Active());
    accept();
    EXPECT_FALSE(program->Foundation.YesNo.Active()) << "it asked about the request";
    loop.RunFor(1);

    // Second way: the acceptance changes what the button means just before it is pressed. The
    // click one frame later must do nothing, so they are still friends; the click half a second
    // after that is meant, and parts them.
    BeFriends(kelda, true, false);
    people.Card.Init({{.HalvexAccountID = kelda, .DisplayName = "Kelda"}});
    loop.RunFor(1);
    accept();
    loop.RunFrame();
    for (const bool isSeen : {false, true}) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, Middle("RemoveFriend"));
        EXPECT_EQ(areFriends(), !isSeen);
        loop.RunFor(0.5);
    }
}

/// Computers are nobody's friends.
TEST_F(RightsTest, AmongThePlayersOfAGame) {
    // Holds from the beginning, so no turn is played before the game is opened.
    const auto hasBegun = [](const Game&) { return true; };
    const Game& game = PlayUntil({mira, kelda}, 1440, hasBegun, 1).State();
    program->Menu.Screen.ReloadGame(game.Id, false);
    loop.RunFor(5);
    // Two people and one computer make three seats. Only Kelda can be asked, as the others are
    // Mira herself and the computer.
    for (int seat = 0; seat < 3; ++seat) {
        const Guid player = game.PlayerGuidsSorted[seat];
        SCOPED_TRACE(game.Players[player].Name);
        ExpectOffers(
            player == kelda ? "Ask" : "",
            [&] {
                BeFriends(kelda, false, false);
                program->Game.Screen.ShowSmallProfile(seat, false);
            },
            [&] {
                // Two of the three expect no offers, which a card for the wrong person, or none,
                // could give as well.
                EXPECT_EQ(program->Menu.People.Card.ShownFor(), player);
                return AboutFriendship(*program->Menu.People.Card.Friendship());
            });
    }
}

/// What lies on other profiles is theirs, although the user has played in it.
TEST_F(RightsTest, AmongReplays) {
    PlayUntil({mira, kelda}, 1440, [](const Game& game) {
        // In a game of two, Kelda's surrender ends it, and both have the replay on their profiles.
        return game.GamePhase == GamePhase::ActionPhase;
    }).Surrender(kelda);
    PeopleScreen& people = program->Menu.People;
    // Kelda's page comes first. Removing is the very last step, because the reading expects
    // exactly one replay and Mira's would be gone.
    for (const auto& [person, offers] : {std::pair(kelda, ""), std::pair(mira, "Remove")}) {
        SCOPED_TRACE(offers);
        ExpectOffers(
            offers,
            [&, person = person] {
                people.Profile.OpenPerson(person);
                loop.RunFor(1);
                people.Profile.chooseTab(static_cast<int>(ProfileManager::Tab::Replays));
            },
            [&] {
                const QAbstractItemModel& rows = *people.Replays.Replays();
                EXPECT_EQ(rows.rowCount(), 1);
                const auto replay = rows.index(0, 0).data(Qt::UserRole).value<ReplayRow>();
                return replay.IsRemovable ? Offers{{"Remove", [&people, id = replay.Id] { people.Replays.remove(id); }}}
                                          : Offers();
            });
    }
}

TEST_F(RightsTest, InAnOnlineGame) {
    // In minutes: 24 times 60. The cases with a turn time below zero are late from the start, so
    // nobody has to wait for it.
    constexpr int day = 1440;
    const auto isUnderWay = [](const Game& game) { return game.GamePhase == GamePhase::ActionPhase; };
    const auto isAwaited = [=, this](const Game& game) {
        return isUnderWay(game) && Contains(game.AwaitingInputFromPlayers, mira);
    };
    // Makes a condition for Mira's waiting, with or without having passed. The game must be under
    // way, or the time before the first action would count as waiting too.
    const auto isWaiting = [=, this](bool hasPassed) {
        return [=, this](const Game& game) {
            return isUnderWay(game) && !Contains(game.AwaitingInputFromPlayers, mira) &&
                   game.Players[mira].HasPassed == hasPassed;
        };
    };
    // Hands the player's seat to a computer. For Mira this means that the game is no longer hers,
    // for Vero only that somebody has left.
    const auto replace = [](const Guid& player) { return [=](HostedGame& game) { game.Replace(player); }; };
    // When both others give up, Mira is the one who has won.
    const auto surrender = [this](HostedGame& game) {
        for (const Guid& other : {kelda, vero}) game.Surrender(other);
    };
    const auto nothing = [](HostedGame&) {};
    const std::vector<Guid> all{mira, kelda, vero};
    // Victory can be claimed when somebody else is late, not when Mira is. Planning is offered
    // while she waits, also after she has passed, and never at her own turn.
    const struct {
        const char* Who;
        std::vector<Guid> Players;
        int TurnMinutes;
        std::function<bool(const Game& game)> Until;
        std::function<void(HostedGame& game)> Then;
        const char* InList;
        const char* OnBoard;
    } cases[]{
        {"at turn", all, day, isAwaited, nothing, "surrender", "Give up"},
        {"at turn, and late", all, -5, isAwaited, nothing, "surrender", "Give up"},
        {"waits", all, day, isWaiting(false), nothing, "surrender", "Give up, Plan"},
        {"waits for somebody late", all, -5, isWaiting(false), nothing, "claim", "Give up, Plan"},
        {"waits, and somebody has left", all, day, isWaiting(false), replace(vero), "surrender", "Give up, Plan"},
        {"has passed", all, day, isWaiting(true), nothing, "surrender", "Give up, Plan"},
        {"has lost the seat to a computer", all, day, isWaiting(false), replace(mira), "putAway", ""},
        {"has won", all, day, isWaiting(false), surrender, "putAway", ""},
        {"looks on", {kelda, vero}, day, isUnderWay, nothing, "", ""},
    };
    for (const auto& each : cases) {
        SCOPED_TRACE(each.Who);
        // A new game for each opening, because giving up, claiming or putting away uses up the one
        // before.
        const auto play = [&] {
            HostedGame& game = PlayUntil(each.Players, each.TurnMinutes, each.Until);
            each.Then(game);
            return game.State().Id;
        };
        // Does nothing if no game is open, so it can be called before the first game as well as
        // after the last.
        const auto leave = [this] {
            if (!program->Services.Games.CurrentGameOrNull()) return;
            program->Game.Screen.ToMainMenuClicked();
            loop.RunFor(3);
        };
        Guid game;
        ExpectOffers(
            each.InList,
            [&] {
                game = play();
                OpenList(game);
            },
            [&] { return InList(game); });
        ExpectOffers(
            each.OnBoard,
            [&] {
                leave();
                program->Menu.Screen.ReloadGame(play(), false);
                // Just long enough for the game to be there while the board is still opening.
                // Whether she can give up has to be right already now, not only once everything is
                // shown.
                loop.RunFor(0.05);
                ASSERT_TRUE(program->Services.Games.CurrentGameOrNull());
                // "Give up" comes first whenever it is offered, since the names are sorted.
                const bool hasSomethingToGiveUp = std::string(each.OnBoard).starts_with("Give up");
                EXPECT_EQ(program->Game.Screen.Menu()->CanSurrender(), hasSomethingToGiveUp) << "while it opens";
                loop.RunFor(5);
            },
            [&] { return OnBoard(); });
        leave();
    }
}

/// Something happens elsewhere, and the page knows nothing of it until the platform has refused what it offers.
TEST_F(RightsTest, WhatIsRefusedIsNotOfferedAgain) {
    // The log tells of it.
    qInstallMessageHandler([](auto...) {});
    const auto expect = [this](const char* names, const std::function<Offers()>& read, const char* refused,
                               const std::function<void()>& happen) {
        SCOPED_TRACE(refused);
        loop.RunFor(1);
        // Read before anything happens, so the action belongs to a page that does not know of the
        // change. Taken afterwards, it might no longer be there.
        const Offers offers = read();
        ASSERT_TRUE(offers.contains(refused));
        happen();
        platform->Refusals.clear();
        offers.at(refused)();
        loop.RunFor(0.5);
        if (program->Foundation.YesNo.Active()) program->Foundation.YesNo.answer(true);
        loop.RunFor(1);
        // Exactly one: the request did reach the platform, and the program did not try it again by
        // itself.
        EXPECT_EQ(platform->Refusals.size(), 1);
        EXPECT_EQ(NamesOf(read()), names);
    };
    OpenLobby(Guest::Stranger);
    expect(
        "Settings, View profile", [this] { return InLobby(); }, "Join",
        [this] {
            const Guid lobby = program->Menu.Lobbies.Room.Current()->Id;
            // Juno takes the fourth and last seat, beside Kelda, Vero and the computer, so there
            // is none left to join.
            Ask(juno, LobbyCalls::SetLobbySlot, {lobby, -1, {}, juno, false});
        });
    const Guid tournament = OpenTournament(Guest::Member);
    expect(
        "", [this] { return InTournament(); }, "Leave",
        [&] { Ask(kelda, TournamentCalls::StartCompetition, GuidSignal(tournament)); });
    HostedGame& game =
        PlayUntil({mira, kelda}, 1440, [](const Game& each) { return each.GamePhase == GamePhase::ActionPhase; });
    const Guid id = game.State().Id;
    OpenList(id);
    // Kelda's surrender ends the game of two, so there is nothing left to give up, only a finished
    // game to put away.
    expect(
        "putAway", [&] { return InList(id); }, "surrender", [&] { game.Surrender(kelda); });
}

/// The board has not heard yet that the game is over.
TEST_F(RightsTest, NobodyReadsThatAnEndedGameGoesOn) {
    // Nobody is told of this object. While it lives, it receives the notices in place of the
    // program's own and keeps the last text.
    struct : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { shown = text; }
        QString shown;
    } notices;
    const std::pair<const char*, std::function<void()>> cases[]{
        {"You could not give up. The game goes on.", [this] { program->Game.Screen.SurrenderClicked(); }},
        {"The victory could not be claimed. Please try again.", [this] { program->Game.Timer.ClaimVictory(); }}};
    for (const auto& [complaint, ask] : cases) {
        for (const bool isOver : {true, false}) {
            SCOPED_TRACE(complaint);
            // Mira waits and Kelda is late, so both giving up and claiming the victory are
            // possible in the same position.
            HostedGame& game = PlayUntil({mira, kelda}, -5, [this](const Game& each) {
                return each.GamePhase == GamePhase::ActionPhase && !Contains(each.AwaitingInputFromPlayers, mira);
            });
            program->Menu.Screen.ReloadGame(game.State().Id, false);
            loop.RunFor(5);
            ask();
            loop.RunFor(1);
            ASSERT_TRUE(program->Foundation.YesNo.Active());
            // Only after the question has been put, so that the board asked it believing that the
            // game goes on.
            if (isOver) game.Surrender(kelda);
            notices.shown.clear();
            // The yes is sent while answers are held back. The first AnswerAll settles what was
            // waiting, the second what the program has asked since. It may complain only if the
            // game is really still going on.
            platform->IsSlow = true;
            program->Foundation.YesNo.answer(true);
            loop.RunFor(1);
            platform->AnswerAll(true);
            platform->IsSlow = false;
            platform->AnswerAll();
            loop.RunFor(3);
            EXPECT_EQ(notices.shown.toStdString(), isOver ? "" : complaint);
            // Back to the menu, so that the next round opens its game from there.
            Lifecycle::CloseGameAndGoToMainMenu();
            loop.RunFor(2);
        }
    }
}

/// A fast game opens by itself, and would begin without her.
TEST_F(RightsTest, WhoeverSignsOutLeavesTheLobbiesForFastGames) {
    const auto settings = std::make_shared<UlvarAdditionalData>(GameStarts::UsualSettings(3));
    // Mira is in each lobby, either as its host or on a seat in Ada's.
    const auto open = [&](const Guid& host, bool isFast) {
        const LobbySetupSignal setup("Any", GameType::Ranked, isFast, true, 3, 0, 0, true, settings);
        const Guid lobby = Ask(host, LobbyCalls::CreateLobby, setup).Lobby->Id;
        if (host != mira) Ask(mira, LobbyCalls::SetLobbySlot, {lobby, -1, {}, mira, false});
        return lobby;
    };
    // Three lobbies, two of them fast. Signing out must leave those two and keep the patient one,
    // so one of three remains.
    const Guid patient = open(ada, false);
    open(ada, true);
    open(mira, true);
    program->Menu.Lobbies.Ranked.SetFastQueue(true);
    program->Menu.People.Profile.LogoutClicked();
    // Asked without letting the loop run, so she must have left by the time LogoutClicked returns.
    const auto left = *Ask(mira, LobbyCalls::MyLobbys).Lobbys;
    ASSERT_EQ(left.size(), 1u);
    EXPECT_EQ(left[0].Id, patient);
}

TEST_F(RightsTest, WhoeverSignsOutHearsOfATurnThatIsStillOnItsWay) {
    // The turn is merely noted as being on its way, with an id of no real game. That alone must be
    // enough for the notice when she signs out.
    MessageManager::Instance().LastTurn = TurnOnItsWay{Guid::NewGuid()};
    program->Menu.People.Profile.LogoutClicked();
    EXPECT_EQ(program->Foundation.Notices.Text(), Translate("Notifications/TurnUncertain"));
}

}  // namespace
}  // namespace ulvar
