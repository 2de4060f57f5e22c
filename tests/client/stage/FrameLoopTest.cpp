/*
 * Pins down the order and lifetime rules of FrameLoop and the way Workers pass results back to it.
 * The loop tests register callbacks that each add one letter to a shared string, run frames by
 * hand and compare the string, so it shows both what ran and when. The Workers tests make a loop
 * of their own and turn it until the results have arrived, since callbacks run on the thread that
 * runs the frames.
 */
#include "tests/client/support/ClientTest.h"

#include <atomic>
#include <thread>

namespace ulvar {
namespace {

class FrameLoopTest : public ClientTest {
protected:
    std::function<void()> Note(char name) {
        return [this, name] { ran += name; };
    }
    FrameLoop::Step NoteStep(char name) {
        return [this, name](double) { ran += name; };
    }

    std::string ran;
    // Callbacks are registered on behalf of this object and are dropped if their owner is deleted.
    QObject owner;
};

TEST_F(FrameLoopTest, AFrameHasOneOrder) {
    // Registered almost in reverse, so that the expected order cannot come from the order of
    // registration.
    loop.EndOfFrame(&owner, Note('9'));
    loop.After(0, &owner, Note('7'));
    for (const auto& [stage, name] : {std::pair(FrameStage::Layout, '8'),
                                      {FrameStage::Motion, '6'},
                                      {FrameStage::Commands, '5'},
                                      {FrameStage::Update, '4'},
                                      {FrameStage::Early, '3'},
                                      {FrameStage::Fixed, '1'},
                                      {FrameStage::Messages, '0'}})
        loop.EveryFrame(stage, &owner, NoteStep(name));
    loop.NextFrame(&owner, Note('2'));
    loop.Post(Note('P'));

    // Fixed steps follow the time that has passed: two fit into 0.04 seconds and none into the
    // next 0.01. The posted, next-frame, delayed and end-of-frame calls run once, so the second
    // frame lacks them.
    loop.RunFrame(0.04);
    EXPECT_EQ(ran,
              "P0112345"
              "6789");
    ran.clear();
    loop.RunFrame(0.01);
    EXPECT_EQ(ran, "034568");
}

TEST_F(FrameLoopTest, DelayedCallsRunInTheOrderOfTheirTimes) {
    loop.After(1, &owner, Note('c'));
    // The inner call is due at once but waits for a later frame, which still comes before the one
    // at 1 second. Both calls at 0.7 are withdrawn in time, one by Cancel and one by the death of
    // its owner.
    loop.After(0.5, &owner, [this] {
        ran += 'a';
        loop.After(0, &owner, Note('b'));
    });
    FrameTask cancelled = loop.After(0.7, &owner, Note('x'));
    auto shortLived = std::make_unique<QObject>();
    loop.After(0.7, shortLived.get(), Note('x'));

    loop.RunFor(0.5);
    EXPECT_EQ(ran, "a");
    cancelled.Cancel();
    EXPECT_FALSE(cancelled.IsWaiting());
    shortLived.reset();
    loop.RunFor(0.5);
    EXPECT_EQ(ran, "abc");
}

TEST_F(FrameLoopTest, WhatAFrameAddsWaitsForTheNext) {
    // Everything is added during the first stage, when the places of the others in this frame are
    // still to come. Even so they wait for the next frame; just the end-of-frame call belongs to
    // the current one.
    loop.EveryFrame(FrameStage::Messages, &owner, [this, first = true](double) mutable {
        if (!std::exchange(first, false)) return;
        loop.NextFrame(&owner, Note('1'));
        loop.EveryFrame(FrameStage::Update, &owner, NoteStep('2'));
        loop.After(0, &owner, Note('3'));
        loop.EndOfFrame(&owner, Note('e'));
    });
    loop.RunFrame();
    EXPECT_EQ(ran, "e");
    loop.RunFrame();
    EXPECT_EQ(ran, "e123");
}

// The loop catches what a step throws, so the step after it runs in both frames.
TEST_F(FrameLoopTest, AnErrorHarmsNoOtherStep) {
    loop.EveryFrame(FrameStage::Update, &owner, [](double) { throw std::runtime_error("broken"); });
    loop.EveryFrame(FrameStage::Update, &owner, NoteStep('u'));
    loop.RunFrame();
    loop.RunFrame();
    EXPECT_EQ(ran, "uu");
}

TEST_F(FrameLoopTest, WhatIsDeletedLaterGoesAtTheEndOfTheFrame) {
    const QPointer<QObject> object = new QObject;
    // Deletion is asked for in an early stage, yet the object and its Layout step last until the
    // frame is over.
    loop.EveryFrame(FrameStage::Early, object, [&](double) { object->deleteLater(); });
    loop.EveryFrame(FrameStage::Layout, object, NoteStep('l'));
    loop.RunFrame();
    EXPECT_EQ(ran, "l");
    EXPECT_FALSE(object);
}

TEST(Workers, LeaveItToTheMainThreadToLetGoOfWhatTheyWereGiven) {
    FrameLoop loop;
    const QObject owner;
    std::atomic<int> elsewhere = 0;
    int left = 20;
    {
        Workers workers(2);
        for (int i = 0; i < 20; i++) {
            // The pointer is null, but its deleter runs all the same when the last copy goes. It
            // compares the thread it runs on with the one that made it, so a worker that held the
            // last copy would be counted.
            const std::shared_ptr<void> given(nullptr, [&elsewhere, here = std::this_thread::get_id()](void*) {
                elsewhere += std::this_thread::get_id() != here;
            });
            workers.Run(
                &owner, [given](std::stop_token) { return 0; }, [&left](int) { left--; });
        }
        while (left > 0) loop.RunFrame();
    }
    // Checked after the block, when the workers have ended and can release nothing more.
    EXPECT_EQ(elsewhere, 0);
}

TEST(Workers, HandTheirResultsToTheMainThread) {
    FrameLoop loop;
    const QObject owner;
    std::atomic<bool> stopped = false;
    std::string results;
    {
        Workers workers(2);
        workers.Run(
            &owner, [](std::stop_token) { return std::this_thread::get_id(); },
            [&](std::thread::id id) { results += id != std::this_thread::get_id() ? "worker " : "main "; });
        while (results.empty()) loop.RunFrame();
        // An exception in the work crosses to the main thread and arrives at the second callback
        // in place of a result.
        workers.Run(
            &owner, [](std::stop_token) -> int { throw std::runtime_error("no move"); }, [](int) {},
            [&](std::exception_ptr) { results += "failed"; });
        while (results == "worker ") loop.RunFrame();
        // This work ends only when asked to stop, which happens as the block destroys the workers.
        // They wait for it, so stopped is set, but its result is no longer delivered, not even by
        // the frame after.
        workers.Run(
            &owner,
            [&](std::stop_token stop) {
                while (!stop.stop_requested()) std::this_thread::yield();
                return stopped = true;
            },
            [&](bool) { results += "too late"; });
    }
    loop.RunFrame();
    EXPECT_EQ(results, "worker failed");
    EXPECT_TRUE(stopped);
}

}  // namespace
}  // namespace ulvar
