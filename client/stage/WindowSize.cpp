#include "client/stage/WindowSize.h"

#include "client/core/Preferences.h"

#include <QQuickWindow>
#include <QScreen>
#include <algorithm>

namespace ulvar {

namespace {

/// What screens are made for.
constexpr QSize BestSize(1920, 1080);
constexpr QSize SmallestSize(1024, 720);
constexpr QSize UsualSizes[] = {{3840, 2160}, {3440, 1440}, {2560, 1440}, {2560, 1080}, {1920, 1200},
                                {1920, 1080}, {1680, 1050}, {1600, 900},  {1366, 768},  {1280, 720}};

/// What a desktop may put around the window, such as its title bar.
constexpr QSize Frame(16, 48);

/// The free part of the display, without bars and frame.
QSize Room(const QQuickWindow& window) { return window.screen()->availableSize() - Frame; }

bool HasRoomFor(QSize size, QSize room) { return size.width() <= room.width() && size.height() <= room.height(); }

void Show(QQuickWindow& window) {
    if (Prefs().GetInt(pref::FullScreen, 0) == 1) return window.showFullScreen();
    const QSize chosen(Prefs().GetInt(pref::WindowWidth, 0), Prefs().GetInt(pref::WindowHeight, 0));
    const QSize wanted = chosen.isEmpty() ? BestSize : chosen;
    if (!HasRoomFor(wanted, Room(window))) return window.showMaximized();
    window.resize(wanted);
    window.showNormal();
    // After full screen it comes back as it was before.
    window.resize(wanted);
}

}  // namespace

void WindowSize::Open(QQuickWindow& window) {
    window.setMinimumSize(SmallestSize.boundedTo(Room(window)));
    window.resize(BestSize.boundedTo(Room(window)));
    Show(window);
}

void WindowSize::BringToFront(QQuickWindow& window) {
    window.setWindowStates(window.windowStates() & ~Qt::WindowMinimized);
    window.raise();
    window.requestActivate();
}

void WindowSize::SetFullScreen(QQuickWindow& window, bool fullScreen) {
    Prefs().SetInt(pref::FullScreen, fullScreen);
    Show(window);
}

bool WindowSize::IsFullScreen(const QQuickWindow& window) { return window.visibility() == QWindow::FullScreen; }

void WindowSize::Set(QQuickWindow& window, QSize size) {
    Prefs().SetInt(pref::WindowWidth, size.width());
    Prefs().SetInt(pref::WindowHeight, size.height());
    SetFullScreen(window, false);
}

QVector<QSize> WindowSize::Choices(const QQuickWindow& window) {
    QVector<QSize> sizes{window.size()};
    const auto offer = [&](QSize size) {
        if (!sizes.contains(size)) sizes.push_back(size);
    };
    for (const QSize size : UsualSizes) {
        if (HasRoomFor(size, Room(window))) offer(size);
    }
    // Whoever has made it smaller wants it back as large as the display.
    if (window.visibility() != QWindow::Maximized) offer(window.screen()->availableSize());
    std::ranges::sort(sizes, std::greater(), [](QSize size) { return size.width() * size.height(); });
    return sizes;
}

}  // namespace ulvar
