#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

/// The log, and the whole screen as it stood at an earlier time.
class HistoryPanelManager : public GamePanel, public Port<HistoryPanelManager> {
public:
    /// The earlier moment that the whole screen shows, or nothing while it shows the present. `ShownGame` has both.
    virtual GamePtr Moment() const { return nullptr; }
    /// What happens later is still to be shown: so many entries of the game's history can be told.
    virtual void TellUpTo(std::size_t entries) {}
    /// Whether a large panel lies over it.
    virtual void SetBehind(bool behind) {}
};

class ReplayManager : public Port<ReplayManager> {
public:
    virtual bool Playing() const { return false; }
    virtual void SetPlaying(bool playing) {}
    virtual void ToggleControls(bool show) {}

    /// The recorded message that comes next: its turn step, and its place there.
    int TurnStepIndex = 0;
    int ActionIndex = 0;
};

}  // namespace ulvar::ports
