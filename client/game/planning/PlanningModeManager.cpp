#include "client/game/planning/PlanningModeManager.h"

#include "ai/QuestionPort.h"
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/display/Advice.h"
#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"
#include "client/game/panels/GamePanelManager.h"
#include "client/game/panels/Watching.h"
#include "client/game/planning/Plans.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/engine/AskAgain.h"
#include "rules/engine/CallActualAction.h"

#include <QRandomGenerator>

namespace ulvar {

namespace {

ports::MainGameScreenManager& GameScreen() { return ports::MainGameScreenManager::Instance(); }
GameHolder& Games() { return GameHolder::Instance(); }
Guid Me() { return ports::HalvexIdentityManager::Instance().HalvexId(); }

Promise<> Change(const char* change) {
    return ports::TransitionQueueManager::Instance().Play(QString::fromLatin1(change));
}

/// The plan that the player has left in the game, or nothing.
std::vector<AIActionHolder>* PlanIn(Game& game, const Guid& player) {
    return game.StoredOfflineActions ? game.StoredOfflineActions->Find(player) : nullptr;
}

/// Each of these texts has a second one, which names what the plan is about.
QString Say(const char* term, const Game& game, const Guid& player, std::span<const AIActionHolder> plan) {
    const QString name = Plans::NameOf(game, player, plan);
    return name.isEmpty() ? Translate(term) : Translate(QString(term) + "Specific").arg(name);
}

Promise<bool> Ask(const QString& question, bool unanswered) {
    // Help that nobody has read yet comes again.
    CloseHelp();
    return ports::YesNoActionPanelManager::Instance().ShowYesFirst(question, unanswered);
}

void Tell(const QString& text) {
    ports::YesNoActionPanelManager::Instance().Init({.Text = text, .YesText = Translate("Generic/Ok"), .HideNo = true});
}

/// Others' moves may come one by one, and a plan begins where they are complete.
constexpr double SecondsUntilComplete = 1;

/// What is still to be shown belongs to the game on screen. On another it fails, and is lost.
bool IsAllShown() { return Dispatcher::Instance().AreQueuesEmpty(); }

Guid RandomId() {
    QRandomGenerator& luck = *QRandomGenerator::global();
    return {luck.generate64(), luck.generate64()};
}

}  // namespace

PlanningModeManager::PlanningModeManager() {
    if (Dispatcher* queues = Dispatcher::InstanceOrNull()) {
        connect(queues, &Dispatcher::commandFailed, this, [this] { OnCommandFailed(); });
    }
    ports::LPManager& messages = ports::LPManager::Instance();
    messages.AddListener<ports::LineIsBack>(this, [this](const auto&) {
        for (const auto& [gameId, plan] : std::exchange(unsent_, {})) Send(gameId, plan);
    });
    messages.AddListener<ports::SignedOut>(this, [this](const auto&) { unsent_.clear(); });
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) {
        // The user's turn has come. Only the others' last moves are still to be shown.
        if (allowed_ && MessageManager::Instance().HasInteractionQueuedForPlayer(Me())) AllowPlanning(false);
        FollowRealGame();
    });
}

// The button that leads here

bool PlanningModeManager::MayPlan() const {
    const GameData* current = Games().CurrentGameOrNull();
    if (!current || current->IsLocal || GameScreen().Reloading() || !GameParameters::Current().AllowPlanning)
        return false;
    const Game& game = *current->Data;
    for (const Guid& seat : current->LocalPlayers) {
        if (IsAwaited(game, seat) || game.Players[seat].Faction == Faction::None) return false;
    }
    // Whoever has passed has no turn that could be planned: the round would have to end first.
    const Player* me = game.Players.Find(Me());
    return me && !me->HasPassed && game.GamePhase >= GamePhase::SelectInitialBoosters &&
           !MessageManager::Instance().HasInteractionQueuedForPlayer(Me());
}

void PlanningModeManager::UpdatePlanningButton() { AllowPlanning(MayPlan()); }

void PlanningModeManager::AllowPlanning(bool allow) {
    if (allow && planning_) return;
    allowed_ = allow;
    UpdateBar();
}

