#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"
#include "rules/protocol/Signal.h"

#include <QString>
#include <functional>
#include <map>
#include <memory>
#include <utility>
#include <vector>

namespace ulvar {

/// What tells one envelope from the next: the game that it is about, or a new id of its own.
enum class Stamp { Game, Sending };

/// One operation of the platform: the hub that has it, its name there, and what is sent and what comes back. `Calls.h`
/// lists them all.
template <class Sent, class Reply>
struct HubCall {
    const char* Hub;
    const char* Method;
    ulvar::Stamp Stamp = Stamp::Game;
};

/// A signal packed for its way, as JSON.
template <class Signal>
std::string PackForHub(Signal signal, Stamp stamp, const QString& gamePrefix) {
    const Guid game = signal.GameId;
    Signal envelope = Pack(signal);
    envelope.GamePrefix = gamePrefix.toStdString();
    (stamp == Stamp::Game ? envelope.GameId : envelope.S) = stamp == Stamp::Game ? game : Guid::NewGuid();
    return ToJson(envelope);
}

/// A call on its way.
struct HubRequest {
    const char* Hub;
    const char* Method;
    const HalvexBaseSignal& Signal;
    /// Lives until the promise has ended, and is filled before that.
    HalvexBaseSignal& Reply;
    /// The signal in its envelope. To be called at once.
    std::function<std::string(const QString& gamePrefix)> Pack;
    /// Fills the reply from what has come back; on any thread, and as late as you like.
    std::function<void(const Bytes& packed)> Unpack;
};

/// The calls of the account that has signed in, as long as they wait for their answers.
class OpenCalls {
public:
    /// `end` is what the account's end does to the call. To be told when there is an answer.
    std::function<void()> Add(std::function<void()> end);
    void End(const std::function<void()>& close);

private:
    using Ends = std::map<int, std::function<void()>>;

    /// Answers may come when the connection is gone.
    std::shared_ptr<Ends> ends_ = std::make_shared<Ends>();
    int last_ = 0;
    bool isEnding_ = false;
};

namespace ports {

/// The connection to the platform.
///
///     ports::Platform::Instance().Call(GameCalls::ArchiveGame, {.Value = gameId}).Fail(this, [this](const EmptySignal&
///     reply) { … });
///
/// Replies arrive on the main thread. A call that fails is rejected with a reply whose Error says why: "Offline", or
/// "Timeout" after 60 s without an answer. A call ends with the account for which it was made: what comes later is
/// nobody's business.
class Platform : public Port<Platform> {
public:
    template <class Sent, class Reply>
    Promise<Reply> Call(const HubCall<Sent, Reply>& call, const std::type_identity_t<Sent>& signal = {}) {
        const Deferred<Reply> reply;
        const auto answered = open_.Add([reply] {
            Reply refusal;
            refusal.Error = "Signed out";
            reply.Reject(std::move(refusal));
        });
        if (reply.IsFulfilled()) return reply;
        const auto expected = std::make_shared<Reply>();
        Send({call.Hub, call.Method, signal, *expected,
              [&](const QString& gamePrefix) { return PackForHub(signal, call.Stamp, gamePrefix); },
              [expected](const Bytes& packed) { *expected = FromJson<Reply>(ZipHelper::UnzipText(packed)); }})
            .Always(answered)
            .Done([=] { reply.Resolve(std::move(*expected)); })
            .Fail([=] { reply.Reject(*expected); });
        return reply;
    }

    /// For what nobody waits for, such as what people have read: a lost line only delays it.
    template <class Sent, class Reply>
    void Report(const HubCall<Sent, Reply>& call, const std::type_identity_t<Sent>& signal) {
        Call(call, signal).Fail([=, this](const Reply& reply) {
            const bool isRefused = IsOnline() && reply.Error != "Timeout";
            if (!isRefused) delayed_.push_back([=, this] { Report(call, signal); });
        });
    }

    virtual bool IsOnline() const { return false; }
    /// Closes the connection. Calls that wait for an answer are rejected, and so are those that this leads to.
    void Logout();

protected:
    virtual void Close() {}
    virtual Promise<> Send(const HubRequest& request) {
        request.Reply.Error = "Offline";
        return Rejected();
    }
    /// The reports that a lost line has kept back, to be sent or forgotten.
    std::vector<std::function<void()>> TakeDelayed() { return std::exchange(delayed_, {}); }

private:
    OpenCalls open_;
    std::vector<std::function<void()>> delayed_;
};

}  // namespace ports
}  // namespace ulvar
