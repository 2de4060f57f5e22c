/*
 * Each command turns one event into an animation, a redraw or both, and returns the promise that
 * the next command waits for. Where an animation exists, it runs on the board and, if the close-up
 * shows the same hex, often there too. Changes without an animation redraw the maps and return at
 * once. The helpers at the top keep board, close-up and strips in step, so that most commands only
 * name a location and a structure.
 */
#include "client/commands/core/EngineCommands.h"
#include "client/commands/display/Redraw.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/stage/FrameLoop.h"
#include "rules/board/MapController.h"

/// Shows what is built, moved and destroyed on the board.
namespace ulvar {

using namespace display;

namespace {

using CloseUp = ports::PlanetDetailPanelManager;

// The close-up knows its hex by id, so the coordinate is converted before comparing.
bool IsInCloseUp(Coordinate location) {
    const CloseUp& closeUp = CloseUp::Instance();
    return closeUp.Shown() && closeUp.HexId() == MapController::GetHexId(location);
}

/// Closes the close-up half a second after the change. On phones and tablets the close-up covers neighbouring hexes.
void CloseCloseUpSoon(Coordinate location) {
    // The check runs when the time is up, not when the timer starts. If the user has closed the
    // close-up or turned to another hex within the half second, nothing is closed.
    FrameLoop::Instance().After(0.5, nullptr, [location] {
        if (ports::IsOnPhone() && IsInCloseUp(location)) CloseUp::Instance().Hide();
    });
}

/// Shows a change on the board, and in the close-up of its hex if open. The next command waits only for the board.
Promise<> Show(Coordinate location, const Promise<>& onBoard, const std::function<Promise<>(CloseUp&)>& fromClose) {
    // The board animation is already running here, because the caller had to start it to pass its
    // promise. The one in the close-up starts only if the close-up shows this hex, and its end
    // merely starts the timer for closing.
    if (IsInCloseUp(location)) {
        fromClose(CloseUp::Instance()).Done([location] { CloseCloseUpSoon(location); });
    }
    return RedrawDuring(onBoard);
}

Promise<> ShowStructure(Coordinate location, Structure structure) {
    return Show(location, ports::Board().AnimatePlaceStructure(location, structure),
                [=](CloseUp& closeUp) { return closeUp.AnimateBuildStructure(structure); });
}

// For changes that also alter the player's strip. ShowStructure passes no screen parts to
// RedrawDuring, so without the call to Strips the strip would keep its old state.
Promise<> ShowPaidStructure(Coordinate location, Structure structure) {
    Strips();
    return ShowStructure(location, structure);
}

/// Updates the close-up of the hex at once, if it is open.
void RedrawCloseUp(int hex) {
    // Showing the same hex again makes the close-up read its new state. A close-up of another hex
    // is left alone.
    CloseUp& closeUp = CloseUp::Instance();
    if (closeUp.Shown() && closeUp.HexId() == hex) closeUp.ShowPlanetDetail(hex);
}
void RedrawCloseUp(Coordinate location) { RedrawCloseUp(MapController::GetHexId(location)); }

}  // namespace

// Unlike the upgrades below, these two don't update the strips.
Promise<> DisplayBuildMineCommand::Execute() { return ShowStructure(Location, Structure::Mine); }
Promise<> DisplayPlaceStructureFreelyCommand::Execute() { return ShowStructure(Location, StructureType); }

Promise<> DisplayUpgradeToTradingStationCommand::Execute() {
    return ShowPaidStructure(Location, Structure::TradingStation);
}
Promise<> DisplayUpgradeToResearchLabCommand::Execute() { return ShowPaidStructure(Location, Structure::ResearchLab); }
Promise<> DisplayUpgradeToPlanetaryInstituteCommand::Execute() {
    return ShowPaidStructure(Location, Structure::PlanetaryInstitute);
}
Promise<> DisplayUpgradeToAcademyCommand::Execute() { return ShowPaidStructure(Location, Structure::Academy); }

// Space stations and Vessaformers are no structures. The board reads them from the game.

Promise<> DisplayPlaceSpaceStationCommand::Execute() { return ShowPaidStructure(Location, Structure::None); }
// With Structure::None the call still starts the placing animation at this location and updates
// the strips.
Promise<> DisplayStartVessaProjectCommand::Execute() { return ShowPaidStructure(Location, Structure::None); }

Promise<> DisplayDowngradeResearchLabCommand::Execute() {
    // Runs through Show like the building commands, so an open close-up plays its own version and
    // closes soon after on phones.
    return Show(Location, ports::Board().AnimateDowngradeStructure(Location),
                [](CloseUp& closeUp) { return closeUp.AnimateDowngradeStructure(); });
}

Promise<> DisplayBuildSecondaryMineCommand::Execute() {
    Strips();
    return Show(Location, ports::Board().AnimatePlaceDeraridMine(Location),
                [](CloseUp& closeUp) { return closeUp.AnimateBuildDeraridMine(); });
}

Promise<> DisplayConvertTransdimCommand::Execute() {
    // Nothing is redrawn until the lesson lets the phase go on. The function captures this, so the
    // command must live until then.
    return ports::Lessons().WaitForVessaPhaseBlock().Then([this] {
        RedrawCloseUp(Location);
        return RedrawDuring(ports::Board().AnimateConvertTransdim(Location));
    });
}

Promise<> DisplayDestroyPlanetCommand::Execute() {
    // The lesson hears of the command before anything on the screen changes.
    ports::Lessons().OnCommand(*this);
    RedrawCloseUp(Location);
    return RedrawDuring(ports::Board().AnimateDestroyPlanet(Location));
}

Promise<> DisplayPlaceLostPlanetCommand::Execute() {
    // There is no animation to wait for, so Redraw returns a promise that is already fulfilled.
    RedrawCloseUp(Location);
    return Redraw({Maps});
}
Promise<> DisplaySwapPlanetaryInstituteCommand::Execute() {
    // Two hexes change, and the close-up may show either of them. The call for the hex that it
    // doesn't show does nothing.
    RedrawCloseUp(OldLocation);
    RedrawCloseUp(NewLocation);
    return Redraw({Maps, Strips});
}
Promise<> DisplayRotateSectorCommand::Execute() { return Redraw({Maps}); }

Promise<> DisplayFormFederationCommand::Execute() {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const bool livesInSpaceStations = game.Players[PlayerId].Faction == Faction::Rurud;
    // The board takes the player's position in the sorted list of players, not the id, to draw the
    // satellites.
    const int seat = IndexOf(game.PlayerGuidsSorted, PlayerId);
    Strips();

    std::vector<Promise<>> satellites;
    for (const Coordinate location : Locations) {
        const Hex& hex = game.Map.Hexes[MapController::GetHexId(location)];
        // Satellites go only on hexes without a planet. For Rurud a hex with a space station needs
        // none either. For example, a federation over a planet, two empty hexes and another planet
        // gets two satellites, but for Rurud only one if a space station stands on one of the
        // empty hexes.
        if (hex.Planet != PlanetType::None || (hex.HasSpaceStation && livesInSpaceStations)) continue;
        satellites.push_back(ports::Board().AnimatePlaceSatellite(location, seat));
        if (IsInCloseUp(location)) CloseUp::Instance().AnimateBuildSatellite(seat);
    }
    // All satellites start together, and the next command waits only for the first animation that
    // ends, not for the whole row.
    return RedrawDuring(WhenFirstEnds(satellites), {Maps});
}

Promise<> DisplayFederationExpansionCommand::Execute() { return Redraw({Maps}); }

}  // namespace ulvar
