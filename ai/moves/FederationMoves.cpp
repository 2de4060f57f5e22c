/*
 * Ranks the federations a player can form, the federation tiles to score again and the tokens to
 * gain. For forming, one satellite limit feeds the cache key, the table of values and the search,
 * so the three must keep using the same number. A candidate's worth is the table entry for its
 * satellite count plus a correction for the mines it would tie up. Search results are kept in the
 * caches of the Choice, separately for full searches and for the shorter ones of simulations.
 */
#include "ai/moves/Choice.h"
#include "rules/board/Federations.h"

namespace ulvar {
namespace {

// By round, what a federation is worth before satellites, tokens and scoring are counted. It falls
// over time, and a round outside 0 to 5 makes at() throw.
constexpr std::array<float, 6> federationEvaluation{36.9f, 29.2f, 23.7f, 19.8f, 17.0f, 15.0f};
/// How much it hurts, by round, to be left with few power tokens.
constexpr std::array<float, 6> tokenShortage{8.9f, 6.4f, 4.5f, 3.2f, 2.3f, 0.7f};
constexpr int enoughTokens = 5;

/// What a federation is worth by the number of satellites it takes, up to `maxSatellites`.
std::vector<float> ValueBySatellites(const Choice& choice, int maxSatellites) {
    const Player& player = choice.player;
    const auto& resources = player.Resources;
    const auto round = static_cast<std::size_t>(choice.round);
    const bool paysTokens = player.SatelliteResource == Resource::PowerToken;
    const int held = player.SatelliteResource == Resource::QIC
                         ? resources[Resource::QIC]
                         : resources[Resource::Power1] + resources[Resource::Power2] + resources[Resource::Power3] +
                               resources[Resource::PowerVessa];
    const int tokens = held + (player.BrainstoneLocation >= 0 ? 1 : 0);
    const float shortage = tokenShortage.at(round);
    // The penalty grows with the square of the missing tokens: in round 2, one missing costs 4.5
    // and two cost 18.
    const auto shortageFor = [&](int missing) { return shortage * static_cast<float>(missing * missing); };

    float base = federationEvaluation.at(round);
    // A shortage that exists already isn't the federation's fault, so it is added here and taken
    // off again below. With 3 tokens in round 2 the base rises by 18; no satellites cancel that
    // exactly, while one satellite costs 40.5, a net loss of 22.5.
    if (paysTokens && tokens < enoughTokens) base += shortageFor(enoughTokens - tokens);
    const int roundsUntilScoring = choice.worth.RoundsUntil(SpecificRoundScoring::Federation5);
    // A federation gains when its round scoring is active now and loses when it is still to come,
    // most of all when it is next, because waiting pays then. A negative count changes nothing.
    base += roundsUntilScoring == 1 ? -6.0f : roundsUntilScoring == 0 ? 5.0f : roundsUntilScoring >= 2 ? -3.0f : 0.0f;

    const float satellite = choice.worth.Cost(player.SatelliteResource) +
                            (choice.worth.HasEnd(SpecificEndScoring::Satellites) ? 2.7f : 0.0f);
    const float chargeLoss = paysTokens ? choice.worth.Cost(Resource::PowerAmount) * 0.45f : 0;
    std::vector<float> values(static_cast<std::size_t>(maxSatellites) + 1);
    // Counts beyond the tokens held keep the 0 from the vector's creation, so looking up a count
    // within the limit stays in range.
    for (int i = 0; i <= std::min(maxSatellites, tokens); ++i) {
        float value = base + satellite * static_cast<float>(i);
        if (paysTokens && tokens - i < enoughTokens) value -= shortageFor(enoughTokens - tokens + i);
        // Satellites use up the tokens in Power1 first. Each one beyond those takes a charged
        // token and loses part of its charge: three satellites with one token in Power1 lose two
        // charges.
        if (paysTokens && resources[Resource::Power1] < i)
            value = chargeLoss * static_cast<float>(i - resources[Resource::Power1]) + value;
        values[static_cast<std::size_t>(i)] = value;
    }
    return values;
}

// The list is moved into the cache, so it has to be read back from there. The reference returned
// belongs to the cache and is good only as long as the entry stays.
const std::vector<BitboardAndCost>& Remember(Hash& cache, std::uint64_t key, std::vector<BitboardAndCost> found) {
    cache.record(key, std::move(found));
    return *cache.retrieve(key);
}

// A full result is preferred even in a simulation. Simulations otherwise settle for the three top
// federations in a cache of their own, so that their shortened lists never pass for full ones.
const std::vector<BitboardAndCost>& Candidates(const Choice& choice, std::uint64_t key, int maxSatellites) {
    Hash& real = choice.caches.RealFederationHash;
    Hash& fake = choice.caches.FakeFederationHash;
    if (const auto* known = real.retrieve(key)) return *known;
    if (!choice.listing.simulationPhase)
        return Remember(real, key,
                        MapController::GetAllFederations(choice.game, choice.player,
                                                         {.onlyOnePerGroup = true,
                                                          .maxSatelliteOverride = maxSatellites,
                                                          .onlyCheapest = choice.listing.onlyCheapestFederations}));
    if (const auto* known = fake.retrieve(key)) return *known;
    return Remember(
        fake, key, MapController::TopThreeFederationsBitboards(choice.game, choice.player, true, maxSatellites, false));
}

/// Mines are better kept for upgrades while there is time, above all those of the first federation.
int MinesBonus(const Choice& choice, const Bitboard& federation) {
    const Player& player = choice.player;
    if (choice.round > 4 || player.Faction == Faction::Rurud) return 3;
    const int mines =
        Bitboard::bitcount(player.StructureBitboards[Structure::Mine] & federation & ~player.SecondaryMineBitboard);
    const bool first = player.FederationsBitboard == Bitboard::EMPTY;
    // Usually a penalty, and smaller every round. In round 2 with two mines, a first federation
    // gets 7 * 2 * -3 = -42 and a later one -6 * 2 + 7 = -5.
    return first ? 7 * mines * (choice.round - 5) : (2 * choice.round - 10) * mines + 7;
}

}  // namespace

void ListFormFederationMoves(Choice& choice) {
    const int maxSatellites = GetSatelliteOverride(choice);
    const std::uint64_t key = GetLongFederationKey(choice.game, choice.player, maxSatellites);
    const std::vector<float> values = ValueBySatellites(choice, maxSatellites);
    const auto add = [&](const BitboardAndCost& federation, int bonus) {
        // Also protects the lookup, since the table ends at maxSatellites.
        if (federation.cost <= maxSatellites)
            choice.AddIntegerList(Bitboard::bitlist(federation.bitboard),
                                  bonus + static_cast<double>(values.at(static_cast<std::size_t>(federation.cost))));
    };
    for (const BitboardAndCost& federation : Candidates(choice, key, maxSatellites))
        add(federation, MinesBonus(choice, federation.bitboard));
    if (!choice.moves.empty()) return;

    // A short list can miss what a full search finds.
    for (const BitboardAndCost& federation : Remember(
             choice.caches.RealFederationHash, key,
             MapController::GetAllFederations(choice.game, choice.player, {.maxSatelliteOverride = maxSatellites})))
        add(federation, 0);
    if (choice.moves.empty()) throw RulesError("No legal actions " + NameOf(choice.player.Faction));
}

void ListRescoreFederationMoves(Choice& choice) {
    const std::vector<int>& tiles = choice.player.FederationTileIds;
    // Owning a tile twice gives the same choice twice, so it is listed at its first position only:
    // tiles 3, 5, 3 give the answers 0 and 1.
    for (auto tile = tiles.begin(); tile != tiles.end(); ++tile)
        if (std::find(tiles.begin(), tile, *tile) == tile)
            choice.AddInteger(static_cast<int>(tile - tiles.begin()),
                              choice.worth.Gain(choice.game.AllFederations.at(static_cast<std::size_t>(*tile))
                                                    ->BonusResources->ResourcesAndAmounts));
}

void ListGainFederationTokenMoves(Choice& choice) {
    const std::vector<int>& left = choice.game.FederationTilesLeft;
    for (std::size_t i = 0; i < left.size(); ++i) {
        if (left[i] <= 0) continue;
        const Federation& federation = *choice.game.AllFederations.at(i);
        choice.AddInteger(static_cast<int>(i), choice.worth.Gain(federation.BonusResources->ResourcesAndAmounts) +
                                                   (federation.StartsGreen ? 3.0f : 0.0f));
    }
}

}  // namespace ulvar
