#pragma once

#include "client/core/Options.h"
#include "client/online/web/WebClient.h"
#include "publisher/core/PublisherAddress.h"
#include "publisher/core/PublisherRoom.h"
#include "tests/client/support/ClientTest.h"
#include "tests/publisher/PublisherServer.h"

#include <QDir>
#include <QTest>

namespace ulvar {

/// A client and a publisher that talk over real sockets. Nothing secret that they say to each other stands in the log
/// afterwards.
template <class Base>
class PublisherTestOn : public Base {
protected:
    PublisherTestOn() {
        Db::RecentEntries();
        UsePublisherAt(server.Host());
    }
    ~PublisherTestOn() override {
        for (const ConsoleLogEntry& entry : Db::RecentEntries()) {
            for (const char* secret : {"s3cret", "@example.org", "made-up", "mira"})
                EXPECT_EQ(entry.Condition.find(secret), std::string::npos) << entry.Condition;
        }
    }

    /// "done", the error and its status, or "pending".
    template <class Reply>
    std::string EndOf(const Promise<Reply>& promise) {
        if (!Wait([&] { return promise.IsFulfilled(); })) return "pending";
        std::string end = "done";
        promise.Fail([&](const Reply& reply) {
            const rest::WebError* error;
            if constexpr (requires { reply.Error; })
                error = &reply.Error;
            else
                error = &reply;
            end = error->error.value_or("") + " " + std::to_string(error->status);
        });
        return end;
    }
    bool Wait(const std::function<bool()>& isSo) {
        return QTest::qWaitFor([&] {
            this->loop.RunFrame();
            return isSo();
        });
    }
    /// How often the server was asked for something that begins so.
    int CountRequests(const QString& path) const {
        return static_cast<int>(
            std::ranges::count_if(server.Requests, [&](const WebCall& call) { return call.Path.startsWith(path); }));
    }

    const QDir folder{qEnvironmentVariable("XDG_DATA_HOME")};
    PublisherServer server;
    PublisherAccount& mira = server.Register("mira@example.org", "mira_k", "s3cret");
    WebClient web;
    std::optional<PublisherRoom> room{std::in_place};
};
using PublisherTest = PublisherTestOn<ClientTest>;

}  // namespace ulvar
