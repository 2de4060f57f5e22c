/*
 * Decides whether a player can form a federation now. The terms and the candidate groups come
 * first, because they often settle the answer cheaply; only then does a search try combinations of
 * groups until one has enough power and can be joined within the satellite budget. The search
 * object is filled once and reused, with just the targets replaced for each combination.
 */
#include "rules/content/economy/PreconditionController.h"
#include "rules/model/board/FederationTerms.h"

#include <algorithm>

namespace ulvar::PreconditionController {

namespace {

using namespace MapController;

/// The search for any combination of planet groups that has the power and can be joined.
class FederationExists {
public:
    FederationExists(const CanFormFederationPrecondition& precondition, const Game& game, const FederationTerms& terms,
                     const std::vector<PlanetGroup>& groups, int maxSatellites)
        : game_(game), terms_(terms), groups_(groups), maxSatellites_(maxSatellites) {
        search_.allPlanetGroups = groups;
        search_.forbidden = terms.forbidden;
        search_.onlyOne = !precondition.DoDetailedSearch;
        search_.dontNeedBest = true;
        search_.RurudFed = terms.RurudFed;
        search_.existingRurud = terms.existingRurud;
        search_.findFake = precondition.FindFake;
    }

    bool Run() {
        // Each bit of the number stands for one group, so three groups give 1 to 7, and 5 means
        // the groups 0 and 2. Starting at 1 skips the empty choice. The cap of 30 bounds the loop;
        // groups beyond it are never chosen and count among the others.
        const std::size_t combinations = std::size_t{1} << std::min<std::size_t>(groups_.size(), 30);
        for (std::size_t combination = 1; combination < combinations; ++combination)
            if (PowerOf(combination) >= terms_.neededPower && CanJoin(combination)) return true;
        return false;
    }

private:
    static bool IsIn(std::size_t combination, std::size_t group) { return (combination >> group & 1) != 0; }

    int PowerOf(std::size_t combination) const {
        int power = 0;
        for (std::size_t i = 0; i < groups_.size(); ++i)
            if (IsIn(combination, i)) power += groups_[i].PowerLevel;
        return power;
    }

    // Splits the groups into those to be joined and the area of all the rest. The power sum is
    // tested before this, as it costs far less than the board search.
    bool CanJoin(std::size_t combination) {
        targets_.clear();
        Bitboard others;
        for (std::size_t i = 0; i < groups_.size(); ++i) {
            if (IsIn(combination, i))
                targets_.push_back(groups_[i]);
            else
                others |= groups_[i].Bitboard;
        }
        search_.targetPlanetGroups = targets_;
        // A fresh copy for each call keeps maxSatellites_ the same for the next combination.
        int budget = maxSatellites_;
        return !ValidFederations(game_, search_, budget, others).empty();
    }

    // The references are not owned, so the search must not outlive the caller's terms and groups.
    const Game& game_;
    const FederationTerms& terms_;
    const std::vector<PlanetGroup>& groups_;
    int maxSatellites_;
    std::vector<PlanetGroup> targets_;
    CombinationSearch search_;
};

}  // namespace

bool EvaluateCanFormFederationPrecondition(const CanFormFederationPrecondition& precondition, const Game& game,
                                           const Player& activePlayer) {
    const FederationTerms terms = NextFederation(game, activePlayer);
    if (terms.neededPower <= 0) return true;
    // Most players lack the power most of the time: then there are no groups.
    const std::vector<PlanetGroup> groups = GroupsToJoin(game, activePlayer, terms);
    if (groups.empty()) return false;

    // The tightest limit wins: with 6 affordable, an override of 4 and 3 left below MaxSatellites,
    // the budget is 3. For Rurud the last limit doesn't apply, which gives 4.
    int satellites = std::min(AffordableSatellites(game, activePlayer), precondition.MaxSatellitesOverride);
    if (activePlayer.Faction != Faction::Rurud)
        satellites = std::min(satellites, MaxSatellites - NumberOfSatellites(game.Map, activePlayer, false));
    return FederationExists(precondition, game, terms, groups, satellites).Run();
}

}  // namespace ulvar::PreconditionController
