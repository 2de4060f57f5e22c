/*
 * Times two questions about federations, whether a player can form one and which ones there are,
 * over 200 generated positions. MeasurePositions builds the games before the timed loop and then
 * asks about seat 0 of one game per iteration. Positions gives both benchmarks the same grid of
 * arguments.
 */
#include "rules/actions/PreconditionController.h"
#include "rules/board/Federations.h"
#include "tests/support/FederationPositions.h"

#include <benchmark/benchmark.h>
#include <chrono>

namespace ulvar {
namespace {

constexpr int numPositions = 200;

/// Asks the question in one position after the other. Reports the mean time, and the worst position in ms.
template <class Question>
void MeasurePositions(benchmark::State& state, Question ask) {
    std::vector<Game> games;
    for (int seed = 1; seed <= numPositions; ++seed)
        games.push_back(GameWithBuildings(
            {.seed = seed, .unfederated = static_cast<int>(state.range(0)), .dense = state.range(1) != 0}));

    // Starts far above any real time, so that the first measurement of a position replaces it.
    std::vector<double> fastest(games.size(), 1e9);
    std::size_t next = 0;
    for (auto _ : state) {
        const auto start = std::chrono::steady_clock::now();
        benchmark::DoNotOptimize(ask(games[next], Seat(games[next], 0)));
        const std::chrono::duration<double, std::milli> taken = std::chrono::steady_clock::now() - start;
        // Keeps the best of the three passes, so that one interruption does not make a position
        // look slow: 2, 9 and 2 ms count as 2 ms. The worst position is then the largest of these
        // minima.
        fastest[next] = std::min(fastest[next], taken.count());
        next = (next + 1) % games.size();
    }
    state.counters["worst_ms"] = std::ranges::max(fastest);
}

void CanFormFederation(benchmark::State& state) {
    CanFormFederationPrecondition precondition;
    precondition.MaxSatellitesOverride = 4;
    MeasurePositions(state, [&](const Game& game, const Player& player) {
        return PreconditionController::EvaluateCanFormFederationPrecondition(precondition, game, player);
    });
}

void ListAllFederations(benchmark::State& state) {
    MeasurePositions(state, [](const Game& game, const Player& player) {
        return MapController::GetAllFederations(game, player, {.onlyOnePerGroup = true, .ignoreCost = true});
    });
}

// Three numbers of buildings, each dense and not dense, make six runs per benchmark. Each run has
// 600 iterations, which is three passes over the 200 positions.
void Positions(benchmark::internal::Benchmark* benchmark) {
    // Whole rounds over the positions, so that every one counts the same.
    benchmark->ArgNames({"buildings", "dense"})->ArgsProduct({{6, 8, 10}, {1, 0}})->Iterations(3 * numPositions);
    benchmark->Unit(benchmark::kMicrosecond);
}

BENCHMARK(CanFormFederation)->Apply(Positions);
BENCHMARK(ListAllFederations)->Apply(Positions);

}  // namespace
}  // namespace ulvar
