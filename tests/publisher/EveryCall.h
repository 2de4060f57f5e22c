#pragma once

#include "publisher/rest/RestCall.h"

namespace ulvar {

/// A request that the client can send, and how it has to look on its way: "VERB SCOPE ROUTE BODY".
struct SampleCall {
    QString Expected;
    std::function<Promise<>()> Send;
};

/// Every request of the publisher's service once, in an order in which each can succeed. Two accounts have these
/// numbers; the first has signed in.
std::vector<SampleCall> EveryCall(int me, int other);

}  // namespace ulvar
