#include "rules/engine/GameLogicController.h"
#include "server/BackendGameLogicController.h"

namespace ulvar::BackendGameLogicController {

Game CreateGame(const CustomGameDescription& description, Clock utcNow) {
    const auto& seats = description.SortedPlayerNamePairs;
    if (!seats || seats->size() < 2) throw RulesError("you need at least 2 players for YOT");
    UlvarAdditionalData settings = OwnSettings(description.AdditionalGameData);
    settings.GameType = description.GameType;
    settings.GameId = description.GameId;
    settings.TurnTimeInMinutes = description.TurnTimeInMinutes;
    settings.SortedPlayerNamePairs = seats;

    Game game = GameLogicController::CreateNewGame(settings, utcNow);
    game.MetaGameInfos.InitialBaseLogicVersion = std::string(GameLogicController::BaseLibraryVersion) + "_server";
    game.MetaGameInfos.InitialGameLogicVersion = std::string(GameLogicController::GameLibraryVersion) + "_server";
    return game;
}

void FinalizeAdditionalDataForCustomGame(const Game& game, UlvarAdditionalData& settings) {
    settings.CustomGameTimeoutMode = CustomGameTimeoutMode::AI;
    settings.RandomSeed = game.RandomSeed;
}

}  // namespace ulvar::BackendGameLogicController
