#pragma once

#include "client/core/Promise.h"
#include "client/ports/game/Players.h"

#include <initializer_list>

/// What displays have in common. The game has already changed, perhaps more than once, when an event is shown: its
/// animation follows from the event itself, and everything around it shows the game as it stands now.
///
///     return Redraw({Maps, Strips});                                   // the next command may start at once
///     return RedrawDuring(board.AnimatePlaceSatellite(...), {Maps});   // or when the animation has ended
namespace ulvar::display {

using ScreenPart = void();

ScreenPart Maps;
/// The players' resources.
ScreenPart Strips;

/// Whatever is open is always among them.
Promise<> Redraw(std::initializer_list<ScreenPart*> parts = {});
Promise<> RedrawDuring(const Promise<>& animation, std::initializer_list<ScreenPart*> parts = {});

/// Throws when no strip shows that player.
ports::PlayerInfoController& StripOf(const Guid& playerId);

}  // namespace ulvar::display
