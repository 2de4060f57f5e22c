#pragma once

#include "client/identity/signin/LoginStrategy.h"
#include "client/identity/signin/TokenDownloader.h"

namespace ulvar {

/// Gets the access token: from the store, from the platform for the refresh token, or by asking the user to sign in.
class AccessTokenCoordinator {
public:
    AccessTokenCoordinator(TokenStore& store, TokenDownloader& tokens, ILoginStrategy& strategy)
        : store_(store), tokens_(tokens), strategy_(strategy) {}

    /// Resolves with the access token; the value of a rejection says why. Concurrent calls share one promise, because a
    /// refresh token is good for one exchange.
    Promise<QString> GetToken(std::stop_token stop = {});
    /// Rejects and stops the request for a token that is under way.
    void SignOut();

private:
    void Retrieve(const Deferred<QString>& token, const std::stop_token& stop);

    TokenStore& store_;
    TokenDownloader& tokens_;
    ILoginStrategy& strategy_;
    std::optional<Deferred<QString>> pending_;
    std::stop_source stop_;
};

}  // namespace ulvar
