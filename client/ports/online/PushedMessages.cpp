/*
 * Looks up the listeners stored for a message's type and calls them one after another; without an
 * entry it only logs a warning.
 */
#include "client/ports/online/PushedMessages.h"

#include "client/core/Db.h"

namespace ulvar::ports {

void LPManager::HandleMessage(const HalvexMessageBase& message, bool priority) {
    const auto listeners = listeners_.find(typeid(message));
    if (listeners == listeners_.end()) {
        return Db::LogWarning("Message type: " + ClassName(message) + " received but no listeners registered.");
    }
    // A listener may add another for the same type, which can reallocate the stored vector;
    // looping over a copy stays valid, and the newcomer misses this message.
    const std::vector<Listener> called = listeners->second;
    for (const Listener& listener : called) listener(message, priority);
}

}  // namespace ulvar::ports
