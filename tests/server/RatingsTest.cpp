/*
 * Checks the two ways a match changes its players' standing: the hidden rating with its
 * uncertainty, through `DoRankAdjustment`, and the ranking points with their named ranks, through
 * `ELOManager`. Each test builds a match from a list of positions, in which the higher number wins
 * and equal numbers draw, runs the adjustment and compares what it left in the players. The
 * adjustments write into the vector they are given, so a second call on the same vector meets the
 * results of the first.
 */
#include "server/Ratings.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using testing::ElementsAre;

/// One player for each position, all with the same rank.
std::vector<MatchResult> Players(const std::vector<double>& positions, const PlayerRank& rank = NewPlayer) {
    std::vector<MatchResult> players;
    for (const double position : positions)
        players.push_back({.CurrentPlayerRank = rank, .MatchPosition = position, .RankingPoints = 1000});
    return players;
}

TEST(RatingsTest, OfNewPlayersAfterTheirFirstGame) {
    struct {
        std::vector<double> Positions;
        bool LastTimedOut;
        double LastUncertainty;
        std::vector<double> Estimates;
        std::vector<int> Public;
    } const cases[] = {
        {{1, 0}, false, 290.2305042, {1212.2120039, 887.7879961}, {342, 17}},
        {{0, 1}, false, 290.2305042, {887.7879961, 1212.2120039}, {17, 342}},
        {{1, 1}, false, 290.2305042, {1050, 1050}, {179, 179}},
        {{1, 0}, true, 350, {1212.2120039, 814.0972708}, {342, 0}},
        {{2, 1, 0}, false, 270.5201734, {1292.7465234, 1050, 807.2534766}, {481, 238, 0}},
        {{3, 2, 1, 0}, false, 263.9047060, {1350.2478497, 1150.0826166, 949.9173834, 749.7521503}, {559, 358, 158, 0}},
        {{1}, false, 350, {1050}, {0}},
    };
    for (const auto& [positions, lastTimedOut, lastUncertainty, estimates, publicRatings] : cases) {
        // The estimates differ from case to case, so they tell which one failed.
        SCOPED_TRACE(testing::PrintToString(estimates));
        std::vector<MatchResult> players = Players(positions);
        // A last player who timed out keeps an uncertainty of 350 and falls to 814.10, where a
        // plain loss gives 887.79. The winner gets 1212.21 either way.
        players.back().TimedOut = lastTimedOut;
        DoRankAdjustment(players);
        for (std::size_t i = 0; i < players.size(); ++i) {
            const PlayerRank& rank = CurrentRankOf(players[i]);
            EXPECT_NEAR(rank.HiddenRating, estimates[i], 1e-7);
            EXPECT_EQ(rank.PublicRating, publicRatings[i]);
            EXPECT_EQ(OldRankOf(players[i]).HiddenRating, 1050);
        }
        EXPECT_NEAR(players.back().NewPlayerRank->Uncertainty, lastUncertainty, 1e-7);
    }
}

TEST(RatingsTest, KeepWithinTheirBounds) {
    const PlayerRank known{.Uncertainty = 30, .HiddenRating = 1500};
    std::vector<MatchResult> players = Players({1, 0}, known);
    DoRankAdjustment(players);
    EXPECT_EQ(players[0].NewPlayerRank->Uncertainty, 30);
    // The uncertainty stops at 30 only with the default second argument. With `false` the same
    // match brings it lower.
    DoRankAdjustment(players, false);
    EXPECT_LT(players[0].NewPlayerRank->Uncertainty, 30);

    players = Players({1, 0}, {.Uncertainty = 5000, .HiddenRating = 1500});
    players[0].TimedOut = true;
    EXPECT_THROW(DoRankAdjustment(players), RulesError);

    // Halves go to the even number, so neither cutting off (13.5 to 13) nor rounding up (12.5 to
    // 13) would pass.
    EXPECT_EQ(PublicRatingOf({.HiddenRating = 12.5}), 12);
    EXPECT_EQ(PublicRatingOf({.HiddenRating = 13.5}), 14);
}

TEST(RatingsTest, InPointsMoveFromLosersToWinners) {
    const ELOManager one{.Ranks = {{.MinValue = 0, .MaxValue = 5000, .Title = "Pilot", .K = 32}}};
    const auto pointsAfter = [](const ELOManager& ratings, std::vector<MatchResult> players) {
        ratings.DoMatch(players);
        std::vector<int> points;
        for (const MatchResult& player : players) points.push_back(player.RankingPoints);
        return points;
    };
    EXPECT_THAT(pointsAfter(one, Players({1, 0})), ElementsAre(1017, 983));
    EXPECT_THAT(pointsAfter(one, Players({0, 1})), ElementsAre(983, 1017));
    EXPECT_THAT(pointsAfter(one, Players({1, 1})), ElementsAre(1000, 1000));
    // For the middle player the win and the loss cancel out, and the total stays at 3000.
    EXPECT_THAT(pointsAfter(one, Players({2, 1, 0})), ElementsAre(1033, 1000, 967));

    // Beginners lose nothing.
    const ELOManager two{.Ranks = {{.MinValue = 0, .MaxValue = 999, .Title = "Cadet", .PointLossBlock = true, .K = 32},
                                   {.MinValue = 1000, .MaxValue = 1008, .Title = "Pilot", .K = 16},
                                   {.MinValue = 1009, .MaxValue = 1016, .Title = "Captain", .K = 16}}};
    std::vector<MatchResult> players = Players({1, 0});
    players[1].RankingPoints = 990;
    two.DoMatch(players);
    // From 1000 the winner passes the Pilot limit of 1008, so the title has to follow the new
    // points.
    EXPECT_EQ(players[0].RankingPoints, 1009);
    EXPECT_EQ(players[0].RankName, "Captain");
    EXPECT_EQ(players[1].RankingPoints, 990);
    EXPECT_EQ(players[1].RankName, "Cadet");

    // 1016 is the top of the highest rank, so a win leads to points that no rank covers. The loser
    // must keep 1009 despite the error.
    players[1].RankingPoints = 1016;
    EXPECT_THROW(two.AdjustPoints(players[1], players[0]), std::out_of_range) << "nobody has a rank above it";
    EXPECT_EQ(players[0].RankingPoints, 1009);
}

}  // namespace
}  // namespace ulvar
