#pragma once

#include "client/core/Promise.h"
#include "rules/base/Guid.h"

/// The last steps of every game on its way to the screen. Whoever leaves meanwhile ends them.
namespace ulvar::OntoScreen {

Promise<> NextFrame();
/// Hides the menu and puts the current game on all boards and panels, behind the curtain.
Promise<> Prepare();
/// Opens the curtain, and does `begin` if the game is still there.
Promise<> Open(const Guid& gameId, std::function<void()> begin);

}  // namespace ulvar::OntoScreen
