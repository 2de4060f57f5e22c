/*
 * Replays stored games answer by answer and compares how each seat ends, so that a change in the
 * results of the rules shows. Play runs a game with whatever players it is given: writing players
 * search for their moves and record them, reading players hand the recorded ones back. All seats
 * of a game share one list of answers, in the order in which the questions came. The games are
 * kept in a JSON file, which is rewritten first if ULVAR_PLAY_ANEW is set; the comparison runs
 * either way.
 */
#include "ai/GameRunner.h"
#include "ai/TreeSearchPlayer.h"
#include "rules/economy/PlayerController.h"
#include "rules/model/JsonForm.h"
#include "tests/support/NewGames.h"
#include "tests/support/Places.h"

#include <gtest/gtest.h>

#include <fstream>
#include <thread>

namespace ulvar {
namespace {

/// What every answer and number of the rules has led to.
struct SeatAtTheEnd {
    UlvarScoreDetail Score;
    decltype(Player::Resources) Resources;
    /// What one more round would bring.
    decltype(Player::Resources) Income;
    int PowerIncome = 0;

    ULVAR_RECORD(SeatAtTheEnd, Score, Resources, Income, PowerIncome)
};

/// A game as tests keep it: the version of the rules, how it was set up, each answer in turn, and how every seat ended.
///
/// A change of the rules that changes a result needs a new version, and games that are played under it. Those of older
/// versions stay.
struct PinnedGame {
    int Version = GameLogicController::LogicVersion;
    int Seed = 0;
    std::vector<bool> Rules;
    std::vector<Faction> Factions;
    // One entry for each decision, whichever seat made it: the number of the move's kind first,
    // then its arguments.
    std::vector<std::vector<int>> Answers;
    std::vector<SeatAtTheEnd> Seats;

