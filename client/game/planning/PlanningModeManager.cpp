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
Dispatcher& Queues() { return Dispatcher::Instance(); }
Promise<> Change(const char* change) {
    return ports::TransitionQueueManager::Instance().Play(QString::fromLatin1(change));
}

/// The plan that the player has left in the game, or nothing.
std::vector<AIActionHolder>* PlanIn(Game& game, const Guid& player) {
    return game.StoredOfflineActions ? game.StoredOfflineActions->Find(player) : nullptr;
}

/// Whoever takes moves back isn't asked or told once more.
void ForgetAtUndoPoint(const Guid& player) {
    const GamePtr undoCopy = GameScreen().LastStadium();
    if (std::vector<AIActionHolder>* kept = undoCopy ? PlanIn(*undoCopy, player) : nullptr) kept->clear();
}

/// Each of these texts has a second one, which names what the plan is about.
QString Say(const char* term, const Game& game, const Guid& player, std::span<const AIActionHolder> plan) {
    const QString name = Plans::NameOf(game, player, plan);
    return name.isEmpty() ? Translate(term) : Translate(QString(term) + "Specific").arg(name);
}

Promise<bool> Ask(const QString& question) {
    // Help that nobody has read yet comes again.
    CloseHelp();
    return ports::YesNoActionPanelManager::Instance().ShowYesFirst(question);
}

void ShowLoss(const QString& text) {
    ports::YesNoActionPanelManager::Instance().Init({.Text = text, .YesText = Translate("Generic/Ok"), .HideNo = true});
}

/// Whoever waits for others in an online game, and will have a turn.
bool MayPlan() {
    const GameData* current = GameHolder::CurrentGameOrNull();
    if (!current || current->IsLocal || GameScreen().Reloading() || !GameParameters::Current().AllowPlanning)
        return false;
    const Game& game = *current->Data;
    for (const Guid& seat : current->LocalPlayers) {
        if (IsAwaited(game, seat) || game.Players[seat].Faction == Faction::None) return false;
    }
    // Whoever has passed has no turn that could be planned: the round would have to end first.
    const Player* me = game.Players.Find(OwnId());
    return me && !me->HasPassed && !game.MetaGameInfos.GameEnded &&
           game.GamePhase >= GamePhase::SelectInitialBoosters &&
           !MessageManager::Instance().HasInteractionQueuedForPlayer(OwnId());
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
    if (GameHolder* games = GameHolder::InstanceOrNull()) {
        connect(games, &GameHolder::turnCompleted, this, &PlanningModeManager::Follow);
    }
}

void PlanningModeManager::Become(State state) {
    BeginVisit();
    state_ = std::move(state);
    UpdateBar();
    Q_EMIT changed();
}

void PlanningModeManager::UpdateBar() {
    ports::ActionBar& bar = ports::ActionBar::Instance();
    const auto offer = [&](const char* text, const std::function<void()>& act) {
        bar.OfferPlanning(Translate(text), IsPressedAhead() ? nullptr : act);
    };
    const auto* waiting = In<Waiting>();
    if (const auto* plan = In<Plan>()) {
        offer(plan->IsOwnTurn ? "Plans/BackToGame" : "Plans/Stop", [this] { SavePlannedAction(); });
    } else if (In<Entering>() || (waiting && waiting->IsOffered)) {
        offer("Plans/PlanAhead", [this] { Enter(); });
    } else {
        bar.OfferPlanning({}, {});
    }
    const GameData* current = GameHolder::CurrentGameOrNull();
    const std::vector<AIActionHolder>* plan = current && !Planning() ? PlanIn(*current->Data, OwnId()) : nullptr;
    if (!plan || plan->empty()) return bar.SetSecondLine({});
    const Plans::Fitted fitted = Plans::Fit(*current->Data, OwnId(), *plan);
    bar.SetSecondLine(fitted.Lost.empty() ? Say("Specific/PlannedAction", *current->Data, OwnId(), *plan)
                                          : Say("Specific/PlanLost", *current->Data, OwnId(), fitted.Lost));
}

// Into a plan

void PlanningModeManager::AllowPlanning(bool allow) {
    if (auto* waiting = std::get_if<Waiting>(&state_)) waiting->IsOffered = allow && MayPlan();
    UpdateBar();
}

