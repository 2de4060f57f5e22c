/*
 * Keeps the open lobbies in rooms_, each with the accounts that watch it, and changes them on
 * behalf of an account. A change finds its room, passes its Require checks, alters the lobby and
 * then goes out as news through Tell to the watchers. The checks throw, so they have to stand
 * before the first change. A lobby leaves through End, either closed by its host or turned into a
 * game by StartGame, and references to its room are invalid from then on. Chat lines for lobbies
 * and for the global thread share AddLine.
 */
#include "tests/platform/Lobbies.h"

#include "client/core/Numbers.h"
#include "client/core/ParameterHolder.h"
#include "rules/base/HalvexConstants.h"
#include "tests/platform/GameStarts.h"

namespace ulvar {

namespace {

bool IsComputer(const Guid& seat) { return Contains(AIGuids(), seat); }

void Require(bool isSo, const char* otherwise) {
    if (!isSo) throw std::runtime_error(otherwise);
}

const UlvarAdditionalData& Playable(const std::shared_ptr<IAdditionalGameData>& settings) {
    // A null pointer fails this cast just as settings of another type do, so both end in the same
    // refusal.
    const auto* own = dynamic_cast<const UlvarAdditionalData*>(settings.get());
    Require(own, "The game can't be played with these settings");
    return *own;
}

// Gives the first seat that holds the id, or the number of seats if none does. Callers have to
// compare the result with the size before using it as an index.
std::size_t SeatOf(const Guid& id, const Lobby& lobby) {
    return static_cast<std::size_t>(std::ranges::find(*lobby.Slots, id) - lobby.Slots->begin());
}

FriendInfo ComputerSeat(const Guid& seat) {
    const auto level = static_cast<int>(std::ranges::find(AIGuids(), seat) - AIGuids().begin());
    // Levels count from one while the list of ids counts from zero: the first computer id gives
    // index 0 and AiLevel 1.
    return {.IsAI = true,
            .AiLevel = level + 1,
            .DisplayName = ParameterHolder::AINames.value(level, "Computer").toStdString()};
}

}  // namespace

bool Lobbies::IsMember(const Guid& account, const Lobby& lobby) {
    const std::size_t seat = SeatOf(account, lobby);
    // A seat that is merely reserved for somebody doesn't make them a member.
    return seat < lobby.Slots->size() && !lobby.Reservation->at(seat);
}

std::vector<const Lobby*> Lobbies::All() const {
    std::vector<const Lobby*> all;
    for (const auto& [id, room] : rooms_) all.push_back(&room.Lobby);
    return all;
}

LobbyPlayer Lobbies::Describe(const Guid& id) const {
    const Account* account = platform_.People.Find(id);
    if (!account) return {.Id = id};
    return {.Id = id,
            .Name = account->Profile.DisplayName,
            .AvatarElements = account->Profile.AvatarElements,
            .AvatarRank = account->Profile.AvatarRank,
            .Avatar = account->Profile.ProfilePicUrl,
            .Frame = account->Profile.FramePicUrl,
            .Online = platform_.IsOnline(id),
            .LookingForGame = account->IsLookingForGame};
}

std::vector<LobbyPlayer> Lobbies::PeopleOf(const Lobby& lobby) const {
    // The set lists somebody who has a reserved seat and an invitation just once. Ids without an
    // account, such as that of a free seat, drop out below.
    std::set<Guid> ids(lobby.Slots->begin(), lobby.Slots->end());
    ids.insert(lobby.Invites->begin(), lobby.Invites->end());
    std::vector<LobbyPlayer> people;
    for (const Guid& id : ids)
        if (platform_.People.Find(id)) people.push_back(Describe(id));
    return people;
}

// The reference stays valid while other lobbies come and go, since a map doesn't move its entries.
// It ends with the lobby itself.
Lobbies::Room& Lobbies::Find(const Guid& lobby) {
    const auto found = rooms_.find(lobby);
    Require(found != rooms_.end(), "There is no such lobby");
    return found->second;
}

void Lobbies::Tell(const Room& room, HalvexMessageBase& news, const Guid& alsoTo) {
    // Works on a copy of the watchers, so the additional receiver doesn't become one, and gets the
    // news once even when watching already.
    std::set<Guid> receivers = room.Watchers;
    if (!alsoTo.IsEmpty()) receivers.insert(alsoTo);
    for (const Guid& receiver : receivers) platform_.Push(receiver, news);
}

void Lobbies::TellOfInvitation(const Room& room, const Guid& source, const Guid& player, bool isCancelled) {
    NotifyLobbyInviteUpdatedMessage news;
    news.SourceId = source;
    news.LobbyId = room.Lobby.Id;
    news.PlayerId = player;
    news.Cancelled = isCancelled;
    news.Player = Describe(player);
    // The player concerned is named as a receiver because somebody newly invited may not be
    // watching the lobby yet.
    Tell(room, news, player);
}

// From its opening to its end

const Lobby& Lobbies::Create(const Guid& host, const LobbySetupSignal& setup) {
    const auto isHosted = [&](const auto& room) { return room.second.Lobby.Host == host; };
    // Counted before the new lobby is added, so a host with two may open a third and one with
    // three is refused.
    Require(std::ranges::count_if(rooms_, isHosted) < MostHosted, "Nobody hosts more than three lobbies");
    Require(setup.SlotCount >= 2 && setup.SlotCount <= MostSeats, "A lobby has two to four seats");
    Require(setup.Type == GameType::Ranked || setup.Type == GameType::Casual, "Lobbies have no games of this kind");

    Lobby lobby(host, setup.Name, setup.Type, setup.FastMode, setup.OpenForPublic, setup.SlotCount, setup.MinRP,
                setup.MaxRP, setup.Autostart, setup.GameSettings, platform_.Games.UtcNow());
    lobby.ChatThread->ChatThreadId = "lobbychat" + lobby.Id.ToString();
    // Within a millisecond, too, the order in which they were opened is known.
    lastCreated_ = std::max(lobby.Created.Ticks, lastCreated_ + 1);
    // If two lobbies are created at tick 500, the first keeps 500 and the second gets 501. Sorting
    // by age relies on these values being distinct.
    lobby.Created.Ticks = lastCreated_;
    // Copied first, because the lobby is moved into the map in the next statement.
    const Guid id = lobby.Id;
    return (rooms_[id] = {std::move(lobby), {host}}).Lobby;
}

const Lobby& Lobbies::Watch(const Guid& account, const Guid& lobby) {
    Room& room = Find(lobby);
    // A reserved seat is enough to look into a private lobby, as the seats are searched without
    // regard to reservations.
    Require(room.Lobby.OpenForPublic || Contains(*room.Lobby.Slots, account) || IsInvited(account, room.Lobby),
            "This lobby is private");
    room.Watchers.insert(account);
    return room.Lobby;
}

void Lobbies::StopWatching(const Guid& account, const Guid& lobby) {
    if (const auto room = rooms_.find(lobby); room != rooms_.end()) room->second.Watchers.erase(account);
}

void Lobbies::Close(const Guid& account, const Guid& lobby) {
    Require(Find(lobby).Lobby.Host == account, "Only the host closes a lobby");
    End(lobby, LobbyClosedReason::ClosedByHost);
}

void Lobbies::End(const Guid& lobby, LobbyClosedReason reason) {
    // The lobby must exist, or there is no node to take the room from; both callers have looked it
    // up with Find. The room is out of the map before the news goes out, yet its watchers are
    // still at hand to receive it.
    const Room room = std::move(rooms_.extract(lobby).mapped());
    NotifyLobbyClosedMessage news;
    news.LobbyId = lobby;
    news.Reason = reason;
    Tell(room, news);
}

Guid Lobbies::Start(const Guid& account, const Guid& lobby, GameType type) {
    const Lobby& wanted = Find(lobby).Lobby;
    Require(wanted.Host == account, "Only the host starts the game");
    Require(wanted.GameType == type, "This lobby is for another kind of game");
    return StartGame(lobby, LobbyClosedReason::GameStarted);
}

// Everything that can be refused here is checked before the game is made, so a refusal leaves the
// lobby open as it was. Both the host's start and the automatic one come through here.
Guid Lobbies::StartGame(const Guid& id, LobbyClosedReason reason) {
    const Lobby& lobby = Find(id).Lobby;
    std::vector<Guid> people;
    std::vector<FriendInfo> seats;
    for (std::size_t i = 0; i < lobby.Slots->size(); ++i) {
        const Guid& seat = lobby.Slots->at(i);
        // Free and reserved seats don't hold up a start by hand: a lobby of four with two people,
        // one reservation and one free seat becomes a game for two.
        if (seat.IsEmpty() || lobby.Reservation->at(i)) continue;
        if (!IsComputer(seat)) people.push_back(seat);
        seats.push_back(IsComputer(seat) ? ComputerSeat(seat) : GameStarts::SeatFor(platform_, seat));
    }
    // Computers don't count towards the two, so one person with three computers is refused.
    Require(people.size() >= 2, "Two people are needed");
    // A copy, since the lobby that owns the settings is destroyed by End further down. The same
    // goes for isFast.
    const UlvarAdditionalData settings = Playable(lobby.GameSettings);
    Require(BackendGameLogicController::IsSetupValid(settings), "No auction with assigned factions");

    const bool isFast = lobby.FastMode;
    const int minutes = isFast ? GameStarts::FastMinutes : GameStarts::UsualMinutes;
    // A ranked game takes just the people, while a casual one takes the seats with their
    // computers. RequireMayChange keeps computers out of ranked lobbies, so nobody is lost by
    // this.
    HostedGame& game =
        lobby.GameType == GameType::Ranked
            ? GameStarts::StartRanked(platform_, HalvexConstants::CustomGameMatchMakerId, people, settings, minutes)
            : GameStarts::StartCasual(platform_, lobby.Host, seats, settings, minutes);
    // From here on the reference to the lobby is dangling. Its watchers hear that it has closed
    // before the players hear of the match and the start.
    End(id, reason);
    if (isFast) GameStarts::TellOfMatch(platform_, game, false);
    GameStarts::TellOfStart(platform_, game);
    return game.State().Id;
}

// What its people change

void Lobbies::RequireMayJoin(const Guid& account, const Lobby& lobby) const {
    // An invitation opens private lobbies and also lifts the limits on rating, so it has to be
    // looked at first.
    if (IsInvited(account, lobby)) return;
    Require(lobby.OpenForPublic, "This lobby is private");
    // Equal limits mean no limit: with 0 and 0 everybody may join, whereas 900 and 1200 admit
    // ratings from 900 up to and including 1200.
    if (lobby.MinRP == lobby.MaxRP) return;
    const int rating = platform_.Games.Records().StatisticsOf(account).CurrentELOScore;
    Require(rating >= lobby.MinRP && rating <= lobby.MaxRP, "This lobby is for players of another strength");
}

// Relies on SetSeat having checked that the index is in range and that OldPlayerId really holds
// the seat. Three kinds of change are told apart by the new id: freeing a seat, seating a
// computer, and seating or reserving for a person.
void Lobbies::RequireMayChange(const Guid& account, const Lobby& lobby, const LobbySlotSignal& change) const {
    const Guid& now = change.OldPlayerId;
    const Guid& next = change.NewPlayerId;
    const bool isHost = lobby.Host == account;
    const bool isReserved = lobby.Reservation->at(static_cast<std::size_t>(change.SlotIndex));
    if (next.IsEmpty()) {
        Require(now != lobby.Host, "The host closes the lobby instead");
        // The host may free the seats of others, people may free their own, and members may also
        // take back a reservation, whoever made it.
        Require(isHost || now == account || (isReserved && IsMember(account, lobby)), "Only the host frees this seat");
    } else if (IsComputer(next)) {
        Require(isHost, "Only the host seats computer players");
        Require(lobby.GameType == GameType::Casual, "Computers don't play ranked games");
        // One computer may replace another, which is how its level is changed, but it can't push
        // out a person or a reservation.
        Require(now.IsEmpty() || IsComputer(now), "This seat is taken");
    } else {
        // The same id before and after is how somebody takes the seat that was reserved for them.
        // The next check lets this case pass too, although the id is already among the seats.
        Require(now.IsEmpty() || (now == next && isReserved), "This seat is taken");
        Require(now == next || !Contains(*lobby.Slots, next), "Nobody has two seats");
        if (!change.Reservation) {
            Require(next == account, "Everybody sits down alone");
            return RequireMayJoin(account, lobby);
        }
        Require(isHost || IsMember(account, lobby), "Only those who play reserve seats");
        Require(platform_.People.Find(next), "There is no such player");
    }
}

int Lobbies::SetSeat(const Guid& account, LobbySlotSignal change) {
    Room& room = Find(change.LobbyId);
    Lobby& lobby = room.Lobby;
    // With -1 the seat is found by its present holder. An empty OldPlayerId finds the first free
    // seat: with the host on 0 and nobody on 1 and 2, it gives 1. Somebody with a reservation who
    // asks for a seat this way gets the reserved one instead.
    if (change.SlotIndex == -1) {
        const bool hasReservation = change.OldPlayerId.IsEmpty() && change.NewPlayerId == account &&
                                    Contains(*lobby.Slots, account) && !IsMember(account, lobby);
        if (hasReservation) change.OldPlayerId = account;
        change.SlotIndex = static_cast<int>(SeatOf(change.OldPlayerId, lobby));
    }
    const auto index = static_cast<std::size_t>(change.SlotIndex);
    // The client names whom it believes to sit there, so a change based on an outdated view is
    // refused. An index of -2 becomes a huge unsigned number and fails the range check, as does a
    // search that found nobody.
    Require(index < lobby.Slots->size() && lobby.Slots->at(index) == change.OldPlayerId, "Somebody was faster");
    RequireMayChange(account, lobby, change);

    // Read before the seat is overwritten, because the invitation handling below needs to know
    // what it was.
    const bool wasReserved = lobby.Reservation->at(index);
    lobby.Slots->at(index) = change.NewPlayerId;
    // A reservation holds only for an id with an account, so freeing a seat or giving it to a
    // computer clears the mark even if the client sets it.
    lobby.Reservation->at(index) = change.Reservation && platform_.People.Find(change.NewPlayerId);
    lobby.LastModified = platform_.Games.UtcNow();

    NotifyLobbySlotUpdatedMessage news;
    news.SourceId = account;
    news.LobbyId = lobby.Id;
    news.SlotIndex = change.SlotIndex;
    news.OldPlayerId = change.OldPlayerId;
    news.NewPlayerId = change.NewPlayerId;
    news.Reservation = lobby.Reservation->at(index);
    if (platform_.People.Find(change.NewPlayerId)) news.Player = Describe(change.NewPlayerId);
    Tell(room, news);

    // Invitations follow the seats: reserving one invites the player unless that has happened
    // before, and freeing a reserved one withdraws the invitation.
    if (news.Reservation && !IsInvited(change.NewPlayerId, lobby)) {
        lobby.Invites->push_back(change.NewPlayerId);
        TellOfInvitation(room, account, change.NewPlayerId, false);
    } else if (wasReserved && change.NewPlayerId.IsEmpty()) {
        std::erase(*lobby.Invites, change.OldPlayerId);
        TellOfInvitation(room, account, change.OldPlayerId, true);
    } else if (!news.Reservation) {
        // Whoever sits down needs no invitation any more. Clients know that by themselves.
        std::erase(*lobby.Invites, change.NewPlayerId);
    }

    // A reserved seat is filled but not yet taken, so the automatic start waits until its player
    // sits down.
    const bool isFull = !Contains(*lobby.Slots, Guid::Empty) && !Contains(*lobby.Reservation, true);
    if (lobby.Autostart && isFull) {
        try {
            StartGame(change.LobbyId, LobbyClosedReason::Autostart);
        } catch (const std::exception&) {
            // Its host sees why when starting it by hand.
        }
    }
    // StartGame may have removed the lobby, so nothing of room or lobby may be used here; the
    // index comes from the method's own copy of the signal.
    return change.SlotIndex;
}

void Lobbies::Invite(const Guid& account, const LobbyInviteSignal& invitation) {
    Room& room = Find(invitation.LobbyId);
    Lobby& lobby = room.Lobby;
    const Guid& player = invitation.PlayerId;
    // Declining one's own invitation needs no seat in the lobby.
    const bool isOwn = invitation.Cancelled && player == account;
    Require(isOwn || lobby.Host == account || IsMember(account, lobby), "Only those who play invite others");
    // Returns when there is nothing to do: inviting somebody already invited compares true with
    // false, and cancelling an invitation that doesn't exist compares false with true.
    if (IsInvited(player, lobby) != invitation.Cancelled) return;

    if (!invitation.Cancelled) {
        Require(platform_.People.Find(player), "There is no such player");
        Require(!Contains(*lobby.Slots, player), "This player sits here already");
        lobby.Invites->push_back(player);
    } else if (Contains(*lobby.Slots, player)) {
        // Invited and among the seats means that the seat is reserved, since sitting down removes
        // the invitation. Freeing it through SetSeat, with -1 to search for the player, also
        // withdraws the invitation and tells of it.
        SetSeat(account, {lobby.Id, -1, player, {}, false});
        return;
    } else {
        std::erase(*lobby.Invites, player);
    }
    TellOfInvitation(room, account, player, invitation.Cancelled);
}

void Lobbies::SetGameSettings(const Guid& account, const LobbyGameSettingsSignal& change) {
    Room& room = Find(change.LobbyId);
    Require(room.Lobby.Host == account, "Only the host changes the settings");
    // Called for its check alone, which throws before the old settings are replaced.
    Playable(change.GameSettings);
    room.Lobby.GameSettings = change.GameSettings;
    NotifyLobbyGameSettingsUpdatedMessage news;
    news.LobbyId = change.LobbyId;
    news.GameSettings = change.GameSettings;
    Tell(room, news);
}

// Chats

NotifyNewChatMessage Lobbies::AddLine(ChatThread& thread, const Guid& sender, const ChatMessageSignal& message) const {
    // Throws if the signal carries no line. Of the client's line, the thread, sender, author and
    // time are overwritten, so nobody can write under another name or date.
    ChatThreadMessage line = message.ChatThreadMessage.value();
    line.ChatThreadId = thread.ChatThreadId;
    line.Sender = sender;
    line.Author = Describe(sender).Name;
    line.TimeUTC = thread.LastActiveUTC = platform_.Games.UtcNow();
    thread.AddChatMessage(std::move(line));
    NotifyNewChatMessage news;
    news.ChatThreadId = thread.ChatThreadId;
    news.Msg = thread.ChatMessages.back();
    return news;
}

void Lobbies::Say(const Guid& account, const ChatMessageSignal& message) {
    Room& room = Find(message.Target);
    // Sitting in a lobby isn't enough to talk there: who has stopped watching must watch it again
    // first.
    Require(room.Watchers.contains(account), "Only those who look at a lobby talk there");
    NotifyNewChatMessage news = AddLine(*room.Lobby.ChatThread, account, message);
    news.TargetType = ChatTargetType::Lobby;
    Tell(room, news);
}

void Lobbies::SayToAll(const Guid& account, const ChatMessageSignal& message) {
    NotifyNewChatMessage news = AddLine(globalChat_, account, message);
    news.TargetType = ChatTargetType::Global;
    // Goes to every account there is, the sender included, whether or not it watches a lobby.
    for (const auto& [id, person] : platform_.People.All()) platform_.Push(id, news);
}

}  // namespace ulvar
