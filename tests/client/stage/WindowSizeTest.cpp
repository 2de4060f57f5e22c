/*
 * Checks that a window restored at 1600 by 900 is maximized once its display shrinks to 1366 by
 * 768, but is left alone when the display reports a mere 64 by 64.
 */
#include "client/stage/WindowSize.h"

#include "client/core/Preferences.h"
#include "tests/client/support/ScreenTest.h"

#include <qpa/qwindowsysteminterface.h>

namespace ulvar {
namespace {

struct WindowSizeTest : ScreenTest {};

TEST_F(WindowSizeTest, HasRoomOnASmallerDisplay) {
    QQuickWindow& window = scene.Window();
    Prefs().SetInt(pref::WindowWidth, 1600);
    Prefs().SetInt(pref::WindowHeight, 900);
    WindowSize::Open(window);
    EXPECT_EQ(window.visibility(), QWindow::Windowed);
    const QRect before = window.screen()->geometry();
    const auto changeTo = [&](const QRect& display) {
        QWindowSystemInterface::handleScreenGeometryChange(window.screen(), display, display);
        QCoreApplication::processEvents();
    };
    changeTo({0, 0, 64, 64});
    EXPECT_EQ(window.visibility(), QWindow::Windowed) << "the display is only switched off";
    changeTo({0, 0, 1366, 768});
    EXPECT_EQ(window.visibility(), QWindow::Maximized);
    // The screen outlives this test, so its old geometry is put back for whatever runs after it.
    changeTo(before);
}

}  // namespace
}  // namespace ulvar
