#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"
#include "rules/protocol/Signal.h"

#include <QCoreApplication>
#include <QScopedValueRollback>
#include <QString>
#include <any>
#include <functional>
#include <map>
#include <memory>
#include <utility>
#include <vector>

namespace ulvar {

/// Which id is written on a signal's envelope: that of the game that it is about, or a new one for each sending.
enum class Stamp { Game, Sending };

/// A call that the client can make to the platform: its hub, its method, and the types of the signal that is sent and
/// of the reply. `Calls.h` lists all of them.
template <class Sent, class Reply>
struct HubCall {
    const char* Hub;
    const char* Method;
    ulvar::Stamp Stamp = Stamp::Game;
};

/// The signal in its envelope, as JSON.
template <class Signal>
std::string PackForHub(Signal signal, Stamp stamp, const QString& gamePrefix) {
    const Guid game = signal.GameId;
    Signal envelope = Pack(signal);
    envelope.GamePrefix = gamePrefix.toStdString();
    (stamp == Stamp::Game ? envelope.GameId : envelope.S) = stamp == Stamp::Game ? game : Guid::NewGuid();
    return ToJson(envelope);
}

struct HubRequest {
    const char* Hub;
    const char* Method;
    const HalvexBaseSignal& Signal;
    /// The reply, which is filled before the promise ends. It lives until then.
    HalvexBaseSignal& Reply;
    /// Returns the signal in its envelope. It must be called before `Send` returns.
    std::function<std::string(const QString& gamePrefix)> Pack;
    /// Reads the platform's answer into the reply. It may be called at any time and on any thread.
    std::function<void(const Bytes& packed)> Unpack;
};

/// The calls of the signed-in account that still wait for an answer.
class OpenCalls {
public:
    /// Adds a call. `end` is called if the account signs out before there is an answer. The caller must call the
    /// returned function as soon as there is an answer.
    std::function<void()> Add(std::function<void()> end);
    void End(const std::function<void()>& close);

private:
    using Ends = std::map<int, std::function<void()>>;

    /// Shared, because an answer may come after this object is gone.
    std::shared_ptr<Ends> ends_ = std::make_shared<Ends>();
    int last_ = 0;
    bool isEnding_ = false;
};

/// The deeds whose answers are awaited, and who waits for them.
class AwaitedDeeds {
public:
    /// Puts a caller down as the one who waits for this deed. Returns nothing if the deed has been sent already. If
    /// not, whoever sends it calls the returned function as soon as there is an answer, and gets the latest caller.
    std::function<std::any()> Begin(const std::string& deed, std::any caller);

private:
    struct Awaited {
        std::string Deed;
        std::any Caller;
    };

    /// In the order in which they were sent. Shared, because an answer may come after this object is gone.
    std::shared_ptr<std::vector<std::shared_ptr<Awaited>>> awaited_ =
        std::make_shared<std::vector<std::shared_ptr<Awaited>>>();
};

namespace ports {

/// The connection to the platform.
///
///     ports::Platform::Instance().Call(GameCalls::ArchiveGame, {.Value = gameId}).Fail(this, [this](const EmptySignal&
///     reply) { … });
///
/// Replies arrive on the main thread. A call that fails is rejected with a reply whose Error names the reason:
/// "Offline", or "Timeout" after 60 seconds without an answer. When the user signs out, all open calls are rejected,
/// and answers that come later are dropped.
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
            .Fail([=] {
                const QScopedValueRollback lost(isAnswerLost_, !Instance().HasRefused(*expected));
                reply.Reject(*expected);
            });
        return reply;
    }

    /// Calls the platform for a deed that must not be done twice, such as to join a tournament. A second press for the
    /// same thing sends nothing while the answer is awaited: the answer goes to that later caller instead.
    template <class Sent, class Reply>
    Promise<Reply> CallOnce(const HubCall<Sent, Reply>& call, const std::type_identity_t<Sent>& signal) {
        const Deferred<Reply> answer;
        const auto deed = deeds_.Begin(call.Method + ToJson(signal), answer);
        if (!deed) return answer;
        const auto caller = [deed] { return std::any_cast<Deferred<Reply>>(deed()); };
        Call(call, signal)
            .Done([caller](const Reply& reply) { caller().Resolve(reply); })
            .Fail([caller](const Reply& reply) { caller().Reject(reply); });
        return answer;
    }

    /// Sends something that needs no reply, such as which messages were read. Without an answer, it is sent again
    /// later, as long as the owner lives.
    template <class Sent, class Reply>
    void Report(const HubCall<Sent, Reply>& call, const std::type_identity_t<Sent>& signal,
                const QObject* owner = QCoreApplication::instance()) {
        Call(call, signal).Fail(owner, [=, this](const Reply& reply) {
            if (!HasRefused(reply)) delayed_.Done(owner, [=, this] { Report(call, signal, owner); });
        });
    }

    virtual bool IsOnline() const { return false; }
    /// Whether a failed call with this reply was refused. If not, its answer was lost, and nobody knows what the
    /// platform has done.
    bool HasRefused(const HalvexBaseSignal& reply) const { return IsOnline() && reply.Error != "Timeout"; }
    /// Whether callbacks are running of a call whose answer was lost.
    static bool IsAnswerLost() { return isAnswerLost_; }
    /// Closes the connection and rejects all calls that wait for an answer, including calls made meanwhile.
    void Logout();

protected:
    virtual void Close() {}
    virtual Promise<> Send(const HubRequest& request) {
        request.Reply.Error = "Offline";
        return Rejected();
    }
    /// Sends the reports again that the platform has not answered.
    void SendDelayed() { std::exchange(delayed_, {}).Resolve(); }

private:
    static inline bool isAnswerLost_ = false;

    OpenCalls open_;
    AwaitedDeeds deeds_;
    /// Resolves when the platform answers again.
    Deferred<> delayed_;
};

}  // namespace ports
}  // namespace ulvar
