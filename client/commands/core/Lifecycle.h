#pragma once

#include "client/ports/commands/Lifecycle.h"
#include "client/ports/menu/Start.h"

/// Games start, are loaded, change places and are left in turn with everything else: each of these waits in the
/// dispatcher until what came before it has been shown.
namespace ulvar::Lifecycle {

void DisplayStartGame(const ports::GameLifecycle::NewGame& game);
void DisplayReadyToPlay(const Guid& gameId);
void DisplayReloadGame(const GamePtr& game, bool isLocal);
void DisplayReloadGameAsItIs(const GamePtr& game, bool isLocal);
void DisplayLastTurnOf(const GamePtr& game);
void DisplayReplayGame(const GameReplayData& data);
/// Plays the next step of a replay.
void InteractionAdvanceReplay();
void DisplaySurrender(const Guid& surrenderId, const Guid& gameId);
void DisplayEndOfGameRanking(const std::vector<MatchResult>& eloRanks, const Guid& gameId);
/// Lets the game go on after a reload, once the time has come.
void UnlockReload(std::function<void()> unlock, DateTime timeLeft);
void RequestSurrenderAction(const Guid& surrenderId, const Guid& gameId);
/// At once, and without anything to see here. People hear if the platform refuses.
void SurrenderOnPlatform(const Guid& gameId);

/// Takes the replay of a finished game off the user's profile. People hear when it stays.
Promise<> RemoveReplay(const Guid& gameId);

/// Leaves the game for the menu, or for the list of running games. What still waits is shown without animation.
void RequestBackToMenu(bool toRunningGames, MenuTab tab = MenuTab::Count);
/// Goes to another open game.
void RequestChangeGame(const Guid& gameId);

/// Leaves at once whatever is on screen.
void CloseGameAndGoToMainMenu();
/// After a failure from which nothing else leads back: saves, signs out and starts over in the menu.
void RestartApp();

}  // namespace ulvar::Lifecycle
