/*
 * Shows the QML widgets one by one in a test scene and checks how they answer to clicks, keys,
 * touch, new properties and passing time. The first two tests need no widget and drive Pulse and
 * Drift directly. Time is moved by hand with loop.RunFor(), in the widget tests mostly through
 * After(), which lets QML catch up first and then reads a property. Widgets are shown by
 * ShowWidget() and then found by the text they display, so the texts in a test must tell its
 * widgets apart.
 */
#include "client/foundation/widgets/Counter.h"
#include "client/foundation/widgets/Drift.h"
#include "client/foundation/widgets/Pulse.h"
#include "client/ports/foundation/Media.h"
#include "tests/client/support/ScreenTest.h"

#include <QClipboard>
#include <QGuiApplication>
#include <QQmlComponent>
#include <QSignalSpy>
#include <QTest>
#include <map>

namespace ulvar {
namespace {

// A pulse takes its value from the loop's clock and not from the moment it was started: late
// starts half a second after early and still has the same value at once. Until it runs, its value
// is 1.
TEST_F(ClientTest, PulsesOfOnePeriodAreInStep) {
    using namespace EasingHelper;
    Pulse early;
    early.SetRunning(true);
    EXPECT_NEAR(Sin(2, 0.5), 0.5, 1e-9);
    loop.RunFor(0.5);
    Pulse late;
    EXPECT_EQ(late.Value(), 1);
    late.SetRunning(true);
    EXPECT_EQ(late.Value(), early.Value());
    // A quarter of the two-second period has passed, and Lin has climbed the same share of the way
    // from 0.5 to 1: 0.5 + 0.5 * 0.25 = 0.625. Sin reaches 1 after half the period.
    EXPECT_NEAR(Lin(2, 0.5), 0.625, 1e-9);
    // The third argument is the moment from which the period counts, so with the present time the
    // curve is back at its low value.
    EXPECT_NEAR(Sin(2, 0.5, loop.Now()), 0.5, 1e-9);
    loop.RunFor(0.5);
    EXPECT_NEAR(Sin(2, 0.5), 1, 1e-9);
    // A period of 0 and a low value of 0 both mean a steady 1, not a division by zero or a fade to
    // nothing.
    for (const double steady : {Sin(0, 0.5), Lin(0, 0.5), Sin(2, 0), Lin(2, 0)}) EXPECT_EQ(steady, 1);
}

TEST_F(ClientTest, WhatMovesByItselfLetsTheWindowRestBetweenItsSteps) {
    const auto changesWithin = [&](double seconds, auto& mover) {
        mover.SetRunning(true);
        // Pulse and Drift share this lambda, so the signal is looked up by its name when the test
        // runs.
        const QSignalSpy changes(&mover, SIGNAL(changed()));
        loop.RunFor(seconds);
        return changes.count();
    };
    Pulse pulse;
    EXPECT_NEAR(changesWithin(2, pulse), Rhythm::StepsPerSecond, 1);
    loop.RunFor(10);
    // Nobody has called SetRunning(false): the pulse has stopped by itself.
    EXPECT_FALSE(pulse.IsRunning());
    Drift drift;
    drift.Seconds = 100;
    drift.Steps = 50;
    // 100 seconds in 50 steps make one step every 2 seconds, so 30.5 seconds hold 15 of them, and
    // the value is 15 / 50 = 0.3. Stopping keeps that value.
    EXPECT_EQ(changesWithin(30.5, drift), 15);
    EXPECT_EQ(drift.Value(), 0.3);
    drift.SetRunning(false);
    loop.RunFor(10);
    EXPECT_EQ(drift.Value(), 0.3);
}

class WidgetsTest : public ScreenTest {
protected:
    QQuickItem& ShowWidget(const QString& element, const QVariantMap& properties = {}) {
        return Show("Ulvar.Foundation", element, properties);
    }
    // Reads the property after the given time. A property that the item doesn't have reads as 0,
    // so an expected 0 proves something only where the name is right.
    double After(double seconds, const QQuickItem& item, const char* property) {
        // First what QML has put off, then the animations that it has started.
        QCoreApplication::processEvents();
        QCoreApplication::processEvents();
        loop.RunFor(seconds);
        return item.property(property).toDouble();
    }
};

TEST_F(WidgetsTest, ElementsStandInRows) {
    Show("Ulvar.Pieces", "Rows");
    std::map<double, int> rows;
    for (const QQuickItem* element : Find("rows")->childItems()) {
        // Children without a width take no place in a row and aren't counted. The map is sorted by
        // y, which gives the lengths from top to bottom.
        if (element->width() > 0) rows[element->y()]++;
    }
    std::vector<int> lengths;
    for (const auto& [y, length] : rows) lengths.push_back(length);
    EXPECT_EQ(lengths, (std::vector{2, 2, 1}));
}

TEST_F(WidgetsTest, WhateverPeoplePressClicksOnce) {
    struct Clicks : ports::SoundManager {
        void Play(const QString& name) override { played << name; }
        QStringList played;
    } sounds;
    for (const char* widget : {"ActionButton", "MenuTab", "Toggle", "CheckBox", "RadioToggle"}) {
        ShowWidget(widget, {{"text", widget}});
        Click(widget);
        // Taking the list out empties it for the next widget, so a second sound from this one
        // can't hide among the sounds of the next.
        EXPECT_EQ(std::exchange(sounds.played, {}), QStringList("Click")) << widget;
    }
    ShowWidget("Dropdown", {{"model", QStringList{"Easy", "Hard"}}}).forceActiveFocus();
    // The keys open the list, move on and choose. All three together make one sound.
    for (const Qt::Key key : {Qt::Key_Space, Qt::Key_Down, Qt::Key_Return}) Press(key);
    EXPECT_EQ(sounds.played, QStringList("Click"));
}

TEST_F(WidgetsTest, NumbersDecideOnASign) {
    // {1} and {3, -2} have the same sum but different signs, so the sum alone doesn't decide. Two
    // billion fits into a 32-bit int, but twice that doesn't, and even then the result has to be a
    // name from the list.
    const struct {
        QVariantList Numbers;
        const char* Name;
        double Rotation;
    } cases[]{{{0}, "ore", 90}, {{1}, "qic", 90}, {{3, -2}, "credits", 180}, {{2000000000, 2000000000}, "credits", 90}};
    for (const auto& [numbers, name, rotation] : cases) {
        const QQuickItem& sign = ShowWidget(
            "RandomSign", {{"names", QStringList{"credits", "ore", "qic"}}, {"numbers", numbers}, {"turns", true}});
        EXPECT_EQ(sign.property("name"), name);
        EXPECT_EQ(sign.rotation(), rotation);
    }
}

TEST_F(WidgetsTest, SignsInSentencesGrowWithTheWindowOnly) {
    // With a reference half as large as the window everything is drawn at twice its size, so a
    // sign of 40 should cover about 80 pixels. The loop below walks in from the right until a
    // column differs from the ground colour, which leaves the sign's right edge in width.
    scene.SetReferenceResolution(scene.Window().size() / 2);
    Show("Ulvar.Foundation", "SignText", {{"text", "<planet-terra>"}, {"signSize", 40}});
    const QImage picture = SavePicture("sign-in-text");
    const QRgb ground = picture.pixel(picture.width() - 1, picture.height() - 1);
    int width = picture.width();
    const auto isEmpty = [&](int x) {
        for (int y = 0; y < picture.height(); y++)
            if (picture.pixel(x, y) != ground) return false;
        return true;
    };
    while (width > 0 && isEmpty(width - 1)) width--;
    EXPECT_NEAR(width, 2 * 40, 8);
}

TEST_F(WidgetsTest, WhatNobodySeesStandsStill) {
    QQuickItem& panel = ShowWidget("Panel", {{"width", 100}, {"height", 100}, {"clip", true}});
    QQuickItem& orbit = scene.Add({SceneLayer::Screens, "Ulvar.Foundation", "WaitingOrbit", {}}, panel);
    const QQuickItem& turning = *orbit.childItems().last();
    const auto turnsWithin = [&](double seconds) {
        const double before = turning.rotation();
        // The picture has the scene drawn after the last change, before the time runs in which the
        // orbit may turn or must rest.
        Picture();
        loop.RunFor(seconds);
        return turning.rotation() != before;
    };
    EXPECT_TRUE(turnsWithin(0.5));
    const struct {
        const char* Property;
        QVariant Hidden;
        QVariant Seen;
    } ways[]{{"visible", false, true}, {"opacity", 0, 1}, {"x", 2000, 0}};
    for (const auto& [property, hidden, seen] : ways) {
        SCOPED_TRACE(property);
        panel.setProperty(property, hidden);
        EXPECT_FALSE(turnsWithin(0.5));
        panel.setProperty(property, seen);
        EXPECT_TRUE(turnsWithin(0.5));
    }
    // The panel is 100 high and clips, so at 200 the orbit lies outside it, although it is
    // visible, opaque and still within the window.
    orbit.setY(200);
    EXPECT_FALSE(turnsWithin(0.5)) << "the panel cuts it off";
}

TEST_F(WidgetsTest, ALabelThatDoesntFitScrollsToItsEndAndBack) {
    QQuickItem& label = ShowWidget("TextOverflowScroll", {{"text", "Zivav of the outer worlds"}, {"width", 100}});
    const double overflow = label.property("overflow").toDouble();
    // The label moves by one font size per second. With an overflow of 100 and a font of 20 pixels
    // it would need 5 seconds to the end.
    const double secondsToEnd = overflow / label.property("font").value<QFont>().pixelSize();
    EXPECT_GT(overflow, 0);
    EXPECT_EQ(After(1.9, label, "offset"), 0);
    EXPECT_NEAR(After(0.1 + secondsToEnd / 2, label, "offset"), overflow / 2, 1);
    EXPECT_NEAR(After(secondsToEnd / 2 + 1.9, label, "offset"), overflow, 1);
    // It has waited 2 seconds at either end and comes back five times as fast as it went. This
    // call ends 0.1 seconds into the next round.
    EXPECT_NEAR(After(0.2 + secondsToEnd / 5, label, "offset"), 0, 1);

    // Two waits of 2 seconds, the way there and a fifth of it for the way back. The 0.1 seconds
    // left over from above and the 1.9 below make up the wait at the start of the tenth round
    // after this one.
    const double secondsOfARound = 4 + secondsToEnd * 6 / 5;
    EXPECT_NEAR(After(9 * secondsOfARound + 1.9 + secondsToEnd / 2, label, "offset"), overflow / 2, 2)
        << "whoever looks later can read the rest, too";
    label.setProperty("text", "Zivav");
    EXPECT_EQ(After(3, label, "offset"), 0);
}

TEST_F(WidgetsTest, CreditsScrollUntilPeopleTakeOver) {
    QQuickItem& credits =
        ShowWidget("AutoScroll", {{"width", 200}, {"height", 100}, {"contentHeight", 500}, {"cycleTime", 10}});
    // There are 500 - 100 = 400 to scroll, at 20 per second: 30 seconds would give 600 and stop at
    // 400, 5 seconds give 100. The second start begins at the top again. The short run comes last,
    // so that there is still way to go when the mouse takes over.
    for (const double secondsBeforeTurningTheWheel : {30, 5}) {
        QMetaObject::invokeMethod(&credits, "startScrolling");
        const double reached = After(secondsBeforeTurningTheWheel, credits, "contentY");
        EXPECT_NEAR(reached, std::min(400.0, 20 * secondsBeforeTurningTheWheel), 1);
    }
    QQuickItem& fitting = ShowWidget("AutoScroll", {{"height", 100}, {"contentHeight", 90}});
    QMetaObject::invokeMethod(&fitting, "startScrolling");
    EXPECT_EQ(After(5, fitting, "way"), 0) << "there is nothing to scroll";
    // Hidden, it can't catch the press that is meant for the credits.
    fitting.setVisible(false);

    QTest::mousePress(&scene.Window(), Qt::LeftButton, {}, {50, 80});
    for (const int y : {60, 40, 20}) QTest::mouseMove(&scene.Window(), {50, y});
    QTest::mouseRelease(&scene.Window(), Qt::LeftButton, {}, {50, 20});
    After(3, credits, "contentY");
    // The first 3 seconds let the drag run out. From then on the position must stay exactly the
    // same, where scrolling by itself would add up to 60.
    const double left = credits.property("contentY").toDouble();
    EXPECT_EQ(After(3, credits, "contentY"), left);
}

TEST_F(WidgetsTest, AThemeColourIsMadeToFit) {
    constexpr int Override = 0;
    constexpr int Keep = 2;
    QQmlComponent component(&scene.Engine());
    component.setData(R"(
        import Ulvar.Foundation
        UIColorPicker {
            type: UIColorPicker.Panel
            colorHolder: UIColorHolder { panel: "#80ff0000" }
            baseColor: "#40204060"
        })",
                      {});
    const std::unique_ptr<QObject> picker(component.createWithInitialProperties({{"hueOffset", 180}}));
    const auto color = [&] { return picker->property("color").value<QColor>().name(QColor::HexArgb); };
    // Red turned by 180 degrees is cyan, and the 40 in front is the alpha of baseColor, not the 80
    // of the panel colour. Keep then leaves baseColor as it is, and Override for the alpha makes
    // it opaque.
    EXPECT_EQ(color(), "#4000ffff");
    picker->setProperty("colorMode", Keep);
    EXPECT_EQ(color(), "#40204060");
    picker->setProperty("alphaMode", Override);
    EXPECT_EQ(color(), "#ff204060");
}

TEST_F(WidgetsTest, WhatOthersChangeIsShownWhateverPeoplePick) {
    QQuickItem& toggle = ShowWidget("Switch", {{"text", "Music"}, {"on", true}});
    // The click asks for a change but doesn't make it: the switch goes on showing what "on" says
    // until somebody sets that. The list below treats "chosen" the same way, and a new model
    // doesn't disturb it either.
    Click("Music");
    EXPECT_EQ(toggle.property("checked"), true) << "nobody has switched it off";
    toggle.setProperty("on", false);
    EXPECT_EQ(toggle.property("checked"), false);

    QQuickItem& list = ShowWidget("Selector", {{"model", QStringList{"Easy", "Medium"}}, {"chosen", 1}});
    list.forceActiveFocus();
    for (const Qt::Key key : {Qt::Key_Space, Qt::Key_Up, Qt::Key_Return}) Press(key);
    EXPECT_EQ(list.property("currentIndex"), 1);
    list.setProperty("model", QStringList{"Easy", "Medium", "Hard"});
    EXPECT_EQ(list.property("currentIndex"), 1);
    list.setProperty("chosen", 2);
    EXPECT_EQ(list.property("currentIndex"), 2);
}

/// The list opens below its box, or above it where the window ends, in a window of any size.
TEST_F(WidgetsTest, AChoiceIsMadeInAnyWindowAndByKeyboard) {
    QQuickItem& dropdown = ShowWidget("Dropdown", {{"model", QStringList{"Easy", "Medium", "Hard"}}});
    scene.SetReferenceResolution({1920, 1080});
    for (const QSize size : {QSize(1024, 768), QSize(1600, 900), QSize(2560, 1080)}) {
        scene.Window().resize(size);
        QCoreApplication::processEvents();
        // The box stands in the top left corner of the canvas and then in the bottom right one,
        // where there is no room below it.
        for (const double way : {0.0, 1.0}) {
            SCOPED_TRACE(testing::Message() << size.width() << " at " << way);
            dropdown.setPosition(
                way * QPointF(scene.Canvas().width() - dropdown.width(), scene.Canvas().height() - dropdown.height()));
            // The box has to show "Easy" again, because the click finds it by that text.
            dropdown.setProperty("currentIndex", 0);
            Click("Easy");
            After(1, dropdown, "currentIndex");
            const QRectF box = dropdown.mapRectToScene(dropdown.boundingRect());
            const QQuickItem* last = Find("Hard");
            const QRectF entry = last->mapRectToScene(last->boundingRect());
            EXPECT_NEAR(entry.left(), box.left(), 20);
            // The distance counts in both directions, so the list may open above or below, as long
            // as its last entry stays within four box heights.
            EXPECT_LT(std::abs(entry.center().y() - box.center().y()), 4 * box.height());
            SavePicture(QString("dropdown-%1-%2").arg(size.width()).arg(way));
            Click("Hard");
            EXPECT_EQ(dropdown.property("currentIndex"), 2);
            // The list gets a second to close before the box is moved.
            After(1, dropdown, "currentIndex");
        }
    }
    dropdown.forceActiveFocus();
    for (const Qt::Key key : {Qt::Key_Space, Qt::Key_Up, Qt::Key_Return}) Press(key);
    EXPECT_EQ(dropdown.property("displayText"), "Medium");
}

TEST_F(WidgetsTest, APressBesideAnOpenListOnlyClosesIt) {
    const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
    QQuickItem& seat = ShowWidget("ActionButton", {{"text", "Seat"}, {"x", 800}});
    const QQuickItem& list = ShowWidget("Dropdown", {{"model", QStringList{"Easy", "Hard"}}});
    const QSignalSpy seated(&seat, SIGNAL(clicked()));
    const auto isOpen = [&] {
        After(1, list, "currentIndex");
        return list.property("popup").value<QObject*>()->property("visible").toBool();
    };
    for (const bool byFinger : {false, true}) {
        for (const char* place : {"Seat", "Easy"}) {
            SCOPED_TRACE(testing::Message() << place << byFinger);
            // The place is taken while the list is closed, since an open list has an entry "Easy"
            // as well. A press on the box itself must close the list and not open it again.
            const QPoint point = Middle(place);
            Click("Easy");
            EXPECT_TRUE(isOpen());
            if (byFinger) {
                QTest::touchEvent(&scene.Window(), screen.get()).press(0, point);
                QTest::touchEvent(&scene.Window(), screen.get()).release(0, point);
            } else {
                QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, point);
            }
            EXPECT_FALSE(isOpen());
            EXPECT_EQ(seated.count(), 0);
        }
    }
    // With no list open the same button does answer, so the zeros above weren't those of a dead
    // button.
    Click("Seat");
    EXPECT_EQ(seated.count(), 1);
}

