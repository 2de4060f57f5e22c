/*
 * Most of these commands start an animation on the player's strip, update the strips and panels
 * while it runs, and let the next command wait for its end. Advancing research and using an action
 * have no animation here, so the game goes on at once.
 */
#include "client/commands/core/EngineCommands.h"
#include "client/commands/display/Redraw.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/game/Actions.h"
#include "client/ports/game/Screen.h"

/// Shows research, tech tiles, federation tokens, round boosters and used actions.
namespace ulvar {

using namespace display;

Promise<> DisplayAdvanceResearchCommand::Execute() {
    Redraw({Strips});
    // The sound is named after the research area, so a new area needs a sound of the same name.
    ports::SoundManager::Instance().Play(QString::fromStdString(NameOf(Area)));
    ports::ActionIndicatorManager::Instance().LookAhead();
    return Resolved();
}

Promise<> DisplayExhaustActionCommand::Execute() {
    ports::ActionIndicatorManager::Instance().LookAhead();
    return Redraw();
}

Promise<> DisplayGainStandardTechTileCommand::Execute() {
    // The animation starts before the strips are updated, because arguments are evaluated before
    // RedrawDuring runs.
    return RedrawDuring(StripOf(PlayerId).AnimateGainStandardTechTile(TechID), {Strips});
}

Promise<> DisplayGainAdvancedTechTileCommand::Execute() {
    return RedrawDuring(StripOf(PlayerId).AnimateGainAdvancedTechTile(TechID), {Strips});
}

Promise<> DisplayGainFederationTokenCommand::Execute() {
    return RedrawDuring(StripOf(PlayerId).AnimateGainFederationToken(Federation), {Strips});
}

Promise<> DisplayFlipFederationCommand::Execute() { return Redraw({Strips}); }

Promise<> DisplaySelectRoundBoosterCommand::Execute() {
    // The new booster comes first and the old one second.
    return RedrawDuring(StripOf(PlayerId).AnimateSelectRoundbooster(NewIndex, OldIndex), {Strips});
}

}  // namespace ulvar
