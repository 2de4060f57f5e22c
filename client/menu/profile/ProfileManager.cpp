#include "client/menu/profile/ProfileManager.h"

#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Options.h"
#include "client/ports/online/Calls.h"

namespace ulvar {

ProfileManager::ProfileManager() { connect(&friendship_, &FriendButtonsManager::done, this, &ProfileManager::Open); }

// Who is shown

int ProfileManager::Ask() {
    isLoading_ = true;
    hasFailed_ = false;
    Q_EMIT changed();
    return ++request_;
}

void ProfileManager::Fail(int request) {
    if (request != request_) return;
    isLoading_ = false;
    hasFailed_ = profile_.HalvexId.IsEmpty();
    Q_EMIT changed();
}

void ProfileManager::Open() {
    // Whoever comes from elsewhere doesn't want to see the person shown last.
    if (tweener_.Current() != "Enter" && !isOwn_) profile_ = {};
    const int request = Ask();
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        .Fail(this, [=, this] { Fail(request); })
        .Done(this, [=, this] {
            ports::ProfileRepo::Instance()
                .MyProfile()
                .Fail(this, [=, this] { Fail(request); })
                .Done(this, [=, this](const HalvexAccountInfo& own) {
                    if (request == request_) Init(own, true, true, false, Tab::None);
                });
        });
}

void ProfileManager::OpenPerson(const Guid& id, Tab tab) {
    ports::SoundManager::Instance().Play("Click");
    const int request = Ask();
    ports::ProfileRepo::Instance()
        .Profile(id)
        .Fail(this,
              [=, this] {
                  Fail(request);
                  ports::NotificationsManager::Instance().NewNotification(Translate("Profile/NotLoaded"));
              })
        .Done(this, [=, this](const HalvexAccountInfo& profile) {
            ports::ProfileRepo::Instance().MyFriends().Always(this, [=, this] {
                if (request != request_) return;
                const std::optional<FriendInfo> known = ports::ProfileRepo::Instance().Find(id);
                const bool isOwn = id == ports::HalvexIdentityManager::Instance().HalvexId();
                Init(profile, isOwn, !known && !isOwn, known && !known->AcceptedSelf, tab);
            });
        });
}

void ProfileManager::Init(const HalvexAccountInfo& profile, bool isOwn, bool canAddFriend, bool acceptRejectFriend,
                          Tab tab) {
    using enum FriendButtonsManager::Relation;
    request_++;
    isLoading_ = false;
    if (profile.HalvexId.IsEmpty()) {
        // The account is gone. When it is the user's, nobody is signed in any more.
        if (isOwn) return LogoutClicked();
        ports::NotificationsManager::Instance().NewNotification(Translate("Profile/NotLoaded"));
        Q_EMIT changed();
        return;
    }
    showing_++;
    hasFailed_ = false;
    profile_ = profile;
    isOwn_ = isOwn;
    if (tab != Tab::None) tab_ = tab;
    friendship_.Show({.HalvexAccountID = profile.HalvexId,
                      .DisplayName = profile.DisplayName,
                      .GamesInfo = profile.GamesInfo,
                      .AvatarElements = profile.AvatarElements,
                      .AvatarRank = profile.AvatarRank,
                      .ProfilePicUrl = profile.ProfilePicUrl},
                     isOwn                ? None
                     : acceptRejectFriend ? AsksUser
                     : canAddFriend       ? Stranger
                                          : Friend);
    Q_EMIT changed();
    Q_EMIT shown();
}

void ProfileManager::openPerson(const QString& id) {
    if (const auto person = Guid::Parse(id.toStdString())) OpenPerson(*person);
}

void ProfileManager::chooseTab(int tab) {
    ports::SoundManager::Instance().Play("Click");
    tab_ = static_cast<Tab>(tab);
    Q_EMIT changed();
    Q_EMIT tabOpened(tab);
}

// The account

void ProfileManager::showAccount() { ports::AccountManagementManager::Instance().Show(); }

void ProfileManager::LogoutClicked() {
    ports::SoundManager::Instance().Play("Click");
    ports::HalvexIdentityManager::Instance().Logout();
    Prefs().SetString("VorlUser", "null");
    profile_ = {};
    request_++;
    showing_++;
    ports::MenuScreenManager::Instance().PlayClicked();
    Q_EMIT changed();
}

void ProfileManager::DeleteProfile() {
    const auto ask = [](const char* question) {
        return ports::YesNoActionPanelManager::Instance().Show(Translate(question));
    };
    ask("Profile/DeleteAccount").Done(this, [=, this](bool yes) {
        if (!yes) return;
        ask("Profile/ReallyDeleteAccount").Done(this, [this](bool really) {
            if (really) Delete();
        });
    });
}

void ProfileManager::Delete() {
    const auto fail = [] { ports::NotificationsManager::Instance().NewNotification(Translate("Profile/NotDeleted")); };
    ports::Platform::Instance()
        .Call(SocialCalls::DeleteAccount)
        .Fail(this, fail)
        .Done(this, [=, this](const BoolSignal& isDeleted) { isDeleted.Value ? LogoutClicked() : fail(); });
}

}  // namespace ulvar
