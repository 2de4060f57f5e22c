/*
 * Shows dialogs, blockers and notices over a screen with a button called "Below" and operates them
 * with real key and mouse events. Each test makes a manager, ties it to its element on the screen,
 * gives it something to say and lets the loop run until it is there. The clicks that reach "Below"
 * show whether the thing on top keeps input to itself and lets go of it afterwards. The last test
 * leaves the dialogs and follows a scene through its loading screen.
 */
#include "client/foundation/dialogs/LoadingBlockerManager.h"
#include "client/foundation/dialogs/NotificationsManager.h"
#include "client/foundation/dialogs/YesNoActionPanelManager.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/foundation/transitions/LoadScene.h"
#include "tests/client/support/ScreenTest.h"

#include <QSignalSpy>
#include <QTest>

namespace ulvar {
namespace {

/// Dialogs over a screen with a button.
class DialogScreensTest : public ScreenTest {
protected:
    // The element receives a pointer to the manager as its property "manager", so both share the
    // state that the test then changes.
    template <typename T>
    QQuickItem& ShowFor(T& manager, const QString& element) {
        return Show("Ulvar.Foundation", element, {{"manager", QVariant::fromValue(&manager)}});
    }

    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
    QQuickItem& below = Show("Ulvar.Foundation", "ActionButton", {{"text", "Below"}});
    // The signal is given by name because the button is known here only as a plain item. It has to
    // stand after the button, which must exist first.
    QSignalSpy clicksBelow{&below, SIGNAL(clicked())};
};

TEST_F(DialogScreensTest, AQuestionHasTheKeyboardAndTheMouseToItself) {
    YesNoActionPanelManager dialog;
    ShowFor(dialog, "YesNoPanel");
    below.forceActiveFocus();
    const Promise<bool> answer = dialog.Show({"Surrender?\nYou lose <b>everything</b>."});
    loop.RunFor(0.3);
    SavePicture("yes-no");
    // The second line is shown apart from the first, and its tags stay visible as text, so a
    // message can't format the dialog.
    EXPECT_EQ(Find("You lose <b>everything</b>.")->property("textFormat").toInt(), Qt::PlainText);
    // It has come by itself, and this was meant for the button.
    QTest::keyClick(&scene.Window(), Qt::Key_Space);
    EXPECT_FALSE(answer.IsResolved());
    Click("Below");
    EXPECT_EQ(clicksBelow.count(), 0);

    // Two steps lead to "No", and the space bar presses it, so the promise is resolved with false.
    for (const Qt::Key key : {Qt::Key_Tab, Qt::Key_Tab, Qt::Key_Space}) Press(key);
    loop.RunFor(0.3);
    EXPECT_TRUE(answer.IsResolved());
    answer.Done([](bool yes) { EXPECT_FALSE(yes); });
    // Once the dialog is gone the button has the focus again: one click comes from the key and one
    // from the mouse.
    Press(Qt::Key_Space);
    Click("Below");
    EXPECT_EQ(clicksBelow.count(), 2);
}

// The second question replaces the first in the same place, so a click aimed at the old "Yes"
// would hit the new one.
TEST_F(DialogScreensTest, AClickMeansTheQuestionThatPeopleHaveRead) {
    YesNoActionPanelManager dialog;
    ShowFor(dialog, "YesNoPanel");
    dialog.Show({"Will you be my friend?"});
    loop.RunFor(1);
    const QPoint yes = Middle("Yes");
    const Promise<bool> answer = dialog.Show({"Surrender?"});
    // The same click is sent twice: right after the question has changed it is ignored, and half a
    // second later it counts.
    for (const bool hasRead : {false, true}) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, yes);
        loop.RunFor(0.5);
        EXPECT_EQ(answer.IsFulfilled(), hasRead);
    }
}

TEST_F(DialogScreensTest, OnlyShortWaitsLeaveTheFocusInAField) {
    YesNoActionPanelManager dialog;
    LoadingBlockerManager blocker;
    QQuickItem& field = Show("Ulvar.Foundation", "InputField");
    ShowFor(dialog, "YesNoPanel");
    ShowFor(blocker, "LoadingBlocker");
    // Waits a second before each letter, so that the blocker or its end has taken full effect.
    const auto write = [&](char letter) {
        loop.RunFor(1);
        QTest::keyClick(&scene.Window(), letter);
    };
    field.forceActiveFocus();
    blocker.ShowBlock("Loading");
    write('a');
    blocker.HideBlock();
    write('b');
    // The first letter was typed while the blocker was up and still reached the field, as the
    // focus never left it.
    EXPECT_EQ(field.property("text"), "ab");
    dialog.Show({"Surrender?"});
    loop.RunFor(1);
    EXPECT_FALSE(field.hasActiveFocus());
}

