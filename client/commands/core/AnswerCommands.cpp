#include "client/commands/core/AnswerCommands.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/WaitForPlatform.h"
#include "client/ports/ActionPanels.h"
#include "client/ports/ComputerSeats.h"
#include "client/ports/InformationPanels.h"
#include "client/ports/OnlineServices.h"
#include "client/ports/RunningGames.h"
#include "rules/engine/GameLogicController.h"
#include "rules/engine/OfflineActions.h"
#include "rules/engine/RestorePoint.h"
#include "rules/engine/TypeSwitch.h"

namespace ulvar {

namespace {

void StopThinking(const Guid& playerId) {
    if (auto* strip = ports::PlayerInfoManager::Instance().FindPlayerInfo(playerId)) strip->SetThinking(false);
}

/// Whether the answer belongs to the moves that its player is planning. Power is accepted or not when it is offered.
bool IsPlanned(const Guid& playerId, const HalvexBaseSignal& answer, const Game& game) {
    const ports::PlanningModeManager& planning = ports::PlanningModeManager::Instance();
    const bool isAboutPower =
        game.GamePhase == GamePhase::PassiveCharging && dynamic_cast<const RequestCompleteBooleanSignal*>(&answer);
    return planning.Planning() && planning.PlayerId() == playerId && !isAboutPower;
}

void BringIntoGame(const Guid& playerId, AnswerPtr answer, Promise<> sent = Resolved()) {
    Dispatcher::Instance().TryInteraction(
        std::make_shared<DisplayRequestCommand>(playerId, std::move(answer), std::move(sent)));
}

}  // namespace

PlayersRequest::PlayersRequest(const Guid& playerId) : PlayerId(playerId) {
    if (const GameData* game = GameHolder::Instance().CurrentGameOrNull()) givenIn_ = game->Data;
}

Promise<> PlayersRequest::Execute() {
    GameData& game = GameHolder::Instance().CurrentGame();
    return game.Data == givenIn_ ? BringIn(game) : Resolved();
}

Promise<> RequestCommand::BringIn(GameData& game) {
    StopThinking(PlayerId);
    if (IsPlanned(PlayerId, *Given, *game.Data)) {
        ports::PlanningModeManager::Instance().QueuedAnswers.push_back(Given);
    }
    if (!game.IsLocal) MessageManager::Instance().QueuedServerMessages.push_back(Given);
    BringIntoGame(PlayerId, Given);
    return Resolved();
}

Promise<> RequestSavedCommand::BringIn(GameData&) {
    MessageManager::Instance().QueuedServerMessages.push_back(Given);
    BringIntoGame(PlayerId, Given);
    return Resolved();
}

// The end of a turn

namespace {

bool IsOnScreen(const Guid& gameId) { return GameHolder::Instance().CurrentGameGuid() == gameId; }

void AskToSendAgain(const Guid& playerId, const Guid& gameId);

/// The platform may have got the turn although its reply was lost. Then the game has moved on there.
void SendAgain(const Guid& playerId, const Guid& gameId) {
    const GamePtr here = GameHolder::Instance().CurrentGame().Data;
    WaitForPlatform(ports::GameByTurnstepDownloader::Instance().GetGame(gameId), Translate("Generic/Loading"), gameId)
        .Done([=](const GamePtr& there) {
            if (!IsOnScreen(gameId)) return;
            if (there->MetaGameInfos.CurrentMessageSequence != here->MetaGameInfos.CurrentMessageSequence) {
                return Lifecycle::DisplayReloadGame(there, false);
            }
            GameHolder::Instance().SetGame(here);
            MessageManager::Instance().RequestEndTurn(playerId, gameId);
        })
        .Fail([=] { AskToSendAgain(playerId, gameId); });
}

void AskToSendAgain(const Guid& playerId, const Guid& gameId) {
    if (!IsOnScreen(gameId)) return;
    ports::YesNoActionPanelManager::Instance().Show(Translate("Specific/TurnNotSent")).Always([=](bool again) {
        if (!IsOnScreen(gameId)) return;
        if (again) return SendAgain(playerId, gameId);
        MessageManager::Instance().AskAgain();
    });
}

/// Sends the answers of the turn. They come back when the platform doesn't take them.
Promise<> SendTurn(const Guid& playerId, const Guid& gameId) {
    std::vector<AnswerPtr>& queued = MessageManager::Instance().QueuedServerMessages;
    std::erase_if(queued, [&](const AnswerPtr& answer) { return answer->GameId != gameId; });
    EndTurnSignal turn(std::exchange(queued, {}));
    turn.GameId = gameId;

    Deferred<> sent;
    const auto lost = [=, answers = *turn.Signals](const GameCommandReplySignal& reply) {
        Db::LogWarning("The platform has not taken the turn: " + reply.Error.value_or(""));
        std::vector<AnswerPtr>& later = MessageManager::Instance().QueuedServerMessages;
        later.insert(later.begin(), answers.begin(), answers.end());
        sent.Reject();
        AskToSendAgain(playerId, gameId);
    };
    WaitForPlatform(ports::GameHub::Instance().RequestEndTurn(turn), Translate("Generic/SendingTurn"), gameId)
        .Done([=](const GameCommandReplySignal& reply) {
            if (!reply.Error.value_or("").empty()) return lost(reply);
            if (const GameData* game = GameHolder::Instance().Find(gameId)) {
                game->Data->MetaGameInfos.CurrentMessageSequence = reply.CurrentMessageSequence;
            }
            sent.Resolve();
        })
        .Fail(lost);
    return sent;
}

}  // namespace

Promise<> RequestEndTurnCommand::BringIn(GameData& game) {
    StopThinking(PlayerId);
    const Guid gameId = game.Data->Id;
    // A turn that isn't over here must not be over on the platform.
    const bool isSent = !game.IsLocal && Contains(game.Data->AwaitingEndTurnFromPlayers, PlayerId);
    const Promise<> sent = isSent ? SendTurn(PlayerId, gameId) : Resolved();
    // It has its place before whatever the others do next, which may arrive sooner than the reply.
    BringIntoGame(PlayerId, std::make_shared<RequestEndTurnSignal>(gameId), sent);
    return sent;
}

// Into the game

Promise<> DisplayRequestCommand::Execute() {
    if (Sent.IsRejected()) return Resolved();
    const GamePtr game = GameHolder::Instance().CurrentGame().Data;
    MessageManager& port = MessageManager::Instance();
    const std::size_t displays = Dispatcher::Instance().QueuedDisplays().size();
    try {
        AnswerOrRestore(*game, [&] { GiveAnswer(*game, PlayerId, *Given, port); });
    } catch (...) {
        Dispatcher::Instance().KeepDisplays(displays);
        std::erase(port.QueuedServerMessages, Given);
        ports::AIHolder::Instance().AnswerRefused(PlayerId);
        port.AskAgain();
        throw;
    }
    return Resolved();
}

void GiveAnswer(Game& game, const Guid& playerId, const HalvexBaseSignal& answer, IUlvarMessageManager& port) {
    using namespace GameLogicController;
    TypeSwitch<HalvexBaseSignal>()
        .Case<RequestCompleteBooleanSignal>(
            [&](const auto& given) { RequestCompleteBoolean(game, playerId, port, given.Boolean); })
        .Case<RequestCompleteIntegerSignal>(
            [&](const auto& given) { RequestCompleteInteger(game, playerId, port, given.Integer); })
        .Case<RequestCompleteIntegerListSignal>(
            [&](const auto& given) { RequestCompleteIntegerList(game, playerId, port, given.List.value()); })
        .Case<RequestCompleteEnumListSignal>(
            [&](const auto& given) { RequestCompleteEnumList(game, playerId, port, given.EnumeratedActions.value()); })
        .Case<RequestEndTurnSignal>([&](const auto&) {
            if (!game.MetaGameInfos.GameEnded) RequestEndTurn(game, playerId, port);
        })
        .Case<RequestSavedBooleanSignal>([&](const auto& given) { RequestSavedBoolean(game, playerId, given.Boolean); })
        .Case<RequestSavedIntegerSignal>([&](const auto& given) { RequestSavedInteger(game, playerId, given.Integer); })
        .Case<RequestSavedIntegerListSignal>(
            [&](const auto& given) { RequestSavedIntegerList(game, playerId, given.List.value()); })
        .Case<RequestSavedEnumListSignal>(
            [&](const auto& given) { RequestSavedEnumList(game, playerId, given.EnumeratedActions.value()); })
        .Case<RequestProcessNextOfflineActionSignal>([&](const auto&) { ProcessOfflineAction(game, playerId, port); })
        .Case<RequestClearOfflineActionsSignal>([&](const auto&) { ClearOfflineActions(game, playerId); })
        .Switch(answer);
}

}  // namespace ulvar
