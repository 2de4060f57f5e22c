#pragma once

#include "client/core/ProtectedKey.h"
#include "client/core/Visit.h"
#include "client/core/WithoutSent.h"
#include "client/ports/publisher/Account.h"
#include "publisher/core/AuthenticationTokens.h"
#include "publisher/rest/RestCall.h"
#include "publisher/rest/User.h"

#include <map>

namespace ulvar {

/// Fetches and keeps the access tokens for the publisher's service: one for the program, and one for the signed-in
/// user. Only one request for each token is sent at a time; all callers that wait for it share its result.
///
/// The sign-in is stored for the next start, encrypted so that only this user on this machine can use it.
class OAuthGate : public QObject, public ports::OAuthGate {
    Q_OBJECT

public:
    /// Resolves when `AccessToken` returns a valid token of this kind, or at once if it does already. For the user's
    /// token, the user may be asked to sign in.
    Promise<rest::WebError> GetAccessToken(TokenKind kind);
    /// The token for requests of this kind: the user's if valid, otherwise the program's. Empty when there is none.
    std::string AccessToken(TokenKind kind) const;
    /// Called when the service has refused a token although its time isn't over. The next request fetches a new one.
    void TokenRefused(const std::string& accessToken);

    /// Sets the function that asks the user to sign in. It must lead to a call of `SignIn` or `GiveUp`.
    void SetSSOHandler(std::function<void()> ask) { ask_ = std::move(ask); }
    /// Signs in to an account. Resolves when the tokens and the details of the account have arrived.
    Promise<rest::WebError> SignIn(const QString& login, const QString& password);
    void GiveUp();
    /// Drops the sign-in that is waiting for an answer, because the user has gone back to an earlier step.
    void StopSignIn() { ++attempt_; }
    void LogOut() override;

    bool IsSignedIn() const { return private_.has_value(); }
    /// Whether a user is signed in, or can be signed in without a question.
    bool RemembersSomebody() { return !RefreshToken().isEmpty(); }
    /// The details of the signed-in account, if the service has sent them.
    const std::optional<rest::User>& UserDetails() const { return user_; }

Q_SIGNALS:
    /// The user has signed in or out.
    void personChanged();

private:
    using Fields = SentFields;
    using TokenReply = rest::RestReply<AuthenticationTokens>;
    using UserReply = rest::RestReply<rest::User>;

    void FetchPublicToken();
    void FetchPrivateToken();
    void Ask();
    static Promise<UserReply> AskWhoHas(const AuthenticationTokens& tokens);
    void Keep(const AuthenticationTokens& tokens);
    /// Completes a sign-in after its tokens have been stored.
    void Welcome(const UserReply& details);
    void End(TokenKind kind, const std::optional<rest::WebError>& error);
    Promise<TokenReply> RequestTokens(const QString& grant, const Fields& secrets);

    QString RefreshToken();
    void StoreRefreshToken();
    /// Signs the user out and deletes the stored sign-in.
    void Forget();

    std::optional<AuthenticationTokens> public_;
    std::optional<AuthenticationTokens> private_;
    std::optional<rest::User> user_;
    /// The callers that wait for a token of each kind.
    std::map<TokenKind, Deferred<rest::WebError>> waiting_;
    std::function<void()> ask_;
    ProtectedKey key_;
    /// Begins with each sign-out. Answers that were requested before are dropped.
    Visit person_;
    /// Grows when the user leaves a sign-in. Answers to that sign-in are dropped.
    int attempt_ = 0;
};

}  // namespace ulvar
