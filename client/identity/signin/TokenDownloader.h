#pragma once

#include "client/core/Promise.h"
#include "client/identity/signin/TokenStore.h"
#include "rules/protocol/WebCommands.h"

#include <stop_token>
#include <vector>

namespace ulvar {

/// What people type to sign in.
struct Credentials {
    QString UserName;
    QString Password;
};

/// Exchanges a proof of who somebody is for a token, which it stores, unless it has been stopped. Each promise resolves
/// with the access token, and is rejected with the reason, in which nothing stands that was sent.
class TokenDownloader : public QObject {
public:
    static constexpr double SecondsOfRequest = 20;

    explicit TokenDownloader(TokenStore& store) : store_(store) {}

    /// The reason when the platform has not decided: nobody has answered, or not as a token endpoint does. Trying again
    /// later may help.
    static QString Unreachable();

    Promise<QString> ByRefreshToken(std::stop_token stop = {});
    Promise<QString> ByUserNameAndPassword(const Credentials& credentials, std::stop_token stop = {});
    /// The code with which the games service of an Android device vouches for its user.
    Promise<QString> ByAndroid(const QString& serverAuthCode, std::stop_token stop = {});
    /// The ticket of the desktop store. The game's number there stands in the file steam_appid.txt beside the program.
    Promise<QString> BySteam(const QString& ticket, std::stop_token stop = {});
    Promise<QString> ByGameCenter(const AppleIdentityVerificationData& proof, std::stop_token stop = {});

private:
    /// Names and values, in the order in which they are sent.
    using Fields = std::vector<std::pair<QByteArray, QString>>;

    Promise<QString> Download(const Fields& fields, std::stop_token stop);
    static Fields WithScope(Fields fields);

    TokenStore& store_;
};

}  // namespace ulvar
