#pragma once

#include "rules/model/Vocabulary.h"
#include "rules/protocol/AccountRecords.h"

#include <QString>
#include <vector>

namespace ulvar {

/// A player who can get a seat in a new game.
struct Candidate {
    enum class Role { Own, Guest, Computer, Friend };

    Role Is{};
    QString Name;
    /// The text below the name in lists.
    QString Detail;
    /// The name in the game. For a computer it contains the difficulty.
    QString GameName;
    /// The level of a computer, from 1; 0 for all others.
    int Strength = 0;
    /// The player's account, for games on the platform.
    FriendInfo Account;

    /// Whether the player can have only one seat. Guests and computers can have any number of seats.
    bool IsUnique() const { return Is == Role::Own || Is == Role::Friend; }
    bool IsComputer() const { return Is == Role::Computer; }
};

/// The seats of a new game, and the candidates for them. Both are named by their places in `Candidates` and `Seats`.
class SeatPlan {
public:
    struct Seat {
        /// The player on the seat; -1 for a free one.
        int Sitter = -1;
        /// The player's faction. It counts only if the user chooses the factions.
        ulvar::Faction Faction{};
    };

    SeatPlan() = default;
    SeatPlan(int seats, std::vector<Candidate> candidates) : Candidates(std::move(candidates)), Seats(seats) {}

    std::vector<Candidate> Candidates;
    std::vector<Seat> Seats;

    const Candidate* SitterOn(int seat) const;
    /// The candidates who can get a seat: all but those who have one and can't have another.
    std::vector<int> Waiting() const;
    int Count() const;
    int Computers() const;
    bool IsOwnSeated() const;

    /// The seat for a candidate who is sent without a place: the first free one. At a full table, the user and friends
    /// get the first seat on which the user doesn't sit; all others get none, which is -1.
    int PlaceFor(int candidate) const;
    /// Gives a candidate a seat, with a faction from a planet that no other player has. The player who had the seat
    /// loses it.
    void Sit(int candidate, int seat);
    void Move(int from, int to);
    void GetUp(int seat) { Seats.at(seat) = {}; }

    /// Whether another player has a faction from the same planet. The rules don't allow that.
    bool HasClash(int seat) const;

private:
    ulvar::Faction FreeFaction() const;
};

}  // namespace ulvar
