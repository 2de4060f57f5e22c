// Works out what computer players know about factions and kinds of moves, by letting them play each other.
//
//     ulvar_selfplay SEATS SECONDS JOBS
//
// plays for so long and prints a column of the table in ai/search/FactionAdjustments.cpp and, for two seats, rows for
// ai/search/MovePriors.cpp.

#include "ai/GameRunner.h"
#include "ai/TreeSearchPlayer.h"
#include "ai/search/MovePriors.h"
#include "tests/support/NewGames.h"

#include <atomic>
#include <chrono>
#include <cmath>
#include <iostream>
#include <mutex>
#include <thread>

namespace ulvar {
namespace {

constexpr int numRounds = 6;

double NoTime() { return 0; }

/// A mean that starts with some results of 0, so that chance says little.
struct CautiousMean {
    double sum = 0;
    double weight = 0;

    void Add(double value, double times = 1) {
        sum += value * times;
        weight += times;
    }
    void Add(const CautiousMean& other) {
        sum += other.sum;
        weight += other.weight;
    }
    double Value(double doubt) const { return sum / (weight + doubt); }
};

struct Findings {
    /// How many points more than simulated games predict each faction makes.
    std::array<CautiousMean, +Faction::COUNT> factions{};
    /// By class and round, how much better moves do than their class does in simulated games.
    std::array<std::array<CautiousMean, numRounds>, MoveClass::COUNT> moves{};

    void Add(const Findings& other) {
        for (std::size_t i = 0; i < factions.size(); ++i) factions[i].Add(other.factions[i]);
        for (std::size_t i = 0; i < moves.size(); ++i)
            for (std::size_t round = 0; round < numRounds; ++round) moves[i][round].Add(other.moves[i][round]);
    }
};

Game CreateGame(int seats, int seed) {
    GameLogicController::NewGameSettings settings = SettingsFor(seats);
    settings.TurnTimeInMinutes = 0;
    settings.RandomSeed = seed;
    settings.FactionSelectionMethod = FactionSelectionMethod::Random;
    Game game = GameLogicController::CreateNewGame(std::move(settings), nullptr);
    game.NetworkGameInfos.emplace().Version = GameLogicController::LogicVersion;
    return game;
}

/// A decision looked at from all sides, apart from the game that goes on.
struct Study {
    Simulator simulator;
    SearchNode root;
    SeatScores averages{};

