#pragma once

#include <QString>

namespace ulvar {

/// A random id that tells this device from others in statistics. The first call draws it; then it is stored for good.
QString DeviceId();

}  // namespace ulvar
