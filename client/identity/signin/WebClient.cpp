/*
 * Sends requests through one network manager and turns each finished reply into a promise of a
 * WebAnswer. Silence, excessive length and a stop all abort the reply, which then finishes with an
 * error, so the finished handler is the one place where the promise ends. SendSecret checks the
 * address and forbids redirects before it takes the same way.
 */
#include "client/identity/signin/WebClient.h"

#include "client/core/Guard.h"
#include "client/core/Options.h"

#include <QNetworkReply>
#include <QPointer>

namespace ulvar {

namespace {

constexpr int LongestSilence = 30'000;  // milliseconds
// In bytes: 16 × 1,048,576 = 16,777,216.
constexpr qint64 LongestAnswer = 16 << 20;

WebAnswer AnswerOf(QNetworkReply& reply) {
    const int status = reply.attribute(QNetworkRequest::HttpStatusCodeAttribute).toInt();
    if (reply.error() != QNetworkReply::NoError) return {status, reply.readAll(), reply.errorString()};
    // A redirect that wasn't followed, such as a 302 to SendSecret, is no error for Qt but is
    // rejected here.
    const bool isSuccess = status >= 200 && status <= 299;
    return {status, reply.readAll(), isSuccess ? QString() : "The server answered " + QString::number(status)};
}

}  // namespace

Promise<WebAnswer> WebClient::Send(const QByteArray& verb, QNetworkRequest request, const QByteArray& body,
                                   std::stop_token stop) {
    request.setTransferTimeout(LongestSilence);
    QNetworkReply* reply = verb == "GET" ? network_.get(request) : network_.sendCustomRequest(request, verb, body);
    const Deferred<WebAnswer> ended;
    connect(reply, &QNetworkReply::downloadProgress, this, [reply](qint64 received, qint64) {
        if (received > LongestAnswer) reply->abort();
    });
    connect(reply, &QNetworkReply::finished, this, [reply, ended] {
        // The reply is still sending its signal, so it can't be deleted at once.
        reply->deleteLater();
        Guard("a web request", [&] {
            const WebAnswer answer = AnswerOf(*reply);
            answer.Error.isEmpty() ? ended.Resolve(answer) : ended.Reject(answer);
        });
    });
    // The pointer becomes null once the reply is deleted, so a late stop does nothing.
    const auto abort = [reply = QPointer(reply)] {
        if (reply) reply->abort();
    };
    // The handler keeps the stop callback alive along with the promise. If the stop was requested
    // earlier, the callback runs right here, so finished must already be connected.
    ended.Always([stopping = std::make_shared<std::stop_callback<std::function<void()>>>(stop, abort)] {});
    return ended;
}

Promise<WebAnswer> WebClient::SendSecret(const QByteArray& verb, QNetworkRequest request, const QByteArray& body,
                                         std::stop_token stop) {
    if (!IsSafeForSecrets(request.url())) return Rejected(WebAnswer{.Error = "The address is not encrypted."});
    request.setAttribute(QNetworkRequest::RedirectPolicyAttribute, QNetworkRequest::ManualRedirectPolicy);
    return Send(verb, std::move(request), body, std::move(stop));
}

}  // namespace ulvar
