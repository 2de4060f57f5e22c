/*
 * Checks that presses which come too soon for what they hit are dropped, whether they come by
 * mouse, key or gamepad, and that the focus and typed words end up in the right place when dialogs
 * appear. The fixture shows a page whose buttons write their names into one string, which the
 * tests take and compare. Most tests steer time through the loop; those about system timestamps
 * let it run by itself and wait in real time.
 */
#include "client/foundation/dialogs/LoadingBlockerManager.h"
#include "client/foundation/dialogs/YesNoActionPanelManager.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "tests/client/support/ScreenTest.h"

#include <QQmlComponent>
#include <QTest>

namespace ulvar {
namespace {

/// A button that turns into another one when it is pressed, and one that counts.
class GateTest : public ScreenTest {
protected:
    GateTest() {
        // The first button becomes "End" as soon as "Build" has been heard, so a double click on
        // it hits two different things. "Accept" lies exactly over "More", so a second click at
        // the same place hits what was below the question.
        QQmlComponent component(&scene.Engine());
        component.setData(R"(
            import QtQuick
            import QtQuick.Templates as T
            import Ulvar.Stage
            import Ulvar.Foundation
            Modal {
                id: page
                property string heard
                width: 1600; height: 900
                open: true
                ActionButton {
                    objectName: page.heard.startsWith("Build") ? "End" : "Build"
                    x: 100; y: 100; width: 200; height: 80
                    onClicked: page.heard += objectName + " "
                }
                ActionButton {
                    objectName: "More"
                    x: 500; y: 100; width: 200; height: 80
                    onClicked: page.heard += "More "
                }
                Modal {
                    id: question
                    objectName: "Question"
                    visible: open
                    function answer(): void {
                        page.heard += "Accept ";
                        question.open = false;
                    }
                    ActionButton {
                        objectName: "Accept"
                        x: 500; y: 100; width: 200; height: 80
                        onClicked: question.answer()
                    }
                    T.AbstractButton {
                        visible: question.subject === "menu"
                        x: 500; y: 100; width: 200; height: 80
                        onClicked: question.answer()
                    }
                }
            })",
                          {});
        page.reset(qobject_cast<QQuickItem*>(component.create()));
        // This is just the visual parent. The page is still owned by the fixture's pointer.
        page->setParentItem(&scene.Layer(SceneLayer::Screens));
        // What has just appeared doesn't take presses yet, so the page is given a second before a
        // test starts.
        loop.RunFor(1);
    }

    std::unique_ptr<QQuickItem> Field() {
        QQmlComponent component(&scene.Engine());
        component.setData("import Ulvar.Foundation\nInputField { width: 200 }", {});
        std::unique_ptr<QQuickItem> field(qobject_cast<QQuickItem*>(component.create()));
        field->setParentItem(page.get());
        return field;
    }

    std::string TakeHeard() {
        const std::string heard = page->property("heard").toString().toStdString();
        // Emptying the string also turns "End" back into "Build", so the next case starts from the
        // same page.
        page->setProperty("heard", "");
        return heard;
    }

