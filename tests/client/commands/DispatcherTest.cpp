#include "client/commands/core/Dispatcher.h"

#include "client/commands/core/Lifecycle.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Diagnostics.h"
#include "client/ports/tutorial/Tutorial.h"
#include "tests/client/support/GameTest.h"

namespace ulvar {
namespace {

class DispatcherTest : public GameTest {
protected:
    /// Writes its name into `log` when it runs.
    struct Step : ICommand {
        Step(DispatcherTest& owner, std::string text, std::function<Promise<>()> work)
            : test(owner), name(std::move(text)), run(std::move(work)) {}
        Promise<> Execute() override {
            test.log += name + " ";
            return run();
        }
        DispatcherTest& test;
        std::string name;
        std::function<Promise<>()> run;
    };

    CommandPtr Make(
        const std::string& name, std::function<Promise<>()> run = [] { return Resolved(); }) {
        return std::make_shared<Step>(*this, name, std::move(run));
    }
    // Copies of a promise share their state, so resolving the Deferred that a test passes here
    // ends the command, even though the lambda holds a copy.
    CommandPtr Make(const std::string& name, const Promise<>& end) {
        return Make(name, [end] { return end; });
    }

    std::string log;
};

TEST_F(DispatcherTest, ShowsThenChangesThenAnswersInOneFrame) {
    dispatcher.TryRequest(Make("request"));
    // The report is queued while this interaction runs, yet it overtakes "next", because waiting
    // displays come before a further interaction.
    dispatcher.TryInteraction(Make("interaction", [this] {
        dispatcher.TryDisplay(Make("report"));
        return Resolved();
    }));
    dispatcher.TryInteraction(Make("next"));
    dispatcher.TryDisplay(Make("display"));
    // Queuing starts nothing by itself; the first command waits for the frame.
    EXPECT_EQ(log, "");

    loop.RunFrame();
    EXPECT_EQ(log, "display interaction report next request ");
    EXPECT_TRUE(dispatcher.AreQueuesEmpty());
    EXPECT_EQ(dispatcher.CurrentInteraction(), nullptr);
}

TEST_F(DispatcherTest, WaitsForWhatTakesTime) {
    Deferred<> animation;
    const CommandPtr shown = Make("shown", animation);
    dispatcher.TryDisplay(shown);
    dispatcher.TryRequest(Make("request"));
    loop.RunFor(1);
    EXPECT_EQ(log, "shown ");
    EXPECT_EQ(dispatcher.CurrentInteraction(), shown);

    // The animation ends during the pause. Its command may finish, but the request behind it
    // starts only when the pause is lifted.
    dispatcher.SetMessagePlaybackPause(true);
    animation.Resolve();
    loop.RunFrame();
    EXPECT_EQ(log, "shown ");

    dispatcher.SetMessagePlaybackPause(false);
    loop.RunFrame();
    EXPECT_EQ(log, "shown request ");
}

TEST_F(DispatcherTest, TellsWhenAllHasBeenShown) {
    EXPECT_TRUE(dispatcher.AllShown().IsResolved()) << "nothing is to be shown";
    Deferred<> animation;
    dispatcher.TryDisplay(Make("shown", animation));
    // Taken before the display has started, so the promise has to cover waiting commands as well
    // as running ones.
    const Promise<> all = dispatcher.AllShown();
    loop.RunFrame();
    EXPECT_FALSE(all.IsResolved()) << "one is being shown";
    dispatcher.TryRequest(Make("request"));
    animation.Resolve();
    // No frame has run since Resolve. The end of one command starts the next from inside that
    // call.
    EXPECT_EQ(log, "shown request ");
    loop.RunFrame();
    EXPECT_TRUE(all.IsResolved());
}

TEST_F(DispatcherTest, AnyNumberOfCommandsFitsIntoAFrame) {
    int left = 10'000;
    // Each run counts down by one and queues its successor. The 10,000th brings left to 0 and
    // queues nothing, so a single frame has to get through all of them.
    std::function<Promise<>()> queueNext = [&] {
        if (--left > 0) dispatcher.TryDisplay(Make("", queueNext));
        return Resolved();
    };
    dispatcher.TryDisplay(Make("", queueNext));
    loop.RunFrame();
    EXPECT_EQ(left, 0);
}

TEST_F(DispatcherTest, AnswersThatNeverEndHoldNoFrame) {
    int answers = 0;
    // A request queues a display, which queues the next request, so this chain has no end of its
    // own and the frame has to break it off.
    std::function<Promise<>()> answer = [&] {
        answers++;
        dispatcher.TryDisplay(Make("", [&] {
            dispatcher.TryRequest(Make("", answer));
            return Resolved();
        }));
        return Resolved();
    };
    dispatcher.TryRequest(Make("", answer));
    loop.RunFrame();
    const int inOneFrame = answers;
    EXPECT_GT(inOneFrame, 1);
    loop.RunFrame();
    // The second frame takes up the chain and gets as far again, so the limit starts anew with
    // each frame.
    EXPECT_EQ(answers, 2 * inOneFrame);
}

TEST_F(DispatcherTest, GoesOnAfterAFailureIsReported) {
    struct Reports : ports::ReportBugManager {
        Promise<> SendBugSilent(const QString&) override { return sent; }
        Deferred<> sent;
    } reports;
    int failures = 0;
    QObject::connect(&dispatcher, &Dispatcher::commandFailed, [&] { failures++; });

    dispatcher.TryDisplay(Make("throws", []() -> Promise<> { throw std::runtime_error("no such player"); }));
    dispatcher.TryInteraction(Make("fails", Rejected()));
    dispatcher.TryRequest(Make("next"));
    loop.RunFrame();
    // The exception counts as a failure, and the queues stand still until the report about it has
    // been sent.
    EXPECT_EQ(log, "throws ");
    reports.sent.Resolve();
    // The report's promise stays resolved, so the second failure, a rejected promise, holds
    // nothing up.
    EXPECT_EQ(log, "throws fails next ");
    EXPECT_EQ(failures, 2);
}

TEST_F(DispatcherTest, ACommandThatWasGivenUpEndsNothing) {
    Deferred<> old, young;
    dispatcher.TryDisplay(Make("old", old));
    loop.RunFrame();
    // The promise of "old" is still open, but its command is dropped, so "young" can start in the
    // next frame.
    dispatcher.EmptyQueues();
    dispatcher.TryDisplay(Make("young", young));
    dispatcher.TryDisplay(Make("last"));
    loop.RunFrame();
    EXPECT_EQ(log, "old young ");

    int failures = 0;
    QObject::connect(&dispatcher, &Dispatcher::commandFailed, [&] { failures++; });
    // The end of "old" comes late, while "young" is running. It may neither end "young" nor count
    // as a failure.
    old.Reject();
    loop.RunFrame();
    EXPECT_EQ(log, "old young ");
    EXPECT_EQ(failures, 0);
    // Cancelling ends "young" although its promise stays open, and "last" starts within the same
    // call.
    dispatcher.CancelInteraction();
    EXPECT_EQ(log, "old young last ");
}

TEST_F(DispatcherTest, AnswersWaitWhileAGameIsLoadedIntoTheScreen) {
    struct : ports::MainGameScreenManager {
        GameStage Stage() const override { return stage; }
        GameStage stage = GameStage::Loading;
    } screen;
    dispatcher.TryRequest(Make("leave"));
    loop.RunFrame();
    EXPECT_EQ(log, "leave ") << "leaving works during a reload";

    dispatcher.TryRequest(Make("request"));
    dispatcher.TryInteraction(Make("interaction"));
    dispatcher.TryDisplay(Make("display"));
    loop.RunFrame();
    // Only the display runs while loading. The interaction waits for the game, and the request
    // stays behind it, although a request on its own got through above.
    EXPECT_EQ(log, "leave display ");

    screen.stage = GameStage::Playing;
    loop.RunFrame();
    EXPECT_EQ(log, "leave display interaction request ");
}

TEST_F(DispatcherTest, LeavingNeverWaitsForLong) {
    struct Screen : ports::MainGameScreenManager {
        explicit Screen(std::string& test) : log(test) {}
        void EndGame(bool, MenuTab) override { log += "menu "; }
        std::string& log;
    } screen(log);
    struct Tutorial : ports::TutorialManager {
        // The running display was made with this promise, so letting go of it frees the way to the
        // menu without another frame.
        void ReleaseBlocks() override { block.Resolve(); }
        Deferred<> block;
    } tutorial;

    dispatcher.TryDisplay(Make("blocked", tutorial.block));
    loop.RunFrame();
    Lifecycle::RequestBackToMenu(false);
    EXPECT_EQ(log, "blocked menu ") << "the tutorial lets go at once";

    // Nobody resolves this promise. Leaving gives up on it within the 6 seconds below, and what
    // was queued behind it is dropped unseen.
    dispatcher.TryDisplay(Make("hangs", Deferred<>()));
    dispatcher.TryDisplay(Make("never seen"));
    loop.RunFrame();
    Lifecycle::RequestBackToMenu(false);
    loop.RunFor(6);
    EXPECT_EQ(log, "blocked menu hangs menu ");
}

TEST_F(DispatcherTest, NothingCoversTheMenuAfterASecondClickOnTheWayOut) {
    struct Blocker : ports::LoadingBlockerManager {
        void ShowBlock(const QString&) override { IsShown = true; }
        bool IsShown = false;
    } blocker;
    // As soon as the game is being left, requests wait, and are forgotten in the end.
    dispatcher.SetMessagePlaybackPause(true);
    Lifecycle::RequestBackToMenu(true);
    EXPECT_FALSE(blocker.IsShown);
}

}  // namespace
}  // namespace ulvar
