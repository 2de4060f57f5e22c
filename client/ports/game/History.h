#pragma once

#include "client/ports/board/Board.h"
#include "client/ports/game/Panels.h"

namespace ulvar::ports {

/// The log of the game, with a board and the actions of the present decision beside it.
class HistoryPanelManager : public GamePanel, public Port<HistoryPanelManager> {
public:
    virtual MapViewController& Map() { return nobodysMap_; }
    virtual MapViewController& FederationsMap() { return nobodysMap_; }
    virtual void PopulateConsole() {}
    virtual void SetDirty() {}
    virtual void ClearActions() {}
    virtual void AddAction(const QString& text, std::function<void()> action) {}

private:
    MapViewController nobodysMap_;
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
