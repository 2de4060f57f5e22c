#include "client/game/screen/MainGameScreenManager.h"

#include "client/commands/core/AutoReplyManager.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/lifecycle/SavedGames.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/dialogs/Message.h"
#include "client/game/screen/GamePanels.h"
#include "client/ports/commands/ComputerSeats.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Chat.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Options.h"
#include "client/ports/menu/Profile.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Calls.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/stage/Modal.h"
#include "rules/engine/AskAgain.h"
#include "rules/engine/GameLogicController.h"
#include "rules/model/RulesVersion.h"

#include <QGuiApplication>

namespace ulvar {

namespace {

Promise<> Play(const char* transition) {
    return ports::TransitionQueueManager::Instance().Play(QString::fromLatin1(transition));
}

/// The key of a preference. It exists while the saved game lacks moves from an unfinished turn.
QString UnfinishedTurnOf(const Game& game) { return "UnfinishedTurn" + SavedGames::NameOf(game.Id); }

}  // namespace

MainGameScreenManager::MainGameScreenManager(ports::MapViewController& map) : map_(map) {
    // A device may end this program while another one is in front, so the game is saved before.
    connect(qGuiApp, &QGuiApplication::applicationStateChanged, this, [this](Qt::ApplicationState state) {
        if (state != Qt::ApplicationActive) SaveLocalGame();
    });
    connect(qGuiApp, &QGuiApplication::aboutToQuit, this, [] { GameHolder::Instance().SaveAll(); });
    connect(this, &MainGameScreenManager::changed, this,
            [this] { ports::GameTabsManager::Instance().SetUndoEnabled(undoAllowed_); });
    SetRetroLook(Prefs().GetInt(pref::RetroLook, 0) == 1);
}

Promise<> MainGameScreenManager::NextFrame() {
    Deferred<> begun;
    FrameLoop::Instance().NextFrame(this, [begun] { begun.Resolve(); });
    return begun;
}

bool MainGameScreenManager::AutoConfirm() const {
    return ports::OptionsManager::Instance().IsAutoConfirm() && !ports::Lessons().InTutorial();
}

// Opening a game

namespace {

/// Speeds up the animations in a ranked game with little time for a turn.
void SetSpeedFor(const Game& game) {
    const MetaGameInfos& infos = game.MetaGameInfos;
    const bool isFast = infos.GameType == GameType::Ranked && infos.TimeForTurn < TimeSpan::FromMinutes(60);
    ports::OptionsManager::Instance().SetSpeed(isFast ? 3 : -1);
}

}  // namespace

void MainGameScreenManager::BeginLoading() {
    if (stage_ == GameStage::Leaving) return;
    stage_ = GameStage::Loading;
    ports::PlanningModeManager::Instance().Drop();
}

Promise<> MainGameScreenManager::InitGameScreen() {
    const GameData& game = GameHolder::Instance().CurrentGame();
    undoAllowed_ = false;
    AutoReplyManager::Instance().DropUnused();
    ports::AIHolder::Instance().InitAIs();
    ports::PlanningModeManager::Instance().BeginAnew();
    SetSpeedFor(*game.Data);

    menu_.Panel()->GoToTransition("Exit");
    GamePanels::Reset();
    GamePanels::LinkToGame(game.Data);
    // After undo, and on the copy for a plan, the camera stays where it was.
    if (Reloading()) ports::GameCamera::Instance().ResetCamera();
    ports::UlvarOverlaysManager::Instance().Reset();
    const GameData* played = GameHolder::PlayedGameOrNull();
    if (!played || played->IsLocal) {
        ports::GameChatManager::Instance().Setup({}, {});
    } else {
        // The same game may come again while the user writes in the chat, which then stays as it is.
        const Guid user = played->LocalPlayers.empty() ? Guid() : played->LocalPlayers.front();
        ports::GameChatManager::Instance().Setup(played->Data->Id, user);
    }
    UpdateHUDInfos();

    const Guid& account = OwnId();
    if (Contains(game.LocalPlayers, account)) ports::PlayerInfoManager::Instance().UpdatePlayerSeatOrder(account);
    map_.Set3D(menu_.TiltedBoard());
    Q_EMIT changed();
    return NextFrame();
}

void MainGameScreenManager::UpdateHUDInfos() {
    ports::GoToNextGameManager::Instance().UpdateData();
    UpdateMaps();
    ports::PlayerInfoManager::Instance().UpdatePlayerInfos();
    ports::GoToNextGameManager::Instance().UpdateHUD();
}

void MainGameScreenManager::LoadInteraction(const GamePtr& game) {
    const bool wasLeft = game->Id != GameHolder::Instance().CurrentGameGuid();
    if (wasLeft) return;

    // In an auction the game can wait for all players at once: for the bids of some, and for others to end their turn.
    std::vector<Guid> awaited = game->AwaitingEndTurnFromPlayers;
    for (const Guid& player : game->AwaitingInputFromPlayers) {
        if (!Contains(awaited, player)) awaited.push_back(player);
    }
    if (game->MetaGameInfos.GameEnded || awaited.empty()) {
        DisplayEndGame();
        return ExitMenu();
    }
    if (!game->RoundDescription.ActionToComplete && game->AwaitingEndTurnFromPlayers.empty()) return;

    // The button that ends the turn has switched undo off.
    ports::GameTabsManager::Instance().SetUndoEnabled(undoAllowed_);
    MessageManager& port = MessageManager::Instance();
    port.DisplayChangeCurrentPlayer(awaited.front());
    for (const Guid& player : awaited) GameLogicController::AskAgain(*game, player, port);
}

void MainGameScreenManager::BeginPlaying() {
    if (stage_ != GameStage::Loading) return;
    stage_ = GameStage::Playing;
    ports::PlanningModeManager::Instance().AllowPlanning(true);
    const QString unfinished = UnfinishedTurnOf(*GameHolder::Instance().CurrentGame().Data);
    if (!Prefs().HasKey(unfinished)) return;
    Prefs().DeleteKey(unfinished);
    ShowNotice(Translate("Notifications/TurnStartsAnew"));
}

void MainGameScreenManager::UpdateMaps() {
    if (!redraw_.IsWaiting()) redraw_ = FrameLoop::Instance().EndOfFrame(this, [this] { map_.UpdateView(); });
}

void MainGameScreenManager::SetRetroLook(bool retro) {
    if (retro == std::exchange(retroLook_, retro)) return;
    GamePanels::SetRetroLook(retro);
    Prefs().SetInt(pref::RetroLook, retro);
}

// Taking moves back

void MainGameScreenManager::SetResetPoint(bool allowUndo) {
    ports::ActionIndicatorManager::Instance().Hide(true);
    undoPoint_.Set();
    undoAllowed_ = allowUndo;
    SaveMeanwhile();
    ports::PowerOrderPanelManager::Instance().ClearCommittedEntries();
    Q_EMIT changed();
}

bool MainGameScreenManager::CanUndo() const { return undoAllowed_ && undoPoint_.IsInReach() && undoPoint_.IsPassed(); }

void MainGameScreenManager::OnUndoClicked() {
    if (!CanUndo() || stage_ == GameStage::Leaving || Dispatcher::Instance().IsRequestRunning()) return;
    ToGameView();
    Dispatcher::Instance().EmptyQueues();
    ports::AIHolder::Instance().InitAIs();

    struct Undo : ICommand {
        explicit Undo(MainGameScreenManager& owner) : screen(owner) {}
        Promise<> Execute() override { return screen.ReturnToUndoPoint(); }
        MainGameScreenManager& screen;
    };
    Dispatcher::Instance().TryDisplay(std::make_shared<Undo>(*this));
}

Promise<> MainGameScreenManager::ReturnToUndoPoint() {
    return NextFrame().Then([this] {
        // Undo does nothing if the game has been left meanwhile.
        if (!undoPoint_.IsInReach()) return Resolved();
        const bool isHistoryOpen = ports::HistoryPanelManager::Instance().Shown();
        undoPoint_.Return();
        const Promise<> ready = InitGameScreen();
        if (isHistoryOpen) ports::HistoryPanelManager::Instance().Show();
        LoadInteraction(GameHolder::Instance().CurrentGame().Data);
        return ready;
    });
}

// Menu and chat

void MainGameScreenManager::ToGameView() {
    ExitMenu();
    ports::GameChatManager::Instance().SetShown(false);
}

void MainGameScreenManager::ToMenuView() {
    if (menu_.Shown()) return ExitMenu();
    ports::GameChatManager::Instance().SetShown(false);
    menu_.Show();
}

void MainGameScreenManager::ToggleChatView() {
    const GameData* game = GameHolder::PlayedGameOrNull();
    if (ports::Lessons().InTutorial() || !game || game->IsLocal) return;
    ports::GameChatManager& chat = ports::GameChatManager::Instance();
    const bool opens = !chat.Shown();
    if (opens) {
        ExitMenu();
        ports::GamePanelManager::Instance().MakeRoomForChat();
    }
    chat.SetShown(opens);
}

void MainGameScreenManager::ShowSmallProfile(int seat, bool overChat) {
    const GameData* current = GameHolder::CurrentGameOrNull();
    if (!current || seat < 0 || seat >= static_cast<int>(current->Data->PlayerGuidsSorted.size())) return;
    const Player& player = current->Data->Players[current->Data->PlayerGuidsSorted[seat]];
    // Replays and the copy for a plan are on this device only, but their players have accounts.
    const GameType type = current->Data->MetaGameInfos.GameType;
    const bool isLocal = type == GameType::Local || type == GameType::Tutorial;
    ports::SmallProfileManager::Person person{
        .Account =
            {// A player who has left the game to the computer is still a person.
             .IsAI = Contains(current->AiPlayers, player.Id) || (player.IsAI && !player.DroppedOut),
             .HalvexAccountID = player.Id,
             .DisplayName = (player.IsAI ? NameWithLevel(player) : NameOnScreen(*current->Data, player)).toStdString(),
             .AvatarRank = player.AvatarRank},
        .IsLocal = isLocal,
        .Stays = overChat};
    // The picture of a player who has left belongs to the computer that has taken the seat.
    if (isLocal || !player.DroppedOut) {
        person.Account.AvatarElements = player.AvatarElements;
        person.Account.ProfilePicUrl = player.ImageUrl;
    }
    if (isLocal) return ports::SmallProfileManager::Instance().Init(person);
    // The card needs the friends to know what the user can do.
    ports::ProfileRepo::Instance().MyFriends().Done(this, [person, gameId = current->Data->Id] {
        if (GameHolder::Instance().CurrentGameGuid() == gameId) ports::SmallProfileManager::Instance().Init(person);
    });
}

// The game ends, or the user leaves

void MainGameScreenManager::DisplayEndGame() {
    GameLogicController::EndPhase(*GameHolder::Instance().CurrentGame().Data, MessageManager::Instance());
}

void MainGameScreenManager::UpdateRanking(const std::vector<MatchResult>& eloRanks) {
    Game& game = *GameHolder::Instance().CurrentGame().Data;
    if (!game.NetworkGameInfos) game.NetworkGameInfos.emplace();
    game.NetworkGameInfos->EloMatchResults = eloRanks;
}

namespace {

/// Whether answers that were given in this online game would be lost with it, because the platform doesn't have them.
bool HasUnsentAnswers(const GameData& game) {
    const MessageManager& port = MessageManager::Instance();
    if (port.IsGivenUp(game.Data) || game.Data->MetaGameInfos.GameEnded) return false;
    return port.HasFailedTurnOf(game.Data->Id) || !game.Unsent.empty();
}

}  // namespace

bool MainGameScreenManager::HasBegunTurn() const {
    const GameData* current = GameHolder::CurrentGameOrNull();
    if (!current || ports::Lessons().InTutorial() || Reloading()) return false;
    if (!current->IsLocal) return HasUnsentAnswers(*current);
    const GamePtr start = LastStadium();
    return start && undoPoint_.IsInReach() && undoPoint_.IsPassed() &&
           std::ranges::any_of(current->LocalPlayers, [&](const Guid& player) { return IsAwaited(*start, player); });
}

Promise<> MainGameScreenManager::Leave() {
    ExitMenu();
    // A user who is leaving already has been asked.
    if (stage_ == GameStage::Leaving || !HasBegunTurn()) return Resolved();
    const Deferred<> left;
    ports::YesNoActionPanelManager::Instance().Show({Translate("Game/Really Menu")}).Always(this, [left](bool yes) {
        yes ? left.Resolve() : left.Reject();
    });
    return left;
}

namespace {

/// Leaves the game for the menu. Lessons and replays lead back to where the user has chosen them.
void GoToMenu(bool toRunning) {
    if (ports::Lessons().InTutorial() && !toRunning) return Lifecycle::RequestBackToMenu(false, MenuTab::Tutorial);
    const GameData* game = GameHolder::CurrentGameOrNull();
    const bool isReplay = game && game->Data->MetaGameInfos.GameType == GameType::Replay;
    if (!isReplay) return Lifecycle::RequestBackToMenu(toRunning);
    Lifecycle::RequestBackToMenu(false, MenuTab::Profile);
    if (Dispatcher::Instance().CurrentInteraction()) Dispatcher::Instance().CancelInteraction();
}

}  // namespace

void MainGameScreenManager::ToMainMenuClicked() {
    Leave().Done([] { GoToMenu(false); });
}

void MainGameScreenManager::ToRunningGamesClicked() {
    Leave().Done([] { GoToMenu(true); });
}

Promise<> MainGameScreenManager::ToGameClicked(const Guid& gameId) {
    if (gameId == GameHolder::Instance().CurrentGameGuid()) return Resolved();
    return Leave().Then([gameId] {
        ports::PlanningModeManager& planning = ports::PlanningModeManager::Instance();
        return planning.GameId() == gameId ? planning.Exit() : Lifecycle::RequestChangeGame(gameId);
    });
}

Promise<> MainGameScreenManager::PutAway() {
    BeginLeaving();
    // While the game is being left, nothing more happens in it.
    Dispatcher::Instance().SetMessagePlaybackPause(true);
    ports::AIHolder::Instance().InitAIs();
    undoAllowed_ = false;
    Q_EMIT changed();

    ports::PlanningModeManager::Instance().Drop();
    ports::ReplayManager::Instance().ToggleControls(false);
    SaveLocalGame();
    ports::OptionsManager::Instance().SetSpeed(-1);
    ports::Lessons().Reset();
    ports::LoadingBlockerManager::Instance().HideBlock();
    return Play("ToLoadingScreen").Then([this] { return NextFrame(); }).Then([this] {
        return CloseGame(), Resolved();
    });
}

void MainGameScreenManager::CloseGame() {
    Modal::LeaveScreen();
    // The game's panels close without a "Cancel", which would be an answer to some of their questions.
    ports::GameChatManager::Instance().Setup({}, {});
    ports::GamePanelManager::Instance().HideAll();
    ports::AchievementsManager::Instance().UnlockQueuedAchievements();
    GameHolder::Instance().SetCurrentGameGuid(Guid::Empty);
    Dispatcher::Instance().EmptyQueues();
    Dispatcher::Instance().SetMessagePlaybackPause(false);
    stage_ = GameStage::None;
    Q_EMIT changed();
}

void MainGameScreenManager::EndGame(bool toRunning, MenuTab tab) {
    PutAway().Done([=] {
        // On the way to another game the music goes on.
        ports::SoundManager::Instance().StopAllSounds();
        ports::SoundManager::Instance().StopPlayingGameMusic();
        ports::MenuScreenManager& menu = ports::MenuScreen();
        menu.PreLoaded();
        Play("ExitSideBars").Always([=, &menu] {
            const bool toNewGame = tab == MenuTab::Count && !toRunning;
            menu.FullyLoaded(toNewGame);
            if (tab != MenuTab::Count) {
                menu.GoToTab(tab);
            } else if (toRunning) {
                menu.RunningClicked();
            }
        });
    });
}

// Giving up

namespace {

/// The player who gives up. In a local game this is the player whose turn it is, or else the first one at this device.
Guid WhoGivesUp(const GameData& game) {
    const std::vector<Guid>& awaited = game.Data->AwaitingInputFromPlayers;
    const Guid first = game.LocalPlayers.empty() ? Guid::Empty : game.LocalPlayers.front();
    if (!game.IsLocal || awaited.empty() || !Contains(game.LocalPlayers, awaited.front())) return first;
    return awaited.front();
}

/// The question before giving up. When several people share the device, it says that the game ends for all of them.
QString QuestionToGiveUp(const GameData& game, const Guid& loser) {
    if (game.LocalPlayers.size() < 2) return Translate("Matchmaking/Surrender Popup");
    return Translate("Matchmaking/SurrenderForAll").arg(NameOnScreen(*game.Data, game.Data->Players[loser]));
}

}  // namespace

void MainGameScreenManager::SurrenderClicked() {
    // Nobody can lose a lesson, so it is only left.
    if (ports::Lessons().InTutorial()) return ToMainMenuClicked();
    const GameData& game = GameHolder::Instance().CurrentGame();
    const Guid loser = WhoGivesUp(game);
    ports::YesNoActionPanelManager::Instance()
        .Show({QuestionToGiveUp(game, loser)})
        .Done(this, [this, loser, gameId = game.Data->Id](bool yes) {
            // The game goes on behind the question, and may have ended.
            const bool isOpen = gameId == GameHolder::Instance().CurrentGameGuid() && menu_.CanSurrender();
            if (yes && isOpen) Surrender(loser);
        });
}

void MainGameScreenManager::Surrender(const Guid& loser) {
    const GameData& game = GameHolder::Instance().CurrentGame();
    if (loser.IsEmpty()) return Db::LogWarning("Dont know who is surrendering");
    if (game.IsEarlier || MessageManager::Instance().IsGivenUp(game.Data)) {
        // The game stands at another moment, and would end differently here than on the platform.
        Lifecycle::SurrenderOnPlatform(game.Data->Id);
        return ToMainMenuClicked();
    }
    ExitMenu();
    Dispatcher::Instance().ClearQueues();
    Lifecycle::RequestSurrenderAction(loser, game.Data->Id);
}

// Saving

namespace {

void NoteVersions(MetaGameInfos& infos) {
    using namespace GameLogicController;
    // The versions are noted only once, because the game may be on its way to the disk already.
    if (infos.ActiveGameLogicVersion == GameLibraryVersion) return;
    if (infos.InitialBaseLogicVersion.value_or("").empty()) {
        infos.InitialBaseLogicVersion = BaseLibraryVersion;
        infos.InitialGameLogicVersion = GameLibraryVersion;
    }
    infos.ActiveBaseLogicVersion = BaseLibraryVersion;
    infos.ActiveGameLogicVersion = GameLibraryVersion;
}

void TellThatSavingFailed(const std::exception_ptr& why) {
    Db::LogException("Saving failed: ", why);
    ShowNotice(Translate("Notifications/ProgressNotSaved"));
}

bool TryToSave(const std::function<void(SavedGames&)>& save) {
    SavedGames* disk = SavedGames::InstanceOrNull();
    if (!disk) return false;
    try {
        save(*disk);
        return true;
    } catch (...) {
        TellThatSavingFailed(std::current_exception());
        return false;
    }
}

}  // namespace

GamePtr MainGameScreenManager::GameToSave() const {
    const GameData* current = GameHolder::CurrentGameOrNull();
    const GamePtr copy = LastStadium();
    if (!current || !copy || !current->IsLocal || ports::Lessons().InTutorial() || Reloading()) return nullptr;
    // The undo point may still belong to an earlier game, and replays are kept elsewhere.
    const bool isOfThisGame = copy->Id == current->Data->Id && copy->MetaGameInfos.GameType == GameType::Local;
    return isOfThisGame ? copy : nullptr;
}

void MainGameScreenManager::SaveLocalGame() {
    const GamePtr game = GameToSave();
    if (!game) return;
    NoteVersions(game->MetaGameInfos);
    if (!TryToSave([&](SavedGames& disk) { disk.Save(*game); })) return;
    const QString unfinished = UnfinishedTurnOf(*game);
    HasBegunTurn() ? Prefs().SetInt(unfinished, 1) : Prefs().DeleteKey(unfinished);
}

/// Saves the game on a worker thread, because the program may end without a warning.
void MainGameScreenManager::SaveMeanwhile() {
    SavedGames* disk = SavedGames::InstanceOrNull();
    const GamePtr game = GameToSave();
    if (!disk || !game) return;
    NoteVersions(game->MetaGameInfos);
    // Between the moves of computers the user isn't told of a failure, because it would come again and again.
    const bool isSomebodysTurn = undoAllowed_;
    disk->SaveMeanwhile(game, this, [isSomebodysTurn](const std::exception_ptr& why) {
        if (isSomebodysTurn) TellThatSavingFailed(why);
    });
}

void MainGameScreenManager::SaveGameCopy() {
    const GamePtr game = GameToSave();
    if (!game) return;
    const GamePtr twin = CopyToPlayOn(*game);
    twin->Id = Guid::NewGuid();
    NoteVersions(twin->MetaGameInfos);
    if (!TryToSave([&](SavedGames& disk) { disk.Save(*twin); })) return;
    ShowNotice(Translate("Notifications/CopySaved"));
}

void MainGameScreenManager::SaveJsonOfGame() {
    const GameData* game = GameHolder::CurrentGameOrNull();
    if (game) TryToSave([&](SavedGames& disk) { disk.SaveForDevelopers(*game->Data); });
}

}  // namespace ulvar
