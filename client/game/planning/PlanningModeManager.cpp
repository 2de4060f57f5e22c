#include "client/game/planning/PlanningModeManager.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"
#include "client/game/planning/Plans.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Panels.h"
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
    });
}

// The button that leads here

bool PlanningModeManager::MayPlan() const {
    const GameData* current = Games().CurrentGameOrNull();
    if (!current || current->IsLocal || GameScreen().Reloading || !GameParameters::Current().AllowPlanning)
        return false;
    const Game& game = *current->Data;
    for (const Guid& seat : current->LocalPlayers) {
        const bool isAwaited =
            Contains(game.AwaitingInputFromPlayers, seat) || Contains(game.AwaitingEndTurnFromPlayers, seat);
        if (isAwaited || game.Players[seat].Faction == Faction::None) return false;
    }
    const Player* me = game.Players.Find(Me());
    const bool hasTurnsLeft = game.CurrentRoundIndex < Game::LastRound || (me && !me->HasPassed);
    return hasTurnsLeft && game.GamePhase >= GamePhase::SelectInitialBoosters &&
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
        bar.OfferPlanning(Translate("Plans/Stop"), [this] { Exit(); });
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
    Db::Log("START PLANNING");
    SetPlanning(true);
    Change("ToLoadingScreen").Always(this, [this] { FrameLoop::Instance().NextFrame(this, [this] { ShowCopy(); }); });
}

void PlanningModeManager::ShowCopy() {
    const GameData* real = Games().CurrentGameOrNull();
    if (!real || real->IsLocal || real->LocalPlayers.size() != 1) {
        SetPlanning(false);
        Change("PlayStart");
        return;
    }
    game_ = real->Data->Id;
    player_ = real->LocalPlayers.front();
    const GamePtr copy = CopyToPlayOn(*real->Data);
    copy->Id = RandomId();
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

void PlanningModeManager::Exit() {
    if (planning_) StopPlanning();
    SetPlanning(false);
}

void PlanningModeManager::StopPlanning() {
    if (game_.IsEmpty()) return;
    Db::Log("STOP PLANNING");
    Change("ToLoadingScreen").Always(this, [this] {
        FrameLoop::Instance().NextFrame(this, [this] { ShowRealGame(); });
    });
}

void PlanningModeManager::ShowRealGame() {
    const Guid copy = Games().CurrentGameGuid();
    const Guid real = std::exchange(game_, {});
    player_ = {};
    MessageManager::Instance().QueuedServerMessages.clear();
    Dispatcher::Instance().EmptyQueues();
    if (!Games().Find(real)) {
        Change("PlayStart");
        return;
    }
    Games().SetCurrentGameGuid(real);
    if (copy != real) Games().Games.erase(copy);
    GameScreen().InitGameScreen(false, false).Always(this, [] { Change("PlayStart"); });
    GameScreen().ToGameView();
    GameScreen().SetResetPoint(false, true);
    GameScreen().SetResetPointNext = true;
    GameScreen().LoadInteraction(Games().CurrentGame().Data);
}

// What has been planned

void PlanningModeManager::SavePlannedAction() {
    const std::vector<AIActionHolder> plan = Plans::FromAnswers(QueuedAnswers);
    Ask("Specific/SavePlannedAction", "Specific/SavePlannedActionSpecific", Plans::NameOf(plan))
        .Done(this, [this, plan](bool yes) {
            if (yes) {
                Db::Log("SAVE PLANNED ACTION");
                Keep(game_, player_, plan);
            }
            Exit();
        });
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
    Db::Log("EXECUTE PLANNING");
    const Game& game = *Games().CurrentGame().Data;
    ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/ExecutingPlannedTurn"), false);
    for (const AIActionHolder& move : plan) {
        CallActualAction(game, game.Players[Me()], move, MessageManager::Instance());
    }
}

void PlanningModeManager::OnCommandFailed() {
    if (!std::exchange(executing_, false)) return;
    const Guid gameId = Games().CurrentGameGuid();
    // The plan may have brought a warning, which is void now.
    ports::DialogPanelManager::Instance().Hide();
    // Both buttons lead back to the start of the turn.
    ports::YesNoActionPanelManager::Instance().Show(Translate("Specific/PlannedError")).Always(this, [this, gameId] {
        Keep(gameId, Me(), {});
        if (const GamePtr undoCopy = GameScreen().LastStadium()) {
            if (std::vector<AIActionHolder>* kept = PlanIn(*undoCopy, Me())) kept->clear();
        }
        GameScreen().OnUndoClicked();
    });
}

}  // namespace ulvar
