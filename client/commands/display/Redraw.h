#pragma once

#include "client/core/Promise.h"
#include "client/ports/game/Players.h"

#include <initializer_list>

/// Helpers for displaying events. When an event is shown, the game has already changed, perhaps more than once. The
/// animation follows from the event itself, and the rest of the screen shows the game as it is.
///
///     return Redraw({Maps, Strips});                                   // the next command may start at once
///     return RedrawDuring(board.AnimatePlaceSatellite(...), {Maps});   // or when the animation has ended
namespace ulvar::display {

using ScreenPart = void();

ScreenPart Maps;
ScreenPart Strips;

/// Updates these parts of the screen and all open panels.
Promise<> Redraw(std::initializer_list<ScreenPart*> parts = {});
Promise<> RedrawDuring(const Promise<>& animation, std::initializer_list<ScreenPart*> parts = {});

/// The player's strip. Throws when no strip shows this player.
ports::PlayerInfoController& StripOf(const Guid& playerId);

}  // namespace ulvar::display
