#pragma once

#include "client/identity/signin/LoginStrategy.h"
#include "client/identity/signin/TokenDownloader.h"

#include <cmath>

namespace ulvar {

/// Gets the access token: from the store, from the platform for the refresh token, or by asking the user to sign in.
///
/// A platform in trouble may refuse anybody. So while the user is asked, the refresh token is tried again every half a
/// minute. When it works, the question closes by itself, unless the user has begun to answer it in the last minutes.
class AccessTokenCoordinator {
public:
    static constexpr double SecondsBetweenRenewals = 30;

    AccessTokenCoordinator(TokenStore& store, TokenDownloader& tokens, ILoginStrategy& strategy);

    /// Resolves with the access token; the value of a rejection says why. Concurrent calls share one promise, because a
    /// refresh token is good for one exchange.
    Promise<QString> GetToken(std::stop_token stop = {});
    /// Called when the platform has refused the access token. The next call renews it. If the renewed token is refused
    /// soon, too, the user is asked, but not once more before having pressed anything.
    void TokenRefused();
    /// Rejects and stops the request for a token that is under way.
    void SignOut();

private:
    void Retrieve(const Deferred<QString>& token, const std::stop_token& stop);
    void Ask(const Deferred<QString>& token, const std::stop_token& stop);
    void RenewMeanwhile(const Deferred<QString>& token, const std::stop_token& stop);
    bool IsTyping() const;

    TokenStore& store_;
    TokenDownloader& tokens_;
    ILoginStrategy& strategy_;
    std::optional<Deferred<QString>> pending_;
    std::stop_source stop_;
    /// When the user has pressed anything last; never, if not since the last question.
    double pressed_ = 0;
    double refused_ = -HUGE_VAL;
    /// Whether the platform has refused a fresh token.
    bool mustAsk_ = false;
};

}  // namespace ulvar