    /// `seenAt` is the system's time in milliseconds.
    void Click(const QString& name, quint64 seenAt) {
        const QPointF place = Middle(name);
        for (const QEvent::Type type : {QEvent::MouseButtonPress, QEvent::MouseButtonRelease}) {
            const bool isPress = type == QEvent::MouseButtonPress;
            // On release the button that caused the event is no longer among those held down.
            QMouseEvent event(type, place, place, Qt::LeftButton, isPress ? Qt::LeftButton : Qt::NoButton, {});
            event.setTimestamp(seenAt);
            QCoreApplication::sendEvent(&scene.Window(), &event);
        }
    }

    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
    std::unique_ptr<QQuickItem> page;
};

TEST_F(GateTest, APressCountsUnlessItComesTooSoonForWhatItHits) {
    enum Tool { Mouse, Enter, Pad };
    // The pauses are counted from press to press. By mouse, 0.2 is too soon for "End", but a click
    // 0.25 later gets through. By keys and gamepad a dropped press starts the wait anew, so 0.2,
    // 0.25 and 0.25 give just "Build", while a single pause of 0.45 is long enough. A button that
    // stays the same thing takes every press.
    const struct {
        const char* About;
        Tool By;
        const char* Button;
        std::vector<double> Pauses;
        const char* Heard;
    } cases[] = {
        {"a double click", Mouse, "Build", {0.2}, "Build "},
        {"the click after it", Mouse, "Build", {0.2, 0.25}, "Build End "},
        {"the same thing", Mouse, "More", {0.1, 0.1}, "More More More "},
        {"the same thing by keys", Enter, "More", {0.1, 0.1}, "More More More "},
        {"a pause", Enter, "Build", {0.45}, "Build End "},
        {"pressing on and on", Enter, "Build", {0.2, 0.25, 0.25}, "Build "},
        {"pressing on and on by gamepad", Pad, "Build", {0.2, 0.25, 0.25}, "Build "},
    };
    for (const auto& [about, tool, button, pauses, heard] : cases) {
        loop.RunFor(1);
        // The place is taken while the button still has this name; after the first press it can't
        // be found by it.
        const QPoint place = Middle(button);
        inputType.ForceEnablePointer();
        if (tool != Mouse) focus.GoTo(Find(button));
        if (tool == Pad) {
            // Takes the stick past its threshold so that the pad is in use before its button is
            // pressed.
            inputType.Pad().Stick = {0.3, 0};
            loop.RunFrame();
            inputType.Pad().Stick = {};
        }
        const auto press = [&] {
            if (tool == Mouse) QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
            if (tool == Enter) QTest::keyClick(&scene.Window(), Qt::Key_Return);
            if (tool == Pad) inputType.Pad().Press(Gamepad::Button::A);
            loop.RunFrame();
        };
        press();
        for (const double pause : pauses) {
            // Each press runs one frame itself, and that frame is taken off the pause.
            loop.RunFor(pause - 1.0 / 60);
            press();
        }
        EXPECT_EQ(TakeHeard(), heard) << about;
    }
}

TEST_F(GateTest, AnAnswerThatIsClickedAgainPressesNothingBelowItsPanel) {
    // A second click at the same place is dropped after 0.5 and 1.2 seconds and counts after 1.6.
    // It counts at once when it is 50 pixels aside, which is still on the button of 200 pixels,
    // when both buttons have the sign "close", when the same question asks again, or when the
    // answer was a line of a menu.
    const struct {
        const char* About;
        double Pause;
        const char* Heard;
        int Aside = 0;
        bool AsksAgain = false;
        const char* Sign = "";
        const char* Subject = "";
    } cases[] = {
        {"soon", 0.5, "Accept "},
        {"after a look", 1.2, "Accept "},
        {"later", 1.6, "Accept More "},
        {"elsewhere", 0.5, "Accept More ", 50},
        {"a cross above another", 0.5, "Accept More ", 0, false, "close"},
        {"for the next question", 0.5, "Accept Accept ", 0, true},
        {"on a line of a menu at the pointer", 0.5, "Accept More ", 0, false, "", "menu"},
    };
    auto* question = page->findChild<Modal*>("Question");
    const QPoint place = Middle("More");
    for (const auto& [about, pause, heard, aside, asksAgain, sign, subject] : cases) {
        question->SetSubject(subject);
        question->SetOpen(true);
        for (const char* name : {"Accept", "More"}) Find(name)->setProperty("sign", sign);
        loop.RunFor(1);
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
        // The answer has already closed the question by itself; this opens it again for the case
        // that asks twice.
        question->SetOpen(asksAgain);
        loop.RunFor(pause);
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place + QPoint(aside, 0));
        EXPECT_EQ(TakeHeard(), heard) << about;
        loop.RunFor(1);
    }
}

TEST_F(GateTest, OnABusyMachineADoubleClickIsStillOne) {
    loop.RunByItself();
    Click("Build", 5000);
    QTest::qWait(600);
    // The program gets to this click 600 ms after the first, but the system saw the two 200 ms
    // apart. The timestamps decide, so it is still a double click.
    Click("End", 5200);
    EXPECT_EQ(TakeHeard(), "Build ");
}

