/*
 * Keeps two flags for QML, whether the replay controls are shown and whether the replay plays by
 * itself, and passes the real work to other managers. No timer runs here: playing is only a flag,
 * and step() asks Lifecycle to advance.
 */
#include "client/game/history/ReplayManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/commands/core/Lifecycle.h"
#include "client/ports/game/Screen.h"

namespace ulvar {

bool ReplayManager::HasEnded() const {
    const GameData* current = GameHolder::CurrentGameOrNull();
    // Without a game or recorded steps there is nothing to end. With 5 steps, index 5 has ended
    // and 4 hasn't.
    if (!current || !current->Data->TurnSteps) return false;
    return TurnStepIndex >= static_cast<int>(current->Data->TurnSteps->size());
}

void ReplayManager::SetPlaying(bool playing) {
    isPlaying_ = playing;
    Q_EMIT changed();
}

void ReplayManager::ToggleControls(bool show) {
    isShown_ = show;
    Q_EMIT changed();
}

void ReplayManager::play() {
    // Set before the step, so that whatever the step calls already sees Playing() as true.
    SetPlaying(true);
    step();
}

void ReplayManager::pause() { SetPlaying(false); }

void ReplayManager::step() {
    // A player who looks at an earlier moment would not see the step.
    if (ports::HistoryPanelManager::Instance().Shown()) ports::HistoryPanelManager::Instance().Hide();
    Lifecycle::InteractionAdvanceReplay();
}

void ReplayManager::leave() { ports::MainGameScreenManager::Instance().ToMainMenuClicked(); }

}  // namespace ulvar
