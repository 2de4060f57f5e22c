/*
 * Checks the arrangement and the picture quality that people choose, and whether texts fit into
 * windows of different shapes. A choice has to outlive the manager that took it: a second manager
 * made in the same test plays the part of a restart and must find it again. The choices also show
 * in the QML theme, as its compact and hd properties.
 */
#include "client/foundation/widgets/DesktopViewManager.h"
#include "client/foundation/widgets/QualityManager.h"
#include "client/ports/foundation/Media.h"
#include "tests/client/support/ScreenTest.h"

#include <QSignalSpy>

namespace ulvar {
namespace {

TEST_F(ScreenTest, TheChosenArrangementIsKeptAfterARestart) {
    scene.Window().resize(1920, 1080);
    Tweener panel({"Desktop", "Mobile"});
    {
        // The scope ends this manager's life before the next one is made, so nothing can be handed
        // on in its members.
        DesktopViewManager desktopView;
        desktopView.add(&panel);
        const QSignalSpy changes(&desktopView, &DesktopViewManager::stateChanged);
        loop.RunFrame();
        EXPECT_TRUE(desktopView.DesktopViewEnabled());
        EXPECT_EQ(panel.Current(), "Desktop");

        desktopView.toggleClicked(false);
        // The click alone moves nothing; the new arrangement comes when the loop runs.
        EXPECT_EQ(panel.Current(), "Desktop");
        loop.RunFor(0.5);
        EXPECT_EQ(panel.Current(), "Mobile");
        EXPECT_TRUE(scene.Theme().property("compact").toBool());
        EXPECT_EQ(changes.count(), 2);
    }
    const DesktopViewManager afterRestart;
    EXPECT_FALSE(afterRestart.DesktopViewEnabled());
}

TEST_F(ScreenTest, TheChosenQualityIsKeptAfterARestart) {
    const auto isHigh = [&] { return scene.Theme().property("hd").toBool(); };
    EXPECT_TRUE(QualityManager().QualitySetting());
    QualityManager().SetQualitySetting(false);
    EXPECT_FALSE(isHigh());
    // Sets the theme against the stored choice, so the check below shows that a new manager
    // applies that choice as it is made.
    scene.Theme().setProperty("hd", true);
    const QualityManager afterRestart;
    EXPECT_FALSE(isHigh());
}

/// Whatever can be read lies in the window, whole.
void ExpectTextsInWindow(const QQuickItem& item, const QRectF& window) {
    // A hidden item hides its children too, so the whole branch is left out.
    if (!item.isVisible()) return;
    if (item.inherits("QQuickText") && !item.property("text").toString().isEmpty()) {
        const std::string text = item.property("text").toString().toStdString();
        // Measured in the scene, so that the scaling of the items above it is included.
        EXPECT_TRUE(window.contains(item.mapRectToScene(item.boundingRect()))) << text;
        EXPECT_FALSE(item.property("truncated").toBool()) << text;
    }
    for (const QQuickItem* child : item.childItems()) ExpectTextsInWindow(*child, window);
}

TEST_F(ScreenTest, NoWindowCutsAnythingOff) {
    QQuickItem& outline = Show("Ulvar.Pieces", "Arrangement");
    outline.setSize(scene.Canvas());
    DesktopViewManager desktopView;
    const QSignalSpy arranged(&desktopView, &DesktopViewManager::stateChanged);
    for (const bool desktop : {true, false}) {
        for (const QSize size : {QSize(1920, 1080), QSize(1024, 768), QSize(2560, 1080)}) {
            SCOPED_TRACE(testing::Message() << size.width() << (desktop ? " desktop" : " mobile"));
            desktopView.ToggleDesktopView(desktop);
            scene.Window().resize(size);
            QCoreApplication::processEvents();
            // Counted after the resize has been handled. Toggling and resizing together must lead
            // to one signal, in the next frame.
            const auto before = arranged.count();
            loop.RunFrame();
            EXPECT_EQ(arranged.count(), before + 1);
            EXPECT_EQ(desktopView.DesktopViewEnabled(), desktop);
            const QSizeF least = desktopView.DesktopViewEnabled() ? QSizeF(1920, 1080) : QSizeF(1280, 720);
            // Holds if the canvas is at least as large as the least size in both directions, since
            // expandedTo takes the greater of each.
            EXPECT_EQ(scene.Canvas().expandedTo(least), scene.Canvas());

            // The canvas changes with the window, so the page is fitted to it again before its
            // texts are measured.
            outline.setSize(scene.Canvas());
            SavePicture(QString("arrangement-%1-%2").arg(desktop ? "desktop" : "mobile").arg(size.width()));
            ExpectTextsInWindow(outline, QRectF({0, 0}, size));
        }
    }
}

}  // namespace
}  // namespace ulvar
