/*
 * Plays games between computer players as the command line asks: one game told on the console, or
 * many side by side, summed up in scores, ratings and a hash. Either way a game is created, its
 * seats are filled, and a runner is started and then stepped by PlayToEnd, which calls back after
 * each decision for checks and pictures. When many are played, each game has its own state in a
 * worker thread, and the results meet only in a vector with one place per game. The statistics are
 * made after all workers have ended.
 */
#include "ai/TreeSearchPlayer.h"
#include "rules/actions/ActionSteps.h"
#include "rules/base/ResultExtensions.h"
#include "rules/engine/Consistency.h"
#include "rules/protocol/OnlineGames.h"
#include "rules/protocol/StoredGame.h"
#include "server/Ratings.h"
#include "tools/playgame/Narrator.h"
#include "tools/playgame/Options.h"
#include "tools/playgame/Pictures.h"

#include <atomic>
#include <chrono>
#include <fstream>
#include <iostream>
#include <limits>
#include <thread>

namespace ulvar {
namespace {

/// No game comes near it; one that gets there would never end.
constexpr int mostDecisions = 50'000;

/// Ids and dates are always the same, so that equal games are equal to the last byte.
DateTime FixedClock() {
    // Counted in steps of 100 nanoseconds from the start of year 1: 738,885 days of
    // 864,000,000,000 steps each.
    constexpr std::int64_t newYear2024 = 638'396'640'000'000'000;
    return {newYear2024, DateTimeKind::Utc};
}

int NumberOfSectors(const PlaygameOptions& options) {
    const int usual = GameLogicController::UsualNumberOfSectors(options.Seats);
    const int sectors = options.Sectors.value_or(usual);
    // Only three players without a scenario may leave the usual number, and then only for more
    // than 8 sectors. With two or four players, one sector more than usual is refused.
    const bool hasChoice = options.Seats == 3 && options.Scenario == ChallengeType::NONE;
    if (sectors != usual && !(hasChoice && sectors > 8))
        throw std::invalid_argument("--sectors: " + std::to_string(options.Seats) + " players need " +
                                    (hasChoice ? "8 to 10" : std::to_string(usual)));
    return sectors;
}

Game CreateGame(const PlaygameOptions& options, int seed) {
    constexpr std::array names{"Ada", "Ben", "Cleo", "Dan"};
    constexpr Guid gameId{1, 0};
    std::vector<PlayerIdNamePic> people;
    for (int seat = 0; seat < options.Seats; ++seat) {
        PlayerIdNamePic& person = people.emplace_back();
        person.Id = {0, static_cast<std::uint64_t>(seat) + 1};
        person.Name = names.at(static_cast<std::size_t>(seat));
    }
    GameLogicController::NewGameSettings settings;
    settings.GameId = gameId;
    settings.SortedPlayerNamePairs = people;
    settings.OptionalRules = options.Rules;
    // Worked out for scenarios too, although they don't get these settings, so an unfitting number
    // of sectors is refused there as well.
    settings.NumSectors = NumberOfSectors(options);
    settings.RandomSeed = seed;
    settings.FactionSelectionMethod = options.FactionSelectionMethod;
    if (!options.Factions.empty()) settings.Factions = options.Factions;
    Game game = options.Scenario == ChallengeType::NONE
                    ? GameLogicController::CreateNewGame(std::move(settings), FixedClock)
                    : GameLogicController::CreateNewChallenge(
                          options.Scenario, 1, {.GameId = gameId, .SortedPlayerNamePairs = people}, FixedClock);
    game.NetworkGameInfos.emplace().Version = GameLogicController::LogicVersion;
    for (auto& [id, player] : game.Players) player.IsAI = true;
    return game;
}

/// A scenario always starts from its own seed; another one changes what is drawn afterwards.
void Start(GameRunner& runner, Game& game, const PlaygameOptions& options, std::optional<int> seed) {
    runner.Start();
    // Replaced only after the start, so whatever the start draws still comes from the scenario's
    // own generator. Other games already got their seed in CreateGame.
    if (options.Scenario != ChallengeType::NONE && seed) game.RandGenerator = SubtractiveRandom(*seed);
}

template <class AfterDecision>
void PlayToEnd(GameRunner& runner, AfterDecision afterDecision) {
    for (int decisions = 0; runner.NextQuestion(); ++decisions) {
        // Thrown only if a question is still open after 50,000 answers; a game that ends with
        // exactly the 50,000th decision passes.
        if (decisions == mostDecisions) throw std::runtime_error("The game does not end");
        // A copy, because after the answer the runner holds the next question or none, while the
        // callback needs the one just answered.
        const Question question = *runner.NextQuestion();
        runner.AnswerNext();
        afterDecision(question);
    }
}

void Save(const Game& game, const std::string& fileName) {
    std::ofstream file(fileName, std::ios::binary);
    file << SaveGame(game);
    // Text may wait in the buffer until now, so only the state after flushing tells whether it was
    // written. A file that couldn't be opened is noticed here too.
    if (!file.flush()) throw std::runtime_error("Can't write " + fileName);
}

// Carries out the start action alone, without a runner, in the name of the first player in the
// sorted order, so no decision is made.
void RunStartStep(Game& game, IUlvarMessageManager& port) {
    Player& firstPlayer = game.Players[game.PlayerGuidsSorted.at(0)];
    (void)ActionController::ExecuteStartGameAction(std::make_shared<StartGameAction>(), game, firstPlayer, port);
}

void ExplainSearches(const GameRunner::Seats& seats) {
    // Players of another type give a null pointer in the cast and are passed over.
    for (const auto& player : seats)
        if (auto* thinker = dynamic_cast<TreeSearchPlayer*>(player.get()))
            thinker->SetListener([](const Game& game, const Question& question, const SearchNode& root,
                                    const Experience& learnt) { DrawSearch(std::cout, game, question, root, learnt); });
}

void TellGame(Game& game, const PlaygameOptions& options) {
    Narrator narrator(game, std::cout);
    const GameRunner::Seats seats = CreatePlayers(options, game);
    if (options.Explain) ExplainSearches(seats);
    GameRunner runner(game, narrator, seats);
    Start(runner, game, options, options.Seed);
    int round = game.CurrentRoundIndex;
    PlayToEnd(runner, [&](const Question& question) {
        narrator.TellDecision(question, runner.NextQuestion());
        if (options.Check) CheckConsistency(game);
        // The exchange gives the old round and stores the new one. If a decision leads from round
        // 2 to 3, it compares 2 with 3 and pictures are due; after the next decision it compares 3
        // with 3.
        const bool isDue = std::exchange(round, game.CurrentRoundIndex) != game.CurrentRoundIndex;
        // Without a next question the game is over, and the final position is drawn even though
        // the round hasn't changed.
        if (!isDue && runner.NextQuestion()) return;
        if (options.Board) DrawBoard(std::cout, game);
        if (options.Federations) DrawFederations(std::cout, game, options.FederationSearches ? &std::cout : nullptr);
    });
    narrator.TellRanking();
}

void PlayOne(const PlaygameOptions& options) {
    Game game = CreateGame(options, options.Seed.value_or(1));
    if (options.StopAtStart) {
        QuestionPort port(game);
        RunStartStep(game, port);
    } else {
        TellGame(game, options);
    }
    if (options.SaveFile) Save(game, *options.SaveFile);
}

/// What is left of one game among many.
struct Outcome {
    // Empty if the game broke off, which is how the statistics know to pass over it. A game with
    // failed simulations keeps its scores although it has an error.
    std::vector<int> scores;
    std::uint64_t finalState = 0;
    std::string error;
};

/// The 64-bit FNV-1a hash of a text, continued from an earlier one.
std::uint64_t Hashed(std::string_view text, std::uint64_t hash = 0xcbf29ce484222325) {
    // Where char is signed, a byte above 127 would become a negative number and flip the upper
    // bits of the hash too, hence the cast. The product wraps around at 64 bits.
    for (char c : text) hash = (hash ^ static_cast<unsigned char>(c)) * 0x100000001b3;
    return hash;
}

std::string FailedSimulations(const GameRunner::Seats& seats) {
    // Ends at the first seat with failures, so those of later seats aren't told.
    for (const auto& player : seats)
        if (const auto* thinker = dynamic_cast<const TreeSearchPlayer*>(player.get());
            thinker && thinker->NumFailures() > 0)
            return std::to_string(thinker->NumFailures()) +
                   " failed simulations, the last one: " + thinker->LastFailure();
    return "";
}

Outcome PlayForOutcome(const PlaygameOptions& options, int seed) {
    Outcome outcome;
    // An exception that left a worker thread would end the whole program. Caught here, it costs
    // one game and becomes its error.
    try {
        Game game = CreateGame(options, seed);
        QuestionPort port(game);
        const GameRunner::Seats seats = CreatePlayers(options, game);
        GameRunner runner(game, port, seats);
        // Unlike in TellGame there is always a seed here, so the games of a scenario are drawn
        // differently from each other as well.
        Start(runner, game, options, seed);
        PlayToEnd(runner, [&](const Question&) {
            if (options.Check) CheckConsistency(game);
        });
        for (const auto& [id, player] : game.Players) outcome.scores.push_back(player.ScoreDetail.TotalScore);
        outcome.finalState = Hashed(SaveGame(game));
        outcome.error = FailedSimulations(seats);
    } catch (const std::exception& error) {
        outcome.error = error.what();
    }
    return outcome;
}

std::vector<Outcome> PlaySideBySide(const PlaygameOptions& options) {
    std::vector<Outcome> outcomes(static_cast<std::size_t>(*options.Games));
    std::atomic<int> next = 0;
    std::vector<std::jthread> workers;
    for (int i = 0; i < options.Jobs; ++i)
        workers.emplace_back([&] {
            // Each number is handed out once, so each worker writes to places of its own and needs
            // no lock. With seed 7, game 0 is played with 7 and game 2 with 9.
            for (int game = next++; game < *options.Games; game = next++)
                outcomes[static_cast<std::size_t>(game)] = PlayForOutcome(options, options.Seed.value_or(1) + game);
        });
    // Waits for all threads. It has to come before the return, or the vector could be handed over
    // while workers still write to it.
    workers.clear();
    return outcomes;
}

/// What the seats are worth after all games: whoever has 400 points more wins ten games out of eleven.
std::vector<MatchResult> RateSeats(const PlaygameOptions& options, const std::vector<Outcome>& outcomes) {
    constexpr int most = std::numeric_limits<int>::max();
    const ELOManager ratings{.StartPoints = 1000, .Ranks = {{.MinValue = -most, .MaxValue = most, .K = 16}}};
    std::vector<MatchResult> seats(static_cast<std::size_t>(options.Seats), {.RankingPoints = ratings.StartPoints});
    // Goes by seed and not by who finished first: each match starts from the ratings that the last
    // one left, so another order would give other numbers.
    for (const Outcome& outcome : outcomes) {
        if (outcome.scores.empty()) continue;
        for (std::size_t seat = 0; seat < seats.size(); ++seat) seats[seat].MatchPosition = outcome.scores[seat];
        ratings.DoMatch(seats);
    }
    return seats;
}

void TellSeat(const PlaygameOptions& options, const std::vector<Outcome>& outcomes, std::size_t seat,
              const MatchResult& rated) {
    double wins = 0;
    double points = 0;
    int games = 0;
    for (const Outcome& outcome : outcomes) {
        if (outcome.scores.empty()) continue;
        const int best = std::ranges::max(outcome.scores);
        // A shared first place is split: with scores of 90, 90 and 70 the first two seats get half
        // a win each and the third none.
        if (outcome.scores[seat] == best) wins += 1.0 / static_cast<double>(std::ranges::count(outcome.scores, best));
        points += outcome.scores[seat];
        ++games;
    }
    std::cout << "  seat " << seat + 1 << ", " << PlayerOf(options, static_cast<int>(seat)) << ": " << wins
              << " wins, mean score " << points / games << ", rated " << rated.RankingPoints << "\n";
}

/// Returns whether all games came to their end.
bool PlayMany(const PlaygameOptions& options) {
    const auto start = std::chrono::steady_clock::now();
    const std::vector<Outcome> outcomes = PlaySideBySide(options);
    const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - start;

    int errors = 0;
    std::uint64_t finalStates = Hashed("");
    for (std::size_t i = 0; i < outcomes.size(); ++i) {
        // Chained in the order of the seeds, failed games included, so that two runs with the same
        // options can be compared by a single number.
        finalStates = Hashed(std::to_string(outcomes[i].finalState), finalStates);
        if (outcomes[i].error.empty()) continue;
        ++errors;
        std::cerr << "seed " << options.Seed.value_or(1) + static_cast<int>(i) << ": " << outcomes[i].error << "\n";
    }
    std::cout << *options.Games << " games, " << errors << " errors, " << *options.Games / elapsed.count()
              << " games per second\n";
    const std::vector<MatchResult> rated = RateSeats(options, outcomes);
    for (std::size_t seat = 0; seat < rated.size(); ++seat) TellSeat(options, outcomes, seat, rated[seat]);
    // The stream stays hexadecimal from here on, so decimal numbers have to be printed before this
    // line.
    std::cout << "  final states " << std::hex << finalStates << "\n";
    return errors == 0;
}

/// Gives the program's exit code, and tells what went wrong.
template <std::invocable Action>
int Attempt(Action action, int codeOfFailure) {
    Result result;
    try {
        action();
    } catch (const std::exception& error) {
        result = Result::Fail(error.what());
    }
    return OnBoth(result.OnFailure([&] { std::cerr << result.Error << "\n"; }),
                  [&](const Result& end) { return end.Success ? 0 : codeOfFailure; });
}

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    using namespace ulvar;
    PlaygameOptions options;
    const auto readOptions = [&] {
        options = ParseOptions(std::span(argv, static_cast<std::size_t>(argc)).subspan(1));
        // A trial game that is thrown away: settings that can't make a game are refused here with
        // exit code 2, before any game is played. Help is shown without this test.
        if (!options.Help) (void)CreateGame(options, 1);
    };
    if (const int code = Attempt(readOptions, 2); code != 0) return code;
    if (options.Help) {
        std::cout << PlaygameHelp;
        return 0;
    }
    // Needs no Attempt around it for failing games, since their errors are already gathered in the
    // outcomes; one of them is enough for exit code 1.
    if (options.Games) return PlayMany(options) ? 0 : 1;
    return Attempt([&] { PlayOne(options); }, 1);
}
