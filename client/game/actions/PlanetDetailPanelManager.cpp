#include "client/game/actions/PlanetDetailPanelManager.h"

#include "client/commands/core/GameHolder.h"
#include "client/game/actions/PlaceNames.h"
#include "client/ports/board/Board.h"
#include "client/ports/game/Screen.h"

namespace ulvar {

namespace {

void RingInWhite(int hexId) { ports::MainGameScreenManager::Instance().Map().ShowFixedSelector(hexId); }

}  // namespace

void PlanetDetailPanelManager::ShowPlanetDetail(int hexId) {
    if (!ShownGame() || hexId == hexId_) return;
    hexId_ = hexId;
    // Beside a question it has no place, but the board and the bar tell about the hex.
    Show();
    RingInWhite(hexId);
    Say();
}

std::pair<QString, QString> PlanetDetailPanelManager::Describe() const {
    const std::shared_ptr<const Game> game = ShownGame();
    return {PlaceNames::Of(*game, hexId_), PlaceNames::SignsOf(*game, hexId_)};
}

void PlanetDetailPanelManager::Say() {
    said_ = Describe();
    ports::ActionBar::Instance().Select(
        this, {.Title = said_.first, .Note = said_.second, .KeepChoices = true, .Cancel = [this] { Hide(); }});
}

/// Something may have been built there.
void PlanetDetailPanelManager::UpdateView() {
    if (hexId_ >= 0 && ShownGame() && Describe() != said_) Say();
}

void PlanetDetailPanelManager::Hide() {
    if (std::exchange(hexId_, -1) < 0) return;
    GamePanel::Hide();
    RingInWhite(-1);
    ports::ActionBar::Instance().ClearSelection(this);
}

void PlanetDetailPanelManager::Reset() {
    GamePanel::Reset();
    hexId_ = -1;
}

}  // namespace ulvar
