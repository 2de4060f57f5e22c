#include "client/core/Numbers.h"
#include "client/core/Preferences.h"
#include "client/menu/lobby/LobbySettingsManager.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/client/support/SignedIn.h"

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
    explicit LobbyRoomTest(QSize window = {1920, 1080}) : ScreenTest(window) {
        self.Id = RoomMira;
        Prefs().SetString("ProfileName", "Mira");
        platform.On(LobbyCalls::Lobby, [this](const GuidSignal&) {
            calls += "Lobby ";
            LobbyReplySignal reply;
            reply.Lobby = lobby;
            reply.Players = people;
            return Resolved(reply);
        });
        platform.On(LobbyCalls::OnlinePlayers, [this](const EmptySignal&) {
            PlayerListReplySignal reply;
            reply.Players = people;
            return Resolved(reply);
        });
        platform.On(LobbyCalls::SetLobbySlot, [this](const LobbySlotSignal& change) -> Promise<IntegerSignal> {
            sentSeat = change;
            return seatReply;
        });
        platform.On(LobbyCalls::LobbyInvite, [this](const LobbyInviteSignal& change) -> Promise<EmptySignal> {
            sentInvite = change;
            return reply;
        });
        platform.On(LobbyCalls::CloseLobby, [this](const GuidSignal&) -> Promise<EmptySignal> { return reply; });
        platform.On(LobbyCalls::CreateCasualGame, [this](const GuidSignal&) -> Promise<GuidSignal> { return game; });
        menu.Room = &room;

        lobby.Id = RoomLobby;
        lobby.Host = RoomMira;
        lobby.Name = "Evening in the rift";
        lobby.GameType = GameType::Casual;
        lobby.OpenForPublic = true;
        lobby.Slots = std::make_shared<std::vector<Guid>>(std::vector<Guid>{RoomMira, RoomTomas, RoomLena, {}});
        lobby.Reservation = std::make_shared<std::vector<bool>>(std::vector<bool>{false, false, true, false});
        lobby.Invites = {RoomLena};
        lobby.GameSettings = std::make_shared<UlvarAdditionalData>();
        lobby.ChatThread.emplace().ChatThreadId = "lobbychat" + RoomLobby.ToString();
        people = {PlayerCalled(RoomMira, "Mira"), PlayerCalled(RoomTomas, "Tomas"), PlayerCalled(RoomLena, "Lena"),
                  PlayerCalled(RoomKaya, "Kaya", true)};
    }

    void Open() {
        Show("Ulvar.Menu", "LobbyRoomPage",
             {{"manager", QVariant::fromValue(&room)}, {"settings", QVariant::fromValue(&settings)}});
        players.Load();
        room.Enter(CompactLobby(lobby));
        loop.RunFor(0.5);
    }
    void Say(const Guid& sender, const std::string& name, const std::string& words) {
        ChatThreadMessage line;
        line.Sender = sender;
        line.Author = name;
        line.Message = words;
        line.TimeUTC = FrameLoop::UtcNow();
        lobby.ChatThread->AddChatMessage(line);
    }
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
        Promise<> RunningClicked(const Guid& game) override {
            Leave(game.ToString());
            return Resolved();
        }
        void Leave(const std::string& where) {
            Where = where;
            Room->Leave();
        }
        ports::MenuPage* Room = nullptr;
        std::string Where;
    } menu;
    struct Notices : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { Last = text; }
        QString Last;
    } notices;
    struct Questions : ports::YesNoActionPanelManager {
        Promise<bool> ShowExclusively(const QString& text) override {
            Asked++;
            return Resolved(true);
        }
        void Init(const Question& question) override { Told = question.Text; }
        int Asked = 0;
        QString Told;
    } questions;
    struct Card : ports::SmallProfileManager {
        void Init(const Person& person, bool, bool, bool) override { Shown = person.Name; }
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

    LobbyCounts counts;
    PlayersManager players;
    LobbyRoomManager room{counts, players};
    LobbySettingsManager settings{room};
};

TEST_F(LobbyRoomTest, LooksLikeALobby) {
    Say(RoomTomas, "Tomas", "Ten sectors, and no auction please.");
    Say(RoomMira, "Mira", "Fine by me. Lena comes at eight.");
    Say(RoomTomas, "Tomas", "Please enable <b>Turn order by passing</b>.");
    Open();
    SavePicture("lobby-room");
    Click("Seat3");
    loop.RunFor(0.3);
    SavePicture("lobby-room-menu");
    Press(Qt::Key_Escape);
    Click("LobbyPlayers");
    loop.RunFor(0.3);
    SavePicture("lobby-room-players");
}

}  // namespace
}  // namespace ulvar
