/*
 * Decides whether the hexes that a player selected form a legal federation, and names the reason
 * when they don't. LegalFederation first runs the direct checks on satellites, foreign planets,
 * surroundings, power and connection, then compares the selection with what GetAllFederations
 * returns. The first check that fails sets the error code, so their order shows in the result.
 * When nothing matches, ExplainMismatch looks for a cheaper federation and may call
 * LegalFederation again on a smaller selection.
 */
#include "rules/model/board/Federations.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

// Holds for an empty `smaller` too.
bool Contains(const Bitboard& larger, const Bitboard& smaller) { return !(smaller & ~larger).isNotEmpty(); }

LegalFederationInformation Legal() { return {.legal = true}; }

LegalFederationInformation Illegal(FederationErrorCode reason) { return {.errorCode = reason}; }

LegalFederationInformation Illegal(FederationErrorCode reason, const BitboardAndCost& counterExample) {
    return {.errorCode = reason, .counterExample = Bitboard::bitlist(counterExample.bitboard)};
}

/// A second mine counts 1 for everybody but the Rurud.
int PowerForFederation(const Hex& hex, const Player& player) {
    return player.Faction != Faction::Rurud && hex.SecondaryOwner == player.Id ? 1 : hex.PowerLevel;
}

/// Why the hexes around the selection, its place and its power make no federation; None when they do.
FederationErrorCode CheckSurroundingsAndPower(const Game& game, const Player& player, const Bitboard& selection) {
    const Bitboard ring = Bitboard::WithinOne(selection) & ~selection;
    const Bitboard own = player.StartingPointsBitboard();
    int power = 0;
    for (int hex : Hexes(selection & own)) power += PowerForFederation(game.Map.Hexes[hex], player);

    const bool extendsFederation = player.Faction == Faction::Rurud;
    // A selection must not leave out an own planet right beside it. For the Rurud, planets already
    // in their federation may lie there, since the selection extends it.
    if (Bitboard::hasOverlap(ring, extendsFederation ? own & ~player.FederationsBitboard : own))
        return FederationErrorCode::ExcludesPlanetsInPlanetGroup;
    // The Rurud may border their federation but not select its hexes again; for the others no
    // federation may lie around the selection.
    if (Bitboard::hasOverlap(extendsFederation ? selection : ring, player.FederationsBitboard))
        return FederationErrorCode::IncludesExistingFederation;
    const bool enough = extendsFederation
                            ? TotalPowerLevelInsideFed(game.Map, player) + power >= RurudFederationPower(player)
                            : power >= player.FederationPowerLevel;
    return enough ? FederationErrorCode::None : FederationErrorCode::NotEnoughPowerLevels;
}

// Floods `region` from `start`, one ring of hexes per step and at most 99 steps. `start` must lie
// in `region`, or the two sets can never be equal.
bool IsConnected(const Bitboard& region, int start) {
    Bitboard reached(start);
    for (int step = 0; step < 99; ++step) {
        const Bitboard grown = reached | (Bitboard::WithinOne(reached) & region);
        if (grown == reached) break;
        reached = grown;
    }
    return reached == region;
}

/// Why no federation that the search found matches the selection.
LegalFederationInformation ExplainMismatch(const Game& game, const Player& player, const Bitboard& selection,
                                           const std::vector<BitboardAndCost>& allLegal, int cost) {
    const Bitboard own = player.StartingPointsBitboard();
    const Bitboard planets = selection & own;
    bool joinsSamePlanets = false;
    for (const BitboardAndCost& other : allLegal) {
        const Bitboard otherPlanets = other.bitboard & own;
        if (Contains(otherPlanets, planets)) {
            if (other.cost < cost) return Illegal(FederationErrorCode::CanBeConnectedWithFewerSatellites, other);
            joinsSamePlanets = true;
        }
        if (other.cost < cost && Contains(planets, otherPlanets))
            return Illegal(FederationErrorCode::SmallerFederationSubsetExists, other);
    }
    // LegalFederation has already accepted equal costs, so here the search joined these planets
    // only at a higher cost. A selection with 3 satellites against a found 4 is legal, unless a
    // cheaper federation of some of its planets ended the loop.
    if (joinsSamePlanets) return Legal();

    const std::vector<int> locations = Bitboard::bitlist(own & ~player.FederationsBitboard);
    // Only the members and the shape of the groups matter here, so all power levels are 0.
    const std::vector<int> powerLevels(locations.size());
    for (const PlanetGroup& group : ConsolidatePlanetGroups(game.Map, locations, powerLevels)) {
        if (planets.bitOff(group.Members.front())) continue;
        // Drops one group with the hexes around it and tests the rest. The rest is smaller each
        // time, so the recursion ends.
        const Bitboard reduced = selection & ~(group.Bitboard | Bitboard::WithinOne(group.Bitboard));
        LegalFederationInformation part = LegalFederation(game, player, Bitboard::bitlist(reduced));
        if (part.errorCode == FederationErrorCode::CanBeConnectedWithFewerSatellites ||
            part.errorCode == FederationErrorCode::SmallerFederationSubsetExists) {
            // The counterexample costs less than the rest, which has no more satellites than the
            // whole selection, so it undercuts that as well.
            part.errorCode = FederationErrorCode::SmallerFederationSubsetExists;
            return part;
        }
    }
    return Illegal(FederationErrorCode::UnknownError);
}

}  // namespace

LegalFederationInformation LegalFederation(const Game& game, const Player& player,
                                           std::span<const int> federationList) {
    const bool extendsFederation = player.Faction == Faction::Rurud;
    if (federationList.empty()) {
        const bool suffices =
            extendsFederation && TotalPowerLevelInsideFed(game.Map, player) >= RurudFederationPower(player);
        return suffices ? Legal() : Illegal(FederationErrorCode::NotEnoughPowerLevels);
    }

    const Bitboard selection(federationList);
    const Bitboard planets = selection & player.StartingPointsBitboard();
    // Everything but own planets counts as a satellite here; foreign planets are turned down only
    // after the limit is checked.
    const int cost = Bitboard::bitcount(selection & ~planets);
    if (cost + NumberOfSatellites(game.Map, player, false) > MaxSatellites)
        return Illegal(FederationErrorCode::TooManySatellites);
    if (Bitboard::hasOverlap(selection & ~planets, game.Map.PlanetTypeBitboards[PlanetType::ALL]))
        return Illegal(FederationErrorCode::ContainsUnownedPlanets);
    if (const FederationErrorCode reason = CheckSurroundingsAndPower(game, player, selection);
        reason != FederationErrorCode::None)
        return Illegal(reason);
    // The Rurud could add satellites alone to a federation that has its power already; that joins nothing.
    if (!planets.isNotEmpty()) return Illegal(FederationErrorCode::NotEnoughPowerLevels);
    const Bitboard region = extendsFederation ? selection | player.FederationsBitboard : selection;
    // `planets` is not empty at this point, so there is a hex to start from. A Rurud selection may
    // be in pieces that only their federation links.
    if (!IsConnected(region, Bitboard::bitscan(planets))) return Illegal(FederationErrorCode::SatellitesNotConnected);

    const std::vector<BitboardAndCost> allLegal =
        GetAllFederations(game, player, {.onlyOnePerGroup = true, .ignoreCost = true, .testSubset = selection});
    // The same number of satellites and all selected planets are enough; the satellites may lie on
    // other hexes than the found ones.
    for (const BitboardAndCost& legal : allLegal)
        if (legal.cost == cost && Contains(legal.bitboard, planets)) return Legal();
    return ExplainMismatch(game, player, selection, allLegal, cost);
}

}  // namespace ulvar::MapController
