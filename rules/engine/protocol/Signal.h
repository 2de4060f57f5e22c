#pragma once

#include "rules/model/PlatformRecords.h"

namespace ulvar {

using Bytes = std::vector<std::uint8_t>;

/// What every payload of a hub call, its request and its reply, has in common.
struct HalvexBaseSignal {
    Text GamePrefix;
    /// The packed payload, in an envelope.
    std::optional<Bytes> C;
    /// One sending.
    Guid S;
    Text Error;
    Guid GameId;

    virtual ~HalvexBaseSignal() = default;
    ULVAR_RECORD(HalvexBaseSignal, GamePrefix, C, S, Error, GameId)
};

}  // namespace ulvar
