/*
 * Checks the tutorial's guide in a drawn window: when clicks or Enter read its words on, when a
 * question takes an answer, where its panel stands, and how it gets along with parts below it.
 * Read and Ask return a result that stays unresolved until the person has reacted, and the tests
 * run the frame loop for set times between inputs to see when that happens. The GuideTest cases
 * start with the guide on the screen. The last two build the scene themselves, because other parts
 * must be there before it.
 */
#include "client/core/Languages.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/YesNoActionPanelManager.h"
#include "client/foundation/input/FocusManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Steering.h"
#include "client/ports/game/Keys.h"
#include "client/tutorial/TutorialRoom.h"
#include "client/tutorial/lessons/ScreenParts.h"
#include "tests/client/support/ScreenTest.h"

#include <QSignalSpy>
#include <QTest>

namespace ulvar {
namespace {

class GuideTest : public ScreenTest {
protected:
    GuideTest() {
        scene.SetReferenceResolution({1920, 1080});
        Show("Ulvar.Tutorial", "GuideScreen", {{"manager", QVariant::fromValue(&room.Lessons)}});
    }

    TutorialRoom room;
};

TEST_F(GuideTest, SpeaksAndGoesOnWithAClick) {
    GuideDialog& dialog = room.Lessons.Dialog;
    dialog.SetChapter(1);
    dialog.SetPicture("planets");
    const auto read = dialog.Read(Translate("Tutorial/Tutorial_003"));
    loop.RunFor(1);
    // This click comes when the text is a second old. It must not bring up the prompt, which
    // appears only in the five seconds after it.
    Click("ReadOn");
    EXPECT_EQ(dialog.Prompt(), "") << "nobody has read it yet";
    loop.RunFor(5);
    EXPECT_EQ(dialog.Prompt(), "Click or press Enter");
    SavePicture("guide-reading");
    // Two clicks follow the prompt, and the reading must have resolved 0.6 seconds after them.
    Click("ReadOn");
    Click("ReadOn");
    loop.RunFor(0.6);
    EXPECT_TRUE(read.IsResolved());

    const auto answer = dialog.Ask(Translate("Tutorial/Tutorial_009"));
    loop.RunFor(0.4);
    // This click comes early, 0.4 seconds after the question, and must leave it open. The one on
    // GuideYes a little later settles it.
    Click("GuideNo");
    EXPECT_FALSE(answer.IsResolved());
    loop.RunFor(0.2);
    SavePicture("guide-question");
    Click("GuideYes");
    EXPECT_TRUE(answer.IsResolved());

    room.Lessons.Pointer.PointAt("GuideYes");
    // Goes through the pictures in both layouts. The resolution and the theme's compact flag
    // change together, since the phone layout needs both.
    for (const bool compact : {false, true}) {
        scene.SetReferenceResolution(compact ? QSizeF(1280, 720) : QSizeF(1920, 1080));
        scene.Theme().setProperty("compact", compact);
        for (const char* picture :
             {"planets", "power", "burn", "booster", "flip", "range", "advanced", "knowledge-action", "vessa-scoring",
              "federation-scoring", "federation-round", "token"}) {
            dialog.SetPicture(picture);
            dialog.Say(Translate("Tutorial/Tutorial_103"));
            loop.RunFor(0.5);
            SavePicture(QString(compact ? "guide-phone-%1" : "guide-%1").arg(picture));
            const QQuickItem& frame = *Find("GuidePicture");
            // The frame's first child may be wider than the frame by half a unit at most, which
            // leaves room for rounding.
            EXPECT_LE(frame.childItems().front()->width(), frame.width() + 0.5) << picture;
        }
    }
}

TEST_F(GuideTest, AClickTooManyAnswersNothing) {
    GuideDialog& dialog = room.Lessons.Dialog;
    // Sends the click directly, without the wait for the Gate that Click has, because a click that
    // comes too soon is the very thing tested here.
    const auto click = [&](QPoint place) {
        QTest::mouseClick(&scene.Window(), Qt::LeftButton, {}, place);
        loop.RunFor(1);
    };
    // This question is asked just to bring up the two buttons: Middle finds visible items only.
    dialog.Ask("No?");
    loop.RunFor(1);
    // Both places are measured once, before the first round, so the loop can click there even
    // while no button is shown.
    for (const QPoint place : {Middle("GuideNo"), Middle("GuideYes")}) {
        dialog.Read("Planets");
        loop.RunFor(2);
        click(place);
        const auto answer = dialog.Ask("No?");
        loop.RunFor(1);
        // The second click hits the spot that has just read the words on, where a button of the
        // new question now stands. It must not count as an answer.
        click(place);
        EXPECT_FALSE(answer.IsResolved());
        SavePicture("guide-question-above");
        // Click waits for the Gate first, so the same button now does answer.
        Click("GuideNo");
        EXPECT_TRUE(answer.IsResolved());
    }
}

TEST_F(GuideTest, HasRoomForTheHintInEveryLanguage) {
    // The window has nearly the shape of the reference, about 0.52 of it both ways (667 / 1280 and
    // 375 / 720), so the layout is shrunk and hardly distorted.
    scene.Window().resize(667, 375);
    scene.SetReferenceResolution({1280, 720});
    scene.Theme().setProperty("compact", true);
    for (const Language& language : Languages()) {
        // The language stays changed when the loop ends. The listener in Main.cpp sets English
        // again before the next test.
        SpokenLanguage::Instance().Change(language.Name);
        SCOPED_TRACE(language.Name.toStdString());
        room.Lessons.Dialog.Read(Translate("Tutorial/Tutorial_402"));
        // The hint's place is dereferenced below, so the hint must be on the screen by then,
        // however long the translated text is.
        loop.RunFor(15);
        SavePicture("guide-hint-" + language.Name);
        const QRectF hint = *ScreenParts::PlaceOf("ContinueHint");
        // The hint has to lie wholly inside the panel and may not touch the words, not even at an
        // edge of the text.
        EXPECT_TRUE(ScreenParts::PlaceOf("GuidePanel")->contains(hint));
        EXPECT_FALSE(ScreenParts::PlaceOf("GuideWords")->intersects(hint));
    }
}

TEST_F(GuideTest, StandsBesideTheLogThatItSpeaksOf) {
    room.Lessons.Dialog.Read("Planets");
    loop.RunFor(1);
    // This is the panel's own place before it speaks of the log. Afterwards the panel must have
    // left that area entirely, without any overlap.
    const QRectF log = *ScreenParts::PlaceOf("GuidePanel");
    room.Lessons.Dialog.SetSpeaksOfLog(true);
    animations.EndFades();
    loop.RunFor(1);
    EXPECT_FALSE(ScreenParts::PlaceOf("GuidePanel")->intersects(log));
}

TEST_F(GuideTest, LetsPartsSwellWhosePanelOnlyComesIn) {
    // The part starts out invisible, and the swelling is asked for while it still is. Measured
    // from the moment it shows, it must be near 1.5 after 2/3 of a second and near 1 again after
    // 4/3.
    QQuickItem& part = Show("Ulvar.Foundation", "RoundButton", {{"objectName", "Menu"}, {"opacity", 0}});
    room.Lessons.Swelling.Swell({"Menu"}, 1.5);
    loop.RunFor(0.3);
    part.setOpacity(1);
    loop.RunFor(2.0 / 3);
    EXPECT_NEAR(part.scale(), 1.5, 0.05);
    loop.RunFor(2.0 / 3);
    EXPECT_NEAR(part.scale(), 1, 0.05);
    room.Lessons.Swelling.Rest();
    loop.RunFor(2);
    // At rest the scale must be exactly 1, where the checks during the movement allow 0.05 either
    // way.
    EXPECT_EQ(part.scale(), 1);
}

TEST_F(ScreenTest, TheMenuOpensWhileTheGuideSpeaks) {
    TutorialRoom room;
    const QSignalSpy opened(&Show("Ulvar.Foundation", "RoundButton", {{"objectName", "Menu"}, {"sign", "menu"}}),
                            SIGNAL(clicked()));
    Show("Ulvar.Tutorial", "GuideScreen", {{"manager", QVariant::fromValue(&room.Lessons)}});
    const auto read = room.Lessons.Dialog.Read("Planets");
    loop.RunFor(5);
    Click("Menu");
    loop.RunFor(1);
    // The click must reach the button once, and must not read the guide's words on as well.
    EXPECT_EQ(opened.count(), 1);
    EXPECT_FALSE(read.IsResolved());
}

// Says that a game is shown, whatever the window holds. The test below keeps one alive while it
// sends keys.
struct ShownGame : ports::GameKeys {
    bool IsShown() const override { return true; }
};

TEST_F(ScreenTest, EnterReadsOnWhateverOpensBelowTheGuide) {
    InputTypeHelper inputType;
    FocusManager focus;
    Steering steering;
    ShownGame game;
    TutorialRoom room;
    YesNoActionPanelManager menu;
    Modal panel;
    panel.setParentItem(&scene.Layer(SceneLayer::Screens));
    QQuickItem& cross = Show("Ulvar.Foundation", "RoundButton", {{"objectName", "close"}, {"sign", "close"}});
    // Show has put the cross on the screen by itself. Here it moves into the panel, as the button
    // that Enter might press by mistake.
    cross.setParentItem(&panel);
    const QSignalSpy closed(&cross, SIGNAL(clicked()));
    Show("Ulvar.Tutorial", "GuideScreen", {{"manager", QVariant::fromValue(&room.Lessons)}});
    Show("Ulvar.Foundation", "YesNoPanel", {{"manager", QVariant::fromValue(&menu)}});
    inputType.TakeKeys();
    // In the first round only the panel opens under the speaking guide. In the second a menu opens
    // as well and gets Escape, so Enter has to find its way back to the guide.
    for (const bool looksAtMenu : {false, true}) {
        const auto read = room.Lessons.Dialog.Read("Planets and more planets");
        loop.RunFor(0.2);
        panel.SetOpen(true);
        loop.RunFor(0.2);
        if (looksAtMenu) {
            menu.Show({"Leave?"});
            loop.RunFor(0.5);
            Press(Qt::Key_Escape);
        }
        // Gives the text time to finish, so that a single Enter is enough to read on.
        loop.RunFor(5);
        Press(Qt::Key_Return);
        loop.RunFor(1);
        EXPECT_TRUE(read.IsResolved()) << looksAtMenu;
        // The spy lives through both rounds and its count adds up, so 0 in the second round covers
        // the first one too.
        EXPECT_EQ(closed.count(), 0) << looksAtMenu;
        // Closed again, so that the next round also opens the panel while the guide is already
        // speaking.
        panel.SetOpen(false);
    }
}

}  // namespace
}  // namespace ulvar
