#include "client/stage/ClientApplication.h"

#include "client/core/Preferences.h"

#include <QFont>
#include <QStandardPaths>
#include <QThread>
#include <algorithm>
#include <iostream>

namespace ulvar {

namespace {

constexpr double SecondsBetweenSaves = 1;

void SavePreferences() {
    Prefs().Save();
    Secrets().Save();
}

/// Without a display Qt ends the program, and needs many words for it.
void SayThatThereIsNoDisplay(QtMsgType type, const QMessageLogContext&, const QString&) {
    if (type != QtFatalMsg) return;
    std::cerr << "Ulvar needs a display, and there is none." << std::endl;
    std::_Exit(EXIT_FAILURE);
}

}  // namespace

ClientApplication::Display::Display() : next(qInstallMessageHandler(SayThatThereIsNoDisplay)) {}

ClientApplication::ClientApplication(int& argc, char** argv)
    : qt_(argc, argv), workers_(std::max(2, QThread::idealThreadCount() - 1)) {
    qInstallMessageHandler(display_.next);
    QGuiApplication::setApplicationName("ulvar");
    QGuiApplication::setApplicationDisplayName("Ulvar");
    QGuiApplication::setFont(QFont("Manrope"));

    const QString folder = QStandardPaths::writableLocation(QStandardPaths::AppDataLocation);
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
    scene_.Window().setMinimumSize({1024, 768});
    // As large as screens are made for; a smaller display is filled.
    const QSize wanted(1920, 1080);
    const QSize available = scene_.Window().screen()->availableSize();
    const bool hasRoom = available.width() > wanted.width() && available.height() > wanted.height();
    scene_.Window().resize(wanted.boundedTo(available));
    hasRoom ? scene_.Window().show() : scene_.Window().showMaximized();
    loop_.RunByItself(scene_.Window().screen()->refreshRate());
    return QGuiApplication::exec();
}

}  // namespace ulvar