TEST_F(DialogScreensTest, WhereNoWouldLoseSomethingPeopleBeginOnYes) {
    YesNoActionPanelManager dialog;
    ShowFor(dialog, "YesNoPanel");
    // Return takes "Yes" without a step to it. Escape isn't taken for a "No": it rejects the
    // promise, so the caller can tell that nobody chose.
    for (const Qt::Key key : {Qt::Key_Return, Qt::Key_Escape}) {
        const Promise<bool> answer = dialog.Show({.Text = "Keep the plan?", .YesFirst = true});
        loop.RunFor(1);
        Press(key);
        loop.RunFor(1);
        // Runs only if there is an answer, so it says nothing in the round with Escape.
        answer.Done([](bool yes) { EXPECT_TRUE(yes); });
        EXPECT_EQ(answer.IsRejected(), key == Qt::Key_Escape) << "nobody has answered";
    }
    // A question that is still open is rejected when another takes its place, so whoever waits for
    // it isn't left hanging.
    const Promise<bool> answer = dialog.Show({.Text = "Keep the plan?", .YesFirst = true});
    dialog.Show({"Will you be my friend?"});
    EXPECT_TRUE(answer.IsRejected()) << "the next question comes first";
}

TEST_F(DialogScreensTest, ButtonsSayWhatTheyDoHoweverLong) {
    YesNoActionPanelManager dialog;
    ShowFor(dialog, "YesNoPanel");
    const QString yes = "Delete the account with all its games and friends for ever";
    // Once with one long button and once with two, as they have to share the width of the box.
    for (const QString& no : {QString("Keep playing"), QString("Keep the account, and ask me again in a year")}) {
        const Promise<bool> answer = dialog.Show({"Delete the account?", yes, no});
        loop.RunFor(0.3);
        SavePicture("yes-no-long");
        for (const QString& text : {yes, no}) {
            const QQuickItem* button = Find(text);
            const QQuickItem* box = Find("Delete the account?")->parentItem();
            // Button and box have different parents, so both are compared in the coordinates of
            // the scene.
            EXPECT_TRUE(
                box->mapRectToScene(box->boundingRect()).contains(button->mapRectToScene(button->boundingRect())));
        }
        Click(yes);
        loop.RunFor(0.3);
        answer.Done([](bool agreed) { EXPECT_TRUE(agreed); });
        EXPECT_TRUE(answer.IsResolved());
    }
}

TEST_F(DialogScreensTest, AFoldedQuestionLetsPeopleSeeWhatLiesBelow) {
    YesNoActionPanelManager dialog;
    ShowFor(dialog, "YesNoPanel");
    // The second argument allows the question to be folded.
    dialog.ask("Play the planned moves now?", true);
    loop.RunFor(0.3);
    Click("fold");
    loop.RunFor(0.3);
    SavePicture("yes-no-folded");
    // Folded, the question lets clicks through to the screen, yet its own "Yes" still works.
    Click("Below");
    EXPECT_EQ(clicksBelow.count(), 1);
    Click("Yes");
    loop.RunFor(0.3);
    EXPECT_FALSE(dialog.Active());
}

TEST_F(DialogScreensTest, ABlockerCanBeLeftByItsButton) {
    LoadingBlockerManager blocker;
    ShowFor(blocker, "LoadingBlocker");
    int cancelled = 0;
    blocker.ShowBlock({"Searching for opponents", "Cancel", [&] { cancelled++; }, 4});
    loop.RunFor(4.1);
    SavePicture("loading-blocker");
    // This click is swallowed. The single one counted at the end is from after the blocker has
    // gone.
    Click("Below");
    Click("Cancel");
    EXPECT_EQ(cancelled, 1);
    loop.RunFor(0.3);
    Click("Below");
    EXPECT_EQ(clicksBelow.count(), 1);
}

