/*
 * Tries four ways to sign in through a store, against a platform server of its own and with
 * pretended stores whose answer the caller picks. Each way gives a promise of a token, and the
 * server then tells whose token it is. Amazon answers through signals instead, which settle a
 * deferred that is replaced for each attempt. The options point to the server before the clients
 * declared after it are made.
 */
#pragma once

#include "client/core/Manager.h"
#include "client/core/Options.h"
#include "client/identity/signin/AndroidLoginStrategy.h"
#include "client/identity/signin/LoginWithAmazonAuthManager.h"
#include "client/online/web/WebClient.h"
#include "client/online/web/WebServiceHelper.h"
#include "tests/platform/PlatformServer.h"

#include <QtQml/qqmlregistration.h>
#include <QTemporaryDir>

namespace ulvar {

/// A platform for as long as this lives. What people have stored of the real one stays as it is.
struct OwnPlatform {
    OwnPlatform() {
        // The members below are initialised before this body runs, so they already hold the old
        // options when these lines overwrite them.
        Options<ConnectionOptions>().IdentitySettings = {
            .TokenEndpoint = Server.Url() + "/connect/token", .ClientId = "gallery", .AccountApi = Server.Url()};
        Options<LoginOptions>().AlwaysNewUser = true;
    }
    // Runs while the server still exists, as members go only after the body.
    ~OwnPlatform() {
        Options<ConnectionOptions>() = connection_;
        Options<LoginOptions>() = login_;
    }

    PlatformServer Server;

private:
    const ConnectionOptions connection_ = Options<ConnectionOptions>();
    const LoginOptions login_ = Options<LoginOptions>();
};

/// None of them is on this device. All give the same answer.
struct PretendedStores : ports::GamesService, AmazonAuthorization {
    // QML passes these as numbers: 0 vouches, 1 is cancelled, 2 fails.
    enum Answer { Vouches, IsCancelled, Fails };
    Answer Given = Vouches;

    bool Activate(bool) override { return true; }
    void Authenticate(std::function<void(const QString&)> done) override {
        // Answers within the call, not later, so the answer has to be chosen before a sign-in
        // starts.
        done(Given == Vouches ? "Success" : Given == IsCancelled ? "Canceled" : "NetworkError");
    }
    QString GetServerAuthCode() override { return "code"; }

    void Authorize(const QStringList&, Listener listener) override { Tell(listener); }
    void GetToken(const QStringList&, Listener listener) override { Tell(listener); }
    // Serves both steps at Amazon, so a store that refuses does so at the first one.
    void Tell(const Listener& listener) const {
        if (Given == Vouches) return listener.OnSuccess("token");
        Given == IsCancelled ? listener.OnCancel() : listener.OnError("The store is closed");
    }
};

/// Signs in with somebody's account at a store.
class StoreSample : public Manager {
    Q_OBJECT
    QML_ELEMENT
    Q_PROPERTY(QStringList stores READ Stores CONSTANT)
    /// By store.
    Q_PROPERTY(QVariantMap outcomes MEMBER outcomes_ NOTIFY changed)

public:
    StoreSample() {
        using Amazon = LoginWithAmazonAuthManager;
        // Looks the deferred up when a signal comes, and thus settles the one of the current
        // attempt.
        const auto refuse = [this](const QString& error) { amazonToken_.Reject(error); };
        connect(&amazon_, &Amazon::loginOnCancel, this, [=] { refuse("Cancelled"); });
        connect(&amazon_, &Amazon::loginOnFailure, this, refuse);
        connect(&amazon_, &Amazon::getTokenOnCancel, this, [=] { refuse("Cancelled"); });
        connect(&amazon_, &Amazon::getTokenOnFailure, this, refuse);
        connect(&amazon_, &Amazon::getTokenOnSuccess, this, [this](const QString& token) { ExchangeAtAmazon(token); });
    }

