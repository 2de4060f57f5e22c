/*
 * Checks how focus and choices move between controller, keyboard, mouse and fingers on one screen
 * of buttons, texts and fields. The fixture shows the screen once its input objects exist; a test
 * then sets the pad's stick and buttons or sends key, touch and mouse events, and runs the loop so
 * that they take effect. The device used last takes over, which shows in UsesPad, Touches, the
 * cursor and the visible focus. Some tests put a dialog on top and follow the focus into it and
 * back.
 */
#include "client/foundation/dialogs/YesNoActionPanelManager.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/ports/game/Keys.h"
#include "tests/client/support/ScreenTest.h"

#include <QSignalSpy>
#include <QTest>

namespace ulvar {
namespace {

/// The piece "Focus" of the gallery, with keyboard, controller and mouse.
class SteeringTest : public ScreenTest {
protected:
    // A nudge: the stick is deflected for one frame and let go, so that it makes one step instead
    // of repeating. Up is positive y here, unlike on Qt's screen.
    void Push(QPointF direction) {
        inputType.Pad().Stick = direction;
        loop.RunFrame();
        inputType.Pad().Stick = {};
        loop.RunFor(0.5);
    }
    void PressA() {
        inputType.Pad().Press(Gamepad::Button::A);
        loop.RunFrame();
    }
    QString FocusedText() { return focus.GetCurrentSelected()->property("text").toString(); }

    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
    // Declared last, so that the screen is shown after the three objects above have been built.
    QQuickItem& piece = Show("Ulvar.Pieces", "Focus");
};

TEST_F(SteeringTest, AControllerChoosesButtonsAndScrolls) {
    Push({0, 0.3});
    SavePicture("steering");
    EXPECT_EQ(FocusedText(), "Game 1");
    for (int i = 0; i < 14; i++) Push({0, -1});
    PressA();
    SavePicture("steering-scrolled");
    EXPECT_TRUE(Find("Game 15")->hasActiveFocus());
    Push({1, 0});
    Push({1, 0.5});
    PressA();
    EXPECT_TRUE(Find("trading-station"));
}

TEST_F(SteeringTest, TheStickScrollsWhatHasTheFocus) {
    QQuickItem* story = Find("story");
    focus.RequestFocus(story, 1);
    // Set directly, because Push would let go after a frame. A fifth of a second moves the text by
    // about 120 pixels; at that pace the full second upwards would go 600, so it has to stop at
    // the top.
    inputType.Pad().Stick = {0, -1};
    loop.RunFor(0.2);
    SavePicture("steering-story");
    EXPECT_NEAR(story->property("contentY").toDouble(), 120, 20);
    inputType.Pad().Stick = {0, 1};
    loop.RunFor(1);
    EXPECT_EQ(story->property("contentY").toDouble(), 0);
}

TEST_F(SteeringTest, ADropdownOpensAtItsChoice) {
    QQuickItem& box =
        Show("Ulvar.Foundation", "Dropdown", {{"model", QStringList{"Easy", "Medium", "Hard", "Cheater"}}});
    box.setProperty("currentIndex", 2);
    focus.RequestFocus(&box);
    Push({0, 0.3});
    PressA();
    EXPECT_EQ(box.property("highlightedIndex").toInt(), 2);
    // From Hard at 2 down to Cheater at 3. The keys below then go up twice, from 3 to 1.
    Push({0, -1});
    PressA();
    EXPECT_EQ(box.property("currentIndex").toInt(), 3);

    for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Up, Qt::Key_Up}) Press(key);
    EXPECT_EQ(box.property("highlightedIndex").toInt(), 1);
    EXPECT_EQ(box.property("currentIndex").toInt(), 3) << "nothing changes before it is chosen";
    Press(Qt::Key_Return);
    EXPECT_EQ(box.property("currentIndex").toInt(), 1);
}

TEST_F(SteeringTest, TheKeyboardGoesTheSameWays) {
    Find("Game 1")->forceActiveFocus();
    for (const Qt::Key key : {Qt::Key_Down, Qt::Key_Down, Qt::Key_Up, Qt::Key_Return}) Press(key);
    EXPECT_FALSE(inputType.UsesPad());
    EXPECT_EQ(piece.property("chosen"), "Game 2");
    SavePicture("steering-keyboard");
    for (const Qt::Key key : {Qt::Key_Right, Qt::Key_Up, Qt::Key_Right, Qt::Key_Right}) Press(key);
    EXPECT_EQ(FocusedText(), "Good game");
    // Emptied so that a choice made by the next Return would show. That key leaves the field for
    // Game 2 and must not choose it as well.
    piece.setProperty("chosen", "");
    Press(Qt::Key_Return);
    EXPECT_EQ(FocusedText(), "Game 2");
    EXPECT_EQ(piece.property("chosen"), "") << "one press does one thing";
}

