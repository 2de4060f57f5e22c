/*
 * Checks where a tip stands and when it can be seen. The first test puts a target in the open and
 * at the edges of the scene, at two zooms, and compares the side the tip takes with the side asked
 * for. The others put a tip inside a button and send real mouse and touch events to the window,
 * then look at the tip after a frame.
 */
#include "client/foundation/widgets/Floating.h"
#include "tests/client/support/ScreenTest.h"

#include <QQmlComponent>
#include <QTest>

namespace ulvar {
namespace {

TEST_F(ScreenTest, ATipStandsBesideItsTargetAndInTheWindow) {
    const QSizeF target(80, 40);
    // With enough room the tip stands on the side asked for, otherwise on the opposite one. At
    // zoom 1 a target at 860 that is 40 high ends at 900, the foot of the window, so "Below" turns
    // into "Above"; one at 1520 that is 80 wide ends at 1600, so "Right" turns into "Left".
    const struct {
        QPointF At;
        int Preferred;
        int Side;
    } cases[] = {
        {{700, 400}, Floating::Below, Floating::Below}, {{700, 400}, Floating::Left, Floating::Left},
        {{700, 860}, Floating::Below, Floating::Above}, {{700, 0}, Floating::Above, Floating::Below},
        {{0, 400}, Floating::Left, Floating::Right},    {{1520, 860}, Floating::Right, Floating::Left},
    };
    for (const double zoom : {1.0, 0.5}) {
        // Zoom 0.5 makes the reference 3200 by 1800, so things appear at half their size.
        // Positions are divided by the zoom to keep the target's corner at the same point of the
        // window: (700, 860) becomes (1400, 1720).
        scene.SetReferenceResolution(QSizeF(1600, 900) / zoom);
        for (const auto& [at, preferred, expected] : cases) {
            SCOPED_TRACE(testing::Message() << at.x() << ", " << at.y() << " at " << zoom);
            QQuickItem& below =
                Show("Ulvar.Foundation", "Panel", {{"width", target.width()}, {"height", target.height()}});
            below.setPosition(at / zoom);
            QQuickItem& tip = scene.Add({SceneLayer::Screens,
                                         "Ulvar.Foundation",
                                         "Tip",
                                         {{"text", "Order of the next round"},
                                          {"target", QVariant::fromValue(&below)},
                                          {"preferred", preferred},
                                          {"open", true}}});
            Find("Order of the next round");
            loop.RunFrame();
            EXPECT_EQ(tip.property("side").toInt(), expected);
            const QRectF place = tip.mapRectToScene(tip.boundingRect());
            // Both rectangles are compared in the scene, where the window is 1600 by 900 at either
            // zoom.
            EXPECT_TRUE(QRectF(0, 0, 1600, 900).contains(place));
            EXPECT_FALSE(place.intersects(below.mapRectToScene(below.boundingRect())));

            // The tip's own "open" stays true; it has to go because its target can't be seen.
            below.setVisible(false);
            loop.RunFrame();
            EXPECT_FALSE(tip.isVisible());
            // The tip refers to the target, so it is deleted first.
            delete &tip;
            delete &below;
        }
    }
}

TEST_F(ScreenTest, ATipOpensUnderTheMouse) {
    QQmlComponent component(&scene.Engine());
    component.setData("import Ulvar.Foundation\nRoundButton { sign: \"history\"; Tip { text: \"History\" } }", {});
    const std::unique_ptr<QObject> button(component.create());
    ASSERT_TRUE(button) << component.errorString().toStdString();
    auto* item = qobject_cast<QQuickItem*>(button.get());
    item->setParentItem(&scene.Layer(SceneLayer::Screens));
    item->setPosition({400, 300});
    SavePicture("tip");
    const auto* tip = item->findChild<Floating*>();
    ASSERT_TRUE(tip);
    // The first point lies 20 inside the button's corner at (400, 300), the second far away from
    // it.
    for (const auto& [pointer, isOpen] : {std::pair(QPoint(420, 320), true), std::pair(QPoint(700, 700), false)}) {
        QTest::mouseMove(&scene.Window(), pointer);
        loop.RunFrame();
        SavePicture("tip");
        EXPECT_EQ(tip->isVisible(), isOpen);
    }
}

TEST_F(ScreenTest, ATouchLeavesNoTipBehind) {
    QQmlComponent component(&scene.Engine());
    component.setData(R"(import Ulvar.Foundation
        RoundButton {
            sign: "history"
            Tip { text: "History" }
            ScrollArea { width: 300; height: 300; contentHeight: 900; Panel { width: 300; height: 900 } }
        })",
                      {});
    const std::unique_ptr<QObject> button(component.create());
    ASSERT_TRUE(button) << component.errorString().toStdString();
    qobject_cast<QQuickItem*>(button.get())->setParentItem(&scene.Layer(SceneLayer::Screens));
    SavePicture("tip-touch");
    const std::unique_ptr<QPointingDevice> finger(QTest::createTouchDevice());
    QTest::touchEvent(&scene.Window(), finger.get()).press(0, QPoint(20, 20));
    // The finger goes down to 20 + 90 = 110 in steps, with a frame after each, so that the scroll
    // area can take the touch over from the button as a drag. The button may then miss the
    // release, and its tip must not stay open.
    for (const int way : {10, 40, 90}) {
        QTest::touchEvent(&scene.Window(), finger.get()).move(0, QPoint(20, 20 + way));
        loop.RunFrame();
    }
    QTest::touchEvent(&scene.Window(), finger.get()).release(0, QPoint(20, 110));
    loop.RunFrame();
    EXPECT_FALSE(button->findChild<Floating*>()->isVisible());
}

}  // namespace
}  // namespace ulvar
