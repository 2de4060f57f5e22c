#include "client/identity/signin/AndroidLoginStrategy.h"

#include "client/core/Db.h"

namespace ulvar {

Promise<QString> AndroidLoginStrategy::Login(std::stop_token stop) {
    const Deferred<QString> token;
    Authenticate(true, stop).Fail([token](const QString& error) { token.Reject(error); }).Done([=, this] {
        EndLike(tokens_.ByAndroid(service_.GetServerAuthCode(), stop), token);
    });
    return token;
}

/// A service that was only asked who its user is has no code, so for one it is asked again.
Promise<QString> AndroidLoginStrategy::Authenticate(bool withCode, const std::stop_token& stop) {
    const Authenticated wanted = withCode ? Authenticated::WithCode : Authenticated::WithoutCode;
    if (authenticated_ >= wanted) return Resolved(QString());

    const Deferred<QString> outcome;
    EndWhenStopped(outcome, stop);
    try {
        if (!service_.Activate(withCode)) {
            outcome.Reject("PlayGamesPlatform.Activate failed and returned null.");
            return outcome;
        }
        service_.Authenticate([=, this](const QString& status) {
            if (status != "Success") {
                outcome.Reject("PlayGamesPlatform.Authenticate failed: " + status);
                return;
            }
            authenticated_ = std::max(authenticated_, wanted);
            outcome.Resolve();
        });
    } catch (const std::exception& error) {
        outcome.Reject(QString::fromUtf8(error.what()));
    }
    return outcome;
}

}  // namespace ulvar
