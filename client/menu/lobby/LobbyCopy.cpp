/*
 * Rebuilds a lobby from the last loaded state and a list of later changes. Messages and the user's
 * own invitations go through Add, which applies them to now_ and stores them. Ask counts the
 * stored changes that the coming answer will contain; Take drops those and replays the rest on the
 * new state. End settles a numbered change, and a refusal causes a replay without it. A wanted
 * seat waits in askedSeat_ until a message or GetSeat brings its index.
 */
#include "client/menu/lobby/LobbyCopy.h"

#include <algorithm>

namespace ulvar {

namespace {

/// A lobby with complete lists that the copy can change. Shared lists are copied.
Lobby Whole(Lobby lobby) {
    // Replay starts from loaded_ each time, so the copy needs vectors of its own. With shared
    // ones, changes to now_ would alter loaded_ too.
    lobby.Slots = std::make_shared<std::vector<Guid>>(lobby.Slots ? *lobby.Slots : std::vector<Guid>());
    lobby.Reservation =
        std::make_shared<std::vector<bool>>(lobby.Reservation ? *lobby.Reservation : std::vector<bool>());
    // Both lists use the same index. With equal lengths, a check against the number of slots is
    // enough for both.
    lobby.Reservation->resize(lobby.Slots->size());
    if (!lobby.Invites) lobby.Invites.emplace();
    return lobby;
}

void SetInvited(Lobby& lobby, const Guid& player, bool isInvited) {
    if (Contains(*lobby.Invites, player) == isInvited) return;
    std::erase(*lobby.Invites, player);
    if (isInvited) lobby.Invites->push_back(player);
}

/// Updates the invitations after a change of seats. A reservation is an invitation too, and a player who sits down
/// needs none.
void InviteBySeat(Lobby& lobby, const NotifyLobbySlotUpdatedMessage& change) {
    // If a player takes the seat that was reserved for them, both ids are equal, and the next line
    // alone ends the invitation.
    if (change.OldPlayerId != change.NewPlayerId) SetInvited(lobby, change.OldPlayerId, false);
    if (!change.NewPlayerId.IsEmpty()) SetInvited(lobby, change.NewPlayerId, change.Reservation);
}

}  // namespace

// The whole lobby

void LobbyCopy::Ask() {
    const auto isOpen = [](const Event& event) { return event.Number != 0; };
    // Changes with the numbers 0, 0, 3, 0 give 2. The last one stays behind the open change 3, so
    // that both are replayed in their order. A refused change lies behind the counted ones, so
    // erasing it leaves known_ right.
    known_ = static_cast<std::size_t>(std::ranges::find_if(events_, isOpen) - events_.begin());
}

void LobbyCopy::Take(Lobby lobby, const std::vector<LobbyPlayer>& people) {
    loaded_ = std::move(lobby);
    // The chat keeps its thread itself, which may be long.
    loaded_->ChatThread.reset();
    events_.erase(events_.begin(), events_.begin() + static_cast<std::ptrdiff_t>(std::exchange(known_, 0)));
    for (const LobbyPlayer& player : people) Remember(player);
    Replay();
}

void LobbyCopy::Replay() {
    if (!loaded_) return;
    now_ = Whole(*loaded_);
    for (const Event& event : events_) event.Happen(*now_);
}

int LobbyCopy::Add(Event event) {
    if (now_) event.Happen(*now_);
    events_.push_back(std::move(event));
    return events_.back().Number;
}

const LobbyPlayer* LobbyCopy::Find(const Guid& player) const {
    const auto known = people_.find(player);
    return known == people_.end() ? nullptr : &known->second;
}

void LobbyCopy::Remember(const std::optional<LobbyPlayer>& player) {
    if (player) people_[player->Id] = *player;
}

// Pushed messages

bool LobbyCopy::Hear(const NotifyLobbySlotUpdatedMessage& message) {
    const bool isOwn = message.SourceId == user_;
    const auto fits = [=](const Lobby& lobby) {
        // A negative index turns into a huge one and fails the check below.
        const auto index = static_cast<std::size_t>(message.SlotIndex);
        return index < lobby.Slots->size() && (isOwn || lobby.Slots->at(index) == message.OldPlayerId);
    };
    // The message has overtaken the answer to the request, so GetSeat must find nothing left to
    // apply.
    if (isOwn && askedSeat_ && askedSeat_->NewPlayerId == message.NewPlayerId) askedSeat_.reset();
    // This has to be found out before Add, which puts the new player into the seat.
    const bool isExpected = !now_ || fits(*now_);
    Remember(message.Player);
    // The event holds copies of the message and the check, because it can run again in a replay,
    // on another state. Invitations change even if the seat doesn't fit.
    Add({[=](Lobby& lobby) {
        InviteBySeat(lobby, message);
        if (!fits(lobby)) return;
        lobby.Slots->at(message.SlotIndex) = message.NewPlayerId;
        lobby.Reservation->at(message.SlotIndex) = message.Reservation;
    }});
    return isExpected;
}

void LobbyCopy::Hear(const NotifyLobbyInviteUpdatedMessage& message) {
    // The copy has the user's own changes already. The message tells their order among the other changes.
    if (message.SourceId != message.PlayerId && message.SourceId != user_) return;
    Remember(message.Player);
    Add({[=](Lobby& lobby) { SetInvited(lobby, message.PlayerId, !message.Cancelled); }});
}

void LobbyCopy::Hear(const NotifyLobbyGameSettingsUpdatedMessage& message) {
    Add({[settings = message.GameSettings](Lobby& lobby) { lobby.GameSettings = settings; }});
}

// The user's own changes

int LobbyCopy::Invite(const LobbyPlayer& player) {
    Remember(player);
    return Add({[id = player.Id](Lobby& lobby) { SetInvited(lobby, id, true); }, ++lastNumber_});
}

int LobbyCopy::CancelInvitation(const Guid& player) {
    return Add({[=](Lobby& lobby) { SetInvited(lobby, player, false); }, ++lastNumber_});
}

void LobbyCopy::End(int change, bool isAccepted) {
    const auto event = std::ranges::find(events_, change, &Event::Number);
    if (event == events_.end()) return;
    if (isAccepted) {
        event->Number = 0;
    } else {
        // Later changes may build on the refused one, so it isn't undone in place: the lobby is
        // built anew without it.
        events_.erase(event);
        Replay();
    }
}

void LobbyCopy::AskForSeat(const LobbySlotSignal& change, const std::optional<LobbyPlayer>& player) {
    askedSeat_.emplace();
    askedSeat_->SourceId = user_;
    askedSeat_->OldPlayerId = change.OldPlayerId;
    askedSeat_->NewPlayerId = change.NewPlayerId;
    askedSeat_->Reservation = change.Reservation;
    askedSeat_->Player = player;
}

void LobbyCopy::GetSeat(int index) {
    // The message about the seat came before this answer.
    if (!askedSeat_) return;
    // The request is emptied before Hear runs. Its source is the user, so the change fits whoever
    // sits there in the copy.
    NotifyLobbySlotUpdatedMessage change = *std::exchange(askedSeat_, {});
    change.SlotIndex = index;
    Hear(change);
}

}  // namespace ulvar
