/*
 * Checks small helpers that do not depend on each other: chained results, walking through the
 * places of an array, hashing coordinates, a bounded log, made-up names and thread ids for two
 * users. Each test compares with fixed values or with rules that any result must meet.
 */
#include "rules/base/ArrayTraverse.h"
#include "rules/base/LogRingBuffer.h"
#include "rules/base/MarkovNameGenerator.h"
#include "rules/base/ResultExtensions.h"
#include "rules/model/CoordinateHash.h"
#include "rules/model/SocialHelpers.h"

#include <gtest/gtest.h>

namespace ulvar {
namespace {

TEST(ResultTest, TheFirstFailureGoesThrough) {
    const std::vector results{Result::Ok(), Result::Fail("A"), Result::Fail("B")};
    EXPECT_EQ(Result::Combine(results).Error, "A");
    EXPECT_TRUE(Result::Combine({}).Success);

    // From a success, 20 goes to the second step, which fails as 20 > 10. From a failure both
    // steps are skipped and the first error, "A", comes out.
    const auto chain = [](const Result& start) {
        return start.OnSuccess([] { return 20; }).OnSuccess([](int value) {
            return value > 10 ? Result::Fail("too large") : Result::Ok();
        });
    };
    EXPECT_EQ(chain(Result::Ok()).Error, "too large");
    EXPECT_EQ(chain(Result::Fail("A")).Error, "A");

    int failures = 0;
    Result::Ok().OnFailure([&] { ++failures; });
    // Of the three callbacks here and above only one may run: OnFailure on the failed result. The
    // failure also passes through OnFailure, so the OnSuccess behind it stays silent.
    Result::Fail("A").OnFailure([&] { ++failures; }).OnSuccess([&] { ++failures; });
    EXPECT_EQ(failures, 1);

    const auto errorOf = [](const Result& result) { return result.Error; };
    // A callback that returns nothing hands the result on, so the outer call still sees "A". The
    // inner one raises failures from 1 to 2.
    EXPECT_EQ(OnBoth(OnBoth(Result::Fail("A"), [&](const Result&) { ++failures; }), errorOf), "A");
    EXPECT_EQ(OnBoth(Result::Ok(), errorOf), "");
    EXPECT_EQ(failures, 2);
}

TEST(ArrayTraverseTest, VisitsEveryPlaceTheFirstDimensionFastest) {
    std::string places;
    const auto note = [&](const std::array<int, 3>& place) {
        for (int index : place) places += std::to_string(index);
        places += " ";
    };
    // Sizes 2, 1 and 3 give 2 * 1 * 3 = 6 places; a size of 0 in any dimension, as below, gives
    // none.
    ForEachPlace(std::array{2, 1, 3}, note);
    EXPECT_EQ(places, "000 100 001 101 002 102 ");
    places.clear();
    ForEachPlace(std::array{2, 0, 3}, note);
    EXPECT_EQ(places, "");
}

TEST(CoordinateHashTest, DependsOnBothParts) {
    const std::hash<Coordinate> hash;
    // Fixed numbers, so that any change to the hash function shows.
    EXPECT_EQ(hash({0, 0}), 3901868675u);
    EXPECT_EQ(hash({1, 12}), 2380734392u);
}

TEST(LogRingBufferTest, HoldsTheLastItems) {
    LogRingBuffer<std::string> log(2);
    for (const char* item : {"a", "b", "c"}) log.Enqueue(item);
    EXPECT_EQ(log.ToList(), (std::vector<std::string>{"b", "c"}));
    EXPECT_EQ(log.ToString(), "bc");
    EXPECT_FALSE(log.Contains("a"));
    // One Enqueue after lowering the limit must shed two items: of b, c and the new c only the
    // last remains.
    log.Limit = 1;
    log.Enqueue("c");
    EXPECT_EQ(log.ToString(), "c");
}

TEST(MarkovNameGeneratorTest, MakesUpNamesFromItsSamples) {
    // Names are random, so many are tried against the rules: at least six characters, a capital
    // first and small letters after it.
    for (int i = 0; i < 200; ++i) {
        const std::string name = MarkovNameGenerator::Instance().NextName();
        EXPECT_GE(name.size(), 6u) << name;
        EXPECT_TRUE(std::isupper(name[0]) && std::ranges::all_of(name.substr(1), ::islower)) << name;
    }
    // With one sample and groups that occur once, only the sample is left.
    const std::string sample = " van dorle, x";
    // "Van Dorle" has exactly 9 characters, so a least length of 9 still allows it, while 10
    // leaves nothing to build from and throws. The space in front is dropped and the short "x"
    // does not come up.
    EXPECT_EQ(MarkovNameGenerator({&sample, 1}, 2, 9).NextName(), "Van Dorle");
    EXPECT_THROW(MarkovNameGenerator({&sample, 1}, 2, 10), std::invalid_argument);
}

TEST(SocialHelpersTest, BothUsersFindTheSameThread) {
    const Guid a{1, 2}, b{1, 3};
    // The greater id comes first, here {1, 3} before {1, 2}, so the order of the arguments does
    // not matter.
    EXPECT_EQ(SocialHelpers::CalculateChatThreadIdForTwoUsers(a, b), b.ToString() + a.ToString());
    EXPECT_EQ(SocialHelpers::CalculateChatThreadIdForTwoUsers(b, a), b.ToString() + a.ToString());
}

}  // namespace
}  // namespace ulvar
