/*
 * Computes new ranks after a match in two independent ways. DoRankAdjustment compares each player
 * with all others on the ranks from before the game and writes the results beside them, so the
 * order of players hardly matters. ELOManager instead changes points in place, pair after pair,
 * and its order does matter. ScoreOf gives both the outcome of a pair, and RoundHalfToEven makes
 * their whole numbers.
 */
#include "server/Ratings.h"

#include "rules/model/JsonForm.h"

#include <cmath>

namespace ulvar {

ULVAR_JSON(ELOManager)

namespace {

constexpr double WeightForTwo = 0.005756463;
constexpr double MinimumUncertainty = 30;
constexpr double PiSquared = 9.869604401089358;

/// 1 for a victory, 0 for a defeat.
double ScoreOf(const MatchResult& player, const MatchResult& other) {
    if (player.MatchPosition > other.MatchPosition) return 1;
    return player.MatchPosition < other.MatchPosition ? 0 : 0.5;
}

// Throws for another rating system, and also when the rank itself is missing.
const PlayerRank& Rated(const MatchResult& result, const std::optional<PlayerRank>& rank) {
    if (result.RatingSystem != RatingSystem::Glicko) throw std::out_of_range("This rating system has no such rank");
    return rank.value();
}

int RoundHalfToEven(double value) { return static_cast<int>(std::nearbyint(value)); }

}  // namespace

int PublicRatingOf(const PlayerRank& rank) {
    // An estimate of 1500 with an uncertainty of 100 shows as 1200. A new player has 1050 - 3 *
    // 350 = 0, and lower results are raised to 0.
    return RoundHalfToEven(std::max(0.0, rank.HiddenRating + rank.Uncertainty * -3));
}

void DoRankAdjustment(std::span<MatchResult> players, bool enforceMinimumUncertainty) {
    // The more players, the less a single comparison weighs: two players give 3 / 3, the full
    // weight, and five give 3 / 6, half of it.
    const double q = (WeightForTwo * 3.0) / (static_cast<double>(players.size()) + 1.0);
    const double c = q * (q * 3.0);
    const double q2 = q * q;
    for (MatchResult& player : players) {
        const PlayerRank& old = player.CurrentPlayerRank.value();
        double certainty = 0;
        double surprise = 0;
        for (const MatchResult& other : players) {
            if (&other == &player) continue;
            const PlayerRank& rank = other.CurrentPlayerRank.value();
            double t = c * rank.Uncertainty;
            t = rank.Uncertainty * t;
            t = t / PiSquared;
            // An opponent whose own rank is uncertain counts for less: g is 1 at an uncertainty of
            // 0 and falls as it grows.
            const double g = 1 / std::sqrt(t + 1);
            double x = g * (old.HiddenRating - rank.HiddenRating);
            x = x / -400;
            const double expected = 1 / (std::pow(10, x) + 1);
            certainty = certainty + ((g * g) * expected) * (1 - expected);
            surprise = surprise + g * (ScoreOf(player, other) - expected);
        }

        PlayerRank& now = player.NewPlayerRank.emplace();
        now.Uncertainty = old.Uncertainty;
        if (!player.TimedOut) {
            // A player without opponents has a certainty of 0, so d is infinite, 1 / d is 0 and
            // the rank stays as it was.
            const double d = 1 / (q2 * certainty);
            // Adds the inverse squares: with an old uncertainty of 100 and 1 / d = 0.0001 the
            // result is the root of 1 / 0.0002, about 70.7.
            now.Uncertainty = std::sqrt(1 / (1 / (old.Uncertainty * old.Uncertainty) + 1 / d));
            if (enforceMinimumUncertainty) now.Uncertainty = std::max(MinimumUncertainty, now.Uncertainty);
        }
        if (now.Uncertainty > NewPlayer.Uncertainty) throw RulesError("Something went wrong with math!!");
        // Uses the uncertainty just computed, so this has to follow it. For somebody who timed out
        // the estimate still moves, with the old uncertainty as weight.
        now.HiddenRating = old.HiddenRating + surprise * ((q * now.Uncertainty) * now.Uncertainty);
        now.PublicRating = PublicRatingOf(now);
    }
}

const PlayerRank& CurrentRankOf(const MatchResult& result) { return Rated(result, result.NewPlayerRank); }
const PlayerRank& OldRankOf(const MatchResult& result) { return Rated(result, result.CurrentPlayerRank); }

const ELORank* ELOManager::GetRank(double rankingPoints) const {
    // Both ends belong to a band. The pointer leads into Ranks and holds until that list changes.
    const auto rank = std::ranges::find_if(
        Ranks, [&](const ELORank& each) { return each.MinValue <= rankingPoints && rankingPoints <= each.MaxValue; });
    return rank == Ranks.end() ? nullptr : &*rank;
}

void ELOManager::DoMatch(std::span<MatchResult> players) const {
    for (std::size_t i = 0; i < players.size(); ++i)
        for (std::size_t j = i + 1; j < players.size(); ++j) AdjustPoints(players[i], players[j]);
}

void ELOManager::AdjustPoints(MatchResult& p1, MatchResult& p2) const {
    const auto rankOf = [this](int points) -> const ELORank& {
        if (const ELORank* rank = GetRank(points)) return *rank;
        throw std::out_of_range("No rank has " + std::to_string(points) + " points");
    };
    const double score = ScoreOf(p1, p2);
    const double expected = 1 / (std::pow(10, (p2.RankingPoints - p1.RankingPoints) / diff) + 1);
    const auto adjust = [](int points, double surprise, const ELORank& rank) {
        // With K = 32 and 1000 points each, the winner gets 0.5 * 32 + 1000 = 1016 and the loser
        // 984. The extra point below makes that 1017 and 983. A loser in a band with
        // PointLossBlock stays at 1000.
        const int adjusted = RoundHalfToEven(surprise * rank.K + points);
        return rank.PointLossBlock ? std::max(adjusted, points) : adjusted;
    };
    const ELORank& rank1 = rankOf(p1.RankingPoints);
    const ELORank& rank2 = rankOf(p2.RankingPoints);
    int new1 = adjust(p1.RankingPoints, score - expected, rank1);
    int new2 = adjust(p2.RankingPoints, (1 - score) - (1 - expected), rank2);
    if (score != 0.5) {
        // One point changes hands on top of it.
        const bool firstWins = score == 1;
        ++(firstWins ? new1 : new2);
        if (!(firstWins ? rank2 : rank1).PointLossBlock) --(firstWins ? new2 : new1);
    }

    // Both lookups can throw, so they come before the first assignment; otherwise one player could
    // be left changed and the other not.
    const Text name1 = rankOf(new1).Title;
    const Text name2 = rankOf(new2).Title;
    p1.RankingPoints = new1;
    p2.RankingPoints = new2;
    p1.RankName = name1;
    p2.RankName = name2;
}

}  // namespace ulvar
