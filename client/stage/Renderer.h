#pragma once

namespace ulvar {

/// Chooses how Qt draws all windows. Without a graphics card Qt draws by itself, because OpenGL would then keep several
/// processor cores busy. The environment variables QT_QUICK_BACKEND and QSG_RHI_BACKEND have priority.
///
/// To be called after the application has been made and before its first window.
void ChooseRenderer();

/// The memory of the graphics card; 0 when its driver doesn't tell.
int MegabytesOfGraphicsMemory();

}  // namespace ulvar
