#include "client/stage/WindowSize.h"

#include "tests/client/support/ScreenTest.h"

#include <QtGui/private/qhighdpiscaling_p.h>
#include <QtGui/private/qwindow_p.h>
#include <qpa/qplatformwindow.h>
#include <QScopedValueRollback>

namespace ulvar {
namespace {

/// What the desktop is told about a window.
struct Desktop : QPlatformWindow {
    using QPlatformWindow::QPlatformWindow;
    void propagateSizeHints() override { smallest = windowMinimumSize(); }
    QSize smallest;
};

struct WindowSizeTest : ScreenTest {};

TEST_F(WindowSizeTest, CanBeMadeSmallAtEachScale) {
    QQuickWindow& window = scene.Window();
    WindowSize::Open(window);
    Desktop desktop(&window);
    const QScopedValueRollback<QPlatformWindow*> told(qt_window_private(&window)->platformWindow, &desktop);
    const auto changeTo = [&](double sharpness) {
        QHighDpiScaling::setScreenFactor(window.screen(), sharpness);
        Q_EMIT window.afterAnimating();
        return desktop.smallest;
    };
    EXPECT_EQ(changeTo(1.25), QSize(1280, 900));
    EXPECT_EQ(changeTo(2), QSize(1888, 984));
    EXPECT_EQ(changeTo(1), QSize(1024, 720));
}

}  // namespace
}  // namespace ulvar
