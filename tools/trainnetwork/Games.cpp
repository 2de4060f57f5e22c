#include "tools/trainnetwork/Games.h"

#include "ai/GameRunner.h"
#include "ai/TreeSearchPlayer.h"
#include "rules/engine/GameLogicController.h"
#include "rules/model/Json.h"

#include <atomic>
#include <fstream>
#include <iostream>
#include <sstream>
#include <thread>

namespace ulvar {
namespace {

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
    for (const auto& player : players)
        if (player->NumFailures() > 0) throw std::runtime_error("A simulation failed: " + player->LastFailure());
}

GameExamples PlayForExamples(const TrainingOptions& options, const std::shared_ptr<const PositionNetwork>& network,
                             int seed) {
    Game game = CreateTrainingGame(options, seed);
    const auto log = std::make_shared<ExampleLog>(network);
    const auto players = CreateThinkers(options);
    for (const auto& player : players) {
        player->WriteTo(log);
        player->PickMovesBy(options.Moves);
    }
    Play(game, players);
    const GameExamples all = log->Finish(game);
    // A few will do: all positions of a game end the same, so only more games teach more.
    constexpr std::size_t wanted = 5;
    const std::size_t step = std::max<std::size_t>(1, all.size() / wanted);
    GameExamples examples;
    for (std::size_t i = static_cast<std::size_t>(seed) % step; i < all.size(); i += step) examples.push_back(all[i]);
    return examples;
}

/// Calls a function for each number below `count`, so many at a time.
void SideBySide(int jobs, int count, const std::function<void(int)>& work) {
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
    const int numGames = options["--games"];
    std::vector<std::string> lines(static_cast<std::size_t>(numGames));
    std::atomic<int> numPlayed = 0;
    SideBySide(options["--jobs"], numGames, [&](int game) {
        const int seed = game + 1;
        try {
            lines[static_cast<std::size_t>(game)] = ToJson(PlayForExamples(options, network, seed)) + "\n";
        } catch (const std::exception& error) {
            std::cerr << "Game " << seed << " is left out: " << error.what() << "\n";
        }
        if (const int played = ++numPlayed; played % 100 == 0) std::cout << played << " games played" << std::endl;
    });
    std::ofstream file(options.FileOfGames(), std::ios::binary);
    for (const std::string& line : lines) file << line;
    if (!file.flush()) throw std::runtime_error("Can't write " + options.FileOfGames());
}

std::vector<GameExamples> ReadGames(const TrainingOptions& options) {
    std::ifstream file(options.FileOfGames(), std::ios::binary);
    if (!file) throw std::runtime_error("Can't read " + options.FileOfGames());
    std::vector<GameExamples> games;
    for (std::string line; std::getline(file, line);) games.push_back(FromJson<GameExamples>(line));
    return games;
}

void PlayWith(const TrainingOptions& options, const std::shared_ptr<const PositionNetwork>& network) {
    constexpr int numGames = 4;
    SideBySide(options["--jobs"], numGames, [&](int i) {
        Game game = CreateTrainingGame(options, 100'000 + i);
        const auto players = CreateThinkers(options);
        for (std::size_t seat = 0; seat < players.size(); ++seat)
            if (seat % 2 == static_cast<std::size_t>(i % 2)) players[seat]->Ask(network);
        std::ostringstream line;
        try {
            Play(game, players);
            line << "A whole game with the network:";
            for (std::size_t seat = 0; const auto& [id, player] : game.Players)
                line << " " << player.ScoreDetail.TotalScore
                     << (seat++ % 2 == static_cast<std::size_t>(i % 2) ? " points (asks it)" : " points");
        } catch (const std::exception& error) {
            line << "A game with the network failed: " << error.what();
        }
        std::cout << line.str() + "\n" << std::flush;
    });
}

}  // namespace ulvar
