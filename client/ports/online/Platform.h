#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"
#include "rules/protocol/Signal.h"

#include <memory>

namespace ulvar {

/// One operation of the platform: the hub that has it, its name there, and what is sent and what comes back. `Calls.h`
/// lists them all.
template <class Sent, class Reply>
struct HubCall {
    const char* Hub;
    const char* Method;
};

namespace ports {

/// The connection to the platform.
///
///     ports::Platform::Instance().Call(GameCalls::ArchiveGame, {.Value = gameId}).Fail(this, [this](const EmptySignal&
///     reply) { … });
///
/// Replies arrive on the main thread. A call that fails is rejected with a reply whose Error says why: "Offline", or
/// "Timeout" after 60 s without an answer.
class Platform : public Port<Platform> {
public:
    template <class Sent, class Reply>
    Promise<Reply> Call(const HubCall<Sent, Reply>& call, const std::type_identity_t<Sent>& signal = {}) {
        Deferred<Reply> reply;
        const auto expected = std::make_shared<Reply>();
        Send(call.Hub, call.Method, signal, *expected).Done([=] { reply.Resolve(*expected); }).Fail([=] {
            reply.Reject(*expected);
        });
        return reply;
    }

    virtual bool IsOnline() const { return false; }
    /// Closes the connection. Calls that wait for an answer are rejected.
    virtual void Logout() {}

protected:
    /// `reply` lives until the promise has ended and is filled before that.
    virtual Promise<> Send(const char* hub, const char* method, const HalvexBaseSignal& signal,
                           HalvexBaseSignal& reply) {
        reply.Error = "Offline";
        return Rejected();
    }
};

}  // namespace ports
}  // namespace ulvar
