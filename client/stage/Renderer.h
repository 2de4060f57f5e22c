#pragma once

namespace ulvar {

/// Decides how windows are drawn. Without a graphics card OpenGL keeps several cores busy as soon as anything moves, so
/// Qt draws by itself there. Whoever sets its QT_QUICK_BACKEND or QSG_RHI_BACKEND decides instead.
///
/// To be called once there is an application, before its first window.
void ChooseRenderer();

/// 0 where the graphics card's driver doesn't tell.
int MegabytesOfGraphicsMemory();

}  // namespace ulvar
