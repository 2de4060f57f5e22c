#include "client/identity/signin/LoginManager.h"

#include "client/core/Options.h"
#include "client/core/Texts.h"

namespace ulvar {

Promise<QString> LoginManager::Login(std::stop_token stop) {
    if (pending_) return *pending_;
    const Deferred<QString> outcome;
    pending_ = outcome;
    outcome.Always([this] { pending_.reset(); });
    coordinator_.GetToken(std::move(stop))
        .Done([=, this] { Settle(outcome, {}); })
        .Fail([=, this](const QString& error) { Settle(outcome, error.isEmpty() ? "Unknown error." : error); });
    return outcome;
}

void LoginManager::Settle(const Deferred<QString>& outcome, const QString& error) {
    const auto settle = [=] { error.isEmpty() ? outcome.Resolve() : outcome.Reject(error); };
    if (!Options<LoginOptions>().DebugMode || outcome.IsFulfilled()) return settle();
    info_.Show(error.isEmpty() ? Translate("Account/SignedIn") : error).Done(settle);
}

void LoginManager::Logout() {
    strategy_.Logout();
    store_.Clear();
    if (const auto pending = std::exchange(pending_, {})) pending->Reject("Signed out.");
    coordinator_.SignOut();
}

}  // namespace ulvar
