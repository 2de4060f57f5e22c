/*
 * Each command passes on a function that tells the board which kind of hex to offer, and returns
 * the promise of the answer. The functions capture the command, so it must live until they have
 * run. The last three go through AskPerson and decide themselves whether the board has to ask.
 */
#include "client/commands/core/Dispatcher.h"
#include "client/commands/core/EngineCommands.h"
#include "client/core/Texts.h"
#include "client/ports/board/Board.h"
#include "client/ports/game/Panels.h"

/// Decisions that the player makes by picking a hex.
namespace ulvar {

Promise<> InteractionBuildMineCommand::Ask() {
    return AskForHex([this](auto& board) { board.DoBuildMine(PlayerId, FreeSteps, BonusRange); });
}

Promise<> InteractionStartVessaProjectCommand::Ask() {
    return AskForHex([this](auto& board) { board.DoStartVessaProject(PlayerId, BonusRange); });
}

Promise<> InteractionPlaceSpaceStationCommand::Ask() {
    return AskForHex([this](auto& board) { board.DoBuildSpaceStation(PlayerId); });
}

Promise<> InteractionSwapPlanetaryInstituteCommand::Ask() {
    return AskForHex([this](auto& board) { board.DoSwapPlanetaryInstitute(PlayerId); });
}

Promise<> InteractionDestroyPlanetCommand::Ask() {
    return AskForHex([this](auto& board) { board.DoDestroyPlanet(PlayerId); });
}

Promise<> InteractionConvertTransdimCommand::Ask() {
    return AskPerson([this] {
        // With an answer given in advance the board offers no hexes, but the action bar still
        // changes its text.
        if (!IsAnsweredInAdvance()) Board().DoConvertTransdim(PlayerId);
        ports::CallToActionManager::Instance().SetCallToAction(Translate("CallToAction/FinishVessaProject"), false);
    });
}

Promise<> InteractionPlaceLostPlanetCommand::Ask() {
    return AskPerson([this] { Board().DoPlaceLostPlanet(PlayerId); });
}

Promise<> InteractionDowngradeResearchLabCommand::Ask() {
    return AskPerson([this] {
        // If a request is already waiting in the Dispatcher, the board doesn't ask for a hex.
        if (!Dispatcher::Instance().NextRequest()) Board().DoDowngradeResearchLab(PlayerId);
    });
}

}  // namespace ulvar