bool PlanningModeManager::IsPressedAhead() const {
    return In<Entering>() || (In<Plan>() && !In<Plan>()->Return.IsFulfilled());
}

void PlanningModeManager::Enter() {
    const auto* waiting = In<Waiting>();
    if (!waiting || !waiting->IsOffered) return;
    Become(Entering());
    const auto onceAllIsShown = [this](const std::function<void()>& act) {
        // It may be the user's turn by then.
        Queues().AllShown().Done(this, [this, act] { MayPlan() ? act() : GoOnWaiting(); });
    };
    onceAllIsShown([=, this] {
        Change("ToLoadingScreen").Always(this, [=, this] {
            FrameLoop::Instance().NextFrame(CurrentVisit(), [=, this] { onceAllIsShown([this] { Begin(); }); });
        });
    });
}

/// The game itself stays on screen, or comes back to it.
void PlanningModeManager::GoOnWaiting() {
    Become(Waiting{MayPlan()});
    Change("PlayStart");
}

void PlanningModeManager::Begin() {
    Db::LogInfo("START PLANNING");
    Game& real = *Games().CurrentGame().Data;
    Become(Plan{.Game = real.Id, .Copy = RandomId(), .Player = OwnId()});
    MessageManager::Instance().QueuedServerMessages.clear();
    const std::vector<AIActionHolder>* kept = PlanIn(real, OwnId());
    LayOut(kept ? *kept : std::vector<AIActionHolder>(),
           [this] { GameScreen().InitGameScreen().Always(Anywhere(), [] { Change("PlayStart"); }); });
}

void PlanningModeManager::LayOut(const std::vector<AIActionHolder>& moves, const std::function<void()>& show) {
    Plan& plan = std::get<Plan>(state_);
    Game& real = *Games().Games.at(plan.Game).Data;
    plan.IsOwnTurn = IsAwaited(real, plan.Player);
    plan.IsBehind = false;
    const GamePtr copy = CopyToPlayOn(real);
    copy->Id = plan.Copy;
    if (!Plans::GoOnTo(plan.Player, *copy)) return ReturnToRealGame();
    GameData& entry = Games().SetGame(copy);
    entry.IsLocal = true;
    entry.LocalPlayers = copy->PlayerGuidsSorted;
    Games().SetCurrentGameGuid(copy->Id);
    show();

    MessageManager& port = MessageManager::Instance();
    GameScreen().SetResetPoint(true);
    port.IsTurnNew = false;
    // Nobody has to watch it once more.
    const Plans::Fitted fitted = Plans::Fit(real, plan.Player, moves);
    QuestionPort unseen(*copy);
    for (const AIActionHolder& move : fitted.Moves) {
        CallActualAction(*copy, copy->Players[plan.Player], move, unseen);
        port.NumAnswers++;
    }
    plan.Moves = fitted.Moves;
    GameScreen().UpdateHUDInfos(copy);
    ports::GamePanelManager::Instance().UpdateAll();
    GameLogicController::AskAgain(*copy, plan.Player, port);
    if (fitted.Lost.empty()) return;
    const QString lost = Say("Specific/PlanLost", real, plan.Player, fitted.Lost);
    // Nobody is told once more when the turn comes.
    if (const std::vector<AIActionHolder>* kept = PlanIn(real, plan.Player)) {
        const Plans::Fitted left = Plans::Fit(real, plan.Player, *kept);
        if (!left.Lost.empty()) Keep(real.Id, plan.Player, left.Moves);
    }
    ShowLoss(lost);
}

// While others play on

QString PlanningModeManager::OwnTurn() const {
    const auto* plan = In<Plan>();
    const GameData* real = plan && plan->IsOwnTurn ? Games().Find(plan->Game) : nullptr;
    return real ? WayBackTo(*real->Data) : QString();
}