TEST_F(GateTest, AGamepadGoesOnAfterEscapeOnTheKeyboard) {
    focus.GoTo(Find("More"));
    inputType.Pad().Stick = {0.3, 0};
    loop.RunFrame();
    inputType.Pad().Stick = {};
    loop.RunByItself();
    // The system's clock started long before the program's.
    QKeyEvent escape(QEvent::KeyPress, Qt::Key_Escape, {});
    // A stamp of 1000 seconds is far ahead of the time the program has been running. A wait
    // measured from it by the program's clock would still be on when the gamepad button is
    // pressed.
    escape.setTimestamp(1000000);
    QCoreApplication::sendEvent(&scene.Window(), &escape);
    QTest::qWait(600);
    inputType.Pad().Press(Gamepad::Button::A);
    QTest::qWait(100);
    EXPECT_EQ(TakeHeard(), "More ");
}

TEST_F(GateTest, WhatComesByItselfIsPressedOnlyOnceItCanBeSeen) {
    Modal question;
    question.setParentItem(page.get());
    question.setSize({1600, 900});
    // The panel has the size of the page and lies at its origin, so the button stays at the same
    // place in the window.
    Find("More")->setParentItem(&question);
    question.setVisible(false);
    loop.RunFor(1);
    question.setVisible(true);
    question.SetOpen(true);
    loop.RunFor(0.1);
    // The first click comes 0.1 seconds after the panel appeared and is dropped. The second comes
    // at 0.5 seconds and counts.
    for (const char* heard : {"", "More "}) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, Middle("More"));
        EXPECT_EQ(TakeHeard(), heard);
        loop.RunFor(0.4);
    }
}

TEST_F(GateTest, WhatACoverHasHiddenIsPressedOnlyOnceItCanBeSeen) {
    LoadingBlockerManager blocker;
    Show("Ulvar.Foundation", "LoadingBlocker", {{"manager", QVariant::fromValue(&blocker)}});
    const QPoint place = Middle("More");
    // The long delay keeps the cover's own button away for the whole test, so the click during the
    // block has nothing to press there.
    blocker.ShowBlock(ports::LoadingBlockerManager::Block{.Text = "Loading", .ButtonDelay = 15});
    loop.RunFor(0.5);
    QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
    loop.RunFor(0.3);
    blocker.HideBlock();
    loop.RunFor(0.3);
    // The button hasn't changed, but it was hidden, so the wait starts when the cover goes: 0.3
    // seconds later a click is dropped, 0.7 seconds later it counts.
    for (const char* heard : {"", "More "}) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
        EXPECT_EQ(TakeHeard(), heard);
        loop.RunFor(0.4);
    }
}

TEST_F(GateTest, KeysCloseAMessageOnceItsBoxIsThere) {
    LoadingBlockerManager blocker;
    Show("Ulvar.Foundation", "LoadingBlocker", {{"manager", QVariant::fromValue(&blocker)}});
    int read = 0;
    // Two messages wait one behind the other, and each needs its own key press.
    for (int i = 0; i < 2; i++) {
        blocker.ShowBlock(ports::LoadingBlockerManager::Block{
            .Text = "Signed out", .Button = "OK", .Action = [&] { read++; }, .ButtonDelay = 0, .Forced = true});
    }
    for (const int expected : {1, 2}) {
        loop.RunFor(1);
        // The second Escape follows 0.3 seconds after the first, when the next message has barely
        // appeared. It must not close that one unread, so the count grows by one per round.
        for (int i = 0; i < 2; i++) {
            QTest::keyClick(&scene.Window(), Qt::Key_Escape);
            loop.RunFor(0.3);
        }
        EXPECT_EQ(read, expected);
    }
}

