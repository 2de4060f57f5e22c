/*
 * Checks the numbers by which positions are judged: what gains, costs and incomes are worth to a
 * player, and how the evaluation of the whole position moves when one thing changes. Expected
 * values are written as products of their factors, which shows where each part comes from. Both
 * tests set the round by hand, since the factors depend on it.
 */
#include "ai/Valuation.h"

#include <gtest/gtest.h>

#include "ai/PositionEvaluation.h"
#include "rules/board/MapController.h"
#include "tests/support/FirstTurn.h"

namespace ulvar {
namespace {

TEST(Valuation, ChangesWithTheRoundAndTheBrainstone) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    // Writes both values into the shared game each time. Leaving out the second argument takes the
    // brainstone away again, so no call depends on the one before.
    const auto in = [&](int round, int brainstone = Player::NoBrainstone) {
        turn.game.CurrentRoundIndex = round;
        turn.player.BrainstoneLocation = brainstone;
        return Valuation(turn.game, turn.player);
    };
    EXPECT_FLOAT_EQ(in(0).Gain(Resource::Ore), 13.4f * 1.45f);
    EXPECT_FLOAT_EQ(in(0).Cost(Resource::Ore), -13.4f * 1.45f);
    EXPECT_FLOAT_EQ(in(5).Gain(Resource::Ore), 2.5f * 0.95f);
    EXPECT_FLOAT_EQ(in(1).Gain(Resource::PowerAmount), 1.9f * 1.35f);
    EXPECT_FLOAT_EQ(in(1, 1).Gain(Resource::PowerAmount), 1.9f * 3 * 1.35f);
    // With the brainstone at 1, gaining power counts threefold but paying it twofold, so the two
    // aren't mirror images as they are for ore.
    EXPECT_FLOAT_EQ(in(1, 1).Cost(Resource::PowerAmount), -1.9f * 2 * 1.35f);
    EXPECT_FLOAT_EQ(in(3).Income({Resource::Ore, 2}), 1.22f * (4.9f * 1.15f) * 2);
    EXPECT_FLOAT_EQ(in(3, 2).Income({Resource::Ore, 2}), 1.8f * 1.22f * (4.9f * 1.15f) * 2);
    // The parts are added up before the factor of the round: (7.6 + 3) * 1.45 = 15.37.
    EXPECT_FLOAT_EQ(in(0).Cost(ResourceList{{Resource::Credits, 2}, {Resource::Score, 3}}), -(2 * 3.8f + 3) * 1.45f);
}

TEST(PositionEvaluation, AddsWhatDrivesAPosition) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    Player& player = turn.player;
    turn.game.CurrentRoundIndex = 4;
    turn.game.RoundScorings.fill(+SpecificRoundScoring::Step2);
    turn.game.EndScorings = {+SpecificEndScoring::Research, +SpecificEndScoring::LeastResearch};
    player.Resources[Resource::Knowledge] = 0;
    // Taking the difference cancels all terms that the change doesn't touch. The change itself
    // stays for the calls that follow.
    const auto gainBy = [&](auto change) {
        const float before = GetOverallEvaluation(turn.game, player);
        change();
        return GetOverallEvaluation(turn.game, player) - before;
    };
    const float income = 2.5f;
    EXPECT_NEAR(gainBy([&] { player.Resources[Resource::Knowledge] = 5; }), income * 5 * 1.2f, 1e-3);
    EXPECT_NEAR(gainBy([&] { ++player.Resources[Resource::QIC]; }), 0.5f * 0.7f + income * 2.5f * 0.5f, 1e-3);

    // Two mines three steps apart count each other at distances 3 and 4, and themselves at every distance.
    const int first = 153;
    const int second = 156;
    ASSERT_EQ(MapController::DistanceBetween(first, second), 3);
    turn.game.Map.Hexes[first].PowerLevel = turn.game.Map.Hexes[second].PowerLevel = 1;
    player.StructureBitboards[Structure::ALL] = player.FederationsBitboard = Bitboard({first, second});
    // Mines outside a federation are what counts here, so emptying the bitboard brings in both:
    // 0.75 * (2 + 1 + 1.33 + 1) = 4.
    EXPECT_NEAR(gainBy([&] { player.FederationsBitboard = {}; }), 0.75f * (2 + 2 / 2.f + 4 / 3.f + 4 / 4.f), 1e-3);
}

}  // namespace
}  // namespace ulvar
