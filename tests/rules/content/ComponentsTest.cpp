/*
 * Checks the lists of game components that the rules build: their length, their order and the
 * prices of their actions. Ids and places matter because components are picked by index. The last
 * test pins the exact result of ShuffleList for one seed.
 */
#include "rules/content/GameComponentController.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

using namespace GameComponentController;

/// Tiles, tokens and boosters are found by their id as an index, so ids must count up.
template <class List>
void ExpectIds(const List& components, int count) {
    // A wrong length ends this check at once, so the loop cannot read past the end. The other
    // lists are still checked.
    ASSERT_EQ(components.size(), static_cast<std::size_t>(count));
    for (int id = 0; id < count; ++id) {
        // Some lists hold pointers and others hold values, so the way to reach Id is chosen at
        // compile time.
        if constexpr (requires { components[0]->Id; })
            EXPECT_EQ(components[static_cast<std::size_t>(id)]->Id, id);
        else
            EXPECT_EQ(components[static_cast<std::size_t>(id)].Id, id);
    }
}

TEST(Components, AreCompleteAndInOrder) {
    ExpectIds(CreateAllStandardTechTiles(), +SpecificStandardTechTile::COUNT_WITH_CHALLENGES);
    ExpectIds(CreateAllAdvancedTechTiles(), +SpecificAdvancedTechTile::COUNT_WITH_CHALLENGES);
    ExpectIds(CreateAllFederations(), +SpecificFederation::COUNT_WITH_CHALLENGES);
    ExpectIds(CreateAllRoundBoosters(), +SpecificRoundBooster::COUNT_WITH_CHALLENGES);
    ExpectIds(CreateAllRoundScorings(), +SpecificRoundScoring::COUNT_WITH_CHALLENGES);
    ExpectIds(CreateAllEndScorings(), +SpecificEndScoring::COUNT_WITH_CHALLENGES);
}

TEST(Components, BoardActionsBelongToTheirScenarios) {
    for (int value = 0; value <= +ChallengeType::TestNewComponents; ++value) {
        const auto challenge = static_cast<ChallengeType>(value);
        const auto power = CreateAllPowerActions(challenge);
        const auto qic = CreateQICActions(challenge);
        const bool morePower = challenge == ChallengeType::SquidProQuo || challenge == ChallengeType::CrimsonPlague ||
                               challenge == ChallengeType::TheDroidAwakens;
        const bool moreQIC = challenge == ChallengeType::WaterWorld || challenge == ChallengeType::RingWorld;
        ASSERT_EQ(power.size(), morePower ? 8u : 7u) << NameOf(challenge);
        ASSERT_EQ(qic.size(), moreQIC ? 4u : 3u) << NameOf(challenge);

        // Players choose the standard ones by place.
        for (std::size_t i = 0; i < 7; ++i) {
            EXPECT_EQ(+power[i]->EnumeratedId, +Enumerated::Act3pw2t + static_cast<int>(i));
            // Scenarios change the price here and there.
            const auto& last = dynamic_cast<HasMinResourcesPrecondition&>(*power[i]->Preconditions.back());
            // The last condition must ask for exactly what the action costs. Otherwise a player
            // could pass the check and be charged something else.
            EXPECT_EQ(last.ResourcesAndAmounts, power[i]->ResourcesAndAmounts);
        }
        for (std::size_t i = 0; i < 3; ++i)
            EXPECT_EQ(+qic[i]->EnumeratedId, +Enumerated::Act2qVP_types + static_cast<int>(i));
    }
}

TEST(Components, ShufflingDrawsOverTheWholeListForEveryPlace) {
    SubtractiveRandom rand(42);  // draws 6, 1, 1, 5, 1, 2, 7, 5, 1, 7 below 10
    std::vector<int> numbers = {0, 1, 2, 3, 4, 5, 6, 7, 8, 9};
    // Going up from place 0, each place is swapped with the drawn one: 0 with 6, 1 with itself, 2
    // with 1, and so on until 9 with 7. The range stays 10, so a place already passed can change
    // again. Narrowing the range or going down would give another order for the same seed.
    ShuffleList(numbers, rand);
    EXPECT_EQ(numbers, (std::vector{6, 8, 3, 5, 2, 0, 7, 9, 4, 1}));
}

}  // namespace
}  // namespace ulvar
