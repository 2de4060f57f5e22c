#pragma once

namespace ulvar::Network {

/// False only when this device is known to be offline. Then people are told, if they should be.
bool CheckConnection(bool tell);

}  // namespace ulvar::Network
