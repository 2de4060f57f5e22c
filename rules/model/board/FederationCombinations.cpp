/*
 * Finds the federations a player could form by trying sets of planet groups, each written as a bit
 * mask in which bit i stands for group i. GetAllFederations fixes the terms, the groups and the
 * satellite budget and hands them to CombinationsSearch, which counts the masks upwards. A part of
 * a set is a smaller number than the set, so parts are met first, and their recorded costs cap
 * what the larger set may cost. Found federations are widened by the groups they touch before they
 * become results. CanFormFederation walks the same masks but only answers yes or no.
 */
#include "rules/engine/GameLogicController.h"
#include "rules/model/board/SatelliteSearch.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

int PowerOf(std::span<const PlanetGroup> groups, Combination combination) {
    int power = 0;
    for (std::size_t i = 0; i < groups.size(); ++i)
        if ((combination & BitOf(i)) != 0) power += groups[i].PowerLevel;
    return power;
}

/// The search over all combinations of a player's planet groups.
class CombinationsSearch {
public:
    CombinationsSearch(const Game& game, const Player& player, const FederationSearch& search,
                       const FederationTerms& terms, std::vector<PlanetGroup> groups, int maxSatellites)
        : game_(game),
          player_(player),
          search_(search),
          terms_(terms),
          groups_(std::move(groups)),
          bounds_(terms_, groups_, maxSatellites),
          budget_(maxSatellites) {}

    // Call it once: the results are moved out.
    std::vector<BitboardAndCost> Find() {
        const Combination allowed = AllowedGroups();
        const Combination end = BitOf(groups_.size());
        // Adding the lowest set bit makes the skip: from 12, groups 2 and 3, the count goes to 16
        // and passes over 13, 14 and 15.
        for (Combination combination = 1; combination < end && !finished_;) {
            if ((combination & ~allowed) == 0 && CanJoin(combination)) {
                Try(combination++);
            } else {
                // The same holds for every combination that adds groups in front of its first one.
                combination += combination & -combination;
            }
        }
        if (!search_.findFake) DropPointlessFederations();
        return std::move(results_);
    }

private:
    /// What a combination is known to cost.
    struct Settled {
        Combination combination;
        int cost;
    };

    Combination AllowedGroups() const {
        if (!search_.testSubset) return ~Combination{0};
        Combination allowed = 0;
        for (std::size_t i = 0; i < groups_.size(); ++i)
            if (Bitboard::hasOverlap(groups_[i].Bitboard, *search_.testSubset)) allowed |= BitOf(i);
        return allowed;
    }

    /// Estimates may call cheap what no search could join.
    bool CanJoin(Combination combination) {
        return search_.findFake || bounds_.CanJoin(combination, SatelliteCap(budget_, combination));
    }

    void Try(Combination combination) {
        const auto isSettled = [&](const Settled& settled) { return settled.combination == combination; };
        // Too little power does not rule out larger sets, so only this one is left out. A set may
        // be settled before its turn when an earlier federation was widened to it.
        if (PowerOf(groups_, combination) < terms_.neededPower || std::ranges::any_of(settled_, isSettled)) return;

        int cost = SatelliteCap(budget_, combination);
        const std::vector<Bitboard> found = FindFederations(combination, cost);
        if (found.empty()) return;
        settled_.push_back({combination, cost});
        const std::vector<Bitboard> kept = WidenAndVerify(found, combination, cost);
        for (const Bitboard& federation : kept) results_.push_back({federation & ~terms_.RurudFed, cost});
        if (player_.Faction == Faction::Rurud && search_.onlyCheapest && !kept.empty()) {
            // From here on only a strictly cheaper federation counts. After one for 2 the budget
            // is 1; after one for 1 it is 0 and the search ends.
            budget_ = cost - 1;
            finished_ = budget_ < 1;
        }
        // With three results, later ones must beat the cheapest: costs of 4, 2 and 3 leave a
        // budget of 1.
        if (search_.cutEarly && results_.size() >= 3)
            budget_ = std::min(cost, std::ranges::min(results_, {}, &BitboardAndCost::cost).cost) - 1;
    }

    std::vector<Bitboard> FindFederations(Combination combination, int& maxSatellites) {
        CombinationSearch search{terms_, groups_, combination, search_.dontNeedBest};
        if (search_.findFake) {
            const std::optional<int> cost = EstimatedCost(search, maxSatellites);
            if (!cost) return {};
            maxSatellites = *cost;
            return {EstimatedFederation(game_.Map, search, *cost)};
        }
        if (!search_.onlyOnePerGroup) {
            // An unversioned game counts as version 0 here, so the flag stays off for it and for
            // versions up to 19.
            search.dontNeedBest &= GameLogicController::VersionOrOldest(game_) > 19;
            return CheapestFederations(search, maxSatellites);
        }
        const Bitboard federation = SpanningTree(search, bounds_, maxSatellites) & ~terms_.RurudFed;
        return federation.isNotEmpty() ? std::vector{federation} : std::vector<Bitboard>{};
    }

    /// A combination may cost no more than any part of it.
    int SatelliteCap(int maxSatellites, Combination combination) const {
        // If groups 0 and 1 are settled for 2, groups 0, 1 and 2 together may cost 2 at most, even
        // with a budget of 6.
        int cap = maxSatellites;
        for (const Settled& part : settled_)
            if ((part.combination & ~combination) == 0) cap = std::min(cap, part.cost);
        return cap;
    }

