/*
 * Answers web requests as the publisher's service, from memory. A request passes through
 * AnswerWeb, which records it and applies the faults, then through a replacement in Routes or
 * through AnswerRoute, which serves pictures and tokens directly and checks the bearer token
 * before it looks for a route. GiveToken and Issue fill the token maps that these checks read, and
 * handlers get an Ask with the parts of the address and the account behind the token. Cut picks
 * the page of a list for them.
 */
#include "tests/publisher/PublisherServer.h"

#include "publisher/core/AuthenticationTokens.h"
#include "publisher/core/PublisherAddress.h"

#include <QDateTime>
#include <QUuid>

namespace ulvar {

// games_ is declared after web_ and has to stay so, because Url() asks web_ for its port.
PublisherServer::PublisherServer(quint16 port) : web_(port), games_(MadeUpGames(Url() + "/pictures")) {
    web_.Answer = [this](const WebCall& call) { return AnswerWeb(call); };
    web_.RefuseWebSocket = [](const WebCall&) { return 404; };
    AddGameRoutes();
    AddAccountRoutes();
}

// Numbers start at 1001. The accounts are held by unique_ptr, so the returned reference stays
// valid when more are registered.
PublisherAccount& PublisherServer::Register(const QString& email, const QString& login, const QString& password) {
    PublisherAccount& account = *accounts_.emplace_back(std::make_unique<PublisherAccount>());
    account.Details.user_id = 1000 + static_cast<int>(accounts_.size());
    account.Details.email = email.toStdString();
    account.Details.login_name = login.toStdString();
    account.Details.features = {"news"};
    account.Password = password;
    return account;
}

QList<QByteArray> PublisherServer::RefreshTokens() const {
    QList<QByteArray> tokens;
    for (const auto& [token, user] : refreshTokens_) tokens += token;
    return tokens;
}

PublisherAccount* PublisherServer::Find(int user) {
    for (const auto& account : accounts_)
        if (account->Details.user_id == user) return account.get();
    return nullptr;
}

// Either name fits, in upper or lower case. Both fields have to be set, since they are
// dereferenced; Register does so.
PublisherAccount* PublisherServer::FindByName(const QString& emailOrLogin) {
    for (const auto& account : accounts_)
        for (const rest::Text& name : {account->Details.email, account->Details.login_name})
            if (emailOrLogin.compare(QString::fromStdString(*name), Qt::CaseInsensitive) == 0) return account.get();
    return nullptr;
}

std::optional<WebAnswer> PublisherServer::AnswerWeb(const WebCall& call) {
    const auto own = Routes.find(call.Path);
    // Whoever has silenced it can let it speak again.
    if (call.Path == "/faults" && own != Routes.end()) return own->second(call);
    Requests.push_back(call);
    if (Faults.Silent) return {};
    // Cut is a percentage: with 30, draws from 0 to 29 out of 0 to 99 are unlucky, and with 0 none
    // is. luck_ starts from a fixed seed, so the same requests in the same order meet the same
    // luck in each run.
    const auto isUnlucky = [&] { return static_cast<int>(luck_() % 100) < Faults.Cut; };
    if (isUnlucky()) return WebAnswer{.Status = 0};
    if (Faults.RefusesWith != 0) return WebAnswer{.Status = Faults.RefusesWith, .Body = "{}"};
    if (TalksNonsense) return WebAnswer{.Body = "<html>Please sign in to this network</html>", .Type = "text/html"};
    std::optional<WebAnswer> answer = own == Routes.end() ? AnswerRoute(call) : own->second(call);
    if (answer && Faults.Milliseconds > 0)
        answer->Milliseconds = static_cast<int>(luck_() % static_cast<unsigned>(Faults.Milliseconds));
    return answer;
}

WebAnswer PublisherServer::AnswerRoute(const WebCall& call) {
    if (call.Path.startsWith("/pictures/")) {
        const QByteArray picture = MadeUpPicture(call.Path.section('/', -1));
        return {.Status = picture.isEmpty() ? 404 : 200, .Body = picture, .Type = "image/png"};
    }
    // Has to come before the check below: a client that asks for its first token has none to show.
    if (call.Path == "/main/v2/oauth/token") return GiveToken(call);

    const auto token = tokens_.find(call.Bearer());
    // A token is already invalid in the second in which it expires, so with SecondsOfToken at 0 it
    // is refused from the start.
    if (token == tokens_.end() || token->second.ExpiresOn <= QDateTime::currentSecsSinceEpoch())
        return Refuse(401, "invalid_token", "The access token is not valid");
    for (const Route& route : routes_) {
        const QRegularExpressionMatch match = route.Path.match(call.Path);
        if (route.Verb != call.Verb || !match.hasMatch()) continue;
        // Find has nobody for -1, so a program's token leaves this null.
        PublisherAccount* const me = Find(token->second.User);
        if (route.NeedsPerson && !me) return Refuse(403, "insufficient_scope", "Somebody has to sign in for this");
        // QUrlQuery keeps a + as it is, while forms mean a space by it. The first captured text is
        // the whole path, so mid(1) leaves one part for each *.
        return route.Answer({call, match.capturedTexts().mid(1), QUrlQuery(QString(call.Query).replace('+', "%20")),
                             QJsonDocument::fromJson(call.Body), me});
    }
    return Refuse(404, "not_found", "There is nothing here");
}

void PublisherServer::On(const QByteArray& verb, const QString& route, Answer answer) {
    routes_.push_back({verb, QRegularExpression('^' + QString(route).replace("*", "([^/]+)") + '$'),
                       route.contains("/me"), std::move(answer)});
}

WebAnswer PublisherServer::GiveToken(const WebCall& call) {
    const QUrlQuery form(QString(call.Body).replace('+', "%20"));
    const auto field = [&](const char* name) { return form.queryItemValue(name, QUrl::FullyDecoded); };
    if (field("client_id") != DeveloperClientId || field("client_secret") != DeveloperClientSecret)
        return Refuse(401, "invalid_client", "This program is not known here");
    const QString grant = field("grant_type");
    if (grant == "client_credentials") return Issue(-1);
    if (grant == "refresh_token") {
        // Each serves once.
        const auto user = refreshTokens_.extract(field("refresh_token").toLatin1());
        return user ? Issue(user.mapped()) : Refuse(400, "invalid_grant", "The refresh token is not valid");
    }
    // An unknown grant, an unknown name and a wrong password all end in the same answer.
    const PublisherAccount* account = grant == "password" ? FindByName(field("username")) : nullptr;
    if (!account || account->Password != field("password"))
        return Refuse(400, "invalid_grant", "The login name or the password is wrong.");
    return Issue(account->Details.user_id);
}

// The lifetime is read here, so changing SecondsOfToken affects later tokens alone. A program gets
// no refresh token and has to ask with its secret again.
WebAnswer PublisherServer::Issue(int user) {
    const auto random = [] { return QUuid::createUuid().toByteArray(QUuid::Id128); };
    const bool isPerson = user >= 0;
    AuthenticationTokens tokens;
    tokens.access_token = random().toStdString();
    tokens.expires_in = SecondsOfToken;
    tokens.scope = isPerson ? "public private" : "public";
    tokens_[QByteArray::fromStdString(*tokens.access_token)] = {user,
                                                                QDateTime::currentSecsSinceEpoch() + SecondsOfToken};
    if (isPerson) {
        tokens.refresh_token = random().toStdString();
        refreshTokens_[QByteArray::fromStdString(*tokens.refresh_token)] = user;
    }
    return {.Body = QByteArray::fromStdString(ToJson(tokens))};
}

WebAnswer PublisherServer::Refuse(int status, const QString& error, const QString& description,
                                  const QJsonObject& details) {
    QJsonObject body{{"error", error}, {"status", status}, {"error_code", error}, {"error_description", description}};
    if (!details.isEmpty()) body["error_details"] = details;
    return {.Status = status, .Body = QJsonDocument(body).toJson(QJsonDocument::Compact)};
}

// With 45 entries, offset 20 and limit 20 it takes 20 to 39; prev starts at 0, next and last at
// 40. A missing or unreadable number counts as 0, which for the limit means the usual 20.
void PublisherServer::Cut(const Ask& ask, int size, int& total, rest::Links& links,
                          const std::function<void(int)>& take) const {
    constexpr int UsualLimit = 20;
    const int offset = std::max(0, ask.Field("offset").toInt());
    const int limit = ask.Field("limit").toInt() > 0 ? ask.Field("limit").toInt() : UsualLimit;
    const auto link = [&](int start) {
        // Starts from the request's own query, so filters such as category survive in the links.
        QUrlQuery query = ask.Query;
        query.removeQueryItem("offset");
        query.removeQueryItem("limit");
        query.addQueryItem("offset", QString::number(start));
        query.addQueryItem("limit", QString::number(limit));
        return (Url() + ask.Call.Path + '?' + query.toString(QUrl::FullyEncoded)).toStdString();
    };
    for (int index = offset; index < std::min(size, offset + limit); index++) take(index);
    total = size;
    links.first = link(0);
    // Rounds down to the start of a page. Without the - 1, 40 entries would link to an empty page
    // at 40; with it, 39 / 20 * 20 gives 20. An empty list gives 0.
    links.last = link(std::max(0, size - 1) / limit * limit);
    if (offset + limit < size) links.next = link(offset + limit);
    if (offset > 0) links.prev = link(std::max(0, offset - limit));
}

}  // namespace ulvar
