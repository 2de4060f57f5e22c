#pragma once

namespace ulvar::Network {

/// False only when this device is known to be offline. A message says so.
bool CheckConnection();

}  // namespace ulvar::Network
