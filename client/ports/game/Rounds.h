/*
 * Gives the round panels a port whose one request, for a round booster, does nothing unless
 * overridden.
 */
#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

class RoundInfoPanelManager : public GamePanel, public Port<RoundInfoPanelManager> {
public:
    virtual void DoSelectRoundBooster(const Guid& playerId) {}
};

class ScenarioInfoManager : public GamePanel, public Port<ScenarioInfoManager> {};

}  // namespace ulvar::ports
