// Works out what computer players know about factions and kinds of moves, by letting them play each other.
//
//     ulvar_selfplay SEATS SECONDS JOBS
//
// plays for so long and prints a column of the table in ai/search/FactionAdjustments.cpp and, for two seats, rows for
// ai/search/MovePriors.cpp.

#include "ai/GameRunner.h"
#include "ai/TreeSearchPlayer.h"
#include "ai/search/FactionAdjustments.h"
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
    /// The points by which each faction ends ahead of the table when it is dealt, and what players who choose expect.
    std::array<CautiousMean, +Faction::COUNT> factions{};
    std::array<CautiousMean, +Faction::COUNT> expectations{};
    /// By class and round, how much better moves do than their class does in simulated games.
    std::array<std::array<CautiousMean, numRounds>, MoveClass::COUNT> moves{};

    void Add(const Findings& other) {
        for (std::size_t i = 0; i < factions.size(); ++i) {
            factions[i].Add(other.factions[i]);
            expectations[i].Add(other.expectations[i]);
        }
        for (std::size_t i = 0; i < moves.size(); ++i)
            for (std::size_t round = 0; round < numRounds; ++round) moves[i][round].Add(other.moves[i][round]);
    }
};

Game CreateGame(int seats, int seed, FactionSelectionMethod method) {
    GameLogicController::NewGameSettings settings = SettingsFor(seats);
    settings.RandomSeed = seed;
    settings.FactionSelectionMethod = method;
    return ReadyToStart(settings);
}

/// A decision looked at from all sides, apart from the game that goes on.
struct Study {
    Simulator simulator;
    SearchNode root;

    Study(const Game& game, const Question& question, int numSimulations) {
        const int seat = IndexOf(game.PlayerGuidsSorted, question.PlayerId);
        simulator.MeetGame(game, seat);
        simulator.MeetPosition(game, seat, false, -1);
        simulator.OpenRoot(root, question, simulator.ListMoves(question));
        for (int i = 0; i < numSimulations; ++i) simulator.Run(root, question);
    }
};

void CompareMoves(const Game& game, const Question& question, Findings& findings) {
    constexpr int numSimulations = 150;
    constexpr int fewVisits = 4;
    const Study study(game, question, numSimulations);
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

/// Lets players choose their factions, and no more.
void HearExpectations(int seats, int seed, Findings& findings) {
    Game game = CreateGame(seats, seed, FactionSelectionMethod::PlayerChoice);
    QuestionPort port(game);
    const auto player = std::make_shared<TreeSearchPlayer>(DifficultyLevel::Medium, NoTime);
    player->SetListener([&](const Game&, const Question& question, const SearchNode& root, const Experience&) {
        if (question.Kind != QuestionKind::SelectFaction) return;
        for (const auto& son : root.Sons())
            findings.expectations.at(static_cast<std::size_t>(son->ClassOfMoveToHere() - MoveClass::ChooseFaction))
                .Add(son->Average());
    });
    GameRunner runner(game, port, GameRunner::Seats(static_cast<std::size_t>(seats), player));
    for (runner.Start(); game.GamePhase <= GamePhase::SelectFactionPhase; runner.AnswerNext()) {
    }
}

Findings PlayAndLearn(int seats, int seed) {
    constexpr ThinkingBudget budget{.Simulations = 40};
    Findings findings;
    HearExpectations(seats, seed, findings);
    Game game = CreateGame(seats, seed, FactionSelectionMethod::Random);
    QuestionPort port(game);
    GameRunner::Seats players;
    for (int seat = 0; seat < seats; ++seat) players.push_back(std::make_shared<TreeSearchPlayer>(budget, NoTime));
    GameRunner runner(game, port, std::move(players));
    SubtractiveRandom random(seed);
    for (runner.Start(); runner.NextQuestion(); runner.AnswerNext()) {
        const Question& question = *runner.NextQuestion();
        // Games of two are quick, and moves are much the same in all games.
        if (seats == 2 && IsWorthStudying(question.Kind, random)) CompareMoves(game, question, findings);
    }
    const SeatScores scores = RelativeScores(game);
    for (std::size_t seat = 0; const auto& [id, player] : game.Players) {
        findings.factions.at(static_cast<std::size_t>(player.Faction)).Add(scores[seat]);
        ++seat;
    }
    return findings;
}

/// Goes half the way from what players think now to what they should: thoughts about one faction change the others.
void PrintFactions(const Findings& findings, int seats) {
    constexpr double doubt = 30;
    double usual = 0;
    for (const CautiousMean& expected : findings.expectations) usual += expected.Value(1) / +Faction::COUNT;
    for (std::size_t i = 0; i < findings.factions.size(); ++i) {
        const auto faction = static_cast<Faction>(i);
        const double surprise = findings.factions[i].Value(doubt) - (findings.expectations[i].Value(1) - usual);
        const double adjustment = FactionAdjustment(faction, static_cast<std::size_t>(seats)) + surprise / 2;
        std::cout << std::round(10 * adjustment) / 10 << "  // " << NameOf(faction) << ", "
                  << findings.factions[i].weight << " games\n";
    }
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

    PrintFactions(findings, seats);
    for (int moveClass = MoveClass::BuildMine; moveClass < MoveClass::COUNT; ++moveClass)
        PrintTrend(moveClass, findings.moves[static_cast<std::size_t>(moveClass)]);
}