void PlanningModeManager::UpdateBar() {
    ports::ActionBar& bar = ports::ActionBar::Instance();
    const auto offer = [&](const char* text, const std::function<void()>& act) {
        bar.OfferPlanning(Translate(text), IsPressedAhead() ? nullptr : act);
    };
    if (planning_) {
        offer(isOwnTurn_ ? "Plans/BackToGame" : "Plans/Stop", [this] { SavePlannedAction(); });
    } else if (allowed_) {
        offer("Plans/PlanAhead", [this] { Enter(); });
    } else {
        bar.OfferPlanning({}, {});
    }
    const GameData* current = Games().CurrentGameOrNull();
    const std::vector<AIActionHolder>* plan = current && !planning_ ? PlanIn(*current->Data, Me()) : nullptr;
    if (!plan || plan->empty()) return bar.SetSecondLine({});
    const Plans::Fitted fitted = Plans::Fit(*current->Data, Me(), *plan);
    bar.SetSecondLine(fitted.Lost.empty() ? Say("Specific/PlannedAction", *current->Data, Me(), *plan)
                                          : Say("Specific/PlanLost", *current->Data, Me(), fitted.Lost));
}

void PlanningModeManager::BeginAnew() {
    AllowPlanning(false);
    executing_ = false;
    Moves.clear();
}

void PlanningModeManager::SetPlanning(bool planning) {
    planning_ = planning;
    UpdateBar();
    Q_EMIT changed();
}

// On a copy of the game and back

void PlanningModeManager::Enter() {
    if (planning_ || !allowed_ || IsPressedAhead()) return;
    if (IsAllShown()) return Begin();
    OnceAllIsShown([this] {
        // It may be the user's turn by now.
        MayPlan() ? Begin() : UpdateBar();
    });
}

/// Moves that are being shown come to their end without delay. Their last answers may still be missing in a plan.
void PlanningModeManager::OnceAllIsShown(std::function<void()> act) {
    pressed_ = Dispatcher::Instance().AllShown();
    pressed_.Done(this, [this, act = std::move(act), game = Games().CurrentGameGuid()] {
        const bool wasLeft = Games().CurrentGameGuid() != game;
        wasLeft ? UpdateBar() : act();
    });
    UpdateBar();
}

void PlanningModeManager::Begin() {
    Db::LogInfo("START PLANNING");
    // What comes from now on waits, or it would find the copy in the game's place.
    Dispatcher::Instance().SetMessagePlaybackPause(true);
    SetPlanning(true);
    Change("ToLoadingScreen").Always(this, [this] { FrameLoop::Instance().NextFrame(this, [this] { ShowCopy(); }); });
}

void PlanningModeManager::ShowCopy() {
    const bool wasLeft = !planning_;
    if (wasLeft) return;
    Dispatcher::Instance().SetMessagePlaybackPause(false);
    const GameData* real = Games().CurrentGameOrNull();
    if (!real || real->IsLocal || real->LocalPlayers.size() != 1 || !IsAllShown()) {
        SetPlanning(false);
        Change("PlayStart");
        return;
    }
    game_ = real->Data->Id;
    player_ = real->LocalPlayers.front();
    copy_ = RandomId();
    isOwnTurn_ = IsAwaited(*real->Data, player_);
    const std::vector<AIActionHolder>* saved = PlanIn(*real->Data, player_);
    BeginPlan(*real->Data, saved ? *saved : std::vector<AIActionHolder>()).Always(this, [] { Change("PlayStart"); });
}

Promise<> PlanningModeManager::BeginPlan(const Game& real, const std::vector<AIActionHolder>& plan) {
    const Plans::Fitted fitted = Plans::Fit(real, player_, plan);
    if (!fitted.Lost.empty()) Tell(Say("Specific/PlanLost", real, player_, fitted.Lost));
    again_ = fitted.Moves;
    const GamePtr copy = CopyToPlayOn(real);
    copy->Id = copy_;
    known_ = copy->GameHistory.size();
    GameData& entry = Games().SetGame(copy);
    entry.IsLocal = true;
    entry.LocalPlayers = copy->PlayerGuidsSorted;
    Games().SetCurrentGameGuid(copy->Id);
    MessageManager::Instance().QueuedServerMessages.clear();

    const Promise<> ready = GameScreen().InitGameScreen();
    GameScreen().SetResetPoint(false);
    GameScreen().LoadInteraction(copy);
    return ready;
}

void PlanningModeManager::ReturnToRealGame() {
    const bool isOnTheWayIn = game_.IsEmpty();
    if (isOnTheWayIn) return;
    Db::LogInfo("STOP PLANNING");
    Moves.clear();
    Change("ToLoadingScreen").Always(this, [this] {
        FrameLoop::Instance().NextFrame(this, [this] { ShowRealGame(); });
    });
}

void PlanningModeManager::ShowRealGame() {
    const bool wasLeft = game_.IsEmpty();
    if (wasLeft) return;
    MessageManager::Instance().QueuedServerMessages.clear();
    Dispatcher::Instance().EmptyQueues();
    Drop();
    const GameData* real = Games().CurrentGameOrNull();
    if (!real) return Lifecycle::CloseGameAndGoToMainMenu();
    GameScreen().InitGameScreen().Always(this, [] { Change("PlayStart"); });
    GameScreen().SetResetPoint(false);
    GameScreen().LoadInteraction(real->Data);
}

