/*
 * Asks for the choices made before play gets going: sectors, factions, bids, first structures and
 * round boosters. Each Ask decides about the reset point first, then gives AskUnlessPlanned a
 * lambda that opens the board or panel. The reset point is thus settled even when a plan supplies
 * the answer.
 */
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/display/Redraw.h"
#include "client/ports/board/Board.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Factions.h"
#include "client/ports/game/Panels.h"
#include "client/ports/game/Rounds.h"
#include "client/ports/game/Screen.h"
#include "rules/board/MapController.h"

/// Decisions that open a game or a round. Whoever has planned them is asked whether to play the plan.
namespace ulvar {

namespace {

// Needs a current game. The reference doesn't keep that game alive, so fetch it anew inside a
// lambda instead of capturing it.
const Game& GameOnScreen() { return *GameHolder::Instance().CurrentGame().Data; }

}  // namespace

Promise<> InteractionRotateSectorCommand::Ask() {
    // If the question comes again within the same turn, the point stays at the start of the turn,
    // so earlier rotations can still be taken back.
    if (MessageManager::Instance().IsTurnNew) SetResetPoint(true);
    const auto ask = [this] {
        Board().DoRotateSector(PlayerId);
        ports::CommitButton& commit = ports::CommitButton::Instance();
        // Sets the button for the map as it is when the question opens. An invalid map can't be
        // committed.
        MapController::ValidSetup(GameOnScreen().Map) ? commit.Activate(PlayerId) : commit.Deactivate();
    };
    return AskUnlessPlanned(ask, "CallToAction/OpponentSectorRotation");
}

Promise<> InteractionSelectFactionCommand::Ask() {
    SetResetPoint(true);
    const auto ask = [this] {
        ports::ActionsListViewManager::Instance().Hide();
        ports::FactionSelectorManager::Instance().DoSelectFaction(PlayerId);
    };
    return AskUnlessPlanned(ask, "CallToAction/OpponentFactionSelection");
}

Promise<> InteractionFactionBidCommand::Ask() {
    // Nobody may take back a bid.
    ports::MainGameScreenManager::Instance().SetResetPoint(false);
    return AskUnlessPlanned([this] {
        ports::FactionBidPanelManager::Instance().DoFactionBid(PlayerId, Factions);
        display::Strips();
    });
}

Promise<> InteractionPlaceStructureFreelyCommand::Ask() {
    const Game& game = GameOnScreen();
    // The same question can come up in other phases, where the reset point is left alone.
    if (game.GamePhase == GamePhase::InitialMinePlacementPhase) SetResetPoint(true);
    const auto ask = [this] {
        Board().DoSelectStartPlanet(PlayerId);
        ports::ActionsListViewManager::Instance().Hide();
    };
    return AskUnlessPlanned(ask, "CallToAction/OpponentInitialStructure");
}

Promise<> InteractionSelectRoundBoosterCommand::Ask() {
    const Game& game = GameOnScreen();
    const bool isSetup = game.GamePhase == GamePhase::SelectInitialBoosters;
    if (isSetup) SetResetPoint(true);
    const auto ask = [this] {
        // The next request in the queue is taken as the answer, so the booster panel stays closed.
        if (Dispatcher::Instance().NextRequest()) return;
        ports::RoundInfoPanelManager::Instance().DoSelectRoundBooster(PlayerId);
    };
    return AskUnlessPlanned(ask, isSetup ? "CallToAction/OpponentInitialRoundBooster" : "CallToAction/WaitForOpponent");
}

}  // namespace ulvar
