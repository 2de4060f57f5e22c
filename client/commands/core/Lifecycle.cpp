/*
 * Turns the wish to open, replay or leave a game into commands for the dispatcher. Openings and
 * reports are queued as displays and wait for what came before them. Leaving is queued as a
 * request, and LeaveBy() ends whatever would hold it up. Surrendering a game that isn't on screen
 * and removing a replay skip the dispatcher and call the platform directly, and
 * CloseGameAndGoToMainMenu() and RestartApp() act at once.
 */
#include "client/commands/core/Lifecycle.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/commands/Lifecycle.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

namespace {

/// Everything that still runs when somebody leaves ends sooner, unless something is wrong.
constexpr double LongestFarewellSeconds = 5;

// Its operations return commands, which still have to be handed to the dispatcher.
ports::GameLifecycle& Commands() { return ports::GameLifecycle::Instance(); }
Dispatcher& Queues() { return Dispatcher::Instance(); }

/// Lets go of what the game on screen waits for, so that the request gets its turn.
void LeaveBy(const CommandPtr& request) {
    ports::LoadingBlockerManager::Instance().ShowBlock(Translate("Generic/Loading"));
    ports::MainGameScreenManager::Instance().BeginLeaving();
    // The request is queued before the waits below are ended, so it is already there when the
    // queues move on.
    Queues().TryRequest(request);

    ports::ReplayManager::Instance().SetPlaying(false);
    ports::TutorialManager::Instance().ReleaseBlocks();
    ports::YesNoActionPanelManager::Instance().Hide();
    // If something still hangs after 5 seconds, the queues skip to this request. The lambda holds
    // its own pointer to it, since the caller's reference is gone by then.
    FrameLoop::Instance().After(LongestFarewellSeconds, &Queues(), [request] { Queues().SkipTo(request); });
}

}  // namespace

void Lifecycle::DisplayStartGame(const ports::GameLifecycle::NewGame& game) {
    Queues().TryDisplay(Commands().DisplayStartGame(game));
}

void Lifecycle::DisplayReadyToPlay(const Guid& gameId) { Queues().TryDisplay(Commands().DisplayReadyToPlay(gameId)); }

void Lifecycle::DisplayReloadGame(const GamePtr& game, bool isLocal) {
    Queues().TryDisplay(Commands().DisplayReloadGame(game, isLocal));
}

void Lifecycle::DisplayReloadGameAsItIs(const GamePtr& game, bool isLocal) {
    Queues().TryDisplay(Commands().DisplayReloadGameAsItIs(game, isLocal));
}

void Lifecycle::DisplayLastTurnOf(const GamePtr& game) { Queues().TryDisplay(Commands().DisplayLastTurnOf(game)); }

void Lifecycle::DisplayReplayGame(const GameReplayData& data) {
    Queues().TryDisplay(Commands().DisplayReplayGame(data));
}

void Lifecycle::InteractionAdvanceReplay() { Queues().TryInteraction(Commands().InteractionAdvanceReplay()); }

void Lifecycle::DisplaySurrender(const Guid& surrenderId, const Guid& gameId) {
    Queues().TryDisplay(Commands().DisplaySurrender(surrenderId, gameId));
}

void Lifecycle::DisplayEndOfGameRanking(const std::vector<MatchResult>& eloRanks, const Guid& gameId) {
    Queues().TryDisplay(Commands().DisplayEndOfGameRanking(eloRanks, gameId));
}

void Lifecycle::UnlockReload(std::function<void()> unlock, DateTime timeLeft) {
    Queues().TryDisplay(Commands().DisplayUnlockReload(std::move(unlock), timeLeft));
}

void Lifecycle::RequestSurrenderAction(const Guid& surrenderId, const Guid& gameId) {
    Queues().TryRequest(Commands().RequestSurrender(surrenderId, gameId));
}

// Surrenders first and archives only once the platform has accepted that. The list of games is
// refreshed at the end of either path, even when archiving fails, because the surrender counts by
// then. The callbacks run after this function has returned, so they hold copies of the id.
void Lifecycle::SurrenderOnPlatform(const Guid& gameId) {
    const auto refresh = [] { ports::OnlinePlayManager::Instance().Update(); };
    ports::Platform::Instance()
        .Call(GameCalls::SurrenderGame, GuidSignal::OfGame(gameId))
        .Done([=] {
            ports::Platform::Instance().Call(GameCalls::ArchiveGame, GuidSignal::OfGame(gameId)).Always(refresh);
        })
        .Fail([=] {
            ports::NotificationsManager::Instance().NewNotification(Translate("Notifications/SurrenderFailed"));
            // The user may have opened the game while the call was running. It is then loaded
            // again, so that the screen shows what the platform has.
            if (GameHolder::Instance().CurrentGameGuid() == gameId) MessageManager::Instance().LoadAnew();
            refresh();
        });
}

Promise<> Lifecycle::RemoveReplay(const Guid& gameId) {
    const std::string prefix = ports::HalvexIdentityManager::Instance().GamePrefix().toStdString();
    return ports::Platform::Instance()
        .Call(SocialCalls::RemoveReplayFromAccount, RemoveReplayFromAccountSignal(prefix, gameId))
        .Fail([] { ShowNotice(Translate("Profile/ReplayNotRemoved")); });
}

void Lifecycle::RequestBackToMenu(bool toRunningGames, MenuTab tab) {
    // The game is being left already, and forgets all requests: a second blocker would stay over the menu.
    if (Queues().IsPaused()) return;
    LeaveBy(Commands().RequestBackToMenu(toRunningGames, tab));
}

// Unlike RequestBackToMenu(), which drops the call while the queues are paused, this one puts
// itself off frame by frame and makes the request in the first frame that finds them running. The
// id is copied into the lambda, because the reference needn't last until then.
void Lifecycle::RequestChangeGame(const Guid& gameId) {
    if (Queues().IsPaused()) {
        // On the way out of a game all requests are forgotten.
        FrameLoop::Instance().NextFrame(&Queues(), [gameId] { RequestChangeGame(gameId); });
        return;
    }
    LeaveBy(Commands().RequestChangeGame(gameId));
}

// Goes around the dispatcher, so it works even when a command hangs and the queues no longer move.
void Lifecycle::CloseGameAndGoToMainMenu() { ports::MainGameScreenManager::Instance().EndGame(false, MenuTab::Count); }

void Lifecycle::RestartApp() {
    ports::HalvexIdentityManager::Instance().Logout();
    CloseGameAndGoToMainMenu();
    // LeaveBy() may have put up a blocker before the failure, and the command that follows it may
    // never have run. It is taken away last, when the game is closed.
    ports::LoadingBlockerManager::Instance().UnBlockForce();
}

}  // namespace ulvar
