#pragma once

namespace ulvar {

/// Asks the desktop not to dim or lock the screen while the window is in use: players may think for a long time.
void KeepScreenOn();

}  // namespace ulvar
