#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "server/BackendGameLogicController.h"
#include "tests/platform/PlatformServer.h"

namespace ulvar {

namespace {

struct Lobbies {
    std::map<Guid, Lobby> Open;
    std::map<Guid, bool> Looking;
    ChatThread Global;

    Lobby& Find(const Guid& id) {
        const auto found = Open.find(id);
        if (found == Open.end()) throw std::runtime_error("There is no such lobby");
        return found->second;
    }
};

}  // namespace

void PlatformServer::AddLobbyCalls() {
    const auto lobbies = std::make_shared<Lobbies>();

    // Who is there

    const auto describe = [=, this](const Guid& id) {
        const Account* account = People.Find(id);
        LobbyPlayer player{.Id = id, .Online = IsOnline(id), .LookingForGame = lobbies->Looking[id]};
        if (account) player.Name = account->Profile.DisplayName;
        return player;
    };
    const auto describeLobby = [=](const Lobby& lobby) {
        LobbyReplySignal reply;
        reply.Lobby = lobby;
        reply.Players.emplace();
        for (const Guid& seat : *lobby.Slots)
            if (!seat.IsEmpty()) reply.Players->push_back(describe(seat));
        return reply;
    };
    const auto tell = [this](const Lobby& lobby, HalvexMessageBase& news) {
        for (const Guid& seat : *lobby.Slots)
            if (!seat.IsEmpty()) Push(seat, news);
    };
    On(LobbyCalls::OnlinePlayers, [=, this](const Guid&, const EmptySignal&) {
        PlayerListReplySignal reply;
        reply.Players.emplace();
        for (const auto& [id, account] : People.All())
            if (IsOnline(id)) reply.Players->push_back(describe(id));
        return reply;
    });
    On(LobbyCalls::SetLookingForGame, [=](const Guid& account, const BoolSignal& isLooking) {
        lobbies->Looking[account] = isLooking.Value;
        return EmptySignal();
    });

    // Lists

    const auto list = [=](const std::function<bool(const Lobby&)>& isWanted) {
        CompactLobbyListReplySignal reply;
        reply.Lobbys.emplace();
        for (const auto& [id, lobby] : lobbies->Open)
            if (isWanted(lobby)) reply.Lobbys->emplace_back(lobby);
        return reply;
    };
    const auto isPublic = [](const Lobby& lobby) { return lobby.OpenForPublic; };
    const auto isOf = [](const Guid& account) {
        return [account](const Lobby& lobby) { return Contains(*lobby.Slots, account); };
    };
    On(LobbyCalls::PublicLobbys, [=](const Guid&, const EmptySignal&) { return list(isPublic); });
    On(LobbyCalls::MyLobbys, [=](const Guid& account, const EmptySignal&) { return list(isOf(account)); });
    On(LobbyCalls::FilterPublicLobbys, [=](const Guid&, const LobbyFilterSignal& filter) {
        return list([&](const Lobby& lobby) {
            const int seats = static_cast<int>(lobby.Slots->size());
            return lobby.OpenForPublic && (!filter.FilterType || lobby.GameType == filter.Type) &&
                   (!filter.FilterFastMode || lobby.FastMode == filter.FastMode) && seats >= filter.MinSlots &&
                   (filter.MaxSlots == 0 || seats <= filter.MaxSlots) &&
                   (!filter.HideFull || Contains(*lobby.Slots, Guid::Empty));
        });
    });
    On(LobbyCalls::LobbysInfo, [=, this](const Guid& account, const EmptySignal&) {
        LobbysInfoReplySignal reply;
        reply.OnlinePlayersCount = static_cast<int>(peers_.size());
        reply.PublicLobbysCount = static_cast<int>(list(isPublic).Lobbys->size());
        reply.MyLobbysCount = static_cast<int>(list(isOf(account)).Lobbys->size());
        return reply;
    });

    // One lobby

    On(LobbyCalls::CreateLobby, [=, this](const Guid& account, const LobbySetupSignal& setup) {
        Lobby lobby(account, setup.Name, setup.Type, setup.FastMode, setup.OpenForPublic, setup.SlotCount, setup.MinRP,
                    setup.MaxRP, setup.Autostart, setup.GameSettings, Games.UtcNow());
        if (lobby.Id.IsEmpty()) lobby.Id = Guid::NewGuid();
        lobby.ChatThread.emplace();
        return describeLobby(lobbies->Open[lobby.Id] = lobby);
    });
    On(LobbyCalls::Lobby, [=](const Guid&, const GuidSignal& id) { return describeLobby(lobbies->Find(id.Guid)); });
    On(LobbyCalls::SetLobbyGameSettings, [=](const Guid&, const LobbyGameSettingsSignal& signal) {
        Lobby& lobby = lobbies->Find(signal.LobbyId);
        lobby.GameSettings = signal.GameSettings;
        NotifyLobbyGameSettingsUpdatedMessage news;
        news.LobbyId = signal.LobbyId;
        news.GameSettings = signal.GameSettings;
        tell(lobby, news);
        return EmptySignal();
    });
    const auto setSlot = [=](const Guid& account, const LobbySlotSignal& signal) {
        Lobby& lobby = lobbies->Find(signal.LobbyId);
        Guid& seat = lobby.Slots->at(static_cast<std::size_t>(signal.SlotIndex));
        if (seat != signal.OldPlayerId) throw std::runtime_error("Somebody was faster");
        seat = signal.NewPlayerId;
        NotifyLobbySlotUpdatedMessage news;
        news.SourceId = account;
        news.LobbyId = signal.LobbyId;
        news.SlotIndex = signal.SlotIndex;
        news.OldPlayerId = signal.OldPlayerId;
        news.NewPlayerId = signal.NewPlayerId;
        news.Reservation = signal.Reservation;
        if (!seat.IsEmpty()) news.Player = describe(seat);
        tell(lobby, news);
        return IntegerSignal(signal.SlotIndex);
    };
    On(LobbyCalls::SetLobbySlot, setSlot);
    On(LobbyCalls::QuitLobby, [=](const Guid& account, const GuidSignal& id) {
        const std::vector<Guid> seats = *lobbies->Find(id.Guid).Slots;
        for (std::size_t i = 0; i < seats.size(); ++i)
            if (seats[i] == account) setSlot(account, {id.Guid, static_cast<int>(i), account, {}, false});
        return EmptySignal();
    });
    On(LobbyCalls::LobbyInvite, [=, this](const Guid& account, const LobbyInviteSignal& signal) {
        NotifyLobbyInviteUpdatedMessage news;
        news.SourceId = account;
        news.LobbyId = signal.LobbyId;
        news.PlayerId = signal.PlayerId;
        news.Cancelled = signal.Cancelled;
        news.Player = describe(signal.PlayerId);
        Push(signal.PlayerId, news);
        return EmptySignal();
    });
    const auto close = [=](const Guid& id, LobbyClosedReason reason) {
        const Lobby lobby = lobbies->Find(id);
        lobbies->Open.erase(id);
        NotifyLobbyClosedMessage news;
        news.LobbyId = id;
        news.Reason = reason;
        tell(lobby, news);
    };
    On(LobbyCalls::CloseLobby, [=](const Guid&, const GuidSignal& id) {
        close(id.Guid, LobbyClosedReason::ClosedByHost);
        return EmptySignal();
    });

    // From a lobby into a game

    On(LobbyCalls::CreateCasualGame, [=, this](const Guid& account, const GuidSignal& id) {
        const Lobby lobby = lobbies->Find(id.Guid);
        CustomGameDescription request;
        request.TurnTimeInMinutes = 1440;
        request.SerializedAdditionalGameData = ToJson(OwnSettings(lobby.GameSettings));
        request.Invitees.emplace();
        for (const Guid& seat : *lobby.Slots)
            if (seat != account && People.Find(seat))
                request.Invitees->push_back(
                    {.HalvexAccountID = seat, .DisplayName = People.Find(seat)->Profile.DisplayName});
        HostedGame& game =
            Games.StartCustomGame({.Id = account, .Name = People.Find(account)->Profile.DisplayName}, request);
        for (const FriendInfo& guest : *request.Invitees) game.SetReady(guest.HalvexAccountID);
        close(id.Guid, LobbyClosedReason::GameStarted);
        GoOnWith(game);
        return GuidSignal(game.State().Id);
    });

    // Chats

    const auto say = [=, this](ChatThread& thread, const Guid& sender, const ChatMessageSignal& signal) {
        ChatThreadMessage line = signal.ChatThreadMessage.value();
        line.Sender = sender;
        line.TimeUTC = Games.UtcNow();
        thread.AddChatMessage(line);
        NotifyNewChatMessage news;
        news.Msg = thread.ChatMessages.back();
        news.TargetType = signal.Target.IsEmpty() ? ChatTargetType::Global : ChatTargetType::Lobby;
        return news;
    };
    On(LobbyCalls::GlobalChat, [=](const Guid&, const EmptySignal&) {
        ChatThreadSignal reply;
        reply.ChatThread = lobbies->Global;
        return reply;
    });
    On(LobbyCalls::SendGlobalChatMessage, [=, this](const Guid& account, const ChatMessageSignal& signal) {
        NotifyNewChatMessage news = say(lobbies->Global, account, signal);
        for (const auto& [id, person] : People.All()) Push(id, news);
        return EmptySignal();
    });
    On(LobbyCalls::SendLobbyChatMessage, [=](const Guid& account, const ChatMessageSignal& signal) {
        Lobby& lobby = lobbies->Find(signal.Target);
        NotifyNewChatMessage news = say(*lobby.ChatThread, account, signal);
        tell(lobby, news);
        return EmptySignal();
    });

    // Ranked games: two who wait play against each other

    const auto queue = std::make_shared<std::vector<MatchMakingQueueRequest>>();
    const auto leave = [queue](const Guid& account) {
        std::erase_if(*queue, [&](const auto& request) { return request.UserInfo->HalvexId == account; });
    };
    const auto join = [=, this](const Guid& account, int games) {
        leave(account);
        MatchMakingQueueRequest request;
        request.UserInfo = People.Find(account)->Profile;
        request.GamePrefix = "ulvar";
        request.RequestTime = Games.UtcNow();
        request.RequestedGamesCount = games;
        queue->push_back(request);
        MatchMakingQueueJoinedStreamMessage news(Games.UtcNow());
        news.Prefix = "ulvar";
        Push(account, news);
        if (queue->size() < 2) return;

        const std::vector<MatchMakingQueueRequest> pair = std::exchange(*queue, {});
        const auto settings = std::make_shared<UlvarAdditionalData>();
        HostedGame& game = Games.StartRankedGame(pair, settings);
        std::vector<HalvexAccountInfo> players;
        for (const auto& each : pair) players.push_back(*each.UserInfo);
        for (const HalvexAccountInfo& player : players) {
            game.SetReady(player.HalvexId);
            MatchMakedGameCreatedStreamMessage created(game.State().Id, player, players, 1440, "ulvar", settings,
                                                       false);
            Push(player.HalvexId, created);
        }
        GoOnWith(game);
    };
    On(MatchMakingCalls::JoinQueue, [=](const Guid& account, const JoinQueueSignal& signal) {
        join(account, signal.GameRequestCount);
        return EmptySignal();
    });
    On(MatchMakingCalls::FastQueue, [=](const Guid& account, const BoolSignal& isIn) {
        isIn.Value ? join(account, 1) : leave(account);
        return EmptySignal();
    });
    On(MatchMakingCalls::CancelMatchMaking, [=](const Guid& account, const CancelMatchMakingSignal&) {
        leave(account);
        return EmptySignal();
    });
    On(MatchMakingCalls::MatchMakingRequestInfo, [=](const Guid& account, const StringSignal&) {
        const auto own =
            std::ranges::find_if(*queue, [&](const auto& request) { return request.UserInfo->HalvexId == account; });
        return own == queue->end() ? MatchMakingRequestInfoSignal() : MatchMakingRequestInfoSignal(*own);
    });
}

}  // namespace ulvar
