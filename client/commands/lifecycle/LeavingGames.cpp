/*
 * Takes games off the screen, either back to the menu or on to another game, and handles surrender
 * and the saving of notes and plans on the way. Leaving goes through LeaveBy, which queues a
 * request and releases whatever the running commands wait for, so that the request gets its turn.
 * A surrender runs on two tracks, one to the platform and one through the display queue. Downloads
 * check whether they are still awaited before they touch the screen.
 */
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/lifecycle/OntoScreen.h"
#include "client/commands/push/PushedNews.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Games.h"
#include "client/ports/online/Calls.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/stage/Pause.h"
#include "rules/actions/FinalScoring.h"
#include "rules/actions/LeavingGame.h"

namespace ulvar {

namespace {

/// How long leaving a game waits for the running commands. They end sooner, unless something is wrong.
constexpr double LongestFarewellSeconds = 5;

/// Ends everything that the game on screen waits for, so that the request to leave it runs soon.
void LeaveBy(const CommandPtr& request) {
    ports::LoadingBlockerManager::Instance().ShowBlock(Translate("Generic/Loading"));
    // The stage changes before the request is queued. RequestChangeGame looks at it and holds back
    // further changes until this one is through.
    ports::GameScreen().BeginLeaving();
    Dispatcher& queues = Dispatcher::Instance();
    queues.TryRequest(request);

    // A playing replay, a blocked lesson and an open yes-or-no panel could each keep a command
    // from ending, so all three are released after the request is in the queue.
    ports::ReplayManager::Instance().SetPlaying(false);
    ports::Lessons().ReleaseBlocks();
    ports::YesNoActionPanelManager::Instance().Hide();
    // SkipTo gets the very object that was queued. A command that hangs can thus delay the user by
    // five seconds at most.
    FrameLoop::Instance().After(LongestFarewellSeconds, &queues, [request] { Dispatcher::Instance().SkipTo(request); });
}

struct RequestBackToMenuCommand final : ICommand {
    RequestBackToMenuCommand(bool toRunning, MenuTab tab) : ToRunning(toRunning), Tab(tab) {}

    bool ToRunning;
    MenuTab Tab;

    Promise<> Execute() override {
        ports::GameScreen().EndGame(ToRunning, Tab);
        return Resolved();
    }
};

/// Downloads an online game behind the curtain and opens it. The user can cancel the download.
Promise<> OpenNext(const Guid& gameId) {
    const Promise<GamePtr> download = ports::GameByTurnstepDownloader::Instance().GetGame(gameId);
    // Asked for once per download. Both outcomes below test it, so an older download can neither
    // open its game nor send the user to the menu when a newer one is under way.
    const auto isAwaited = OntoScreen::Await();
    return CoverUntil(download)
        .Done([isAwaited](const GamePtr& game) {
            if (isAwaited()) Lifecycle::DisplayReloadGame(game, false);
        })
        .Fail([=] {
            // Reached when the download fails and when the user cancels. Only a failure rejects
            // the download itself, so a cancelled one leads back to the menu without a notice.
            if (!isAwaited()) return;
            ports::GameScreen().EndGame(true, MenuTab::Count);
            if (download.IsRejected()) ShowNotice(PushedNews::WhyNotLoaded(gameId, "Notifications/GameNotLoaded"));
        });
}

struct RequestChangeGameCommand final : ICommand {
    explicit RequestChangeGameCommand(const Guid& gameId) : GameId(gameId) {}

    Guid GameId;
    // Tells the caller of RequestChangeGame how the change went. Execute resolves at once, so its
    // own promise says nothing about the download.
    Deferred<> Opened;

