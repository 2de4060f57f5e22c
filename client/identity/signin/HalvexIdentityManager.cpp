#include "client/identity/signin/HalvexIdentityManager.h"

#include "client/core/Options.h"
#include "client/core/Texts.h"
#include "client/foundation/dialogs/Message.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Options.h"
#include "client/ports/menu/Start.h"
#include "client/ports/online/Platform.h"
#include "client/ports/online/PushedMessages.h"
#include "client/ports/publisher/Account.h"

namespace ulvar {

Guid HalvexIdentityManager::HalvexId() const {
    if (!id_.IsEmpty()) return id_;
    return account_.IsEmpty() ? store_.Owner() : account_;
}

Promise<QString> HalvexIdentityManager::RegisterOrLogin() {
    credentials_.AskAgain();
    if (!HasPlatform() && !std::exchange(hasToldThatOffline_, true)) ShowNotice(Translate("Account/NoPlatform"));
    return RegisterOrLoginByItself();
}

Promise<QString> HalvexIdentityManager::RegisterOrLoginByItself() {
    if (!HasPlatform()) return Rejected(Translate("Account/NoPlatform"));
    // The sign-in may put another account's token into the store, so the present owner is noted first.
    if (account_.IsEmpty()) account_ = store_.Owner();
    const Deferred<QString> outcome;
    ports::ParentalGateManager::ShowIfNecessary([=, this] {
        login_.Login().Fail([=](const QString& error) { outcome.Reject(error); }).Done([=, this] {
            if (const Guid account = store_.Owner(); !account.IsEmpty() && account != account_) {
                ChangeAccount(account);
                ports::MenuScreenManager::Instance().SignIn();
            }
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
    store_.SaveToken({.AccessToken = "invalid", .ExpiresOn = tomorrow, .HalvexId = store_.Owner()});
}

void HalvexIdentityManager::Logout() {
    // After a sign-out the panel to sign in doesn't open by itself.
    credentials_.cancel();
    login_.Logout();
    ChangeAccount({});
    ports::LoadingBlockerManager::Instance().HideBlock();
}

void HalvexIdentityManager::ChangeAccount(const Guid& account) {
    const bool wasGuest = account_.IsEmpty() && !account.IsEmpty();
    // A fast game would begin without the player.
    ports::MatchmakingSelectManager& queues = ports::MatchmakingSelectManager::Instance();
    if (queues.Awaited().IsFast && ports::Platform::Instance().IsOnline()) queues.SetFastQueue(false);
    account_ = account;
    id_ = {};
    ports::Platform::Instance().Logout();
    ports::ProfileRepo::Instance().Logout();
    ports::LPManager::Instance().HandleMessage(ports::SignedOut(wasGuest), false);
    ports::YesNoActionPanelManager::Instance().Hide();
    ports::NotificationsManager::Instance().Clear();
    // A guest who signs in goes on with what needed the account.
    if (wasGuest) return;
    if (HasPublisher()) ports::OAuthGate::Instance().LogOut();
    ports::MenuScreenManager& menu = ports::MenuScreenManager::Instance();
    if (menu.Shown()) menu.PlayClicked();
}

}  // namespace ulvar
