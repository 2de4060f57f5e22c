#include "client/game/planning/PlanningModeManager.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"
#include "client/game/planning/Plans.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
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

Promise<bool> Ask(const char* term, const char* termWithName, const QString& name) {
    return ports::YesNoActionPanelManager::Instance().Show(name.isEmpty() ? Translate(term)
                                                                          : Translate(termWithName).arg(name));
}

Guid RandomId() {
    QRandomGenerator& luck = *QRandomGenerator::global();
    return {luck.generate64(), luck.generate64()};
}

}  // namespace

PlanningModeManager::PlanningModeManager() {
    if (Dispatcher* queues = Dispatcher::InstanceOrNull()) {
        connect(queues, &Dispatcher::commandFailed, this, [this] { OnCommandFailed(); });
    }
    FrameLoop::Instance().EveryFrame(FrameStage::Update, this, [this](double) {
        // The user's turn has come. Only the others' last moves are still to be shown.
        if (allowed_ && MessageManager::Instance().HasInteractionQueuedForPlayer(Me())) AllowPlanning(false);
        FollowRealGame();
    });
}

// The button that leads here

bool PlanningModeManager::MayPlan() const {
    const GameData* current = Games().CurrentGameOrNull();
    if (!current || current->IsLocal || GameScreen().Reloading || !GameParameters::Current().AllowPlanning)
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
    if (planning_) {
        bar.OfferPlanning(Translate("Plans/Stop"), [this] { SavePlannedAction(); });
    } else if (allowed_) {
        bar.OfferPlanning(Translate("Plans/PlanAhead"), [this] { Enter(); });
    } else {
        bar.OfferPlanning({}, {});
    }
    const GameData* current = Games().CurrentGameOrNull();
    const std::vector<AIActionHolder>* plan = current && !planning_ ? PlanIn(*current->Data, Me()) : nullptr;
    if (!plan || plan->empty()) return bar.SetSecondLine({});
    const QString name = Plans::NameOf(*plan);
    bar.SetSecondLine(name.isEmpty() ? Translate("Specific/PlannedAction")
                                     : Translate("Specific/PlannedActionSpecific").arg(name));
}

void PlanningModeManager::SetPlanning(bool planning) {
    planning_ = planning;
    UpdateBar();
    Q_EMIT changed();
}

// On a copy of the game and back

void PlanningModeManager::Enter() {
    if (planning_ || !allowed_) return;
    Db::LogInfo("START PLANNING");
    SetPlanning(true);
    Change("ToLoadingScreen").Always(this, [this] { FrameLoop::Instance().NextFrame(this, [this] { ShowCopy(); }); });
}

void PlanningModeManager::ShowCopy() {
    const bool wasLeft = !planning_;
    if (wasLeft) return;
    const GameData* real = Games().CurrentGameOrNull();
    if (!real || real->IsLocal || real->LocalPlayers.size() != 1) {
        SetPlanning(false);
        Change("PlayStart");
        return;
    }
    game_ = real->Data->Id;
    player_ = real->LocalPlayers.front();
    const GamePtr copy = CopyToPlayOn(*real->Data);
    copy->Id = copy_ = RandomId();
    known_ = copy->GameHistory.size();
    GameData& entry = Games().SetGame(copy);
    entry.IsLocal = true;
    entry.LocalPlayers = copy->PlayerGuidsSorted;
    Games().SetCurrentGameGuid(copy->Id);
    MessageManager::Instance().QueuedServerMessages.clear();

    GameScreen().ToGameView();
    GameScreen().InitGameScreen(false, true).Always(this, [] { Change("PlayStart"); });
    GameScreen().SetResetPoint(false, true);
    GameScreen().SetResetPointNext = true;
    GameScreen().LoadInteraction(copy);
}

void PlanningModeManager::ReturnToRealGame() {
    const bool isOnTheWayIn = game_.IsEmpty();
    if (isOnTheWayIn) return;
    Db::LogInfo("STOP PLANNING");
    QueuedAnswers.clear();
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
    GameScreen().InitGameScreen(false, false).Always(this, [] { Change("PlayStart"); });
    GameScreen().ToGameView();
    GameScreen().SetResetPoint(false, true);
    GameScreen().SetResetPointNext = true;
    GameScreen().LoadInteraction(real->Data);
}

