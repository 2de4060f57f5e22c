/*
 * Teaches a network from games that tree-searching players play against each other. Train runs the
 * steps in a fixed order: it creates the network, lets games be played and written as one line of
 * JSON each, reads them back, teaches the network with four fifths of them and measures it on the
 * rest. The file stands between playing and learning, so learning can be repeated without playing.
 * At last the network is saved and asked by some of the players in a few whole games. Playing is
 * spread over threads, whereas teaching and measuring go through the examples one after the other.
 */
#include "ai/GameRunner.h"
#include "ai/TreeSearchPlayer.h"
#include "rules/engine/GameLogicController.h"
#include "rules/model/Json.h"

#include <atomic>
#include <charconv>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <iomanip>
#include <iostream>
#include <map>
#include <thread>

namespace ulvar {
namespace {

constexpr const char* help =
    R"(Lets computer players teach a network, from the first game to a network that plays along.

    trainnetwork FOLDER [OPTION...]

They play each other and write what they think, and how it ended, into FOLDER. The network learns from most of these
games and is then asked about the others. In the end players who ask it play whole games.

  --network NAME      Combo, which looks at the board hex by hex; Unified, which is plain and large; or Simple, which
                      only foresees points
  --seats N           2 to 4 players
  --games N           how many games they play; 0 for learning from those that are already in FOLDER
  --simulations N     how many games they simulate for each decision
  --moves NAME        which moves they make: Favourite, Surest, ByVisits, or Any; the last two make games more varied
  --passes N          how many times the network goes through all games
  --jobs N            how many games are played side by side
  --show N            tell what a Combo thinks of so many positions that it has not seen, and compare what it would
                      learn from them with what that would change
)";

struct TrainingOptions {
    std::string Folder;
    NetworkType Network = NetworkType::Combo;
    MoveTaste Moves = MoveTaste::Favourite;
    // The keys are also the list of numeric options that the parser accepts, so a new one needs
    // only an entry with its default here.
    std::map<std::string, int> Numbers{{"--seats", 2},  {"--games", 600}, {"--simulations", 4},
                                       {"--passes", 2}, {"--jobs", 2},    {"--show", 0}};

    int operator[](const std::string& name) const { return Numbers.at(name); }
    // The number of seats is part of the name, so games for two and for three players can lie in
    // the same folder.
    std::string FileOfGames() const { return Folder + "/games_" + std::to_string(Numbers.at("--seats")) + ".json"; }
};

TrainingOptions ParseTrainingOptions(std::span<char* const> arguments) {
    TrainingOptions options;
    if (arguments.empty() || std::string_view(arguments[0]).starts_with("--"))
        throw std::invalid_argument("A folder is needed");
    options.Folder = arguments[0];
    // Names and values come in pairs. A name at the very end gets an empty value, which is refused
    // like any other that doesn't fit.
    for (std::size_t i = 1; i < arguments.size(); i += 2) {
        const std::string name = arguments[i];
        const std::string_view value = i + 1 < arguments.size() ? arguments[i + 1] : "";
        const std::invalid_argument refusal("Can't use \"" + std::string(value) + "\" for " + name);
        if (name == "--network") {
            const std::optional<NetworkType> type = FromName<NetworkType>(value);
            if (!type) throw refusal;
            options.Network = *type;
            continue;
        }
        if (name == "--moves") {
            const std::optional<MoveTaste> taste = FromName<MoveTaste>(value);
            if (!taste) throw refusal;
            options.Moves = *taste;
            continue;
        }
        const auto number = options.Numbers.find(name);
        if (number == options.Numbers.end()) throw std::invalid_argument("No such option: " + name);
        // Writes straight into the map. The number has to fill the whole value, so "12x" is
        // refused although 12 can be read from it, and so is a number too large for an int.
        const auto [end, error] = std::from_chars(value.data(), value.data() + value.size(), number->second);
        if (error != std::errc() || end != value.data() + value.size() || number->second < 0) throw refusal;
    }
    // Tested only now, because an option may be given twice and the last one counts.
    if (options["--seats"] < 2 || options["--seats"] > 4 || options["--jobs"] < 1)
        throw std::invalid_argument("2 to 4 players are needed, and a job at least");
    return options;
}

// A clock that stands still, so the players' thinking is bounded by the number of simulations and
// doesn't depend on how fast the machine is.
double NoTime() { return 0; }

Game CreateTrainingGame(const TrainingOptions& options, int seed) {
    GameLogicController::NewGameSettings settings;
    // All entries are false, so the games are played without optional rules.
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
    // Asked after the end because a failed simulation doesn't show in the game itself. Throwing
    // makes WriteGames leave the game out, so nothing is learnt from it.
    for (const auto& player : players)
        if (player->NumFailures() > 0) throw std::runtime_error("A simulation failed: " + player->LastFailure());
}

/// The positions of one game.
using GameExamples = std::vector<PositionExample>;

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
    // Has to follow the whole game, since the examples carry its final results.
    const GameExamples all = log->Finish(game);
    // A few will do: all positions of a game end the same, so only more games teach more.
    constexpr std::size_t step = 40;
    GameExamples examples;
    // The seed shifts the first pick, so that together the games cover all stages: game 1 gives
    // positions 1, 41 and 81, game 40 gives 0, 40 and 80.
    for (std::size_t i = static_cast<std::size_t>(seed) % step; i < all.size(); i += step) examples.push_back(all[i]);
    return examples;
}

