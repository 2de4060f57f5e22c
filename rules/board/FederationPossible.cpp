/*
 * Answers whether a player can form a federation at all, without listing any. CanFormFederation
 * gathers the groups, then either asks the estimates or goes through the combinations of groups
 * until one passes.
 */
#include "rules/board/FederationEstimates.h"
#include "rules/board/SatelliteSearch.h"

namespace ulvar::MapController {

bool HasPowerForFederation(const Game& game, const Player& player) {
    const FederationParts parts = PartsOfNextFederation(game, player);
    return PowerOutsideFederations(game, player, parts) >= parts.neededPower;
}

bool CanFormFederation(const Game& game, const Player& player, int maxSatellites, FederationTest test) {
    const FederationParts parts = PartsOfNextFederation(game, player);
    // Rurud whose federation has enough power need no new hexes, so this comes before any look at
    // groups.
    if (parts.neededPower <= 0) return true;
    // Most players lack the power most of the time: then there are no groups.
    if (test == FederationTest::Estimate) {
        const std::vector<PlanetGroup> groups = GroupsToJoin(game, player, parts);
        return !groups.empty() && FederationEstimates(parts, groups).AnyWithin(parts.neededPower, maxSatellites);
    }
    const std::vector<PlanetGroup> groups = SortedGroupsToJoin(game, player, parts);
    if (groups.empty()) return false;

    const FederationTerms terms = NextFederation(game, player);
    SatelliteBounds bounds(terms, groups, maxSatellites);
    // Each bit stands for a group: with 3 groups the combinations are 1 to 7. Too little power
    // moves on by just one, because later combinations may add groups to this one.
    for (Combination combination = 1; combination < BitOf(groups.size());) {
        if (!bounds.CanJoin(combination, maxSatellites)) {
            combination = NextWithout(combination);
            continue;
        }
        // A thorough search would find whatever the bounds allow.
        if (PowerOf(groups, combination) >= terms.neededPower &&
            (test == FederationTest::Thorough ||
             SpanningTree({terms, groups, combination, maxSatellites, true}, bounds)))
            return true;
        ++combination;
    }
    return false;
}

}  // namespace ulvar::MapController
