#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/commands/Lifecycle.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/GameMessages.h"

/// The times and the end of games.
namespace ulvar {

using namespace PushedNews;

namespace {

/// The platform rates a game after it has told the result.
constexpr double SecondsBeforeRating = 2;

void HearOfDueTimes(const NotifyGameTurnTimeInfo& message) {
    if (!GameHolder::Instance().Find(message.GameId)) return LogUnknownGame();
    Dispatcher::Instance().TryInteraction(ports::GameLifecycle::Instance().DisplaySetDueTime(
        message.GameId, message.Quotas.value(), message.PlayerDueTimes.value()));
}

// Games that end because a player let the time run out

/// Comes after everything that was played before.
struct DisplayTimeOutCommand : ICommand {
    explicit DisplayTimeOutCommand(const Guid& gameId) : GameId(gameId) {}

    Guid GameId;

    Promise<> Execute() override {
        if (GameId != GameHolder::Instance().CurrentGameGuid()) return Resolved();
        // No player has ended it, so only the platform knows how it stands.
        ShowMessage(Translate("Notifications/TimeUp"), [] { MessageManager::Instance().LoadAnew(); });
        return Resolved();
    }
};

void HearOfTimeOut(const NotifyEndGameBecauseOfTimeOutStreamMessage& message, bool priority) {
    if (!GameHolder::Instance().Find(message.GameId)) {
        LogUnknownGame();
    } else if (!IsOnScreen(message)) {
        ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/NotificationsTimeout"));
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
        if (IsOnScreen(message)) {
            // Games without a rating end with such a message too.
            if (message.EloRanks) Lifecycle::DisplayEndOfGameRanking(*message.EloRanks, message.GameId);
            return;
        }
        ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/NotificationRanking"));
        CountOpenGames();
    });
}

}  // namespace

void PushedNews::ListenToGames() {
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<NotifyGameTurnTimeInfo>([](const auto& message, bool) { HearOfDueTimes(message); });
    messages.AddListener<NotifyEndGameBecauseOfTimeOutStreamMessage>(HearOfTimeOut);
    messages.AddListener<NotifyEndOfGameRanking>([](const auto& message, bool) { HearOfRating(message); });
}

}  // namespace ulvar
