/*
 * Plays games between computer players and turns them either into examples that a network can
 * learn from or into a contest between two networks. CreateTrainingGame makes a game from the
 * options and a seed, Play takes it to its end, and SideBySide spreads such work over threads.
 * WriteGames keeps a few positions of each game as one line of JSON, and ReadGames later reads
 * these lines from the same path. PlayWith stores nothing and prints the points instead. Each game
 * has its own players and log, while the networks are shared by all threads.
 */
#include "tools/trainnetwork/Games.h"

#include "ai/GameRunner.h"
#include "ai/TreeSearchPlayer.h"
#include "rules/engine/GameLogicController.h"
#include "rules/model/Json.h"

#include <atomic>
#include <fstream>
#include <iostream>
#include <map>
#include <mutex>
#include <sstream>
#include <thread>

namespace ulvar {
namespace {

// Gives the same value at every call, so nothing that a player derives from it can differ between
// two runs.
double NoTime() { return 0; }

std::vector<std::shared_ptr<TreeSearchPlayer>> CreateThinkers(const TrainingOptions& options) {
    std::vector<std::shared_ptr<TreeSearchPlayer>> players;
    for (int seat = 0; seat < options["--seats"]; ++seat)
        players.push_back(
            std::make_shared<TreeSearchPlayer>(ThinkingBudget{.Simulations = options["--simulations"]}, NoTime));
    return players;
}

void Play(Game& game, const std::vector<std::shared_ptr<TreeSearchPlayer>>& players) {
    QuestionPort port(game);
    GameRunner runner(game, port, GameRunner::Seats(players.begin(), players.end()));
    runner.Start();
    runner.PlayToEnd();
    // Failures that the players have counted for themselves become an exception here, so that the
    // callers treat the whole game as failed instead of using its result.
    for (const auto& player : players)
        if (player->NumFailures() > 0) throw std::runtime_error("A simulation failed: " + player->LastFailure());
}

GameExamples PlayForExamples(const TrainingOptions& options, const std::shared_ptr<const PositionNetwork>& network,
                             int seed) {
    Game game = CreateTrainingGame(options, seed);
    // All seats write into this one log. The players must have it before Play starts, and Finish
    // comes afterwards because it takes the ended game.
    const auto log = std::make_shared<ExampleLog>(network);
    const auto players = CreateThinkers(options);
    for (const auto& player : players) {
        player->SetLog(log);
        player->SetTaste(options.Moves);
    }
    Play(game, players);
    const GameExamples all = log->Finish(game);
    // A few will do: all positions of a game end the same, so only more games teach more.
    constexpr std::size_t wanted = 5;
    // With 23 positions the step is 4, and seed 6 starts at 2, so 2, 6, 10, 14, 18 and 22 are
    // kept, one more than wanted. Below 10 positions the step is 1 and all are kept. The lower
    // bound of 1 also keeps the remainder below from dividing by zero. As the start depends on the
    // seed, games of equal length don't all give the same moments.
    const std::size_t step = std::max<std::size_t>(1, all.size() / wanted);
    GameExamples examples;
    for (std::size_t i = static_cast<std::size_t>(seed) % step; i < all.size(); i += step) examples.push_back(all[i]);
    return examples;
}

/// Calls a function for each number below `count`, so many at a time.
void SideBySide(int jobs, int count, const std::function<void(int)>& work) {
    // This is declared before the threads and so outlives them: the vector is destroyed first, and
    // each std::jthread joins then. For the same reason the function returns only when all work is
    // done. The work has to catch its own exceptions, since one that leaves a thread ends the
    // program.
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads;
    for (int i = 0; i < jobs; ++i)
        threads.emplace_back([&] {
            for (int index = next++; index < count; index = next++) work(index);
        });
}

}  // namespace

Game CreateTrainingGame(const TrainingOptions& options, int seed) {
    GameLogicController::NewGameSettings settings;
    // By the id, the search notices that a new game begins.
    settings.GameId = {1, static_cast<std::uint64_t>(seed)};
    settings.OptionalRules = std::vector<bool>(+OptionalRuleOptions::COUNT);
    settings.NumSectors = GameLogicController::UsualNumberOfSectors(options["--seats"]);
    settings.RandomSeed = seed;
    settings.FactionSelectionMethod = FactionSelectionMethod::Random;
    for (int seat = 1; seat <= options["--seats"]; ++seat) {
        PlayerIdNamePic& player = settings.SortedPlayerNamePairs.emplace_back();
        player.Id = {0, static_cast<std::uint64_t>(seat)};
        player.Name = "Player " + std::to_string(seat);
    }
    Game game = GameLogicController::CreateNewGame(std::move(settings), nullptr);
    game.NetworkGameInfos.emplace().Version = GameLogicController::LogicVersion;
    return game;
}

void WriteGames(const TrainingOptions& options, const std::shared_ptr<const PositionNetwork>& network) {
    std::mutex mutex;
    std::ofstream file;
    // They are written in their order, so that the file is the same however many are played side by side.
    std::map<int, std::string> early;
    int numWritten = 0;
    int numPlayed = 0;
    SideBySide(options["--jobs"], options["--games"], [&](int game) {
        const int seed = game + 1;
        std::string line;
        // If the game fails, the line stays empty but still takes its turn below. A number that
        // never came would hold back all later games.
        try {
            line = ToJson(PlayForExamples(options, network, seed)) + "\n";
        } catch (const std::exception& error) {
            std::cerr << "Game " << seed << " is left out: " << error.what() << "\n";
        }
        const std::lock_guard lock(mutex);
        // Until then those of the last time stay.
        if (!file.is_open()) file.open(options.FileOfGames(), std::ios::binary);
        early[game] = std::move(line);
        // If game 1 ends before game 0, it waits in the map because numWritten is still 0. When
        // game 0 arrives, both are written and numWritten becomes 2. The step of the loop raises
        // only numWritten, as erase already returns the next entry.
        for (auto next = early.begin(); next != early.end() && next->first == numWritten; ++numWritten) {
            file << next->second;
            next = early.erase(next);
        }
        file.flush();
        if (++numPlayed % 10 == 0) std::cout << numPlayed << " games played" << std::endl;
    });
    if (!file.is_open() || !file) throw std::runtime_error("Can't write " + options.FileOfGames());
}

std::vector<GameExamples> ReadGames(const TrainingOptions& options) {
    const std::string path = options.FileOfGames();
    std::ifstream file(path, std::ios::binary);
    if (!file) throw std::runtime_error("Can't read " + path);
    std::vector<GameExamples> games;
    // Without a line's end somebody was stopped while writing it.
    for (std::string line; std::getline(file, line) && !file.eof();) {
        try {
            games.push_back(FromJson<GameExamples>(line));
        } catch (const std::exception& error) {
            throw std::runtime_error(path + ", game " + std::to_string(games.size() + 1) + ": " + error.what());
        }
    }
    // Train gives four fifths of the games to learning, rounded down. Two games are the fewest
    // that leave one on each side: 2 * 4 / 5 is 1.
    if (games.size() < 2)
        throw std::runtime_error(path + " has too few games: one to learn from and one to ask about are needed");
    return games;
}

void PlayWith(const TrainingOptions& options, const std::shared_ptr<const PositionNetwork>& network,
              const std::shared_ptr<const PositionNetwork>& untaught) {
    constexpr int numGames = 20;
    std::atomic<int> numWon = 0;
    SideBySide(options["--jobs"], numGames, [&](int i) {
        // WriteGames counts its seeds from 1, so these games are new to the network unless 100,000
        // or more were written.
        Game game = CreateTrainingGame(options, 100'000 + i);
        const auto players = CreateThinkers(options);
        // The sides change with each game, so that neither gains from its seats: in game 0 the
        // seats 0 and 2 ask the network, in game 1 the seats 1 and 3.
        const auto asksNetwork = [i](std::size_t seat) { return seat % 2 == static_cast<std::size_t>(i % 2); };
        for (std::size_t seat = 0; seat < players.size(); ++seat)
            players[seat]->SetNetwork(asksNetwork(seat) ? network : untaught);
        std::ostringstream line;
        try {
            Play(game, players);
            line << "A whole game:";
            int best = -1;
            bool hasWon = false;
            for (std::size_t seat = 0; const auto& [id, player] : game.Players) {
                const int points = player.ScoreDetail.TotalScore;
                line << (seat > 0 ? ", " : " ") << points
                     << (asksNetwork(seat) ? " points for who asks the network" : " points");
                // This must come before best is raised. Only more points than before change the
                // winner, so with 30, 42 and 42 points the win stays with seat 1. The count of
                // seats relies on game.Players having the order of players.
                if (points > best) hasWon = asksNetwork(seat);
                best = std::max(best, points);
                ++seat;
            }
            numWon += hasWon;
        } catch (const std::exception& error) {
            line << "A game with the network failed: " << error.what();
        }
        std::cout << line.str() + "\n" << std::flush;
    });
    std::cout << "It has won " << numWon << " of " << numGames << " games against a network that has learnt nothing."
              << std::endl;
}

}  // namespace ulvar
