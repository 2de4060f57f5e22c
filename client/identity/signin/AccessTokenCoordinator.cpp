#include "client/identity/signin/AccessTokenCoordinator.h"

#include "client/core/Db.h"

namespace ulvar {

Promise<QString> AccessTokenCoordinator::GetToken(std::stop_token stop) {
    if (pending_) return *pending_;
    const Deferred<QString> token;
    pending_ = token;
    token.Always([this] { pending_.reset(); });
    try {
        Retrieve(token, stop);
    } catch (const std::exception& error) {
        Db::LogException("signing in", std::current_exception());
        token.Reject(QString::fromUtf8(error.what()));
    }
    return token;
}

void AccessTokenCoordinator::Retrieve(const Deferred<QString>& token, const std::stop_token& stop) {
    if (const std::optional<QString> stored = store_.AccessToken()) {
        // A device that no longer vouches for its user outweighs a good token.
        strategy_.SilentPlatformLogin(stop).Done([=] { token.Resolve(*stored); }).Fail([=](const QString& error) {
            token.Reject(error);
        });
        return;
    }
    tokens_.ByRefreshToken(stop)
        .Done([=](const QString& refreshed) { token.Resolve(refreshed); })
        .Fail([=, this, generation = store_.Generation()] {
            // Nobody is asked who they are because they have just signed out.
            if (generation == store_.Generation()) EndLike(strategy_.Login(stop), token);
        });
}

void AccessTokenCoordinator::SignOut() {
    if (const auto pending = std::exchange(pending_, {})) pending->Reject("Signed out.");
}

}  // namespace ulvar
