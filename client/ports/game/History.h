#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

/// The panel with the game's log. It can also set the whole game screen back to an earlier moment.
class HistoryPanelManager : public GamePanel, public Port<HistoryPanelManager> {
public:
    /// The earlier moment that the game screen shows; null while it shows the present. `ShownGame` returns one or the
    /// other.
    virtual GamePtr Moment() const { return nullptr; }
    /// Lets the log show only so many entries of the game's history. Later ones wait until their animations are shown.
    virtual void TellUpTo(std::size_t entries) {}
    /// Called when a large panel opens over the log, and when it closes.
    virtual void SetBehind(bool behind) {}
};

class ReplayManager : public Port<ReplayManager> {
public:
    virtual bool Playing() const { return false; }
    virtual void SetPlaying(bool playing) {}
    virtual void ToggleControls(bool show) {}

    /// The recorded message that is played next: the index of its turn step, and its index within that step.
    int TurnStepIndex = 0;
    int ActionIndex = 0;
};

}  // namespace ulvar::ports
