#include "client/commands/display/Redraw.h"

#include "client/ports/game/Federation.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Research.h"
#include "client/ports/game/Rounds.h"
#include "client/ports/game/Screen.h"

namespace ulvar::display {

void Maps() { ports::MainGameScreenManager::Instance().UpdateMaps(); }
void Strips() {
    ports::PlayerInfoManager::Instance().UpdatePlayerInfos();
    Research();
    Rounds();
}
void FederationPlanner() { ports::FederationsPanelManager::Instance().UpdateView(); }
void Research() { ports::ResearchBoardPanelManager::Instance().UpdateView(); }
void Rounds() { ports::RoundInfoPanelManager::Instance().UpdateView(); }

Promise<> Redraw(std::initializer_list<ScreenPart*> parts) {
    for (ScreenPart* part : parts) part();
    ports::HistoryPanelManager::Instance().SetDirty();
    return Resolved();
}

Promise<> RedrawDuring(const Promise<>& animation, std::initializer_list<ScreenPart*> parts) {
    Redraw(parts);
    return animation;
}

ports::PlayerInfoController& StripOf(const Guid& playerId) {
    return ports::PlayerInfoManager::Instance().GetPlayerInfo(playerId);
}

}  // namespace ulvar::display
