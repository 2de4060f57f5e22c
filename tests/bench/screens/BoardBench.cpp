/*
 * Measures frames of the board in three states: at rest, with highlights, and with a moving
 * camera. BoardOnScreen sets up the window, the sky and the board, and its Frame method returns
 * the seconds that one frame took. The benchmarks pass these on as manual time, so whatever they
 * do between frames is not counted.
 */
#include "client/board/BoardView.h"
#include "client/board/MapViewController.h"
#include "client/commands/core/GameHolder.h"
#include "client/elements/StarrySky.h"
#include "client/stage/Scene.h"
#include "tests/support/GameFixtures.h"

#include <benchmark/benchmark.h>

#include <QElapsedTimer>
#include <QGuiApplication>

/// What a frame of the board costs without a graphics card, in a window of 1920 x 1080.
namespace ulvar {
namespace {

struct BoardOnScreen {
    // The game is linked to the map before the board is added, as the board receives the map as
    // its manager. The handlers capture this object by address, so it must not be moved while the
    // window lives.
    BoardOnScreen() {
        scene.Window().resize(1920, 1080);
        games.SetGame(game);
        games.SetCurrentGameGuid(game->Id);
        map.LinkToGame(game);
        scene.Add({SceneLayer::Screens, "Ulvar.Elements", "StarrySky", {{"width", 1920}, {"height", 1080}}});
        scene.Add({SceneLayer::Screens,
                   "Ulvar.Board",
                   "Board",
                   {{"manager", QVariant::fromValue(&map)}, {"x", 344}, {"y", 128}, {"width", 1112}, {"height", 792}}});
        scene.Window().show();
        // Drawing is timed from the end of the animations to the swap of the frame, which leaves
        // out the wait between asking for a frame and getting it.
        QObject::connect(&scene.Window(), &QQuickWindow::afterAnimating, &scene.Window(), [this] { timer.start(); });
        QObject::connect(&scene.Window(), &QQuickWindow::frameSwapped, &scene.Window(), [this] {
            drawing = static_cast<double>(timer.nsecsElapsed()) * 1e-9;
            isDrawn = true;
        });
        // The first frames also do work that happens once, so a few are drawn before anything is
        // measured.
        for (int i = 0; i < 5; i++) Frame();
    }

    /// Seconds that one frame takes, without the wait for its turn.
    double Frame() {
        isDrawn = false;
        QElapsedTimer steps;
        steps.start();
        loop.RunFrame();
        const double stepping = static_cast<double>(steps.nsecsElapsed()) * 1e-9;
        // One round of events need not bring a frame, so the window is asked again until the swap
        // is reported.
        while (!isDrawn) {
            scene.Window().update();
            QCoreApplication::processEvents();
        }
        // With 2 ms of stepping and 6 ms of drawing the frame counts as 8 ms, however long the
        // loop above waited.
        return stepping + drawing;
    }

    FrameLoop loop;
    Scene scene;
    GamePtr game = std::make_shared<Game>(GameFixture("round-4"));
    GameHolder games;
    MapViewController map;
    QElapsedTimer timer;
    double drawing = 0;
    bool isDrawn = false;
};

void BoardAtRest(benchmark::State& state) {
    BoardOnScreen screen;
    for (auto _ : state) state.SetIterationTime(screen.Frame());
}
BENCHMARK(BoardAtRest)->UseManualTime()->Unit(benchmark::kMillisecond);

void BoardThatWaitsForAChoice(benchmark::State& state) {
    BoardOnScreen screen;
    screen.map.SetHighlights({Bitboard{66, 85, 190, 224, 225}, Bitboard{106, 212, 228}, {}});
    // Lets a second's worth of frames at 60 per second pass, so that the moment the highlights
    // appear is not in the figures.
    for (int i = 0; i < 60; i++) screen.Frame();
    for (auto _ : state) state.SetIterationTime(screen.Frame());
}
BENCHMARK(BoardThatWaitsForAChoice)->UseManualTime()->Unit(benchmark::kMillisecond);

void MovingBoard(benchmark::State& state) {
    BoardOnScreen screen;
    screen.map.SetHighlights({Bitboard{66, 85, 190, 224, 225}, Bitboard{106, 212, 228}, {}});
    int frame = 0;
    for (auto _ : state) {
        // Round and round, now nearer and now further away.
        if (frame % 40 == 0) screen.map.Camera().Zoom(frame % 80 == 0 ? 1 : -1, {200, 300});
        // The camera glides 30 frames one way and 30 back, in steps of a sixtieth of a second, so
        // it stays near its place however many iterations run. The zoom goes in at frame 0, out at
        // frame 40 and in again at frame 80.
        screen.map.Camera().Glide({frame % 60 < 30 ? 1.0 : -1.0, 0}, 1.0 / 60);
        frame++;
        state.SetIterationTime(screen.Frame());
    }
}
BENCHMARK(MovingBoard)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    // These have to be set before the application is created, since Qt chooses its platform and
    // reads its settings as it starts.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    qputenv("QT_QPA_UPDATE_IDLE_TIME", "0");
    const QGuiApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
