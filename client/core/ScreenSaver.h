#pragma once

namespace ulvar {

/// Asks the desktop not to dim or lock the screen while the program runs: players may think for a long time.
void KeepScreenOn();

}  // namespace ulvar
