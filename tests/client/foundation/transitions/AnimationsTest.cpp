/*
 * Checks when animations are left out, and how a thing flies between two places on the screen. The
 * small types replace the options, the game screen and the history panel simply by existing, so
 * each condition lasts as long as its object.
 */
#include "client/foundation/transitions/Animations.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Options.h"
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

struct ChosenSpeed : ports::OptionsManager {
    double CurrentAnimationSpeedMultiplier() const override { return Length; }
    double Length = 1;
};

struct GoingGame : ports::MainGameScreenManager {
    GameStage Stage() const override { return GameStage::Leaving; }
};

struct OpenHistory : ports::HistoryPanelManager {
    bool Shown() const override { return true; }
};

TEST_F(ClientTest, AnimationsAreSkippedAtTheFastestSpeedInTheHistoryAndOnTheWayOut) {
    ChosenSpeed speed;
    for (const double length : {1.5, 1.0, 0.6667, 0.5, 0.01}) {
        speed.Length = length;
        // Of the speeds tried, only 0.01 skips animations; 0.5 still shows them.
        EXPECT_EQ(AreAnimationsSkipped(), length == 0.01);
    }
    speed.Length = 1;
    {
        // Lives only in this block, so that the history below is tested on its own.
        const GoingGame screen;
        EXPECT_TRUE(AreAnimationsSkipped());
    }
    const OpenHistory history;
    EXPECT_TRUE(AreAnimationsSkipped());
}

TEST_F(ScreenTest, AThingFliesFromOnePlaceToAnother) {
    const ports::MainGameScreenManager screen;
    scene.SetReferenceResolution({3200, 1800});
    for (const auto& [name, x, width] : {std::tuple("From", 100, 50), std::tuple("To", 900, 90)}) {
        Show("Ulvar.Foundation", "Panel", {{"objectName", name}, {"x", x}, {"width", width}, {"height", width}});
    }
    const ScenePart part{
        SceneLayer::Floating, "Ulvar.Foundation", "Panel", {{"objectName", "Tile"}, {"width", 100}, {"height", 100}}};
    // Without a goal there is no flight, and the promise is resolved at once, so nobody waits for
    // ever.
    EXPECT_TRUE(Fly(part, "From", "Nowhere").IsResolved());

    const Promise<> arrived = Fly(part, "From", "To", 1);
    loop.RunFor(0.5);
    const QQuickItem* tile = Find("Tile");
    const QRectF place = tile->mapRectToItem(&scene.CanvasItem(), tile->boundingRect());
    // The centres are 100 + 25 = 125 and 900 + 45 = 945, so halfway is 535. The width goes from 50
    // to 90 and is 70 there, whatever the tile's own 100.
    EXPECT_NEAR(place.center().x(), (125 + 945) / 2, 10);
    EXPECT_NEAR(place.width(), 70, 5);
    EXPECT_FALSE(arrived.IsFulfilled());
    loop.RunFor(0.6);
    EXPECT_TRUE(arrived.IsResolved());
    // The flying copy is removed on arrival.
    EXPECT_FALSE(scene.Find("Tile"));
}

}  // namespace
}  // namespace ulvar
