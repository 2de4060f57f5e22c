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

    Guid HalvexId() const override { return id_; }
    void SetHalvexId(const Guid& id) override { id_ = account_ = id; }
    Guid DeviceOwner() const override { return account_.IsEmpty() ? store_.Account() : account_; }
    QString GamePrefix() const override { return prefix_; }
    void SetGamePrefix(const QString& prefix) override { prefix_ = prefix; }

    Promise<QString> RegisterOrLogin() override;
    Promise<QString> RegisterOrLoginByItself() override;
    Promise<QString> AccessToken() override;
    bool CheckAccessTokenValid() const override { return store_.AccessToken().has_value(); }
    void TokenRefused() override { store_.Clear(); }
    void InvalidateAccessToken() override;
    void Logout() override;

private:
    /// What is remembered, shown or counted of the account goes with it.
    static void ForgetAccount();

    TokenStore& store_;
    AccessTokenCoordinator& coordinator_;
    LoginManager& login_;
    CredentialsPanelManager& credentials_;
    Guid id_ = Guid::NewGuid();
    /// Nobody's before somebody has signed in.
    Guid account_;
    QString prefix_;
    bool hasToldThatOffline_ = false;
};

}  // namespace ulvar
