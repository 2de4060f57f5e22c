/*
 * Sends web requests and settles one promise for each. Send refuses unfit addresses, picks the
 * network manager that belongs to the pinned keys, and starts the request. A timeout, an answer
 * that is too long or a wrong server key aborts it, with the reason kept in a string that the
 * handlers share. All these ways end in the finished signal, where ReplyOf builds the result.
 */
#include "client/online/web/WebClient.h"

#include "client/core/Guard.h"
#include "client/core/Options.h"

#include <QNetworkReply>
#include <QSslConfiguration>
#include <QSslKey>

namespace ulvar {

namespace {

// In bytes: 64 << 20 is 67,108,864, or 64 MiB.
constexpr qint64 LongestAnswer = 64 << 20;

WebReply ReplyOf(QNetworkReply& answer, const QString& whyAborted) {
    // The reason comes first, because Qt itself would only report a cancelled operation.
    if (!whyAborted.isEmpty()) return {.Error = whyAborted};
    WebReply reply;
    // Stays 0 if no HTTP answer has come. The body is read even for an error status, so a rejected
    // reply can still carry it.
    reply.Status = answer.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    if (answer.isOpen()) reply.Body = answer.readAll();
    if (answer.error() != QNetworkReply::NoError) {
        // Qt's error text contains the whole address, which may be secret.
        reply.Error = reply.Status != 0 ? "Status Code: " + QString::number(reply.Status)
                                        : QVariant::fromValue(answer.error()).toString();
    }
    return reply;
}

}  // namespace

Promise<WebReply> WebClient::Send(const WebRequest& request) {
    const QUrl url(request.Url);
    if (!IsSafeForSecrets(url)) return Rejected(WebReply{.Error = "There is no safe address"});

    QNetworkRequest sent(url);
    // Redirects are followed only within the same scheme, host and port, so that a token in the
    // headers reaches no other server.
    sent.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::SameOriginRedirectPolicy);
    // Without HTTP/2, Qt tries IPv6 and IPv4 at the same time. One of them may be dead.
    sent.setAttribute(QNetworkRequest::Http2AllowedAttribute, false);
    for (const auto& [name, value] : request.Headers) sent.setRawHeader(name, value);
    // The first request with a set of keys creates its manager here.
    QNetworkAccessManager& network = request.PinnedKeys.isEmpty() ? network_ : pinned_[request.PinnedKeys];
    QNetworkReply* const answer = network.sendCustomRequest(sent, request.Verb, request.Body);

    const auto whyAborted = std::make_shared<QString>();
    const auto abort = [answer, whyAborted](const QString& why) {
        *whyAborted = why;
        // This may emit finished before it returns, so the reason must be stored first.
        answer->abort();
    };
    FrameTask limit = FrameLoop::Instance().After(request.Seconds, answer, [abort] { abort("Timeout"); });
    connect(answer, &QNetworkReply::downloadProgress, answer, [abort](qint64 received, qint64) {
        if (received > LongestAnswer) abort("The answer is too long");
    });

    // Checks the server's key when the connection is encrypted, before the request is sent.
    if (!request.PinnedKeys.isEmpty())
        connect(answer, &QNetworkReply::encrypted, answer, [=, keys = request.PinnedKeys] {
            const QSslKey key = answer->sslConfiguration().peerCertificate().publicKey();
            // Pinned keys are the base64 text of the public key in DER form. One match is enough.
            if (!keys.contains(QString::fromLatin1(key.toDer().toBase64())))
                abort("The server's key is not the one expected");
        });

    const Deferred<WebReply> reply;
    connect(answer, &QNetworkReply::finished, this, [=]() mutable {
        limit.Cancel();
        // The reply is still emitting its signal, so it can't be deleted at once.
        answer->deleteLater();
        Guard("a web request", [&] {
            const WebReply end = ReplyOf(*answer, *whyAborted);
            end.Error.isEmpty() ? reply.Resolve(end) : reply.Reject(end);
        });
    });
    return reply;
}

}  // namespace ulvar
