#include "client/identity/signin/HalvexIdentityManager.h"

#include "client/core/Options.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Options.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Platform.h"
#include "client/ports/online/PushedMessages.h"
#include "client/ports/publisher/Account.h"

namespace ulvar {

Promise<QString> HalvexIdentityManager::RegisterOrLogin() {
    credentials_.AskAgain();
    if (!HasPlatform() && !std::exchange(hasToldThatOffline_, true))
        ports::NotificationsManager::Instance().NewNotification(Translate("Account/NoPlatform"));
    const bool isNobodyHere = DeviceOwner().IsEmpty();
    return RegisterOrLoginByItself().Done([isNobodyHere] {
        // At its start, the menu had nobody to fetch anything for.
        if (isNobodyHere) ports::MenuScreenManager::Instance().SignIn();
    });
}

Promise<QString> HalvexIdentityManager::RegisterOrLoginByItself() {
    if (!HasPlatform()) return Rejected(Translate("Account/NoPlatform"));
    const Deferred<QString> outcome;
    ports::ParentalGateManager::ShowIfNecessary([=, this] {
        login_.Login().Fail([=](const QString& error) { outcome.Reject(error); }).Done([=, this] {
            const Guid account = store_.Account();
            // Once a token has been refused, anybody can sign in.
            if (!account_.IsEmpty() && !account.IsEmpty() && account != account_) ForgetAccount();
            // Whoever signs in late has no start of the menu that fetches the profile first.
            if (!account.IsEmpty()) SetHalvexId(account);
            outcome.Resolve("Success");
        });
    });
    return outcome;
}

Promise<QString> HalvexIdentityManager::AccessToken() {
    const Deferred<QString> token;
    RegisterOrLoginByItself().Fail([=](const QString& error) { token.Reject(error); }).Done([=, this] {
        EndLike(coordinator_.GetToken(), token);
    });
    return token;
}

void HalvexIdentityManager::InvalidateAccessToken() {
    const DateTime tomorrow = FrameLoop::UtcNow() + TimeSpan::FromMinutes(24 * 60);
    store_.SaveToken({.AccessToken = "invalid", .ExpiresOn = tomorrow, .HalvexId = store_.Account()});
}

void HalvexIdentityManager::Logout() {
    // Nobody asks who they are just because they have left.
    credentials_.cancel();
    account_ = {};
    login_.Logout();
    ports::Platform::Instance().Logout();
    if (HasPublisher()) ports::OAuthGate::Instance().LogOut();
    ForgetAccount();
    ports::LoadingBlockerManager::Instance().HideBlock();
}

void HalvexIdentityManager::ForgetAccount() {
    ports::ProfileRepo::Instance().Logout();
    ports::LPManager::Instance().HandleMessage(ports::SignedOut(), false);
    ports::YesNoActionPanelManager::Instance().Hide();
    ports::NotificationsManager::Instance().Clear();
}

}  // namespace ulvar
