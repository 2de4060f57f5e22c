#pragma once

#include "publisher/rest/Achievements.h"
#include "publisher/rest/Contacts.h"
#include "publisher/rest/Leaderboards.h"
#include "publisher/rest/User.h"
#include "tests/platform/PlatformServer.h"
#include "tests/publisher/MadeUpGames.h"

#include <QRegularExpression>
#include <QUrlQuery>

namespace ulvar {

/// An account of the publisher, with all that belongs to it.
struct PublisherAccount {
    rest::User Details;
    QString Password;
    std::vector<rest::BuddyOrIgnored> Buddies;
    std::vector<rest::BuddyOrIgnored> Ignored;
    std::vector<rest::Award> Awards;
    /// By the name of the game.
    QJsonObject GameData;
    /// By the end of the route: GAME/LEADERBOARD/PERIOD.
    std::map<QString, rest::LeaderboardScore> Scores;
};

/// The publisher's service on this machine, with made-up games and accounts. It knows the client that
/// `UsePublisherAt` sets, and forgets everything at the end.
///
///     PublisherServer publisher;
///     publisher.Register("mira@example.org", "mira_k", "s3cret");
///     UsePublisherAt(publisher.Host());
class PublisherServer : public QObject {
public:
    explicit PublisherServer(quint16 port = 0);

    QString Host() const { return "localhost:" + QString::number(web_.Port()); }
    QString Url() const { return "http://" + Host(); }

    /// Those that concern requests over the web.
    ulvar::Faults Faults;
    /// 1: it answers with the page of some proxy.
    int TalksNonsense = 0;
    int SecondsOfToken = 3600;
    /// Answers in the place of whatever did, by route without query.
    std::map<QString, std::function<std::optional<WebAnswer>(const WebCall& call)>> Routes;

    /// All requests since the start.
    std::vector<WebCall> Requests;
    std::function<void(const QString& email, const QString& text)> OnEmail = [](const QString&, const QString&) {};

    PublisherAccount& Register(const QString& email, const QString& login, const QString& password);
    QList<QByteArray> RefreshTokens() const;
    /// Everybody has to sign in anew.
    void ForgetRefreshTokens() { refreshTokens_.clear(); }

private:
    /// A request for one of the routes, with the parts of its address that differ.
    struct Ask {
        const WebCall& Call;
        QStringList Parts;
        QUrlQuery Query;
        QJsonDocument Body;
        /// Whoever has signed in, for their own routes.
        PublisherAccount* Me = nullptr;

        QString Field(const char* name) const { return Query.queryItemValue(name, QUrl::FullyDecoded); }
    };
    using Answer = std::function<WebAnswer(const Ask& ask)>;
    struct Issued {
        /// -1 for a program's token.
        int User;
        qint64 ExpiresOn;
    };

    /// In the route, * stands for any part; "me" needs somebody who has signed in.
    void On(const QByteArray& verb, const QString& route, Answer answer);
    void AddAccountRoutes();
    void AddGameRoutes();

    std::optional<WebAnswer> AnswerWeb(const WebCall& call);
    WebAnswer AnswerRoute(const WebCall& call);
    WebAnswer GiveToken(const WebCall& call);
    WebAnswer Issue(int user);
    PublisherAccount* Find(int user);
    PublisherAccount* FindByName(const QString& emailOrLogin);

    WebAnswer SignUp(const Ask& ask);
    WebAnswer Search(const Ask& ask);
    WebAnswer ResetPassword(PublisherAccount& account);
    WebAnswer ChangeAwards(const Ask& ask);
    WebAnswer Publish(const Ask& ask);

    template <class Data>
    static WebAnswer Reply(Data data) {
        return {.Body = R"({"error":false,"status":200,)" +
                        QByteArray::fromStdString(ToJson(rest::Envelope<Data>{std::move(data)})).sliced(1)};
    }
    static WebAnswer Done() { return {.Body = R"({"error":false,"status":200,"data":{}})"}; }
    static WebAnswer Refuse(int status, const QString& error, const QString& description,
                            const QJsonObject& details = {});

    /// The part of the list that was asked for, with the addresses of the others.
    template <class Data, class T>
    WebAnswer PageOf(const Ask& ask, const std::vector<T>& all, std::vector<T> Data::*part, Data data = {}) {
        Cut(ask, static_cast<int>(all.size()), data.total, data._links,
            [&](int index) { (data.*part).push_back(all[static_cast<std::size_t>(index)]); });
        return Reply(std::move(data));
    }
    void Cut(const Ask& ask, int size, int& total, rest::Links& links, const std::function<void(int)>& take) const;

    struct Route {
        QByteArray Verb;
        QRegularExpression Path;
        bool NeedsPerson;
        ulvar::PublisherServer::Answer Answer;
    };

    WebServer web_;
    std::vector<Route> routes_;
    std::vector<MadeUpGame> games_;
    std::vector<std::unique_ptr<PublisherAccount>> accounts_;
    std::map<QByteArray, Issued> tokens_;
    std::map<QByteArray, int> refreshTokens_;
    std::mt19937 luck_{1};
};

}  // namespace ulvar