    Study(const Game& game, const Question& question, int numSimulations, bool plainScores) {
        const int seat = IndexOf(game.PlayerGuidsSorted, question.PlayerId);
        simulator.MeetGame(game, seat);
        simulator.MeetPosition(game, seat, plainScores, -1);
        simulator.OpenRoot(root, question, simulator.ListMoves(question));
        for (int i = 0; i < numSimulations; ++i) {
            const SeatScores scores = simulator.Run(root, question);
            for (std::size_t s = 0; s < scores.size(); ++s)
                averages[s] += scores[s] / static_cast<float>(numSimulations);
        }
    }
};

void CompareMoves(const Game& game, const Question& question, Findings& findings) {
    constexpr int numSimulations = 150;
    constexpr int fewVisits = 4;
    const Study study(game, question, numSimulations, false);
    const auto round = static_cast<std::size_t>(std::max(0, game.CurrentRoundIndex));
    for (std::size_t i = 0; i < study.root.Sons().size(); ++i) {
        const SearchNode& son = *study.root.Sons()[i];
        if (son.Visits() < fewVisits) continue;
        const int moveClass = study.root.Classes()[i];
        const float ofClass = study.simulator.Learnt().Expect(game, study.root.Seat(), moveClass);
        findings.moves.at(static_cast<std::size_t>(moveClass))
            .at(round)
            .Add(son.Average() - (ofClass - PriorOf(moveClass, round)), son.Visits());
    }
}

/// Turns are frequent, and where to build has no class that lasts.
bool IsWorthStudying(QuestionKind kind, SubtractiveRandom& random) {
    constexpr std::array rare{QuestionKind::GainTechTile,    QuestionKind::GainFederationToken,
                              QuestionKind::CoverTechTile,   QuestionKind::SelectRoundBooster,
                              QuestionKind::Optional,        QuestionKind::SelectAction,
                              QuestionKind::SpendBrainstone, QuestionKind::UseBrainstoneAsTokenLost};
    if (kind == QuestionKind::PlayerTurn) return random.Next(12) == 0;
    return Contains(rare, kind) && random.Next(2) == 0;
}

Findings PlayAndLearn(int seats, int seed) {
    constexpr ThinkingBudget budget{.Simulations = 40};
    constexpr int simulationsForForecast = 80;
    Findings findings;
    Game game = CreateGame(seats, seed);
    QuestionPort port(game);
    GameRunner::Seats players;
    for (int seat = 0; seat < seats; ++seat) players.push_back(std::make_shared<TreeSearchPlayer>(budget, NoTime));
    GameRunner runner(game, port, std::move(players));
    SubtractiveRandom random(seed);
    std::optional<SeatScores> forecast;
    for (runner.Start(); runner.NextQuestion(); runner.AnswerNext()) {
        const Question& question = *runner.NextQuestion();
        if (!forecast && game.GamePhase > GamePhase::SelectFactionPhase)
            forecast = Study(game, question, simulationsForForecast, true).averages;
        // Games of two are quick, and moves are much the same in all games.
        if (seats == 2 && IsWorthStudying(question.Kind, random)) CompareMoves(game, question, findings);
    }
    const SeatScores scores = RelativeScores(game);
    for (std::size_t seat = 0; const auto& [id, player] : game.Players) {
        findings.factions.at(static_cast<std::size_t>(player.Faction)).Add(scores[seat] - forecast->at(seat));
        ++seat;
    }
    return findings;
}

void PrintFactions(const Findings& findings) {
    constexpr double doubt = 30;
    for (std::size_t i = 0; i < findings.factions.size(); ++i)
        std::cout << std::round(10 * findings.factions[i].Value(doubt)) / 10 << "  // "
                  << NameOf(static_cast<Faction>(i)) << ", " << findings.factions[i].weight << " games\n";
}

/// A straight line through the rounds, each of which counts as much as it was seen.
void PrintTrend(int moveClass, const std::array<CautiousMean, numRounds>& rounds) {
    constexpr double doubt = 300;
    double n = 0, x = 0, y = 0, xx = 0, xy = 0;
    for (int round = 0; round < numRounds; ++round) {
        const CautiousMean& mean = rounds[static_cast<std::size_t>(round)];
        n += mean.weight;
        x += mean.weight * round;
        xx += mean.weight * round * round;
        y += mean.sum;
        xy += mean.sum * round;
    }
    if (n == 0) return;
    const double spread = xx - x * x / n;
    const double slope = (xy - x * y / n) / (spread + doubt);
    const double start = (y - slope * x) / (n + doubt);
    std::cout << "{" << std::round(100 * slope) / 100 << ", " << std::round(100 * start) / 100 << "},  // " << moveClass
              << ", " << n << " visits\n";
}

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    using namespace ulvar;
    if (argc != 4) {
        std::cerr << "ulvar_selfplay SEATS SECONDS JOBS\n";
        return 2;
    }
    const int seats = std::stoi(argv[1]);
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(std::stoi(argv[2]));
    Findings findings;
    std::mutex mutex;
    std::atomic<int> next = 0;
    std::vector<std::jthread> workers;
    for (int i = 0; i < std::stoi(argv[3]); ++i)
        workers.emplace_back([&] {
            while (std::chrono::steady_clock::now() < end) {
                const Findings found = PlayAndLearn(seats, 10'000 + next++);
                const std::lock_guard lock(mutex);
                findings.Add(found);
            }
        });
    workers.clear();

    PrintFactions(findings);
    for (int moveClass = MoveClass::BuildMine; moveClass < MoveClass::COUNT; ++moveClass)
        PrintTrend(moveClass, findings.moves[static_cast<std::size_t>(moveClass)]);
}
