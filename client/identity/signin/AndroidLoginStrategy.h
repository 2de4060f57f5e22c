#pragma once

#include "client/identity/signin/LoginStrategy.h"
#include "client/identity/signin/TokenDownloader.h"
#include "client/ports/identity/People.h"

namespace ulvar {

/// Lets the device's games service vouch for its user.
class AndroidLoginStrategy : public ILoginStrategy {
public:
    AndroidLoginStrategy(ports::GamesService& service, TokenDownloader& tokens) : service_(service), tokens_(tokens) {}
    void Logout() override { service_.SignOut(); }
    Promise<QString> Login(std::stop_token stop) override;
    Promise<QString> SilentPlatformLogin(std::stop_token stop) override { return Authenticate(false, stop); }

private:
    /// What the service has been asked for, successfully.
    enum class Authenticated { No, WithoutCode, WithCode };

    Promise<QString> Authenticate(bool withCode, const std::stop_token& stop);

    ports::GamesService& service_;
    TokenDownloader& tokens_;
    Authenticated authenticated_ = Authenticated::No;
};

}  // namespace ulvar
