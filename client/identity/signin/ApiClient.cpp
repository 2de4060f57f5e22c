#include "client/identity/signin/ApiClient.h"

#include "client/core/Options.h"

#include <QJsonDocument>

namespace ulvar {

Promise<WebAnswer> ApiClient::Send(const IHalvexApiCommandV2& command, const std::string& json, std::stop_token stop) {
    QNetworkRequest request(
        QUrl(Options<ConnectionOptions>().IdentitySettings.AccountApi + QString::fromStdString(command.Command())));
    request.setHeader(QNetworkRequest::ContentTypeHeader, "application/json; charset=UTF-8");
    switch (command.HttpVerb()) {
    case HttpVerb::GET: return web_.SendSecret("GET", request, {}, std::move(stop));
    case HttpVerb::POST: return web_.SendSecret("POST", request, QByteArray::fromStdString(json), std::move(stop));
    case HttpVerb::PUT: return web_.SendSecret("PUT", request, QByteArray::fromStdString(json), std::move(stop));
    }
    const QString verb = QString::number(static_cast<int>(command.HttpVerb()));
    return Rejected(WebAnswer{.Error = "Unknown httpmethod: " + verb});
}

ProblemDetails ApiClient::ProblemOf(const WebAnswer& answer) {
    const QJsonObject said = QJsonDocument::fromJson(answer.Body).object();
    if (said.isEmpty()) return {.Status = answer.Status, .Title = answer.Error.toStdString()};

    ProblemDetails problem;
    for (auto member = said.begin(); member != said.end(); ++member) {
        const QString name = member.key().toLower();
        const auto text = [&] { return member->isString() ? Text(member->toString().toStdString()) : Text(); };
        if (name == "status") {
            problem.Status = member->toInt();
        } else if (name == "title") {
            problem.Title = text();
        } else if (name == "details") {
            problem.Details = text();
        } else {
            problem.Extensions[member.key()] = member->toVariant();
        }
    }
    return problem;
}

}  // namespace ulvar