void PlanningModeManager::Drop() {
    const Guid real = std::exchange(game_, {});
    const Guid copy = std::exchange(copy_, {});
    player_ = {};
    isOwnTurn_ = false;
    again_.clear();
    if (!copy.IsEmpty()) {
        if (Games().CurrentGameGuid() == copy) Games().SetCurrentGameGuid(Games().Find(real) ? real : Guid::Empty);
        Games().Games.erase(copy);
    }
    SetPlanning(false);
}

QString PlanningModeManager::OwnTurn() const {
    const GameData* real = isOwnTurn_ ? Games().Find(game_) : nullptr;
    return real ? CallBackTo(*real->Data) : QString();
}

/// Others play on meanwhile. The log and the strips tell of it, and nobody misses the turn.
void PlanningModeManager::FollowRealGame() {
    const GameData* real = game_.IsEmpty() ? nullptr : Games().Find(game_);
    if (!real) return;
    const Game& game = *real->Data;
    const bool isOwnTurn = !game.MetaGameInfos.GameEnded && IsAwaited(game, player_);
    // Nothing else tells that somebody has given up.
    if (game.MetaGameInfos.GameEnded && !catchUp_.IsWaiting()) CatchUpSoon();
    const bool hasMoved = std::exchange(known_, game.GameHistory.size()) != game.GameHistory.size();
    if (!hasMoved && isOwnTurn == isOwnTurn_) return;
    const bool hasCome = isOwnTurn && !isOwnTurn_;
    isOwnTurn_ = isOwnTurn;
    using Notices = ports::NotificationsManager;
    if (hasCome) Notices::Instance().NewAnnouncement(OwnTurn(), Notices::Moment::Turn);
    if (hasCome || hasMoved) CatchUpSoon();
    UpdateBar();
    ports::PlayerInfoManager::Instance().UpdatePlayerInfos();
    ports::GamePanelManager::Instance().UpdateAll();
    Q_EMIT changed();
}

void PlanningModeManager::CatchUpSoon() {
    catchUp_.Cancel();
    catchUp_ = FrameLoop::Instance().After(SecondsUntilComplete, this, [this] { CatchUp(); });
}

/// Planning goes on in the game as it stands now, but nobody loses what they are just choosing on a panel.
void PlanningModeManager::CatchUp() {
    const GameData* real = game_.IsEmpty() ? nullptr : Games().Find(game_);
    if (!real) return;
    if (real->Data->MetaGameInfos.GameEnded) return ReturnToRealGame();
    // A question is put again, with what has become of the choices.
    const ActionPtr& asked = Games().CurrentGame().Data->RoundDescription.ActionToComplete;
    const bool isChoosing = IsBoardCovered() || ports::ExchangePanelManager::Instance().IsChoosing();
    const bool choosesFreely = isChoosing && (!asked || asked->Type == ActionType::PlayerTurn);
    const bool isBusy = choosesFreely || IsWarningOpen() || ports::HistoryPanelManager::Instance().Shown() ||
                        ports::YesNoActionPanelManager::Instance().Active();
    if (!IsAllShown() || isBusy) return CatchUpSoon();
    if (isOwnTurn_ && Moves.empty()) return SavePlannedAction();
    ports::GamePanelManager::Instance().KeepOpen([&, plan = Moves] { BeginPlan(*real->Data, plan); });
}

/// Nobody has to watch it once more.
void PlanningModeManager::PlanAgain() {
    const GamePtr copy = Games().CurrentGame().Data;
    QuestionPort unseen(*copy);
    for (const AIActionHolder& move : std::exchange(again_, {})) {
        CallActualAction(*copy, copy->Players[player_], move, unseen);
        Moves.push_back(move);
        MessageManager::Instance().NumAnswers++;
    }
    GameScreen().UpdateHUDInfos(copy);
    ports::GamePanelManager::Instance().UpdateAll();
    GameLogicController::AskAgain(*copy, player_, MessageManager::Instance());
}

// What has been planned

/// The copy began with the plan that was kept, so this one takes its place, also when everything was taken back.
Promise<> PlanningModeManager::AskToKeep() {
    const GameData* real = game_.IsEmpty() ? nullptr : Games().Find(game_);
    const bool isOnTheWayIn = !real || !again_.empty();
    if (isOnTheWayIn) return Resolved();
    if (Moves.empty()) {
        const std::vector<AIActionHolder>* kept = PlanIn(*real->Data, player_);
        if (kept && !kept->empty()) Keep(game_, player_, {});
        return Resolved();
    }
    const Deferred<> answered;
    Ask(Say("Specific/SavePlannedAction", *real->Data, player_, Moves), true)
        .Always(this, [=, this, plan = Moves, game = game_, player = player_](bool yes) {
            if (yes) {
                Db::LogInfo("SAVE PLANNED ACTION");
                Keep(game, player, plan);
            } else if (game_ == game) {
                Keep(game, player, {});
            }
            answered.Resolve();
        });
    return answered;
}

