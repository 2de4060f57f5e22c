#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/lifecycle/GameCommands.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Games.h"
#include "rules/actions/LeavingGame.h"

namespace ulvar {

namespace {

ports::MainGameScreenManager& ScreenToLeave() { return ports::MainGameScreenManager::Instance(); }

struct RequestBackToMenuCommand final : ICommand {
    RequestBackToMenuCommand(bool toRunning, MenuTab tab) : ToRunning(toRunning), Tab(tab) {}

    bool ToRunning;
    MenuTab Tab;

    Promise<> Execute() override {
        ScreenToLeave().EndGame(ToRunning, Tab);
        return Resolved();
    }
};

/// Takes an online game from the platform. People need not wait for a line that may be lost.
struct DisplayNextGameCommand final : ICommand {
    explicit DisplayNextGameCommand(const Guid& gameId) : GameId(gameId) {}

    Guid GameId;

    Promise<> Execute() override {
        const Deferred<> end;
        CoverUntil(ports::GameByTurnstepDownloader::Instance().GetGame(GameId))
            .Done([end](const GamePtr& game) {
                Lifecycle::DisplayReloadGame(game, false);
                end.Resolve();
            })
            .Fail([end] {
                ScreenToLeave().EndGame(true, MenuTab::Count);
                ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/GameNotLoaded"));
                end.Resolve();
            });
        return end;
    }
};

struct RequestChangeGameCommand final : ICommand {
    explicit RequestChangeGameCommand(const Guid& gameId) : GameId(gameId) {}

    Guid GameId;

    Promise<> Execute() override {
        // With the game that goes this command is forgotten, too.
        ScreenToLeave().PutAway().Done(
            [next = std::make_shared<DisplayNextGameCommand>(GameId)] { Dispatcher::Instance().TryDisplay(next); });
        return Resolved();
    }
};

bool IsOnlyHere(const Guid& gameId) {
    const GameData* game = GameHolder::Instance().Find(gameId);
    return game && game->IsLocal;
}

/// The display doesn't wait for the platform. If that refuses, the game goes on there, and so it does here.
struct RequestSurrenderCommand final : ICommand {
    RequestSurrenderCommand(const Guid& surrenderId, const Guid& gameId) : SurrenderId(surrenderId), GameId(gameId) {}

    Guid SurrenderId;
    Guid GameId;

    Promise<> Execute() override {
        if (!IsOnlyHere(GameId)) Lifecycle::SurrenderOnPlatform(GameId);
        Lifecycle::DisplaySurrender(SurrenderId, GameId);
        return Resolved();
    }
};

struct DisplaySurrenderCommand final : ICommand {
    DisplaySurrenderCommand(const Guid& surrenderId, const Guid& gameId) : SurrenderId(surrenderId), GameId(gameId) {}

    Guid SurrenderId;
    Guid GameId;

    Promise<> Execute() override {
        const GameData* game = GameHolder::Instance().Find(GameId);
        if (!game) return Resolved();
        UlvarDummyMessageManager nobody;
        const bool isOnScreen = GameId == GameHolder::Instance().CurrentGameGuid();
        GameLogicController::Surrender(
            *game->Data, SurrenderId,
            isOnScreen ? static_cast<IUlvarMessageManager&>(MessageManager::Instance()) : nobody);
        return Resolved();
    }
};

struct DisplayEndOfGameRankingCommand final : ICommand {
    DisplayEndOfGameRankingCommand(std::vector<MatchResult> eloRanks, const Guid& gameId)
        : EloRanks(std::move(eloRanks)), GameId(gameId) {}

    std::vector<MatchResult> EloRanks;
    Guid GameId;

    Promise<> Execute() override {
        const bool isOnScreen = GameId == GameHolder::Instance().CurrentGameGuid();
        if (isOnScreen) ports::MainGameScreenManager::Instance().UpdateRanking(EloRanks);
        return Resolved();
    }
};

/// The platform has counted the players' times anew.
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

}  // namespace

CommandPtr GameCommands::RequestBackToMenu(bool toRunning, MenuTab tab) {
    return std::make_shared<RequestBackToMenuCommand>(toRunning, tab);
}

CommandPtr GameCommands::RequestChangeGame(const Guid& gameId) {
    return std::make_shared<RequestChangeGameCommand>(gameId);
}

CommandPtr GameCommands::RequestSurrender(const Guid& surrenderId, const Guid& gameId) {
    return std::make_shared<RequestSurrenderCommand>(surrenderId, gameId);
}

CommandPtr GameCommands::DisplaySurrender(const Guid& surrenderId, const Guid& gameId) {
    return std::make_shared<DisplaySurrenderCommand>(surrenderId, gameId);
}

CommandPtr GameCommands::DisplayEndOfGameRanking(const std::vector<MatchResult>& eloRanks, const Guid& gameId) {
    return std::make_shared<DisplayEndOfGameRankingCommand>(eloRanks, gameId);
}

CommandPtr GameCommands::DisplaySetDueTime(const Guid& gameId, const Dictionary<Guid, TimeSpan>& quotas,
                                           const Dictionary<Guid, DateTime>& dueTimes) {
    return std::make_shared<DisplaySetDueTimeCommand>(gameId, quotas, dueTimes);
}

}  // namespace ulvar