TEST_F(WidgetsTest, APastedLineLosesItsUnseenEndAndNothingElse) {
    QQuickItem& field = ShowWidget("InputField", {{"echoMode", 2}});
    field.forceActiveFocus();
    const auto paste = [&](const QString& text) {
        QGuiApplication::clipboard()->setText(text);
        QTest::keySequence(&scene.Window(), QKeySequence::Paste);
    };
    // Input methods commit their text with an event of their own, which passes neither the
    // clipboard nor the paste shortcut.
    const auto compose = [&](const QString& text) {
        QInputMethodEvent word;
        word.setCommitString(text);
        QCoreApplication::sendEvent(&field, &word);
    };
    for (const auto& insert : {std::function<void(const QString&)>(paste), {compose}}) {
        field.setProperty("text", "");
        insert(" s3cret \r\n");
        EXPECT_EQ(field.property("text"), " s3cret ");
        Press(Qt::Key_Home);
        // Now text follows the insertion, so a line break that stayed would stand in the middle of
        // the field. The spaces around "s3cret" must survive both times.
        insert("old\n");
        EXPECT_EQ(field.property("text"), "old s3cret ");
    }
}

TEST_F(WidgetsTest, ACounterIsClickedAndTyped) {
    Counter counter;
    counter.MaxValue = 5;
    ShowWidget("CounterBox", {{"counter", QVariant::fromValue(&counter)}, {"editable", true}});
    // At 0 the click on minus changes nothing, otherwise three clicks on plus would end at 2.
    // Typing 7 behind the 3 makes 37, which is cut to MaxValue.
    Click("minus");
    for (int i = 0; i < 3; i++) Click("plus");
    EXPECT_EQ(counter.Value(), 3);
    Click("3");
    for (const Qt::Key key : {Qt::Key_End, Qt::Key_7, Qt::Key_Return}) Press(key);
    EXPECT_EQ(counter.Value(), 5);
    counter.SetValue(4);
    EXPECT_TRUE(Find("4"));
}

}  // namespace
}  // namespace ulvar
