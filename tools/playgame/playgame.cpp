#include "rules/actions/ActionSteps.h"
#include "rules/model/GameCheck.h"
#include "rules/model/StoredGame.h"
#include "tools/playgame/Narrator.h"
#include "tools/playgame/Options.h"

#include <chrono>
#include <fstream>
#include <iostream>

namespace ulvar {
namespace {

/// No game comes near it; one that gets there would never end.
constexpr int mostDecisions = 50'000;

/// Ids and dates are always the same, so that equal games are equal to the last byte.
DateTime FixedClock() {
    constexpr std::int64_t newYear2024 = 638'396'640'000'000'000;
    return {newYear2024, DateTimeKind::Utc};
}

int NumberOfSectors(const PlaygameOptions& options) {
    const int usual = options.Seats == 2 ? 7 : options.Seats == 3 ? 8 : 10;
    const int sectors = options.Sectors.value_or(usual);
    const bool hasChoice = options.Seats == 3 && options.Scenario == ChallengeType::NONE;
    if (sectors != usual && !(hasChoice && sectors > 8))
        throw std::invalid_argument("--sectors: " + std::to_string(options.Seats) + " players need " +
                                    (hasChoice ? "8 to 10" : std::to_string(usual)));
    return sectors;
}

Game CreateGame(const PlaygameOptions& options, int seed) {
    constexpr std::array names{"Ada", "Ben", "Cleo", "Dan"};
    GameLogicController::NewGameSettings settings;
    settings.GameId = {1, 0};
    settings.OptionalRules = options.Rules;
    settings.NumSectors = NumberOfSectors(options);
    settings.RandomSeed = seed;
    settings.Challenge = options.Scenario;
    settings.ChallengeStars = options.Scenario == ChallengeType::NONE ? 0 : 1;
    settings.FactionSelectionMethod = options.FactionSelectionMethod;
    for (int seat = 0; seat < options.Seats; ++seat) {
        PlayerIdNamePic& person = settings.SortedPlayerNamePairs.emplace_back();
        person.Id = {0, static_cast<std::uint64_t>(seat) + 1};
        person.Name = names.at(static_cast<std::size_t>(seat));
    }
    Game game = GameLogicController::CreateNewGame(std::move(settings), FixedClock);
    game.NetworkGameInfos.emplace().Version = GameLogicController::LogicVersion;
    for (auto& [id, player] : game.Players) player.IsAI = true;
    return game;
}

/// A scenario always starts from its own seed; another one changes what is drawn afterwards.
void Start(GameRunner& runner, Game& game, const PlaygameOptions& options, std::optional<int> seed) {
    runner.Start();
    if (options.Scenario != ChallengeType::NONE && seed) game.RandGenerator = SubtractiveRandom(*seed);
}

template <class AfterDecision>
void PlayToEnd(GameRunner& runner, AfterDecision afterDecision) {
    for (int decisions = 0; runner.NextQuestion(); ++decisions) {
        if (decisions == mostDecisions) throw std::runtime_error("The game does not end");
        const Question question = *runner.NextQuestion();
        runner.AnswerNext();
        afterDecision(question);
    }
}

void Check(const Game& game) {
    if (const std::optional<std::string> problem = FindInconsistency(game))
        throw std::logic_error("Inconsistent game: " + *problem);
}

void Save(const Game& game, const std::string& fileName) {
    std::ofstream file(fileName, std::ios::binary);
    file << SaveGame(game);
    if (!file.flush()) throw std::runtime_error("Can't write " + fileName);
}

void RunStartStep(Game& game, IUlvarMessageManager& port) {
    Player& firstPlayer = game.Players[game.PlayerGuidsSorted.at(0)];
    (void)ActionController::ExecuteStartGameAction(std::make_shared<StartGameAction>(), game, firstPlayer, port);
}

void TellGame(Game& game, const PlaygameOptions& options) {
    Narrator narrator(game, std::cout);
    GameRunner runner(game, narrator, CreatePlayers(options));
    Start(runner, game, options, options.Seed);
    PlayToEnd(runner, [&](const Question& question) {
        narrator.TellDecision(question, runner.NextQuestion());
        if (options.Check) Check(game);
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

/// Returns whether all games came to their end.
bool PlayMany(const PlaygameOptions& options) {
    const int firstSeed = options.Seed.value_or(1);
    const auto start = std::chrono::steady_clock::now();
    int errors = 0;
    for (int seed = firstSeed; seed < firstSeed + *options.Games; ++seed) {
        try {
            Game game = CreateGame(options, seed);
            QuestionPort port(game);
            GameRunner runner(game, port, CreatePlayers(options));
            Start(runner, game, options, seed);
            PlayToEnd(runner, [&](const Question&) {
                if (options.Check) Check(game);
            });
        } catch (const std::exception& error) {
            ++errors;
            std::cerr << "seed " << seed << ": " << error.what() << "\n";
        }
    }
    const std::chrono::duration<double> elapsed = std::chrono::steady_clock::now() - start;
    std::cout << *options.Games << " games, " << errors << " errors, " << *options.Games / elapsed.count()
              << " games per second\n";
    return errors == 0;
}

}  // namespace
}  // namespace ulvar

int main(int argc, char** argv) {
    using namespace ulvar;
    PlaygameOptions options;
    try {
        options = ParseOptions(std::span(argv, static_cast<std::size_t>(argc)).subspan(1));
        if (options.Help) {
            std::cout << PlaygameHelp;
            return 0;
        }
        (void)CreateGame(options, 1);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 2;
    }
    if (options.Games) return PlayMany(options) ? 0 : 1;
    try {
        PlayOne(options);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
        return 1;
    }
}
