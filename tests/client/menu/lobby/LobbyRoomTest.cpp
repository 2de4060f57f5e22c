#include "client/commands/core/GameHolder.h"
#include "client/core/Numbers.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/YesNoActionPanelManager.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/menu/lobby/LobbySettingsManager.h"
#include "client/menu/lobby/RankedGamesManager.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/SignedIn.h"

#include <QTest>
#include <algorithm>
#include <deque>
#include <random>

namespace ulvar {
namespace {

const Guid RoomMira{1, 1};
const Guid RoomTomas{2, 2};
const Guid RoomLena{3, 3};
const Guid RoomKaya{4, 4};
const Guid RoomLobby{9, 9};

LobbyPlayer PlayerCalled(const Guid& id, const std::string& name, bool isLooking = false) {
    return {.Id = id, .Name = name, .Online = true, .LookingForGame = isLooking};
}

/// The lobby's page, a platform that answers when the test wants it, and neighbours that note what they are asked.
class LobbyRoomTest : public ScreenTest {
protected:
    // The body runs after all members are built, so it may hand them to the handlers. The
    // signed-in user is Mira, the host, until a test sets self.Id.
    explicit LobbyRoomTest(QSize window = {1920, 1080}) : ScreenTest(window) {
        self.Id = RoomMira;
        platform.Accept(LobbyCalls::LobbysInfo, LobbyCalls::QuitLobby);
        Prefs().SetString("ProfileName", "Mira");
        platform.On(LobbyCalls::Lobby, [this](const GuidSignal&) {
            calls += "Lobby ";
            LobbyReplySignal reply;
            reply.Lobby = lobby;
            // The first four are those named below. Whoever a test appends is known from the list
            // of online players only.
            reply.Players = std::vector(people.begin(), people.begin() + 4);
            return Resolved(reply);
        });
        platform.On(LobbyCalls::OnlinePlayers, [this](const EmptySignal&) {
            PlayerListReplySignal reply;
            reply.Players = people;
            return Resolved(reply);
        });
        // Notes what was sent and leaves the answer open. Tests with several rounds put a fresh
        // Deferred into seatReply, often by std::exchange, which hands out the old one to be
        // settled in the same line.
        platform.On(LobbyCalls::SetLobbySlot, [this](const LobbySlotSignal& change) -> Promise<IntegerSignal> {
            sentSeat = change;
            return seatReply;
        });
        platform.On(LobbyCalls::LobbyInvite, [this](const LobbyInviteSignal& change) -> Promise<EmptySignal> {
            sentInvite = change;
            return reply;
        });
        // Invitations and closing share reply, and both kinds of start share game, so a test can
        // settle them without regard to which call was made.
        platform.On(LobbyCalls::CloseLobby, [this](const GuidSignal&) -> Promise<EmptySignal> { return reply; });
        platform.On(LobbyCalls::CreateCasualGame, [this](const GuidSignal&) -> Promise<GuidSignal> { return game; });
        platform.On(LobbyCalls::CreateRankedGame, [this](const GuidSignal&) -> Promise<GuidSignal> { return game; });
        menu.Room = &room;

        lobby.Id = RoomLobby;
        lobby.Host = RoomMira;
        lobby.Name = "Evening in the rift";
        lobby.GameType = GameType::Casual;
        lobby.OpenForPublic = true;
        // Mira and Tomas sit, seat 2 is kept for Lena, who is invited, and seat 3 is free. Kaya
        // stands outside and looks for a game. By choosing one of the four as self.Id, a test
        // looks on as host, seated player, invited player or stranger.
        lobby.Slots = std::make_shared<std::vector<Guid>>(std::vector<Guid>{RoomMira, RoomTomas, RoomLena, {}});
        lobby.Reservation = std::make_shared<std::vector<bool>>(std::vector<bool>{false, false, true, false});
        lobby.Invites = {RoomLena};
        lobby.GameSettings = std::make_shared<UlvarAdditionalData>();
        lobby.ChatThread.emplace().ChatThreadId = "lobbychat" + RoomLobby.ToString();
        people = {PlayerCalled(RoomMira, "Mira"), PlayerCalled(RoomTomas, "Tomas"), PlayerCalled(RoomLena, "Lena"),
                  PlayerCalled(RoomKaya, "Kaya", true)};
    }

    // Changes to lobby and people that the first picture should show belong before this call.
    // Tests that read only the managers call room.Enter themselves and need no page.
    void Open() {
        Show("Ulvar.Menu", "LobbyRoomPage",
             {{"manager", QVariant::fromValue(&room)}, {"settings", QVariant::fromValue(&settings)}});
        players.Load();
        room.Enter(CompactLobby(lobby));
        loop.RunFor(0.5);
    }
    // Adds the line to the platform's lobby only. Before Open that is enough; once the room is
    // open, the test also has to send a NotifyNewChatMessage, as FitsAPhone does.
    void Say(const Guid& sender, const std::string& name, const std::string& words) {
        ChatThreadMessage line;
        line.Sender = sender;
        line.Author = name;
        line.Message = words;
        line.TimeUTC = FrameLoop::UtcNow();
        lobby.ChatThread->AddChatMessage(line);
    }
    // Tells the room about a seat without touching lobby. If the room then loads anew, it gets
    // what lobby says and not what was pushed.
    void Push(const Guid& source, int seat, const Guid& before, const Guid& next) {
        NotifyLobbySlotUpdatedMessage message;
        message.SourceId = source;
        message.LobbyId = RoomLobby;
        message.SlotIndex = seat;
        message.OldPlayerId = before;
        message.NewPlayerId = next;
        room.LobbySlotUpdated(message);
    }
    // One text for all seats in their order: a reserved seat stands in brackets and a free one is
    // empty, so the seats at the start give "Mira, Tomas, (Lena), " with nothing after the last
    // comma.
    std::string Sitters() {
        std::string names;
        for (const LobbySeat& seat : room.Seats())
            names += (names.empty() ? "" : ", ") +
                     (seat.IsReserved ? "(" + seat.Sitter.Name + ")" : seat.Sitter.Name).toStdString();
        return names;
    }

