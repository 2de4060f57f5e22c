#pragma once

#include "tests/support/BoardGame.h"

namespace ulvar {

/// How a player stands on the board who wants to form a federation.
struct FederationPosition {
    int seed = 1;
    ulvar::Faction Faction = ulvar::Faction::None;
    int unfederated = 8;
    /// Buildings lie close together, or as far apart as a player's range usually allows.
    bool dense = true;
    /// Federations formed before the last buildings were built.
    int federations = 0;
};

/// A shuffled board for four on which the first seat has settled, with the means for four satellites.
Game GameWithBuildings(const FederationPosition& position);

/// Marks the hexes as a federation of the player.
void JoinFederation(Game& game, Player& player, const Bitboard& hexes);

}  // namespace ulvar
