/*
 * Loads the QML of the program into a test scene and checks it by state and by pixels. Show puts
 * an element into the scene, SavePicture and Picture return what the window draws, and the tests
 * compare parts of such images with each other, so no stored pictures are needed. The last two
 * tests turn the frame loop to see how scenes are built in pieces.
 */
#include "client/core/Manager.h"
#include "client/stage/ScenePreparation.h"
#include "tests/client/support/ScreenTest.h"
#include "tests/gallery/PieceList.h"

#include <QDirIterator>
#include <QFile>
#include <QQmlComponent>
#include <QTest>

namespace ulvar {
namespace {

/// Files that need a manager are only compiled here; their own tests show them. Singletons come in with their users.
TEST_F(ScreenTest, EveryQmlFileLoads) {
    int files = 0;
    for (QDirIterator entries(":/Ulvar", {"*.qml"}, QDir::Files, QDirIterator::Subdirectories); entries.hasNext();) {
        const QString path = entries.next();
        SCOPED_TRACE(path.toStdString());
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::ReadOnly));
        const QByteArray text = file.readAll();
        if (text.startsWith("pragma Singleton")) continue;
        QQmlComponent component(&scene.Engine(), QUrl("qrc" + path));
        EXPECT_TRUE(component.isReady()) << component.errorString().toStdString();
        // An object with required properties cannot be created without their values, so such files
        // are only compiled. The caller owns what create returns.
        if (!text.contains("required property")) delete component.create();
        files++;
    }
    // Guards against a wrong resource path, with which the loop would pass without testing
    // anything.
    EXPECT_GT(files, 0);
}

TEST_F(ScreenTest, EveryPieceOfTheGalleryCanBeShown) {
    QQuickItem& gallery = Show("Ulvar.Pieces", "Gallery");
    for (const QString& piece : PieceList::Names()) {
        SCOPED_TRACE(piece.toStdString());
        gallery.setProperty("piece", piece);
        loop.RunFor(1);
        SavePicture("gallery-" + piece);
    }
}

TEST_F(ScreenTest, TheSceneFillsAWindowOfAnySize) {
    scene.SetReferenceResolution({1920, 1080});
    // Includes shapes narrower and wider than the 16:9 reference, where scaling by one side alone
    // would leave strips uncovered.
    for (const QSize size : {QSize(1600, 900), QSize(1920, 1080), QSize(1024, 768), QSize(2560, 1080)}) {
        scene.Window().resize(size);
        QCoreApplication::processEvents();
        EXPECT_EQ(scene.CanvasItem().mapRectToScene({{}, scene.Canvas()}).size().toSize(), size);
    }
}

TEST_F(ScreenTest, RoundedCornersHaveNoSeams) {
    scene.SetReferenceResolution({1920, 1080});
    const QQuickItem& panel =
        Show("Ulvar.Foundation", "Panel", {{"x", 16}, {"y", 16}, {"width", 316}, {"height", 168}});
    const QRect area = panel.mapRectToScene(panel.boundingRect()).toRect();
    // Five pixels are cut from each side to leave out the border. The rest must have the colour of
    // its centre throughout, so a seam between the parts of the panel would show.
    const QImage inside = SavePicture("panel").copy(area.marginsRemoved({5, 5, 5, 5}));
    QImage plain = inside;
    plain.fill(inside.pixelColor(inside.rect().center()));
    EXPECT_EQ(inside, plain);
}

/// Where the window shows everything larger or smaller, things begin and end between two pixels.
class ScaledScreenTest : public ScreenTest {
protected:
    // 1366 to 1280 is a scale of about 1.067, so whole units seldom meet whole pixels.
    ScaledScreenTest() : ScreenTest({1366, 768}) {
        scene.SetReferenceResolution({1280, 720});
        scene.Theme().setProperty("compact", true);
    }
};

