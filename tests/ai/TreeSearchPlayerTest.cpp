/*
 * Checks the tree search as a player: whether it plays whole games well and repeatably, leaves the
 * game it thinks about unchanged, still moves when its simulations fail, and chooses factions.
 * Time comes from a clock that counts how often it is read, so a search takes the same course on
 * any machine and two games can be compared as saved text. PlayWholeGame puts one thinker on each
 * seat and checks the state before each answer.
 */
#include "ai/TreeSearchPlayer.h"

#include <gtest/gtest.h>

#include <set>

#include "ai/GameRunner.h"
#include "ai/RandomPlayer.h"
#include "rules/content/ContentBuilder.h"
#include "rules/engine/Consistency.h"
#include "rules/protocol/StoredGame.h"
#include "tests/support/FirstTurn.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

/// A second passes with every so many looks at the clock, so that timed searches end the same way everywhere.
StopWatch TickingClock(int looksPerSecond) {
    // With 5 looks per second the clock reads 0, 0.2, 0.4 and so on. The count is part of the
    // closure, so a copy of the clock goes on counting by itself.
    return [looksPerSecond, looks = 0]() mutable { return static_cast<double>(looks++) / looksPerSecond; };
}

// Each player gets a new clock, so the thinking of one seat doesn't use up the time of another.
std::shared_ptr<TreeSearchPlayer> Thinker(DifficultyLevel level) {
    return std::make_shared<TreeSearchPlayer>(level, TickingClock(5));
}

Question TurnOf(const Player& player) { return {.Kind = QuestionKind::PlayerTurn, .PlayerId = player.Id}; }

Game PlayWholeGame(const GameLogicController::NewGameSettings& settings, DifficultyLevel level) {
    Game game = ReadyToStart(settings);
    QuestionPort port(game);
    GameRunner::Seats players;
    for (std::size_t seat = 0; seat < game.Players.size(); ++seat) players.push_back(Thinker(level));
    GameRunner runner(game, port, players);
    // A broken state is thus reported at the very next decision, not where it happens to do harm
    // later.
    for (runner.Start(); runner.NextQuestion(); runner.AnswerNext()) CheckConsistency(game);
    for (const auto& player : players) {
        // The cast holds because the loop above fills the seats with thinkers alone.
        const auto& thinker = static_cast<const TreeSearchPlayer&>(*player);
        // A failing simulation doesn't stop the game, so failures have to be asked for.
        EXPECT_EQ(thinker.NumFailures(), 0) << thinker.LastFailure();
    }
    return game;
}

TEST(TreeSearchPlayer, PlaysWholeGamesTheSameWayEachTime) {
    GameLogicController::NewGameSettings settings = SettingsFor(3);
    settings.OptionalRules = {false, true, true, true, true};
    for (DifficultyLevel level : {DifficultyLevel::Easy, DifficultyLevel::Hard}) {
        const Game game = PlayWholeGame(settings, level);
        EXPECT_EQ(SaveGame(PlayWholeGame(settings, level)), SaveGame(game));
        int points = 0;
        for (const auto& [id, player] : game.Players) points += player.ScoreDetail.TotalScore;
        // Who plays badly ends with a third of this.
        EXPECT_GT(points, 200);
    }
}

TEST(TreeSearchPlayer, LeavesTheGameAloneHoweverLongItThinks) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    const std::string before = SaveGame(turn.game);
    std::vector<int> simulations;
    for (int looksPerSecond : {10, 200}) {
        TreeSearchPlayer player(DifficultyLevel::Hard, TickingClock(looksPerSecond));
        player.Decide(turn.game, TurnOf(turn.player));
        simulations.push_back(player.NumSimulations());
        EXPECT_EQ(SaveGame(turn.game), before);
    }
    // Twenty times as many looks fit into a second, so the search must get clearly further. This
    // shows that the clock is what ends it.
    EXPECT_GT(simulations[1], 2 * simulations[0]);
}

TEST(TreeSearchPlayer, FindsALegalMoveWhenEverySimulationFails) {
    FirstTurn turn({Faction::Revorov, Faction::Zerid});
    // Whatever the player does, the rules then stumble over this.
    turn.game.RoundDescription.EnqueuedActions.Append(content::Gain({{Resource::PlanetaryInstitute, 9}}));
    TreeSearchPlayer player(DifficultyLevel::Medium, TickingClock(50));
    const AIActionHolder move = player.Decide(turn.game, TurnOf(turn.player));
    EXPECT_NE(move.ActionIdentifier, MoveKind::None);
    // If a single simulation had worked, the move above might have come from it.
    EXPECT_EQ(player.NumFailures(), player.NumSimulations());

    turn.game.RoundDescription.EnqueuedActions.clear();
    player.Decide(turn.game, TurnOf(turn.player));
    // At least one simulation must have worked, with the same player that failed before.
    EXPECT_GT(player.NumSimulations(), player.NumFailures());
}

TEST(TreeSearchPlayer, TakesItsFavouriteFactionAndOneHandicap) {
    Game game = GameLogicController::CreateNewGame(SettingsFor(2), nullptr);
    TreeSearchPlayer player({.Simulations = 1}, TickingClock(50), Faction::Rurud);
    const AIActionHolder choice = player.Decide(game, {.Kind = QuestionKind::SelectFaction, .PlayerId = SeatId(0)});
    // The answer is an index into the available factions, not the number of a faction.
    EXPECT_EQ(game.AvailableFactions.at(static_cast<std::size_t>(choice.Arguments.at(0))), Faction::Rurud);

    Player& cheater = game.Players[SeatId(1)];
    TreeSearchPlayer::GiveHandicap(cheater);
    // Given twice on purpose: the second call must not add another income.
    TreeSearchPlayer::GiveHandicap(cheater);
    ASSERT_EQ(cheater.AdditionalIncomeActions.size(), 1u);
    EXPECT_EQ(cheater.AdditionalIncomeActions[0]->ResourcesAndAmounts,
              (ResourceList{{Resource::Credits, 3}, {Resource::Ore, 2}}));
}

TEST(TreeSearchPlayer, DrawsRandomFactionsThatDontFollowFromThoseOfTheOthers) {
    GameLogicController::NewGameSettings settings = SettingsFor(4);
    settings.FactionSelectionMethod = FactionSelectionMethod::Random;
    // Keeps each combination once. If 500 trios were drawn independently from 1,680, some would
    // repeat and about 430 different ones would be left, which is above the limit of 400. Choices
    // that follow from each other would give far fewer.
    std::set<std::vector<Faction>> trios;
    constexpr int games = 500;
    for (settings.RandomSeed = 1; settings.RandomSeed <= games; ++settings.RandomSeed) {
        Game game = ReadyToStart(settings);
        QuestionPort port(game);
        // Seat 0 chooses at random and is left out of the trios, which look at the three thinkers
        // alone.
        GameRunner::Seats players{std::make_shared<RandomPlayer>()};
        while (players.size() < 4) players.push_back(Thinker(DifficultyLevel::Easy));
        GameRunner runner(game, port, players);
        // Stops at the first question of another kind. The factions are settled by then, and
        // playing on would just cost time.
        for (runner.Start(); runner.NextQuestion()->Kind == QuestionKind::SelectFaction;) runner.AnswerNext();
        std::vector<Faction> trio;
        for (int seat = 1; seat < 4; ++seat) trio.push_back(game.Players[SeatId(seat)].Faction);
        trios.insert(trio);
    }
    // 1,680 trios are possible.
    EXPECT_GT(trios.size(), 0.8 * games);
}

}  // namespace
}  // namespace ulvar