    ports::LPManager messages;
    SignedIn self;
    PlatformStandIn platform;
    struct Menu : ports::MenuScreenManager {
        void Bring(ports::MenuPage& page) override { page.Page()->Enter(); }
        void GoToTab(MenuTab) override { Leave("lobbies"); }
        void SetCount(MenuTab, int count) override { Count = count; }
        Promise<> RunningClicked(const Guid& game) override {
            Leave(game.ToString());
            return Resolved();
        }
        // Leading somebody elsewhere also leaves the room. Where keeps the last place and stays
        // empty while they remain; any tab is noted as "lobbies", a running game by its id.
        void Leave(const std::string& where) {
            Where = where;
            Room->Leave();
        }
        ports::MenuPage* Room = nullptr;
        std::string Where;
        int Count = 0;
    } menu;
    struct Notices : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { Last = text; }
        QString Last;
    } notices;
    struct Questions : ports::YesNoActionPanelManager {
        Promise<bool> Show(const Question& question) override {
            // Both branches are cast to void because their types differ. Every question gets a yes
            // at once, so go and goOut run on to their platform call without a pause.
            question.OnlyTells ? void(Told = question.Text) : void(Asked++);
            return Resolved(true);
        }
        int Asked = 0;
        QString Told;
    } questions;
    struct Card : ports::SmallProfileManager {
        void Init(const Person& person) override { Shown = QString::fromStdString(*person.Account.DisplayName); }
        QString Shown;
    } card;

    Lobby lobby;
    std::vector<LobbyPlayer> people;
    std::string calls;
    LobbySlotSignal sentSeat;
    LobbyInviteSignal sentInvite;
    Deferred<IntegerSignal> seatReply;
    Deferred<EmptySignal> reply;
    Deferred<GuidSignal> game;