TEST_F(SteeringTest, WhoeverMovesToAFieldTypesAnewExceptInAChat) {
    QQuickItem& field = *Find("Good game");
    enum Way { Tab, Arrow, Mouse, ByItself };
    // Coming to an Answer by Tab or arrow makes typing replace the old text: the first g takes its
    // place and the second follows, which gives "gg". With the role Asked, by mouse or when code
    // moves the focus, the text stays and both letters are added at its end.
    const struct {
        Way By;
        ControllerSelectable::Role Role;
        const char* Text;
    } cases[]{{Tab, ControllerSelectable::Answer, "gg"},
              {Arrow, ControllerSelectable::Answer, "gg"},
              {Tab, ControllerSelectable::Asked, "Good gamegg"},
              {Mouse, ControllerSelectable::Answer, "Good gamegg"},
              {ByItself, ControllerSelectable::Answer, "Good gamegg"}};
    for (const auto& [way, role, text] : cases) {
        SCOPED_TRACE(testing::Message() << way << " " << role);
        field.setProperty("text", "Good game");
        ControllerSelectable::Of(field)->Meaning = role;
        focus.GoTo(&field);
        // Leaves the field by the key opposite to the one that may bring the focus back, Up before
        // Down and Backtab before Tab.
        Press(way == Arrow ? Qt::Key_Up : Qt::Key_Backtab);
        ASSERT_FALSE(field.hasActiveFocus());
        const QPointF end = field.mapToScene({field.width() - 4, field.height() / 2});
        if (way == Tab) Press(Qt::Key_Tab);
        if (way == Arrow) Press(Qt::Key_Down);
        if (way == Mouse) QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, end.toPoint());
        if (way == ByItself) focus.GoTo(&field);
        ASSERT_TRUE(field.hasActiveFocus());
        for (int i = 0; i < 2; i++) QTest::keyClick(&scene.Window(), 'g');
        EXPECT_EQ(field.property("text").toString().toStdString(), text);
        loop.RunFor(1);
    }
}

TEST_F(SteeringTest, ArrowsPassTextsThatCanOnlyBeRead) {
    Find("Good game")->setProperty("readOnly", true);
    focus.GoTo(Find("Good game"));
    Press(Qt::Key_Left);
    EXPECT_NE(FocusedText(), "Good game");
}

TEST_F(SteeringTest, TheFirstPressOnlyShowsWhereItWouldGo) {
    focus.RequestFocus(Find("Game 3"));
    // A switches to the controller and brings out the visible focus, but chooses nothing until it
    // is pressed again.
    PressA();
    EXPECT_TRUE(inputType.UsesPad());
    EXPECT_EQ(piece.property("chosen"), "");
    EXPECT_TRUE(Find("Game 3")->property("visualFocus").toBool());
    PressA();
    EXPECT_EQ(piece.property("chosen"), "Game 3");
}

TEST_F(SteeringTest, AControllerFollowsWhereAScreenLeads) {
    Push({0, -1});
    // Moves the focus past the FocusManager, which has to notice it within 0.2 seconds.
    Find("Game 3")->forceActiveFocus();
    loop.RunFor(0.2);
    EXPECT_EQ(FocusedText(), "Game 3");
}

