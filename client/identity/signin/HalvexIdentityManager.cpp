#include "client/identity/signin/HalvexIdentityManager.h"

#include "client/core/Options.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Options.h"
#include "client/ports/online/Platform.h"
#include "client/ports/publisher/Account.h"

namespace ulvar {

namespace {

bool HasPlatform() { return !Options<ConnectionOptions>().IdentitySettings.TokenEndpoint.trimmed().isEmpty(); }

}  // namespace

Promise<QString> HalvexIdentityManager::RegisterOrLogin() {
    credentials_.AskAgain();
    if (!HasPlatform() && !std::exchange(hasToldThatOffline_, true))
        ports::NotificationsManager::Instance().NewNotification(Translate("Account/NoPlatform"));
    return RegisterOrLoginByItself();
}

Promise<QString> HalvexIdentityManager::RegisterOrLoginByItself() {
    if (!HasPlatform()) return Rejected(Translate("Account/NoPlatform"));
    const Deferred<QString> outcome;
    ports::ParentalGateManager::ShowIfNecessary([=, this] {
        try {
            login_.Login().Done([=] { outcome.Resolve("Success"); }).Fail([=](const QString& error) {
                outcome.Reject(error);
            });
        } catch (const std::exception& error) {
            Db::LogException("signing in", std::current_exception());
            outcome.Reject(QString::fromUtf8(error.what()));
        }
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
    store_.SaveToken({.AccessToken = "invalid", .ExpiresOn = FrameLoop::UtcNow() + TimeSpan::FromMinutes(24 * 60)});
}

void HalvexIdentityManager::Logout() {
    // Nobody asks who they are just because they have left.
    credentials_.cancel();
    login_.Logout();
    ports::Platform::Instance().Logout();
    ports::ProfileRepo::Instance().Logout();
    if (ParameterHolder::IsVorlesk) ports::OAuthGate::Instance().LogOut();
}

}  // namespace ulvar
