#include "rules/board/FederationEstimates.h"
#include "rules/board/SatelliteSearch.h"

namespace ulvar::MapController {

bool HasPowerForFederation(const Game& game, const Player& player) {
    const FederationTerms terms = NextFederation(game, player);
    return PowerOutsideFederations(game, player, terms) >= terms.neededPower;
}

bool CanFormFederation(const Game& game, const Player& player, int maxSatellites, FederationTest test) {
    const FederationTerms terms = NextFederation(game, player);
    if (terms.neededPower <= 0) return true;
    // Most players lack the power most of the time: then there are no groups.
    const std::vector<PlanetGroup> groups = GroupsToJoin(game, player, terms);
    if (groups.empty()) return false;
    if (test == FederationTest::Estimate)
        return FederationEstimates(terms, groups).AnyWithin(terms.neededPower, maxSatellites);

    SatelliteBounds bounds(terms, groups, maxSatellites);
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
