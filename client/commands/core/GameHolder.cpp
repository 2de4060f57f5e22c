#include "client/commands/core/GameHolder.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/Platform.h"
#include "client/ports/online/PushedMessages.h"

namespace ulvar {

namespace {

/// Whether the game is the same as on the platform. It isn't while moves wait to be shown, or before the player's turn
/// has reached the platform.
bool IsAsOnPlatform(const GameData& game) {
    const MessageManager* port = MessageManager::InstanceOrNull();
    const Dispatcher* queues = Dispatcher::InstanceOrNull();
    const bool isTurnHere = !game.Unsent.empty() || (port && port->IsSendingTurnOf(game.Data->Id));
    return !isTurnHere && !game.IsEarlier && (!queues || queues->AreQueuesEmpty());
}

/// Whether it is a local game that can be played on.
bool IsUnfinished(const GameData& game) {
    if (!game.IsLocal || !game.Data) return false;
    const MetaGameInfos& infos = game.Data->MetaGameInfos;
    return infos.GameType == GameType::Local && !infos.GameEnded;
}

/// Downloads the game again in the background. While no copy is here, news about the game can't be told.
void TakeAnew(const Guid& gameId) {
    if (GameHolder::Instance().Games.erase(gameId) == 0 || !ports::Platform::Instance().IsOnline()) return;
    FrameLoop::Instance().NextFrame(nullptr, [gameId] {
        const GameHolder* games = GameHolder::InstanceOrNull();
        if (games && !games->Games.contains(gameId)) ports::GameByTurnstepDownloader::Instance().GetGame(gameId);
    });
}

}  // namespace

void GameHolder::SetCurrentGameGuid(const Guid& gameId) {
    // A player who plans moves on a copy of the game comes back to it, so it needs no download.
    const GameData* left = gameId.IsEmpty() ? CurrentGameOrNull() : nullptr;
    const bool isOutdated = left && !left->IsLocal && !IsAsOnPlatform(*left);
    if (gameId != current_) LeaveGame();
    if (isOutdated) TakeAnew(current_);
    current_ = gameId;

    const GameData* game = Find(gameId);
    ports::LPManager::Instance().CurrentGameIsLocal = gameId.IsEmpty() || (game && game->IsLocal);
}

void GameHolder::LeaveGame() {
    GameData* left = CurrentGameOrNull();
    if (!left || !left->Data) return;
    if (!left->IsLocal) {
        if (left->Data->MetaGameInfos.GameEnded) Games.erase(current_);
        return;
    }
    const SavedGames* disk = SavedGames::InstanceOrNull();
    const bool isOnlyHere = !disk || disk->HasRefused(current_);
    if (!isOnlyHere) return void(Games.erase(current_));
    const GamePtr undoPoint = ports::MainGameScreenManager::Instance().LastStadium();
    // Play goes on in a copy, because the undo point itself must not change.
    if (undoPoint && undoPoint->Id == current_) left->Data = CopyToPlayOn(*undoPoint);
}

GameData& GameHolder::CurrentGame() {
    GameData* game = CurrentGameOrNull();
    if (!game || !game->Data) throw std::runtime_error("No game is on screen");
    return *game;
}

GameData* GameHolder::CurrentGameOrNull() {
    GameHolder* games = InstanceOrNull();
    return games ? games->Find(games->current_) : nullptr;
}

bool GameHolder::IsOnScreen(const GamePtr& copy) {
    const GameData* game = CurrentGameOrNull();
    return game && game->Data == copy;
}

GameData* GameHolder::PlayedGameOrNull() {
    const Guid behindPlan = ports::PlanningModeManager::Instance().GameId();
    return behindPlan.IsEmpty() ? CurrentGameOrNull() : Instance().Find(behindPlan);
}

GameData* GameHolder::Find(const Guid& gameId) {
    const auto game = Games.find(gameId);
    return game == Games.end() ? nullptr : &game->second;
}

std::vector<GamePtr> GameHolder::LeftUnsaved() const {
    std::vector<GamePtr> games;
    for (const auto& [id, game] : Games)
        if (id != current_ && IsUnfinished(game)) games.push_back(game.Data);
    return games;
}

bool GameHolder::SaveAll() {
    ports::MainGameScreenManager::Instance().SaveLocalGame();
    SavedGames* disk = SavedGames::InstanceOrNull();
    if (!disk) return true;
    for (const GamePtr& game : LeftUnsaved()) {
        try {
            disk->Save(*game);
            Games.erase(game->Id);
        } catch (...) {
            Db::LogException("Saving failed: ", std::current_exception());
        }
    }
    const GameData* onScreen = CurrentGameOrNull();
    const bool isLost = onScreen && IsUnfinished(*onScreen) && disk->HasRefused(current_);
    return !isLost && LeftUnsaved().empty();
}

GameData& GameHolder::SetGame(GamePtr game) {
    const Guid id = game->Id;
    GameData& entry = Games[id];
    entry.Data = std::move(game);
    return entry;
}

std::shared_ptr<const Game> ShownGame() {
    if (GamePtr moment = ports::HistoryPanelManager::Instance().Moment()) return moment;
    const GameData* current = GameHolder::CurrentGameOrNull();
    return current ? current->Data : nullptr;
}

bool IsPlayedOnline(const Game& game) {
    switch (game.MetaGameInfos.GameType) {
    case GameType::Ranked:
    case GameType::Casual:
    case GameType::League:
    case GameType::Competition: return true;
    default: return false;
    }
}

bool IsAwaited(const Game& game, const Guid& playerId) {
    return Contains(game.AwaitingInputFromPlayers, playerId) || Contains(game.AwaitingEndTurnFromPlayers, playerId);
}

GamePtr CopyToPlayOn(const Game& game) {
    const auto copy = std::make_shared<Game>(game, true, false);
    copy->Copy = false;
    // Unlike copies for thinking, this copy is played on, so it needs everything that the platform knows of the game.
    game.MetaGameInfos.ValueCopy(copy->MetaGameInfos);
    copy->MetaGameInfos.CurrentMessageSequence = game.MetaGameInfos.CurrentMessageSequence;
    copy->MetaGameInfos.NextTurnDueTime = game.MetaGameInfos.NextTurnDueTime;
    copy->NetworkGameInfos = game.NetworkGameInfos;
    return copy;
}

}  // namespace ulvar
