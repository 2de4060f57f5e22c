/*
 * Decides what a click on the board does and which hexes are highlighted. Click tries the options
 * of an open question first and otherwise calls click_, which is ShowDetail until DoAnyAction
 * replaces it with OfferActions. ClearActionsAndHighlights puts ShowDetail back. chosenNow_ keeps
 * the present choice while the player clicks about in an earlier moment, and UpdateView restores
 * it on the return to the present.
 */
#include "client/board/MapViewController.h"

#include "client/board/HexActions.h"
#include "client/commands/core/GameHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/ports/game/Decisions.h"
#include "client/ports/game/History.h"
#include "client/ports/game/Players.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"

#include <algorithm>

/// What the board shows, and what a click does in a player's turn. Questions stand in BoardQuestions.cpp.
namespace ulvar {

namespace {

// Asked before a click changes anything, while HasSelected reports it at the end, so a refused
// click has no effect.
bool MaySelect(int hex) { return ports::TutorialManager::Instance().Allows(Step::SelectHex, hex); }
void HasSelected(int hex) { ports::TutorialManager::Instance().Happened(Step::SelectHex, hex); }

/// Drops what is to be built on another hex, together with the ring there. While an earlier moment is shown, it waits.
void LeaveOtherHex(int hex) {
    const int other = ports::PlanetDetailPanelManager::Instance().HexId();
    if (other >= 0 && other != hex && !ports::HistoryPanelManager::Instance().Moment()) ports::Bar().CancelOn(other);
}

void ShowDetail(int hex, QPointF) {
    if (!MaySelect(hex)) return;
    // Reads the previous hex from the detail panel, so it has to come before the panel turns to
    // the new one.
    LeaveOtherHex(hex);
    ports::PlanetDetailPanelManager::Instance().ShowPlanetDetail(hex);
    HasSelected(hex);
}

}  // namespace

MapViewController::MapViewController() : click_(ShowDetail) {}

void MapViewController::UpdateView() {
    BoardModel::UpdateView();
    // An earlier moment has no rings and no veil, because nothing can be chosen there.
    const bool isPast = ports::HistoryPanelManager::Instance().Moment() != nullptr;
    PutLightAside(isPast);
    if (isPast || !chosenNow_) return;
    // Emptied before Click runs, so the choice is restored once. If hex 12 was chosen and hex 30
    // clicked in an earlier moment, the panel closes and hex 12 is clicked again. A negative value
    // means that nothing was chosen.
    const int chosen = *std::exchange(chosenNow_, {});
    ports::PlanetDetailPanelManager::Instance().Hide();
    // With AutoConfirm, or beside the log, a click on the hex would pay at once.
    const bool isPaid =
        ports::MainGameScreenManager::Instance().AutoConfirm() || ports::HistoryPanelManager::Instance().InView();
    if (chosen >= 0) isPaid ? ports::Bar().CancelOn(chosen) : Click(chosen, {});
}

void MapViewController::Reset() {
    // Otherwise the next UpdateView in the present would click a hex chosen before the reset.
    chosenNow_.reset();
    ClearActionsAndHighlights();
    LightFloor({});
    ShowFixedSelector(-1);
    EndMotions();
}

void MapViewController::Set3D(bool tilted) {
    if (tilted == Camera().IsTilted()) return;
    Camera().Set3D(tilted);
    Prefs().SetInt(pref::TiltedBoard, tilted);
}

// Clicks

void MapViewController::Click(int hex, QPointF place) {
    if (!Look().Find(hex)) {
        if (!ports::TutorialManager::Instance().InTutorial()) ports::PlanetDetailPanelManager::Instance().Hide();
        return;
    }
    // At an earlier moment a click only shows the hex.
    if (ports::HistoryPanelManager::Instance().Moment()) {
        // Only the first click in the past stores the choice. Later ones would overwrite it with a
        // hex that was merely looked at.
        if (!chosenNow_) chosenNow_ = Chosen();
        return ShowDetail(hex, place);
    }
    const auto option = std::ranges::find(options_, hex, &Option::Hex);
    if (option == options_.end()) return click_(hex, place);
    // Passes a copy, because option points into options_, and a reference would dangle once
    // ClearActionsAndHighlights empties that list.
    Pick(Option(*option));
}

Rings MapViewController::Offered() const {
    Rings offered = BoardModel::Offered();
    // Without rings, the hexes with a planet count as offered, each with Ring::None.
    if (!offered.empty()) return offered;
    for (const HexLook& hex : Look().Hexes) {
        if (hex.Planet != PlanetType::None) offered[hex.Id] = Ring::None;
    }
    return offered;
}

void MapViewController::DoAnyAction(const Guid& playerId) {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const Player* awaited =
        game.AwaitingInputFromPlayers.empty() ? nullptr : game.Players.Find(game.AwaitingInputFromPlayers.front());
    if (awaited && awaited->TakenMainAction) return;
    ClearActionsAndHighlights();
    // Set after the clearing, which would put ShowDetail back. It holds the id by value and no
    // Player, so OfferActions looks the player up in the current game at each click.
    click_ = [this, playerId](int hex, QPointF place) { OfferActions(playerId, hex, place); };
}

void MapViewController::OfferActions(const Guid& playerId, int hex, QPointF place) {
    if (!MaySelect(hex)) return;
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const std::vector<ports::HexAction> actions = HexActionsOn(game, game.Players[playerId], hex);
    // The list is handed over even when it is empty, but the dropdown beside the log opens only
    // when there is something to choose.
    if (!ports::HistoryPanelManager::Instance().InView()) {
        ports::ActionsListViewManager::Instance().OfferPlanetActions(hex, actions);
    } else if (!actions.empty()) {
        LeaveOtherHex(hex);
        ports::ActionsDropdownViewManager::Instance().Show(actions, place);
    }
    HasSelected(hex);
}

void MapViewController::AnyActionDone() { ClearActionsAndHighlights(); }

void MapViewController::ClearActionsAndHighlights() {
    click_ = ShowDetail;
    options_.clear();
    if (std::exchange(turnedSector_, {})) Q_EMIT lookChanged();
    ClearHighlights();
}

// Highlights

void MapViewController::SetHighlights(const Offers& offers) {
    Rings rings;
    for (const int hex : Hexes(offers.Open)) rings[hex] = Ring::Asked;
    // Comes second, so a hex in both sets gets the exchange ring. With Open {3, 4}, AfterExchange
    // {4} and Bright {9}, hex 3 gets Asked, 4 gets Exchange and 9 no ring.
    for (const int hex : Hexes(offers.AfterExchange)) rings[hex] = Ring::Exchange;
    SetRings(std::move(rings), offers.Open | offers.AfterExchange | offers.Bright, true);
}

// Removes the rings but hands the present bright hexes back unchanged.
void MapViewController::ClearHighlights() { SetRings({}, BrightHexes(), false); }

}  // namespace ulvar