void PlanningModeManager::Drop() {
    const Guid real = std::exchange(game_, {});
    const Guid copy = std::exchange(copy_, {});
    player_ = {};
    isOwnTurn_ = false;
    if (!copy.IsEmpty()) {
        if (Games().CurrentGameGuid() == copy) Games().SetCurrentGameGuid(Games().Find(real) ? real : Guid::Empty);
        Games().Games.erase(copy);
    }
    SetPlanning(false);
}

/// Others play on meanwhile. The log and the strips tell of it, and nobody misses the turn.
void PlanningModeManager::FollowRealGame() {
    const GameData* real = game_.IsEmpty() ? nullptr : Games().Find(game_);
    if (!real) return;
    const Game& game = *real->Data;
    const bool isOwnTurn = !game.MetaGameInfos.GameEnded && IsAwaited(game, player_);
    if (game.GameHistory.size() == known_ && isOwnTurn == isOwnTurn_) return;
    known_ = game.GameHistory.size();
    const bool hasCome = isOwnTurn && !isOwnTurn_;
    isOwnTurn_ = isOwnTurn;
    if (hasCome) ports::UlvarOverlaysManager::Instance().AnimateYourTurn();
    ports::PlayerInfoManager::Instance().UpdatePlayerInfos();
    Q_EMIT changed();
}

// What has been planned

Promise<> PlanningModeManager::AskToKeep() {
    if (QueuedAnswers.empty()) return Resolved();
    const std::vector<AIActionHolder> plan = Plans::FromAnswers(QueuedAnswers);
    const Deferred<> answered;
    Ask("Specific/SavePlannedAction", "Specific/SavePlannedActionSpecific", Plans::NameOf(plan))
        .Always(this, [=, this, game = game_, player = player_](bool yes) {
            if (yes) {
                Db::LogInfo("SAVE PLANNED ACTION");
                Keep(game, player, plan);
            }
            answered.Resolve();
        });
    return answered;
}

void PlanningModeManager::SavePlannedAction() {
    AskToKeep().Always(this, [this] { ReturnToRealGame(); });
}

void PlanningModeManager::Keep(const Guid& gameId, const Guid& player, std::vector<AIActionHolder> plan) {
    SendOfflineActionsSignal signal(ToJson(plan));
    signal.GameId = gameId;
    if (GameData* game = Games().Find(gameId)) {
        if (std::vector<AIActionHolder>* kept = PlanIn(*game->Data, player)) *kept = std::move(plan);
    }
    // Nobody waits for it: the turn goes on meanwhile.
    ports::Platform::Instance().Call(GameCalls::SendOfflineActions, signal).Fail([](const EmptySignal& reply) {
        Db::LogError("The plan did not reach the platform: " + reply.Error.value_or(""));
    });
    UpdateBar();
}

Promise<bool> PlanningModeManager::ExecutePlanning() {
    const GameData& current = Games().CurrentGame();
    const std::vector<AIActionHolder>* plan = PlanIn(*current.Data, Me());
    if (!plan || plan->empty() || current.IsLocal || planning_) {
        if (!Dispatcher::Instance().NextRequest()) executing_ = false;
        return Resolved(false);
    }
    // Until now the bar has said whom the game waits for, and offered to plan.
    ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/PlayerTurn"), false);
    Deferred<bool> played;
    Ask("Specific/ExecutePlannedAction", "Specific/ExecutePlannedActionSpecific", Plans::NameOf(*plan))
        .Done(this, [this, played, moves = *plan, gameId = current.Data->Id](bool yes) {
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
    ports::YesNoActionPanelManager::Instance().Init(
        {.Text = Translate("Specific/PlannedError"), .YesText = Translate("Generic/Ok"), .HideNo = true});
}

}  // namespace ulvar
