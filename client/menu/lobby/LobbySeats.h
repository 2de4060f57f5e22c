#pragma once

#include "client/menu/people/Person.h"

#include <span>

namespace ulvar {

/// A seat of an open lobby, and who sits there. A free one has a sitter without an id.
struct LobbySeat {
    Q_GADGET
    Q_PROPERTY(ulvar::Person sitter MEMBER Sitter)
    Q_PROPERTY(bool reserved MEMBER IsReserved)
    Q_PROPERTY(bool chosen MEMBER IsChosen)

public:
    Person Sitter;
    /// Whoever it is has not come yet.
    bool IsReserved = false;
    /// The next player chosen from the list gets it.
    bool IsChosen = false;
    bool operator==(const LobbySeat&) const = default;
};

/// Something that the user can do with a seat.
struct SeatAction {
    enum class Kind { Join, ShowPlayers, Reserve, ShowProfile, Replace };

    Kind Does{};
    /// What the seat's menu calls it. Without a word it needs no menu: a click does it.
    QString Text;
    QString Sign;
    /// Who sits there, and who is to: nobody has the empty id.
    Guid Sitter;
    Guid Next;
    bool operator==(const SeatAction&) const = default;
};

/// Who does what in a lobby. Computer players have the six ids of `AIGuids`.
namespace LobbySeats {

bool IsComputer(const Guid& seat);
Person Computer(const Guid& id);

/// The seats that a lobby can have here, whatever the platform says.
std::span<const Guid> Of(const Lobby& lobby);
/// -1 when nobody with this id sits there.
int Find(const Guid& id, const Lobby& lobby);
/// Has a seat, and not just a reservation.
bool IsMember(const Guid& user, const Lobby& lobby);
int Reservations(const Lobby& lobby);
/// People who have come.
int PeopleIn(const Lobby& lobby);

std::vector<SeatAction> ActionsAt(int seat, const Lobby& lobby, const Guid& user);

}  // namespace LobbySeats
}  // namespace ulvar
