#pragma once

#include "client/identity/signin/AccessTokenCoordinator.h"
#include "client/identity/signin/InfoPanelManager.h"

namespace ulvar {

class LoginManager {
public:
    LoginManager(TokenStore& store, AccessTokenCoordinator& coordinator, ILoginStrategy& strategy,
                 InfoPanelManager& info)
        : store_(store), coordinator_(coordinator), strategy_(strategy), info_(info) {}

    /// Resolves when the user is signed in; the value of a rejection says why not. Concurrent calls share one sign-in,
    /// and only the first call's `stop` ends it.
    Promise<QString> Login(std::stop_token stop = {});
    void Logout();

private:
    void Settle(const Deferred<QString>& outcome, const QString& error);

    TokenStore& store_;
    AccessTokenCoordinator& coordinator_;
    ILoginStrategy& strategy_;
    InfoPanelManager& info_;
    std::optional<Deferred<QString>> pending_;
};

}  // namespace ulvar
