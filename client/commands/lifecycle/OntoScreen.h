#pragma once

#include "client/core/Promise.h"
#include "rules/base/Guid.h"

/// The last steps of every game on its way to the screen. Whoever leaves meanwhile ends them.
namespace ulvar::OntoScreen {

Promise<> NextFrame();
/// Behind the curtain the current game takes the menu's place on all boards and panels. Then it does `begin`.
Promise<> Open(const Guid& gameId, std::function<void()> begin);

}  // namespace ulvar::OntoScreen
