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
    /// How long the whole request may take, including the answer.
    double Seconds = 60;
    /// The public keys that the server may have, as Base64 of their DER form. A server with another key gets nothing.
    /// If the list is empty, every valid certificate is accepted.
    QStringList PinnedKeys;
};

struct WebReply {
    /// The HTTP status; 0 when the server hasn't answered.
    int Status = 0;
    QByteArray Body;
    /// Why the request has failed, in technical words.
    QString Error;
};

namespace ports {

/// Requests over the web. They are sent only to servers with a valid certificate, and to this machine:
///
///     ports::Web::Instance()
///         .Send({.Url = endpoint, .Verb = "POST", .Headers = {{"Content-Type", "application/json"}}, .Body = json})
///         .Done(this, [this](const WebReply& reply) { Read(reply.Body); })
///         .Fail(this, [this](const WebReply& reply) { Say(reply.Error); });
class Web : public Port<Web> {
public:
    /// Sends a request. Resolves when the answer reports success; rejects for any other answer and for none. Neither
    /// the address nor the body is logged.
    virtual Promise<WebReply> Send(const WebRequest& request) { return Rejected(WebReply{.Error = "Offline"}); }
};

}  // namespace ports
}  // namespace ulvar
