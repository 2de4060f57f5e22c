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

/// Asks the games service who its user is, and with `withCode` also for the code that the platform needs. A request
/// that the service has granted before isn't repeated.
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
