#include "client/board/MapViewController.h"

#include "client/board/BoardPlane.h"
#include "client/board/HexActions.h"
#include "client/commands/core/GameHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Players.h"
#include "client/ports/tutorial/Tutorial.h"

#include <algorithm>

/// What the board shows, and the free choice of a turn. Questions stand in BoardQuestions.cpp.
namespace ulvar {

namespace {

constexpr double g_veilSeconds = 0.25;

bool MaySelect(int hex) { return ports::TutorialManager::Instance().Allows(Step::SelectHex, hex); }
void HasSelected(int hex) { ports::TutorialManager::Instance().Happened(Step::SelectHex, hex); }

void ShowDetail(int hex, QPointF) {
    if (!MaySelect(hex)) return;
    ports::PlanetDetailPanelManager::Instance().ShowPlanetDetail(hex);
    HasSelected(hex);
}

}  // namespace

MapViewController::MapViewController() : click_(ShowDetail) {}

void MapViewController::LinkToGame(const GamePtr& game) {
    if (!game) return;
    // Lessons can share an id and have other boards, so the place of the board is found anew each time.
    camera_.SetBoardMiddle(BoardPlane::BoundsOf(game->Map.HexesInPlay).center());
    UpdateView();
}

void MapViewController::UpdateView() {
    const std::shared_ptr<const Game> game = ShownGame();
    if (!game) return;
    BoardLook look = BoardLook::Of(*game);
    if (look == look_) return;
    look_ = std::move(look);
    Q_EMIT lookChanged();
}

void MapViewController::Reset() {
    ClearActionsAndHighlights();
    ShowFixedSelector(-1);
    EndMotions();
}

void MapViewController::SetOriginalStructures(bool retro) {
    if (retro == std::exchange(hasOldBuildings_, retro)) return;
    Q_EMIT lookChanged();
}

void MapViewController::Set3D(bool tilted) {
    if (tilted == camera_.IsTilted()) return;
    camera_.Set3D(tilted);
    Prefs().SetInt("3DMap", tilted);
}

// Clicks

void MapViewController::Click(int hex, QPointF place) {
    if (!look_.Find(hex)) {
        // What was chosen is chosen no more.
        if (!ports::TutorialManager::Instance().InTutorial()) ports::PlanetDetailPanelManager::Instance().Hide();
        return;
    }
    const auto option = std::ranges::find(options_, hex, &Option::Hex);
    if (option == options_.end()) return click_(hex, place);
    Pick(Option(*option));
}

void MapViewController::DoAnyAction(const Guid& playerId) {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const Player* awaited =
        game.AwaitingInputFromPlayers.empty() ? nullptr : game.Players.Find(game.AwaitingInputFromPlayers.front());
    if (awaited && awaited->TakenMainAction) return;
    ClearActionsAndHighlights();
    click_ = [this, playerId](int hex, QPointF place) { OfferActions(playerId, hex, place); };
}

void MapViewController::OfferActions(const Guid& playerId, int hex, QPointF place) {
    if (!MaySelect(hex)) return;
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const std::vector<ports::HexAction> actions = HexActionsOn(game, game.Players[playerId], hex);
    if (ports::HistoryPanelManager::Instance().Shown()) {
        if (!actions.empty()) ports::ActionsDropdownViewManager::Instance().Show(actions, place);
    } else {
        ports::ActionsListViewManager::Instance().OfferPlanetActions(hex, actions);
        ports::PlanetDetailPanelManager::Instance().ShowPlanetDetail(hex);
    }
    HasSelected(hex);
}

void MapViewController::ClearActionsAndHighlights() {
    click_ = ShowDetail;
    options_.clear();
    freeSteps_ = bonusRange_ = 0;
    showsTurning_ = false;
    ClearHighlights();
}

// Light

void MapViewController::SetHighlights(const Offers& offers) {
    Rings rings;
    for (const int hex : Hexes(offers.Open)) rings[hex] = Ring::Asked;
    for (const int hex : Hexes(offers.AfterExchange)) rings[hex] = Ring::Exchange;
    SetRings(std::move(rings), offers.Open | offers.AfterExchange | offers.Bright, true);
}

void MapViewController::ClearHighlights() { SetRings({}, bright_, false); }

void MapViewController::SetRings(Rings rings, const Bitboard& bright, bool veiled) {
    Veil(veiled ? 1 : 0);
    if (rings == rings_ && bright == bright_) return;
    rings_ = std::move(rings);
    bright_ = bright;
    Q_EMIT ringsChanged();
}

void MapViewController::ShowFixedSelector(int hexId) {
    if (hexId == std::exchange(chosen_, hexId)) return;
    Q_EMIT ringsChanged();
}

void MapViewController::Veil(double strength) {
    veilGoal_ = strength;
    if (veil_ == strength || veiling_.IsWaiting()) return;
    veiling_ = FrameLoop::Instance().EveryFrame(FrameStage::Motion, this, [this](double seconds) {
        const double step = seconds / g_veilSeconds;
        veil_ = std::clamp(veilGoal_, veil_ - step, veil_ + step);
        if (veil_ == veilGoal_) veiling_.Cancel();
        Q_EMIT veilChanged();
    });
}

}  // namespace ulvar
