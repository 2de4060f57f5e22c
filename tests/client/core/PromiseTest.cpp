/*
 * Checks promises and the deferred objects that settle them: which callbacks run, in which order,
 * and how several promises are joined into one. Callbacks run on the spot when the deferred is
 * settled, or when they are added if that has already happened. What is settled once stays so,
 * which the tests show by settling it again or by resolving a part later.
 */
#include "client/core/Promise.h"

#include <gtest/gtest.h>

#include <stdexcept>

namespace ulvar {
namespace {

TEST(Promise, CallbacksRunInTheOrderInWhichTheyCame) {
    for (const bool resolve : {true, false}) {
        std::string ran;
        const Deferred<int> deferred;
        deferred.Done([&] { ran += 'A'; })
            .Always([&](int value) { ran += std::to_string(value); })
            .Fail([&] {
                ran += 'C';
                deferred.Fail([&] { ran += "at once"; });
            })
            .Done([&](int value) { ran += std::to_string(value + 1); });

        // Resolving runs A, then 5 from Always and 6 from the last Done. Rejecting runs 5 and C,
        // and the callback that is added while C runs follows at once, as the promise is settled
        // by then.
        resolve ? deferred.Resolve(5) : deferred.Reject(5);
        deferred.Resolve(7).Reject();

        EXPECT_EQ(ran, resolve ? "A56" : "5Cat once");
        EXPECT_EQ(deferred.IsResolved(), resolve);
        EXPECT_EQ(deferred.IsRejected(), !resolve);
    }
}

TEST(Promise, LateCallbacksRunAtOnceOrNever) {
    std::string ran;
    const auto note = [&](char name) { return [&ran, name] { ran += name; }; };
    Resolved(3).Done([&](int value) { ran += std::to_string(value); }).Fail(note('F')).Always(note('A'));
    Rejected().Done(note('D')).Fail(note('f')).Always(note('a'));
    EXPECT_EQ(ran, "3Afa");
}

TEST(Promise, CallbacksEndWithTheirOwner) {
    int ran = 0;
    const Deferred<int> deferred;
    auto owner = std::make_unique<QObject>();
    // The first callback belongs to owner and goes with it; the second has no owner and still adds
    // its 10.
    deferred.Done(owner.get(), [&] { ran++; }).Done([&] { ran += 10; });
    owner.reset();
    deferred.Resolve();
    EXPECT_EQ(ran, 10);
}

TEST(Promise, AnErrorOfACallbackReachesWhoeverSettles) {
    bool ranAfterwards = false;
    const Deferred<> deferred;
    // The exception passes through Resolve to its caller and skips the callbacks behind it, yet
    // the promise is resolved.
    deferred.Done([] { throw std::runtime_error("broken"); }).Done([&] { ranAfterwards = true; });
    EXPECT_THROW(deferred.Resolve(), std::runtime_error);
    EXPECT_FALSE(ranAfterwards);
    EXPECT_TRUE(deferred.IsResolved());
}

TEST(Promise, WhenWaitsForAllAndFailsWithTheFirst) {
    EXPECT_TRUE(When({}).IsResolved());

    const Deferred<> first;
    const Deferred<bool> second;
    // The same promise may be named twice, and both places are filled when it resolves.
    const Promise<> both = When({first, second, first});
    first.Resolve();
    EXPECT_FALSE(both.IsFulfilled());
    second.Resolve(true);
    EXPECT_TRUE(both.IsResolved());

    const Deferred<> late;
    const Promise<> failed = When({late, Rejected()});
    EXPECT_TRUE(failed.IsRejected());
    late.Resolve();
    EXPECT_TRUE(failed.IsRejected());
}

TEST(Promise, OneFollowsTheOther) {
    const Deferred<> first;
    const Deferred<> second;
    const Promise<> both = first.Then([&] { return second; });
    second.Resolve();
    EXPECT_FALSE(both.IsFulfilled());
    first.Resolve();
    EXPECT_TRUE(both.IsResolved());

    bool ran = false;
    EXPECT_TRUE(Rejected().Then([&] { return ran = true, Resolved(); }).IsRejected());
    EXPECT_FALSE(ran);
    // Here the exception turns into a rejection, whereas one from a Done callback reaches whoever
    // settles.
    EXPECT_TRUE(Resolved().Then([]() -> Promise<> { throw std::runtime_error("broken"); }).IsRejected());
}

TEST(Promise, SeveralEndTogetherOrWithTheFirst) {
    EXPECT_TRUE(WhenAllEnd({}).IsResolved());
    EXPECT_TRUE(WhenFirstEnds({}).IsResolved());

    const Deferred<> good;
    const Deferred<> bad;
    const Promise<> all = WhenAllEnd({good, bad});
    const Promise<> goods = WhenAllEnd({good, good});
    // This one takes over the outcome of whichever ends first, while all waits for good even after
    // bad has failed.
    const Promise<> first = WhenFirstEnds({good, bad});
    bad.Reject();
    EXPECT_TRUE(first.IsRejected());
    EXPECT_FALSE(all.IsFulfilled());
    good.Resolve();
    EXPECT_TRUE(all.IsRejected());
    EXPECT_TRUE(goods.IsResolved());
}

}  // namespace
}  // namespace ulvar