/// The log and the strips tell of it, and nobody misses the turn.
void PlanningModeManager::Follow(const Guid& gameId) {
    auto* plan = std::get_if<Plan>(&state_);
    if (!plan || plan->Game != gameId) return;
    const Game& real = *Games().Games.at(gameId).Data;
    if (real.MetaGameInfos.GameEnded) {
        const bool isAsked = !plan->Question.IsFulfilled();
        BeginVisit();
        if (isAsked) ports::YesNoActionPanelManager::Instance().Hide();
        return ReturnToRealGame();
    }
    const bool wasOwnTurn = std::exchange(plan->IsOwnTurn, IsAwaited(real, plan->Player));
    using Notices = ports::NotificationsManager;
    if (plan->IsOwnTurn && !wasOwnTurn) Notices::Instance().NewAnnouncement(CallBackTo(real), Notices::Moment::Turn);
    if (!std::exchange(plan->IsBehind, true)) {
        FrameLoop::Instance().NextFrame(CurrentVisit(), [this] { CatchUp(); });
    }
    UpdateBar();
    ports::PlayerInfoManager::Instance().UpdatePlayerInfos();
    ports::GamePanelManager::Instance().UpdateAll();
    Q_EMIT changed();
}

/// Planning goes on in the game as it stands now.
void PlanningModeManager::CatchUp() {
    Queues().AllShown().Done(this, [this] {
        const Plan& plan = std::get<Plan>(state_);
        const bool isAsked = !plan.Question.IsFulfilled();
        if (isAsked || !plan.IsBehind) return;
        if (plan.IsOwnTurn && plan.Moves.empty()) return ReturnToRealGame();
        ports::GamePanelManager::Instance().KeepOpen([this, moves = plan.Moves] { LayOut(moves, [] {}); });
    });
}

// What has been planned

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

QString PlanningModeManager::NameOfPlan() const {
    const auto* plan = In<Plan>();
    const GameData* real = plan ? Games().Find(plan->Game) : nullptr;
    return real ? Plans::NameOf(*real->Data, plan->Player, plan->Moves) : QString();
}

/// The copy began with the plan that was kept, so this one takes its place, also when everything was taken back.
/// Without an answer there is a plan as before, if not a newer one.
Promise<> PlanningModeManager::AskToKeep() {
    auto* plan = std::get_if<Plan>(&state_);
    GameData* real = plan ? Games().Find(plan->Game) : nullptr;
    if (!real) return Resolved();
    if (!plan->Question.IsFulfilled()) return plan->Question;
    const std::vector<AIActionHolder>* kept = PlanIn(*real->Data, plan->Player);
    const std::vector<AIActionHolder> before = kept ? *kept : std::vector<AIActionHolder>();
    if (std::ranges::equal(before, plan->Moves, &AIActionHolder::IsEqual)) return Resolved();
    const auto keep = [this, plan = *plan] { Keep(plan.Game, plan.Player, plan.Moves); };
    const bool isTakenBack = plan->Moves.empty();
    const Deferred<> answered;
    plan->Question = answered;
    Ask(isTakenBack ? Say("Specific/ForgetPlannedAction", *real->Data, plan->Player, before)
                    : Say("Specific/SavePlannedAction", *real->Data, plan->Player, plan->Moves))
        .Done(this,
              [=](bool yes) {
                  if (yes) keep();
                  answered.Resolve();
              })
        .Fail(this, [=, this] {
            if (!isTakenBack) keep();
            answered.Reject();
            UpdateBar();
            CatchUp();
        });
    return answered;
}

void PlanningModeManager::Keep(const Guid& gameId, const Guid& player, const std::vector<AIActionHolder>& plan) {
    if (GameData* game = Games().Find(gameId)) {
        if (std::vector<AIActionHolder>* kept = PlanIn(*game->Data, player)) *kept = plan;
    }
    sender_.Send(gameId, plan);
    UpdateBar();
}

void PlanningModeManager::RestorePlan(Game& game, double askedAt) const {
    const std::vector<AIActionHolder>* newest = sender_.FindUnknown(game.Id, askedAt);
    std::vector<AIActionHolder>* kept = newest ? PlanIn(game, OwnId()) : nullptr;
    if (kept) *kept = *newest;
}

// Back to the game itself

