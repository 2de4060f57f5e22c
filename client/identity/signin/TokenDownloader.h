#pragma once

#include "client/core/Promise.h"
#include "client/core/WithoutSent.h"
#include "client/identity/signin/TokenStore.h"
#include "rules/protocol/WebCommands.h"

#include <stop_token>

namespace ulvar {

struct Credentials {
    QString UserName;
    QString Password;
};

/// Gets access tokens from the platform's token endpoint, in exchange for a proof of the user's identity, and stores
/// them. Each promise resolves with the access token, and is rejected with the reason, which never holds what was sent.
class TokenDownloader : public QObject {
public:
    static constexpr double SecondsOfRequest = 20;

    explicit TokenDownloader(TokenStore& store) : store_(store) {}

    /// The reason of a rejection when the token endpoint has decided nothing: it hasn't answered, or not as a token
    /// endpoint does. Trying again later may help.
    static QString Unreachable();

    Promise<QString> ByRefreshToken(std::stop_token stop = {});
    Promise<QString> ByUserNameAndPassword(const Credentials& credentials, std::stop_token stop = {});
    /// Takes the code with which the games service of an Android device vouches for its user.
    Promise<QString> ByAndroid(const QString& serverAuthCode, std::stop_token stop = {});
    /// Takes a ticket of the desktop store. The game's number in the store is read from the file steam_appid.txt.
    Promise<QString> BySteam(const QString& ticket, std::stop_token stop = {});
    Promise<QString> ByGameCenter(const AppleIdentityVerificationData& proof, std::stop_token stop = {});

private:
    using Fields = SentFields;

    Promise<QString> Download(const Fields& fields, std::stop_token stop);
    static Fields WithScope(Fields fields);
    bool FailsForGood(int status);

    TokenStore& store_;
};

}  // namespace ulvar
