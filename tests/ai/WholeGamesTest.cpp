/*
 * Plays whole games under many settings, mostly with random players, and checks what must hold in
 * all of them: the state stays consistent, the inputs for networks can be computed, and a game can
 * be repeated from its answers, its saved text or a copy. Each game gets its own port and runner.
 * Start or Resume has to come first; after that questions are answered until NextQuestion has none
 * left.
 */
#include <gtest/gtest.h>

#include "ai/GameRunner.h"
#include "ai/RandomPlayer.h"
#include "ai/search/PositionInputs.h"
#include "rules/engine/Consistency.h"
#include "rules/protocol/StoredGame.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

using GameLogicController::NewGameSettings;

/// Thinks with random numbers of its own, so that its answers alone make the game.
class DetachedPlayer final : public ComputerPlayer {
public:
    // The swaps lend the private generator to the inner player and then give the game its own
    // back, untouched by the choice. The game's generator thus moves for the rules alone, just as
    // in a replay, where no player draws.
    AIActionHolder Decide(Game& game, const Question& question) override {
        std::swap(game.RandGenerator, random_);
        AIActionHolder move = player_.Decide(game, question);
        std::swap(game.RandGenerator, random_);
        moves.push_back(move);
        return move;
    }
    std::vector<AIActionHolder> moves;

private:
    RandomPlayer player_;
    SubtractiveRandom random_{7};
};

// Hands the moves back in the order they were made, whatever is asked. One instance has to hold
// all seats, and a question beyond the last move throws.
class ReplayingPlayer final : public ComputerPlayer {
public:
    explicit ReplayingPlayer(std::vector<AIActionHolder> moves) : moves_(std::move(moves)) {}
    AIActionHolder Decide(Game&, const Question&) override { return moves_.at(next_++); }

private:
    std::vector<AIActionHolder> moves_;
    std::size_t next_ = 0;
};

// Repeats one pointer for all seats, so a player that keeps a list or a position in it sees the
// decisions of the whole game in order.
GameRunner::Seats HoldAllSeats(const Game& game, const std::shared_ptr<ComputerPlayer>& player) {
    return GameRunner::Seats(game.PlayerGuidsSorted.size(), player);
}

struct GameKind {
    std::string name;
    NewGameSettings settings;
};

std::vector<GameKind> AllKinds() {
    std::vector<GameKind> kinds;
    // The reference points into kinds and is good until the next add, which may move the elements.
    // Settings have to be finished before another kind is added.
    const auto add = [&](std::string name, int seats) -> NewGameSettings& {
        return kinds.emplace_back(std::move(name), SettingsFor(seats)).settings;
    };
    for (int seats = 2; seats <= 4; ++seats) {
        add("free", seats);
        add("first game", seats).OptionalRules[+OptionalRuleOptions::FirstGameSetup] = true;
        add("rotation and auction", seats).OptionalRules = {false, true, true, true, true};
    }
    add("9 sectors", 3).NumSectors = 9;
    add("10 sectors", 3).NumSectors = 10;
    add("random factions", 4).FactionSelectionMethod = FactionSelectionMethod::Random;
    NewGameSettings& limited = add("limited factions", 4);
    limited.FactionSelectionMethod = FactionSelectionMethod::Limited;
    limited.Factions = {Faction::Revorov, Faction::Derarid, Faction::Rurud, Faction::Vavirud, Faction::Vazerod};
    NewGameSettings& online = add("all bid at once", 4);
    online.OptionalRules[+OptionalRuleOptions::FactionAuction] = true;
    online.GameType = GameType::Casual;
    for (int challenge = 1; challenge < +ChallengeType::TestNewComponents; ++challenge) {
        const auto scenario = static_cast<ChallengeType>(challenge);
        // A scenario determines its own number of seats, so it is asked for here instead of being
        // tried with 2 to 4.
        NewGameSettings& settings = add(NameOf(scenario), GameLogicController::NumberOfPlayersInChallenge(scenario));
        settings.Challenge = scenario;
        settings.ChallengeStars = 1;
    }
    return kinds;
}

TEST(WholeGames, EndConsistentlyWhateverIsPlayed) {
    for (GameKind& kind : AllKinds())
        for (int seed = 1; seed <= 8; ++seed) {
            SCOPED_TRACE(kind.name + ", " + std::to_string(kind.settings.SortedPlayerNamePairs.size()) +
                         " seats, seed " + std::to_string(seed));
            kind.settings.RandomSeed = seed;
            Game game = ReadyToStart(kind.settings);
            QuestionPort port(game);
            GameRunner runner(game, port, HoldAllSeats(game, std::make_shared<RandomPlayer>()));
            runner.Start();
            // A scenario starts from a seed of its own.
            game.RandGenerator = SubtractiveRandom(seed);
            // The loop stands inside the macro, so an exception from the rules or from the check
            // is reported together with the kind, seats and seed of its game.
            ASSERT_NO_THROW({
                for (; runner.NextQuestion(); runner.AnswerNext()) CheckConsistency(game);
            });
            // Questions could also run out in a game that got stuck. The phase tells that it
            // really came to its end.
            EXPECT_EQ(game.GamePhase, GamePhase::EndPhase);
        }
}

