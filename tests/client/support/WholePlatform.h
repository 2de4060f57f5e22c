#pragma once

#include "client/core/Visit.h"
#include "client/ports/identity/People.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/platform/PlatformServer.h"

#include <QJsonDocument>
#include <QJsonObject>

namespace ulvar {

/// The test platform without a network, for every call of whoever is signed in. Answers can be held back:
///
///     WholePlatform platform;
///     platform.IsSlow = true;
///     ... open a page ...
///     platform.AnswerAll();
struct WholePlatform : PlatformStandIn {
    PlatformServer Server;
    bool IsSlow = false;
    /// What was not allowed, or not possible.
    QStringList Refusals;

    bool IsAwaited() const { return !waiting_.empty(); }
    /// Answers what is waiting. What comes of it waits, too.
    void AnswerAll(bool isRefused = false) {
        for (const auto& answer : std::exchange(waiting_, {})) answer(isRefused);
    }

protected:
    Promise<> Send(const HubRequest& call) override {
        const Deferred<> end;
        const auto fail = [end, &reply = call.Reply](const std::string& why) {
            if (end.IsFulfilled()) return;
            reply.Error = why;
            end.Reject();
        };
        const auto answer = [=, this, method = QString(call.Method), sent = call.Pack("ulvar"), read = call.Unpack](
                                const Guid& account, bool isRefused) {
            try {
                if (isRefused) throw std::runtime_error("Not now");
                const QJsonObject result = QJsonDocument::fromJson(Server.Ask(account, method, sent)).object();
                const QByteArray packed = QByteArray::fromBase64(result["C"].toString().toLatin1());
                read({packed.begin(), packed.end()});
                end.Resolve();
            } catch (const std::exception& error) {
                if (!isRefused) Refusals << method + ": " + error.what();
                fail(error.what());
            }
        };
        ports::HalvexIdentityManager& identity = ports::HalvexIdentityManager::Instance();
        identity.AccessToken().Fail(line_, [=] { fail("Offline"); }).Done(line_, [=, this, &identity] {
            const Guid account = identity.HalvexId();
            IsSlow ? waiting_.push_back([=](bool isRefused) { answer(account, isRefused); }) : answer(account, false);
        });
        return end;
    }
    void Close() override { line_.Begin(); }

private:
    std::vector<std::function<void(bool isRefused)>> waiting_;
    /// Opens with the first call of whoever has signed in.
    Visit line_;
};

}  // namespace ulvar
