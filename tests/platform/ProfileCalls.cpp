/*
 * Answers the hub calls about accounts: profiles, signs of life, deletion and merging, names,
 * pictures and avatars. AddProfileCalls() registers a handler for each call through On(); an
 * exception thrown in a handler becomes the error of that call. The handlers change the profile
 * that ProfileOf() returns by reference, and those that change a name or a look then tell the
 * acquaintances. MayWear() decides about pictures and avatar elements alike, from the shared
 * lists, what the account has unlocked and its rank. Merging ends by asking for the deletion of
 * the other account, so the two handlers have to fit together.
 */
#include "client/core/ToQString.h"
#include "rules/base/HalvexConstants.h"
#include "rules/protocol/ServiceMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/platform/PlatformServer.h"

namespace ulvar {

namespace {

// Counted in QChars, after surplus spaces have gone.
constexpr int LongestName = 30;

/// What everybody may wear.
const std::vector<std::string> elementsOfAll{"avatars/ulvar_std",           "frames/ulvar_pioneers",
                                             "corners/ulvar_trophy",        "corners/ulvar_star",
                                             "badges/ulvar_faction-vevizo", "badges/ulvar_satellite"};
/// Their pictures have numbers, from 0 on.
constexpr std::pair<const char*, int> pictureFamilies[]{{"comets", 4}, {"ulvar", 3}};
// These have no number after their name, so MayWear() compares them as they are, with only the
// folder put before them.
const std::vector<std::string> singlePictures{"ulvar_faction-zerid", "ulvar_faction-rurud", "ulvar_federation",
                                              "ulvar_nebula"};
const std::vector<std::string> elementsOfAnotherGame{"avatars/fer_ferryman", "frames/fer_captains",
                                                     "corners/fer_anchor", "badges/fer_lighthouse"};

// Both ends of the portraits count: ulvar_28 to ulvar_41 are fourteen.
std::vector<std::string> ElementsToWin() {
    std::vector<std::string> elements;
    for (int portrait = 28; portrait <= 41; ++portrait) elements.push_back("avatars/ulvar_" + std::to_string(portrait));
    for (const char* folder : {"frames", "corners", "badge"})
        elements.push_back(std::string(folder) + "/ulvar_scenarios");
    elements.insert(elements.end(), elementsOfAnotherGame.begin(), elementsOfAnotherGame.end());
    return elements;
}

// Works on a copy, so the shared list stays the same for everybody. Numbered pictures, single
// pictures and the frames of a rank are not in here; MayWear() adds those.
std::vector<std::string> ElementsOf(const HalvexAccountInfo& profile) {
    std::vector<std::string> elements = elementsOfAll;
    elements.insert(elements.end(), profile.UnlockedElements->begin(), profile.UnlockedElements->end());
    return elements;
}

/// Whatever the case of its letters.
auto IsNamed(const std::string& element) {
    // The name is converted once and kept by value in the closure, which may therefore outlive the
    // string it was made from.
    return [name = QString::fromStdString(element)](const std::string& each) {
        return name.compare(QString::fromStdString(each), Qt::CaseInsensitive) == 0;
    };
}

// Takes the full name with its folder, such as "avatars/comets_2". Callers that only have the name
// of a picture put "avatars/" before it.
bool MayWear(const HalvexAccountInfo& profile, const std::string& element) {
    const auto isThis = IsNamed(element);
    if (std::ranges::any_of(ElementsOf(profile), isThis)) return true;
    for (const auto& [family, pictures] : pictureFamilies)
        for (int i = 0; i < pictures; ++i)
            if (isThis("avatars/" + std::string(family) + '_' + std::to_string(i))) return true;
    // Every six ranks bring one more frame. Ranks 0 to 5 give 0 + 1 = 1, which is bronze; rank 6
    // gives 6 / 6 + 1 = 2, so silver too; from rank 12 on it is all three. mid() stops at the end
    // of the list, so a higher rank does no harm.
    const QStringList ranks{"frames/bronze", "frames/silver", "frames/gold"};
    return std::ranges::any_of(singlePictures, [&](const auto& picture) { return isThis("avatars/" + picture); }) ||
           ranks.mid(0, profile.AvatarRank / 6 + 1).contains(QString::fromStdString(element), Qt::CaseInsensitive);
}

// Signals carry Text, which can also be without a value, so each string is wrapped on its own.
ListSignal<Text> ListOf(const std::vector<std::string>& texts) {
    return ListSignal<Text>(std::vector<Text>(texts.begin(), texts.end()));
}

}  // namespace

void PlatformServer::AddProfileCalls() {
    // ProfileOf() throws for an account that is not here, so Find() has to be asked first. Asking
    // for somebody who has left thus gets an empty profile and no error.
    const auto profileOf = [this](const Guid& account) {
        // One that has been deleted has no id any more.
        AccountInfoSignal reply;
        reply.AccountInfo = People.Find(account) ? ProfileOf(account) : HalvexAccountInfo();
        reply.AvatarRank = reply.AccountInfo->AvatarRank;
        return reply;
    };
    On(SocialCalls::MyProfile, [=](const Guid& account, const EmptySignal&) { return profileOf(account); });
    On(SocialCalls::Profile, [=](const Guid&, const GuidSignal& account) { return profileOf(account.Guid); });
    On(SocialCalls::ReportOnline, [this](const Guid& account, const StringSignal& prefix) {
        const std::string game = prefix.String.value_or("");
        // Checked before the profile is touched, so an unknown prefix leaves no trace in it.
        if (!Contains(HalvexConstants::AllGamePrefixes, game)) throw std::runtime_error("There is no game " + game);
        ProfileOf(account).GamesInfo.SetLastOnline(game, Games.UtcNow);
        return EmptySignal();
    });
    On(SocialCalls::IsAdminAccount,
       [this](const Guid& account, const EmptySignal&) { return BoolSignal(People.Find(account)->IsAdministrator); });
    // This and the next call are only acknowledged; nothing is kept of them.
    On(SocialCalls::Heartbeat, [](const Guid&, const EmptySignal&) { return EmptySignal(); });
    On(SocialCalls::ReportClientIdForOneSignal, [](const Guid&, const DoubleStringSignal&) { return EmptySignal(); });
    On(DiagnosticsCalls::RequestDiagnosticsNotification,
       [this](const Guid& account, const RequestDiagnosticsNotificationSignal&) {
           // Push() takes a reference that can be changed, so the message needs a variable. It is
           // sent off before the handler returns, and a client may see it ahead of the answer.
           DiagnosticsNotification news;
           Push(account, news);
           return EmptySignal();
       });
    On(SocialCalls::SignPrivacyPolicy, [](const Guid&, const SignPrivacyPolicySignal&) { return EmptySignal(); });
    // The order matters. The running games go on with a replacement first, then the acquaintances
    // are told, which needs both the links in Known and the profile. Only after that are the links
    // forgotten and the account erased.
    On(SocialCalls::DeleteAccount, [this](const Guid& account, const EmptySignal&) {
        for (const Guid& id : Games.RunningGamesOf(account)) {
            Games.Find(id).Replace(account);
            GoOnWith(Games.Find(id));
        }
        TellAcquaintances<NotifyRemovedFromFriendList>(account);
        Known.Forget(account);
        return BoolSignal(People.All().erase(account) == 1);
    });
    // Nine characters of their own follow the account.
    const auto mergeKeyOf = [](const Guid& account) {
        // A Guid is 36 characters long as text, and those from position 27 on are its last nine.
        // An account that ends in 123456789abc gets "-456789abc" after its id.
        return account.ToString() + "-" + account.ToString().substr(27);
    };
    On(SocialCalls::MergeKey,
       [=](const Guid& account, const EmptySignal&) { return StringSignal(mergeKeyOf(account)); });
    On(SocialCalls::AccountMergeInfos, [=, this](const Guid& account, const EmptySignal&) {
        return MergeInfosSignal({.Key = mergeKeyOf(account), .AccountName = ProfileOf(account).DisplayName});
    });
    // The key belongs to the account that will disappear; the caller's account stays and takes
    // over friends and achievements.
    On(SocialCalls::MergeAccountIntoThisAccount, [=, this](const Guid& account, const StringSignal& key) {
        // The first 36 characters name the other account. The whole key is then compared with the
        // one made anew from that id, so an id alone is not enough. One's own key is refused, or
        // the account would delete itself at the end.
        const Guid other = Guid::Parse(key.String.value_or("").substr(0, 36)).value_or(Guid());
        if (!People.Find(other) || other == account || key.String != mergeKeyOf(other))
            throw std::runtime_error("There is no account with this key");
        // Friendship is entered from both sides. The two accounts may be friends with each other,
        // and nobody becomes a friend of their own.
        for (const Guid& person : Known.FriendsOf(other)) {
            if (person == account) continue;
            Known.Accept(account, person);
            Known.Accept(person, account);
        }
        // Achievements that both have stay single, as the names form a set.
        Games.Records().Of(account).Achievements.merge(Games.Records().Of(other).Achievements);
        // Comes last, because deleting forgets the friends that were read above. Ask() runs the
        // handler of DeleteAccount at once, so the other's running games and acquaintances are
        // dealt with as in any deletion.
        Ask(other, SocialCalls::DeleteAccount);
        return EmptySignal();
    });

    // Names and pictures: either call brings both

    const auto tidy = [](const Text& name) { return ToQString(name).simplified().left(LongestName); };
    // The account itself is left out, so people can change the case of their own name, as from
    // "ann" to "Ann".
    const auto isTaken = [this](const Guid& account, const QString& name) {
        return std::ranges::any_of(People.All(), [&](const auto& each) {
            const QString taken = ToQString(each.second.Profile.DisplayName);
            return each.first != account && taken.compare(name, Qt::CaseInsensitive) == 0;
        });
    };
    // The name decides here. If it is refused, the picture stays as well, and the reply brings the
    // old name with the reason. If it is accepted, a picture that may not be worn is passed over
    // without an error.
    On(SocialCalls::SetDisplayName, [=, this](const Guid& account, const SetProfileNameAndImageSignal& signal) {
        HalvexAccountInfo& profile = ProfileOf(account);
        SetDisplayNameAnswerSignal reply;
        reply.DisplayName = profile.DisplayName;
        const QString name = tidy(signal.NewName);
        // An empty name is told apart from a taken one only in the error code; both leave the
        // profile as it was.
        if (name.isEmpty() || isTaken(account, name)) {
            reply.ErrorCode = name.isEmpty() ? "empty" : "taken";
            return reply;
        }
        reply.DisplayName = profile.DisplayName = name.toStdString();
        if (MayWear(profile, "avatars/" + signal.NewImage.value_or(""))) profile.ProfilePicUrl = signal.NewImage;
        reply.Done = true;
        // Tells the client that the name was tidied: "  Ann  Lee " is kept as "Ann Lee", which
        // differs from what was sent. A name that is kept just as it came gives false, even if it
        // is new for the account.
        reply.NameChanged = reply.DisplayName != signal.NewName;
        TellAcquaintances<NotifyFriendSettingsUpdate>(account);
        return reply;
    });
    // The other way round from SetDisplayName: the picture decides, and a name that is empty or
    // taken is passed over while the call still succeeds.
    On(SocialCalls::SetProfileImage, [=, this](const Guid& account, const SetProfileNameAndImageSignal& signal) {
        HalvexAccountInfo& profile = ProfileOf(account);
        if (!MayWear(profile, "avatars/" + signal.NewImage.value_or(""))) {
            IsSuccessSignal refusal(false);
            refusal.ErrorCode = "unavailable";
            return refusal;
        }
        profile.ProfilePicUrl = signal.NewImage;
        const QString name = tidy(signal.NewName);
        if (!name.isEmpty() && !isTaken(account, name)) profile.DisplayName = name.toStdString();
        TellAcquaintances<NotifyFriendSettingsUpdate>(account);
        return IsSuccessSignal(true);
    });
    // A family is sent as its number of pictures, not as names: 4 for "comets" stands for comets_0
    // to comets_3, the same range that MayWear() accepts.
    On(SocialCalls::AvailableProfilePics, [](const Guid&, const EmptySignal&) {
        AvailableProfilePicsSignal reply;
        reply.AvailablePics.emplace();
        for (const auto& [family, pictures] : pictureFamilies) reply.AvailablePics->Set(family, pictures);
        reply.AdditionalPics = singlePictures;
        return reply;
    });

    // Avatars

    On(SocialCalls::GetAllUnlockableAvatarElements,
       [](const Guid&, const EmptySignal&) { return ListOf(ElementsToWin()); });
    On(SocialCalls::GetAvailableAvatarElements,
       [this](const Guid& account, const EmptySignal&) { return ListOf(ElementsOf(ProfileOf(account))); });
    On(SocialCalls::UnlockAvatarElements, [this](const Guid& account, const ListSignal<Text>& elements) {
        HalvexAccountInfo& profile = ProfileOf(account);
        // The elements are gathered anew for each one, so a name that comes twice in the same
        // list, even in other case, is added once.
        for (const Text& element : elements.Values.value())
            if (std::ranges::none_of(ElementsOf(profile), IsNamed(element.value())))
                profile.UnlockedElements->push_back(element.value());
        return EmptySignal();
    });
    On(SocialCalls::SetAvatarElements, [=, this](const Guid& account, const ListSignal<Text>& elements) {
        HalvexAccountInfo& profile = ProfileOf(account);
        // Collected first and put on only when all have passed. One element that is not unlocked
        // throws, and what was worn before stays complete.
        std::vector<std::string> worn;
        for (const Text& element : elements.Values.value()) {
            if (!MayWear(profile, element.value())) throw std::runtime_error("Not unlocked yet: " + element.value());
            worn.push_back(element.value());
        }
        profile.AvatarElements = worn;
        TellAcquaintances<NotifyFriendSettingsUpdate>(account);
        return EmptySignal();
    });
}

}  // namespace ulvar