TEST_F(DialogScreensTest, ANoticeCanBeClicked) {
    NotificationsManager notifications;
    ShowFor(notifications, "NotificationBar");
    int clicks = 0;
    notifications.NewNotification("A new message from Juno", [&] { clicks++; });
    loop.RunFor(0.3);
    // Sent when the notice has only just appeared, so it doesn't count; the later one does.
    QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, Middle("A new message from Juno"));
    EXPECT_EQ(clicks, 0) << "it was meant for something else";
    Click("A new message from Juno");
    EXPECT_EQ(clicks, 1);
    // The click on the notice has also closed it, so the button below can be reached again.
    Click("Below");
    EXPECT_EQ(clicksBelow.count(), 1);
}

TEST_F(DialogScreensTest, ANoticeIsAsWideAsItsLongestLine) {
    NotificationsManager notifications;
    ShowFor(notifications, "NotificationBar");
    const QString longest = "Vazerod is played by Juno.";
    std::set<double> widths;
    // Both texts have the same longest line, once alone and once among shorter ones. The set of
    // widths must therefore end with a single value.
    for (const QString& text : {longest, "Juno.\n" + longest + "\nJuno and Pip.\nPip."}) {
        notifications.NewNotification(text, {});
        loop.RunFor(1);
        widths.insert(scene.Find("Notice")->width());
        loop.RunFor(5);
    }
    EXPECT_EQ(widths.size(), 1u);
}

TEST_F(DialogScreensTest, NobodyReadsAnAnnouncementThatIsOutOfDate) {
    NotificationsManager notifications;
    notifications.notify("A message");
    notifications.NewAnnouncement("One game");
    // Replaces the announcement before it, which is still waiting behind the message and so is
    // never read.
    notifications.NewAnnouncement("Two games");
    QStringList read;
    const auto readFor = [&](double seconds) {
        for (; seconds > 0; seconds -= 0.1) {
            // Notes the text only when it changes. An empty text in between would be noted too, so
            // the list at the end also shows that there was none.
            if (read.isEmpty() || read.back() != notifications.Text()) read << notifications.Text();
            loop.RunFor(0.1);
        }
    };
    readFor(12);
    notifications.NewAnnouncement("Three games");
    readFor(1);
    // Here the outdated announcement is already on the screen, and the new one still replaces it
    // within the second.
    notifications.NewAnnouncement("No game");
    readFor(1);
    EXPECT_EQ(read, QStringList({"A message", "Two games", "Three games", "No game"}));
}

TEST_F(DialogScreensTest, APanelFollowsTheSizeOfTheWindow) {
    YesNoActionPanelManager dialog;
    ShowFor(dialog, "YesNoPanel");
    dialog.ask("Quit?");
    loop.RunFor(0.3);
    for (const QSize size : {QSize(1024, 768), QSize(2560, 1080)}) {
        scene.Window().resize(size);
        QQuickItem* yes = Find("Yes");
        // The left edge of "Yes" keeps 130 to the right of the middle: 642 in a window 1024 wide,
        // 1410 in one of 2560. No frame runs after the change of size, so the place has to follow
        // at once.
        EXPECT_NEAR(yes->mapToScene({0, 0}).x(), size.width() / 2 + 130, 10);
    }
}

TEST_F(DialogScreensTest, ASceneTakesThePlaceOfItsLoadingScreen) {
    const ScenePart title{SceneLayer::Screens, "Ulvar.Foundation", "Label", {{"text", "Title"}}};
    const ScenePart hidden{SceneLayer::Screens, "Ulvar.Foundation", "Badge", {{"objectName", "Hidden"}}};
    // One part is made in each frame, so of two parts the first frame shows 50% and the second
    // 100%. Only the third puts the scene in place and resolves the promise.
    const Promise<> loaded = LoadScene({title, hidden});
    loop.RunFrame();
    EXPECT_TRUE(Find("50%"));
    loop.RunFrame();
    SavePicture("loading-screen");
    EXPECT_TRUE(Find("100%"));
    loop.RunFrame();
    EXPECT_TRUE(loaded.IsResolved());
    EXPECT_TRUE(Find("Title"));
    EXPECT_FALSE(scene.Find("Hidden"));
}

}  // namespace
}  // namespace ulvar
