/*
 * Checks how far a wheel or touchpad moves scrolling views, alone and one inside another. Each
 * test builds a view from QML text, sends wheel events to the window and compares the distance its
 * content has travelled. Wheel steps are measured after the loop has run, a touchpad's pixels at
 * once.
 */
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "tests/client/support/ScreenTest.h"

#include <QWheelEvent>

namespace ulvar {
namespace {

/// A view in the corner of the window, and a wheel or touchpad above it.
class ScrollerTest : public ScreenTest {
protected:
    ScrollerTest() { scene.SetReferenceResolution({1600, 900}); }

    QQuickItem& ShowView(const char* view) {
        QQmlComponent component(&scene.Engine());
        component.setData(QByteArray("import QtQuick\nimport Ulvar.Foundation\n") + view, {});
        auto* item = qobject_cast<QQuickItem*>(component.create());
        if (!item) throw std::runtime_error(component.errorString().toStdString());
        // The parent owns and deletes the item; the parent item is what puts it on the screen. It
        // needs both.
        item->setParent(&scene.Window());
        item->setParentItem(&scene.CanvasItem());
        item->setSize({400, 300});
        Picture();
        return *item;
    }
    void Turn(QPoint angle, QPoint pixels = {}, Qt::ScrollPhase phase = Qt::NoScrollPhase) {
        const QPointF place(200, 150);
        QWheelEvent wheel(place, place, pixels, angle, Qt::NoButton, {}, phase, false);
        QCoreApplication::sendEvent(&scene.Window(), &wheel);
    }

    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
};

TEST_F(ScrollerTest, StepsOfAWheelAddUpAndAViewGoesAsFarAsFingers) {
    struct Case {
        const char* View;
        QByteArray Axis;
        double Notch;
    };
    // One notch is 72 pixels, or 216 along the sideways list, which has to follow a vertical
    // wheel. The lines of the first list are unevenly high, beginning with 9, 46, 83 and 30.
    const Case cases[]{{"LineList { model: 99; delegate: Item { height: 9 + index * 37 % 90 } }", "Y", 72},
                       {"ScrollArea { contentHeight: 5000 }", "Y", 72},
                       {"SidewaysList { Row { Repeater { model: 50; Item { width: 100; height: 80 } } } }", "X", 216}};
    for (const auto& [source, axis, notch] : cases) {
        SCOPED_TRACE(source);
        QQuickItem& shown = ShowView(source);
        QQuickItem* view = &shown;
        while (!view->inherits("QQuickFlickable")) view = view->childItems().front();
        // Gives the distance since the last call, by keeping the place in before: at 216 and then
        // 576 it returns 216 and 360.
        auto way = [&, before = 0.0]() mutable {
            const double now = view->property("content" + axis).toDouble();
            return now - std::exchange(before, now);
        };
        // A list rounds its place whenever it learns how high its lines are.
        constexpr double rounding = 2;
        const auto turn = [&](int steps, int angle, double seconds) {
            for (int i = 0; i < steps; i++) {
                Turn({0, -angle});
                loop.RunFor(seconds);
            }
            loop.RunFor(1);
            return way();
        };
        EXPECT_NEAR(turn(3, 120, 0.5), 3 * notch, rounding) << "a wheel";
        // These steps come 0.01 seconds apart. One that arrives while the view still moves has to
        // add to its goal, or the sum falls short of 360 pixels.
        EXPECT_NEAR(turn(5, 120, 0.01), 5 * notch, rounding) << "a quick one";
        EXPECT_NEAR(turn(45, 8, 0.01), 3 * notch, rounding) << "a touchpad";
        EXPECT_NEAR(turn(2, -120, 0.05), -2 * notch, rounding) << "back";

        Turn({}, {}, Qt::ScrollBegin);
        // Pixels go before angles: ten times 15 make 150, where the angles would come to 15
        // notches.
        for (int i = 0; i < 10; i++) Turn({0, -180}, {1, -15}, Qt::ScrollUpdate);
        Turn({}, {}, Qt::ScrollEnd);
        EXPECT_NEAR(way(), 150, rounding) << "at once";
        loop.RunFor(1);
        EXPECT_NEAR(way(), 0, rounding) << "nothing is thrown";
        turn(30, -120, 0.01);
        // The way back is longer than all that was scrolled, so the view has to stop. A list may
        // shift its origin, hence no plain 0.
        EXPECT_EQ(view->property("content" + axis), view->property("origin" + axis)) << "at the beginning";
        // Out of the way, since the next view takes the same corner.
        shown.setVisible(false);
    }
}

TEST_F(ScrollerTest, AViewInAnotherLeavesItWhatItCannotUse) {
    QQuickItem& page = ShowView(R"(
        ScrollArea {
            contentHeight: 5000
            ListView {
                objectName: "pictures"
                width: 400; height: 280
                orientation: ListView.Horizontal
                model: 20
                delegate: Item { width: 100; height: 280 }
            }
        })");
    const auto place = [&] {
        loop.RunFor(1);
        return QPointF(Find("pictures")->property("contentX").toDouble(), page.property("contentY").toDouble());
    };
    // Mostly downwards, so the 10 sideways must be dropped rather than handed to the pictures; the
    // next turn is the reverse.
    Turn({-10, -120});
    EXPECT_EQ(place(), QPointF(0, 72)) << "fingers never move quite straight";
    Turn({-120, 10});
    EXPECT_EQ(place(), QPointF(72, 72));
}

}  // namespace
}  // namespace ulvar
