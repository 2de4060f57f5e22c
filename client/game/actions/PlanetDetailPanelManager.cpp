#include "client/game/actions/PlanetDetailPanelManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/game/actions/PlaceNames.h"
#include "client/ports/board/Board.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Screen.h"

namespace ulvar {

namespace {

void RingInWhite(int hexId) {
    ports::MainGameScreenManager::Instance().Map().ShowFixedSelector(hexId);
    ports::HistoryPanelManager::Instance().Map().ShowFixedSelector(hexId);
}

}  // namespace

void PlanetDetailPanelManager::ShowPlanetDetail(int hexId) {
    const std::shared_ptr<const Game> game = ShownGame();
    const bool isShownAlready = Shown() && hexId == hexId_;
    if (!game || isShownAlready) return;
    hexId_ = hexId;
    Show();
    RingInWhite(hexId);
    ports::ActionBar::Instance().Select(this, {.Title = PlaceNames::Of(*game, hexId),
                                               .Note = PlaceNames::SignsOf(*game, hexId),
                                               .KeepChoices = true,
                                               .Cancel = [this] { Hide(); }});
}

void PlanetDetailPanelManager::Hide() {
    if (!Shown()) return;
    GamePanel::Hide();
    RingInWhite(-1);
    ports::ActionBar::Instance().ClearSelection(this);
}

void PlanetDetailPanelManager::Reset() {
    GamePanel::Reset();
    hexId_ = -1;
}

}  // namespace ulvar
