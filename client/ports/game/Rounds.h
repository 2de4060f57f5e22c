#pragma once

#include "client/ports/game/Panels.h"

namespace ulvar::ports {

class RoundInfoManager : public Port<RoundInfoManager> {
public:
    virtual void LinkToModel(const GamePtr& game) {}
    virtual void UpdateView() {}
};

class RoundInfoPanelManager : public GamePanel, public Port<RoundInfoPanelManager> {
public:
    virtual void DoSelectRoundBooster(const Guid& playerId) {}
};

class SidePanelsManager : public Port<SidePanelsManager> {
public:
    virtual void UpdateView() {}
};

}  // namespace ulvar::ports
