#include "client/stage/ClientApplication.h"

#include "client/core/Preferences.h"
#include "client/stage/Renderer.h"
#include "client/stage/SignImage.h"
#include "client/stage/WindowSize.h"

#include <QDir>
#include <QIcon>
#include <QStandardPaths>
#include <QThread>
#include <algorithm>
#include <csignal>
#include <iostream>

namespace ulvar {

namespace {

constexpr double SecondsBetweenSaves = 1;
/// How long a start waits for another copy of the program to end: a user who restarts the program may be faster.
constexpr int MillisecondsToEnd = 1500;

void SavePreferences() {
    Prefs().Save();
    Secrets().Save();
}

/// Replaces Qt's long message when there is no display. Qt ends the program in that case.
void SayThatThereIsNoDisplay(QtMsgType type, const QMessageLogContext&, const QString&) {
    if (type != QtFatalMsg) return;
    std::cerr << "Ulvar needs a display, and there is none." << std::endl;
    std::_Exit(EXIT_FAILURE);
}

/// Locks the folder of saved games and preferences. False while another copy of the program holds the lock, however
/// long it runs. A lock that is left from a crash doesn't count.
bool Lock(QLockFile& folder) {
    folder.setStaleLockTime(0);
    if (folder.tryLock(MillisecondsToEnd) || folder.error() != QLockFile::LockFailedError) return true;
    // The lock may come from another machine, as with a backup. It can be removed unless a running program holds it.
    return folder.removeStaleLockFile() && folder.tryLock(0);
}

volatile std::sig_atomic_t g_isAskedToQuit = 0;

}  // namespace

ClientApplication::Display::Display() : next(qInstallMessageHandler(SayThatThereIsNoDisplay)) {
    // Most Wayland desktops have an X server as well. There, the window has the desktop's frame and the program's sign.
    if (!isChosenByUser) qputenv("QT_QPA_PLATFORM", "xcb;wayland");
}

ClientApplication::Renderer::Renderer() { ChooseRenderer(); }

ClientApplication::ClientApplication(int& argc, char** argv)
    : qt_(argc, argv), workers_(std::max(2, QThread::idealThreadCount() - 1)) {
    qInstallMessageHandler(display_.next);
    // Programs that this one starts, such as a browser, choose for themselves.
    if (!display_.isChosenByUser) qunsetenv("QT_QPA_PLATFORM");
    QGuiApplication::setApplicationName("ulvar");
    QGuiApplication::setApplicationDisplayName("Ulvar");
    QIcon icon;
    for (const int size : {16, 32, 64, 128}) icon.addPixmap(QPixmap::fromImage(SignImage("app", {size, size})));
    QGuiApplication::setWindowIcon(icon);
    scene_.Window().setTitle(QGuiApplication::applicationDisplayName());

    const QString folder = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
    QDir().mkpath(folder);
    folder_.emplace(folder + "/running.lock");
    runsElsewhere_ = !Lock(*folder_);
    if (runsElsewhere_) return;
    Prefs().Open(folder + "/preferences.json");
    Secrets().Open(folder + "/secrets.json");
    loop_.EveryFrame(FrameStage::End, nullptr, [since = 0.0](double seconds) mutable {
        since += seconds;
        if (since < SecondsBetweenSaves) return;
        since = 0;
        SavePreferences();
    });
}

ClientApplication::~ClientApplication() { SavePreferences(); }

int ClientApplication::Run() {
    // When the program is ended from a terminal or by a shutdown, no question is asked. All games are saved already.
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) std::signal(signal, [](int) { g_isAskedToQuit = 1; });
    loop_.EveryFrame(FrameStage::End, nullptr, [](double) {
        if (g_isAskedToQuit) QGuiApplication::exit();
    });
    WindowSize::Open(scene_.Window());
    loop_.RunByItself(scene_.Window().screen()->refreshRate());
    return QGuiApplication::exec();
}

}  // namespace ulvar