TEST_F(GateTest, NobodyPressesWhatIsHidden) {
    static_cast<Modal&>(*page).SetOpen(false);
    loop.RunFor(0.1);
    QQuickItem* hidden = Find("More");
    // The button gets the keyboard focus before it is hidden, as a space would otherwise not be
    // meant for it at all.
    hidden->forceActiveFocus();
    hidden->setVisible(false);
    loop.RunFor(0.5);
    Press(Qt::Key_Space);
    EXPECT_EQ(TakeHeard(), "");
}

TEST_F(GateTest, WhoWritesByAnInputMethodAnswersNoQuestion) {
    const std::unique_ptr<QQuickItem> field = Field();
    focus.GoTo(field.get());
    QInputMethodEvent word;
    // The word arrives as a finished text without any key press, so the field has to count as
    // being written in from this event alone.
    word.setCommitString("\u65e5");
    QCoreApplication::sendEvent(field.get(), &word);

    YesNoActionPanelManager dialog;
    Show("Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&dialog)}});
    dialog.Show({"Surrender?"});
    // The first space is taken as part of the writing and leaves the question open. The second one
    // answers it.
    for (const bool isOpen : {true, false}) {
        loop.RunFor(1);
        QTest::keyClick(&scene.Window(), ' ');
        loop.RunFor(1);
        EXPECT_EQ(dialog.Active(), isOpen);
    }
}

TEST_F(GateTest, WordsTypedOnAQuestionGoToTheFieldThatItHasInterrupted) {
    const std::unique_ptr<QQuickItem> field = Field();
    YesNoActionPanelManager dialog;
    Show("Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&dialog)}});
    const auto type = [&](const char* words, double pause) {
        for (const char* letter = words; *letter; ++letter) {
            QTest::keyClick(&scene.Window(), *letter);
            loop.RunFor(pause);
        }
    };
    // Words typed on the question go to the field, and the Enter that ends them belongs to them,
    // whether they are typed quickly or slowly. An Enter without new words answers the question.
    // In the last case the words were already finished with an Enter before the question came, so
    // the next Enter is an answer too.
    const struct {
        const char* Before;
        const char* Then;
        double Pause;
        const char* Text;
        bool StaysOpen;
    } cases[] = {
        {"", "good luck\r", 0.1, "good luck", true},
        {"", "gg\r", 1, "gg", true},
        {"good", " luck\r", 0.1, "good luck", true},
        {"", "\r", 0.1, "", false},
        {"gg\r", "\r", 0.1, "gg", false},
    };
    for (const auto& [before, then, pause, text, staysOpen] : cases) {
        SCOPED_TRACE(std::string(before) + "|" + then);
        field->setProperty("text", "");
        focus.GoTo(field.get());
        type(before, 0.1);
        dialog.Show({"Surrender?"});
        // The question is given time to appear, so an Enter in the cases can't be dropped merely
        // for coming too soon.
        loop.RunFor(1);
        type(then, pause);
        loop.RunFor(1);
        EXPECT_EQ(field->property("text").toString().toStdString(), text);
        EXPECT_EQ(dialog.Active(), staysOpen);
        Press(Qt::Key_Return);
        loop.RunFor(1);
        EXPECT_FALSE(dialog.Active()) << "the next Enter answers";
    }
}

TEST_F(GateTest, WhatHasOpenedBelowADialogGetsTheFocusAfterIt) {
    focus.GoTo(Find("Build"));
    YesNoActionPanelManager dialog;
    Show("Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&dialog)}});
    dialog.Show({"Surrender?"});
    loop.RunFor(0.5);
    // This panel opens while the dialog is in front, so it must not take the focus from it yet.
    Modal panel;
    panel.setParentItem(page.get());
    panel.setSize({1600, 900});
    Find("More")->setParentItem(&panel);
    panel.SetOpen(true);
    loop.RunFor(0.5);
    EXPECT_EQ(Modal::Around(focus.GetCurrentSelected()), Gate::Dialog());
    Press(Qt::Key_Return);
    loop.RunFor(0.5);
    // The focus goes to the panel that opened in the meantime and not back to "Build", which had
    // it before the dialog.
    EXPECT_EQ(focus.GetCurrentSelected()->objectName(), "More");
}

}  // namespace
}  // namespace ulvar
