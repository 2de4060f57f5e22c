/*
 * Steps the game screen through frames by hand and passes the cost of each to the benchmark
 * library. GameOnScreen opens a fixture game in a scene and lets it settle; the benchmarks then
 * call its Frame in their loops and give the Cost to Frames. They differ in what goes on around
 * those frames: nothing, highlights on the map, or a camera that moves. Time is manual, so the
 * library's own clock around the loop body doesn't count.
 */
#include "client/board/MapViewController.h"
#include "client/commands/GameServices.h"
#include "client/game/GameRoom.h"
#include "tests/bench/screens/DrawnFrames.h"
#include "tests/support/GameFixtures.h"

/// What a frame of the game screen costs without a graphics card.
namespace ulvar {
namespace {

struct GameOnScreen {
    explicit GameOnScreen(QSize window = {1920, 1080}) : frames(loop, scene, window) {
        for (const ScenePart& part : room.Parts()) scene.Add(part);
        room.Frame.Enter();
        GameData& entry = services.Games.SetGame(std::make_shared<Game>(GameFixture("round-4")));
        entry.IsLocal = true;
        entry.LocalPlayers = entry.Data->PlayerGuidsSorted;
        services.Games.SetCurrentGameGuid(entry.Data->Id);
        room.Screen.InitGameScreen();
        room.Screen.LoadInteraction(entry.Data);
        // These frames go unmeasured, so that work set off by opening the screen doesn't count as
        // the cost of a usual frame.
        for (int i = 0; i < 120; i++) Frame();
    }

    Cost Frame() { return frames.Next(); }

    FrameLoop loop;
    Workers workers{1};
    Scene scene;
    DrawnFrames frames;
    GameServices services;
    MapViewController map;
    GameRoom room{map};
};

void GameAtRest(benchmark::State& state) {
    GameOnScreen screen;
    Frames frames(state);
    for (auto _ : state) frames.Add(screen.Frame());
}
BENCHMARK(GameAtRest)->UseManualTime()->Unit(benchmark::kMillisecond);

void GameThatWaitsForAChoice(benchmark::State& state) {
    GameOnScreen screen;
    screen.map.SetHighlights({Bitboard{66, 85, 190, 224, 225}, Bitboard{106, 212, 228}, {}});
    for (int i = 0; i < 60; i++) screen.Frame();
    Frames frames(state);
    for (auto _ : state) frames.Add(screen.Frame());
}
BENCHMARK(GameThatWaitsForAChoice)->UseManualTime()->Unit(benchmark::kMillisecond);

void MovingBoard(benchmark::State& state) {
    const int width = static_cast<int>(state.range(0));
    // Keeps the window at 16:9: 1920 gives 1080 and 3840 gives 2160, four times the pixels.
    GameOnScreen screen({width, width * 9 / 16});
    screen.map.SetHighlights({Bitboard{66, 85, 190, 224, 225}, Bitboard{106, 212, 228}, {}});
    Frames frames(state);
    int frame = 0;
    for (auto _ : state) {
        // Round and round, now nearer and now further away.
        if (frame % 40 == 0) screen.map.Camera().Zoom(frame % 80 == 0 ? 1 : -1, {200, 300});
        // Thirty steps one way and thirty back, so the board stays near its place however many
        // iterations the library asks for.
        screen.map.Camera().Glide({frame % 60 < 30 ? 1.0 : -1.0, 0}, 1.0 / 60);
        frame++;
        frames.Add(screen.Frame());
    }
}
BENCHMARK(MovingBoard)->Arg(1920)->Arg(3840)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    // Qt reads these while the application and its first windows come up, so they must be set
    // before QGuiApplication is built.
    qputenv("QT_QPA_PLATFORM", "offscreen");
    qputenv("QT_QUICK_BACKEND", "software");
    qputenv("QT_QPA_UPDATE_IDLE_TIME", "0");
    const QGuiApplication application(argc, argv);
    benchmark::Initialize(&argc, argv);
    benchmark::RunSpecifiedBenchmarks();
}
