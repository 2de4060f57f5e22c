#pragma once

#include "client/core/Promise.h"
#include "client/ports/Games.h"
#include "client/ports/menu/Start.h"
#include "rules/protocol/OnlineGames.h"

/// Puts games on the screen and takes them off again. Each operation queues a command, which waits in the dispatcher
/// until everything before it has been shown. While the command runs, the dispatcher starts nothing else, so no
/// question is asked before the game is on screen. A command that fails leaves the screen behind its curtain, and the
/// program leads back to the menu.
namespace ulvar::Lifecycle {

struct NewGame {
    bool Local = false;
    ulvar::GameType GameType{};
    std::vector<Guid> AiPlayers;
    std::vector<PlayerIdNamePic> PlayerIdNamePics;
    std::vector<Guid> LocalPlayers;
    Guid GameId;
    int TurnTimeInMinutes = 0;
    std::shared_ptr<IAdditionalGameData> AdditionalGameData;
};
void DisplayStartGame(const NewGame& game);
/// Opens a game from the disk or the platform. Moves that others have played since the user's turn are shown first.
void DisplayReloadGame(const GamePtr& game, bool isLocal);
/// Opens a game without showing what others have played.
void DisplayReloadGameAsItIs(const GamePtr& game, bool isLocal);
/// Opens an online game and shows the last turn that was recorded, no matter whose it was.
void DisplayLastTurnOf(const GamePtr& game);
void DisplayReplayGame(const GameReplayData& data);
/// Plays the next step of a replay.
void InteractionAdvanceReplay();
void DisplayEndOfGameRanking(const std::vector<MatchResult>& eloRanks, const Guid& gameId);

void RequestSurrenderAction(const Guid& surrenderId, const Guid& gameId);
/// Gives up an online game that is not on the screen. If the platform refuses, a notice says so.
void SurrenderOnPlatform(const Guid& gameId);
/// Takes the replay of a finished game off the user's profile. If the platform refuses, a notice says so.
Promise<> RemoveReplay(const Guid& gameId);

/// Leaves the game for the menu, or for the list of running games. What still waits is shown without animation.
void RequestBackToMenu(bool toRunningGames, MenuTab tab = MenuTab::Count);
/// Leaves the game for another online game. Rejected if that one can't be loaded, or if the user cancels the download.
Promise<> RequestChangeGame(const Guid& gameId);

/// Closes the game on screen at once and shows the menu.
void CloseGameAndGoToMainMenu();
/// Sends all notes and plans that the platform doesn't have yet. Rejected if some would be lost.
Promise<> SendNotesAndPlans();
/// The same before the user signs out or closes the program. If some would be lost, the user is asked whether to stay.
Promise<> SendNotesAndPlansOrAsk();
/// The last way out after a failure: signs out, closes the game and shows the menu.
void RestartApp();

}  // namespace ulvar::Lifecycle