QString PlanningModeManager::NameOfPlan() const {
    const GameData* real = Games().Find(game_);
    return real ? Plans::NameOf(*real->Data, player_, Moves) : QString();
}

void PlanningModeManager::SavePlannedAction() {
    if (IsPressedAhead()) return;
    OnceAllIsShown([this] {
        if (isOwnTurn_ && !Moves.empty()) {
            // They are asked at once whether to play it, or when it comes to that.
            Keep(game_, player_, Moves);
            return ReturnToRealGame();
        }
        AskToKeep().Always(this, [this] { ReturnToRealGame(); });
    });
}

void PlanningModeManager::Keep(const Guid& gameId, const Guid& player, const std::vector<AIActionHolder>& plan) {
    if (GameData* game = Games().Find(gameId)) {
        if (std::vector<AIActionHolder>* kept = PlanIn(*game->Data, player)) *kept = plan;
    }
    Send(gameId, plan);
    UpdateBar();
}

/// Nobody waits for it: the turn goes on meanwhile.
void PlanningModeManager::Send(const Guid& gameId, const std::vector<AIActionHolder>& plan) {
    unsent_.erase(gameId);
    SendOfflineActionsSignal signal(ToJson(plan));
    signal.GameId = gameId;
    ports::Platform::Instance()
        .Call(GameCalls::SendOfflineActions, signal)
        .Fail(Anywhere(), [=, this](const EmptySignal& reply) {
            Db::LogError("The plan did not reach the platform: " + reply.Error.value_or(""));
            // Unless there is a newer one.
            unsent_.try_emplace(gameId, plan);
        });
}

Promise<bool> PlanningModeManager::ExecutePlanning() {
    if (planning_ && !again_.empty()) {
        PlanAgain();
        return Resolved(true);
    }
    const GameData& current = Games().CurrentGame();
    const std::vector<AIActionHolder>* plan = PlanIn(*current.Data, Me());
    const bool isBetweenTurns = current.Data->GamePhase == GamePhase::PassiveCharging;
    if (!plan || plan->empty() || current.IsLocal || planning_ || isBetweenTurns) {
        if (!Dispatcher::Instance().NextRequest()) executing_ = false;
        return Resolved(false);
    }
    const Plans::Fitted fitted = Plans::Fit(*current.Data, Me(), *plan);
    QString question = Say("Specific/ExecutePlannedAction", *current.Data, Me(), fitted.Moves);
    if (!fitted.Lost.empty()) {
        const QString lost = Say("Specific/PlanLost", *current.Data, Me(), fitted.Lost);
        const bool wasAllForIt = Plans::NameOf(*current.Data, Me(), fitted.Moves).isEmpty();
        if (wasAllForIt) {
            Tell(lost);
            Keep(current.Data->Id, Me(), {});
            return Resolved(false);
        }
        question = lost + "\n\n" + question;
    }
    // Until now the bar has said whom the game waits for, and offered to plan.
    ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/PlayerTurn"), false);
    Deferred<bool> played;
    Ask(question, false).Done(this, [this, played, moves = fitted.Moves, gameId = current.Data->Id](bool yes) {
        Keep(gameId, Me(), {});
        executing_ = yes;
        if (yes && Games().CurrentGameGuid() == gameId) Play(moves);
        played.Resolve(yes);
    });
    return played;
}

void PlanningModeManager::Play(const std::vector<AIActionHolder>& plan) {
    Db::LogInfo("EXECUTE PLANNING");
    const Game& game = *Games().CurrentGame().Data;
    ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/ExecutingPlannedTurn"), false);
    for (const AIActionHolder& move : plan) {
        CallActualAction(game, game.Players[Me()], move, MessageManager::Instance());
    }
}

void PlanningModeManager::OnCommandFailed() {
    if (!std::exchange(executing_, false)) return;
    // The plan may have brought a warning, which is void now.
    ports::DialogPanelManager::Instance().Hide();
    if (const GamePtr undoCopy = GameScreen().LastStadium()) {
        if (std::vector<AIActionHolder>* kept = PlanIn(*undoCopy, Me())) kept->clear();
    }
    FrameLoop::Instance().NextFrame(this, [] { GameScreen().OnUndoClicked(); });
    Tell(Translate("Specific/PlannedError"));
}

}  // namespace ulvar
