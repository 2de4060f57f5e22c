/*
 * Builds a new game from an order and starts it in two queued display commands. The first creates
 * the game, assigns its seats to the computer or to this device, and makes it the current game in
 * GameHolder. The second opens the screen by the game's id and passes on a function that begins
 * play. That function finds the game through GameHolder, so the game must be stored there first.
 */
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/lifecycle/OntoScreen.h"
#include "client/commands/lifecycle/Seats.h"
#include "client/foundation/PlatformTime.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Screen.h"
#include "rules/engine/GameLogicController.h"

namespace ulvar {

namespace {

Game CreateGame(const Lifecycle::NewGame& order) {
    UlvarAdditionalData settings = OwnSettings(order.AdditionalGameData);
    settings.GameType = order.GameType;
    settings.GameId = order.GameId;
    settings.TurnTimeInMinutes = order.TurnTimeInMinutes;
    settings.SortedPlayerNamePairs = order.PlayerIdNamePics;
    Game game = GameLogicController::CreateNewGame(settings, FrameLoop::UtcNow);
    game.NetworkGameInfos.emplace().Version = GameLogicController::LogicVersion;
    game.MetaGameInfos.InitialBaseLogicVersion = GameLogicController::BaseLibraryVersion;
    game.MetaGameInfos.InitialGameLogicVersion = GameLogicController::GameLibraryVersion;
    return game;
}

/// Shows the new game and lets the rules begin. Their reports and questions run after this command.
struct DisplayReadyToPlayCommand final : ICommand {
    explicit DisplayReadyToPlayCommand(const Guid& gameId) : GameId(gameId) {}

    Guid GameId;

    Promise<> Execute() override { return OntoScreen::Open(GameId, Begin); }

    static void Begin() {
        Game& game = *GameHolder::Instance().CurrentGame().Data;
        ports::MainGameScreenManager::Instance().BeginPlaying();
        GameLogicController::StartGame(game, MessageManager::Instance());
        // The time for the first turn counts from here, after the rules have begun, and not from
        // the creation of the game.
        const DateTime now = PlatformNow();
        game.MetaGameInfos.NextTurnDueTime = now + game.MetaGameInfos.TimeForTurn;
    }
};

struct DisplayStartGameCommand final : ICommand {
    explicit DisplayStartGameCommand(const Lifecycle::NewGame& order) : Order(order) {}

    Lifecycle::NewGame Order;

    Promise<> Execute() override {
        GameData game{.Data = std::make_shared<Game>(CreateGame(Order)), .IsLocal = Order.Local};
        game.AiPlayers = Order.AiPlayers;
        // The mark must be set before StartGame, and Seats::TakeAgain later tells the computer's
        // seats by it.
        for (const Guid& id : game.AiPlayers) game.Data->Players[id].IsAI = true;
        for (const Guid& id : Order.LocalPlayers) {
            // The computer takes precedence, and duplicates are dropped: local players A, B, A
            // with computer player B leave only A.
            if (!Contains(game.AiPlayers, id) && !Contains(game.LocalPlayers, id)) game.LocalPlayers.push_back(id);
        }
        // The pictures depend on AiPlayers, so that list must be filled by now.
        if (game.IsLocal) Seats::GivePictures(game);
        GameHolder::Instance().Games[Order.GameId] = std::move(game);
        GameHolder::Instance().SetCurrentGameGuid(Order.GameId);
        Dispatcher::Instance().TryDisplay(std::make_shared<DisplayReadyToPlayCommand>(Order.GameId));
        return Resolved();
    }
};

}  // namespace

void Lifecycle::DisplayStartGame(const NewGame& game) {
    // A replay that has reached its end leaves its controls showing.
    ports::ReplayManager::Instance().ToggleControls(false);
    Dispatcher::Instance().TryDisplay(std::make_shared<DisplayStartGameCommand>(game));
}

}  // namespace ulvar
