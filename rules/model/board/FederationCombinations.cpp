#include "rules/model/board/FederationTerms.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

/// A set of planet groups: bit i for group i.
using Combination = std::uint32_t;

constexpr Combination BitOf(std::size_t group) {
    return Combination{1} << group;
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
          satellitesUsed_(std::size_t{1} << groups_.size(), Unsettled),
          budget_(maxSatellites) {}

    std::vector<BitboardAndCost> Find() {
        const Combination allowed = AllowedGroups();
        for (Combination combination = 1; combination < satellitesUsed_.size() && !finished_; ++combination)
            if (satellitesUsed_[combination] >= Settled && (combination & ~allowed) == 0)
                Try(combination);
        if (!search_.findFake)
            DropPointlessFederations();
        return std::move(results_);
    }

private:
    static constexpr int Unsettled = 99;
    static constexpr int Settled = 90;

    Combination AllowedGroups() const {
        if (!search_.testSubset)
            return ~Combination{0};
        Combination allowed = 0;
        for (std::size_t i = 0; i < groups_.size(); ++i)
            if (Bitboard::hasOverlap(groups_[i].Bitboard, *search_.testSubset))
                allowed |= BitOf(i);
        return allowed;
    }

    void Try(Combination combination) {
        std::vector<PlanetGroup> targets;
        Bitboard others;
        int power = 0;
        for (std::size_t i = 0; i < groups_.size(); ++i) {
            if ((combination & BitOf(i)) == 0) {
                others |= groups_[i].Bitboard;
                continue;
            }
            targets.push_back(groups_[i]);
            power += groups_[i].PowerLevel;
        }
        if (power < terms_.neededPower)
            return;

        int cost = SatelliteCap(budget_, combination, search_.onlyOnePerGroup);
        const std::vector<Bitboard> found = ValidFederations(game_,
                                                             {.allPlanetGroups = groups_,
                                                              .targetPlanetGroups = targets,
                                                              .forbidden = terms_.forbidden,
                                                              .onlyOne = search_.onlyOnePerGroup,
                                                              .dontNeedBest = search_.dontNeedBest,
                                                              .RurudFed = terms_.RurudFed,
                                                              .existingRurud = terms_.existingRurud,
                                                              .findFake = search_.findFake},
                                                             cost, others);
        if (found.empty())
            return;
        satellitesUsed_[combination] = std::min(satellitesUsed_[combination], cost);
        const std::vector<Bitboard> kept = WidenAndVerify(found, combination, cost);
        for (const Bitboard& federation : kept)
            results_.push_back({federation & ~terms_.RurudFed, cost});
        if (player_.Faction == Faction::Rurud && search_.onlyCheapest && !kept.empty()) {
            budget_ = cost - 1;
            finished_ = budget_ < 1;
        }
        if (search_.cutEarly && results_.size() >= 3)
            budget_ = std::min(cost, std::ranges::min(results_, {}, &BitboardAndCost::cost).cost) - 1;
    }

    /// A combination may cost no more than any part of it.
    int SatelliteCap(int maxSatellites, Combination combination, bool onlyCheaper) const {
        int cap = std::min(maxSatellites, satellitesUsed_[combination] - (onlyCheaper ? 1 : 0));
        for (Combination part = (combination - 1) & combination; part > 0; part = (part - 1) & combination)
            cap = std::min(cap, satellitesUsed_[part]);
        return cap;
    }

    /// Satellites that touch a further group take it in. What is then known already, or dearer than a part of it, is
    /// dropped.
    std::vector<Bitboard> WidenAndVerify(const std::vector<Bitboard>& found, Combination combination, int cost) {
        Bitboard targets;
        for (std::size_t i = 0; i < groups_.size(); ++i)
            if ((combination & BitOf(i)) != 0)
                targets |= groups_[i].Bitboard;

        std::vector<Bitboard> kept;
        for (const Bitboard& federation : found) {
            Bitboard wide = federation;
            Combination wideCombination = combination;
            for (std::size_t i = 0; i < groups_.size(); ++i) {
                const Bitboard& group = groups_[i].Bitboard;
                if ((combination & BitOf(i)) != 0 ||
                    !Bitboard::hasOverlap(federation ^ targets, group | Bitboard::WithinOne(group)))
                    continue;
                wide |= group;
                wideCombination |= BitOf(i);
            }
            if (wideCombination != combination && SatelliteCap(cost, wideCombination, false) < cost)
                continue;
            if (std::ranges::any_of(results_, [&](const BitboardAndCost& prior) { return prior.bitboard == wide; }))
                continue;
            satellitesUsed_[wideCombination] = std::min(satellitesUsed_[wideCombination], cost);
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
        for (std::size_t i = 0; i + 1 < results_.size(); ++i) {
            for (std::size_t j = i + 1; j < results_.size(); ++j) {
                if (results_[i].cost < results_[j].cost && IsSubset(results_[i], results_[j])) {
                    results_.erase(results_.begin() + static_cast<std::ptrdiff_t>(j));
                    --j;
                } else if (results_[j].cost < results_[i].cost && IsSubset(results_[j], results_[i])) {
                    results_.erase(results_.begin() + static_cast<std::ptrdiff_t>(i));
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
    /// Per combination what it costs, as far as it is known.
    std::vector<int> satellitesUsed_;
    int budget_;
    bool finished_ = false;
    std::vector<BitboardAndCost> results_;
};

int SatelliteBudget(const Game& game, const Player& player, const FederationSearch& search) {
    const int room = MaxSatellites - NumberOfSatellites(game.Map, player, false);
    if (search.ignoreCost)
        return room;
    return std::min({AffordableSatellites(game, player), search.maxSatelliteOverride, room});
}

} // namespace

int RurudFederationPower(const Player& player) {
    const int tokens = static_cast<int>(player.FederationTileIds.size());
    return (player.ResearchLevels[ResearchArea::Terraforming] == 5 ? tokens - 1 : tokens) * 7 + 7;
}

std::vector<BitboardAndCost> GetAllFederations(const Game& game, const Player& player, const FederationSearch& search) {
    const FederationTerms terms = NextFederation(game, player);
    if (terms.neededPower <= 0)
        return {BitboardAndCost{}};
    std::vector<PlanetGroup> groups = GroupsToJoin(game, player, terms);
    if (groups.empty())
        return {};
    return CombinationsSearch(game, player, search, terms, std::move(groups), SatelliteBudget(game, player, search))
        .Find();
}

} // namespace ulvar::MapController
