#pragma once

#include "client/identity/signin/LoginStrategy.h"
#include "client/identity/signin/TokenDownloader.h"

#include <functional>

namespace ulvar {

/// The games service of an Android device. Here there is none.
class GamesService {
public:
    virtual ~GamesService() = default;
    /// Whether it is there. With a server auth code, the platform can ask the service who its user is.
    virtual bool Activate(bool withServerAuthCode) { return false; }
    /// May ask people. `done` hears "Success", or the name of what is wrong.
    virtual void Authenticate(std::function<void(const QString& status)> done) { done("Failed"); }
    virtual QString GetServerAuthCode() { return {}; }
    virtual void SignOut() {}
};

/// Lets the device's games service vouch for its user.
class AndroidLoginStrategy : public ILoginStrategy {
public:
    AndroidLoginStrategy(GamesService& service, TokenDownloader& tokens) : service_(service), tokens_(tokens) {}
    void Logout() override { service_.SignOut(); }
    Promise<QString> Login(std::stop_token stop) override;
    Promise<QString> SilentPlatformLogin(std::stop_token stop) override { return Authenticate(false, stop); }

private:
    /// What the service has been asked for, successfully.
    enum class Authenticated { No, WithoutCode, WithCode };

    Promise<QString> Authenticate(bool withCode, const std::stop_token& stop);

    GamesService& service_;
    TokenDownloader& tokens_;
    Authenticated authenticated_ = Authenticated::No;
};

}  // namespace ulvar
