#include "client/identity/signin/AccessTokenCoordinator.h"

#include "client/core/Db.h"

namespace ulvar {

Promise<QString> AccessTokenCoordinator::GetToken(std::stop_token stop) {
    if (pending_) return *pending_;
    const Deferred<QString> token;
    pending_ = token;
    stop_ = std::stop_source();
    token.Always([this] {
        pending_.reset();
        // A token that comes after the user has cancelled is not kept.
        stop_.request_stop();
    });
    const auto stopToo = [own = stop_]() mutable { own.request_stop(); };
    token.Always([link = std::make_shared<std::stop_callback<std::function<void()>>>(stop, stopToo)] {});
    store_.Open().Always(&store_, [=, this, ended = stop_.get_token()] {
        try {
            Retrieve(token, ended);
        } catch (const std::exception& error) {
            Db::LogException("signing in", std::current_exception());
            token.Reject(QString::fromUtf8(error.what()));
        }
    });
    return token;
}

void AccessTokenCoordinator::Retrieve(const Deferred<QString>& token, const std::stop_token& stop) {
    if (const std::optional<QString> stored = store_.AccessToken()) {
        // The stored token counts only while the device still vouches for its user.
        strategy_.SilentPlatformLogin(stop).Done([=] { token.Resolve(*stored); }).Fail([=](const QString& error) {
            token.Reject(error);
        });
        return;
    }
    tokens_.ByRefreshToken(stop)
        .Done([=](const QString& refreshed) { token.Resolve(refreshed); })
        .Fail([=, this](const QString& error) {
            // The user isn't asked to sign in after a sign-out, or while the platform is out of reach.
            const bool isLater = stop.stop_requested() || error == TokenDownloader::Unreachable();
            isLater ? void(token.Reject(error)) : EndLike(strategy_.Login(stop), token);
        });
}

void AccessTokenCoordinator::SignOut() {
    if (const auto pending = std::exchange(pending_, {})) pending->Reject("Signed out.");
}

}  // namespace ulvar
