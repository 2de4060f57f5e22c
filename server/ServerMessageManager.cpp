/*
 * Records what happens in a game and files it for the receivers. The Request functions and
 * DisplayAITakeover build a message and pass it to ProcessReceivers, which stamps it, appends it
 * to the last turn step, numbers it and hands it to PutMsg for each person. For a computer seat
 * most Request functions then apply the answer to the game through GameLogicController. A person's
 * answer must have been applied by the caller before.
 */
#include "server/ServerMessageManager.h"

#include "rules/engine/GameLogicController.h"
#include "rules/engine/OfflineActions.h"
#include "rules/protocol/AnswerMessages.h"
#include "rules/protocol/GameMessages.h"

namespace ulvar {
namespace {

/// Some of the platform's games are recorded with a step for each turn. This one has a single step.
bool HasStepForEachTurn(std::string_view gamePrefix) {
    // For these prefixes the end of a turn opens a new step; for others all messages gather in the
    // last step there is.
    return gamePrefix == "zon" || gamePrefix == "wiq" || gamePrefix == "muj";
}

}  // namespace

// The port keeps a reference to the game, which therefore has to outlive it.
ServerMessageManager::ServerMessageManager(std::string gamePrefix, Game& game, std::vector<Guid> receivers)
    : ReceiverIds(std::move(receivers)), GamePrefix(std::move(gamePrefix)), game_(game) {}

// Changes the stamps for messages to come and lets RunServerAI go on past one decision. Messages
// already in the outboxes stay there with their old stamps.
void ServerMessageManager::InitializeNewAiMode(std::string prefix, const Guid& transactionId,
                                               std::vector<Guid> receivers) {
    ServerAIRunning = true;
    ReceiverIds = std::move(receivers);
    GamePrefix = std::move(prefix);
    TransactionId = transactionId;
}

// Stamping needs no particular order, but the message has to be in its step before the counting,
// or its number would be one too low.
void ServerMessageManager::ProcessReceivers(const Message& message, bool endsTurn) {
    message->GameId = game_.Id;
    message->GamePrefix = GamePrefix;
    message->Time = game_.UtcNow();
    message->ByServerAi = ServerAIRunning;
    message->TransactionId = TransactionId;
    message->SentFromHalvexId = CurrentHalvexUser;

    std::vector<TurnStep>& steps = game_.TurnSteps.value();
    // The game needs at least one step: without any, the index wraps round and at() throws.
    steps.at(steps.size() - 1).Actions.push_back(message);
    // Opened after the message is stored, so the end of a turn belongs to the turn that it closes.
    // The empty step adds nothing to the count.
    if (endsTurn && HasStepForEachTurn(GamePrefix)) steps.emplace_back();
    std::size_t count = 0;
    for (const TurnStep& step : steps) count += step.Actions.size();
    // Numbers run through the whole game from 1. With steps of 3 and 1 messages, the next one
    // makes the second step 2 long and gets number 5.
    message->GameMessageNumber = static_cast<int>(count);
    game_.MetaGameInfos.CurrentMessageSequence = static_cast<int>(count);

    for (const Guid& receiver : ReceiverIds)
        if (!IsComputer(receiver)) PutMsg(receiver, game_.Id, message);
}

void ServerMessageManager::ProcessAIActions(const std::vector<Message>& actions) {
    // Only records them, in the given order. Nothing is applied here, not even for computer seats.
    for (const Message& action : actions) ProcessReceivers(action);
}

void ServerMessageManager::PutMsg(const Guid& receiver, const Guid& gameId, const Message& message) {
    message->MessageID = Guid::NewGuid();
    message->GameId = gameId;
    // The first message for an account creates its outbox, so an account that was sent nothing has
    // no entry.
    std::vector<Message>* outbox = MessagesToSend.Find(receiver);
    if (!outbox) outbox = &MessagesToSend.Set(receiver, {});
    outbox->push_back(message);
}

void ServerMessageManager::SetSteamNotificationStatus(const Guid& user, std::string userStatus) {
    // A missing session id counts like an empty one, and the status is then dropped silently.
    const bool inSteamSession = game_.NetworkGameInfos && !game_.NetworkGameInfos->SteamSessionId.value_or("").empty();
    if (inSteamSession) SteamUserStatus.Set(user, std::move(userStatus));
}

// Only announces the change; handing over the seat is up to the caller.
void ServerMessageManager::DisplayAITakeover(const Guid& playerId) {
    ProcessReceivers(std::make_shared<NotifyAiTakeOverMessage>(playerId));
}

// Recording comes first because the rules get this port too: whatever they report while applying
// the answer must have a later number than the answer itself. The last parameter isn't needed,
// since ProcessReceivers takes the id from the game.
void ServerMessageManager::RequestCompleteBoolean(const Guid& playerId, bool boolean, const Guid&) {
    ProcessReceivers(std::make_shared<RequestCompleteBooleanMessage>(playerId, boolean));
    if (IsComputer(playerId)) GameLogicController::RequestCompleteBoolean(game_, playerId, *this, boolean);
}

void ServerMessageManager::RequestCompleteInteger(const Guid& playerId, int integer, const Guid&) {
    ProcessReceivers(std::make_shared<RequestCompleteIntegerMessage>(playerId, integer));
    if (IsComputer(playerId)) GameLogicController::RequestCompleteInteger(game_, playerId, *this, integer);
}

void ServerMessageManager::RequestCompleteIntegerList(const Guid& playerId, const std::vector<int>& list, const Guid&) {
    ProcessReceivers(std::make_shared<RequestCompleteIntegerListMessage>(playerId, list));
    if (IsComputer(playerId)) GameLogicController::RequestCompleteIntegerList(game_, playerId, *this, list);
}

void ServerMessageManager::RequestCompleteEnumList(const Guid& playerId,
                                                   const std::vector<Enumerated>& enumeratedActions, const Guid&) {
    // The choices are copied neither back nor checked here; the rules see the same list that was
    // recorded, and see it only for a computer seat.
    ProcessReceivers(std::make_shared<RequestCompleteEnumListMessage>(playerId, enumeratedActions));
    if (IsComputer(playerId)) GameLogicController::RequestCompleteEnumList(game_, playerId, *this, enumeratedActions);
}

// Has no branch for computer seats, unlike the answers above. The flag marks the message as the
// one that closes a turn step.
void ServerMessageManager::RequestEndTurn(const Guid& playerId, const Guid&) {
    ProcessReceivers(std::make_shared<NotifyEndTurnMessage>(playerId), true);
}

// An answer saved for later is applied without the port, so applying it can't record anything
// here.
void ServerMessageManager::RequestSavedBoolean(const Guid& playerId, bool boolean) {
    ProcessReceivers(std::make_shared<RequestSavedBooleanMessage>(playerId, boolean));
    if (IsComputer(playerId)) GameLogicController::RequestSavedBoolean(game_, playerId, boolean);
}

void ServerMessageManager::RequestSavedInteger(const Guid& playerId, int integer) {
    ProcessReceivers(std::make_shared<RequestSavedIntegerMessage>(playerId, integer));
    if (IsComputer(playerId)) GameLogicController::RequestSavedInteger(game_, playerId, integer);
}

void ServerMessageManager::RequestSavedIntegerList(const Guid& playerId, const std::vector<int>& list) {
    ProcessReceivers(std::make_shared<RequestSavedIntegerListMessage>(playerId, list));
    if (IsComputer(playerId)) GameLogicController::RequestSavedIntegerList(game_, playerId, list);
}

void ServerMessageManager::RequestSavedEnumList(const Guid& playerId, const std::vector<Enumerated>& actions) {
    ProcessReceivers(std::make_shared<RequestSavedEnumListMessage>(playerId, actions));
    if (IsComputer(playerId)) GameLogicController::RequestSavedEnumList(game_, playerId, actions);
}

// Here the rules do get the port, because carrying out a saved action can lead to further
// messages. The request is therefore recorded before them.
void ServerMessageManager::RequestProcessNextOfflineAction(const Guid& playerId) {
    ProcessReceivers(std::make_shared<RequestProcessNextOfflineActionMessage>(playerId));
    if (IsComputer(playerId)) GameLogicController::ProcessOfflineAction(game_, playerId, *this);
}

void ServerMessageManager::RequestClearOfflineActions(const Guid& playerId) {
    ProcessReceivers(std::make_shared<RequestClearOfflineActionsMessage>(playerId));
    if (IsComputer(playerId)) GameLogicController::ClearOfflineActions(game_, playerId);
}

}  // namespace ulvar
