#pragma once

#include "rules/base/Guid.h"

#include <algorithm>

namespace ulvar::SocialHelpers {

/// The same chat thread for both users, whoever of them asks.
inline std::string CalculateChatThreadIdForTwoUsers(const Guid& sender, const Guid& receiver) {
    return std::max(sender, receiver).ToString() + std::min(sender, receiver).ToString();
}

}  // namespace ulvar::SocialHelpers