/// Calls a function for each number below `count`, so many at a time.
void SideBySide(int jobs, int count, const std::function<void(int)>& work) {
    // Declared before the threads, so it outlives them: they are joined when the function ends,
    // and it returns only after all the work is done. An exception leaving `work` would end the
    // program, so callers have to catch what their work may throw.
    std::atomic<int> next = 0;
    std::vector<std::jthread> threads;
    for (int i = 0; i < jobs; ++i)
        threads.emplace_back([&] {
            for (int index = next++; index < count; index = next++) work(index);
        });
}

void WriteGames(const TrainingOptions& options, const std::shared_ptr<const PositionNetwork>& network) {
    const int numGames = options["--games"];
    // One place per game, so threads don't get in each other's way and the file is in the order of
    // the seeds. A game that failed leaves its place empty and adds no line to the file.
    std::vector<std::string> lines(static_cast<std::size_t>(numGames));
    std::atomic<int> numPlayed = 0;
    SideBySide(options["--jobs"], numGames, [&](int game) {
        const int seed = game + 1;
        try {
            lines[static_cast<std::size_t>(game)] = ToJson(PlayForExamples(options, network, seed)) + "\n";
        } catch (const std::exception& error) {
            std::cerr << "Game " << seed << " is left out: " << error.what() << "\n";
        }
        // Stands outside the try block, so games that are left out count as played too.
        if (const int played = ++numPlayed; played % 100 == 0) std::cout << played << " games played" << std::endl;
    });
    // Opened only when all games are over, so an older file stays whole until then and is replaced
    // afterwards.
    std::ofstream file(options.FileOfGames(), std::ios::binary);
    for (const std::string& line : lines) file << line;
    if (!file.flush()) throw std::runtime_error("Can't write " + options.FileOfGames());
}

std::vector<GameExamples> ReadGames(const TrainingOptions& options) {
    std::ifstream file(options.FileOfGames(), std::ios::binary);
    if (!file) throw std::runtime_error("Can't read " + options.FileOfGames());
    std::vector<GameExamples> games;
    // Takes each line for a whole game, so the JSON that WriteGames writes must not contain line
    // breaks.
    for (std::string line; std::getline(file, line);) games.push_back(FromJson<GameExamples>(line));
    return games;
}

/// Mean squared errors in points.
struct Foresight {
    double ofNetwork = 0;
    /// Of whoever always says that all players end with the same.
    double ofMean = 0;

    // In percent: errors of 75 and 100 give 25. It is 0 if the network is as good as the mean, and
    // negative if it is worse.
    double Gain() const { return 100 * (1 - ofNetwork / ofMean); }
};

Foresight Ask(const PositionNetwork& network, std::span<const GameExamples> games) {
    const std::unique_ptr<PositionNetwork::Memory> memory = network.CreateMemory();
    Foresight foresight;
    double count = 0;
    for (const GameExamples& game : games)
        for (const PositionExample& example : game) {
            const std::vector<float> foreseen = network.ForeseePoints(*memory, example);
            for (std::size_t seat = 0; seat < foreseen.size(); ++seat) {
                const float points = example.Results.at(seat).Points.at(0);
                foresight.ofNetwork += (points - foreseen[seat]) * (points - foreseen[seat]);
                // Whoever foresees 0 for each seat is wrong by the points themselves, hence their
                // plain square.
                foresight.ofMean += points * points;
                // Counts seats and not positions, so a position with three players weighs in with
                // three values.
                ++count;
            }
        }
    foresight.ofNetwork /= count;
    foresight.ofMean /= count;
    return foresight;
}