    Promise<> Execute() override {
        // The lambdas copy the id and the deferred instead of capturing the command, so the chain
        // doesn't depend on the command staying alive.
        ports::GameScreen()
            .PutAway()
            .Then([gameId = GameId] { return OpenNext(gameId); })
            .Done([opened = Opened] { opened.Resolve(); })
            .Fail([opened = Opened] { opened.Reject(); });
        return Resolved();
    }
};

// A game that isn't held here counts as online, so its surrender is still sent to the platform.
bool IsOnlyHere(const Guid& gameId) {
    const GameData* game = GameHolder::Instance().Find(gameId);
    return game && game->IsLocal;
}

struct DisplaySurrenderCommand final : ICommand {
    DisplaySurrenderCommand(const Guid& surrenderId, const Guid& gameId) : SurrenderId(surrenderId), GameId(gameId) {}

    Guid SurrenderId;
    Guid GameId;

    Promise<> Execute() override {
        const GameData* game = GameHolder::Instance().Find(GameId);
        // The game may have been dropped while the command was queued.
        if (!game) return Resolved();
        // A game in the background is changed through a port of its own, so that the
        // MessageManager gets only what concerns the game on screen. The cast gives both branches
        // of the choice a common type.
        UlvarDummyMessageManager nobody;
        const bool isOnScreen = GameId == GameHolder::Instance().CurrentGameGuid();
        IUlvarMessageManager& port =
            isOnScreen ? MessageManager::Instance() : static_cast<IUlvarMessageManager&>(nobody);
        // GameEnded is read only after this call, because the surrender itself may end the game,
        // and then no phase is left to end.
        GameLogicController::Surrender(*game->Data, SurrenderId, port);
        // The computer may play on against the others, but for this player the game is over.
        if (!game->Data->MetaGameInfos.GameEnded) GameLogicController::EndPhase(*game->Data, port);
        return Resolved();
    }
};

/// Shows the surrender without waiting for the platform. If the platform refuses it, the game goes on there and is
/// loaded anew here.
struct RequestSurrenderCommand final : ICommand {
    RequestSurrenderCommand(const Guid& surrenderId, const Guid& gameId) : SurrenderId(surrenderId), GameId(gameId) {}

    Guid SurrenderId;
    Guid GameId;

    Promise<> Execute() override {
        // Not awaited, and left out for a local game, which the platform doesn't know.
        if (!IsOnlyHere(GameId)) Lifecycle::SurrenderOnPlatform(GameId);
        Dispatcher::Instance().TryDisplay(std::make_shared<DisplaySurrenderCommand>(SurrenderId, GameId));
        return Resolved();
    }
};

struct DisplayEndOfGameRankingCommand final : ICommand {
    DisplayEndOfGameRankingCommand(std::vector<MatchResult> eloRanks, const Guid& gameId)
        : EloRanks(std::move(eloRanks)), GameId(gameId) {}

    std::vector<MatchResult> EloRanks;
    Guid GameId;

