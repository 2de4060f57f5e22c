/*
 * Updates the chosen screen parts first, in the order of the list, and then all panels.
 */
#include "client/commands/display/Redraw.h"

#include "client/ports/game/Panels.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"

namespace ulvar::display {

void Maps() { ports::MainGameScreenManager::Instance().UpdateMaps(); }
void Strips() { ports::PlayerInfoManager::Instance().UpdatePlayerInfos(); }

Promise<> Redraw(std::initializer_list<ScreenPart*> parts) {
    for (ScreenPart* part : parts) part();
    ports::GamePanelManager::Instance().UpdateAll();
    return Resolved();
}

Promise<> RedrawDuring(const Promise<>& animation, std::initializer_list<ScreenPart*> parts) {
    // The promise of Redraw is already fulfilled and can be dropped. Callers wait for the
    // animation, which was started before this call.
    Redraw(parts);
    return animation;
}

ports::PlayerInfoController& StripOf(const Guid& playerId) {
    return ports::PlayerInfoManager::Instance().GetPlayerInfo(playerId);
}

}  // namespace ulvar::display
