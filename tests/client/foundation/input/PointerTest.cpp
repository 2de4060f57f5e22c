/*
 * Checks how the mouse and fingers drag, swipe, scroll and click, by sending Qt events to a window
 * and reading positions, properties and signals back. ToDirection and DualPress are tried alone,
 * without a screen; the other tests show a QML piece or a button first. Time moves through
 * loop.RunFor and loop.RunFrame, so a test runs the loop before it looks at what needs a delay or
 * an animation.
 */
#include "client/foundation/input/Draggable.h"
#include "client/foundation/input/DualPress.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "tests/client/support/ScreenTest.h"

#include <QSignalSpy>
#include <QTest>

namespace ulvar {
namespace {

TEST(Draggable, KnowsWhereAMovementGoes) {
    // The vertical wins a tie: (2, 2) counts as Down and (-3, -3) as Up, so sideways needs x to be
    // the larger part, as in (3, 2). Y grows downwards, as on the screen.
    for (const auto& [way, direction] : {std::pair(QPointF(0, 0), Draggable::None),
                                         {QPointF(2, 2), Draggable::Down},
                                         {QPointF(-3, -3), Draggable::Up},
                                         {QPointF(3, 2), Draggable::Right},
                                         {QPointF(-3, 2), Draggable::Left}}) {
        EXPECT_EQ(Draggable::ToDirection(way), direction) << way.x() << " " << way.y();
    }
}

class DualPressTest : public ClientTest {
protected:
    DualPressTest() { press.setOver(true); }

