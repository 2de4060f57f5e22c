/*
 * Lists the federations a player could form, by counting through the sets of planet groups as bit
 * masks. Find skips whole ranges of sets that are too weak, not allowed or impossible to join, and
 * hands the others to Try, which searches or estimates the cost and lets AddNew record the
 * results. What is found narrows the rest of the run: cheap sets cap the cost of larger ones,
 * widened sets aren't searched again, and some searches lower the budget. So the ascending order
 * of the masks matters.
 */
#include "rules/board/FederationEstimates.h"
#include "rules/board/SatelliteSearch.h"
#include "rules/model/RulesVersion.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

int SatelliteBudget(const Game& game, const Player& player, const FederationSearch& search) {
    // Even a search that ignores cost stays within the satellites the player has left to place.
    const int room = MaxSatellites - NumberOfSatellites(game.Map, player, false);
    if (search.ignoreCost) return room;
    return std::min({AffordableSatellites(game, player), search.maxSatelliteOverride, room});
}

/// The search over all combinations of a player's planet groups, from the nearest group on.
class CombinationsSearch {
public:
    CombinationsSearch(const Game& game, const Player& player, const FederationSearch& search,
                       const FederationTerms& terms, std::span<const PlanetGroup> groups)
        : game_(game),
          player_(player),
          search_(search),
          terms_(terms),
          groups_(groups),
          budget_(SatelliteBudget(game, player, search)),
          estimates_(terms, groups) {
        // Powers 3, 2 and 1 give 0, 3, 5, 6: one entry more than there are groups.
        for (const PlanetGroup& group : groups) powerBefore_.push_back(powerBefore_.back() + group.PowerLevel);
        if (!search.findFake) bounds_.emplace(terms, groups, budget_);
    }

    std::vector<BitboardAndCost> Find() {
        // A larger set has a larger number than any of its parts, so parts come first and their
        // bargains are known by then.
        const Combination allowed = AllowedGroups();
        for (Combination combination = 1; combination < BitOf(groups_.size()) && !finished_;) {
            const int power = PowerOf(groups_, combination);
            const bool isWeak = power < terms_.neededPower;
            if (isWeak && !bounds_) {
                // All groups before its first one may not be enough either.
                const bool staysWeak = power + PowerBefore(combination) < terms_.neededPower;
                // Counting up adds the groups before the first one until the carry: 4 is followed
                // by 5, 6 and 7, which all contain it. With powers 3, 2, 1 and 7 needed, set 4
                // reaches at most 1 + 5 = 6, so all of them can be passed over.
                combination = staysWeak ? NextWithout(combination) : combination + 1;
                continue;
            }
            const int maxSatellites = SatelliteCap(budget_, combination);
            // Further groups don't mend either failure, so the sets that merely add earlier groups
            // are skipped, too.
            if ((combination & ~allowed) != 0 || !CanJoin(combination, maxSatellites)) {
                combination = NextWithout(combination);
                continue;
            }
            if (!isWeak && !Contains(widened_, combination)) Try(combination, maxSatellites);
            ++combination;
        }
        if (!search_.findFake) DropPointlessFederations();
        // Moves the results out, so a search object serves for one call.
        return std::move(results_);
    }

private:
    /// A combination that costs less than any part of it.
    struct Bargain {
        Combination combination;
        int cost;
    };

    Combination AllowedGroups() const {
        // Without a subset to test, all bits are set and no group is ruled out.
        if (!search_.testSubset) return ~Combination{0};
        Combination allowed = 0;
        for (std::size_t i = 0; i < groups_.size(); ++i)
            if (Bitboard::hasOverlap(groups_[i].Bitboard, *search_.testSubset)) allowed |= BitOf(i);
        return allowed;
    }

    int PowerBefore(Combination combination) const {
        // The combination must not be 0, or the index would lie far behind the end of the list.
        return powerBefore_[static_cast<std::size_t>(std::countr_zero(combination))];
    }

    bool CanJoin(Combination combination, int maxSatellites) {
        return !bounds_ || bounds_->CanJoin(combination, maxSatellites);
    }

    /// A combination may cost no more than any part of it.
    int SatelliteCap(int maxSatellites, Combination combination) const {
        int cap = maxSatellites;
        // If groups 0 and 1 (set 3) were joined for 2 satellites, set 7 is capped at 2 as well,
        // while set 5 keeps the full budget because it lacks group 1.
        for (const Bargain& part : bargains_)
            if ((part.combination & ~combination) == 0) cap = std::min(cap, part.cost);
        return cap;
    }

    void Try(Combination combination, int maxSatellites) {
        const CombinationSearch search{terms_, groups_, combination, maxSatellites, search_.dontNeedBest, search_.log};
        const auto [federations, cost] = FindFederations(search);
        if (federations.empty()) return;
        // A cost equal to the limit is no bargain, as it would cap larger sets no further.
        if (cost < maxSatellites) bargains_.push_back({combination, cost});
        const std::size_t numBefore = results_.size();
        AddNew(federations, cost, search);
        if (player_.Faction == Faction::Rurud && search_.onlyCheapest && results_.size() > numBefore) {
            // From here on a federation has to be strictly cheaper to be found at all.
            budget_ = cost - 1;
            finished_ = budget_ < 1;
        }
        // After results that cost 4, 3 and 5 the budget is 2. The cost of this search counts
        // separately, since AddNew may have recorded nothing for it.
        if (search_.cutEarly && results_.size() >= 3)
            budget_ = std::min(cost, std::ranges::min(results_, {}, &BitboardAndCost::cost).cost) - 1;
    }

