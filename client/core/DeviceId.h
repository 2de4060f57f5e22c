#pragma once

#include <QString>

namespace ulvar {

/// Tells this device from others in statistics. It is drawn by chance when somebody first asks, and then stays.
QString DeviceId();

}  // namespace ulvar
