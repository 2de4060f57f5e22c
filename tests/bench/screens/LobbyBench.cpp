/*
 * Measures frames of the lobby screens while one thing at a time changes in them. Crowd plays the
 * server: it builds its people, lobbies and chat once and answers calls from them. LobbiesOnScreen
 * signs in as Host, puts the screen into a scene and opens either a tab of the page or a room,
 * then lets it rest. Everybody, Lobbies and Room each pass such a fresh screen to Measure together
 * with a change, which scrolls, uses a control, pushes a message, or alters the data of Crowd and
 * asks for a refresh.
 */
#include "client/foundation/media/CloudAssetRepository.h"
#include "client/identity/people/ProfileRepo.h"
#include "client/menu/lobby/LobbyScreen.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/bench/screens/DrawnFrames.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/SignedIn.h"

#include <QTemporaryDir>

/// What a frame costs without a graphics card where 5,000 people, 500 of them friends, have 500 lobbies and write 2,000
/// lines.
namespace ulvar {
namespace {

// Both ids turn up in the lists of Crowd too: player 1 has the id {2, 1}, and the second lobby has
// {9, 1} with that player as its host.
const Guid Host{2, 1};
const Guid OpenLobby{9, 1};

// Scatters the names, so that the order of ids isn't the order of names: players 0, 1 and 2 are
// called 0, 37 and 74, but player 136 is called 33. As 4999 is prime, the first 4,999 names all
// differ; player 4999 is "Player 0" again.
std::string NameOfPlayer(int number) { return "Player " + std::to_string(number * 37 % 4999); }

ChatThreadMessage LineOf(int number) {
    ChatThreadMessage line;
    line.Author = NameOfPlayer(number);
    line.Message = "Line " + std::to_string(number);
    for (int i = 0; i < number * 7 % 40; i++) *line.Message += " and so on";
    line.TimeUTC = FrameLoop::UtcNow();
    line.Sender = {2, static_cast<std::uint64_t>(number % 5000)};
    return line;
}

// The handlers hold this, so a Crowd must stay where it was built for as long as calls may come
// in.
struct Crowd : PlatformStandIn {
    Crowd() {
        for (int i = 0; i < 5000; i++) {
            players.push_back({.Id = {2, static_cast<std::uint64_t>(i)},
                               .Name = NameOfPlayer(i),
                               .AvatarElements = {{"avatars/ulvar_" + std::to_string(28 + i % 14)}},
                               .AvatarRank = i % 18,
                               .Online = true,
                               .LookingForGame = i % 7 == 0});
        }
        for (int i = 0; i < 500; i++) {
            // Hides the member of the same name inside this loop. The reference is good only until
            // the next emplace_back, which may move the vector.
            CompactLobby& lobby = lobbies.emplace_back();
            lobby.Id = {9, static_cast<std::uint64_t>(i)};
            lobby.Host = players[i].Id;
            lobby.Name = "Lobby " + std::to_string(i);
            lobby.OpenForPublic = true;
            lobby.GameSettings = std::make_shared<UlvarAdditionalData>();
            // A host, a guest and a free seat. Guests are players 500 to 999, so nobody sits in
            // two of these lobbies.
            lobby.Slots = std::make_shared<std::vector<Guid>>(std::vector<Guid>{lobby.Host, players[i + 500].Id, {}});
        }
        // What a search would leave. SearchLobbies swaps it with the full list, because the
        // handlers below ignore the filter they are sent.
        found.assign(lobbies.begin(), lobbies.begin() + 40);
        lobby.Id = OpenLobby;
        lobby.Host = Host;
        lobby.Name = "Lobby";
        lobby.Slots = std::make_shared<std::vector<Guid>>(std::vector<Guid>{Host, {}, {}, {}});
        lobby.GameSettings = std::make_shared<UlvarAdditionalData>();
        lobby.ChatThread.emplace().ChatThreadId = "lobbychat" + OpenLobby.ToString();
        for (int i = 0; i < 2000; i++) lobby.ChatThread->AddChatMessage(LineOf(i));

        On(SocialCalls::Friends, [this](const GuidSignal&) {
            FriendInfosSignal reply;
            reply.Friends.emplace();
            // Takes every tenth player, up to number 4990, so friends are spread over the whole
            // list rather than gathered at its start.
            for (int i = 0; i < 500; i++)
                reply.Friends->push_back({.HalvexAccountID = players[i * 10].Id,
                                          .DisplayName = players[i * 10].Name,
                                          .AcceptedSelf = true,
                                          .AcceptedOther = true});
            return Resolved(reply);
        });
        // The order matters: the first answer must be made before the flag changes. Player 20
        // isn't looking for a game at first, as 20 % 7 is 6, so the two answers differ in this one
        // flag of one player.
        online = Tell(players);
        players[20].LookingForGame = true;
        onlineLater = Tell(players);
        // Reads the member at the time of the call, so swapping online and onlineLater changes
        // what the next refresh gets.
        On(LobbyCalls::OnlinePlayers, [this](const EmptySignal&) { return online; });
        const auto list = [this] {
            CompactLobbyListReplySignal reply;
            reply.Lobbys = lobbies;
            return Resolved(reply);
        };
        // Copies list into the handler, since the local variable is gone once the constructor
        // ends. Each call copies lobbies anew and so sees changes made since the last one.
        On(LobbyCalls::PublicLobbys, [=](const EmptySignal&) { return list(); });
        On(LobbyCalls::FilterPublicLobbys, [=](const LobbyFilterSignal&) { return list(); });
        // Reuses the lines of the lobby under the id "global", the one that Write puts on lines
        // for everybody.
        On(LobbyCalls::GlobalChat, [this](const EmptySignal&) {
            ChatThreadSignal reply;
            reply.ChatThread = lobby.ChatThread;
            reply.ChatThread->ChatThreadId = "global";
            return Resolved(reply);
        });
        On(LobbyCalls::Lobby, [this](const GuidSignal&) {
            LobbyReplySignal reply;
            reply.Lobby = lobby;
            return Resolved(reply);
        });
    }
    // Puts its own copy of the players into the answer, so later changes to the vector don't reach
    // it.
    static Deferred<PlayerListReplySignal> Tell(const std::vector<LobbyPlayer>& players) {
        PlayerListReplySignal reply;
        reply.Players = players;
        const Deferred<PlayerListReplySignal> told;
        told.Resolve(std::move(reply));
        return told;
    }
    std::vector<LobbyPlayer> players;
    Deferred<PlayerListReplySignal> online;
    /// Somebody looks for a game by then.
    Deferred<PlayerListReplySignal> onlineLater;
    std::vector<CompactLobby> lobbies;
    std::vector<CompactLobby> found;
    Lobby lobby;
};

// Members are built in the order they are declared: the loop, the workers and the scene come
// first, then the services, then the screen that goes with them, and last the frames that draw it
// all.
struct LobbiesOnScreen {
    LobbiesOnScreen() {
        self.Id = Host;
        repo.MyFriends();
        for (const ScenePart& part : lobby.Parts()) scene.Add(part);
    }
    // Open comes before Page() is asked for and entered, and the tab is chosen on the entered
    // page. The frames in Rest keep the cost of opening out of the measurement.
    void OpenPage(int tab) {
        lobby.Page.Open();
        lobby.Page.Page()->Enter();
        lobby.Page.chooseTab(tab);
        Rest();
    }
    void OpenRoom() {
        lobby.Room.Enter(CompactLobby(platform.lobby));
        lobby.Room.Page()->Enter();
        Rest();
    }
    void Rest() {
        for (int i = 0; i < 60; i++) frames.Next();
    }
    /// Down and up again.
    void Scroll(const char* list, int frame, int step) {
        // A triangle of 200 frames: with a step of 90 the list is at 0 in frame 0, at 8910 in
        // frame 99, at 9000 in frame 100 and back at 90 in frame 199.
        const int place = frame % 200;
        // More than one list may bear the name, as the page and the room both have ChatLines, so
        // those that don't show are passed over.
        for (QQuickItem* item : scene.Window().contentItem()->findChildren<QQuickItem*>(list)) {
            if (!item->isVisible()) continue;
            // A ListView may move the origin of its content when rows of unequal height come and
            // go, so places are counted from there and not from 0.
            const double top = item->property("originY").toDouble();
            item->setProperty("contentY", top + step * (place < 100 ? place : 200 - place));
        }
    }
    void Write(ChatTargetType type, int number) {
        NotifyNewChatMessage message;
        message.TargetType = type;
        message.ChatThreadId = type == ChatTargetType::Global ? "global" : platform.lobby.ChatThread->ChatThreadId;
        message.Msg = LineOf(number);
        // LineOf(1) would name {2, 1}, who is the signed-in Host. With a fixed sender each pushed
        // line comes from somebody else.
        message.Msg->Sender = {2, 7};
        messages.HandleMessage(message, false);
    }

