#pragma once

#include "rules/model/PlatformRecords.h"

namespace ulvar {

/// A new message of the type with this MessageType; null for a name that no message has.
std::shared_ptr<HalvexMessageBase> CreateMessage(std::string_view messageType);

}  // namespace ulvar
