/*
 * Answers the client's platform calls from a table that the test fills. On stores an answer under
 * the method's name, Accept and Refuse do so for several calls at once, and Send looks the method
 * up. A method without an entry is rejected and adds a test failure. The constructor also fills in
 * the connection's endpoints, which the destructor clears.
 */
#pragma once

#include "client/core/Options.h"
#include "client/ports/online/Calls.h"

#include <gtest/gtest.h>
#include <functional>
#include <map>

namespace ulvar {

/// The connection to a platform that knows only what a test has taught it. Any other call fails the test.
///
///     PlatformStandIn platform;
///     platform.On(GameCalls::ArchiveGame, [&](const GuidSignal& game) { archived = game.Guid; return
///     Resolved(EmptySignal()); });
class PlatformStandIn : public ports::Platform {
public:
    PlatformStandIn() {
        Options<ConnectionOptions>().IdentitySettings.TokenEndpoint = "https://platform.test/connect/token";
        Options<ConnectionOptions>().ApiSettings.CoreHub = "https://platform.test/core";
    }
    ~PlatformStandIn() override {
        Options<ConnectionOptions>().IdentitySettings.TokenEndpoint.clear();
        Options<ConnectionOptions>().ApiSettings.CoreHub.clear();
    }

    // A test can switch this at will. Send doesn't look at it, so calls that still arrive are
    // answered as before.
    bool Online = true;
    using Platform::SendDelayed;

    // The type_identity_t keeps the answer out of template deduction: Sent and Reply come from the
    // call alone, and a plain lambda converts to the function type.
    template <class Sent, class Reply>
    void On(const HubCall<Sent, Reply>& call, std::type_identity_t<std::function<Promise<Reply>(const Sent&)>> answer) {
        // A later answer for the same method replaces the earlier one. The hub is not part of the
        // key, so methods of equal name on two hubs would share an entry.
        answers_[call.Method] = [answer](const HalvexBaseSignal& signal, HalvexBaseSignal& reply) -> Promise<> {
            // Always copies the reply after success and failure alike, so a refused call fills in
            // its reply too. The caller's reply object must live until the promise has ended.
            return answer(static_cast<const Sent&>(signal)).Always([&reply](const Reply& given) {
                static_cast<Reply&>(reply) = given;
            });
        };
    }

    /// These succeed, and nothing comes back.
    template <class... Sent, class... Reply>
    void Accept(const HubCall<Sent, Reply>&... calls) {
        (On(calls, [](const Sent&) { return Resolved(Reply()); }), ...);
    }

    // The caller sees a failed call with a default reply, while the test itself does not fail,
    // unlike with a method that has no entry.
    template <class... Sent, class... Reply>
    void Refuse(const HubCall<Sent, Reply>&... calls) {
        (On(calls, [](const Sent&) { return Rejected(Reply()); }), ...);
    }

    bool IsOnline() const override { return Online; }

protected:
    Promise<> Send(const HubRequest& call) override {
        const auto answer = answers_.find(call.Method);
        if (answer != answers_.end()) return answer->second(call.Signal, call.Reply);
        ADD_FAILURE() << "The platform of this test doesn't know " << call.Hub << "Calls::" << call.Method;
        return Rejected();
    }

private:
    std::map<std::string, std::function<Promise<>(const HalvexBaseSignal&, HalvexBaseSignal&)>> answers_;
};

}  // namespace ulvar
