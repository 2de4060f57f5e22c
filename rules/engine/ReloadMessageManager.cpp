/*
 * Feeds recorded messages back into the rules. HandleMessage looks up the handler for the
 * message's exact type, the handler calls an operation of this port or the facade directly, and
 * the rules run on the one game given at construction. The port passes itself along as the message
 * manager, so whatever the rules call meanwhile comes back here.
 */
#include "rules/engine/ReloadMessageManager.h"

#include "rules/actions/LeavingGame.h"
#include "rules/engine/GameLogicController.h"
#include "rules/engine/OfflineActions.h"
#include "rules/protocol/AnswerMessages.h"
#include "rules/protocol/GameMessages.h"

namespace ulvar {

ReloadMessageManager::ReloadMessageManager(Game& game) : game_(game) {
    // The handlers hold this, so the port has to stay where it was built: those of a copy would
    // still call the first object. Case returns the switch itself, which allows the chain, and
    // throws when a type is entered twice.
    handlers_
        .Case<RequestCompleteEnumListMessage>([this](const auto& message) {
            // value() throws for a message without its list. An empty list is passed on as an
            // answer.
            RequestCompleteEnumList(message.PlayerId, message.EnumeratedActions.value(), message.GameId);
        })
        .Case<RequestCompleteBooleanMessage>(
            [this](const auto& message) { RequestCompleteBoolean(message.PlayerId, message.Boolean, message.GameId); })
        .Case<RequestCompleteIntegerMessage>(
            [this](const auto& message) { RequestCompleteInteger(message.PlayerId, message.Integer, message.GameId); })
        .Case<RequestCompleteIntegerListMessage>([this](const auto& message) {
            // As above, a missing list is an error and an empty one is not.
            RequestCompleteIntegerList(message.PlayerId, message.List.value(), message.GameId);
        })
        .Case<RequestEndTurnMessage>([this](const auto& message) { RequestEndTurn(message.PlayerId, message.GameId); })
        .Case<NotifyEndTurnMessage>([this](const auto& message) { RequestEndTurn(message.PlayerId, message.GameId); })
        .Case<NotifyAiTakeOverMessage>(
            [this](const auto& message) { GameLogicController::HandSeatToComputer(game_, message.PlayerId, *this); })
        .Case<NotifySurrenderActionStreamMessage>(
            [this](const auto& message) { GameLogicController::Surrender(game_, message.SurrenderId, *this); });
}

// The unnamed last parameter is the game id that the message carried.
void ReloadMessageManager::RequestCompleteBoolean(const Guid& playerId, bool boolean, const Guid&) {
    GameLogicController::RequestCompleteBoolean(game_, playerId, *this, boolean);
}

void ReloadMessageManager::RequestCompleteInteger(const Guid& playerId, int integer, const Guid&) {
    GameLogicController::RequestCompleteInteger(game_, playerId, *this, integer);
}

void ReloadMessageManager::RequestCompleteIntegerList(const Guid& playerId, const std::vector<int>& list, const Guid&) {
    GameLogicController::RequestCompleteIntegerList(game_, playerId, *this, list);
}

void ReloadMessageManager::RequestCompleteEnumList(const Guid& playerId,
                                                   const std::vector<Enumerated>& enumeratedActions, const Guid&) {
    GameLogicController::RequestCompleteEnumList(game_, playerId, *this, enumeratedActions);
}

// Both the request and the notice of an end of turn arrive here. One that was recorded after the
// game's end does no harm, because the facade drops it.
void ReloadMessageManager::RequestEndTurn(const Guid& playerId, const Guid&) {
    GameLogicController::RequestEndTurn(game_, playerId, *this);
}

// The four operations for saved answers only add to the player's queue; no rule runs. No recorded
// message leads to them, since the constructor enters no handler for one.
void ReloadMessageManager::RequestSavedBoolean(const Guid& playerId, bool boolean) {
    GameLogicController::RequestSavedBoolean(game_, playerId, boolean);
}

void ReloadMessageManager::RequestSavedInteger(const Guid& playerId, int integer) {
    GameLogicController::RequestSavedInteger(game_, playerId, integer);
}

void ReloadMessageManager::RequestSavedIntegerList(const Guid& playerId, const std::vector<int>& list) {
    GameLogicController::RequestSavedIntegerList(game_, playerId, list);
}

void ReloadMessageManager::RequestSavedEnumList(const Guid& playerId, const std::vector<Enumerated>& actions) {
    GameLogicController::RequestSavedEnumList(game_, playerId, actions);
}

// The queued answer runs with this port as its message manager, so the rules treat it as they
// treat a replayed one.
void ReloadMessageManager::RequestProcessNextOfflineAction(const Guid& playerId) {
    GameLogicController::ProcessOfflineAction(game_, playerId, *this);
}

void ReloadMessageManager::RequestClearOfflineActions(const Guid& playerId) {
    GameLogicController::ClearOfflineActions(game_, playerId);
}

}  // namespace ulvar