TEST_F(ScaledScreenTest, LettersAreWhole) {
    // Beside others that are taller there is room for all of a letter.
    const QString others = QString(60, ' ') + QChar(0xC5);
    double top = 0;
    for (const char* element : {"Label", "InputField"}) {
        for (int row = 0; row < 6; row++) {
            Show("Ulvar.Foundation", element, {{"y", top}, {"width", 400}, {"text", "now"}});
            Show("Ulvar.Foundation", element, {{"x", 600}, {"y", top}, {"width", 400}, {"text", "now" + others}});
            // The odd step starts each row at another fraction of a pixel.
            top += 60.1;
        }
    }
    const QImage picture = SavePicture("letters");
    // The second column stands at 600 units, which is pixel 640 at this scale. Both strips show
    // "now", so they differ only if its letters are cut.
    EXPECT_EQ(picture.copy(0, 0, 100, 768), picture.copy(640, 0, 100, 768));
}

TEST_F(ScaledScreenTest, AListCutsOffNoBorders) {
    QQuickItem list(&scene.CanvasItem());
    list.setClip(true);
    list.setSize({300, 60});
    QQuickItem& row = Show("Ulvar.Foundation", "Panel", {{"width", 300}, {"height", 60}});
    row.setParentItem(&list);
    const QColor line = scene.Theme().property("line").value<QColor>();
    // The panel fills the clipping list exactly, so its border lies on the clip edge. At ten
    // fractional positions, a line through the middle must meet two border pixels each way; a lost
    // or blurred edge changes the count.
    for (int place = 0; place < 10; place++) {
        SCOPED_TRACE(place);
        list.setPosition({place * 1.1, place * 1.1});
        const QImage picture = Picture();
        const QRect area = list.mapRectToScene(list.boundingRect()).toRect();
        int across = 0;
        int down = 0;
        for (int x = area.left(); x <= area.right(); x++) across += picture.pixelColor(x, area.center().y()) == line;
        for (int y = area.top(); y <= area.bottom(); y++) down += picture.pixelColor(area.center().x(), y) == line;
        EXPECT_EQ(std::pair(across, down), std::pair(2, 2));
    }
}

TEST_F(ScreenTest, ScenesAreMadeLittleByLittleAndShownAtOnce) {
    const ScenePart title{SceneLayer::Screens, "Ulvar.Foundation", "Label", {{"text", "Ulvar"}}};
    const ScenePart button{SceneLayer::Dialogs, "Ulvar.Foundation", "ActionButton", {{"text", "Play"}}};
    SceneLoading loading({title, button});
    // One part is made per frame, so one of two gives 0.5. Until Activate nothing of them may be
    // seen.
    loop.RunFrame();
    EXPECT_EQ(loading.Progress(), 0.5);
    loop.RunFrame();
    EXPECT_EQ(loading.Progress(), 1);

    const QImage before = SavePicture("loading");
    loading.Activate();
    EXPECT_NE(SavePicture("loaded"), before);
    EXPECT_TRUE(Find("Ulvar") && Find("Play"));
}

TEST_F(ScreenTest, WhatPeopleNeedSoonIsMadeMeanwhileOrAtOnce) {
    const auto count = [&] { return scene.Layer(SceneLayer::Screens).childItems().size(); };
    const ScenePart label{SceneLayer::Screens, "Ulvar.Foundation", "Label", {{"text", "Ulvar"}}};
    ScenePreparation byHand({label, label, label});
    loop.RunFrame();
    EXPECT_EQ(count(), 1);
    EXPECT_LT(byHand.Progress(), 1);
    // After Hurry, the two remaining labels are made in a single frame.
    byHand.Hurry();
    loop.RunFrame();
    EXPECT_EQ(count(), 3);
    EXPECT_EQ(byHand.Progress(), 1);

    loop.RunByItself();
    const ScenePreparation byClock({label, label});
    // Nobody calls RunFrame here: the loop runs by its own clock while Qt handles events. Three
    // labels from before and two new ones make five.
    EXPECT_TRUE(QTest::qWaitFor([&] { return count() == 5; }));
}

}  // namespace
}  // namespace ulvar
