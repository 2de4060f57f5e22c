#pragma once

#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"
#include "client/stage/Workers.h"

#include <QGuiApplication>
#include <QLockFile>
#include <optional>

namespace ulvar {

/// What every program of the client needs before its first manager: time, threads, the user's preferences and a window.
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

    /// Another one has the same saved games and preferences, and each would overwrite the other's. This one has none.
    bool RunsElsewhere() const { return runsElsewhere_; }

    /// Opens the window and stays until it is closed.
    int Run();

private:
    /// Says in one line when there is none.
    struct Display {
        Display();
        QtMessageHandler next;
    };

    /// Chosen before there is a window.
    struct Renderer {
        Renderer();
    };

    Display display_;
    QGuiApplication qt_;
    Renderer renderer_;
    std::optional<QLockFile> folder_;
    bool runsElsewhere_ = false;
    FrameLoop loop_;
    Workers workers_;
    Scene scene_;
};

}  // namespace ulvar
