#pragma once

#include "client/core/ProtectedKey.h"
#include "client/ports/publisher/Account.h"
#include "publisher/core/AuthenticationTokens.h"
#include "publisher/rest/RestCall.h"
#include "publisher/rest/User.h"

#include <map>

namespace ulvar {

/// Fetches and keeps the tokens for the publisher's service: the program's own, and that of the person who has signed
/// in. One request for each is on its way at a time, and everybody who waits hears of its end in the order in which
/// they have asked.
///
/// A person's sign-in outlives the program, locked up so that nobody else can use it.
class OAuthGate : public QObject, public ports::OAuthGate {
    Q_OBJECT

public:
    /// Resolves when `AccessToken` is good for such requests, at once if it is already. For a person's token people may
    /// be asked to sign in.
    Promise<rest::WebError> GetAccessToken(TokenKind kind);
    /// The person's, if it is valid and does for such a request, else the program's. Empty when there is none.
    std::string AccessToken(TokenKind kind) const;
    /// The service no longer takes it, whatever date it bears: the next request gets another one.
    void TokenRefused(const std::string& accessToken);

    /// What asks people who they are. It ends with `SignIn` or `GiveUp`.
    void SetSSOHandler(std::function<void()> ask) { ask_ = std::move(ask); }
    /// Resolves when the person is signed in and known.
    Promise<rest::WebError> SignIn(const QString& login, const QString& password);
    void GiveUp();
    /// People have thought better of it, and will be asked again: a late answer signs nobody in.
    void StopSignIn() { ++attempt_; }
    void LogOut() override;

    bool IsSignedIn() const { return private_.has_value(); }
    /// Whether somebody is signed in, or can be without a question.
    bool RemembersSomebody() { return !RefreshToken().isEmpty(); }
    /// Whoever has signed in, once the service has told.
    const std::optional<rest::User>& UserDetails() const { return user_; }

Q_SIGNALS:
    /// Somebody has signed in or out.
    void personChanged();

private:
    using Fields = std::vector<std::pair<const char*, QString>>;
    using TokenReply = rest::RestReply<AuthenticationTokens>;
    using UserReply = rest::RestReply<rest::User>;

    void FetchPublicToken();
    void FetchPrivateToken();
    void Ask();
    static Promise<UserReply> AskWhoHas(const AuthenticationTokens& tokens);
    void Keep(const AuthenticationTokens& tokens);
    /// The person's token is there.
    void Welcome(const UserReply& details);
    void End(TokenKind kind, const std::optional<rest::WebError>& error);
    Promise<TokenReply> RequestTokens(const QString& grant, const Fields& secrets);

    QString RefreshToken();
    void StoreRefreshToken();
    /// Nobody is signed in any more, nor at the next start.
    void Forget();

    std::optional<AuthenticationTokens> public_;
    std::optional<AuthenticationTokens> private_;
    std::optional<rest::User> user_;
    /// Those who wait, while there are any.
    std::map<TokenKind, Deferred<rest::WebError>> waiting_;
    std::function<void()> ask_;
    ProtectedKey key_;
    /// Answers for somebody who has left meanwhile count for nobody.
    int person_ = 0;
    /// The same for a sign-in that people have left.
    int attempt_ = 0;
};

}  // namespace ulvar
