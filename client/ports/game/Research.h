#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

class ResearchBoardPanelManager : public GamePanel, public Port<ResearchBoardPanelManager> {
public:
    /// With `lowest`, only the tracks on which the player has come least far.
    virtual void DoSelectResearchArea(const Guid& playerId, bool lowest) {}
    virtual void DoSelectTechTile(const Guid& playerId) {}
};

}  // namespace ulvar::ports
