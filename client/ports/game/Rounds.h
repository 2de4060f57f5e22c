#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

class RoundInfoManager : public GameView, public Port<RoundInfoManager> {};

class RoundInfoPanelManager : public GamePanel, public Port<RoundInfoPanelManager> {
public:
    virtual void DoSelectRoundBooster(const Guid& playerId) {}
};

/// What a scenario is about.
class ScenarioInfoManager : public GamePanel, public Port<ScenarioInfoManager> {};

class SidePanelsManager : public Port<SidePanelsManager> {
public:
    virtual void UpdateView() {}
};

}  // namespace ulvar::ports
