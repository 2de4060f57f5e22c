#pragma once

#include "rules/board/Federations.h"

namespace ulvar::MapController {

/// What a player's next federation has to be. The Rurud extend the one that they own, everybody else starts a new one.
struct FederationTerms {
    /// The player's hexes that are in no federation yet, and the power that they have to bring. None is needed when the
    /// Rurud have enough.
    Bitboard unfederated;
    int neededPower = 0;
    /// Hexes that may not become satellites.
    Bitboard forbidden;
    /// The federation that the Rurud extend; empty for everybody else.
    Bitboard RurudFed;
};

/// What a hex counts for the player's next federation.
int PowerLevelFor(const Player& player, const Hex& hex);

FederationTerms NextFederation(const Game& game, const Player& player);

int PowerOutsideFederations(const Game& game, const Player& player, const FederationTerms& terms);

/// The groups that the player could join, nearest to the weighted centre first. None when all together lack the power.
std::vector<PlanetGroup> GroupsToJoin(const Game& game, const Player& player, const FederationTerms& terms);

/// How many satellites the player could pay for, room for them or not.
int AffordableSatellites(const Game& game, const Player& player);

}  // namespace ulvar::MapController
