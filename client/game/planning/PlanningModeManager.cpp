#include "client/game/planning/PlanningModeManager.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/display/Advice.h"
#include "client/core/Db.h"
#include "client/core/Texts.h"
#include "client/foundation/GameParameters.h"
#include "client/game/planning/Plans.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Screen.h"
#include "client/ports/identity/People.h"
#include "rules/engine/CallActualAction.h"

#include <QRandomGenerator>

namespace ulvar {

namespace {

GameHolder& Games() { return GameHolder::Instance(); }
Dispatcher& Queues() { return Dispatcher::Instance(); }
Promise<> Change(const char* change) {
    return ports::TransitionQueueManager::Instance().Play(QString::fromLatin1(change));
}

/// The plan that the user has left in the game, or nothing.
std::vector<AIActionHolder>* PlanIn(Game& game) {
    return game.StoredOfflineActions ? game.StoredOfflineActions->Find(OwnId()) : nullptr;
}

/// Removes the plan from the undo point, so that the user isn't asked about it again after undo.
void ForgetAtUndoPoint() {
    const GamePtr undoCopy = ports::GameScreen().LastStadium();
    if (std::vector<AIActionHolder>* kept = undoCopy ? PlanIn(*undoCopy) : nullptr) kept->clear();
}

/// A text about the plan. Each term has a second text, which names what the plan is about.
QString Say(const char* term, std::span<const AIActionHolder> plan, const char* markUp = "%1") {
    const QString name = Plans::NameOf(plan);
    return name.isEmpty() ? Translate(term) : Translate(QString(term) + "Specific").arg(QString(markUp).arg(name));
}

Promise<bool> Ask(const QString& question) {
    // Closes the help. If the user hasn't read it, it comes again.
    CloseHelp();
    return ports::YesNoActionPanelManager::Instance().Show({.Text = question, .YesFirst = true});
}

/// Whether the user waits for others in an online game, and will have another turn.
bool MayPlan() {
    const GameData* current = GameHolder::CurrentGameOrNull();
    if (!current || current->IsLocal || ports::GameScreen().Reloading() || !GameParameters::Current().AllowPlanning)
        return false;
    // The game is loaded anew, and nothing more can be done in this copy.
    if (MessageManager::Instance().IsGivenUp(current->Data)) return false;
    const Game& game = *current->Data;
    for (const Guid& seat : current->LocalPlayers) {
        if (IsAwaited(game, seat) || game.Players[seat].Faction == Faction::None) return false;
    }
    const Player* me = game.Players.Find(OwnId());
    const bool hasTurnsLeft = me && (game.CurrentRoundIndex < Game::LastRound || !me->HasPassed);
    return hasTurnsLeft && !game.MetaGameInfos.GameEnded && game.GamePhase >= GamePhase::SelectInitialBoosters &&
           !MessageManager::Instance().HasInteractionQueuedForPlayer(OwnId());
}

/// Shows the game that has just been put on screen: the copy, or the game itself.
void ShowGame() {
    ports::GameScreen().InitGameScreen().Always([] { Change("PlayStart"); });
    ports::GameScreen().SetResetPoint(false);
    ports::GameScreen().LoadInteraction(Games().CurrentGame().Data);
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
}

void PlanningModeManager::Become(State state) {
    BeginVisit();
    state_ = std::move(state);
    UpdateBar();
    Q_EMIT changed();
}

void PlanningModeManager::UpdateBar() {
    ports::ActionBar& bar = ports::Bar();
    const auto* waiting = In<Waiting>();
    if (Planning()) {
        bar.OfferPlanning(Translate("Plans/Stop"), [this] { Exit(); });
    } else if (IsEntering()) {
        bar.OfferPlanning(Translate("Plans/PlanAhead"), {});
    } else if (waiting && waiting->IsOffered) {
        bar.OfferPlanning(Translate("Plans/PlanAhead"), [this] { Enter(); });
    } else {
        bar.OfferPlanning({}, {});
    }
    const GameData* current = GameHolder::CurrentGameOrNull();
    const std::vector<AIActionHolder>* plan = current && !Planning() ? PlanIn(*current->Data) : nullptr;
    bar.SetSecondLine(plan && !plan->empty() ? Say("Specific/PlannedAction", *plan, "<i>%1</i>") : QString());
}

// Beginning a plan

void PlanningModeManager::AllowPlanning(bool allow) {
    if (auto* waiting = std::get_if<Waiting>(&state_)) waiting->IsOffered = allow && MayPlan();
    UpdateBar();
}

void PlanningModeManager::Enter() {
    const auto* waiting = In<Waiting>();
    if (!waiting || !waiting->IsOffered) return;
    Become(Entering());
    Change("ToLoadingScreen").Always(this, [this] {
        // The game may lack moves that are still to be shown. After them it may be the user's turn.
        Queues().AllShown().Done(this, [this] { MayPlan() ? Begin() : GoOnWaiting(); });
    });
}

/// Gives up planning before it has begun. The game itself stays on screen.
void PlanningModeManager::GoOnWaiting() {
    Become(Waiting{MayPlan()});
    Change("PlayStart");
}

void PlanningModeManager::Begin() {
    Db::LogInfo("START PLANNING");
    const Game& real = *Games().CurrentGame().Data;
    const GamePtr copy = CopyToPlayOn(real);
    copy->Id = RandomId();
    if (!Plans::GoOnTo(OwnId(), *copy)) return GoOnWaiting();
    Become(Plan{.Game = real.Id, .Copy = copy->Id, .Moves = {}});
    GameData& entry = Games().SetGame(copy);
    entry.IsLocal = true;
    entry.LocalPlayers = copy->PlayerGuidsSorted;
    Games().SetCurrentGameGuid(copy->Id);
    ShowGame();
}

// The planned moves

void PlanningModeManager::AddMove(const AIActionHolder& move) {
    if (auto* plan = std::get_if<Plan>(&state_)) plan->Moves.push_back(move);
}

void PlanningModeManager::BeginAnew() {
    if (auto* plan = std::get_if<Plan>(&state_)) {
        plan->Moves.clear();
    } else {
        Become(Waiting());
    }
}

QString PlanningModeManager::NameOfPlan() const { return In<Plan>() ? Plans::NameOf(In<Plan>()->Moves) : QString(); }

void PlanningModeManager::SavePlannedAction() {
    const auto* plan = In<Plan>();
    if (!plan) return;
    // Without an answer the user goes on planning.
    Ask(Say("Specific/SavePlannedAction", plan->Moves)).Done(this, [this, plan = *plan](bool yes) {
        if (yes) {
            Db::LogInfo("SAVE PLANNED ACTION");
            Keep(plan.Game, plan.Moves);
        }
        Exit();
    });
}

void PlanningModeManager::Keep(const Guid& gameId, const std::vector<AIActionHolder>& plan) {
    if (GameData* game = Games().Find(gameId)) {
        if (std::vector<AIActionHolder>* kept = PlanIn(*game->Data)) *kept = plan;
    }
    sender_.Send(gameId, plan);
    UpdateBar();
}

void PlanningModeManager::RestorePlan(Game& game, double askedAt) const {
    const std::vector<AIActionHolder>* newest = sender_.FindUnknown(game.Id, askedAt);
    std::vector<AIActionHolder>* kept = newest ? PlanIn(game) : nullptr;
    if (kept) *kept = *newest;
}

// Back to the game itself

Promise<> PlanningModeManager::Exit() {
    if (!Planning()) return Resolved();
    Db::LogInfo("STOP PLANNING");
    const Deferred<> back;
    Change("ToLoadingScreen").Always(Anywhere(), [this, back] {
        if (Planning()) ShowRealGame();
        back.Resolve();
    });
    return back;
}

void PlanningModeManager::ShowRealGame() {
    // Closes an open question, because it is about the copy.
    ports::YesNoActionPanelManager::Instance().Hide();
    Queues().EmptyQueues();
    Drop();
    Games().CurrentGameOrNull() ? ShowGame() : Lifecycle::CloseGameAndGoToMainMenu();
}

void PlanningModeManager::Drop() {
    if (const auto* plan = In<Plan>()) {
        const auto [real, copy] = std::pair(plan->Game, plan->Copy);
        if (Games().CurrentGameGuid() == copy) Games().SetCurrentGameGuid(Games().Find(real) ? real : Guid::Empty);
        Games().Games.erase(copy);
    }
    Become(Waiting());
}

// The player's turn has come

Promise<bool> PlanningModeManager::ExecutePlanning() {
    // The player's turn has come before the plan could begin.
    if (IsEntering()) GoOnWaiting();
    const GameData& current = Games().CurrentGame();
    const std::vector<AIActionHolder>* plan = PlanIn(*current.Data);
    if (!plan || plan->empty() || current.IsLocal) return Resolved(false);
    const bool hasActedWithoutIt = current.Data->Players[OwnId()].TakenMainAction;
    if (hasActedWithoutIt) {
        Keep(current.Data->Id, {});
        return Resolved(false);
    }
    // The action bar still says whom the game waits for, and offers to plan.
    ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/PlayerTurn"), false);
    Deferred<bool> played;
    // The game waits until the question is closed, with or without an answer.
    Ask(Say("Specific/ExecutePlannedAction", *plan))
        .Done(Anywhere(),
              [this, played, moves = *plan, game = current.Data, gameId = current.Data->Id](bool yes) {
                  // The game is loaded anew, and asks again after that.
                  if (MessageManager::Instance().IsGivenUp(game)) return void(played.Resolve(false));
                  Keep(gameId, {});
                  if (!yes) ForgetAtUndoPoint();
                  if (yes && Games().CurrentGameGuid() == gameId) Play(moves);
                  played.Resolve(yes);
              })
        .Fail(Anywhere(), [played] { played.Resolve(false); });
    return played;
}

void PlanningModeManager::Play(const std::vector<AIActionHolder>& plan) {
    Db::LogInfo("EXECUTE PLANNING");
    Become(Playing());
    const Game& game = *Games().CurrentGame().Data;
    ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/ExecutingPlannedTurn"), false);
    for (const AIActionHolder& move : plan) {
        CallActualAction(game, game.Players[OwnId()], move, MessageManager::Instance());
    }
    Queues().AllShown().Done(this, [this] { Become(Waiting{MayPlan()}); });
}

void PlanningModeManager::OnCommandFailed() {
    if (!In<Playing>()) return;
    Become(Waiting());
    // The plan may have led to a warning, which is void after the failure.
    ports::DialogPanelManager::Instance().Hide();
    ForgetAtUndoPoint();
    FrameLoop::Instance().NextFrame(this, [] { ports::GameScreen().OnUndoClicked(); });
    ports::YesNoActionPanelManager::Instance().Show(
        {.Text = Translate("Specific/PlannedError"), .OnlyTells = true, .CanFold = true});
}

}  // namespace ulvar
