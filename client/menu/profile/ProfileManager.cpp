#include "client/menu/profile/ProfileManager.h"

#include "client/commands/core/Lifecycle.h"
#include "client/commands/core/MessageManager.h"
#include "client/commands/lifecycle/OntoScreen.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/elements/AvatarKeys.h"
#include "client/elements/PlayerNames.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/dialogs/SignInFailure.h"
#include "client/menu/people/Friendships.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/identity/People.h"
#include "client/ports/menu/Lobby.h"
#include "client/ports/menu/Options.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/stage/Pause.h"

namespace ulvar {

namespace {

void SignOut(const Promise<>& sent = Lifecycle::SendNotesAndPlans()) {
    const MessageManager* port = MessageManager::InstanceOrNull();
    const bool isTurnOnItsWay = port && std::holds_alternative<TurnOnItsWay>(port->LastTurn);
    ports::HalvexIdentityManager::Instance().Logout();
    Prefs().SetString(pref::PublishersUser, "null");
    // Nobody sends it any more.
    if (isTurnOnItsWay) ShowNotice(Translate("Notifications/TurnUncertain"));
    if (!sent.IsResolved()) ShowNotice(Translate("Notes/NotKept"));
}

}  // namespace

ProfileManager::ProfileManager() {
    connect(&friendship_, &FriendButtonsManager::done, this, &ProfileManager::Open);
    // The platform may have made a change although its answer was lost.
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(this, [this](const ports::LineIsBack&) {
        ports::ProfileRepo::Instance().MyProfile().Done(
            Anywhere(), [this](const HalvexAccountInfo& own) { own.HalvexId.IsEmpty() ? SignOut() : TakeAvatar(own); });
    });
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) { Forget(); });
}

// The shown player

void ProfileManager::Ask() {
    question_.Begin();
    isLoading_ = true;
    problem_.clear();
    Q_EMIT changed();
}

void ProfileManager::Fail(const QString& problem) {
    isLoading_ = false;
    // The page keeps a person whose buttons may just have done their work.
    friendship_.Show(Friendships::PersonOf(profile_));
    IsKnown() ? ShowNotice(problem) : void(problem_ = problem);
    Q_EMIT changed();
}

void ProfileManager::Forget() {
    profile_ = {};
    isRenaming_ = false;
    tab_ = Tab::Profile;
    Q_EMIT changed();
}

void ProfileManager::Open() {
    Ask();
    ports::HalvexIdentityManager::Instance()
        .RegisterOrLogin()
        .Fail(question_, [this](const QString& why) { Fail(WhyNotSignedIn(why, "Account/NotSignedIn")); })
        .Done(question_, [this] {
            ports::ProfileRepo::Instance()
                .MyProfile()
                .Fail(question_, [this] { Fail(Translate("Profile/NotLoaded")); })
                .Done(question_, [this](const HalvexAccountInfo& own) {
                    if (!own.HalvexId.IsEmpty()) return Show(own);
                    // The account has been deleted.
                    isLoading_ = false;
                    SignOut();
                });
        });
}

void ProfileManager::OpenPerson(const Guid& id) {
    Ask();
    const auto fail = [this] { Fail(Translate("Profile/NotLoaded")); };
    ports::ProfileRepo::Instance()
        .Profile(id)
        .Fail(question_, fail)
        .Done(question_, [=, this](const HalvexAccountInfo& profile) {
            if (profile.HalvexId.IsEmpty()) return fail();
            // The friends tell what can be done about the person.
            ports::ProfileRepo::Instance().MyFriends().Always(question_, [=, this] {
                tab_ = Tab::Profile;
                Show(profile);
            });
        });
}

