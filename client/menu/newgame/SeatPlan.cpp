/*
 * Keeps track of who sits where, using places in Candidates and Seats instead of pointers. A seat
 * is free if its Sitter is -1, and its faction then means nothing, so the checks here look at the
 * sitter first. Sit and Move also hand out factions, through FreeFaction.
 */
#include "client/menu/newgame/SeatPlan.h"

#include <algorithm>

namespace ulvar {

namespace {

/// The home planet of a faction. Two factions live on each kind of planet.
int PlanetOf(Faction faction) { return static_cast<int>(faction) / 2; }

}  // namespace

// The pointer leads into Candidates and is good only as long as that list isn't changed.
const Candidate* SeatPlan::SitterOn(int seat) const {
    const int sitter = Seats.at(seat).Sitter;
    return sitter < 0 ? nullptr : &Candidates.at(sitter);
}

std::vector<int> SeatPlan::Waiting() const {
    std::vector<int> waiting;
    for (int i = 0; i < static_cast<int>(Candidates.size()); i++) {
        const bool sits = std::ranges::find(Seats, i, &Seat::Sitter) != Seats.end();
        // With the user and a computer seated, the computer is still listed, but the user isn't.
        if (!sits || !Candidates[i].IsUnique()) waiting.push_back(i);
    }
    return waiting;
}

int SeatPlan::Count() const {
    return static_cast<int>(std::ranges::count_if(Seats, [](const Seat& seat) { return seat.Sitter >= 0; }));
}

int SeatPlan::Computers() const {
    return static_cast<int>(std::ranges::count_if(
        Seats, [this](const Seat& seat) { return seat.Sitter >= 0 && Candidates[seat.Sitter].IsComputer(); }));
}

bool SeatPlan::IsOwnSeated() const {
    return std::ranges::any_of(Seats, [this](const Seat& seat) {
        return seat.Sitter >= 0 && Candidates[seat.Sitter].Is == Candidate::Role::Own;
    });
}

int SeatPlan::PlaceFor(int candidate) const {
    const auto find = [this](auto fits) {
        const auto seat = std::ranges::find_if(Seats, fits);
        return seat == Seats.end() ? -1 : static_cast<int>(seat - Seats.begin());
    };
    const int free = find([](const Seat& seat) { return seat.Sitter < 0; });
    if (free >= 0 || !Candidates.at(candidate).IsUnique()) return free;
    // Reached only at a full table, so each Sitter is a valid place here.
    return find([this](const Seat& seat) { return Candidates[seat.Sitter].Is != Candidate::Role::Own; });
}

void SeatPlan::Sit(int candidate, int seat) {
    // The seat is emptied before FreeFaction looks around, so the planet of the player who leaves
    // is free again. With planets 0 and 1 taken by others, the new player gets faction 4.
    Seats.at(seat) = {};
    Seats[seat].Faction = FreeFaction();
    Seats[seat].Sitter = candidate;
}

void SeatPlan::Move(int from, int to) {
    // Without this, a player dropped on the same seat would lose the chosen faction, since Sit
    // gives out a new one.
    if (from == to) return;
    const int sitter = std::exchange(Seats.at(from), {}).Sitter;
    if (sitter >= 0) Sit(sitter, to);
}

bool SeatPlan::HasClash(int seat) const {
    const Seat& own = Seats.at(seat);
    // Seats are compared by address, because two of them can hold equal values. Factions 4 and 5
    // share planet 2 and clash; 5 and 6 don't.
    return own.Sitter >= 0 && std::ranges::any_of(Seats, [&](const Seat& other) {
               return &other != &own && other.Sitter >= 0 && PlanetOf(other.Faction) == PlanetOf(own.Faction);
           });
}

Faction SeatPlan::FreeFaction() const {
    // Steps by 2 to try the first faction of each planet.
    for (int faction = 0; faction < static_cast<int>(Faction::COUNT); faction += 2) {
        const bool isTaken = std::ranges::any_of(Seats, [&](const Seat& seat) {
            return seat.Sitter >= 0 && PlanetOf(seat.Faction) == PlanetOf(static_cast<Faction>(faction));
        });
        if (!isTaken) return static_cast<Faction>(faction);
    }
    return Faction::None;
}

}  // namespace ulvar
