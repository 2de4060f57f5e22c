/*
 * Measures what it costs to copy a game, once into a new object and once into a copy that already
 * exists. Both benchmarks start from the same kind of position, which random players reach by
 * answering questions in a four-player game. The refresh also reports how many memory allocations
 * it makes.
 */
#include "ai/GameRunner.h"
#include "ai/RandomPlayer.h"
#include "tests/bench/Allocations.h"
#include "tests/support/NewGames.h"

#include <benchmark/benchmark.h>

namespace ulvar {
namespace {

GameRunner::Seats RandomPlayers(const Game& game) {
    // The seats all hold the same player, since the vector is filled with copies of one shared
    // pointer.
    return GameRunner::Seats(game.Players.size(), std::make_shared<RandomPlayer>());
}

/// Four players at the first turn of the fourth round.
Game GameInRound4() {
    Game game = ReadyToStart(SettingsFor(4));
    QuestionPort port(game);
    GameRunner runner(game, port, RandomPlayers(game));
    // The round index counts from 0, so the fourth round begins when it reaches 3.
    runner.Start();
    while (game.CurrentRoundIndex < 3 || runner.NextQuestion()->Kind != QuestionKind::PlayerTurn) runner.AnswerNext();
    return game;
}

void CopyGame(benchmark::State& state) {
    const Game game = GameInRound4();
    for (auto _ : state) benchmark::DoNotOptimize(Game(game, false, false));
}
BENCHMARK(CopyGame)->Unit(benchmark::kMicrosecond);

/// What a search pays before each simulation: the copy has been played on by so many decisions since the last time.
void RefreshCopy(benchmark::State& state) {
    const Game game = GameInRound4();
    Game copy(game, false, false);
    const GameRunner::Seats players = RandomPlayers(game);
    long counted = 0;
    for (auto _ : state) {
        // With the argument 0 nothing is played, so from the second iteration on the copy is
        // refreshed from a game it already equals.
        if (state.range(0) > 0) {
            state.PauseTiming();
            QuestionPort port(copy);
            GameRunner runner(copy, port, players);
            runner.Resume();
            // The game may end before that many decisions are made; then there is no next question
            // and the loop stops early.
            for (int i = 0; i < state.range(0) && runner.NextQuestion(); ++i) runner.AnswerNext();
            state.ResumeTiming();
        }
        // Only the difference counts, because playing on allocates memory too and pausing the
        // timer does not stop the counter.
        const long before = AllocationCount();
        copy.ValueCopyBase(game, false, false);
        counted += AllocationCount() - before;
    }
    state.counters["allocations"] =
        benchmark::Counter(static_cast<double>(counted), benchmark::Counter::kAvgIterations);
}
BENCHMARK(RefreshCopy)->Arg(0)->Arg(10)->Arg(100)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace ulvar
