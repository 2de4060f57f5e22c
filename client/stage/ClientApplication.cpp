#include "client/stage/ClientApplication.h"

#include "client/core/Preferences.h"
#include "client/stage/Renderer.h"
#include "client/stage/SignImage.h"
#include "client/stage/WindowSize.h"

#include <fcntl.h>
#include <sys/file.h>
#include <QClipboard>
#include <QDeadlineTimer>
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

/// Locks a file or folder until the program ends. False while another program holds the lock, however long it runs.
/// What can't be opened or locked counts as free.
bool Lock(const QString& path, int mode) {
    const int opened = open(QFile::encodeName(path), mode | O_CLOEXEC, 0666);
    const QDeadlineTimer end(MillisecondsToEnd);
    while (flock(opened, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        if (end.hasExpired()) return false;
        QThread::msleep(20);
    }
    return true;
}

/// Locks the folder of saved games and preferences. False while another copy of the program uses it.
bool LockFolder(const QString& folder) {
    const QString file = folder + "/running.lock";
    // A restored backup may have left it to another user.
    if (!QFileInfo(file).isWritable()) QFile::remove(file);
    // Other machines see the lock of the file, but some disks have no such locks. A folder can always be locked.
    return Lock(file, O_RDWR | O_CREAT) && Lock(folder, O_RDONLY);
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
    // At each change of the clipboard, every text field would ask the program that has copied something what it is, and
    // wait for an answer. If that program hangs, this one would hang with it.
    QGuiApplication::clipboard()->blockSignals(true);
    QGuiApplication::setApplicationName("ulvar");
    QGuiApplication::setApplicationDisplayName("Ulvar");
    QIcon icon;
    for (const int size : {16, 32, 64, 128}) icon.addPixmap(QPixmap::fromImage(SignImage("app", {size, size})));
    QGuiApplication::setWindowIcon(icon);
    scene_.Window().setTitle(QGuiApplication::applicationDisplayName());

    const QString folder = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
    QDir().mkpath(folder);
    runsElsewhere_ = !LockFolder(folder);
    if (runsElsewhere_) return;
    const bool areSettingsRead = Prefs().Open(folder + "/preferences.json");
    const bool areSecretsRead = Secrets().Open(folder + "/secrets.json");
    savesProgress_ = areSettingsRead && areSecretsRead && QFileInfo(folder).isWritable();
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
