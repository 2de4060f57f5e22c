#pragma once

#include "client/identity/signin/ApiClient.h"
#include "client/identity/signin/CredentialsPanelManager.h"
#include "client/identity/signin/LoginStrategy.h"
#include "client/identity/signin/TokenDownloader.h"

namespace ulvar {

/// Stands in for a way to sign in that this build doesn't have. Every sign-in is rejected with the reason.
class MissingLoginStrategy : public ILoginStrategy {
public:
    explicit MissingLoginStrategy(QString reason) : reason_(std::move(reason)) {}
    void Logout() override {}
    Promise<QString> Login(std::stop_token) override { return Rejected(reason_); }
    Promise<QString> SilentPlatformLogin(std::stop_token) override { return Rejected(reason_); }

private:
    QString reason_;
};

class EmailLoginStrategy : public ILoginStrategy {
public:
    EmailLoginStrategy(CredentialsPanelManager& panel, TokenDownloader& tokens) : panel_(panel), tokens_(tokens) {}
    void Logout() override {}
    Promise<QString> Login(std::stop_token stop) override;
    Promise<QString> SilentPlatformLogin(std::stop_token) override { return Resolved(QString()); }

private:
    void SignIn(const Deferred<QString>& token, const std::stop_token& stop, const Promise<Credentials>& typed);

    CredentialsPanelManager& panel_;
    TokenDownloader& tokens_;
};

/// Signs in with a new account that the platform makes. It lasts until the user signs out or the program ends.
class AlwaysNewUserEmailLoginStrategy : public ILoginStrategy {
public:
    AlwaysNewUserEmailLoginStrategy(ApiClient& accounts, TokenDownloader& tokens)
        : accounts_(accounts), tokens_(tokens) {}
    void Logout() override { credentials_ = {}; }
    Promise<QString> Login(std::stop_token stop) override;
    Promise<QString> SilentPlatformLogin(std::stop_token) override { return Resolved(QString()); }

private:
    ApiClient& accounts_;
    TokenDownloader& tokens_;
    Credentials credentials_;
};

/// The sign-in on desktops. The options choose between e-mail, a new account and the store, at the first sign-in and
/// again after each sign-out.
class SteamOrEmailLoginStrategy : public ILoginStrategy {
public:
    SteamOrEmailLoginStrategy(CredentialsPanelManager& panel, ApiClient& accounts, TokenDownloader& tokens)
        : email_(panel, tokens), newUser_(accounts, tokens) {}
    void Logout() override;
    Promise<QString> Login(std::stop_token stop) override { return Selected().Login(std::move(stop)); }
    Promise<QString> SilentPlatformLogin(std::stop_token stop) override {
        return Selected().SilentPlatformLogin(std::move(stop));
    }

private:
    ILoginStrategy& Selected();

    EmailLoginStrategy email_;
    AlwaysNewUserEmailLoginStrategy newUser_;
    MissingLoginStrategy steam_{"Steam is disabled by DISABLESTEAMWORKS."};
    ILoginStrategy* selected_ = nullptr;
};

}  // namespace ulvar
