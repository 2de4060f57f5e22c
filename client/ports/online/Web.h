#pragma once

#include "client/core/Promise.h"
#include "client/ports/Port.h"

#include <QString>
#include <QStringList>
#include <vector>

namespace ulvar {

struct WebRequest {
    QString Url;
    QByteArray Verb = "GET";
    std::vector<std::pair<QByteArray, QByteArray>> Headers;
    QByteArray Body;
    /// For the whole of it, answer included.
    double Seconds = 60;
    /// When there are any, nothing is sent to a server whose public key is none of them. As Base64 of their DER form.
    QStringList PinnedKeys;
};

struct WebReply {
    /// 0 when nobody has answered.
    int Status = 0;
    QByteArray Body;
    /// Why there is no answer of success, in technical words.
    QString Error;
};

namespace ports {

/// Requests over the web. They go to servers whose certificate holds, or to this machine, and nowhere else:
///
///     ports::Web::Instance()
///         .Send({.Url = endpoint, .Verb = "POST", .Headers = {{"Content-Type", "application/json"}}, .Body = json})
///         .Done(this, [this](const WebReply& reply) { Read(reply.Body); })
///         .Fail(this, [this](const WebReply& reply) { Say(reply.Error); });
class Web : public Port<Web> {
public:
    /// Resolves with an answer of success, and rejects with any other and with none. Neither address nor body is
    /// logged.
    virtual Promise<WebReply> Send(const WebRequest& request) { return Rejected(WebReply{.Error = "Offline"}); }
};

}  // namespace ports
}  // namespace ulvar
