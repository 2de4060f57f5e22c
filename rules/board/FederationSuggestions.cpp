/*
 * Chooses up to three federations to suggest to a player. Score rates each one, and
 * BestFederations puts the best first and moves those that share hexes with it back.
 * TopThreeFederations adds stored results and has LegalFederation judge each choice, while
 * TopThreeFederationsBitboards returns the ranking unjudged.
 */
#include "rules/base/ExactSort.h"
#include "rules/board/FederationTerms.h"

#include <algorithm>

namespace ulvar::MapController {
namespace {

constexpr std::size_t maxSuggestions = 3;

struct Ranked {
    BitboardAndCost federation;
    double score;
};

/// Satellites cost, and so do power beyond the need and mines that could still be upgraded.
double Score(const Game& game, const Player& player, const BitboardAndCost& federation) {
    // For the others, 2 satellites, power 8 and one mine before the last round give -2 - 10.4 -
    // 1.2 = -13.6. With 3 satellites, power 7 and no mine it is -12.1, which is better.
    if (player.Faction == Faction::Rurud) return -2.0 * federation.cost;
    int power = 0;
    for (int hex : Hexes(federation.bitboard & player.StartingPointsBitboard()))
        power += PowerLevelFor(player, game.Map.Hexes[hex]);
    const int mines = Bitboard::bitcount(federation.bitboard & player.StructureBitboards[Structure::Mine] &
                                         ~player.SecondaryMineBitboard);
    const double worthOfMine = game.CurrentRoundIndex < Game::LastRound ? 1.2 : 0.2;
    return (-federation.cost + power * -1.3) - worthOfMine * mines;
}

/// The best federations first, those that overlap the very best one further back.
std::vector<BitboardAndCost> BestFederations(const Game& game, const Player& player,
                                             const std::vector<BitboardAndCost>& federations) {
    if (federations.empty()) return {};
    std::vector<Ranked> ranking;
    for (const BitboardAndCost& federation : federations)
        ranking.push_back({federation, Score(game, player, federation)});
    // Only the front place matters, as the rest is sorted later. The list must not be empty here,
    // which the first line ensures.
    std::swap(ranking.front(), *std::ranges::max_element(ranking, {}, &Ranked::score));

    // Each shared hex costs most players more than two satellites do, so different choices move
    // up. For the Rurud, a satellite weighs as much as 20 shared hexes, so overlap mostly decides
    // between equal costs.
    const float overlapCost = player.Faction == Faction::Rurud ? 0.1f : 2.1f;
    const Bitboard best = ranking.front().federation.bitboard;
    // Starts behind the best one, which keeps its score. The others can only lose, so none of them
    // gets past it. One with -12 that shares 3 hexes falls to -18.3.
    for (std::size_t i = 1; i < ranking.size(); ++i) {
        const int shared = Bitboard::bitcount(best & ranking[i].federation.bitboard);
        ranking[i].score -= overlapCost * static_cast<float>(shared);
    }
    ExactSort(ranking, [](const Ranked& a, const Ranked& b) { return b.score <=> a.score; });

    std::vector<BitboardAndCost> suggestions;
    for (std::size_t i = 0; i < std::min(ranking.size(), maxSuggestions); ++i)
        suggestions.push_back(ranking[i].federation);
    return suggestions;
}

}  // namespace

std::vector<std::vector<int>> TopThreeFederations(const Game& game, Player& player, const FederationCaches& caches) {
    // Computer players get the key 0, which skips both the stored suggestions and the shared
    // cache. For a person the key also depends on how many satellites still fit on the board.
    const std::uint64_t key =
        player.IsAI ? 0
                    : GetLongFederationKey(game, player, MaxSatellites - NumberOfSatellites(game.Map, player, false));
    if (!player.IsAI && key == player.StoredFederationKey) return player.StoredTop3Federations;

    const std::vector<BitboardAndCost>* known = key != 0 ? caches.RealFederationHash.retrieve(key) : nullptr;
    const std::vector<BitboardAndCost> best = BestFederations(
        game, player, known ? *known : GetAllFederations(game, player, {.onlyOnePerGroup = true, .cutEarly = true}));
    if (best.empty()) return {};

    std::vector<std::vector<int>> suggestions;
    for (const BitboardAndCost& federation : best) {
        std::vector<int> hexes = Bitboard::bitlist(federation.bitboard);
        LegalFederationInformation judgement = LegalFederation(game, player, hexes);
        // The quick search now and then joins more than it needs. Only what is enough may be formed.
        if (judgement.counterExample) {
            // The better federation takes the place of the first one and is judged once more. If
            // that is not legal either, the suggestion is dropped.
            hexes = std::move(*judgement.counterExample);
            judgement = LegalFederation(game, player, hexes);
        }
        // Two federations can lead to the same counterexample, so equal lists are kept only once.
        if (judgement.legal && !Contains(suggestions, hexes)) suggestions.push_back(std::move(hexes));
    }
    if (!player.IsAI) {
        player.StoredFederationKey = key;
        player.StoredTop3Federations = suggestions;
    }
    return suggestions;
}

std::vector<BitboardAndCost> TopThreeFederationsBitboards(const Game& game, const Player& player, bool findFake,
                                                          int satOverride, bool ignoreCost) {
    return BestFederations(game, player,
                           GetAllFederations(game, player,
                                             {.onlyOnePerGroup = true,
                                              .findFake = findFake,
                                              .ignoreCost = ignoreCost,
                                              .maxSatelliteOverride = satOverride}));
}

}  // namespace ulvar::MapController
