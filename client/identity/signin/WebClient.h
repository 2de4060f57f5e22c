#pragma once

#include "client/core/Promise.h"

#include <QNetworkAccessManager>
#include <stop_token>

namespace ulvar {

/// What became of a web request.
struct WebAnswer {
    /// 0 when no answer came.
    int Status = 0;
    QByteArray Body;
    /// Why the request failed; without what it carried.
    QString Error;
};

/// Sends web requests, each of which ends: with success, or rejected after a refusal, a silence of 30 s, an answer that
/// is far too long, or a stop.
class WebClient : public QObject {
public:
    Promise<WebAnswer> Get(const QNetworkRequest& request) { return Send("GET", request); }
    Promise<WebAnswer> Send(const QByteArray& verb, QNetworkRequest request, const QByteArray& body = {},
                            std::stop_token stop = {});
    /// With something that only the server may read: it goes to no address that is not encrypted, and to no other one
    /// than this.
    Promise<WebAnswer> SendSecret(const QByteArray& verb, QNetworkRequest request, const QByteArray& body,
                                  std::stop_token stop);

private:
    QNetworkAccessManager network_;
};

}  // namespace ulvar
