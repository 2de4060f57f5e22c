#pragma once

namespace ulvar {

/// Asks the desktop not to dim or lock the screen as long as the program runs: people think longer than it waits.
void KeepScreenOn();

}  // namespace ulvar