    Promise<> Execute() override {
        // Rankings can arrive for a game that is no longer on screen, and are then dropped.
        const bool isOnScreen = GameId == GameHolder::Instance().CurrentGameGuid();
        if (isOnScreen) ports::GameScreen().UpdateRanking(EloRanks);
        return Resolved();
    }
};

}  // namespace

void Lifecycle::RequestBackToMenu(bool toRunningGames, MenuTab tab) {
    // While a game is being left, all requests are forgotten. A second blocker would stay over the menu.
    if (Dispatcher::Instance().IsPaused()) return;
    LeaveBy(std::make_shared<RequestBackToMenuCommand>(toRunningGames, tab));
}

// Takes one of three ways. During leaving it tries again each frame; with no current game it loads
// at once; otherwise it leaves the current game first, and the promise follows the queued command.
Promise<> Lifecycle::RequestChangeGame(const Guid& gameId) {
    if (ports::GameScreen().Stage() == GameStage::Leaving) {
        // When the game has been left, all requests are forgotten, so this one waits until then.
        return OntoScreen::NextFrame().Then([gameId] { return RequestChangeGame(gameId); });
    }
    if (GameHolder::Instance().CurrentGameGuid().IsEmpty()) {
        // On the way from one game to another there is no menu to come back to.
        ports::MenuScreenManager& menu = ports::MenuScreenManager::Instance();
        return menu.Shown() ? menu.ReloadGame(gameId, false) : OpenNext(gameId);
    }
    const auto change = std::make_shared<RequestChangeGameCommand>(gameId);
    LeaveBy(change);
    return change->Opened;
}

void Lifecycle::CloseGameAndGoToMainMenu() { ports::GameScreen().EndGame(false, MenuTab::Count); }

Promise<> Lifecycle::SendNotesAndPlans() {
    return WhenAllEnd(
        {ports::NotesPanelManager::Instance().SendAll(), ports::PlanningModeManager::Instance().SendAll()});
}

// Resolves when the caller may go on and rejects when the user chooses to stay. Sending that is
// done at once shows no cover at all.
Promise<> Lifecycle::SendNotesAndPlansOrAsk() {
    constexpr double patienceSeconds = 3;
    const Promise<> sent = SendNotesAndPlans();
    if (sent.IsResolved()) return sent;
    const Deferred<> end;
    const std::function<void()> uncover = Cover(nullptr, Translate("Generic/Saving"), {}, patienceSeconds, {});
    // Ends with whichever comes first. Sent after one second, the promise resolves then; still
    // unsent after three, the cover goes and the user is asked.
    WhenFirstEnds({sent, Pause(patienceSeconds, nullptr)}).Always([=] {
        uncover();
        // Looks at the sending itself, not at what ended the wait, so a failure before the time is
        // up leads to the question as well.
        if (sent.IsResolved()) return void(end.Resolve());
        ports::YesNoActionPanelManager::Instance().Show({Translate("Game/Really quit unsent")}).Always([end](bool yes) {
            yes ? end.Resolve() : end.Reject();
        });
    });
    return end;
}

void Lifecycle::RestartApp() {
    ports::HalvexIdentityManager::Instance().Logout();
    CloseGameAndGoToMainMenu();
    // Comes last, so that no loading block stays over the menu.
    ports::LoadingBlockerManager::Instance().UnBlockForce();
}

void Lifecycle::RequestSurrenderAction(const Guid& surrenderId, const Guid& gameId) {
    Dispatcher::Instance().TryRequest(std::make_shared<RequestSurrenderCommand>(surrenderId, gameId));
}

// The game is archived only after the platform has accepted the surrender. The list of games is
// updated whether or not archiving works.
void Lifecycle::SurrenderOnPlatform(const Guid& gameId) {
    ports::Platform::Instance()
        .Call(GameCalls::SurrenderGame, GuidSignal::OfGame(gameId))
        .Done([=] {
            ports::Platform::Instance().Call(GameCalls::ArchiveGame, GuidSignal::OfGame(gameId)).Always([] {
                ports::OnlinePlayManager::Instance().Update();
            });
        })
        .Fail([=] {
            ports::OnlinePlayManager::Instance().TellUnlessOver(gameId, "Notifications/SurrenderFailed");
            // The surrender has already been played on the copy here, so the game on screen is
            // fetched again. Another game is left as it is.
            if (GameHolder::Instance().CurrentGameGuid() == gameId) MessageManager::Instance().LoadAnew();
        });
}

void Lifecycle::DisplayEndOfGameRanking(const std::vector<MatchResult>& eloRanks, const Guid& gameId) {
    Dispatcher::Instance().TryDisplay(std::make_shared<DisplayEndOfGameRankingCommand>(eloRanks, gameId));
}

Promise<> Lifecycle::RemoveReplay(const Guid& gameId) {
    const std::string prefix = ParameterHolder::Prefix.toStdString();
    // The user learns of a failure here, so callers need no notice of their own.
    return ports::Platform::Instance()
        .Call(SocialCalls::RemoveReplayFromAccount, RemoveReplayFromAccountSignal(prefix, gameId))
        .Fail([] { ShowNotice(Translate("Profile/ReplayNotRemoved")); });
}

}  // namespace ulvar
