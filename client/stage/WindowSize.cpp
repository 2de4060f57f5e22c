#include "client/stage/WindowSize.h"

#include "client/core/Preferences.h"

#include <QtGui/private/qtx11extras_p.h>
#include <QGuiApplication>
#include <QQuickWindow>
#include <QScreen>
#include <algorithm>

namespace ulvar {

namespace {

/// The size for which the screens are made.
constexpr QSize BestSize(1920, 1080);
/// The user can choose no smaller size. Desktops can give the window any: told a smallest size, some would leave even a
/// maximised window too large on a display that has become smaller.
constexpr QSize SmallestSize(600, 300);
constexpr QSize UsualSizes[] = {{3840, 2160}, {3440, 1440}, {2560, 1440}, {2560, 1080}, {1920, 1200},
                                {1920, 1080}, {1680, 1050}, {1600, 900},  {1366, 768},  {1280, 720}};

/// The room that a desktop may need around the window, for example for its title bar.
constexpr QSize Frame(16, 48);

/// The room for the window on the display, without the desktop's own bars.
QSize Room(const QQuickWindow& window) { return window.screen()->availableSize() - Frame; }

bool HasRoomFor(QSize size, QSize room) { return size.width() <= room.width() && size.height() <= room.height(); }

void Show(QQuickWindow& window) {
    if (Prefs().GetInt(pref::FullScreen, 0) == 1) return window.showFullScreen();
    const QSize chosen(Prefs().GetInt(pref::WindowWidth, 0), Prefs().GetInt(pref::WindowHeight, 0));
    const QSize wanted = HasRoomFor(SmallestSize, chosen) ? chosen : BestSize;
    if (!HasRoomFor(wanted, Room(window))) return window.showMaximized();
    window.resize(wanted);
    window.showNormal();
    // When the window leaves full screen, the desktop restores its old size, so the new size is set once more.
    window.resize(wanted);
}

}  // namespace

void WindowSize::Open(QQuickWindow& window) {
    // Desktops leave a window that isn't maximised as large as it was. It fits again when a display comes back that has
    // only been switched off, and has no size meanwhile.
    WhenDisplaysChange(&window, [&window] {
        const QSize room = window.screen()->availableSize();
        const bool isWhole = HasRoomFor(window.frameGeometry().size(), room) || !HasRoomFor(SmallestSize, room);
        if (!isWhole && !IsFullScreen(window)) window.setWindowStates(window.windowStates() | Qt::WindowMaximized);
    });
    window.resize(BestSize.boundedTo(Room(window)));
    Show(window);
}

void WindowSize::BringToFront(QQuickWindow& window) {
    // On X, desktops may refuse it to a program that was used before another one. So it counts as used now.
    if (QX11Info::isPlatformX11()) QX11Info::setAppTime(QX11Info::getTimestamp());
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

void WindowSize::WhenDisplaysChange(const QObject* owner, const std::function<void()>& work) {
    const auto follow = [=](const QScreen* display) {
        QObject::connect(display, &QScreen::availableGeometryChanged, owner, work);
        // By then its windows have come to another one.
        QObject::connect(display, &QObject::destroyed, owner, work);
    };
    std::ranges::for_each(QGuiApplication::screens(), follow);
    QObject::connect(qGuiApp, &QGuiApplication::screenAdded, owner, follow);
}

std::vector<WindowSize::Choice> WindowSize::Choices(const QQuickWindow& window) {
    const double sharpness = window.effectiveDevicePixelRatio();
    std::vector<Choice> choices;
    const auto offer = [&](QSize size, QSize pixels) {
        if (!std::ranges::count(choices, size, &Choice::Size)) choices.push_back({size, pixels});
    };
    for (const QSize pixels : UsualSizes) {
        const QSize size = pixels / sharpness;
        if (HasRoomFor(size, Room(window)) && HasRoomFor(SmallestSize, size)) offer(size, pixels);
    }
    offer(window.size(), window.size() * sharpness);
    // The full size of the display is offered again after the user has made the window smaller.
    const QSize display = window.screen()->availableSize();
    if (window.visibility() != QWindow::Maximized) offer(display, display * sharpness);
    std::ranges::sort(choices, std::greater(),
                      [](const Choice& choice) { return choice.Size.width() * choice.Size.height(); });
    return choices;
}

}  // namespace ulvar
