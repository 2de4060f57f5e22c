/*
 * Loads damaged saved games, plays them on for a while and saves them again. The games come from
 * random players at tables of two to four, with a copy saved at intervals while they play. An
 * exception may come from loading, playing or saving and counts as a refusal, except when memory
 * runs out.
 */
#include "ai/GameRunner.h"
#include "ai/RandomPlayer.h"
#include "rules/protocol/StoredGame.h"
#include "tests/fuzz/Damage.h"
#include "tests/support/NewGames.h"

namespace ulvar::fuzz {
namespace {

// One player object is shared by all seats.
GameRunner::Seats RandomPlayers(const Game& game) {
    return GameRunner::Seats(game.Players.size(), std::make_shared<RandomPlayer>());
}

/// Games at every stage, without what makes them long.
std::vector<Tree> SomeGames() {
    std::vector<Tree> games;
    for (int seats = 2; seats <= 4; ++seats) {
        Game game = ReadyToStart(SettingsFor(seats));
        QuestionPort port(game);
        GameRunner runner(game, port, RandomPlayers(game));
        runner.Start();
        for (int decision = 0; runner.NextQuestion(); ++decision, runner.AnswerNext()) {
            // Keeps the game before decisions 0, 23, 46 and so on.
            if (decision % 23 != 0) continue;
            Tree stored = Tree::parse(SaveGame(game));
            Tree& history = stored["GameHistory"];
            // Leaves the last five entries at most: of 40 the first 35 go, while a history of 3
            // stays whole.
            history.erase(history.begin(), history.end() - std::min<std::ptrdiff_t>(5, history.size()));
            games.push_back(std::move(stored));
        }
    }
    return games;
}

void PlayOn(Game& game) {
    QuestionPort port(game);
    GameRunner runner(game, port, RandomPlayers(game));
    // Resumes instead of starting, because the loaded game is already under way.
    runner.Resume();
    // The limit keeps a case short, as many games have far more decisions left.
    for (int decision = 0; decision < 50 && runner.NextQuestion(); ++decision) runner.AnswerNext();
}

}  // namespace

void TryStoredGame(Random& random) {
    static std::vector<Tree> games = SomeGames();
    Tree& stored = OneOf(games, random);
    const Damage damage(stored, random);
    try {
        Game game = LoadGame(stored.dump());
        PlayOn(game);
        // The result isn't needed. Saving is tried because play may have led to a state that can't
        // be written.
        SaveGame(game);
    } catch (const std::bad_alloc&) {
        throw;
    } catch (const std::exception&) {
        // Refused, at once or when it showed.
    }
}

}  // namespace ulvar::fuzz
