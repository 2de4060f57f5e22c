#pragma once

#include "client/identity/signin/LoginStrategy.h"
#include "client/identity/signin/TokenDownloader.h"
#include "client/ports/identity/People.h"

namespace ulvar {

/// Signs in with the account of the Android device's games service.
class AndroidLoginStrategy : public ILoginStrategy {
public:
    AndroidLoginStrategy(ports::GamesService& service, TokenDownloader& tokens) : service_(service), tokens_(tokens) {}
    void Logout() override { service_.SignOut(); }
    Promise<QString> Login(std::stop_token stop) override;
    Promise<QString> SilentPlatformLogin(std::stop_token stop) override { return Authenticate(false, stop); }

private:
    /// The last request that the games service has granted: none, the user alone, or the user with a code for the
    /// platform.
    enum class Authenticated { No, WithoutCode, WithCode };

    Promise<QString> Authenticate(bool withCode, const std::stop_token& stop);

    ports::GamesService& service_;
    TokenDownloader& tokens_;
    Authenticated authenticated_ = Authenticated::No;
};

}  // namespace ulvar
