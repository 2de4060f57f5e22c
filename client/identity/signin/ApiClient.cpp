#include "client/identity/signin/ApiClient.h"

#include "client/core/Db.h"
#include "client/core/Options.h"
#include "client/identity/signin/TokenDownloader.h"

#include <QJsonDocument>

namespace ulvar {

Promise<WebReply> ApiClient::Send(const IHalvexApiCommandV2& command, const std::string& json) {
    WebRequest request{
        .Url = Options<ConnectionOptions>().IdentitySettings.AccountApi + QString::fromStdString(command.Command()),
        .Headers = {{"Content-Type", "application/json; charset=UTF-8"}}};
    switch (command.HttpVerb()) {
    case HttpVerb::GET: return ports::Web::Instance().Send(request);
    case HttpVerb::POST: request.Verb = "POST"; break;
    case HttpVerb::PUT: request.Verb = "PUT"; break;
    default: return Rejected(WebReply{.Error = "Unknown httpmethod."});
    }
    request.Body = QByteArray::fromStdString(json);
    return ports::Web::Instance().Send(request);
}

ProblemDetails ApiClient::ProblemOf(const WebReply& reply) {
    const QJsonObject said = QJsonDocument::fromJson(reply.Body).object();
    if (said.isEmpty()) return {.Status = reply.Status, .Title = Undecided(reply.Error)};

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

std::string ApiClient::Undecided(const QString& why) {
    Db::Log("The account service has decided nothing: " + why);
    return TokenDownloader::Unreachable().toStdString();
}

}  // namespace ulvar
