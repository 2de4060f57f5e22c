#pragma once

#include "rules/board/MapController.h"

/// Chains of satellites that go straight to where they lead. A quick look, for what lies near.
namespace ulvar::MapController {

/// The hexes of a set that one satellite joins to a hex, or else those that two do. No more are looked at.
std::vector<int> AllClosest(int start, const Bitboard& dest, int maxSatellites);

/// The hexes on the straight way from one hex to another, the first one among them, and the satellites it takes. None
/// if it meets `obstacles`.
std::optional<BitboardAndCost> StraightLine(int start, int dest, const Bitboard& obstacles);

/// A straight way to one of the closest hexes past all that is forbidden. `otherNonFed` are buildings that must not be
/// touched: a way that does ends the search.
std::optional<BitboardAndCost> TryStraightLine(int start, const Bitboard& dest, const Bitboard& forbidden,
                                               int maxSatellites, const Bitboard& otherNonFed);

/// Guesses from afar how many satellites join two sets, as if all of `to` lay on the way. It can be below 0.
float GuessSatellites(const Bitboard& from, const Bitboard& to);

}  // namespace ulvar::MapController
