/*
 * Creates a game with assigned factions, lets random players answer the set-up questions, and
 * stops when the first PlayerTurn question is due. The moves of the player whose turn it is can
 * then be listed: TurnMove searches what Moves returns, and both overloads of Moves end in
 * ListMoves with the shared caches.
 */
#include "tests/support/FirstTurn.h"

#include "ai/RandomPlayer.h"
#include "tests/support/NewGames.h"

namespace ulvar {
namespace {

Game GameAtFirstTurn(std::vector<Faction> factions) {
    const int seats = static_cast<int>(factions.size());
    GameLogicController::NewGameSettings settings = SettingsFor(seats);
    settings.FactionSelectionMethod = FactionSelectionMethod::Assigned;
    settings.Factions = std::move(factions);
    Game game = ReadyToStart(settings);

    QuestionPort port(game);
    GameRunner runner(game, port, GameRunner::Seats(seats, std::make_shared<RandomPlayer>()));
    // The question that ends the loop stays unanswered, so the returned game still waits for the
    // first turn.
    for (runner.Start(); runner.NextQuestion()->Kind != QuestionKind::PlayerTurn;) runner.AnswerNext();
    return game;
}

}  // namespace

// Both references point into game, so game must be declared before them.
FirstTurn::FirstTurn(std::vector<Faction> factions)
    : game(GameAtFirstTurn(std::move(factions))),
      player(game.Players[game.CurrentPlayer]),
      opponent(game.Players[game.CurrentPlayerOrder.at(1)]) {}

std::vector<AIActionHolder> FirstTurn::Moves(QuestionKind kind, MoveListing listing) {
    return Moves(Question{.Kind = kind}, listing);
}

std::vector<AIActionHolder> FirstTurn::Moves(Question question, MoveListing listing) {
    // Replaces whatever PlayerId the caller put into the question.
    question.PlayerId = player.Id;
    MoveList moves;
    ListMoves(game, question, listing, caches, moves);
    return moves.Take();
}

std::optional<AIActionHolder> FirstTurn::TurnMove(MoveKind kind, MoveListing listing) {
    const std::vector<AIActionHolder> moves = Moves(QuestionKind::PlayerTurn, listing);
    const auto move = std::ranges::find(moves, kind, &AIActionHolder::ActionIdentifier);
    return move == moves.end() ? std::nullopt : std::optional(*move);
}

}  // namespace ulvar
