#pragma once

#include "client/identity/signin/CredentialsPanelManager.h"
#include "client/identity/signin/LoginManager.h"
#include "client/ports/identity/People.h"

namespace ulvar {

class HalvexIdentityManager : public ports::HalvexIdentityManager {
public:
    HalvexIdentityManager(TokenStore& store, AccessTokenCoordinator& coordinator, LoginManager& login,
                          CredentialsPanelManager& credentials)
        : store_(store), coordinator_(coordinator), login_(login), credentials_(credentials) {}

    Guid HalvexId() const override;
    void SetHalvexId(const Guid& id) override { id_ = id; }

    Promise<QString> RegisterOrLogin() override;
    Promise<QString> RegisterOrLoginByItself() override;
    void AskAgainForCall() override {
        // A guest signs in only where that is offered.
        if (!account_.IsEmpty()) credentials_.AskAgainAfterPress();
    }
    void StopAsking() override { credentials_.cancel(); }
    Promise<QString> AccessToken() override;
    bool CheckAccessTokenValid() const override { return store_.AccessToken().has_value(); }
    void TokenRefused() override { coordinator_.TokenRefused(); }
    void ForgetSignIn() override { store_.Clear(); }
    void InvalidateAccessToken() override;
    void Logout() override;

private:
    /// Makes `account` the one that is signed in; empty for none. Clears everything that belongs to the account before,
    /// and leads to the first page. Only a guest who signs in stays on the page.
    void ChangeAccount(const Guid& account);

    TokenStore& store_;
    AccessTokenCoordinator& coordinator_;
    LoginManager& login_;
    CredentialsPanelManager& credentials_;
    /// The account that the stored token belongs to, also after the platform has refused the token.
    Guid account_;
    /// The account's id in the user's profile; empty until the profile has been loaded.
    Guid id_;
    bool hasToldThatOffline_ = false;
};

}  // namespace ulvar
