#pragma once

#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"
#include "client/stage/Workers.h"

#include <QGuiApplication>

namespace ulvar {

/// Everything that a program of the client needs before its first manager: the frame loop, threads, the user's
/// preferences and a window.
///
///     int main(int argc, char** argv) {
///         ClientApplication application(argc, argv);
///         ... managers and what draws them ...
///         return application.Run();
///     }
class ClientApplication {
public:
    ClientApplication(int& argc, char** argv);
    ~ClientApplication();

    /// Whether the program is already running for this user. Both would overwrite each other's saved games and
    /// preferences, so this one doesn't read or write them.
    bool RunsElsewhere() const { return runsElsewhere_; }
    /// Whether games and preferences outlive the program. They don't if another user owns their files.
    bool SavesProgress() const { return savesProgress_; }

    /// Opens the window and returns when it is closed.
    int Run();

private:
    /// Chooses the display, unless the user has, and prints one line when there is none instead of Qt's long message.
    struct Display {
        Display();
        const bool isChosenByUser = qEnvironmentVariableIsSet("QT_QPA_PLATFORM");
        QtMessageHandler next;
    };

    /// Chooses how windows are drawn, which must happen before there is a window.
    struct Renderer {
        Renderer();
    };

    Display display_;
    QGuiApplication qt_;
    Renderer renderer_;
    bool runsElsewhere_ = false;
    bool savesProgress_ = false;
    FrameLoop loop_;
    Workers workers_;
    Scene scene_;
};

}  // namespace ulvar