TEST_F(SteeringTest, AHeldKeyMovesAndWritesAndRepeatsNothingElse) {
    struct : ports::GameKeys {
        bool Hear(QKeyEvent& key) override { return heard += key.type() == QEvent::KeyPress; }
        int heard = 0;
    } game;
    YesNoActionPanelManager dialog;
    Show("Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&dialog)}});
    QQuickItem* field = Find("Good game");
    quint64 now = 1000;
    // On a busy machine, X11's repeats look like presses at the very time of a release. Some input methods pass them on
    // without a time.
    enum Repeats { Marked, Unmarked, WithoutATime };
    const auto hold = [&](Qt::Key key, const QString& text, Repeats repeats) {
        for (int i = 0; i < 4; i++) {
            const bool isRepeat = repeats == Marked && i > 0;
            QKeyEvent press(QEvent::KeyPress, key, {}, 30, 0, 0, text, isRepeat);
            press.setTimestamp(repeats == WithoutATime ? 0 : now);
            QCoreApplication::sendEvent(&scene.Window(), &press);
            loop.RunFor(0.5);
            QKeyEvent release(QEvent::KeyRelease, key, {}, 30, 0, 0, text, isRepeat);
            // The time advances before it is used: the first press is at 1000, its release at
            // 1500, and the second press again at 1500. This equal time is how an unmarked repeat
            // looks.
            release.setTimestamp(repeats == WithoutATime ? 0 : now += 500);
            QCoreApplication::sendEvent(&scene.Window(), &release);
        }
        // A gap after the last release, here and in the loop, so that the next key counts as
        // pressed anew and not as a further repeat.
        now += 500;
        loop.RunFor(0.5);
    };
    for (const Repeats repeats : {Marked, Unmarked, WithoutATime}) {
        SCOPED_TRACE(repeats);
        focus.GoTo(Find("Game 1"));
        hold(Qt::Key_Down, {}, repeats);
        // Four presses lead from Game 1 to Game 5, so each repeat moves the focus. The game, in
        // contrast, hears W and Escape once each.
        EXPECT_EQ(FocusedText(), "Game 5");
        game.heard = 0;
        hold(Qt::Key_W, "w", repeats);
        hold(Qt::Key_Escape, "\x1b", repeats);
        EXPECT_EQ(game.heard, 2);

        focus.GoTo(field);
        field->setProperty("text", "");
        hold(Qt::Key_W, "w", repeats);
        EXPECT_EQ(field->property("text"), "wwww");
        hold(Qt::Key_Backspace, "\b", repeats);
        EXPECT_EQ(field->property("text"), "");

        // The key that has opened a dialog doesn't answer it.
        focus.GoTo(Find("Game 1"));
        const Promise<bool> answer = dialog.Show({"Surrender?"});
        // Both rounds send the same four presses. The first leaves the dialog open with all its
        // repeats, and only a key pressed anew closes it.
        for (const bool isOpen : {true, false}) {
            hold(Qt::Key_Space, " ", repeats);
            EXPECT_EQ(dialog.Active(), isOpen);
        }
    }
}

/// Some input methods pass keys on without a time.
TEST_F(SteeringTest, AKeyWithoutATimeIsNotHeldDown) {
    QQuickItem* field = Find("Good game");
    const QSignalSpy sent(field, SIGNAL(accepted()));
    for (int i = 0; i < 2; i++) {
        focus.GoTo(field);
        for (const QEvent::Type type : {QEvent::KeyPress, QEvent::KeyRelease}) {
            // Without setTimestamp the time stays 0, so press, release and the next press all look
            // simultaneous. Only the second in the loop between the rounds shows that the key
            // isn't held.
            QKeyEvent key(type, Qt::Key_Return, {}, 36, 0, 0, "\r");
            QCoreApplication::sendEvent(&scene.Window(), &key);
        }
        loop.RunFor(1);
    }
    EXPECT_EQ(sent.count(), 2);
}

TEST_F(SteeringTest, FingersTapWhereTheMouseClicks) {
    const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
    EXPECT_FALSE(inputType.Touches());
    QTest::touchEvent(&scene.Window(), screen.get()).press(0, QPoint(5, 5));
    EXPECT_TRUE(inputType.Touches());
    QTest::touchEvent(&scene.Window(), screen.get()).release(0, QPoint(5, 5));
    // Lifting the finger doesn't end touching; the mouse's movement below does.
    EXPECT_TRUE(inputType.Touches());
    QTest::mouseMove(&scene.Window(), QPoint(50, 50));
    QCoreApplication::processEvents();
    EXPECT_FALSE(inputType.Touches());
}

TEST_F(SteeringTest, AClickTakesOverAndIsNotLost) {
    QQuickItem* row = Find("Game 4");
    const QPoint middle = row->mapToScene(row->boundingRect().center()).toPoint();
    QTest::mouseMove(&scene.Window(), middle);
    loop.RunFrame();
    EXPECT_TRUE(row->property("hovered").toBool());
    Push({0, 0.3});
    SavePicture("steering-without-mouse");
    EXPECT_FALSE(row->property("hovered").toBool());
    EXPECT_EQ(QGuiApplication::overrideCursor()->shape(), Qt::BlankCursor);

    // No movement goes before the click, so this one event has to bring the mouse back and choose
    // the row too.
    QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, middle);
    EXPECT_FALSE(inputType.UsesPad());
    EXPECT_FALSE(QGuiApplication::overrideCursor());
    EXPECT_EQ(piece.property("chosen"), "Game 4");
    EXPECT_TRUE(row->hasActiveFocus());
    EXPECT_FALSE(row->property("visualFocus").toBool());
}

TEST_F(SteeringTest, ADialogTakesTheControllerAndGivesItBack) {
    YesNoActionPanelManager dialog;
    Show("Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&dialog)}});
    Push({0, 0.3});
    const Promise<bool> answer = dialog.Show({"Surrender?"});
    loop.RunFor(0.3);
    // This A and the push down must leave the question open; it takes a push to the right and
    // another A to answer Yes.
    PressA();
    Push({0, -1});
    EXPECT_TRUE(dialog.Active());
    Push({1, 0});
    SavePicture("steering-dialog");
    PressA();
    loop.RunFor(0.3);
    // Checked first, since an expectation inside a callback that never ran would prove nothing.
    EXPECT_TRUE(answer.IsResolved());
    answer.Done([](bool yes) { EXPECT_TRUE(yes); });
    EXPECT_EQ(FocusedText(), "Game 1");
}

TEST_F(SteeringTest, AFoldedDialogKeepsTheController) {
    YesNoActionPanelManager dialog;
    Show("Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&dialog)}});
    dialog.ask("Play the planned moves now?", true);
    Push({1, 0});
    Push({0, 1});
    // This A isn't an answer: the push to the left still finds Yes in the dialog, and the second A
    // closes it.
    PressA();
    Push({-1, 0});
    SavePicture("steering-folded");
    EXPECT_EQ(FocusedText(), "Yes");
    PressA();
    loop.RunFor(0.3);
    EXPECT_FALSE(dialog.Active());
    EXPECT_EQ(FocusedText(), "Game 1");
}

}  // namespace
}  // namespace ulvar
