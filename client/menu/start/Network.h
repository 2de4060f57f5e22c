#pragma once

namespace ulvar::Network {

/// False only when this device is known to be offline. With `tell` a message says so.
bool CheckConnection(bool tell);

}  // namespace ulvar::Network
