#include "client/game/history/ReplayManager.h"

#include "client/commands/core/Lifecycle.h"
#include "client/ports/game/Screen.h"

namespace ulvar {

void ReplayManager::SetPlaying(bool playing) {
    isPlaying_ = playing;
    Q_EMIT changed();
}

void ReplayManager::ToggleControls(bool show) {
    isShown_ = show;
    Q_EMIT changed();
}

void ReplayManager::play() {
    SetPlaying(true);
    step();
}

void ReplayManager::pause() { SetPlaying(false); }

void ReplayManager::step() {
    // Who looks back would not see it.
    if (ports::HistoryPanelManager::Instance().Shown()) ports::HistoryPanelManager::Instance().Hide();
    Lifecycle::InteractionAdvanceReplay();
}

void ReplayManager::leave() { ports::MainGameScreenManager::Instance().ToMainMenuClicked(); }

}  // namespace ulvar
