/*
 * Times a position network when it is asked and when it learns, on the first turn of a four-player
 * game. AskedNetwork holds the game, the network and the memory that the network is handed with
 * each call. Asking is measured for three network types, learning for Combo alone.
 */
#include "ai/search/PositionNetwork.h"
#include "tests/support/FirstTurn.h"

#include <benchmark/benchmark.h>

namespace ulvar {
namespace {

/// A network for four players and a position that it can look at.
struct AskedNetwork {
    FirstTurn turn{{Faction::Revorov, Faction::Zerid, Faction::Rurud, Faction::Zivav}};
    SubtractiveRandom random{1};
    // Members are initialised in the order they are declared: the network is created from the turn
    // and the random numbers, and the memory from the network, so this order has to stay.
    std::unique_ptr<PositionNetwork> network;
    std::unique_ptr<PositionNetwork::Memory> memory;

    explicit AskedNetwork(NetworkType type)
        : network(PositionNetwork::Create(type, turn.game, random)), memory(network->CreateMemory()) {}

    PositionExample Position() const {
        return PositionExample::Of(turn.game, QuestionKind::PlayerTurn, network->Type());
    }
};

/// What a search pays for each position: describing it and asking the network.
void AskNetwork(benchmark::State& state, NetworkType type) {
    const AskedNetwork asked(type);
    // The position is described anew in each iteration, so that this work is part of the time.
    for (auto _ : state) benchmark::DoNotOptimize(asked.network->ForeseePoints(*asked.memory, asked.Position()));
}
BENCHMARK_CAPTURE(AskNetwork, Combo, NetworkType::Combo)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AskNetwork, Unified, NetworkType::Unified)->Unit(benchmark::kMillisecond);
BENCHMARK_CAPTURE(AskNetwork, Simple, NetworkType::Simple)->Unit(benchmark::kMillisecond);

void TeachNetwork(benchmark::State& state) {
    const AskedNetwork asked(NetworkType::Combo);
    PositionExample example = asked.Position();
    // Moves and shares belong together by index: move 320 has the share 0.5. The shares add up to
    // 1.
    example.Moves = {100, 101, 320};
    example.MoveShares = {0.2f, 0.3f, 0.5f};
    example.Results = PositionExample::ResultsOf(asked.turn.game);
    for (auto _ : state) asked.network->Learn(*asked.memory, example, false);
}
BENCHMARK(TeachNetwork)->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace ulvar