    /// Satellites that touch a further group take it in. What is then known already, or dearer than a part of it, is
    /// dropped.
    std::vector<Bitboard> WidenAndVerify(const std::vector<Bitboard>& found, Combination combination, int cost) {
        Bitboard targets;
        for (std::size_t i = 0; i < groups_.size(); ++i)
            if ((combination & BitOf(i)) != 0) targets |= groups_[i].Bitboard;

        std::vector<Bitboard> kept;
        for (const Bitboard& federation : found) {
            Bitboard wide = federation;
            Combination wideCombination = combination;
            for (std::size_t i = 0; i < groups_.size(); ++i) {
                const Bitboard& group = groups_[i].Bitboard;
                // Tests the federation as found, not the widened one, so a group taken in does not
                // draw in its own neighbours.
                if ((combination & BitOf(i)) != 0 ||
                    !Bitboard::hasOverlap(federation ^ targets, group | Bitboard::WithinOne(group)))
                    continue;
                wide |= group;
                wideCombination |= BitOf(i);
            }
            // If groups 0 and 2 cost 3 and touch group 1, while groups 0 and 1 are settled for 2,
            // the widened set is dropped.
            if (wideCombination != combination && SatelliteCap(cost, wideCombination) < cost) continue;
            if (std::ranges::any_of(results_, [&](const BitboardAndCost& prior) { return prior.bitboard == wide; }))
                continue;
            // Keeps Try from searching the widened set again when the count reaches it.
            settled_.push_back({wideCombination, cost});
            kept.push_back(wide);
        }
        return kept;
    }

    /// Whether all planets and stations of the first federation lie in the second.
    bool IsSubset(const BitboardAndCost& smaller, const BitboardAndCost& larger) const {
        return !(smaller.bitboard & player_.StartingPointsBitboard() & ~larger.bitboard).isNotEmpty();
    }

    /// A federation is pointless when a cheaper one joins a part of its planets.
    void DropPointlessFederations() {
        // Written as i + 1 because size() - 1 would wrap round for an empty list. Federations of
        // equal cost do not drop each other.
        for (std::size_t i = 0; i + 1 < results_.size(); ++i) {
            for (std::size_t j = i + 1; j < results_.size(); ++j) {
                if (results_[i].cost < results_[j].cost && IsSubset(results_[i], results_[j])) {
                    results_.erase(results_.begin() + static_cast<std::ptrdiff_t>(j));
                    --j;
                } else if (results_[j].cost < results_[i].cost && IsSubset(results_[j], results_[i])) {
                    results_.erase(results_.begin() + static_cast<std::ptrdiff_t>(i));
                    // The next entry has moved into this place. For i = 0 the unsigned index
                    // wraps, and the loop's increment brings it back to 0.
                    --i;
                    break;
                }
            }
        }
    }

    const Game& game_;
    const Player& player_;
    const FederationSearch& search_;
    const FederationTerms& terms_;
    std::vector<PlanetGroup> groups_;
    // Has to stay below groups_: members are initialised in the order of declaration, and this one
    // is built from the groups after they are moved in.
    SatelliteBounds bounds_;
    std::vector<Settled> settled_;
    int budget_;
    bool finished_ = false;
    std::vector<BitboardAndCost> results_;
};

int SatelliteBudget(const Game& game, const Player& player, const FederationSearch& search) {
    const int room = MaxSatellites - NumberOfSatellites(game.Map, player, false);
    // Sets aside both the player's means and the override, but not the room left under
    // MaxSatellites.
    if (search.ignoreCost) return room;
    return std::min({AffordableSatellites(game, player), search.maxSatelliteOverride, room});
}

}  // namespace

bool CanFormFederation(const Game& game, const Player& player, int maxSatellites, bool findFake) {
    const FederationTerms terms = NextFederation(game, player);
    if (terms.neededPower <= 0) return true;
    // Most players lack the power most of the time: then there are no groups.
    const std::vector<PlanetGroup> groups = GroupsToJoin(game, player, terms);
    const Combination end = BitOf(groups.size());
    if (findFake) {
        for (Combination combination = 1; combination < end; ++combination)
            if (PowerOf(groups, combination) >= terms.neededPower &&
                EstimatedCost({terms, groups, combination}, maxSatellites))
                return true;
        return false;
    }
    SatelliteBounds bounds(terms, groups, maxSatellites);
    for (Combination combination = 1; combination < end;) {
        // A set that cannot be joined is skipped as in Find. One that can be joined but lacks
        // power is left by the increment inside the PowerOf call, which still gets the old value.
        if (!bounds.CanJoin(combination, maxSatellites))
            combination += combination & -combination;
        else if (PowerOf(groups, combination++) >= terms.neededPower)
            return true;
    }
    return false;
}

int RurudFederationPower(const Player& player) {
    // The cast keeps the count signed, as it can drop to -1 below: no tokens at level 5 give -7 +
    // 7 = 0. Two tokens give 21, or 14 at level 5.
    const int tokens = static_cast<int>(player.FederationTileIds.size());
    return (player.ResearchLevels[ResearchArea::Terraforming] == 5 ? tokens - 1 : tokens) * 7 + 7;
}

std::vector<BitboardAndCost> GetAllFederations(const Game& game, const Player& player, const FederationSearch& search) {
    const FederationTerms terms = NextFederation(game, player);
    // One empty federation of cost 0 means that no power is needed; an empty list means that no
    // federation was found.
    if (terms.neededPower <= 0) return {BitboardAndCost{}};
    std::vector<PlanetGroup> groups = GroupsToJoin(game, player, terms);
    if (groups.empty()) return {};
    return CombinationsSearch(game, player, search, terms, std::move(groups), SatelliteBudget(game, player, search))
        .Find();
}

}  // namespace ulvar::MapController
