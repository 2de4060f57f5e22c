/*
 * Checks how a panel moves between named layouts. A request returns a promise that is fulfilled
 * when the move ends and, as a rule, rejected when another request cuts it off, while Share tells
 * how much of a layout the panel has taken on at the moment. The tests stop halfway through the
 * half second a move takes and compare the shares.
 */
#include "client/foundation/transitions/Tweener.h"

#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Options.h"
#include "tests/client/support/ClientTest.h"

namespace ulvar {
namespace {

class TweenerTest : public ClientTest {
protected:
    struct Options : ports::OptionsManager {
        // Reads the flag at each call, so a test can change the mode midway.
        bool FastPanelSwitchingMode() const override { return keepsReady; }
        bool keepsReady = true;
    };

    Options options;
    Tweener panel{{"A", "B"}};
};

TEST_F(TweenerTest, MovesInItsTimeAndOnlyOnce) {
    QStringList started;
    QObject::connect(&panel, &Tweener::started, [&](const QString& layout) { started += layout; });
    const Promise<> entry = panel.Enter();
    EXPECT_TRUE(panel.IsShown());
    loop.RunFor(0.25);
    EXPECT_NEAR(panel.Share("Enter"), 0.5, 1e-6);
    // The panel is already entering, so this request succeeds at once and starts nothing, while
    // the first promise waits for the real end.
    EXPECT_TRUE(panel.Enter().IsResolved());
    EXPECT_FALSE(entry.IsFulfilled());
    loop.RunFor(0.25);
    EXPECT_TRUE(entry.IsResolved());
    EXPECT_EQ(panel.Share("Enter"), 1);
    EXPECT_TRUE(panel.StartTransition("C").IsRejected());
    EXPECT_EQ(started, QStringList("Enter"));

    const Promise<> exit = panel.Exit();
    loop.RunFor(0.5);
    EXPECT_TRUE(exit.IsResolved());
    EXPECT_FALSE(panel.IsShown());
}

TEST_F(TweenerTest, IsCutOffByTheNextLayout) {
    const Promise<> toA = panel.StartTransition("A");
    loop.RunFor(0.25);
    // LeapToEnd concerns this move: when Exit cuts it off below, its promise is fulfilled, whereas
    // the plain move to "A" is rejected. It sets out from a share of 0.5 for "A", which halfway
    // has shrunk to 0.5 * 0.5 = 0.25.
    const Promise<> toB = panel.StartTransition("B", Tweener::WhenCutOff::LeapToEnd);
    EXPECT_TRUE(toA.IsRejected());
    EXPECT_NEAR(panel.Share("A"), 0.5, 1e-6);
    loop.RunFor(0.25);
    EXPECT_NEAR(panel.Share("A"), 0.25, 1e-6);

    // Whoever hears of the end may ask for another layout at once.
    toB.Done([&] { panel.Enter(); });
    // Ending the move to "B" calls Enter in the middle of this Exit. The later wish wins, so the
    // exit is rejected.
    const Promise<> exit = panel.Exit();
    EXPECT_TRUE(toB.IsResolved());
    EXPECT_TRUE(exit.IsRejected());
    loop.RunFor(0.5);
    EXPECT_EQ(panel.Share("Enter"), 1);
    EXPECT_TRUE(panel.IsShown());
}

TEST_F(TweenerTest, LeapsWhenToldTo) {
    const Promise<> entry = panel.Enter();
    panel.GoToTransition("Exit");
    EXPECT_TRUE(entry.IsRejected());
    EXPECT_FALSE(panel.IsShown());
    loop.RunFor(1);
    EXPECT_EQ(panel.Share("Exit"), 1);
}

TEST_F(TweenerTest, HiddenPanelsAreKeptReadyOrNot) {
    panel.GoToTransition("Enter");
    panel.GoToTransition("Exit");
    EXPECT_TRUE(panel.IsActive());
    options.keepsReady = false;
    EXPECT_FALSE(panel.IsActive());
    panel.GoToTransition("A");
    // The panel has left and is not kept ready, so there is nothing to play: the promise is
    // fulfilled and the layout stays "A".
    EXPECT_TRUE(panel.Exit().IsResolved());
    EXPECT_EQ(panel.Current(), "A");
    panel.StaysActive = true;
    EXPECT_TRUE(panel.IsActive());
}

TEST_F(TweenerTest, ItsPromiseOutlivesIt) {
    auto shortLived = std::make_unique<Tweener>();
    const Promise<> entry = shortLived->Enter();
    shortLived.reset();
    // The promise is looked at after one more frame, not right after the panel is destroyed.
    loop.RunFrame();
    EXPECT_TRUE(entry.IsRejected());
}

}  // namespace
}  // namespace ulvar
