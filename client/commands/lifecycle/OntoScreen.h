#pragma once

#include "client/core/Promise.h"
#include "rules/base/Guid.h"

/// The last steps of opening any game. They stop if the user leaves meanwhile.
namespace ulvar::OntoScreen {

Promise<> NextFrame();
/// Called when an online game begins to load for the screen. The returned function says whether the user still waits
/// for that game: once another game begins to load, the user waits only for the later one.
std::function<bool()> Await();
/// Returns a function that says whether no online game has begun to load for the screen since this call.
std::function<bool()> UntilNextGame();
/// Replaces the menu with this game on all boards and panels, behind the curtain. Then calls `begin`.
Promise<> Open(const Guid& gameId, std::function<void()> begin);

}  // namespace ulvar::OntoScreen
