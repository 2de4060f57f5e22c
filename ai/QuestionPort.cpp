/*
 * Queues the questions that the rules raise and hands them out one at a time, while answers go
 * straight on to GameLogicController. The controller gets this port along with the answer, so
 * further questions land in the same queue. Bids can do without being asked for: in the auction
 * phase a question is made up when the queue is empty but a player is awaited.
 */
#include "ai/QuestionPort.h"

#include "rules/engine/GameLogicController.h"

namespace ulvar {

void QuestionPort::Serve(Game& game) {
    game_ = &game;
    waiting_.clear();
    newQuestions_ = 0;
}

/// An answer can raise questions of its own, which come before those that are still open. A player's turn comes after
/// everything else.
void QuestionPort::Ask(Question question) {
    if (question.Kind == QuestionKind::PlayerTurn) {
        waiting_.push_back(std::move(question));
        return;
    }
    // Counting the new questions keeps them in the order they were asked: with C open, an answer
    // that asks A and then B leaves A, B, C. Inserting at the very front would turn A and B round.
    waiting_.insert(waiting_.begin() + static_cast<std::ptrdiff_t>(newQuestions_), std::move(question));
    ++newQuestions_;
}

bool QuestionPort::HasQuestion() const {
    return !waiting_.empty() ||
           (game_->GamePhase == GamePhase::FactionAuctionPhase && !game_->AwaitingInputFromPlayers.empty());
}

Question QuestionPort::TakeQuestion() {
    if (!HasQuestion()) throw RulesError("No Action to Do");
    // What is asked from here on belongs to the next answer and goes to the front again.
    newQuestions_ = 0;
    if (waiting_.empty())
        return {.Kind = QuestionKind::FactionBid,
                .PlayerId = game_->AwaitingInputFromPlayers.front(),
                .Factions = game_->FactionsForAuction};
    Question question = std::move(waiting_.front());
    waiting_.erase(waiting_.begin());
    return question;
}

Guid QuestionPort::GameId() const { return game_->Id; }

// Designated initializers must follow the order in which Question declares its fields, so
// OPERATION_FIELDS has to yield them in that order, after Kind.
#define INTERACTION(Name, ...)                                                    \
    void QuestionPort::Interaction##Name(OPERATION_PARAMETERS(__VA_ARGS__)) {     \
        Ask(Question{.Kind = QuestionKind::Name, OPERATION_FIELDS(__VA_ARGS__)}); \
    }
#include "rules/actions/PortOperations.inc"

void QuestionPort::RequestCompleteBoolean(const Guid& playerId, bool boolean, const Guid&) {
    GameLogicController::RequestCompleteBoolean(*game_, playerId, *this, boolean);
}
void QuestionPort::RequestCompleteInteger(const Guid& playerId, int integer, const Guid&) {
    GameLogicController::RequestCompleteInteger(*game_, playerId, *this, integer);
}
void QuestionPort::RequestCompleteIntegerList(const Guid& playerId, const std::vector<int>& list, const Guid&) {
    GameLogicController::RequestCompleteIntegerList(*game_, playerId, *this, list);
}
void QuestionPort::RequestCompleteEnumList(const Guid& playerId, const std::vector<Enumerated>& enumeratedActions,
                                           const Guid&) {
    GameLogicController::RequestCompleteEnumList(*game_, playerId, *this, enumeratedActions);
}
void QuestionPort::RequestEndTurn(const Guid& playerId, const Guid&) {
    GameLogicController::RequestEndTurn(*game_, playerId, *this);
}

namespace {

[[noreturn]] void FailToStore() { throw std::logic_error("Computer players enter no decisions ahead of their turn"); }

}  // namespace

void QuestionPort::RequestSavedBoolean(const Guid&, bool) { FailToStore(); }
void QuestionPort::RequestSavedInteger(const Guid&, int) { FailToStore(); }
void QuestionPort::RequestSavedIntegerList(const Guid&, const std::vector<int>&) { FailToStore(); }
void QuestionPort::RequestSavedEnumList(const Guid&, const std::vector<Enumerated>&) { FailToStore(); }
void QuestionPort::RequestProcessNextOfflineAction(const Guid&) { FailToStore(); }
void QuestionPort::RequestClearOfflineActions(const Guid&) { FailToStore(); }

}  // namespace ulvar