    // Must stay ahead of the spies, which connect to it as they are constructed; members are built
    // in the order they are declared.
    DualPress press;
    QSignalSpy clicks{&press, &DualPress::clicked};
    QSignalSpy alternatives{&press, &DualPress::alternativeClicked};
};

TEST_F(DualPressTest, HoldingItRepeatsTheSecondAction) {
    press.press();
    // The first repeat falls between 0.7 and 0.8 seconds, as the last of these tests pins down,
    // which leaves one second for the other two.
    loop.RunFor(1.8);
    press.release(false);
    loop.RunFor(1);
    EXPECT_EQ(alternatives.count(), 3);
    EXPECT_EQ(clicks.count(), 0);
}

TEST_F(DualPressTest, ShortClicksAreToldApart) {
    press.press();
    loop.RunFor(0.7);
    press.release(false);
    EXPECT_EQ(clicks.count(), 1);
    press.press();
    press.release(true);
    EXPECT_EQ(alternatives.count(), 1);
    press.press();
    // Released outside, the press is dropped, and the count of clicks stays at one.
    press.setOver(false);
    press.release(false);
    EXPECT_EQ(clicks.count(), 1);
}

TEST_F(DualPressTest, LeavingItStartsTheDelayAnew) {
    press.press();
    loop.RunFor(0.7);
    press.setOver(false);
    // Neither the 0.7 seconds before nor these two outside may count. Were the times over the
    // button added up, 1.4 seconds would be well past the delay and the count below would not be
    // 0.
    loop.RunFor(2);
    press.setOver(true);
    loop.RunFor(0.7);
    EXPECT_EQ(alternatives.count(), 0);
    loop.RunFor(0.1);
    EXPECT_EQ(alternatives.count(), 1);
}

class PointerTest : public ScreenTest {
protected:
    void Move(QPoint point) {
        QTest::mouseMove(&scene.Window(), point);
        loop.RunFrame();
    }

    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
};

TEST_F(PointerTest, APlayerIsDraggedToASeat) {
    scene.SetReferenceResolution({1920, 1080});
    Show("Ulvar.Pieces", "DragAndDrop");
    Drag(Middle("Lark"), Middle("seat1"));
    SavePicture("dragging");
    EXPECT_EQ(Middle("Lark"), Middle("seat1"));
    Release(Middle("seat1"));
    SavePicture("dropped");
    EXPECT_EQ(Find("seat1")->property("player"), "Lark");

    const QPoint home = Middle("Juno");
    Drag(home, {1500, 800});
    Release({1500, 800});
    EXPECT_EQ(Middle("Juno"), home);
}

TEST_F(PointerTest, ASwipeGoesToTheNextPage) {
    Show("Ulvar.Pieces", "Rows");
    const QQuickItem& pages = *Find("pages");
    const QPoint middle = Middle("pages");
    // The rows build on one another: after -180 has led to page 1, -150 leads on to 2, and 180
    // from there back to 1.
    for (const auto& [way, page] : {std::pair(-180, 1), {-150, 2}, {180, 1}}) {
        Drag(middle, middle + QPoint(way, 0));
        Release(middle + QPoint(way, 0));
        QCoreApplication::processEvents();
        loop.RunFor(1);
        EXPECT_EQ(pages.property("currentIndex").toInt(), page);
        EXPECT_EQ(pages.property("contentX").toDouble(), page * pages.width());
    }
}

TEST_F(PointerTest, WhatIsDraggedMayVanish) {
    const QQuickItem* piece = &Show("Ulvar.Pieces", "DragAndDrop");
    Drag(Middle("Lark"), Middle("seat1"));
    // The piece goes while the button is still down, so the release must cope with a drag whose
    // item no longer exists. Nothing is expected beyond getting through the release and the
    // picture.
    delete piece;
    Release({800, 100});
    SavePicture("vanished");
}

TEST_F(PointerTest, AFingerDragsAndScrollsToo) {
    Show("Ulvar.Pieces", "DragAndDrop");
    const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
    const auto drag = [&](QPoint from, QPoint to) {
        // Each touch sequence is a temporary that sends its points when it is destroyed at the end
        // of the statement, so the press and each move arrive as separate events.
        QTest::touchEvent(&scene.Window(), screen.get()).press(0, from);
        for (int i = 1; i <= 4; i++) {
            // Multiplies before it divides, and ends exactly on the goal: a way of -100 gives -25,
            // -50, -75 and -100.
            QTest::touchEvent(&scene.Window(), screen.get()).move(0, from + i * (to - from) / 4);
            loop.RunFrame();
        }
    };
    const auto release = [&](QPoint point) {
        QTest::touchEvent(&scene.Window(), screen.get()).release(0, point);
        loop.RunFor(1);
    };
    // Fingers press buttons in another way than what lies around them.
    for (const auto& [player, grip, seat] : {std::array{"Lark", "Lark", "seat1"}, {"Juno", "RemoveJuno", "seat2"}}) {
        const QPoint home = Middle(grip), there = Middle(seat);
        drag(home, there);
        // A cancelled touch has to put the piece back without a drop. The second drag then starts
        // from the same home, which shows that nothing of the first is left over.
        QTouchEvent cancel(QEvent::TouchCancel, screen.get());
        QCoreApplication::sendEvent(&scene.Window(), &cancel);
        EXPECT_EQ(Middle(grip), home) << grip;

        drag(home, there);
        EXPECT_EQ(Middle(grip).x(), there.x()) << grip;
        // Under a finger the piece hangs more than 5 pixels above the point, whereas under the
        // mouse its middle lies on it.
        EXPECT_LT(Middle(grip).y(), there.y() - 5) << grip;
        release(there);
        EXPECT_EQ(Find(seat)->property("player"), player);
    }

    const QPoint home = Middle("Pip");
    drag(home, home - QPoint(0, 100));
    release(home - QPoint(0, 100));
    EXPECT_LT(Middle("Pip").y(), home.y() - 20);
}

TEST_F(PointerTest, AListScrollsWhenItsRowsAreDraggedAlongIt) {
    Show("Ulvar.Pieces", "DragAndDrop");
    const QPoint home = Middle("Pip");
    for (const int distance : {60, 120}) {
        // Pip has moved with the list after the first round, so its place is read anew. The two
        // ways make 180 pixels, of which more than 100 have to arrive.
        Drag(Middle("Pip"), Middle("Pip") - QPoint(0, distance));
        Release(Middle("Pip"));
    }
    EXPECT_LT(Middle("Pip").y(), home.y() - 100);
    EXPECT_EQ(Middle("Pip").x(), home.x());
}

TEST_F(PointerTest, OnlyTheLeftButtonPresses) {
    QQuickItem& button = Show("Ulvar.Foundation", "ActionButton", {{"text", "End turn"}});
    // What shows under the mouse has all buttons sent there.
    Show("Ulvar.Foundation", "Tip", {{"target", QVariant::fromValue(&button)}, {"text", "For good"}});
    QSignalSpy clicks(&button, SIGNAL(clicked()));
    const QPoint middle = Middle("End turn");
    for (const Qt::MouseButton other : {Qt::RightButton, Qt::MiddleButton, Qt::BackButton}) {
        QTest::mouseClick(&scene.Window(), other, {}, middle);
        QTest::mouseDClick(&scene.Window(), other, {}, middle);
    }
    EXPECT_EQ(clicks.count(), 0);
    QTest::mousePress(&scene.Window(), Qt::LeftButton, {}, middle);
    // A click of the right button amid a left press must neither end that press nor count as its
    // click; the left release then gives exactly one.
    QTest::mouseClick(&scene.Window(), Qt::RightButton, {}, middle);
    EXPECT_EQ(clicks.count(), 0) << "still held";
    QTest::mouseRelease(&scene.Window(), Qt::LeftButton, {}, middle);
    EXPECT_EQ(clicks.count(), 1);
}

TEST_F(PointerTest, AFingerHitsWhatIsSmallerThanItself) {
    const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
    // The buttons reach from 300 to 320 and from 330 to 350 across, and both from 300 to 320 down.
    // The gap's middle is 325, so 323 belongs to the left one and 327 to the right one. Below, a
    // finger at 331 is 11 pixels off and still hits, while 335 is 15 off and misses.
    const QVariantMap size{{"width", 20}, {"height", 20}, {"y", 300}};
    QVariantMap left = size, right = size;
    left["x"] = 300;
    right["x"] = 330;
    QQuickItem& one = Show("Ulvar.Foundation", "ActionButton", left);
    QQuickItem& other = Show("Ulvar.Foundation", "ActionButton", right);
    QSignalSpy ones(&one, SIGNAL(clicked())), others(&other, SIGNAL(clicked()));
    enum Tool { Finger, Mouse };
    struct Case {
        Tool By;
        QPoint Place;
        int One, Other;
    };
    for (const auto& [tool, place, isOne, isOther] : {Case{Finger, {290, 310}, 1, 0},
                                                      {Finger, {323, 310}, 1, 0},
                                                      {Finger, {327, 310}, 0, 1},
                                                      {Finger, {340, 331}, 0, 1},
                                                      {Finger, {340, 335}, 0, 0},
                                                      {Mouse, {290, 310}, 0, 0}}) {
        SCOPED_TRACE(testing::Message() << tool << " at " << place.x() << ", " << place.y());
        loop.RunFor(1);
        // Cleared only after the second has passed, so that a late click of the case before isn't
        // counted here.
        ones.clear();
        others.clear();
        if (tool == Finger) {
            QTest::touchEvent(&scene.Window(), screen.get()).press(0, place);
            QTest::touchEvent(&scene.Window(), screen.get()).move(0, place + QPoint(1, 1));
            QTest::touchEvent(&scene.Window(), screen.get()).release(0, place + QPoint(1, 1));
        } else {
            QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
        }
        EXPECT_EQ(ones.count(), isOne);
        EXPECT_EQ(others.count(), isOther);
    }
}

TEST_F(PointerTest, WidgetsFollowThePointer) {
    QQuickItem& piece = Show("Ulvar.Pieces", "PointerWidgets");
    piece.setSize(scene.Window().size());
    const QPoint more = Middle("more");
    Move(more);
    EXPECT_TRUE(Find("more")->property("hovered").toBool());
    QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, more);
    QTest::mouseClick(&scene.Window(), Qt::RightButton, {}, more);
    QTest::mousePress(&scene.Window(), Qt::LeftButton, {}, more);
    loop.RunFor(1.3);
    SavePicture("pointer-widgets");
    QTest::mouseRelease(&scene.Window(), Qt::LeftButton, {}, more);
    EXPECT_EQ(piece.property("bid").toInt(), 16);
    Press(Qt::Key_Space);
    EXPECT_EQ(piece.property("bid").toInt(), 17);

    const QQuickItem* card = Find("Look closer")->parentItem();
    Move(Middle("Look closer"));
    EXPECT_DOUBLE_EQ(card->scale(), 1.05);
    Move({0, 0});
    EXPECT_DOUBLE_EQ(card->scale(), 1);

    // This lies inside the item's rectangle yet outside what counts as a hit. It is clicked first,
    // while no click in the middle has set hits yet.
    const QPoint corner = Find("mine")->mapToScene({4, 4}).toPoint();
    QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, corner);
    EXPECT_NE(piece.property("hits"), "Hit");
    QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, Middle("mine"));
    EXPECT_EQ(piece.property("hits"), "Hit");
    EXPECT_EQ(piece.property("presses").toInt(), 4);
}

}  // namespace
}  // namespace ulvar