void PlanningModeManager::SavePlannedAction() {
    auto* plan = std::get_if<Plan>(&state_);
    if (!plan || IsPressedAhead()) return;
    plan->Return = Queues().AllShown();
    plan->Return.Done(this, [this] {
        const Plan& done = std::get<Plan>(state_);
        const auto goBack = [this] {
            // Whoever only looks at something in the plan means the game by now.
            ports::GamePanelManager::Instance().HideAll(ports::GamePanelManager::Group::Full);
            ReturnToRealGame();
        };
        if (!done.IsOwnTurn) return void(AskToKeep().Done(this, goBack));
        // They are asked at once whether to play it, or when it comes to that.
        if (!done.Moves.empty()) Keep(done.Game, done.Player, done.Moves);
        goBack();
    });
    UpdateBar();
}

void PlanningModeManager::ReturnToRealGame() {
    Db::LogInfo("STOP PLANNING");
    Change("ToLoadingScreen").Always(this, [this] {
        FrameLoop::Instance().NextFrame(CurrentVisit(), [this] { ShowRealGame(); });
    });
}

void PlanningModeManager::ShowRealGame() {
    MessageManager::Instance().QueuedServerMessages.clear();
    Queues().EmptyQueues();
    ports::GamePanelManager::Instance().KeepOpen([this] {
        Drop();
        const GameData* real = Games().CurrentGameOrNull();
        if (!real) return Lifecycle::CloseGameAndGoToMainMenu();
        GameScreen().InitGameScreen().Always(Anywhere(), [] { Change("PlayStart"); });
        GameScreen().SetResetPoint(false);
        GameScreen().LoadInteraction(real->Data);
    });
}

void PlanningModeManager::Drop() {
    if (const auto* plan = In<Plan>()) {
        const auto [real, copy] = std::pair(plan->Game, plan->Copy);
        if (Games().CurrentGameGuid() == copy) Games().SetCurrentGameGuid(Games().Find(real) ? real : Guid::Empty);
        Games().Games.erase(copy);
    }
    Become(Waiting());
}

// Its time has come

Promise<bool> PlanningModeManager::ExecutePlanning() {
    // The turn was quicker than the plan.
    if (In<Entering>()) GoOnWaiting();
    const GameData& current = Games().CurrentGame();
    const std::vector<AIActionHolder>* plan = PlanIn(*current.Data, OwnId());
    const bool isBetweenTurns = current.Data->GamePhase == GamePhase::PassiveCharging;
    if (!plan || plan->empty() || current.IsLocal || isBetweenTurns) return Resolved(false);
    const bool hasActedWithoutIt = current.Data->Players[OwnId()].TakenMainAction;
    if (hasActedWithoutIt) {
        Keep(current.Data->Id, OwnId(), {});
        return Resolved(false);
    }
    const Plans::Fitted fitted = Plans::Fit(*current.Data, OwnId(), *plan);
    QString question = Say("Specific/ExecutePlannedAction", *current.Data, OwnId(), fitted.Moves);
    if (!fitted.Lost.empty()) {
        const QString lost = Say("Specific/PlanLost", *current.Data, OwnId(), fitted.Lost);
        const bool wasAllForIt = Plans::NameOf(*current.Data, OwnId(), fitted.Moves).isEmpty();
        if (wasAllForIt) {
            ShowLoss(lost);
            Keep(current.Data->Id, OwnId(), {});
            ForgetAtUndoPoint(OwnId());
            return Resolved(false);
        }
        question = lost + "\n\n" + question;
    }
    // Until now the bar has said whom the game waits for, and offered to plan.
    ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/PlayerTurn"), false);
    Deferred<bool> played;
    // Whatever becomes of the question, the game waits for its end.
    Ask(question)
        .Done(Anywhere(),
              [this, played, moves = fitted.Moves, game = current.Data, gameId = current.Data->Id](bool yes) {
                  // The one that is loaded in its place asks again.
                  if (MessageManager::Instance().IsGivenUp(game)) return void(played.Resolve(false));
                  Keep(gameId, OwnId(), {});
                  if (!yes) ForgetAtUndoPoint(OwnId());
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
    // The plan may have brought a warning, which is void now.
    ports::DialogPanelManager::Instance().Hide();
    ForgetAtUndoPoint(OwnId());
    FrameLoop::Instance().NextFrame(this, [] { GameScreen().OnUndoClicked(); });
    ShowLoss(Translate("Specific/PlannedError"));
}

}  // namespace ulvar