    ULVAR_RECORD(PinnedGame, Version, Seed, Rules, Factions, Answers, Seats)
};

// Writing and reading both come through here. With any other setup the stored answers would meet
// questions they weren't given to.
Game NewGameOf(const PinnedGame& played) {
    GameLogicController::NewGameSettings settings = SettingsFor(static_cast<int>(played.Factions.size()));
    settings.RandomSeed = played.Seed;
    settings.OptionalRules = played.Rules;
    settings.FactionSelectionMethod = FactionSelectionMethod::Assigned;
    settings.Factions = played.Factions;
    Game game = ReadyToStart(settings);
    // Set before the game runs, so that rules that depend on the version act as they did when the
    // answers were written.
    game.NetworkGameInfos->Version = played.Version;
    return game;
}

/// Plays well enough to come by most of what the rules offer, and writes its answers down.
class WritingPlayer final : public ComputerPlayer {
public:
    // Keeps a reference, so the record must outlive the player and stay where it is in memory.
    explicit WritingPlayer(PinnedGame& played) : played_(played) {}
    AIActionHolder Decide(Game& game, const Question& question) override {
        AIActionHolder move = player_.Decide(game, question);
        // The arguments are copied because the move is still to be returned. A move of kind 3 with
        // the arguments 7 and 0 is written as 3, 7, 0.
        std::vector<int>& answer = played_.Answers.emplace_back(move.Arguments);
        answer.insert(answer.begin(), +move.ActionIdentifier);
        return move;
    }

private:
    PinnedGame& played_;
    // A clock that stands still keeps time out of the search, so the speed of the machine can't
    // change the answers.
    TreeSearchPlayer player_{ThinkingBudget{.Simulations = 150}, [] { return 0.0; }};
};

// Answers without looking at the question. One instance has to serve all seats, since next_ counts
// through the answers of the whole game. If the game asks for more than was stored, at() throws.
class ReadingPlayer final : public ComputerPlayer {
public:
    explicit ReadingPlayer(const PinnedGame& played) : answers_(played.Answers) {}
    AIActionHolder Decide(Game&, const Question&) override {
        const std::vector<int>& answer = answers_.at(next_++);
        return {static_cast<MoveKind>(answer.at(0)), 0, {answer.begin() + 1, answer.end()}};
    }

private:
    const std::vector<std::vector<int>>& answers_;
    std::size_t next_ = 0;
};

// Start has to come before PlayToEnd. The seats are returned in the order of PlayerGuidsSorted,
// and so they are stored and compared in that order.
std::vector<SeatAtTheEnd> Play(const PinnedGame& played, const GameRunner::Seats& players) {
    Game game = NewGameOf(played);
    QuestionPort port(game);
    GameRunner runner(game, port, players);
    runner.Start();
    runner.PlayToEnd();
    // After the last round nothing comes in any more.
    --game.CurrentRoundIndex;
    std::vector<SeatAtTheEnd> seats;
    for (const Guid& seat : game.PlayerGuidsSorted) {
        const Player& player = game.Players[seat];
        seats.push_back({player.ScoreDetail, player.Resources,
                         PlayerController::NextRoundNonPowerIncome(game, player, true),
                         PlayerController::NextRoundPowerAmountIncome(game, player, true)});
    }
    return seats;
}

/// Together they use every faction with its institute, every tile, booster and scoring.
constexpr std::array seeds{1,  2,  4,  5,  8,  13, 14, 17, 20, 32, 38, 39, 42,
                           43, 46, 47, 49, 56, 63, 64, 65, 67, 68, 77, 80, 97};

std::vector<PinnedGame> PlayAnew() {
    // Has its full size from the start, because the threads hold references to the elements and
    // growing would move them.
    std::vector<PinnedGame> games(seeds.size());
    // Their destructors join the threads, so all games are finished before the caller gets the
    // list.
    std::vector<std::jthread> workers;
    for (std::size_t i = 0; i < seeds.size(); ++i) {
        PinnedGame& pinned = games[i];
        pinned.Seed = seeds[i];
        pinned.Rules = std::vector<bool>(+OptionalRuleOptions::COUNT);
        // Games with odd seeds are played with three optional rules, the others with none.
        if (pinned.Seed % 2 == 1)
            for (const auto rule : {OptionalRuleOptions::PassingPlayerOrder, OptionalRuleOptions::DelayPowerAccept,
                                    OptionalRuleOptions::LastPlayerRotatesTiles})
                pinned.Rules[+rule] = true;
        // Seed 5 gives 2 + 5 % 3 = 4 seats with the factions 11, 0, 3 and 6, from (25 + 3 * seat)
        // % 14. Steps of 3 don't meet again within four seats, so no faction comes up twice.
        for (int seat = 0; seat < 2 + pinned.Seed % 3; ++seat)
            pinned.Factions.push_back(static_cast<Faction>((5 * pinned.Seed + 3 * seat) % 14));
        workers.emplace_back([&pinned] {
            GameRunner::Seats players;
            // Each seat thinks with a search of its own, while all of them append to the same
            // record.
            for (std::size_t seat = 0; seat < pinned.Factions.size(); ++seat)
                players.push_back(std::make_shared<WritingPlayer>(pinned));
            pinned.Seats = Play(pinned, players);
        });
    }
    return games;
}

std::string Read(const std::string& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator(file), {}};
}

TEST(PinnedResults, AnsweredAlikeGamesEndAlike) {
    const std::string playedGames = TestData("games/played.json");
    auto games = FromJson<std::vector<PinnedGame>>(Read(playedGames));
    if (std::getenv("ULVAR_PLAY_ANEW")) {
        std::erase_if(games, [](const PinnedGame& game) { return game.Version == GameLogicController::LogicVersion; });
        std::ranges::move(PlayAnew(), std::back_inserter(games));
        // The temporary stream is closed at the end of this statement, so the file is complete
        // before the games are replayed.
        std::ofstream(playedGames) << ToJson(games);
    }
    // Raising LogicVersion is enough to make this fail, since no stored game has the new number
    // yet.
    EXPECT_GE(std::ranges::count(games, GameLogicController::LogicVersion, &PinnedGame::Version), std::ssize(seeds))
        << "Nothing guards the results of the current rules. Add games that are played under them:\n"
           "ULVAR_PLAY_ANEW=1 build/ulvar_tests --gtest_filter='PinnedResults*'";
    for (const PinnedGame& played : games) {
        SCOPED_TRACE("version " + std::to_string(played.Version) + ", seed " + std::to_string(played.Seed));
        // The vector repeats a single pointer, so the seats share one reader and its place in the
        // answers.
        const GameRunner::Seats players(played.Factions.size(), std::make_shared<ReadingPlayer>(played));
        std::vector<SeatAtTheEnd> seats;
        // An answer that the rules refuse and a list that runs out both arrive here as exceptions.
        ASSERT_NO_THROW(seats = Play(played, players));
        EXPECT_EQ(ToJson(seats), ToJson(played.Seats));
    }
}

}  // namespace
}  // namespace ulvar
