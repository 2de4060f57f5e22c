#include "client/commands/core/EngineCommands.h"
#include "client/commands/display/Redraw.h"
#include "client/ports/board/Board.h"
#include "client/ports/foundation/Widgets.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Screen.h"
#include "client/ports/tutorial/Tutorial.h"
#include "client/stage/FrameLoop.h"
#include "rules/board/MapController.h"

/// What is built, moved and destroyed on the board.
namespace ulvar {

using namespace display;

namespace {

using CloseUp = ports::PlanetDetailPanelManager;

ports::MapViewController& Board() { return ports::MainGameScreenManager::Instance().Map(); }

bool IsInCloseUp(Coordinate location) {
    const CloseUp& closeUp = CloseUp::Instance();
    return closeUp.Shown() && closeUp.HexId() == MapController::GetHexId(location);
}

/// On phones and tablets the close-up covers the board, so it goes when it has shown what happened.
void CloseCloseUpSoon(Coordinate location) {
    FrameLoop::Instance().After(0.5, nullptr, [location] {
        const bool coversBoard = !ports::DesktopViewManager::Instance().DesktopViewEnabled();
        if (coversBoard && IsInCloseUp(location)) CloseUp::Instance().Hide();
    });
}

/// Shows a change on the board, perhaps in the close-up of its hex.
Promise<> Show(Coordinate location, const Promise<>& onBoard) {
    if (IsInCloseUp(location)) onBoard.Done([location] { CloseCloseUpSoon(location); });
    return RedrawDuring(onBoard);
}

Promise<> ShowStructure(Coordinate location, Structure structure) {
    return Show(location, Board().AnimatePlaceStructure(location, structure));
}

Promise<> ShowUpgrade(Coordinate location, Structure structure) {
    Strips();
    return ShowStructure(location, structure);
}

}  // namespace

Promise<> DisplayBuildMineCommand::Execute() { return ShowStructure(Location, Structure::Mine); }
Promise<> DisplayPlaceStructureFreelyCommand::Execute() { return ShowStructure(Location, StructureType); }

Promise<> DisplayUpgradeToTradingStationCommand::Execute() { return ShowUpgrade(Location, Structure::TradingStation); }
Promise<> DisplayUpgradeToResearchLabCommand::Execute() { return ShowUpgrade(Location, Structure::ResearchLab); }
Promise<> DisplayUpgradeToPlanetaryInstituteCommand::Execute() {
    return ShowUpgrade(Location, Structure::PlanetaryInstitute);
}
Promise<> DisplayUpgradeToAcademyCommand::Execute() { return ShowUpgrade(Location, Structure::Academy); }

Promise<> DisplayDowngradeResearchLabCommand::Execute() {
    return Show(Location, Board().AnimateDowngradeStructure(Location));
}

Promise<> DisplayBuildSecondaryMineCommand::Execute() {
    Strips();
    return Show(Location, Board().AnimatePlaceDeraridMine(Location));
}

// The board takes space stations and Vessaformers from the game: they are no structures.

Promise<> DisplayPlaceSpaceStationCommand::Execute() {
    Strips();
    return Show(Location, Board().AnimatePlaceStructure(Location, Structure::None));
}

Promise<> DisplayStartVessaProjectCommand::Execute() {
    Strips();
    return Show(Location, Board().AnimatePlaceStructure(Location, Structure::None));
}

Promise<> DisplayConvertTransdimCommand::Execute() {
    return ports::TutorialManager::Instance().WaitForVessaPhaseBlock().Then(
        [this] { return RedrawDuring(Board().AnimateConvertTransdim(Location)); });
}

Promise<> DisplayDestroyPlanetCommand::Execute() {
    ports::TutorialManager::Instance().OnCommand(*this);
    return RedrawDuring(Board().AnimateDestroyPlanet(Location));
}

Promise<> DisplayPlaceLostPlanetCommand::Execute() { return Redraw({Maps}); }
Promise<> DisplaySwapPlanetaryInstituteCommand::Execute() { return Redraw({Maps, Strips}); }
Promise<> DisplayRotateSectorCommand::Execute() { return Redraw({Maps}); }

Promise<> DisplayFormFederationCommand::Execute() {
    const Game& game = *GameHolder::Instance().CurrentGame().Data;
    const bool livesInSpaceStations = game.Players[PlayerId].Faction == Faction::Rurud;
    const int seat = IndexOf(game.PlayerGuidsSorted, PlayerId);
    Strips();

    std::vector<Promise<>> satellites;
    for (const Coordinate location : Locations) {
        const Hex& hex = game.Map.Hexes[MapController::GetHexId(location)];
        if (hex.Planet != PlanetType::None || (hex.HasSpaceStation && livesInSpaceStations)) continue;
        satellites.push_back(Board().AnimatePlaceSatellite(location, seat));
    }
    return RedrawDuring(WhenFirstEnds(satellites), {Maps});
}

Promise<> DisplayFederationExpansionCommand::Execute() { return Redraw({Maps}); }

}  // namespace ulvar
