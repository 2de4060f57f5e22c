#include "client/game/panels/CommitButton.h"

#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/display/Advice.h"
#include "client/ports/board/Board.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

#include <algorithm>
#include <typeinfo>

namespace ulvar {

namespace {

/// The player's move is being shown, and nothing else has to be decided in it as far as one can see.
bool IsTurnEnding() {
    const Dispatcher* queues = Dispatcher::InstanceOrNull();
    const GameData* game = GameHolder::Instance().CurrentGameOrNull();
    if (!queues || !game) return false;
    const auto isQuestion = [](const CommandPtr& command) {
        return dynamic_cast<const InteractionCommand*>(command.get()) != nullptr;
    };
    const auto next = std::ranges::find_if(queues->QueuedDisplays(), isQuestion);
    if (next == queues->QueuedDisplays().end()) return false;
    const auto& question = static_cast<const InteractionCommand&>(**next);
    if (!Contains(game->LocalPlayers, question.PlayerId)) return false;
    if (typeid(question) == typeid(InteractionPlayerTurnCommand)) {
        return game->Data->Players[question.PlayerId].TakenMainAction;
    }
    // How to pay has been said already.
    return typeid(question) == typeid(InteractionEndTurnCommand) ||
           typeid(question) == typeid(InteractionExchangeBeforeBuyingCommand);
}

}  // namespace

bool CommitButton::TakesPress() const {
    if (!ports::TutorialManager::Instance().Allows(Step::EndTurn)) return false;
    return active_ || (!IsPressedAhead() && IsTurnEnding());
}

void CommitButton::KeepPress() {
    CloseHelp();
    pressedUntil_ = Dispatcher::Instance().AllShown();
    ports::ActionBar::Instance().Redraw();
}

void CommitButton::Activate(const Guid& playerId) {
    if (!std::exchange(active_, true)) player_ = playerId;
    ports::ActionBar::Instance().Redraw();
    const bool wasPressed = IsPressedAhead();
    pressedUntil_ = Resolved();
    // People haven't read a warning that has come since.
    if (wasPressed && !ports::DialogPanelManager::Instance().Shown()) OnClick();
}

void CommitButton::Deactivate() {
    active_ = false;
    pressedUntil_ = Resolved();
    ports::ActionBar::Instance().Redraw();
}

void CommitButton::OnClick() {
    if (!TakesPress()) return;
    if (!active_) return KeepPress();
    // The player may go on planning after all, and finds everything as it was.
    if (ports::PlanningModeManager::Instance().Planning())
        return ports::PlanningModeManager::Instance().SavePlannedAction();
    ports::CallToActionManager::Instance().SetCallToAction({}, false);
    ports::ActionBar::Instance().ClearActions();

    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    MessageManager& port = MessageManager::Instance();
    ports::GameTabsManager::Instance().SetUndoEnabled(false);
    if (game.GamePhase == GamePhase::ActionPhase && game.Players[player_].TakenMainAction) {
        ports::GamePanelManager::Instance().AnyActionDone();
        port.RequestCompleteEnumList(player_, {Enumerated::EndTurn}, game.Id);
    } else if (game.GamePhase == GamePhase::RotateSectorPhase) {
        ports::MainGameScreenManager::Instance().Map().ClearActionsAndHighlights();
        // No sector and no direction: the board may stay as it is.
        port.RequestCompleteIntegerList(player_, {-1, -1}, game.Id);
    }
    port.RequestEndTurn(player_, game.Id);
    // Whoever gets the device next has chosen nothing there.
    ports::ExchangePanelManager::Instance().Hide();
    if (ports::DialogPanelManager::Instance().Shown()) ports::DialogPanelManager::Instance().Cancel();
    Deactivate();
}

}  // namespace ulvar