void ProfileManager::Show(const HalvexAccountInfo& profile) {
    // A question about the same player stays open when the profile is loaded anew.
    if (profile.HalvexId != profile_.HalvexId) BeginVisit();
    isLoading_ = false;
    Take(profile);
    isOwn_ = profile.HalvexId == OwnId();
    friendship_.Show(Friendships::PersonOf(profile));
    Q_EMIT changed();
    Q_EMIT shown();
    ports::MenuScreenManager::Instance().CountFriendRequests();
}

void ProfileManager::Take(const HalvexAccountInfo& profile) {
    // The user can go on with typing a new name. If the account has another name than before, the renaming has
    // succeeded, and only the answer was lost.
    const bool hasSucceeded = isNameSent_ && profile.DisplayName != profile_.DisplayName;
    isRenaming_ &= profile.HalvexId == profile_.HalvexId && !hasSucceeded;
    profile_ = profile;
}

Person ProfileManager::Described() const {
    Person person = Person::From(profile_);
    const auto add = [&](const char* kind, const Text& picture) {
        const QString name = ToQString(picture).trimmed();
        if (!name.isEmpty() && AvatarKeys::first(person.Elements, kind).isEmpty())
            person.Elements += QString(kind) + "s/" + name;
    };
    add("corner", profile_.CornerPicUrl);
    add("badge", profile_.BadgePicUrl);
    return person;
}

void ProfileManager::openPerson(const QString& id) {
    const Guid person = Guid::Parse(id.toStdString()).value_or(Guid::Empty);
    if (!person.IsEmpty()) OpenPerson(person);
}

void ProfileManager::chooseTab(int tab) {
    tab_ = static_cast<Tab>(tab);
    Q_EMIT changed();
    Q_EMIT tabOpened(tab);
}

// The name

namespace {

void Explain(const char* problem) {
    ports::SoundManager::Instance().Play("Error");
    ShowMessage(UnlessLost(Translate(problem)));
}

/// Why the user has got another name than the wanted one. Empty if it is the same.
QString WhyOther(const QString& wanted, const SetDisplayNameAnswerSignal& answer) {
    if (!answer.NameChanged) return {};
    const bool isShortened = wanted.startsWith(ToQString(answer.DisplayName));
    return Translate(isShortened ? "Profile/NameShortened" : "Profile/NameAltered")
        .arg(NameInSentence(answer.DisplayName));
}

}  // namespace

void ProfileManager::SetRenaming(bool isRenaming) {
    isRenaming_ = isRenaming;
    Q_EMIT changed();
}

void ProfileManager::rename(const QString& name) {
    const QString wanted = name.simplified();
    if (!isOwn_ || wanted.isEmpty() || wanted == Described().Name) return keepName();
    isNameSent_ = true;
    const auto deed =
        ports::Platform::Instance().Call(SocialCalls::SetDisplayName, {wanted.toStdString(), profile_.ProfilePicUrl});
    NameOnItsWay = wanted.toStdString();
    deed.Always(Anywhere(), [this, sent = NameOnItsWay] {
        if (NameOnItsWay == sent) NameOnItsWay.reset();
    });
    const auto leave = [=, this] {
        Open();
        deed.Done(Anywhere(), [=, this](const SetDisplayNameAnswerSignal& answer) {
            if (!answer.Done) return;
            TakeName(answer);
            if (const QString why = WhyOther(wanted, answer); !why.isEmpty()) ShowNotice(why);
        });
    };
    CoverDeed(deed, leave, Translate("Profile/ChangingName"))
        // The typed name stays in its field for another try.
        .Fail([] { Explain("Profile/NameNotChanged"); })
        .Done(Anywhere(), [=, this](const SetDisplayNameAnswerSignal& answer) {
            TakeName(answer);
            if (!answer.Done) return Explain(answer.ErrorCode == "taken" ? "Profile/NameTaken" : "Profile/NameRefused");
            if (const QString why = WhyOther(wanted, answer); !why.isEmpty()) ShowMessage(why);
        });
}