    FrameLoop loop;
    Workers workers{1};
    Scene scene;
    QTemporaryDir folder;
    CloudAssetRepository pictures{folder.path()};
    ports::LPManager messages;
    SignedIn self;
    Crowd platform;
    ProfileRepo repo;
    struct : ports::MenuScreenManager {
    } menu;
    LobbyScreen lobby;
    DrawnFrames frames{loop, scene};
};

void Everybody(benchmark::State& state, Change<LobbiesOnScreen> change) {
    LobbiesOnScreen screen;
    screen.OpenPage(0);
    Measure(state, screen, change);
}
void Lobbies(benchmark::State& state, Change<LobbiesOnScreen> change) {
    LobbiesOnScreen screen;
    screen.OpenPage(1);
    Measure(state, screen, change);
}
void Room(benchmark::State& state, Change<LobbiesOnScreen> change) {
    LobbiesOnScreen screen;
    screen.OpenRoom();
    Measure(state, screen, change);
}

MEASURE_FRAMES(Everybody, ScrollPlayers,
               [](LobbiesOnScreen& screen, int frame) { screen.Scroll("PlayerRows", frame, 84); });
MEASURE_FRAMES(Everybody, ScrollLines,
               [](LobbiesOnScreen& screen, int frame) { screen.Scroll("ChatLines", frame, 90); });
// Four steps that narrow, narrow further, widen and clear. No text equals the one before it, also
// when the round starts again, so there is no step without a new search.
MEASURE_FRAMES(Everybody, SearchPlayers, [](LobbiesOnScreen& screen, int frame) {
    const char* const typed[]{"1", "12", "1", ""};
    screen.lobby.Players.search(typed[frame % 4]);
});
MEASURE_FRAMES(Everybody, FilterPlayers,
               [](LobbiesOnScreen& screen, int frame) { screen.lobby.Players.chooseFilter(frame % 3); });
// Each swap flips the one flag in which the two answers differ, so the list gets 5,000 players of
// whom one has changed.
MEASURE_FRAMES(Everybody, PlayerChanges, [](LobbiesOnScreen& screen, int) {
    std::swap(screen.platform.online, screen.platform.onlineLater);
    screen.lobby.Players.refresh();
});
MEASURE_FRAMES(Everybody, LineArrives,
               [](LobbiesOnScreen& screen, int frame) { screen.Write(ChatTargetType::Global, frame); });

MEASURE_FRAMES(Lobbies, Scroll, [](LobbiesOnScreen& screen, int frame) { screen.Scroll("LobbyRows", frame, 90); });
// Renames the fourth lobby and asks for all 500 again; the other 499 come back as they were.
MEASURE_FRAMES(Lobbies, LobbyChanges, [](LobbiesOnScreen& screen, int frame) {
    screen.platform.lobbies[3].Name = "Lobby " + std::to_string(frame);
    screen.lobby.List.refresh();
});
// Two directions of the server's list and five orders: the pair repeats after ten frames.
MEASURE_FRAMES(Lobbies, OtherOrder, [](LobbiesOnScreen& screen, int frame) {
    std::ranges::reverse(screen.platform.lobbies);
    screen.lobby.List.setOrder(frame % 5);
});
// The list goes from 500 lobbies to the first 40 and back, so rows leave in one frame and return
// in the next.
MEASURE_FRAMES(Lobbies, SearchLobbies, [](LobbiesOnScreen& screen, int) {
    std::swap(screen.platform.lobbies, screen.platform.found);
    screen.lobby.List.refresh();
});

MEASURE_FRAMES(Room, Reload,
               [](LobbiesOnScreen& screen, int) { screen.lobby.Room.Enter(CompactLobby(screen.platform.lobby)); });
MEASURE_FRAMES(Room, ScrollLines, [](LobbiesOnScreen& screen, int frame) { screen.Scroll("ChatLines", frame, 90); });
MEASURE_FRAMES(Room, LineArrives,
               [](LobbiesOnScreen& screen, int frame) { screen.Write(ChatTargetType::Lobby, frame); });
// On even frames player 30 takes the seat, on odd ones they leave it, so the room is the same
// again after two. The id of the side that isn't set stays empty, which tells sitting down from
// getting up.
MEASURE_FRAMES(Room, SomebodySitsDown, [](LobbiesOnScreen& screen, int frame) {
    NotifyLobbySlotUpdatedMessage message;
    const Guid& player = screen.platform.players[30].Id;
    message.SourceId = player;
    message.LobbyId = OpenLobby;
    // Seat 0 belongs to Host; seat 1 is free in the lobby that Crowd hands out.
    message.SlotIndex = 1;
    (frame % 2 == 0 ? message.NewPlayerId : message.OldPlayerId) = player;
    message.Player = screen.platform.players[30];
    screen.lobby.Room.LobbySlotUpdated(message);
});

}  // namespace
}  // namespace ulvar
