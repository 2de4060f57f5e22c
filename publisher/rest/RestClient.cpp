/*
 * Carries a request to the publisher's service and hands the answer or an error to the callback
 * `take`. SendWithToken waits until the gate has an access token and then calls Exchange, while
 * SendAtOnce and the loaders of further pages in the header call Exchange directly. Exchange
 * checks the address, builds headers and body, writes the log and sorts the answer into no
 * response, success or failure. Decoding happens afterwards, inside the `take` that the header's
 * Read supplies, and Unreadable makes the error for replies that can't be decoded there.
 */
#include "publisher/rest/RestClient.h"

#include "client/core/Options.h"
#include "publisher/core/Introduction.h"
#include "publisher/core/OAuthGate.h"
#include "publisher/core/PublisherLog.h"

#include <QPointer>
#include <QUrl>

namespace ulvar {

namespace {

/// Parts of the names of what is personal in requests. The log leaves the device inside bug reports.
const QStringList Personal{"name",    "mail",    "avatar",    "birthday", "gender",
                           "zipcode", "country", "time_zone", "coppa",    "partner_user"};

QJsonObject DetailsOf(const rest::RestRequest& request) {
    return {{"url", Options<PublisherOptions>().GetApiBaseUrl() + request.Route},
            {"method", QString::fromLatin1(request.Verb)}};
}

/// The access token and the texts in the body of a request.
SentFields FieldsOf(const rest::RestRequest& request, const std::string& token) {
    SentFields fields{{"access_token", QString::fromStdString(token)}};
    // Held in a variable because object() returns by value, and begin() and end() must belong to
    // the same object. A GET has no body, so only the token is listed.
    const QJsonObject body = request.Body.object();
    for (auto field = body.begin(); field != body.end(); ++field)
        fields.emplace_back(field.key().toUtf8(), field->toString());
    return fields;
}

/// Whether the address belongs to the publisher's service. Only then may an access token be sent there: addresses of
/// further pages come from replies.
bool IsOfService(const QUrl& url) {
    const QUrl service(Options<PublisherOptions>().GetApiBaseUrl());
    // Fills in the default port, so that an https address with an explicit :443 equals one without
    // a port.
    const auto port = [](const QUrl& address) { return address.port(address.scheme() == "https" ? 443 : 80); };
    return url.scheme() == service.scheme() && url.host() == service.host() && port(url) == port(service);
}

}  // namespace

QString RestClient::BaseUrl() { return Options<PublisherOptions>().GetApiBaseUrl(); }

// Keeps the status of the answer, so IsAnswered() holds for this error, unlike for "No response",
// whose status stays -1.
rest::WebError RestClient::Unreadable(const rest::RestRequest& request, const JsonError& problem,
                                      const WebReply& answer) {
    PublisherLog::WriteException(problem, "Endpoint" + request.LogSuffix + ".receiver");
    return {.error = "Undecodable reply", .status = answer.Status};
}

void RestClient::SendWithToken(const rest::RestRequest& request, const QObject* owner, const Take& take) {
    // A QPointer is null both for a deleted owner and for one that was never given, so `isOwned`
    // remembers which case applies.
    const auto isWanted = [isOwned = owner != nullptr, owner = QPointer(owner)] { return !isOwned || owner; };
    // The handlers copy `request` and `take`, since signing in may outlast the caller's objects.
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
    const QString module = "Endpoint" + request.LogSuffix;
    QJsonObject details = DetailsOf(request);
    // Comes before the token is put into a header, since `url` may be a link from a reply.
    if (!IsOfService(url)) {
        PublisherLog::Write(Severity::Error, module + ".sender", "The next page lies elsewhere", details);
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
    details["parameters"] = PublisherLog::Dump(request.Body, Personal);
    PublisherLog::Write(Severity::Info, module + ".sender", "Sending Request", details);
    ports::Web::Instance().Send(sent).Always(this, [=, this](const WebReply& answer) mutable {
        if (answer.Status == 0) {
            details["error"] = answer.Error;
            PublisherLog::Write(Severity::Error, module + ".receiver", "No response", details);
            const rest::WebError error{.error = "No response"};
            return take(answer, &error);
        }
        details.remove("parameters");
        details["http_status"] = QString::number(answer.Status);
        // Integer division makes 200 to 299 a success: 204 / 100 is 2, but 304 / 100 is 3. An
        // answer with an error text counts as a failure even with such a status.
        if (answer.Status / 100 == 2 && answer.Error.isEmpty()) {
            // The answer itself isn't logged, because it may contain private data.
            details["result"] = QString::number(answer.Body.size()) + " bytes";
            PublisherLog::Write(Severity::Info, module + ".receiver", "Request Success", details);
            return take(answer, nullptr);
        }
        constexpr int Unauthorized = 401;
        // Passes the token that was sent, as the gate may hold another by now. The request isn't
        // repeated here; `take` still gets the error.
        if (answer.Status == Unauthorized) gate_.TokenRefused(token);
        const rest::WebError error = rest::WebError::From(answer.Status, answer.Body.toStdString());
        error.Describe(details, FieldsOf(request, token));
        PublisherLog::Write(Severity::Error, module + ".receiver", "Request Failure", details);
        take(answer, &error);
    });
}

}  // namespace ulvar