void ProfileManager::TakeName(const SetDisplayNameAnswerSignal& answer) {
    if (answer.Done) {
        Prefs().SetString(pref::ProfileName, ToQString(answer.DisplayName));
        if (isOwn_) profile_.DisplayName = answer.DisplayName;
    }
    SetRenaming(isRenaming_ && !isNameSent_);
}

void ProfileManager::TakeAvatar(const HalvexAccountInfo& own) {
    AvatarKeys::KeepOwn(AvatarKeys::From(own.AvatarElements), own.AvatarRank);
    if (isOwn_ && IsKnown()) {
        Take(own);
    } else if (isOwn_ && tweener_.Current() == "Enter") {
        // The page is empty, because the profile could not be loaded before.
        Show(own);
    }
    Q_EMIT changed();
}

// The account

bool ProfileManager::HasAccount() const { return !OwnId().IsEmpty(); }

void ProfileManager::showAccount() { ports::AccountManagementManager::Instance().Show(); }

void ProfileManager::LogoutClicked(bool wasAsked) {
    // Nobody is asked to sign in only to sign out.
    ports::HalvexIdentityManager::Instance().StopAsking();
    // A lost line needs up to five seconds to come back. Then the seats are left by the second try.
    constexpr double patienceSeconds = 6;
    constexpr double secondsUntilHeard = 0.2;
    ports::MatchmakingSelectManager& queues = ports::MatchmakingSelectManager::Instance();
    const auto leave = [&queues, isWaiting = queues.Awaited().IsFast] {
        return WhenAllEnd(
            {ports::LobbysManager::Instance().LeaveFastLobbies(), isWaiting ? queues.SetFastQueue(false) : Resolved()});
    };
    const Promise<> sent = wasAsked ? Resolved() : Lifecycle::SendNotesAndPlans();
    const Deferred<> left;
    const auto end = [left] { left.Resolve(); };
    leave().Done(end).Fail([=] { leave().Always(end); });
    if (left.IsFulfilled()) return SignOut(sent);
    Cover(nullptr, Translate("Generic/Loading"), {}, patienceSeconds, {});
    WhenFirstEnds({left, Pause(patienceSeconds, this)}).Always([=, this, isLeaving = OntoScreen::UntilNextGame()] {
        // News that comes together with the last answer is read a little later.
        Pause(secondsUntilHeard, this).Done([=] {
            // If a fast game has begun meanwhile, it needs its player.
            if (isLeaving()) SignOut(sent);
        });
    });
}

void ProfileManager::DeleteProfile() {
    const auto dialog = []() -> auto& { return ports::YesNoActionPanelManager::Instance(); };
    dialog().Show({Translate("Profile/DeleteAccount")}).Done(Anywhere(), [=, this](bool yes) {
        if (!yes) return;
        // A second press on "yes" keeps the account.
        dialog()
            .Show({.Text = Translate("Profile/ReallyDeleteAccount"),
                   .YesText = Translate("Generic/Cancel"),
                   .NoText = Translate("Account/Delete"),
                   .YesFirst = true})
            .Done(Anywhere(), [this](bool isKept) {
                if (!isKept) Delete();
            });
    });
}

void ProfileManager::Delete() {
    const auto fail = [] { ShowNotice(Translate("Profile/NotDeleted")); };
    // The platform also refuses when another device has deleted the account before.
    const auto check = [=, this] {
        ports::ProfileRepo::Instance().MyProfile().Fail(fail).Done(
            Anywhere(), [=](const HalvexAccountInfo& own) { own.HalvexId.IsEmpty() ? SignOut() : fail(); });
    };
    ports::Platform::Instance()
        .Call(SocialCalls::DeleteAccount)
        // After a lost answer the profile is asked for when the line is back.
        .Fail([=] { ports::Platform::IsAnswerLost() ? fail() : check(); })
        .Done(Anywhere(), [=](const BoolSignal& isDeleted) { isDeleted.Value ? SignOut() : check(); });
}

}  // namespace ulvar
