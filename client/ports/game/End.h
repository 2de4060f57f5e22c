#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

/// The final ranking.
class ScoringBoardPanelManager : public GamePanel, public Port<ScoringBoardPanelManager> {
public:
    /// A new game with the same settings.
    virtual void PlayAgain() {}
    virtual void SetScoreOrder(const std::vector<Guid>& bestFirst) {}
};

}  // namespace ulvar::ports
