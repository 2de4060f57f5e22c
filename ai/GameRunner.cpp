/*
 * Drives a game through its port: the rules run until a question is due, it waits in next_, and
 * its answer sets them going again. Start or Resume has to come first, as they fetch the first
 * question.
 */
#include "ai/GameRunner.h"

#include "rules/engine/AskAgain.h"
#include "rules/engine/GameLogicController.h"

namespace ulvar {
GameRunner::GameRunner(Game& game, QuestionPort& port, Seats seats)
    : game_(game), port_(port), seats_(std::move(seats)) {
    if (seats_.size() != game_.PlayerGuidsSorted.size())
        throw std::invalid_argument("One computer player is needed for each seat");
    // The rules spare computers some choices and count on their plain ways to pay.
    for (auto& [id, player] : game_.Players) player.IsAI = true;
}

void GameRunner::Start() {
    GameLogicController::StartGame(game_, port_);
    TakeNext();
}

void GameRunner::Resume() {
    // The question itself isn't taken from the stored game, so the rules put it to the first
    // awaited player anew.
    if (!game_.MetaGameInfos.GameEnded)
        GameLogicController::AskAgain(game_, game_.AwaitingInputFromPlayers.at(0), port_);
    TakeNext();
}

void GameRunner::AnswerNext() {
    // Emptied before the answer, so next_ stays null when that ends the game. Without a due
    // question value() throws.
    const Question question = std::exchange(next_, std::nullopt).value();
    const auto seat = static_cast<std::size_t>(IndexOf(game_.PlayerGuidsSorted, question.PlayerId));
    Answer(game_, question, *seats_.at(seat), port_);
    TakeNext();
}

void GameRunner::PlayToEnd() {
    while (next_) AnswerNext();
}

void GameRunner::TakeNext() {
    if (!game_.MetaGameInfos.GameEnded) next_ = port_.TakeQuestion();
}

}  // namespace ulvar
