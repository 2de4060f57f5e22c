#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

/// The log, and the whole screen as it stood at an earlier time.
class HistoryPanelManager : public GamePanel, public Port<HistoryPanelManager> {
public:
    /// The earlier moment that the whole screen shows, or nothing while it shows the present. `ShownGame` has both.
    virtual GamePtr Moment() const { return nullptr; }
    virtual void PopulateConsole() {}
    /// Whether a large panel lies over it.
    virtual void SetBehind(bool behind) {}
};

class ReplayManager : public Port<ReplayManager> {
public:
    /// The recorded game as it began and as each of its rounds began, those to come included. Empty without a replay.
    std::vector<std::shared_ptr<Game>> Rounds;

    virtual bool Playing() const { return false; }
    virtual void SetPlaying(bool playing) {}
    virtual void ToggleControls(bool show) {}

    /// The recorded message that comes next: its turn step, and its place there.
    int TurnStepIndex = 0;
    int ActionIndex = 0;
};

}  // namespace ulvar::ports
