#pragma once

#include "client/core/Options.h"
#include "client/core/Preferences.h"
#include "client/identity/IdentityRoom.h"
#include "client/ports/online/Web.h"
#include "tests/client/support/ScreenTest.h"

#include <QDir>

namespace ulvar {

/// Takes what would go over the web, and answers when the test says so.
struct WebStandIn : ports::Web {
    Promise<WebReply> Send(const WebRequest& request) override {
        Sent.push_back(request);
        Waiting.emplace_back();
        const Promise<WebReply> reply = Waiting.back();
        if (AnswersAtOnce) Answer(Reply);
        return reply;
    }
    /// To the oldest request without an answer.
    void Answer(const WebReply& reply) {
        const Deferred<WebReply> waiting = Waiting.front();
        Waiting.erase(Waiting.begin());
        reply.Error.isEmpty() ? waiting.Resolve(reply) : waiting.Reject(reply);
    }

    bool AnswersAtOnce = true;
    WebReply Reply{.Status = 500, .Error = "Status Code: 500"};
    std::vector<WebRequest> Sent;
    std::vector<Deferred<WebReply>> Waiting;
};

/// People sign in to a platform that is a stand-in. Nothing of what they typed stands in the log.
template <class Base>
class IdentityTestOf : public Base {
protected:
    IdentityTestOf() {
        Db::RecentEntries();
        Options<ConnectionOptions>().IdentitySettings = {"https://platform.test/connect/token", "ulvar", "hush", "",
                                                         "https://platform.test"};
    }
    ~IdentityTestOf() override {
        for (const ConsoleLogEntry& entry : Db::RecentEntries()) {
            for (const char* secret : {"s3cret", "example.org", "refresh-me", "head.", "hush"})
                EXPECT_EQ(entry.Condition.find(secret), std::string::npos) << entry.Condition;
        }
    }

    /// What the token endpoint says: a token for `account` that lasts so many seconds, called `name`.
    static WebReply Token(const Guid& account, int seconds, const QByteArray& refreshToken = "refresh-me") {
        constexpr std::int64_t SecondsUntil1970 = 62'135'596'800;
        const std::int64_t now = FrameLoop::UtcNow().Ticks / TimeSpan::TicksPerSecond - SecondsUntil1970;
        JWTToken claims;
        claims.exp = now + seconds;
        claims.halvexuserid = account.ToString();
        return Answer(QByteArray::fromStdString(ToJson(claims)), refreshToken);
    }
    static WebReply Answer(const QByteArray& claims, const QByteArray& refreshToken = "refresh-me") {
        const QByteArray payload = claims.toBase64(QByteArray::Base64UrlEncoding | QByteArray::OmitTrailingEquals);
        IdentityServerTokenAnswer answer;
        answer.access_token = ("head." + payload + ".proof").toStdString();
        answer.refresh_token = refreshToken.toStdString();
        return {.Status = 200, .Body = QByteArray::fromStdString(ToJson(answer))};
    }

    const QDir folder{qEnvironmentVariable("XDG_DATA_HOME")};
    WebStandIn web;
};

}  // namespace ulvar
