/*
 * Plays one person's seat on a local copy of the game. The copy is built from the host's stored
 * state and then moves on by received messages, strictly in the order of their numbers. A turn is
 * decided on the copy first and then handed to the host, whose answer shows whether the copy still
 * agrees.
 */
#include "tests/support/platform/OnlineClient.h"

#include "ai/QuestionPort.h"
#include "ai/RandomPlayer.h"
#include "rules/engine/AskAgain.h"
#include "rules/engine/RecordedGame.h"
#include "rules/protocol/Messages.h"
#include "tests/support/platform/AnswerCollector.h"

namespace ulvar {

OnlineClient::OnlineClient(const Guid& account, HostedGame& host, int seed)
    : account_(account), host_(host), decides_(std::make_unique<RandomPlayer>()), random_(seed) {
    Reload();
}

void OnlineClient::Reload() {
    game_ = std::make_unique<Game>(RebuildGame(host_.Stored(), host_.State().UtcNow));
    port_.emplace(*game_);
    // Counts from -1, so the first copy, built in the constructor, brings it to 0.
    ++numReloads_;
}

void OnlineClient::Receive(const std::string& text) {
    const std::shared_ptr<HalvexMessageBase> message = MessageFromJson(text);
    if (Contains(received_, message->MessageID)) return;
    if (!message->GameMessageNumber) return;

    int& current = game_->MetaGameInfos.CurrentMessageSequence;
    // At 10, message 11 is taken, 13 makes the client ask for everything from 11 on, and 9 is
    // ignored.
    if (*message->GameMessageNumber != current + 1) {
        // Asking for what is known already would go on for ever.
        if (*message->GameMessageNumber > current) AskForMissingMessages();
        return;
    }
    current = *message->GameMessageNumber;
    received_.push_back(message->MessageID);
    port_->HandleMessage(*message);
}

bool OnlineClient::IsAwaited() const {
    return !game_->MetaGameInfos.GameEnded && (Contains(game_->AwaitingInputFromPlayers, account_) ||
                                               Contains(game_->AwaitingEndTurnFromPlayers, account_));
}

std::vector<AIActionHolder> OnlineClient::DecideTurn() {
    Player& person = game_->Players[account_];
    std::vector<AIActionHolder> moves;
    while (!Contains(game_->AwaitingEndTurnFromPlayers, account_)) {
        QuestionPort asked(*game_);
        GameLogicController::AskAgain(*game_, account_, asked);

        // The person decides like a computer player and pays plainly. Nobody else draws these random numbers.
        std::swap(game_->RandGenerator, random_);
        person.IsAI = true;
        moves.push_back(decides_->Decide(*game_, asked.TakeQuestion()));
        // Taken back before the move is carried out, so that the person acts as a person.
        person.IsAI = false;
        std::swap(game_->RandGenerator, random_);

        CallActualAction(*game_, person, moves.back(), *port_);
    }
    return moves;
}

void OnlineClient::PlayTurn() {
    const HostedGame::Signals answers = SignalsFor(*game_, account_, DecideTurn());
    // One message for each answer and one for the end of the turn: at 20 with three answers, 24.
    const int expected = game_->MetaGameInfos.CurrentMessageSequence + static_cast<int>(answers.size()) + 1;
    // When others were faster, their moves come before this turn.
    if (host_.EndTurn(account_, answers) != expected) return Reload();
    // The host does not push a person's own turn back, so its end is applied to the copy here.
    port_->RequestEndTurn(account_, game_->Id);
    game_->MetaGameInfos.CurrentMessageSequence = expected;
}

}  // namespace ulvar
