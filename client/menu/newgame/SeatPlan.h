#pragma once

#include "rules/model/Vocabulary.h"
#include "rules/protocol/AccountRecords.h"

#include <QString>
#include <vector>

namespace ulvar {

/// Somebody who can sit down at a new game.
struct Candidate {
    enum class Role { Own, Guest, Computer, Friend };

    Role Is{};
    QString Name;
    /// What lists say below the name.
    QString Detail;
    /// The name in the game, if that says more.
    QString GameName;
    /// Of a computer player, from 1 on.
    int Strength = 0;
    /// Who it is on the platform, for games that are played there.
    FriendInfo Account;

    /// Guests and computers can sit down as often as there are seats.
    bool IsUnique() const { return Is == Role::Own || Is == Role::Friend; }
    bool IsComputer() const { return Is == Role::Computer; }
};

/// Who sits where at a new game, and who could still sit down. Numbers are places in `Candidates` and `Seats`.
class SeatPlan {
public:
    struct Seat {
        /// Nobody: -1.
        int Sitter = -1;
        /// Counts where factions are assigned.
        ulvar::Faction Faction{};
    };

    SeatPlan() = default;
    SeatPlan(int seats, std::vector<Candidate> candidates) : Candidates(std::move(candidates)), Seats(seats) {}

    std::vector<Candidate> Candidates;
    std::vector<Seat> Seats;

    const Candidate* SitterOn(int seat) const;
    /// All but those who have left the list for a seat.
    std::vector<int> Waiting() const;
    int Count() const;
    int Computers() const;
    bool IsOwnSeated() const;

    /// Where somebody goes who is sent without a place: to the first free seat. At a full table only somebody unique
    /// finds one, that of the first other than the own player. Nowhere: -1.
    int PlaceFor(int candidate) const;
    /// Whoever sat there gets up. The newcomer gets a faction of a planet that nobody has.
    void Sit(int candidate, int seat);
    void Move(int from, int to);
    void GetUp(int seat) { Seats.at(seat) = {}; }

    /// Two factions of one planet cannot play together.
    bool HasClash(int seat) const;

private:
    ulvar::Faction FreeFaction() const;
};

}  // namespace ulvar
