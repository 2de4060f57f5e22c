/*
 * Tells who sits in a lobby and what a user may do at each seat, and applies the platform's
 * changes to seats. ActionsAt sorts a seat into free, computer or person, and then chooses by
 * whether the user is the host. Slots and reservations are two lists that belong together by
 * index. Whole gives a lobby both lists at equal length, and SetSeat, SetInvited and the readers
 * of reservations rely on that.
 */
#include "client/menu/lobby/LobbySeats.h"

#include "client/core/Numbers.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"

#include <algorithm>

namespace ulvar::LobbySeats {

namespace {

using enum SeatAction::Kind;

int LevelOf(const Guid& computer) {
    // A computer's level is its place in AIGuids. An id that isn't there gives the length of that
    // list, not -1.
    return static_cast<int>(std::ranges::find(AIGuids(), computer) - AIGuids().begin());
}

QString DifficultyOf(int level) {
    const QString difficulty = ParameterHolder::AIDifficulties.value(level);
    return difficulty.isEmpty() ? QString() : Translate("Matchmaking/" + difficulty);
}

/// The levels of computers, in the order in which lists show them.
std::vector<int> OfferedLevels() {
    // The configured order comes first, then the levels from its length on. With the order 2, 0, 1
    // and five names the result is 2, 0, 1, 3, 4, so the order must hold exactly the lowest
    // levels, or some are lost or doubled.
    std::vector<int> levels = GameParameters::Current().AiDifficultyOrder;
    const int count = static_cast<int>(ParameterHolder::AINames.size());
    for (int level = static_cast<int>(levels.size()); level < count; level++) levels.push_back(level);
    return levels;
}

std::vector<SeatAction> ActionsAtFreeSeat(const Lobby& lobby, bool isHost, bool isMember) {
    if (!isHost) return {{isMember ? ShowPlayers : Join}};
    std::vector<SeatAction> actions{{ShowPlayers, Translate("LobbyRoom/InvitePlayers"), "friends"},
                                    {Reserve, Translate("LobbyRoom/ReserveSeat"), "lock"}};
    const GameParameters& limits = GameParameters::Current();
    if (lobby.GameType == GameType::Casual && limits.MaxPlayerCount >= 3)
        actions.push_back({Replace, Translate("LobbyRoom/AddComputer"), "computer", {}, AIGuids()[limits.DefaultAi]});
    return actions;
}

std::vector<SeatAction> ActionsAtComputer(const Guid& sitter) {
    std::vector<SeatAction> actions;
    for (const int level : OfferedLevels()) {
        if (level == LevelOf(sitter)) continue;
        const QString text = Translate("LobbyRoom/ChangeComputer").arg(DifficultyOf(level));
        actions.push_back({Replace, text, "computer", sitter, AIGuids().at(level)});
    }
    // Without a next player the empty id takes the seat, which frees it.
    actions.push_back({Replace, Translate("LobbyRoom/RemoveComputer"), "close", sitter});
    return actions;
}

}  // namespace

bool IsComputer(const Guid& seat) { return Contains(AIGuids(), seat); }

Person Computer(const Guid& id) {
    const int level = LevelOf(id);
    return {.Id = QString::fromStdString(id.ToString()),
            .Name = ParameterHolder::AINames.value(level, Translate("LobbyRoom/Computer")),
            .Line = DifficultyOf(level),
            .Role = "computer",
            .Elements = {"avatars/ai_" + QString::number(level)},
            .Rank = RankOfComputer(level),
            .IsOnline = true};
}

// The result is a view into the lobby's own list, so it is valid only as long as that list lives
// and keeps its size.
std::span<const Guid> Of(const Lobby& lobby) {
    const auto most = static_cast<std::size_t>(GameParameters::Current().MaxPlayerCount);
    return std::span(*lobby.Slots).first(std::min(lobby.Slots->size(), most));
}

int Find(const Guid& id, const Lobby& lobby) {
    const std::span<const Guid> seats = Of(lobby);
    const auto seat = std::ranges::find(seats, id);
    return seat == seats.end() ? -1 : static_cast<int>(seat - seats.begin());
}

bool IsMember(const Guid& user, const Lobby& lobby) {
    const int seat = Find(user, lobby);
    // A seat of -1 must be ruled out first, because it is no index for the reservations.
    return seat >= 0 && !lobby.Reservation->at(seat);
}

int Reservations(const Lobby& lobby) { return static_cast<int>(std::ranges::count(*lobby.Reservation, true)); }

int PeopleIn(const Lobby& lobby) {
    const auto isPerson = [](const Guid& seat) { return !seat.IsEmpty() && !IsComputer(seat); };
    // A reserved seat already holds the id of the invited player. With the host, one invited
    // player, a computer and a free seat, two people are counted and one reservation is taken off,
    // which leaves 1.
    return static_cast<int>(std::ranges::count_if(Of(lobby), isPerson)) - Reservations(lobby);
}

std::vector<SeatAction> ActionsAt(int seat, const Lobby& lobby, const Guid& user) {
    const Guid& sitter = lobby.Slots->at(seat);
    const bool isHost = lobby.Host == user;
    if (sitter.IsEmpty()) return ActionsAtFreeSeat(lobby, isHost, IsMember(user, lobby));
    if (IsComputer(sitter)) return isHost ? ActionsAtComputer(sitter) : std::vector<SeatAction>();
    if (!isHost || sitter == user) return {{ShowProfile, {}, {}, sitter}};
    const bool isReserved = lobby.Reservation->at(seat);
    // Cancelling a reservation and kicking a player are the same action, and just the text
    // differs.
    return {{ShowProfile, Translate("LobbyRoom/ViewProfile"), "person", sitter},
            {Replace, Translate(isReserved ? "LobbyRoom/CancelReservation" : "LobbyRoom/Kick"), "close", sitter}};
}

Lobby Whole(Lobby lobby) {
    // Copying the lobby copies only the shared pointers, so new lists are made here. Otherwise a
    // change would reach the lobby from which the copy came.
    lobby.Slots = std::make_shared<std::vector<Guid>>(lobby.Slots ? *lobby.Slots : std::vector<Guid>());
    lobby.Reservation =
        std::make_shared<std::vector<bool>>(lobby.Reservation ? *lobby.Reservation : std::vector<bool>());
    lobby.Reservation->resize(lobby.Slots->size());
    if (!lobby.Invites) lobby.Invites.emplace();
    return lobby;
}

bool SetSeat(Lobby& lobby, const NotifyLobbySlotUpdatedMessage& change) {
    // A negative index becomes a huge number here, so the one comparison below rules out both
    // ends.
    const auto index = static_cast<std::size_t>(change.SlotIndex);
    if (index >= lobby.Slots->size()) return false;
    Guid& sitter = lobby.Slots->at(index);
    // If the lobby was loaded after the change, the new player is there already.
    if (sitter != change.OldPlayerId && sitter != change.NewPlayerId) return false;
    sitter = change.NewPlayerId;
    lobby.Reservation->at(index) = change.Reservation;
    // A reservation is an invitation too, and a player who sits down needs none.
    if (change.OldPlayerId != change.NewPlayerId) SetInvited(lobby, change.OldPlayerId, false);
    // When an invited player sits down on the reserved seat, the old and the new id are equal and
    // the reservation is off, so this line takes the invitation away.
    if (!change.NewPlayerId.IsEmpty()) SetInvited(lobby, change.NewPlayerId, change.Reservation);
    return true;
}

void SetInvited(Lobby& lobby, const Guid& player, bool isInvited) {
    // Erasing first keeps a player from being in the list twice.
    std::erase(*lobby.Invites, player);
    if (isInvited) lobby.Invites->push_back(player);
}

}  // namespace ulvar::LobbySeats