void Teach(PositionNetwork& network, std::span<const GameExamples> games, SubtractiveRandom& random) {
    const std::unique_ptr<PositionNetwork::Memory> memory = network.CreateMemory();
    // Only pointers are shuffled; the games stay where they are and must not change meanwhile. The
    // shuffle goes from the back: with five examples the last place is swapped with one of the
    // five and is then settled, after which the same is done with the first four.
    std::vector<const PositionExample*> examples;
    for (const GameExamples& game : games)
        for (const PositionExample& example : game) examples.push_back(&example);
    // Positions of one game are much alike, so they are best met far apart.
    for (std::size_t i = examples.size(); i > 1; --i)
        std::swap(examples[i - 1], examples[static_cast<std::size_t>(random.Next(static_cast<int>(i)))]);
    for (const PositionExample* example : examples) network.Learn(*memory, *example);
}

/// Whole games between players who ask the network and players who don't.
void PlayWith(const TrainingOptions& options, const std::shared_ptr<const PositionNetwork>& network) {
    constexpr int numGames = 4;
    SideBySide(options["--jobs"], numGames, [&](int i) {
        // Seeds far from those of the games to learn from, which count up from 1.
        Game game = CreateTrainingGame(options, 100'000 + i);
        const auto players = CreateThinkers(options);
        // Seats with an even index ask in games 0 and 2, the odd ones in games 1 and 3, so a good
        // place at the table doesn't always help the same side.
        for (std::size_t seat = 0; seat < players.size(); ++seat)
            if (seat % 2 == static_cast<std::size_t>(i % 2)) players[seat]->Ask(network);
        // Gathered first and printed in one piece, so that lines from different threads don't get
        // mixed up.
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

void Train(const TrainingOptions& options) {
    std::filesystem::create_directories(options.Folder);
    // The fixed seed gives the same random numbers in each run. The network's creation and all the
    // shuffles draw from this one generator in turn, so each pass meets the examples in another
    // order.
    SubtractiveRandom random(1);
    const std::shared_ptr<PositionNetwork> network =
        PositionNetwork::Create(options.Network, CreateTrainingGame(options, 1), random);
    // The network goes only to the log of examples here; the players of these games don't ask it.
    if (options["--games"] > 0) WriteGames(options, network);

    const std::vector<GameExamples> games = ReadGames(options);
    // Of 600 games 480 are for learning and 120 for testing. Whole games are divided, because
    // positions of one game share its ending and would make the test too easy.
    const std::size_t numSeen = games.size() * 4 / 5;
    const std::span<const GameExamples> seen = std::span(games).first(numSeen);
    const std::span<const GameExamples> unseen = std::span(games).subspan(numSeen);
    std::cout << std::fixed << std::setprecision(1);
    for (int pass = 1; pass <= options["--passes"]; ++pass) {
        Teach(*network, seen, random);
        std::cout << "Pass " << pass << ": " << Ask(*network, seen).Gain() << " % better than the mean on "
                  << seen.size() << " games it learnt from, " << Ask(*network, unseen).Gain() << " % on "
                  << unseen.size() << " others" << std::endl;
    }
    const std::unique_ptr<PositionNetwork::Memory> memory = network->CreateMemory();
    // Shows the first example of each game, and no more games than there are unseen ones.
    for (int i = 0; i < std::min(options["--show"], static_cast<int>(unseen.size())); ++i)
        network->Print(*memory, unseen[static_cast<std::size_t>(i)].front());
    // Saved before the whole games are played, so trouble in those can't cost what was learnt.
    network->Save(options.Folder);
    PlayWith(options, network);

    // Roots turn the mean squares back into points: 64 and 100 are told as errors of 8.0 and 10.0,
    // and as 36.0 % less in squares.
    const Foresight foresight = Ask(*network, unseen);
    std::cout << "On games that it has not seen, the network foresees the players' points with an error of "
              << std::sqrt(foresight.ofNetwork) << " where the mean has " << std::sqrt(foresight.ofMean) << ": "
              << foresight.Gain() << " % less in squares.\n";
}

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    using namespace ulvar;
    // Understood only as the sole argument; anywhere else it is treated like an unknown option or
    // a missing folder.
    if (argc == 2 && std::string_view(argv[1]) == "--help") {
        std::cout << help;
        return 0;
    }
    try {
        Train(ParseTrainingOptions(std::span(argv, static_cast<std::size_t>(argc)).subspan(1)));
    } catch (const std::invalid_argument& error) {
        std::cerr << error.what() << "\n\n" << help;
        return 2;
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
