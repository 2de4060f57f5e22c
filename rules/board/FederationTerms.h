#pragma once

#include "rules/board/Federations.h"

namespace ulvar::MapController {

/// What a player's next federation is made of. The Rurud extend the one that they own, everybody else starts a new one.
struct FederationParts {
    /// The player's hexes that are in no federation yet, and the power that they have to bring. None is needed when the
    /// Rurud have enough.
    Bitboard unfederated;
    int neededPower = 0;
    /// The federation that the Rurud extend; empty for everybody else.
    Bitboard RurudFed;
};

/// What the next federation has to be, down to its satellites.
struct FederationTerms : FederationParts {
    /// Hexes that may not become satellites.
    Bitboard forbidden;
};

/// What a hex counts for the player's next federation.
int PowerLevelFor(const Player& player, const Hex& hex);

FederationParts PartsOfNextFederation(const Game& game, const Player& player);
FederationTerms NextFederation(const Game& game, const Player& player);

int PowerOutsideFederations(const Game& game, const Player& player, const FederationParts& parts);

/// The groups that the player could join. None when all together lack the power.
std::vector<PlanetGroup> GroupsToJoin(const Game& game, const Player& player, const FederationParts& parts);
/// Nearest to the weighted centre first, as searches try them.
std::vector<PlanetGroup> SortedGroupsToJoin(const Game& game, const Player& player, const FederationParts& parts);

/// How many satellites the player could pay for, room for them or not.
int AffordableSatellites(const Game& game, const Player& player);

}  // namespace ulvar::MapController
