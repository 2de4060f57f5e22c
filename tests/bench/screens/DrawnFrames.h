#pragma once

#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"

#include <benchmark/benchmark.h>

#include <QElapsedTimer>
#include <QGuiApplication>
#include <algorithm>

namespace ulvar {

/// Draws a scene in a window of 1920 x 1080, and measures each frame.
class DrawnFrames {
public:
    DrawnFrames(FrameLoop& loop, Scene& scene) : loop_(loop), window_(scene.Window()) {
        scene.SetReferenceResolution({1920, 1080});
        window_.resize(1920, 1080);
        window_.show();
        QObject::connect(&window_, &QQuickWindow::afterAnimating, &window_, [this] { timer_.start(); });
        QObject::connect(&window_, &QQuickWindow::frameSwapped, &window_, [this] {
            drawing_ = static_cast<double>(timer_.nsecsElapsed()) * 1e-9;
            isDrawn_ = true;
        });
    }

    /// Seconds that one frame takes, without the wait for its turn.
    double Next() {
        isDrawn_ = false;
        QElapsedTimer steps;
        steps.start();
        loop_.RunFrame();
        const double stepping = static_cast<double>(steps.nsecsElapsed()) * 1e-9;
        while (!isDrawn_) {
            window_.update();
            QCoreApplication::processEvents();
        }
        return stepping + drawing_;
    }

private:
    FrameLoop& loop_;
    QQuickWindow& window_;
    QElapsedTimer timer_;
    double drawing_ = 0;
    bool isDrawn_ = false;
};

/// Single frames wait for the machine's other work, so the one in the middle says more than the mean.
struct Frames {
    benchmark::State& state;
    std::vector<double> seconds;

    void Add(double frame) {
        state.SetIterationTime(frame);
        seconds.push_back(frame);
    }
    ~Frames() {
        std::ranges::sort(seconds);
        state.counters["median_ms"] = 1000 * seconds[seconds.size() / 2];
        state.counters["slow_ms"] = 1000 * seconds[seconds.size() * 99 / 100];
    }
};

}  // namespace ulvar
