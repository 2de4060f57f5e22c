/*
 * Judges a set of hexes that a player chose as the next federation. LegalFederation makes the
 * simple checks first (number of satellites, foreign planets, surroundings, power, connection) and
 * only then runs the search for federations. A selection that equals a found one in satellites and
 * planets is legal. Otherwise ExplainMismatch looks for a cheaper or smaller federation as the
 * reason, and may call LegalFederation again on a reduced selection.
 */
#include "rules/board/FederationTerms.h"

namespace ulvar::MapController {
namespace {

bool Covers(const Bitboard& larger, const Bitboard& smaller) { return !(smaller & ~larger).isNotEmpty(); }

LegalFederationInformation Legal() { return {.legal = true}; }

LegalFederationInformation Illegal(FederationErrorCode reason) { return {.errorCode = reason}; }

LegalFederationInformation Illegal(FederationErrorCode reason, const BitboardAndCost& counterExample) {
    return {.errorCode = reason, .counterExample = Bitboard::bitlist(counterExample.bitboard)};
}

/// What is wrong with the hexes around the selection, its place or its power.
FederationErrorCode CheckPlaceAndPower(const Game& game, const Player& player, const Bitboard& selection) {
    // The ring holds the hexes that touch the selection without being in it. A player's own hex
    // there would belong to the federation as well, so leaving it out is an error. The Rurud
    // extend their federation, so what is already in it may lie in the ring; instead, the
    // selection itself must not contain any of it. For everybody else even touching a federation
    // is forbidden.
    const Bitboard ring = Bitboard::WithinOne(selection) & ~selection;
    const Bitboard own = player.StartingPointsBitboard();
    const bool isRurud = player.Faction == Faction::Rurud;
    if (Bitboard::hasOverlap(ring, isRurud ? own & ~player.FederationsBitboard : own))
        return FederationErrorCode::ExcludesPlanetsInPlanetGroup;
    if (Bitboard::hasOverlap(isRurud ? selection : ring, player.FederationsBitboard))
        return FederationErrorCode::IncludesExistingFederation;

    // Satellites bring no power, so only the player's own hexes are added up. For the Rurud the
    // need is already reduced by what their federation has, and can be 0 or less.
    int power = 0;
    for (int hex : Hexes(selection & own)) power += PowerLevelFor(player, game.Map.Hexes[hex]);
    // Satellites alone join nothing, even if the Rurud have the power already.
    if (power == 0 || power < PartsOfNextFederation(game, player).neededPower)
        return FederationErrorCode::NotEnoughPowerLevels;
    return FederationErrorCode::None;
}

// Floods the region from one of its hexes and adds neighbours until a round brings nothing new.
// The region is connected if the flood has then reached all of it. It must not be empty, because
// the flood needs a hex to start from.
bool IsConnected(const Bitboard& region) {
    Bitboard reached;
    Bitboard grown(Bitboard::bitscan(region));
    while (grown != reached) {
        reached = grown;
        grown |= Bitboard::WithinOne(reached) & region;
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
        // An equally cheap federation with these planets would have ended LegalFederation already,
        // so one that covers them here is either cheaper or dearer. If the selection has 3
        // satellites and the other one 2, the other is the counterexample. A dearer one is only
        // noted, because a cheaper one may still follow in the list.
        if (Covers(otherPlanets, planets)) {
            if (other.cost < cost) return Illegal(FederationErrorCode::CanBeConnectedWithFewerSatellites, other);
            joinsSamePlanets = true;
        }
        // A cheaper federation that gets by with some of the chosen planets also rules the
        // selection out.
        if (other.cost < cost && Covers(planets, otherPlanets))
            return Illegal(FederationErrorCode::SmallerFederationSubsetExists, other);
    }
    if (joinsSamePlanets) return Legal();

    const std::vector<int> locations = Bitboard::bitlist(own & ~player.FederationsBitboard);
    // Only the chains of touching hexes matter here, so all power levels are left at 0.
    const std::vector<int> powerLevels(locations.size());
    for (const PlanetGroup& group : ConsolidatePlanetGroups(game.Map, locations, powerLevels)) {
        // The first member stands for its whole group: CheckPlaceAndPower has refused selections
        // that contain only a part of one.
        if (planets.bitOff(group.Members.front())) continue;
        // Takes away one group with all hexes around it and judges what is left. Each call has
        // fewer hexes than the one before, so the recursion ends. Only the two answers that name a
        // better federation count; others, such as too little power or a broken connection, say
        // nothing about the full selection.
        const Bitboard reduced = selection & ~(group.Bitboard | Bitboard::WithinOne(group.Bitboard));
        LegalFederationInformation part = LegalFederation(game, player, Bitboard::bitlist(reduced));
        if (part.errorCode == FederationErrorCode::CanBeConnectedWithFewerSatellites ||
            part.errorCode == FederationErrorCode::SmallerFederationSubsetExists) {
            part.errorCode = FederationErrorCode::SmallerFederationSubsetExists;
            return part;
        }
    }
    return Illegal(FederationErrorCode::UnknownError);
}

}  // namespace

LegalFederationInformation LegalFederation(const Game& game, const Player& player,
                                           std::span<const int> federationList) {
    // The Rurud may take their next token without new hexes once their federation has grown enough.
    if (federationList.empty())
        return PartsOfNextFederation(game, player).neededPower <= 0
                   ? Legal()
                   : Illegal(FederationErrorCode::NotEnoughPowerLevels);

    const Bitboard selection(federationList);
    const Bitboard planets = selection & player.StartingPointsBitboard();
    const int cost = Bitboard::bitcount(selection & ~planets);
    // Satellites on the board count towards the limit of 25: with 23 there, a selection with 3 new
    // ones is refused.
    if (cost + NumberOfSatellites(game.Map, player, false) > MaxSatellites)
        return Illegal(FederationErrorCode::TooManySatellites);
    if (Bitboard::hasOverlap(selection & ~planets, game.Map.PlanetTypeBitboards[PlanetType::ALL]))
        return Illegal(FederationErrorCode::ContainsUnownedPlanets);
    if (const auto fault = CheckPlaceAndPower(game, player, selection); fault != FederationErrorCode::None)
        return Illegal(fault);
    // New hexes of the Rurud may hang together through the federation that they extend, so it is
    // part of the region.
    if (!IsConnected(player.Faction == Faction::Rurud ? selection | player.FederationsBitboard : selection))
        return Illegal(FederationErrorCode::SatellitesNotConnected);

    // Payment is not judged here, hence ignoreCost. The search gives one federation per
    // combination of groups, so the comparison below uses the number of satellites and the
    // planets, not where the satellites lie.
    const std::vector<BitboardAndCost> allLegal =
        GetAllFederations(game, player, {.onlyOnePerGroup = true, .ignoreCost = true, .testSubset = selection});
    for (const BitboardAndCost& legal : allLegal)
        if (legal.cost == cost && Covers(legal.bitboard, planets)) return Legal();
    return ExplainMismatch(game, player, selection, allLegal, cost);
}

}  // namespace ulvar::MapController
