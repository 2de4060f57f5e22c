#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/DeviceClock.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/PlatformTime.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/LobbyMessages.h"

/// News about the players' times, and about the end of games.
namespace ulvar {

using namespace PushedNews;

namespace {

/// How long the platform takes to rate a game after it has told the result.
constexpr double SecondsBeforeRating = 2;

/// Stores the players' times after the platform has counted them anew.
struct DisplaySetDueTimeCommand final : ICommand {
    DisplaySetDueTimeCommand(const Guid& gameId, Dictionary<Guid, TimeSpan> quotas, Dictionary<Guid, DateTime> dueTimes)
        : GameId(gameId), Quotas(std::move(quotas)), DueTimes(std::move(dueTimes)) {}

    Guid GameId;
    Dictionary<Guid, TimeSpan> Quotas;
    Dictionary<Guid, DateTime> DueTimes;

    Promise<> Execute() override {
        const GameData* entry = GameHolder::Instance().Find(GameId);
        if (!entry || !entry->Data) return Resolved();
        Game& game = *entry->Data;
        game.MetaGameInfos.PlayerDueTimes = DueTimes;
        game.MetaGameInfos.PlayerTurnTimeQuotas = Quotas;
        if (!game.NetworkGameInfos || !game.NetworkGameInfos->AdditionalGameData) return Resolved();
        auto& stored = game.NetworkGameInfos->AdditionalGameData->PlayerDueTimes.emplace();
        for (const auto& [id, dueTime] : DueTimes) stored.Set(id, dueTime.Ticks);
        return Resolved();
    }
};

/// Stores new times of the players. They count at once, even while the user is being asked. In the game on screen they
/// are stored again after the moves that have led to them, because each move computes times of its own.
void HearOfDueTimes(const NotifyGameTurnTimeInfo& message) {
    GameData* game = GameHolder::Instance().Find(message.GameId);
    if (!game) return LogUnknownGame();
    Dictionary<Guid, DateTime> dueTimes = message.PlayerDueTimes.value();
    for (auto& [player, time] : dueTimes) time = FromPlatform(time);
    const auto times =
        std::make_shared<DisplaySetDueTimeCommand>(message.GameId, message.Quotas.value(), std::move(dueTimes));
    times->Execute();
    game->WaitingTimes = times;
    if (IsOnScreen(message)) Dispatcher::Instance().TryInteraction(times);
}

// Games that end because a player let the time run out

/// Tells the user that time has run out, after everything that was played before.
struct DisplayTimeOutCommand : ICommand {
    explicit DisplayTimeOutCommand(const Guid& gameId) : GameId(gameId) {}

    Guid GameId;

    Promise<> Execute() override {
        if (GameId != GameHolder::Instance().CurrentGameGuid()) return Resolved();
        // No player has ended the game, so only the platform knows the result.
        ShowMessage(Translate("Notifications/TimeUp"), [gameId = GameId] {
            if (gameId == GameHolder::Instance().CurrentGameGuid()) MessageManager::Instance().LoadAnew();
        });
        return Resolved();
    }
};

/// The awaited players whose time is up, or all awaited players when nobody's is.
std::vector<Guid> LatePlayers(const Game& game) {
    std::vector<Guid> late = game.AwaitingInputFromPlayers;
    const DateTime now = PlatformNow();
    std::erase_if(late, [&](const Guid& player) {
        const DateTime* due = game.MetaGameInfos.PlayerDueTimes.Find(player);
        return due && due->Ticks > now.Ticks;
    });
    return late.empty() ? game.AwaitingInputFromPlayers : late;
}

QString DescribeTimeOut(const Game& game) {
    const std::vector<Guid> late = LatePlayers(game);
    if (Contains(late, OwnId())) return Translate("Notifications/NotificationsTimeout");
    QStringList names;
    for (const Guid& player : late) names += NameInSentence(game.Players[player].Name);
    return names.isEmpty() ? Translate("Notifications/TimeUp")
                           : Translate("Notifications/TimeoutOfOthers").arg(Join(names));
}

/// Leaves planning if the message is about the game behind the plan, because a game's end is shown in the game itself.
Promise<> LeavePlanOf(const HalvexMessageBase& message) {
    ports::PlanningModeManager& planning = ports::PlanningModeManager::Instance();
    return message.GameId == planning.GameId() ? planning.Exit() : Resolved();
}

void TellOfTimeOut(const NotifyEndGameBecauseOfTimeOutStreamMessage& message, bool priority) {
    const GameData* game = GameHolder::Instance().Find(message.GameId);
    if (!game) {
        LogUnknownGame();
    } else if (!IsOnScreen(message)) {
        ports::NotificationsManager::Instance().NewNotification(DescribeTimeOut(*game->Data));
    } else if (!priority) {
        // Only news is told. A recorded message is part of the game that is being loaded.
        Dispatcher::Instance().TryDisplay(std::make_shared<DisplayTimeOutCommand>(message.GameId));
    }
    if (IsOfThisGame(message)) ports::OnlinePlayManager::Instance().UpdateGame(message.GameId);
}

void HearOfTimeOut(const NotifyEndGameBecauseOfTimeOutStreamMessage& message, bool priority) {
    LeavePlanOf(message).Done([=] { TellOfTimeOut(message, priority); });
}

// Results of games

void HearOfRating(const NotifyEndOfGameRanking& message) {
    LeavePlanOf(message);
    // A user who leaves the ended game also drops it.
    const bool isKnown = GameHolder::Instance().Find(message.GameId);
    FrameLoop::Instance().After(SecondsBeforeRating, &Dispatcher::Instance(), [message, isKnown, reader = OwnId()] {
        if (reader != OwnId()) return;
        ports::OnlinePlayManager::Instance().UpdateGame(message.GameId);
        if (!isKnown) return LogUnknownGame();
        if (!IsOnScreen(message)) {
            ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/NotificationRanking"));
        } else if (message.EloRanks) {
            // Games without a rating end with such a message, too.
            Lifecycle::DisplayEndOfGameRanking(*message.EloRanks, message.GameId);
        }
    });
}

/// Each of these kinds of news can mean that the user is awaited in another game than before.
template <typename... News>
void RefreshNextGameAfter() {
    (ports::LPManager::Instance().AddListener<News>([](const auto&, bool) { RefreshNextGame(); }), ...);
}

}  // namespace

void PushedNews::ListenToGames() {
    ports::LPManager& messages = ports::LPManager::Instance();
    RefreshNextGameAfter<ports::LineIsBack, StartGameStreamMessage, NotifyEndTurnMessage, NotifyGameTurnTimeInfo,
                         NotifyEndOfGameRanking, NotifyCustomTwoplayerGameAnswerStremMessage>();
    // An online game can't go on for another account. The turn that was begun in it is lost, so nobody is asked.
    messages.AddListener<ports::SignedOut>([](const auto&, bool) {
        const GameData* game = GameHolder::PlayedGameOrNull();
        if (game && IsPlayedOnline(*game->Data)) Lifecycle::RequestBackToMenu(false);
        // The next account may play in the same game, and has sent nothing yet.
        MessageManager::Instance().LastTurn = {};
    });
    messages.AddListener<NotifyGameTurnTimeInfo>([](const auto& message, bool) { HearOfDueTimes(message); });
    messages.AddListener<NotifyEndGameBecauseOfTimeOutStreamMessage>(HearOfTimeOut);
    messages.AddListener<NotifyEndOfGameRanking>([](const auto& message, bool) { HearOfRating(message); });
}

}  // namespace ulvar