    // The map sorts its keys, so Amazon comes before Android whatever the order below.
    QStringList Stores() const { return ways_.keys(); }
    Q_INVOKABLE void signIn(const QString& store, int answer) {
        kits_.Given = static_cast<PretendedStores::Answer>(answer);
        const auto tell = [this, store](const QString& outcome) {
            outcomes_[store] = outcome;
            Q_EMIT changed();
        };
        // Comes before the way is started, which may settle at once; afterwards it would cover the
        // outcome.
        tell("...");
        // The name must be one of Stores(): for another the map gives an empty function, and
        // calling that throws.
        ways_[store]().Fail(this, tell).Done(this, [=, this](const QString& token) {
            const Guid account = platform_.Server.People.FindToken(token.toUtf8())->Account;
            tell("Signed in as " + QString::fromStdString(platform_.Server.ProfileOf(account).DisplayName.value()));
        });
    }

private:
    Promise<QString> ByAndroid() {
        // One that has vouched for its user is not asked again.
        android_.emplace(kits_, tokens_);
        return android_->Login({});
    }
    Promise<QString> ByAmazon() {
        // Replaced before Authorize, whose signals may already settle it.
        amazonToken_ = {};
        amazon_.Logout();
        amazon_.Authorize();
        // After a refusal no token is asked for; the login signals have rejected the deferred by
        // themselves.
        if (amazon_.IsAuthed()) amazon_.GetToken();
        return amazonToken_;
    }
    // What Amazon gives is only a proof. The platform exchanges it for a token of its own, and
    // that one settles the attempt. The call goes out unauthorised, as nobody is signed in yet.
    void ExchangeAtAmazon(const QString& proof) {
        RegisterOrLoginUserWithAmazonApiCommand command;
        command.Token = proof.toStdString();
        using End = ApiReplyWrapper<TokenApiReply>;
        commands_.ApiCall<TokenApiReply>(command, {.Authorised = false})
            .Fail(this, [this](const End& end) { amazonToken_.Reject(QString::fromStdString(*end.ClientError)); })
            .Done(this, [this](const End& end) {
                amazonToken_.Resolve(QString::fromStdString(*end.Reply->TokenInfo->AccessToken));
            });
    }
    Promise<QString> BySteam() {
        // The store lays the game's number beside the program.
        const QTemporaryDir folder;
        // The current folder belongs to the whole process, so it is changed for this one call only
        // and put back before the temporary folder is deleted at the end.
        const QString before = QDir::currentPath();
        QDir::setCurrent(folder.path());
        QFile number("steam_appid.txt");
        if (number.open(QFile::WriteOnly)) number.write("1");
        // Closing writes out what is still buffered; before that, a reader might find the file
        // empty.
        number.close();
        const Promise<QString> token = tokens_.BySteam("ticket");
        QDir::setCurrent(before);
        return token;
    }
    /// For stores that the client never asks by itself.
    Promise<QString> IfVouched(const std::function<Promise<QString>()>& exchange) const {
        if (kits_.Given == PretendedStores::Vouches) return exchange();
        return Rejected(QString(kits_.Given == PretendedStores::IsCancelled ? "Cancelled" : "The store is closed"));
    }

    // Declared first and so destroyed last: the old options return only when all clients below are
    // gone.
    OwnPlatform platform_;
    WebClient web_;
    WebServiceHelper commands_;
    TokenStore store_;
    TokenDownloader tokens_{store_};
    PretendedStores kits_;
    std::optional<AndroidLoginStrategy> android_;
    LoginWithAmazonAuthManager amazon_{kits_};
    Deferred<QString> amazonToken_;
    const QMap<QString, std::function<Promise<QString>()>> ways_{
        {"Android", [this] { return ByAndroid(); }},
        {"Amazon", [this] { return ByAmazon(); }},
        {"Game Center", [this] { return IfVouched([this] { return tokens_.ByGameCenter({.PlayerId = "player"}); }); }},
        {"Steam", [this] { return IfVouched([this] { return BySteam(); }); }}};
    QVariantMap outcomes_;
};

}  // namespace ulvar