    FederationsAndCost FindFederations(CombinationSearch search) {
        if (search_.findFake) {
            const std::optional<int> cost = estimates_.Cost(search.combination, search.maxSatellites);
            if (!cost) return {};
            return {{EstimatedFederation(game_.Map, terms_, search.Targets(), *cost)}, *cost};
        }
        if (!search_.onlyOnePerGroup) {
            // Under older rules versions the search looks for the best even if the caller doesn't
            // need it. The change stays in this copy of the search.
            search.dontNeedBest &= GameLogicController::VersionOrOldest(game_) > 19;
            return CheapestFederations(search);
        }
        // The bounds exist here, because estimated searches, which have none, returned above.
        const std::optional<BitboardAndCost> tree = SpanningTree(search, *bounds_);
        if (!tree) return {};
        return {{tree->bitboard & ~terms_.RurudFed}, tree->cost};
    }

    /// Satellites that touch a further group take it in. What is known already then, or dearer than a part of it, is
    /// left out.
    void AddNew(const std::vector<Bitboard>& federations, int cost, const CombinationSearch& search) {
        const Bitboard targets = search.Targets();
        // A count rather than an iterator, because push_back below may move the results in memory.
        const std::size_t numBefore = results_.size();
        for (const Bitboard& federation : federations) {
            Bitboard wide = federation;
            Combination wideCombination = search.combination;
            for (std::size_t i = 0; i < groups_.size(); ++i) {
                const Bitboard& group = groups_[i].Bitboard;
                // Taking out the targets leaves the satellites to be compared with the group, so
                // planets that are neighbours anyway don't widen anything.
                if ((search.combination & BitOf(i)) != 0 || !Neighbors(group, federation ^ targets)) continue;
                wide |= group;
                wideCombination |= BitOf(i);
            }
            const bool isWidened = wideCombination != search.combination;
            if (isWidened && SatelliteCap(cost, wideCombination) < cost) continue;
            // What one search found twice stays in twice.
            const auto known = std::span(results_).first(numBefore);
            if (std::ranges::find(known, wide, &BitboardAndCost::bitboard) != known.end()) continue;
            // Find comes to this larger set later and then doesn't search it again.
            if (isWidened) widened_.push_back(wideCombination);
            results_.push_back({wide & ~terms_.RurudFed, cost});
        }
    }

    /// A federation is pointless when a cheaper one joins a part of its planets and stations.
    void DropPointlessFederations() {
        // Satellites are left out of the comparison, so a cheaper federation may take another
        // route. With equal costs both stay: planets A and B for 3 displace A, B and C for 4, but
        // not for 3.
        const Bitboard own = player_.StartingPointsBitboard();
        const auto isPointless = [&](const BitboardAndCost& federation) {
            return std::ranges::any_of(results_, [&](const BitboardAndCost& other) {
                return other.cost < federation.cost && !(other.bitboard & own & ~federation.bitboard).isNotEmpty();
            });
        };
        std::vector<BitboardAndCost> kept;
        // Copies instead of removing in place, because the test reads the whole list while it is
        // being filtered.
        std::ranges::remove_copy_if(results_, std::back_inserter(kept), isPointless);
        results_ = std::move(kept);
    }

    const Game& game_;
    const Player& player_;
    const FederationSearch& search_;
    const FederationTerms& terms_;
    std::span<const PlanetGroup> groups_;
    /// Of each group: the power of all groups before it.
    std::vector<int> powerBefore_{0};
    int budget_;
    bool finished_ = false;
    FederationEstimates estimates_;
    /// Estimates don't care what a search could join. Bounds have to see weak combinations, too.
    std::optional<SatelliteBounds> bounds_;
    std::vector<Bargain> bargains_;
    /// Combinations that came of smaller ones, because their satellites touched further groups.
    std::vector<Combination> widened_;
    std::vector<BitboardAndCost> results_;
};

}  // namespace

std::vector<BitboardAndCost> GetAllFederations(const Game& game, const Player& player, const FederationSearch& search) {
    const FederationTerms terms = NextFederation(game, player);
    // One empty federation means that no power is needed, whereas an empty list means that nothing
    // was found.
    if (terms.neededPower <= 0) return {BitboardAndCost{}};
    const std::vector<PlanetGroup> groups = SortedGroupsToJoin(game, player, terms);
    if (groups.empty()) return {};
    return CombinationsSearch(game, player, search, terms, groups).Find();
}

std::vector<std::vector<int>> GetIntListOfAllFederations(const Game& game, const Player& player,
                                                         const FederationSearch& search) {
    std::vector<std::vector<int>> lists;
    for (const BitboardAndCost& federation : GetAllFederations(game, player, search))
        lists.push_back(Bitboard::bitlist(federation.bitboard));
    return lists;
}

// Writes the number of hexes, the cost and the spans along the three axes of the grid. Hexes at
// (2,3) and (4,3) with cost 1 give "2 1 2 0 2". Without hexes the spans are 0, since the negative
// difference is cut off.
std::string FederationStatistics(std::span<const int> hexes, int cost) {
    std::string text = std::to_string(hexes.size()) + " " + std::to_string(cost);
    const auto addSpan = [&](auto placeOf) {
        int least = UlvarMap::NUM_HEXES, most = 0;
        for (int hex : hexes) {
            least = std::min(least, placeOf(GetCoordinate(hex)));
            most = std::max(most, placeOf(GetCoordinate(hex)));
        }
        text += " " + std::to_string(std::max(0, most - least));
    };
    addSpan([](Coordinate place) { return place.X; });
    addSpan([](Coordinate place) { return place.Y; });
    addSpan([](Coordinate place) { return place.X + place.Y; });
    return text;
}

}  // namespace ulvar::MapController
