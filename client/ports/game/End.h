#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

/// The panel with the final ranking.
class ScoringBoardPanelManager : public GamePanel, public Port<ScoringBoardPanelManager> {
public:
    /// Starts a new game with the same settings.
    virtual void PlayAgain() {}
    virtual void SetScoreOrder(const std::vector<Guid>& bestFirst) {}
};

}  // namespace ulvar::ports
