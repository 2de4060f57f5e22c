#include "ai/GameRunner.h"

#include "rules/engine/GameLogicController.h"

namespace ulvar {
namespace {

/// Asks again what a stored game waits for. Decisions that only follow from another one are not returned to.
void AskAgain(const Game& game, IUlvarMessageManager& port) {
    const ActionPtr& pending = game.RoundDescription.ActionToComplete;
    const Guid& player = game.AwaitingInputFromPlayers.at(0);
    switch (pending->Type) {
    case ActionType::RotateSector: return port.InteractionRotateSector(player);
    case ActionType::SelectFaction: return port.InteractionSelectFaction(player);
    case ActionType::FactionBid: return port.InteractionFactionBid(player, game.FactionsForAuction);
    case ActionType::PlaceStructureFreely:
        return port.InteractionPlaceStructureFreely(player, As<PlaceStructureFreelyAction>(pending).StructureType);
    case ActionType::SelectRoundBooster: return port.InteractionSelectRoundBooster(player);
    case ActionType::AcceptPower:
        return port.InteractionAcceptPower(player, As<AcceptPowerAction>(pending).PowerAmount);
    case ActionType::SelectAction:
        return port.InteractionSelectAction(player, As<SelectActionAction>(pending).ActionsToSelectFrom);
    case ActionType::PlayerTurn: return port.InteractionPlayerTurn(player);
    default: throw RulesError("Can't take up a game at " + NameOf(pending->Type));
    }
}

}  // namespace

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
    if (!game_.MetaGameInfos.GameEnded) AskAgain(game_, port_);
    TakeNext();
}

void GameRunner::AnswerNext() {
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
