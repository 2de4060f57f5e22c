/*
 * Measures the tree search in two ways: simulations per second from given positions, and the time
 * per decision in whole games. Both play a Match, which joins a seeded game with its port and
 * runner. The figures that matter are the counters, taken from processor time, because the
 * benchmark's own time also includes setting up games and playing them.
 */
#include "ai/GameRunner.h"
#include "ai/TreeSearchPlayer.h"
#include "tests/support/NewGames.h"

#include <benchmark/benchmark.h>

#include <ctime>

namespace ulvar {
namespace {

constexpr int numSeeds = 20;

// Handed to the search players where they take a source of time. It stays at 0, so nothing they
// read from it depends on how fast or busy the machine is.
double NoTime() { return 0; }

/// What this program has used of the processor, whoever else is busy.
double Seconds() { return static_cast<double>(std::clock()) / CLOCKS_PER_SEC; }

// Sorts its own copy, so the caller's order stays. The index is rounded down: with 20 values a
// share of 0.5 gives 9.5 and so index 9, the tenth smallest, and a share of 0 gives the smallest.
// An empty list makes at() throw.
double Percentile(std::vector<double> values, double share) {
    std::ranges::sort(values);
    return values.at(static_cast<std::size_t>(share * static_cast<double>(values.size() - 1)));
}

struct Match {
    // The game comes first because the port and the runner are built from it. This order also lets
    // the constructor read the number of players before the runner takes the vector by move.
    Game game;
    QuestionPort port{game};
    GameRunner runner;

    Match(int seed, GameRunner::Seats players)
        : game(Create(seed, static_cast<int>(players.size()))), runner(game, port, std::move(players)) {
        runner.Start();
    }

    static Game Create(int seed, int seats) {
        GameLogicController::NewGameSettings settings = SettingsFor(seats);
        settings.RandomSeed = seed;
        settings.FactionSelectionMethod = FactionSelectionMethod::Random;
        return ReadyToStart(settings);
    }

    // Counts rounds from 0, unlike the benchmark's argument, so its caller subtracts 1.
    void PlayToFirstTurnOf(int round) {
        while (game.CurrentRoundIndex < round || runner.NextQuestion()->Kind != QuestionKind::PlayerTurn)
            runner.AnswerNext();
    }
};

/// Arguments: the round, counted from 1, and the number of players.
void SimulationsPerSecond(benchmark::State& state) {
    constexpr int numSimulations = 100;
    std::vector<double> rates;
    for (auto _ : state)
        for (int seed = 1; seed <= numSeeds; ++seed) {
            // One player answers for all seats on the way to the position. It is made anew for
            // each seed, so it carries nothing over from the game before.
            const auto player = std::make_shared<TreeSearchPlayer>(DifficultyLevel::Easy, NoTime);
            Match match(seed, GameRunner::Seats(static_cast<std::size_t>(state.range(1)), player));
            match.PlayToFirstTurnOf(static_cast<int>(state.range(0)) - 1);
            const Question question = *match.runner.NextQuestion();

            Simulator simulator;
            SearchNode root;
            // The way to the position is not counted, but meeting the game and opening the root
            // are. If they and the 100 simulations take 0.05 s together, the rate is 2000 per
            // second.
            const double start = Seconds();
            const int seat = IndexOf(match.game.PlayerGuidsSorted, question.PlayerId);
            simulator.MeetGame(match.game, seat);
            simulator.MeetPosition(match.game, seat, false, -1);
            simulator.OpenRoot(root, question, simulator.ListMoves(question));
            for (int i = 0; i < numSimulations; ++i) simulator.Run(root, question);
            rates.push_back(numSimulations / (Seconds() - start));
        }
    state.counters["median"] = Percentile(rates, 0.5);
    state.counters["slowest"] = Percentile(rates, 0);
}
BENCHMARK(SimulationsPerSecond)
    ->ArgNames({"round", "players"})
    ->ArgsProduct({{1, 4}, {2, 4}})
    ->Iterations(1)
    ->Unit(benchmark::kSecond);

/// Plays at the level Medium and notes how long it thinks.
class TimedPlayer final : public ComputerPlayer {
public:
    explicit TimedPlayer(std::vector<double>& milliseconds) : milliseconds_(milliseconds) {}

    AIActionHolder Decide(Game& game, const Question& question) override {
        const int before = player_.NumSimulations();
        const double start = Seconds();
        AIActionHolder move = player_.Decide(game, question);
        // Decisions made without any simulation are left out, as they would pull the median down
        // without saying anything about the search.
        if (player_.NumSimulations() > before) milliseconds_.push_back(1000 * (Seconds() - start));
        return move;
    }

private:
    TreeSearchPlayer player_{DifficultyLevel::Medium, NoTime};
    // All four players of all games write to this one list, which belongs to the benchmark and has
    // to outlive them.
    std::vector<double>& milliseconds_;
};

/// A whole game of four players at the level Medium, and their decisions in milliseconds.
void MediumGame(benchmark::State& state) {
    std::vector<double> decisions;
    int seed = 0;
    for (auto _ : state) {
        GameRunner::Seats players;
        for (int seat = 0; seat < 4; ++seat) players.push_back(std::make_shared<TimedPlayer>(decisions));
        // The five iterations play the seeds 1 to 5. The temporary match lives until the end of
        // the statement, and so until the game is over.
        Match(++seed, std::move(players)).runner.PlayToEnd();
    }
    state.counters["decisions"] = static_cast<double>(decisions.size());
    state.counters["median"] = Percentile(decisions, 0.5);
    state.counters["95th_percentile"] = Percentile(decisions, 0.95);
}
BENCHMARK(MediumGame)->Iterations(5)->Unit(benchmark::kSecond);

}  // namespace
}  // namespace ulvar
