#include "client/commands/core/AnswerCommands.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/WaitForPlatform.h"
#include "client/commands/push/PushedNews.h"
#include "client/foundation/core/Texts.h"
#include "client/ports/Dialogs.h"
#include "client/ports/OnlineServices.h"
#include "client/ports/PushedMessages.h"
#include "client/ports/RunningGames.h"
#include "rules/engine/RestorePoint.h"
#include "rules/engine/protocol/AnswerSignals.h"
#include "rules/engine/protocol/GameMessages.h"

/// Turns, times and the end of games.
namespace ulvar {

using namespace PushedNews;

namespace {

/// The platform rates a game after it has told the result.
constexpr double SecondsBeforeRating = 2;

void Notify(const char* term) { ports::NotificationsManager::Instance().NewNotification(Translate(term)); }

void HearOfEndTurn(const NotifyEndTurnMessage& message, bool priority) {
    const GameData* game = GameHolder::Instance().Find(message.GameId);
    if (!game) return LogUnknownGame();
    if (IsOnScreen(message)) return Lifecycle::DisplayEndTurn(message.PlayerId, priority);

    UlvarDummyMessageManager nobody;
    AnswerOrRestore(*game->Data,
                    [&] { GiveAnswer(*game->Data, message.PlayerId, RequestEndTurnSignal(message.GameId), nobody); });
    RefreshNextGame();
}

void HearOfDueTimes(const NotifyGameTurnTimeInfo& message) {
    if (!GameHolder::Instance().Find(message.GameId)) return LogUnknownGame();
    Dispatcher::Instance().TryInteraction(ports::GameLifecycle::Instance().DisplaySetDueTime(
        message.GameId, message.Quotas.value(), message.PlayerDueTimes.value()));
}

// Games that end because a player let the time run out

/// The platform knows how the game stands. The client cannot tell, since no player has ended it.
void LoadEndedGame(const Guid& gameId) {
    WaitForPlatform(ports::GameByTurnstepDownloader::Instance().GetGame(gameId), Translate("Generic/Loading"), gameId)
        .Done([gameId](const GamePtr& game) {
            if (gameId == GameHolder::Instance().CurrentGameGuid()) Lifecycle::DisplayReloadGame(game, false);
        })
        .Fail([gameId] {
            if (gameId == GameHolder::Instance().CurrentGameGuid()) Lifecycle::RequestBackToMenu(true);
        });
}

/// Comes after everything that was played before.
struct DisplayTimeOutCommand : ICommand {
    explicit DisplayTimeOutCommand(const Guid& gameId) : GameId(gameId) {}

    Guid GameId;

    Promise<> Execute() override {
        if (GameId != GameHolder::Instance().CurrentGameGuid()) return Resolved();
        ports::MainGameScreenManager::Instance().EndReason = QStringLiteral("time_up");
        ShowMessage(Translate("Notifications/TimeUp"), [gameId = GameId] { LoadEndedGame(gameId); });
        return Resolved();
    }
};

void HearOfTimeOut(const NotifyEndGameBecauseOfTimeOutStreamMessage& message, bool priority) {
    if (!GameHolder::Instance().Find(message.GameId)) {
        LogUnknownGame();
    } else if (!IsOnScreen(message)) {
        Notify("Notifications/NotificationsTimeout");
        ports::MenuScreenManager::Instance().UpdateGame(message.GameId);
    } else if (!priority) {
        // Recorded, it is a part of the game that is being loaded.
        Dispatcher::Instance().TryDisplay(std::make_shared<DisplayTimeOutCommand>(message.GameId));
    }
    if (IsOfThisGame(message)) RefreshRunningGames(message);
}

void HearOfRating(const NotifyEndOfGameRanking& message) {
    FrameLoop::Instance().After(SecondsBeforeRating, &Dispatcher::Instance(), [message] {
        if (!GameHolder::Instance().Find(message.GameId)) return LogUnknownGame();
        if (IsOnScreen(message)) return Lifecycle::DisplayEndOfGameRanking(message.EloRanks.value(), message.GameId);
        Notify("Notifications/NotificationRanking");
        ports::GameHub::Instance().CheckForOpenGamesWhereItIsMyTurn();
    });
}

}  // namespace

void PushedNews::ListenToGames() {
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<NotifyEndTurnMessage>(HearOfEndTurn);
    messages.AddListener<NotifyGameTurnTimeInfo>([](const auto& message, bool) { HearOfDueTimes(message); });
    messages.AddListener<NotifyEndGameBecauseOfTimeOutStreamMessage>(HearOfTimeOut);
    messages.AddListener<NotifyEndOfGameRanking>([](const auto& message, bool) { HearOfRating(message); });
}

}  // namespace ulvar
