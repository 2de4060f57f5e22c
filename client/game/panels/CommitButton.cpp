#include "client/game/panels/CommitButton.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/MessageManager.h"
#include "client/ports/board/Board.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/Planning.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

bool CommitButton::TakesPress() const { return active_ && ports::TutorialManager::Instance().Allows(Step::EndTurn); }

void CommitButton::Activate(const Guid& playerId) {
    if (!std::exchange(active_, true)) player_ = playerId;
    ports::ActionBar::Instance().Redraw();
}

void CommitButton::Deactivate() {
    active_ = false;
    ports::ActionBar::Instance().Redraw();
}

void CommitButton::OnClick() {
    if (!TakesPress()) return;
    // In a plan the button only asks whether to save it. The player may go on planning, so all else stays.
    if (ports::PlanningModeManager::Instance().Planning())
        return ports::PlanningModeManager::Instance().SavePlannedAction();
    ports::EndQuestion();

    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    MessageManager& port = MessageManager::Instance();
    ports::GameTabsManager::Instance().SetUndoEnabled(false);
    if (game.GamePhase == GamePhase::ActionPhase && game.Players[player_].TakenMainAction) {
        ports::GamePanelManager::Instance().AnyActionDone();
        port.RequestCompleteEnumList(player_, {Enumerated::EndTurn}, game.Id);
    } else if (game.GamePhase == GamePhase::RotateSectorPhase) {
        ports::MainGameScreenManager::Instance().Map().ClearActionsAndHighlights();
        // -1 for the sector and the direction: the board may stay as it is.
        port.RequestCompleteIntegerList(player_, {-1, -1}, game.Id);
    }
    port.RequestEndTurn(player_, game.Id);
    // The exchanges and the dialog close, because the next player at this device has chosen nothing there.
    ports::ExchangePanelManager::Instance().Hide();
    if (ports::DialogPanelManager::Instance().Shown()) ports::DialogPanelManager::Instance().Cancel();
    Deactivate();
}

}  // namespace ulvar
