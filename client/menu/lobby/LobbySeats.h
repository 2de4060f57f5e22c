#pragma once

#include "client/menu/people/Person.h"
#include "rules/protocol/LobbyMessages.h"
#include "rules/protocol/LobbySignals.h"

#include <span>

namespace ulvar {

/// A seat of an open lobby, with its player. The player of a free seat has no id.
struct LobbySeat {
    Q_GADGET
    Q_PROPERTY(ulvar::Person sitter MEMBER Sitter)
    Q_PROPERTY(bool reserved MEMBER IsReserved)
    Q_PROPERTY(bool chosen MEMBER IsChosen)
    Q_PROPERTY(bool changing MEMBER IsChanging)

public:
    Person Sitter;
    /// Whether the seat is reserved for the player, who has not joined yet.
    bool IsReserved = false;
    /// Whether the seat is for the player whom the user chooses next from the list.
    bool IsChosen = false;
    /// Whether the platform has still to answer a change of this seat.
    bool IsChanging = false;
    bool operator==(const LobbySeat&) const = default;
};

struct SeatAction {
    enum class Kind { Join, ShowPlayers, Reserve, ShowProfile, Replace };

    Kind Does{};
    /// The text in the seat's menu. An action without a text needs no menu, and is done by a click on the seat.
    QString Text;
    QString Sign;
    /// The player on the seat, and the player who gets it. The empty id stands for nobody.
    Guid Sitter;
    Guid Next;
    bool operator==(const SeatAction&) const = default;
};

/// The seats of a lobby, and what the user can do with them. Computer players have the six ids of `AIGuids`.
namespace LobbySeats {

bool IsComputer(const Guid& seat);
Person Computer(const Guid& id);

/// The lobby's seats. A lobby with more seats than this game allows is cut short.
std::span<const Guid> Of(const Lobby& lobby);
/// The seat of this player; -1 if there is none.
int Find(const Guid& id, const Lobby& lobby);
/// Whether the user has a seat, and not just a reservation.
bool IsMember(const Guid& user, const Lobby& lobby);
int Reservations(const Lobby& lobby);
/// The number of players who have joined, without computers.
int PeopleIn(const Lobby& lobby);

std::vector<SeatAction> ActionsAt(int seat, const Lobby& lobby, const Guid& user);

/// A copy of the lobby with lists of its own, none of which is missing.
Lobby Whole(Lobby lobby);
/// Changes a seat as the platform tells. False if the seat's player is another one than the message says.
bool SetSeat(Lobby& lobby, const NotifyLobbySlotUpdatedMessage& change);
void SetInvited(Lobby& lobby, const Guid& player, bool isInvited);

}  // namespace LobbySeats
}  // namespace ulvar