TEST(WholeGames, CanBeDescribedToNetworksAtEveryDecision) {
    for (const GameKind& kind : AllKinds()) {
        SCOPED_TRACE(kind.name);
        Game game = ReadyToStart(kind.settings);
        QuestionPort port(game);
        GameRunner runner(game, port, HoldAllSeats(game, std::make_shared<RandomPlayer>()));
        for (runner.Start(); runner.NextQuestion(); runner.AnswerNext()) {
            // Phases are compared by the order of their enumerators, which leaves out the auction
            // and what precedes it. The loop still calls AnswerNext, so the game moves on.
            if (game.GamePhase <= GamePhase::FactionAuctionPhase) continue;
            // The results are dropped. What counts is that they can be computed for the open
            // question and for each player.
            ASSERT_NO_THROW({
                PositionInputs::FlagsFor(game, runner.NextQuestion()->Kind);
                for (const auto& [id, player] : game.Players) PositionInputs::CountsFor(game, player);
            });
        }
    }
}

TEST(WholeGames, AreMadeByTheirAnswersAlone) {
    NewGameSettings settings = SettingsFor(4);
    settings.OptionalRules[+OptionalRuleOptions::FactionAuction] = true;
    // Sets up a new game from the same settings each time, so the answers are all that can make
    // two results differ.
    const auto play = [&](const std::shared_ptr<ComputerPlayer>& player) {
        Game game = ReadyToStart(settings);
        QuestionPort port(game);
        GameRunner runner(game, port, HoldAllSeats(game, player));
        runner.Start();
        runner.PlayToEnd();
        return SaveGame(game);
    };
    const auto player = std::make_shared<DetachedPlayer>();
    const std::string played = play(player);
    EXPECT_EQ(play(std::make_shared<ReplayingPlayer>(player->moves)), played);
}

/// Without the history: it shares records with the game, which a saved game stores twice.
std::string EndOf(Game& game) {
    game.GameHistory.clear();
    return SaveGame(game);
}

TEST(WholeGames, GoOnAsBeforeFromASavedGameOrACopy) {
    NewGameSettings settings = SettingsFor(3);
    settings.OptionalRules[+OptionalRuleOptions::LastPlayerRotatesTiles] = true;
    // The port is new and holds no questions, so Resume has to find the open ones from the state
    // of the game.
    const auto playOn = [](Game& game) {
        QuestionPort port(game);
        GameRunner runner(game, port, HoldAllSeats(game, std::make_shared<RandomPlayer>()));
        runner.Resume();
        runner.PlayToEnd();
        return EndOf(game);
    };

    Game game = ReadyToStart(settings);
    QuestionPort port(game);
    GameRunner runner(game, port, HoldAllSeats(game, std::make_shared<RandomPlayer>()));
    std::vector<std::string> saved;
    for (runner.Start(); runner.NextQuestion(); runner.AnswerNext()) {
        const QuestionKind kind = runner.NextQuestion()->Kind;
        // States are kept at those decisions that Resume can find again from the state alone.
        const bool canReturnTo = kind == QuestionKind::RotateSector || kind == QuestionKind::SelectFaction ||
                                 kind == QuestionKind::PlaceStructureFreely || kind == QuestionKind::AcceptPower ||
                                 kind == QuestionKind::SelectRoundBooster || kind == QuestionKind::SelectAction ||
                                 kind == QuestionKind::PlayerTurn;
        if (canReturnTo) saved.push_back(SaveGame(game));
    }
    const std::string end = EndOf(game);

    ASSERT_GT(saved.size(), 100u);
    // Each state costs two games played to the end, so one in five is taken.
    for (std::size_t i = 0; i < saved.size(); i += 5) {
        SCOPED_TRACE("decision " + std::to_string(i));
        Game loaded = LoadGame(saved[i]);
        Game copy(loaded, false, true);
        // The copy is played first. If it shared anything with its source that play changes, the
        // saved text of loaded would differ afterwards.
        playOn(copy);
        EXPECT_EQ(SaveGame(loaded), saved[i]);
        // For the copy the score of one seat is compared, while the loaded game must match the
        // whole saved end.
        EXPECT_EQ(copy.Players[SeatId(0)].ScoreDetail, game.Players[SeatId(0)].ScoreDetail);
        ASSERT_EQ(playOn(loaded), end);
    }
}

}  // namespace
}  // namespace ulvar
