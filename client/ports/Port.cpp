/*
 * Appends new objects and erases by address, so the rest stay in order of age.
 */
#include "client/ports/Port.h"

namespace ulvar::ports {

void PortList::Add(void* port) { ports_.push_back(port); }

void PortList::Remove(void* port) { std::erase(ports_, port); }

}  // namespace ulvar::ports
