#include "client/commands/display/Redraw.h"

#include "client/ports/GameScreen.h"

namespace ulvar::display {

void Maps() { ports::MainGameScreenManager::Instance().UpdateMaps(); }
void Strips() { ports::PlayerInfoManager::Instance().UpdatePlayerInfos(); }
void Tabs() { ports::GamePanelManager::Instance().UpdateView(); }
void FederationPlanner() { ports::FederationsPanelManager::Instance().UpdateView(); }
void SmallResearchView() { ports::ResearchInfoManager::Instance().UpdateView(); }
void SmallRoundView() { ports::RoundInfoManager::Instance().UpdateView(); }
void RoundBoard() { ports::RoundInfoPanelManager::Instance().UpdateView(); }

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
