/*
 * Checks the points given when the game ends: end bonuses shared between tied places, research
 * levels, leftover resources, and the ranking after a surrender. Each test writes the player state
 * straight into a RunningGame, calls one GameLogicController step, and reads the result from
 * ScoreDetail or the rank dictionary. No turns are played, so a score depends on what the test
 * sets and on the starting state of RunningGame.
 */
#include "rules/actions/FinalScoring.h"
#include "rules/actions/LeavingGame.h"
#include "tests/support/RunningGame.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using testing::ElementsAreArray;

// Values follow PlayerGuidsSorted, so expected lists are written in seat order. Callers name Value
// explicitly, because a lambda converts to the function pointer but Value can't be deduced from
// it.
template <class Value>
std::vector<Value> OfEachSeat(RunningGame& running, Value (*valueOf)(const Player&)) {
    std::vector<Value> values;
    for (const Guid& seat : running.game.PlayerGuidsSorted) values.push_back(valueOf(running.game.Players[seat]));
    return values;
}

TEST(FinalScoring, SharesTheRewardsOfTiedPlaces) {
    struct Case {
        /// How many space stations each seat has.
        std::vector<int> counts;
        std::vector<int> points;
    };
    // Places are worth 18, 12, 6 and 0, and tied seats share the sum of their places: two firsts
    // get (18 + 12) / 2 = 15, four get 36 / 4 = 9. A seat with no station gets nothing, even in
    // third place.
    const std::vector<Case> cases{
        {{5, 4, 3, 2}, {18, 12, 6, 0}},
        {{5, 5, 3, 0}, {15, 15, 6, 0}},
        {{4, 4, 4, 4}, {9, 9, 9, 9}},
        {{2, 7, 4, 4}, {0, 18, 9, 9}},
        {{0, 0, 1}, {0, 0, 18}},
        // Two players compete with a neutral one, who has eight.
        {{9, 7}, {18, 6}},
        {{8, 0}, {15, 0}},
        {{3, 7}, {6, 12}},
    };
    for (const auto& [counts, points] : cases) {
        SCOPED_TRACE(testing::PrintToString(counts));
        RunningGame running(static_cast<int>(counts.size()));
        running.game.EndScorings = {+SpecificEndScoring::Satellites, +SpecificEndScoring::LeastResearch};
        // Stations of different seats overlap on the same hexes, which doesn't matter as just
        // their number is compared.
        for (std::size_t seat = 0; seat < counts.size(); ++seat)
            for (int hex = 0; hex < counts[seat]; ++hex)
                running.Seat(static_cast<int>(seat)).SpaceStationBitboard.turnOn(hex);
        GameLogicController::CalculateEndBonuses(running.game, 0);
        EXPECT_THAT(OfEachSeat<int>(running, [](const Player& player) { return player.ScoreDetail.EndBonusScores[0]; }),
                    ElementsAreArray(points));
    }
}

TEST(FinalScoring, CountsResearchAndWhatIsLeft) {
    RunningGame running(3);
    Player& player = running.player;
    player.ResearchLevels = {{5, 4, 3, 2, 1, 0}};
    player.Resources = {};
    player.Resources[Resource::Credits] = 9;
    player.Resources[Resource::Knowledge] = 2;
    player.Resources[Resource::QIC] = 1;
    // One token can be spent; burning frees two more.
    player.Resources[Resource::Power3] = 1;
    // Burning the four tokens frees two, so power is worth 3 in total. With 9 credits, 2 knowledge
    // and 1 QIC that makes 15, and three of these give a point: 5.
    player.Resources[Resource::Power2] = 4;
    running.game.EndScorings = {+SpecificEndScoring::LeastResearch, +SpecificEndScoring::Satellites};

    // Each call runs the end phase again on the same player, so the scores must be replaced and
    // not added up.
    const auto score = [&] {
        GameLogicController::EndPhase(running.game, running.nobody);
        return player.ScoreDetail;
    };
    // Levels above 2 bring 4 points each: level 5 gives 12, level 4 gives 8, level 3 gives 4.
    EXPECT_EQ(score().ResearchScore, 12 + 8 + 4);
    EXPECT_EQ(score().ResourceScore, 5);
    player.FederationTileIds.push_back(+SpecificFederation::Score4QIC2EndResourceBonus);
    EXPECT_EQ(score().ResourceScore, 7);
    // No research at all is the least.
    EXPECT_EQ(score().EndBonusScores[0], 6);
    // The two seats without research tie for first, (18 + 12) / 2 = 15, which leaves third place
    // and 6 points for the player.
    EXPECT_EQ(running.Seat(1).ScoreDetail.EndBonusScores[0], 15);
}

TEST(FinalScoring, RanksWhoGaveUpLast) {
    for (const GameType type : {GameType::Casual, GameType::Local}) {
        RunningGame running(4);
        running.game.MetaGameInfos.GameType = type;
        for (int seat = 0; seat < 4; ++seat) {
            running.Seat(seat).Score = std::array<float, 4>{90, 100, 200, 90}.at(static_cast<std::size_t>(seat));
            running.Seat(seat).Resources = {};
            running.Seat(seat).ResearchLevels = {};
        }
        // Online too, the first who gives up ends the game.
        GameLogicController::Surrender(running.game, SeatId(2), running.nobody);
        EXPECT_TRUE(running.game.MetaGameInfos.GameEnded);
        std::vector<int> ranks;
        for (int seat = 0; seat < 4; ++seat)
            ranks.push_back(running.game.MetaGameInfos.PlayerIdRankDictionary[SeatId(seat)]);
        // Ranks count up from the worst. Seat 2 gets 0 despite its 200 points, the tied seats
        // share 1, and the next score gets 2, not 3.
        EXPECT_THAT(ranks, testing::ElementsAre(1, 2, 0, 1));
    }
}

}  // namespace
}  // namespace ulvar