    // Members are built in this order and destroyed in reverse, so the neighbours above outlive
    // the room and its settings. players refers to something that room provides and therefore has
    // to follow it.
    LobbyCounts counts;
    LobbyRoomManager room{counts};
    PlayersManager& players = *room.Players();
    LobbySettingsManager settings{room};
};

TEST_F(LobbyRoomTest, PlayersGetSeatsFromTheList) {
    Say(RoomTomas, "Tomas", "Ten sectors, and no auction please.");
    Say(RoomMira, "Mira", "Fine by me. Lena comes at eight.");
    Say(RoomTomas, "Tomas", "Please enable <b>Turn order by passing</b>.");
    Open();
    SavePicture("lobby-room-host");
    Click("Seat3");
    loop.RunFor(0.3);
    SavePicture("lobby-room-menu");
    Click("Reserve this seat");
    loop.RunFor(0.3);
    SavePicture("lobby-room-players");
    Click("Player" + QString::fromStdString(RoomKaya.ToString()));
    EXPECT_EQ(sentSeat.SlotIndex, 3);
    EXPECT_EQ(sentSeat.NewPlayerId, RoomKaya);
    EXPECT_TRUE(sentSeat.Reservation);
    EXPECT_EQ(Sitters(), "Mira, Tomas, (Lena), ");
    // The platform's lobby changes before the answer arrives, so that whatever the room loads
    // because of the answer already has Kaya in it. Until then the seat must still look free.
    lobby.Slots->at(3) = RoomKaya;
    lobby.Reservation->at(3) = true;
    lobby.Invites->push_back(RoomKaya);
    seatReply.Resolve(IntegerSignal(3));
    EXPECT_EQ(Sitters(), "Mira, Tomas, (Lena), (Kaya)");
    EXPECT_EQ(players.Players()->index(0, 0).data(Qt::UserRole).value<PlayerRow>().Heading, "Invited (2)");

    // A menu about somebody who has gone closes.
    Click("Seat1");
    EXPECT_EQ(room.MenuSeat(), 1);
    Push(RoomTomas, 1, RoomTomas, {});
    EXPECT_EQ(room.MenuSeat(), -1);
    EXPECT_EQ(Sitters(), "Mira, , (Lena), (Kaya)");
}

TEST_F(LobbyRoomTest, WhatPeopleTypeWhenTheyComeBackIsForTheChat) {
    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
    Open();
    Click("LobbySettings");
    room.back();
    loop.RunFor(0.5);
    room.Enter(CompactLobby(lobby));
    loop.RunFor(1);
    // The key goes to the window and not to the field, so the test shows where typing ends up by
    // itself after the settings, a step back and a second entry.
    QTest::keyClick(&scene.Window(), 'h');
    EXPECT_EQ(Find("ChatWords")->property("text"), "h");
}

TEST_F(LobbyRoomTest, InvitedPlayersAreShownAsTheyAreNow) {
    // A reference into people, so setting Online changes the platform's next answer. The page
    // learns of it only by asking again, which is what the click on RefreshLobby has to bring
    // about.
    LobbyPlayer& lena = people[2];
    lena.Online = false;
    Open();
    Click("LobbyPlayers");
    const auto isPale = [&] { return Find("Player" + QString::fromStdString(lena.Id.ToString()))->property("dimmed"); };
    EXPECT_EQ(isPale(), true);
    lena.Online = true;
    Click("RefreshLobby");
    EXPECT_EQ(isPale(), false);
}

// The stored setting is 10 sectors both times. With four seats the last row shows 10 and can be
// changed; with two it shows 7 and is locked. The larger lobby comes first, so resizing only cuts
// seats off.
TEST_F(LobbyRoomTest, TwoAlwaysHaveTheSameSectors) {
    for (const auto& [seats, sectors] : {std::pair(4, "10"), {2, "7"}}) {
        lobby.Slots->resize(seats);
        lobby.Reservation->resize(seats);
        dynamic_cast<UlvarAdditionalData&>(*lobby.GameSettings).NumSectors = 10;
        room.Enter(CompactLobby(lobby));
        const SettingRow row = settings.Rows().back();
        EXPECT_EQ(row.Shown(), sectors);
        EXPECT_EQ(row.Locked, seats == 2);
    }
}

TEST_F(LobbyRoomTest, EverybodyMayDoWhatIsTheirs) {
    const Guid computer = AIGuids()[2];
    lobby.Slots = std::make_shared<std::vector<Guid>>(std::vector<Guid>{RoomMira, RoomTomas, RoomLena, {}, computer});
    lobby.Reservation->resize(5);
    const auto menuOf = [&](const Guid& user, int seat) {
        std::string entries;
        for (const SeatAction& action : LobbySeats::ActionsAt(seat, lobby, user)) {
            // Names for the actions that carry no text. They are indexed by the value of Does, so
            // their order has to follow that enum's.
            constexpr const char* directly[] = {"join", "players", "reserve", "profile", "replace"};
            entries += (entries.empty() ? "" : ", ") +
                       (action.Text.isEmpty() ? directly[static_cast<int>(action.Does)] : action.Text.toStdString());
        }
        return entries;
    };
    // Seat 0 is the host's own, 1 is Tomas's, 2 is reserved for Lena, 3 is free and 4 is a
    // computer's. The host gets a menu everywhere but at the own seat, the others at most one
    // direct action: at free seat 3 Tomas, who already sits, gets the list of players, while Lena
    // and Kaya join.
    const struct {
        Guid User;
        int Seat;
        std::string Menu;
    } cases[] = {{RoomMira, 0, "profile"},
                 {RoomMira, 1, "View profile, Remove the player"},
                 {RoomMira, 2, "View profile, Cancel the reservation"},
                 {RoomMira, 3, "Invite players, Reserve this seat, Add a computer"},
                 {RoomMira, 4, "Computer, Easy, Computer, Normal, Computer, Expert, Remove the computer"},
                 {RoomTomas, 0, "profile"},
                 {RoomTomas, 3, "players"},
                 {RoomTomas, 4, ""},
                 {RoomLena, 3, "join"},
                 {RoomKaya, 2, "profile"},
                 {RoomKaya, 3, "join"}};
    for (const auto& [user, seat, menu] : cases) EXPECT_EQ(menuOf(user, seat), menu) << user.ToString() << seat;
    lobby.GameType = GameType::Ranked;
    EXPECT_EQ(menuOf(RoomMira, 3), "Invite players, Reserve this seat");

    const std::pair<QString, int> computers[]{{"Pip", 0}, {"Lark", 0}, {"Juno", 6}, {"Orrin", 12}, {"Computer", 12}};
    for (int level = 0; level < 5; level++) {
        const Person shown = LobbySeats::Computer(AIGuids()[level]);
        EXPECT_EQ(std::pair(shown.Name, shown.Rank), computers[level]);
    }
}

TEST_F(LobbyRoomTest, WhoeverTakesASeatHasNoInvitationLeft) {
    int invitations = 1;
    platform.On(LobbyCalls::LobbysInfo, [&](const EmptySignal&) {
        LobbysInfoReplySignal info;
        info.MyInvitesCount = invitations;
        return Resolved(info);
    });
    self.Id = RoomLena;
    room.Enter(CompactLobby(lobby));
    counts.Load();
    EXPECT_EQ(menu.Count, 1);
    room.go();
    // Set before the answer, so the count can only fall to 0 if taking the seat makes the client
    // ask for LobbysInfo again. Without that question menu.Count would stay at 1.
    invitations = 0;
    seatReply.Resolve(IntegerSignal(2));
    EXPECT_EQ(menu.Count, 0);
}

TEST_F(LobbyRoomTest, WhoeverHasLeftSeesOnlyPublicLobbies) {
    for (const Guid& user : {RoomTomas, RoomLena}) {
        for (const bool isPublic : {true, false}) {
            self.Id = user;
            lobby.OpenForPublic = isPublic;
            menu.Where.clear();
            room.Enter(CompactLobby(lobby));
            room.goOut();
            // The answer to an earlier question still shows the seat.
            messages.HandleMessage(ports::LineIsBack(), false);
            // Tomas gives back a seat and Lena declines an invitation, so both answers are
            // settled, whichever is waited for, and std::exchange leaves open ones for the next
            // round. Whoever leaves a public lobby may go on looking at it, so Where stays empty
            // there.
            std::exchange(seatReply, {}).Resolve(IntegerSignal(1));
            std::exchange(reply, {}).Resolve(EmptySignal());
            EXPECT_EQ(menu.Where, isPublic ? "" : "lobbies");
            room.Leave();
        }
    }
}

TEST_F(LobbyRoomTest, TwoButtonsDependOnWhoLooks) {
    const struct {
        Guid User;
        QString WayOut;
        QString Commit;
        bool CanCommit;
        QString Status;
    } cases[] = {{RoomMira, "Close lobby", "Start the game", true, "1 seat is still reserved"},
                 {RoomTomas, "Leave", "", true, "The host starts the game"},
                 {RoomLena, "Decline", "Join", true, ""},
                 {RoomKaya, "", "Join", true, ""}};
    for (const auto& [user, wayOut, commit, canCommit, status] : cases) {
        self.Id = user;
        room.Enter(CompactLobby(lobby));
        EXPECT_EQ(room.WayOut(), wayOut);
        EXPECT_EQ(room.Commit(), commit);
        EXPECT_EQ(room.CanCommit(), canCommit);
        EXPECT_EQ(room.Status(), status);
        room.Leave();
    }
    // An invited player may come whatever the rating.
    lobby.MinRP = 1000;
    lobby.MaxRP = 1200;
    int rating = 0;
    platform.On(GameCalls::Statistics, [&](const StatisticsSignal& whose) {
        StatisticsReplySignal told;
        told.GameStatistics = std::make_shared<IGameStatistics>();
        // Everybody else has 0, so the 1201 in the status can only come from the signed-in user's
        // own statistics. The limits themselves are allowed: 1200 passes and 1201 does not, while
        // Lena passes with 999 because she is invited.
        told.GameStatistics->CurrentELOScore = whose.UserId == self.Id ? rating : 0;
        return Resolved(told);
    });
    for (const auto& [user, own, isFor] :
         {std::tuple(RoomKaya, 1201, false), {RoomKaya, 1200, true}, {RoomLena, 999, true}}) {
        self.Id = user;
        rating = own;
        room.Enter(CompactLobby(lobby));
        EXPECT_EQ(room.Status(), isFor ? "" : "This lobby is for ratings from 1000 to 1200. Yours is 1201.");
        EXPECT_TRUE(room.CanCommit()) << "the platform decides";
        room.Leave();
    }
    // Neither computers nor reservations play with the host.
    lobby.Slots->at(1) = AIGuids()[0];
    self.Id = RoomMira;
    room.Enter(CompactLobby(lobby));
    EXPECT_FALSE(room.CanCommit());
    EXPECT_EQ(room.Status(), "Two people are needed");
}

TEST_F(LobbyRoomTest, WhateverIsRefusedSaysSoAndChangesNothing) {
    const auto choose = [&](const Guid& id) { players.choose(QString::fromStdString(id.ToString())); };
    const struct {
        Guid User;
        std::function<void()> Act;
        QString Notice;
        GameType Type = GameType::Casual;
    } cases[] = {{RoomMira, [&] { choose(RoomKaya); }, "Kaya could not be invited."},
                 {RoomMira, [&] { choose(RoomLena); }, "The seat could not be changed."},
                 {RoomTomas, [&] { room.goOut(); }, "The seat could not be changed."},
                 {RoomLena, [&] { room.goOut(); }, "The invitation could not be declined. Please try again."},
                 {RoomKaya, [&] { room.go(); }, "The seat could not be changed."},
                 {RoomMira, [&] { room.goOut(); }, "The lobby could not be closed. Please try again."},
                 {RoomMira, [&] { room.go(); }, "The game could not be started. Please try again."},
                 {RoomMira, [&] { room.go(); }, "The game could not be started. Please try again.", GameType::Ranked}};
    players.Load();
    for (const auto& [user, act, notice, type] : cases) {
        self.Id = user;
        lobby.GameType = type;
        // Each round needs answers that are still open. After the act all three are rejected, and
        // only the one that the act waits for matters: choosing Kaya invites her, choosing Lena
        // changes her reserved seat. The notice is emptied as it is compared, so it cannot pass
        // for that of the next case.
        seatReply = {};
        reply = {};
        game = {};
        room.Enter(CompactLobby(lobby));
        act();
        seatReply.Reject();
        reply.Reject();
        game.Reject();
        EXPECT_EQ(std::exchange(notices.Last, {}), notice);
        ASSERT_TRUE(room.Current()) << notice.toStdString();
        EXPECT_FALSE(room.IsBusy());
        EXPECT_EQ(*room.Current()->Slots, *lobby.Slots);
        EXPECT_EQ(room.Current()->Invites, lobby.Invites);
        room.Leave();
    }
}

TEST_F(LobbyRoomTest, WhatCannotBeLoadedSaysSo) {
    platform.On(LobbyCalls::Lobby, [](const GuidSignal&) { return Rejected(LobbyReplySignal()); });
    platform.On(LobbyCalls::OnlinePlayers, [](const EmptySignal&) { return Rejected(PlayerListReplySignal()); });
    players.Load();
    EXPECT_EQ(notices.Last, "The players could not be loaded.");
    EXPECT_TRUE(players.HasFailed());
    EXPECT_FALSE(players.IsLoading());
    self.Id = RoomKaya;
    // Being refused and being offline have to end alike, with a notice and the way back to the
    // lobbies.
    for (const bool isOnline : {true, false}) {
        platform.Online = isOnline;
        room.Enter(CompactLobby(lobby));
        loop.RunFor(2);
        EXPECT_EQ(std::exchange(notices.Last, {}), "That lobby could not be opened.");
        EXPECT_EQ(std::exchange(menu.Where, {}), "lobbies");
    }
}

/// The platform's answers are quicker than its news.
TEST_F(LobbyRoomTest, WhoeverTakesTheLastSeatReadsThatTheGameHasBegun) {
    self.Id = RoomKaya;
    room.Enter(CompactLobby(lobby));
    room.go();
    // The full lobby is gone by the time the answer arrives, so loading it again fails. The room
    // has to hold that failure back until the closing message explains it. The 0.2 seconds let the
    // failure come before the news, and the 2 seconds at the end give an extra notice time to
    // appear.
    platform.Refuse(LobbyCalls::Lobby);
    seatReply.Resolve(IntegerSignal(3));
    loop.RunFor(0.2);
    Push(RoomKaya, 3, {}, RoomKaya);
    NotifyLobbyClosedMessage closed;
    closed.LobbyId = RoomLobby;
    closed.Reason = LobbyClosedReason::Autostart;
    room.LobbyClosed(closed);
    loop.RunFor(2);
    EXPECT_EQ(questions.Told, "The game has begun.");
    EXPECT_EQ(notices.Last, "");
}

TEST_F(LobbyRoomTest, TheStartLeadsEverybodyIntoTheSameGame) {
    const Guid started{7, 7};
    NotifyLobbyClosedMessage closed;
    closed.LobbyId = RoomLobby;
    closed.Reason = LobbyClosedReason::GameStarted;
    StartGameStreamMessage start(started, "ulvar");

    room.Enter(CompactLobby(lobby));
    room.go();
    EXPECT_EQ(questions.Asked, 2);
    // The host hears of the closing before the answer that carries the game. The message alone
    // must lead nowhere; the answer does, and no dialog tells the host about a start of their own.
    room.LobbyClosed(closed);
    EXPECT_EQ(menu.Where, "");
    game.Resolve(GuidSignal(started));
    EXPECT_EQ(menu.Where, started.ToString());
    EXPECT_EQ(questions.Told, "");

    // Whoever is told by a dialog needs no notice.
    platform.Accept(MatchMakingCalls::MatchMakingRequestInfo);
    GameHolder holder;
    RankedGamesManager announcer;
    const QString begun = "New Game started!";
    // Told is the dialog's text after the closing message, Where the place after the start
    // message, with "game" standing for the id made in that round. Tomas gets a dialog and so no
    // notice; Mira gets no dialog and so the notice. Kaya has no seat, so the start message must
    // not take her into that game.
    const struct {
        Guid User;
        LobbyClosedReason Reason;
        QString Told;
        std::string Where;
        QString Notice;
    } others[]{{RoomTomas, LobbyClosedReason::GameStarted, "The host has started the game.", "game", {}},
               {RoomTomas, LobbyClosedReason::Autostart, "The game has begun.", "game", {}},
               {RoomMira, LobbyClosedReason::Autostart, {}, "game", begun},
               // Another one may have begun for them.
               {RoomKaya, LobbyClosedReason::GameStarted, "The host has started the game.", "lobbies", begun}};
    for (const auto& [user, reason, told, where, notice] : others) {
        SCOPED_TRACE(told.toStdString());
        self.Id = user;
        closed.Reason = reason;
        // A new id each round, so that a place left over from the round before cannot pass for the
        // right game.
        start.GameId = Guid::NewGuid();
        room.Enter(CompactLobby(lobby));
        room.LobbyClosed(closed);
        EXPECT_EQ(std::exchange(questions.Told, {}), told);
        messages.HandleMessage(start, false);
        EXPECT_EQ(menu.Where, where == "game" ? start.GameId.ToString() : where);
        EXPECT_EQ(std::exchange(notices.Last, {}), notice);
    }
    messages.HandleMessage(StartGameStreamMessage(Guid::NewGuid(), "fer"), false);
    EXPECT_EQ(notices.Last, "") << "nobody can open it here";
    // Another game that begins later leads nobody away.
    menu.Where.clear();
    loop.RunFor(20);
    messages.HandleMessage(start, false);
    EXPECT_EQ(menu.Where, "");
}

TEST_F(LobbyRoomTest, AQuestionGoesWithItsLobby) {
    // The questions member says yes at once, but here a question must still be open when the lobby
    // closes, so the real dialog is used. Each question meets each reason: Mira's has to vanish,
    // while Tomas reads the news in its place.
    YesNoActionPanelManager dialog;
    const std::pair<Guid, std::function<void()>> questions[]{{RoomMira, [&] { room.goOut(); }},
                                                             {RoomMira, [&] { room.go(); }},
                                                             {RoomMira, [&] { room.askStrangers(); }},
                                                             {RoomTomas, [&] { room.askStrangers(); }}};
    const std::pair<LobbyClosedReason, std::string> ends[]{
        {LobbyClosedReason::GameStarted, "The host has started the game."},
        {LobbyClosedReason::ClosedByHost, "The host has closed this lobby."}};
    for (const auto& [user, ask] : questions) {
        for (const auto& [reason, news] : ends) {
            self.Id = user;
            room.Enter(CompactLobby(lobby));
            ask();
            loop.RunFor(1);
            SCOPED_TRACE(dialog.Text().toStdString());
            ASSERT_TRUE(dialog.Active());
            NotifyLobbyClosedMessage closed;
            closed.LobbyId = RoomLobby;
            closed.Reason = reason;
            room.LobbyClosed(closed);
            loop.RunFor(1);
            // The host has done it on another device.
            EXPECT_EQ((dialog.Active() ? dialog.Text() : "").toStdString(), user == RoomMira ? "" : news);
            dialog.Hide();
        }
    }
}

TEST_F(LobbyRoomTest, AFastGameOpensByItself) {
    lobby.FastMode = true;
    room.Enter(CompactLobby(lobby));
    room.go();
    game.Resolve(GuidSignal(Guid{7, 7}));
    // Without FastMode the same answer leads the host to the id of the game, as in
    // TheStartLeadsEverybodyIntoTheSameGame.
    EXPECT_EQ(menu.Where, "lobbies") << "and not the list of games, too";
    self.Id = RoomTomas;
    room.Enter(CompactLobby(lobby));
    NotifyLobbyClosedMessage closed;
    closed.LobbyId = RoomLobby;
    closed.Reason = LobbyClosedReason::Autostart;
    room.LobbyClosed(closed);
    EXPECT_EQ(questions.Told, "") << "nothing lies over it";
}

TEST_F(LobbyRoomTest, LoadsAnewWhenSomethingWasLost) {
    room.Enter(CompactLobby(lobby));
    calls.clear();
    // This fits what the room knows, since seat 3 was free there, too. It is applied without a
    // call to the platform.
    Push(RoomKaya, 3, {}, RoomKaya);
    EXPECT_EQ(calls, "");
    EXPECT_EQ(Sitters(), "Mira, Tomas, (Lena), Kaya");
    *lobby.Slots = {RoomMira, RoomTomas, RoomLena, {}};
    // The room has Kaya in seat 3, but this news says that Tomas leaves it. Something in between
    // must have been missed, so the room loads the whole lobby, in which seat 3 is free.
    Push(RoomTomas, 3, RoomTomas, {});
    EXPECT_EQ(calls, "Lobby ");
    EXPECT_EQ(Sitters(), "Mira, Tomas, (Lena), ");
}

TEST_F(LobbyRoomTest, WhoeverHasLostTheSeatInAPrivateLobbyIsLedToTheOthers) {
    lobby.OpenForPublic = false;
    self.Id = RoomTomas;
    const struct {
        bool Leaves;
        bool HasBegun;
        const char* Notice;
        std::string Where;
    } cases[]{{true, false, "", "lobbies"},
              {false, false, "That lobby could not be opened.", "lobbies"},
              {false, true, "This lobby is closed. If its game has begun, it is among the running games.",
               Guid().ToString()}};
    for (const auto& [leaves, hasBegun, notice, where] : cases) {
        SCOPED_TRACE(notice);
        platform.On(LobbyCalls::Lobby, [&](const GuidSignal&) {
            LobbyReplySignal whole;
            whole.Lobby = lobby;
            return Resolved(whole);
        });
        platform.On(GameCalls::MyGamesCompact, [&](const EmptySignal&) {
            MyGamesCompactReplySignal games;
            PlayerIdNamePic host;
            // The platform reports a running game in every case. It is taken for this lobby's only
            // if Mira, the lobby's host, plays in it; a game with Lena alone does not count. Its
            // id is not set here, so Where becomes the text of an empty Guid.
            host.Id = hasBegun ? RoomMira : RoomLena;
            games.RunningGames.emplace(1).front().Players = {host};
            return Resolved(games);
        });
        room.Enter(CompactLobby(lobby));
        if (leaves) room.goOut();
        // From here on the lobby cannot be loaded. The answer to the seat change fails while the
        // platform is offline, so the room learns how things stand only when the line is back.
        // Notices from before that moment are cleared, so that only the final one is compared.
        platform.Refuse(LobbyCalls::Lobby);
        platform.Online = false;
        std::exchange(seatReply, {}).Reject();
        platform.Online = true;
        notices.Last.clear();
        messages.HandleMessage(ports::LineIsBack(), false);
        loop.RunFor(3);
        EXPECT_EQ(notices.Last, notice);
        EXPECT_EQ(std::exchange(menu.Where, {}), where);
    }
}

/// The game may have begun although nobody here has heard of it.
TEST_F(LobbyRoomTest, WhoeverPlaysFindsTheGameAfterALostAnswer) {
    struct List : ports::OnlinePlayManager {
        void OpenNextAtGamesOf(GameType type) override { Type = type; }
        std::optional<GameType> Type;
    } list;
    const QString unreachable = Translate("Account/Unreachable");
    const struct {
        Guid User;
        bool Acts;
        GameType Type;
        bool IsLed = true;
    } cases[]{{RoomMira, true, GameType::Casual},
              {RoomMira, true, GameType::Ranked},
              {RoomKaya, true, GameType::Ranked},
              {RoomTomas, false, GameType::Casual},
              {RoomKaya, false, GameType::Casual, false}};
    for (const auto& [user, acts, type, isLed] : cases) {
        SCOPED_TRACE(user.ToString() + (acts ? " acts" : " looks"));
        self.Id = user;
        lobby.GameType = type;
        // Counts the loads that still fail. With 1 the first is rejected and the next succeeds, so
        // the room has to try again within the 3 seconds and say nothing about it; with 1000 the
        // lobby stays out of reach for the rest of the round.
        int failures = 0;
        platform.On(LobbyCalls::Lobby, [&](const GuidSignal&) {
            LobbyReplySignal whole;
            whole.Lobby = lobby;
            return failures-- > 0 ? Rejected(LobbyReplySignal()) : Resolved(whole);
        });
        room.Enter(CompactLobby(lobby));
        menu.Where.clear();
        list.Type.reset();

        // The lobby is still there.
        failures = 1;
        messages.HandleMessage(ports::LineIsBack(), false);
        loop.RunFor(3);
        EXPECT_EQ(menu.Where, "");
        EXPECT_EQ(notices.Last, "");

        if (acts) room.go();
        platform.Online = false;
        failures = 1000;
        std::exchange(seatReply, {}).Reject();
        std::exchange(game, {}).Reject();
        loop.RunFor(3);
        EXPECT_EQ(std::exchange(notices.Last, {}), acts ? unreachable : "");
        EXPECT_EQ(menu.Where, "");
        platform.Online = true;
        messages.HandleMessage(ports::LineIsBack(), false);
        loop.RunFor(3);
        // Whoever had a seat, or had just asked for one or for the start, may be in a game by now
        // and is led to the running games of the lobby's type. The empty Guid stands there because
        // no particular game is known. Kaya, when she has only looked, goes back to the lobbies.
        EXPECT_EQ(menu.Where, isLed ? Guid().ToString() : "lobbies");
        EXPECT_EQ(list.Type, isLed ? std::optional(type) : std::nullopt);
        EXPECT_EQ(std::exchange(notices.Last, {}),
                  isLed ? "This lobby is closed. If its game has begun, it is among the running games."
                        : "That lobby could not be opened.");
    }
}

/// Pushed messages keep their order among each other, but each reply overtakes what it likes.
TEST_F(LobbyRoomTest, ShowsThePlatformsLobbyInWhateverOrderThingsArrive) {
    const Guid others[] = {RoomTomas, RoomLena, RoomKaya};
    std::mt19937 luck;
    std::deque<std::function<void()>> pushed;
    std::deque<std::function<void()>> replies;
    const auto draw = [&](std::size_t end) { return static_cast<int>(luck() % end); };
    // Queues the settling of an answer and returns that answer while it is still open. Copies of a
    // Deferred share their state, so what the closure settles later reaches whoever holds the
    // returned one.
    const auto answer = [&](const auto& value, bool isPossible = true) {
        const Deferred<std::remove_cvref_t<decltype(value)>> reply;
        replies.push_back([=] { isPossible ? reply.Resolve(value) : reply.Reject(value); });
        return reply;
    };

    // On the platform
    const auto setInvited = [&](const Guid& source, const Guid& id, bool isInvited) {
        if (Contains(*lobby.Invites, id) == isInvited) return;
        LobbySeats::SetInvited(lobby, id, isInvited);
        NotifyLobbyInviteUpdatedMessage news;
        news.LobbyId = RoomLobby;
        news.SourceId = source;
        news.PlayerId = id;
        news.Cancelled = !isInvited;
        pushed.push_back([=, this] { room.LobbyInviteUpdated(news); });
    };
    const auto setSeat = [&](const Guid& source, int index, const Guid& next, bool isReserved) {
        NotifyLobbySlotUpdatedMessage news;
        news.LobbyId = RoomLobby;
        news.SourceId = source;
        news.SlotIndex = index;
        // Read before SetSeat changes the lobby, because the room needs the player who sat there
        // before to notice that it has missed something.
        news.OldPlayerId = lobby.Slots->at(index);
        news.NewPlayerId = next;
        news.Reservation = isReserved;
        LobbySeats::SetSeat(lobby, news);
        pushed.push_back([=, this] { room.LobbySlotUpdated(news); });
    };
    platform.On(LobbyCalls::Lobby, [&](const GuidSignal&) {
        LobbyReplySignal reply;
        reply.Lobby = LobbySeats::Whole(lobby);
        reply.Players = people;
        return answer(reply);
    });
    platform.On(LobbyCalls::SetLobbySlot, [&](const LobbySlotSignal& change) {
        const Guid& next = change.NewPlayerId;
        // The request rests on what the room showed and may come too late. If it names Tomas as
        // the old player, it is refused once somebody else or nobody has that seat; it is also
        // refused if the next player already sits somewhere.
        const bool isPossible = lobby.Slots->at(change.SlotIndex) == change.OldPlayerId &&
                                (next.IsEmpty() || LobbySeats::Find(next, lobby) < 0);
        if (isPossible) setSeat(RoomMira, change.SlotIndex, next, change.Reservation);
        return answer(IntegerSignal(change.SlotIndex), isPossible);
    });
    platform.On(LobbyCalls::LobbyInvite, [&](const LobbyInviteSignal& change) {
        const bool isPossible = LobbySeats::Find(change.PlayerId, lobby) < 0;
        if (isPossible) setInvited(RoomMira, change.PlayerId, !change.Cancelled);
        return answer(EmptySignal(), isPossible);
    });
    // Somebody with a seat gives it up or, if it is reserved, takes it for good half the time.
    // Somebody without one declines an invitation half the time and otherwise takes a free seat;
    // in a full lobby nothing happens.
    const auto actAsOther = [&](const Guid& id) {
        const int seat = LobbySeats::Find(id, lobby);
        const int free = LobbySeats::Find({}, lobby);
        if (seat >= 0) return setSeat(id, seat, lobby.Reservation->at(seat) && draw(2) ? id : Guid(), false);
        if (Contains(*lobby.Invites, id) && draw(2)) return setInvited(id, id, false);
        if (free >= 0) setSeat(id, free, id, false);
    };

    // At the client
    const auto actAsHost = [&] {
        const int seat = draw(4);
        const QVariantList menu = room.press(seat);
        // Reserves a free seat for the player who is chosen, or frees a taken one.
        if (draw(2) && !menu.isEmpty()) room.act(1);
        players.choose(QString::fromStdString(others[draw(3)].ToString()));
    };
    const auto deliver = [&] {
        const bool isReply = !replies.empty() && (pushed.empty() || draw(2));
        auto& from = isReply ? replies : pushed;
        if (from.empty()) return;
        const int place = isReply ? draw(from.size()) : 0;
        // Removed from its queue before it is called, since it may make the room ask again and so
        // append to replies.
        const auto arrive = from[place];
        from.erase(from.begin() + place);
        arrive();
    };
    players.Load();
    for (int seed = 0; seed < 500; seed++) {
        // Seeding makes the draws of a round repeatable, but lobby is not set back: round 5 starts
        // with the seats and invitations that round 4 has left.
        luck.seed(seed);
        room.Enter(CompactLobby(lobby));
        for (int step = 0; step < 40; step++) {
            switch (draw(4)) {
            case 0: actAsOther(others[draw(3)]); break;
            case 1: actAsHost(); break;
            default: deliver();
            }
        }
        while (!pushed.empty() || !replies.empty()) deliver();
        ASSERT_EQ(*room.Current()->Slots, *lobby.Slots) << seed;
        ASSERT_EQ(*room.Current()->Reservation, *lobby.Reservation) << seed;
        ASSERT_TRUE(std::ranges::is_permutation(*room.Current()->Invites, *lobby.Invites)) << seed;
        room.Leave();
    }
}

TEST_F(LobbyRoomTest, NastyNamesStayInTheirPlace) {
    const std::string letters(10000, 'w');
    lobby.Name = letters;
    lobby.Reservation.reset();
    lobby.Invites = {RoomKaya};
    // Markup, 10000 letters without a space, a right-to-left override with a line break, and
    // Hebrew letters. The markup has to appear as it was written, which is why the tags are part
    // of the text that Find looks for.
    people[0].Name = "<h1>Mira</h1>";
    people[1].Name = letters;
    people[2].Name = "\u202Eesrever\nline \u05E9\u05DC\u05D5\u05DD";
    people[3].Name = "\u05E9\u05DC\u05D5\u05DD";
    // Nobody in people has this id, so the page has to show "Unknown player". Reservation is null
    // as well, so it must also cope with a lobby that says nothing about reserved seats.
    lobby.Slots->at(3) = {5, 5};
    Open();
    SavePicture("lobby-room-nasty");
    Click("LobbyPlayers");
    loop.RunFor(0.3);
    SavePicture("lobby-room-nasty-players");
    EXPECT_TRUE(Find("<h1>Mira</h1>"));
    EXPECT_TRUE(Find("Unknown player"));
}

TEST_F(LobbyRoomTest, ThePlayersAreSearchedAndFiltered) {
    // Away is not marked as online and must not appear in the list. The small letter of leo shows
    // that case does not matter for the order: leo stands between Lena and Mira.
    people.push_back({.Id = {6, 6}, .Name = "Away"});
    people.push_back(PlayerCalled({7, 7}, "leo"));
    players.Load();
    const auto shown = [&] {
        std::string names;
        for (int row = 0; row < players.Players()->rowCount(); row++) {
            const auto entry = players.Players()->index(row, 0).data(Qt::UserRole).value<PlayerRow>();
            names += (entry.Heading + entry.Player.Name + " ").toStdString();
        }
        return names;
    };
    EXPECT_EQ(shown(), "Kaya Lena leo Mira Tomas ");
    players.search("A");
    EXPECT_EQ(shown(), "Kaya Lena Mira Tomas ");
    // The search looks anywhere in the name and ignores case, so "MA" finds Tomas by his middle
    // letters.
    players.search("MA");
    EXPECT_EQ(shown(), "Tomas ");
    room.Enter(CompactLobby(lobby));
    EXPECT_EQ(shown(), "Invited (1) Lena Others Kaya leo Mira Tomas ") << "another lobby's search ends with it";
    players.search("lena");
    EXPECT_EQ(shown(), "Invited (1) Lena ");
    players.search("");
    // The filter spares invited players: Lena is not looking for a game but stays in the list.
    // Unlike the search, it outlives the visit, so after Leave only Kaya is shown.
    players.chooseFilter(static_cast<int>(PlayersManager::Filter::LookingForGame));
    EXPECT_EQ(shown(), "Invited (1) Lena Others Kaya ");
    room.Leave();
    EXPECT_EQ(shown(), "Kaya ");

    // Without a lobby, and from outside, a click is about the person.
    players.choose(QString::fromStdString(RoomLena.ToString()));
    EXPECT_EQ(std::exchange(card.Shown, {}), "Lena");
    self.Id = RoomKaya;
    room.Enter(CompactLobby(lobby));
    players.choose(QString::fromStdString(RoomLena.ToString()));
    EXPECT_EQ(card.Shown, "Lena");
    // No seat change was sent by either click, or the signal would carry the lobby's id.
    EXPECT_EQ(sentSeat.LobbyId, Guid::Empty);
}

class SmallLobbyRoomTest : public LobbyRoomTest {
protected:
    // The window and the reference resolution have the same size here. Everything is set before
    // the test calls Open, so the page is compact from the start.
    SmallLobbyRoomTest() : LobbyRoomTest({1280, 720}) {
        scene.SetReferenceResolution({1280, 720});
        scene.Theme().setProperty("compact", true);
    }
};

TEST_F(SmallLobbyRoomTest, FitsAPhone) {
    Say(RoomTomas, "Tomas", "Ten sectors, and no auction please.");
    Say(RoomMira, "Mira", "Fine by me. Lena comes at eight.");
    // Everything that the heading can tell.
    lobby.Name = "Evening in the rift, and the whole night";
    lobby.OpenForPublic = false;
    lobby.FastMode = true;
    UlvarAdditionalData rules;
    rules.OptionalRules = std::vector<bool>(5, true);
    lobby.GameSettings = std::make_shared<UlvarAdditionalData>(rules);
    Open();
    SavePicture("lobby-room-phone");
    // With the heading at its fullest, the two buttons still have to keep more than 80 units
    // between their middles.
    EXPECT_LT(Middle("RefreshLobby").x(), Middle("LobbyPlayers").x() - 80);
    Click("LobbyPlayers");
    loop.RunFor(0.3);
    SavePicture("lobby-room-phone-players");
    Click("LobbySettings");
    loop.RunFor(0.3);
    platform.Accept(LobbyCalls::SendLobbyChatMessage);
    room.Chat()->send("With an auction, please.");
    Say(RoomTomas, "Tomas", "Are you there?");
    NotifyNewChatMessage news;
    // The room only learns of the line by this message, and the thread's id ties it to the lobby's
    // chat. The 1 found below counts Tomas's line alone and not the one that Mira has just sent.
    news.ChatThreadId = lobby.ChatThread->ChatThreadId;
    news.Msg = lobby.ChatThread->ChatMessages.back();
    news.TargetType = ChatTargetType::Lobby;
    messages.HandleMessage(news, false);
    loop.RunFor(0.1);
    SavePicture("lobby-room-phone-settings");
    EXPECT_TRUE(Find("1")) << "the chat lies behind the settings";
    // A second click on the same button puts the settings away before the seat is clicked.
    Click("LobbySettings");
    Click("Seat3");
    loop.RunFor(0.3);
    SavePicture("lobby-room-phone-menu");
}

}  // namespace
}  // namespace ulvar
