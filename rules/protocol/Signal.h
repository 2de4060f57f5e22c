#pragma once

#include "rules/model/Json.h"
#include "rules/model/PlatformRecords.h"
#include "rules/protocol/Secrets.h"
#include "rules/protocol/ZipHelper.h"

#include <functional>

namespace ulvar {

/// What every payload of a hub call, its request and its reply, has in common.
struct HalvexBaseSignal {
    Text GamePrefix;
    /// The packed payload, in an envelope.
    std::optional<Bytes> C;
    /// One sending.
    Guid S;
    Text Error;
    Guid GameId;

    HalvexBaseSignal();
    HalvexBaseSignal(const HalvexBaseSignal&);
    HalvexBaseSignal& operator=(const HalvexBaseSignal&);
    virtual ~HalvexBaseSignal();
    ULVAR_RECORD(HalvexBaseSignal, GamePrefix, C, S, Error, GameId)
};

/// Takes a payload's kind and its JSON text without secrets.
using SignalLog = std::function<void(const std::string&)>;

/// Payloads travel in envelopes: new payloads of the same kind that carry nothing but the packed one. Whoever sends an
/// envelope fills its GamePrefix and GameId.
template <class Signal>
Signal Pack(Signal& payload, const SignalLog& logOutput = {}) {
    payload.C.reset();
    const std::string json = ToJson(payload);
    if (logOutput) logOutput(std::string(Signal::RecordName) + "\n" + WithoutSecrets(json));
    Signal envelope;
    envelope.C = ZipHelper::ZipText(json);
    return envelope;
}

template <class Signal>
Signal Unpack(const Signal& envelope, const SignalLog& logOutput = {}) {
    const std::string json = ZipHelper::UnzipText(envelope.C.value_or(Bytes()));
    if (logOutput) logOutput(std::string(Signal::RecordName) + "\n" + WithoutSecrets(json));
    return FromJson<Signal>(json);
}

}  // namespace ulvar
