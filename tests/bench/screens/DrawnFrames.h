#pragma once

#include "client/stage/FrameLoop.h"
#include "client/stage/Scene.h"
#include "client/stage/Workers.h"

#include <benchmark/benchmark.h>

#include <QElapsedTimer>
#include <QGuiApplication>
#include <algorithm>
#include <ctime>

namespace ulvar {

/// Seconds on the clock, and those of them in which this thread had the processor: the second figure is the same
/// however much else the machine does.
struct Cost {
    double Clock = 0;
    double Work = 0;
};

/// Draws a scene in a window, and measures each frame.
class DrawnFrames {
public:
    DrawnFrames(FrameLoop& loop, Scene& scene, QSize size = {1920, 1080}) : loop_(loop), window_(scene.Window()) {
        scene.SetReferenceResolution({1920, 1080});
        window_.resize(size);
        window_.show();
        QObject::connect(&window_, &QQuickWindow::frameSwapped, &window_, [this] { isDrawn_ = true; });
    }

    /// What a change takes, and the frame that shows it.
    Cost Next(const std::function<void()>& change = [] {}) {
        QElapsedTimer clock;
        clock.start();
        const double before = WorkSoFar();
        change();
        loop_.RunFrame();
        window_.update();
        isDrawn_ = false;
        while (!isDrawn_) QCoreApplication::processEvents();
        return {static_cast<double>(clock.nsecsElapsed()) * 1e-9, WorkSoFar() - before};
    }

private:
    static double WorkSoFar() {
        timespec time;
        clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
        return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
    }

    FrameLoop& loop_;
    QQuickWindow& window_;
    bool isDrawn_ = false;
};

/// Single frames wait for the machine's other work, so the one in the middle says more than the mean.
class Frames {
public:
    explicit Frames(benchmark::State& state) : state_(state) {}
    ~Frames() {
        Tell("clock", &Cost::Clock);
        Tell("work", &Cost::Work);
    }

    void Add(const Cost& frame) {
        state_.SetIterationTime(frame.Clock);
        costs_.push_back(frame);
    }

private:
    void Tell(const std::string& name, double Cost::*seconds) {
        std::ranges::sort(costs_, {}, seconds);
        state_.counters[name + "_middle_ms"] = 1000 * costs_[costs_.size() / 2].*seconds;
        state_.counters[name + "_worst_ms"] = 1000 * costs_.back().*seconds;
    }

    benchmark::State& state_;
    std::vector<Cost> costs_;
};

template <class Screen>
using Change = void (*)(Screen& screen, int frame);

/// Does something to a screen again and again, each time in a frame of its own. The screen has its `DrawnFrames`.
template <class Screen>
void Measure(benchmark::State& state, Screen& screen, Change<Screen> change) {
    Frames frames(state);
    int frame = 0;
    for (auto _ : state) {
        frames.Add(screen.frames.Next([&] { change(screen, frame); }));
        frame++;
    }
}
#define MEASURE_FRAMES(show, name, ...) \
    BENCHMARK_CAPTURE(show, name, __VA_ARGS__)->UseManualTime()->Unit(benchmark::kMillisecond)

}  // namespace ulvar
