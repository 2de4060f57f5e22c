#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

class ResearchBoardPanelManager : public GamePanel, public Port<ResearchBoardPanelManager> {
public:
    /// Asks the player for a research track. With `lowest`, only the player's least advanced tracks can be chosen.
    virtual void DoSelectResearchArea(const Guid& playerId, bool lowest) {}
    virtual void DoSelectTechTile(const Guid& playerId) {}
};

}  // namespace ulvar::ports
