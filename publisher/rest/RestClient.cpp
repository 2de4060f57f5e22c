#include "publisher/rest/RestClient.h"

#include "client/core/Options.h"
#include "client/core/WithoutSent.h"
#include "publisher/core/Introduction.h"
#include "publisher/core/OAuthGate.h"

#include <QPointer>
#include <QUrl>

namespace ulvar {

namespace {

/// The request for the log, without its query, which may contain what the user has typed.
QString LogNameOf(const rest::RestRequest& request) {
    return QString::fromLatin1(request.Verb) + ' ' + request.Route.section('?', 0, 0);
}

/// The texts in the body of a request.
SentFields FieldsOf(const rest::RestRequest& request) {
    SentFields fields;
    const QJsonObject body = request.Body.object();
    for (auto field = body.begin(); field != body.end(); ++field)
        fields.emplace_back(field.key().toUtf8(), field->toString());
    return fields;
}

/// Whether the address belongs to the publisher's service. Only then may an access token be sent there: addresses of
/// further pages come from replies.
bool IsOfService(const QUrl& url) {
    const QUrl service(Options<PublisherOptions>().GetApiBaseUrl());
    const auto port = [](const QUrl& address) { return address.port(address.scheme() == "https" ? 443 : 80); };
    return url.scheme() == service.scheme() && url.host() == service.host() && port(url) == port(service);
}

}  // namespace

QString RestClient::BaseUrl() { return Options<PublisherOptions>().GetApiBaseUrl(); }

rest::WebError RestClient::Unreadable(const rest::RestRequest& request, const WebReply& answer) {
    // The answer itself isn't logged, because it may contain private data.
    Db::LogError("The answer to " + LogNameOf(request) + " cannot be read");
    return {.error = "Undecodable reply", .status = answer.Status};
}

void RestClient::SendWithToken(const rest::RestRequest& request, const QObject* owner, const Take& take) {
    const auto isWanted = [isOwned = owner != nullptr, owner = QPointer(owner)] { return !isOwned || owner; };
    gate_.GetAccessToken(request.Token)
        .Done(this,
              [=, this] {
                  if (isWanted()) Exchange(request, BaseUrl() + request.Route, TokenFor(request), take);
              })
        .Fail(this, [=](const rest::WebError& error) { take({}, &error); });
}

std::string RestClient::TokenFor(const rest::RestRequest& request) const { return gate_.AccessToken(request.Token); }

void RestClient::Exchange(const rest::RestRequest& request, const QString& url, const std::string& token,
                          const Take& take) {
    const QString name = LogNameOf(request);
    if (!IsOfService(url)) {
        Db::LogError("A page after " + name + " lies elsewhere and is not asked for");
        const rest::WebError elsewhere{.error = "Foreign address"};
        return take({}, &elsewhere);
    }
    WebRequest sent{.Url = url,
                    .Verb = request.Verb,
                    .Headers = {{"User-Agent", Introduction::UserAgent()}},
                    .Seconds = SecondsOfRequest,
                    .PinnedKeys = Options<PublisherOptions>().RestAPIPinPublicKeys};
    if (!token.empty()) sent.Headers.emplace_back("Authorization", "bearer " + QByteArray::fromStdString(token));
    if (request.Verb != "GET") {
        sent.Headers.emplace_back("Cache-Control", "no-cache");
        sent.Headers.emplace_back("Content-Type", "application/json; charset=UTF-8");
        sent.Body = request.Body.toJson(QJsonDocument::Compact);
    }
    Db::Log("Sends " + name + ", " + QString::number(sent.Body.size()) + " bytes");
    ports::Web::Instance().Send(sent).Always(this, [=, this](const WebReply& answer) {
        const QString end = name + ": " + QString::number(answer.Status) + ", ";
        if (answer.Status / 100 == 2 && answer.Error.isEmpty()) {
            Db::Log(end + QString::number(answer.Body.size()) + " bytes");
            return take(answer, nullptr);
        }
        constexpr int Unauthorized = 401;
        if (answer.Status == Unauthorized) gate_.TokenRefused(token);
        const rest::WebError error = answer.Status == 0
                                         ? rest::WebError{.error = "No response"}
                                         : rest::WebError::From(answer.Status, answer.Body.toStdString());
        Db::LogError(end + answer.Error + ' ' + error.ForLog(FieldsOf(request)));
        take(answer, &error);
    });
}

}  // namespace ulvar
