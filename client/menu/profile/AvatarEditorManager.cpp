/*
 * Edits a copy of the user's picture and sends it to the platform when the user saves. open()
 * copies the account and starts Load(), whose answers go through Offer() into ShowChoices(), which
 * rebuilds the visible list from the parts, the chosen kind and the edited picture. press()
 * changes the picture and rebuilds the list in the same way. save() works in two steps, first all
 * parts and then the portrait alone if it has changed, and closes the dialog only when both have
 * succeeded. Two visits keep the answers apart: offer_ for the choices and sending_ for saving, so
 * closing the dialog doesn't drop a picture on its way.
 */
#include "client/menu/profile/AvatarEditorManager.h"

#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/core/ToQString.h"
#include "client/elements/AvatarKeys.h"
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/media/CloudAssetRepository.h"
#include "client/menu/options/MoreGamesManager.h"
#include "client/ports/foundation/Media.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/Calls.h"
#include "client/ports/online/PushedMessages.h"
#include "client/ports/tutorial/Tutorial.h"

namespace ulvar {

namespace {

using Part = AvatarEditorManager::Part;

const QString Portraits = QStringLiteral("avatars/");

/// The kind of part that a key stands for. The platform calls the folder of badges "badge" or "badges".
Part PartOf(const QString& key) {
    constexpr std::pair<const char*, Part> starts[]{
        {"avatar", Part::Portrait}, {"frame", Part::Frame}, {"corner", Part::Corner}, {"badge", Part::Badge}};
    for (const auto& [start, part] : starts) {
        if (key.startsWith(start)) return part;
    }
    return Part::None;
}

/// The game from which a part comes, by the first letters of the part's name.
QString GameOf(const QString& key) { return key.section('/', -1).left(3).toLower(); }
// The game's letters follow the last slash: "avatars/Abc_std" gives "abc", which is compared with
// the first three letters of the prefix.
bool IsOfThisGame(const QString& key) { return GameOf(key) == ParameterHolder::Prefix.left(3); }
QString ProductOf(const QString& key) { return "Products/" + GameOf(key); }

// The text must not be empty, since press() takes a part without a lock for one that the user has.
QString LockOf(const QString& key) {
    if (IsOfThisGame(key)) return Translate("Profile/FromScenario");
    const QString product = ProductOf(key);
    return HasText(product) ? Translate("Profile/UnlockIn").arg(Translate(product)) : Translate("Profile/Locked");
}

QStringList KeysOf(const ListSignal<Text>& reply) {
    QStringList keys;
    for (const Text& key : reply.Values.value_or(std::vector<Text>())) keys += ToQString(key);
    return keys;
}

}  // namespace

AvatarEditorManager::AvatarEditorManager(ProfileManager& profile, const RankingManager& ranking)
    : profile_(profile), ranking_(ranking) {
    ports::LPManager::Instance().AddListener<ports::LineIsBack>(this, [this](const ports::LineIsBack&) {
        // When the connection returns, only a failed load is repeated; choices that have arrived
        // stay.
        if (Shown() && hasFailed_) Load();
    });
    ports::LPManager::Instance().AddListener<ports::SignedOut>(this, [this](const auto&) {
        if (Shown()) cancel();
    });
}

void AvatarEditorManager::open() {
    if (!profile_.IsOwn()) return;
    // A copy, because profile_ may show another player by the time the picture is saved.
    own_ = profile_.Profile();
    person_ = Person::From(own_);
    person_.Rank = ranking_.Rank();
    portrait_ = AvatarKeys::first(person_.Elements, "avatar");
    // From here on the picture has exactly one portrait, if need be the standard one.
    // SendPortrait() later compares with portrait_ to see whether it has changed.
    if (portrait_.isEmpty()) portrait_ = Portraits + ParameterHolder::Prefix + "_std";
    // The account may have several portraits, but the picture shows only one.
    person_.Elements.removeIf([](const QString& key) { return PartOf(key) == Part::Portrait; });
    person_.Elements.push_front(portrait_);
    // Parts from the last opening would otherwise be offered until the new answers arrive.
    for (QStringList* keys : {&elements_, &pictures_, &available_, &unlockable_}) keys->clear();
    Load();
    tweener_.Enter();
}

// The parts to choose from

void AvatarEditorManager::Load() {
    offer_.Begin();
    const auto fail = [this] { End(true); };
    isLoading_ = true;
    hasFailed_ = false;
    ShowChoices();
    ports::Platform& platform = ports::Platform::Instance();
    platform.Call(SocialCalls::GetAvailableAvatarElements)
        .Fail(offer_, fail)
        .Done(offer_, [=, this, &platform](const ListSignal<Text>& available) {
            platform.Call(SocialCalls::GetAllUnlockableAvatarElements)
                .Fail(offer_, fail)
                .Done(offer_, [=, this](const ListSignal<Text>& unlockable) {
                    // Both answers are needed before the lists change: without the list of
                    // available parts, parts that the user has would appear as locked.
                    unlockable_ = KeysOf(unlockable);
                    elements_ = KeysOf(available);
                    Offer();
                    End(false);
                });
        });
    // The profile pictures come on their own and don't affect the loading or failed state. If they
    // don't arrive, the other parts can still be chosen.
    ports::ProfilePicsRepo::Instance().GetAvailableProfilePics().Done(
        offer_, [this](const std::vector<ports::ProfilePic>& pictures) {
            pictures_.clear();
            for (const ports::ProfilePic& picture : pictures) pictures_ += Portraits + picture.Name;
            Offer();
        });
}

void AvatarEditorManager::End(bool hasFailed) {
    isLoading_ = false;
    hasFailed_ = hasFailed;
    Q_EMIT changed();
}

void AvatarEditorManager::Offer() {
    available_.clear();
    // Names that differ only in case are the same part. The spelling in elements_ wins, because
    // that list comes first.
    for (const QString& key : elements_ + pictures_) {
        if (!available_.contains(key, Qt::CaseInsensitive)) available_ += key;
    }
    ShowChoices();
}

void AvatarEditorManager::ShowChoices() {
    std::vector<AvatarChoice> choices;
    const auto add = [&](const QString& key, const QString& lock) {
        // Parts of other kinds are left out here, so the callers can pass every key.
        if (PartOf(key) == part_) choices.push_back({key, lock, person_.Elements.contains(key)});
    };
    for (const QString& key : available_) add(key, {});
    // Two rounds put the locked parts of this game before those of other games.
    for (const bool isOfThisGame : {true, false}) {
        for (const QString& key : unlockable_) {
            if (available_.contains(key, Qt::CaseInsensitive) || IsOfThisGame(key) != isOfThisGame) continue;
            // Portraits from other games can't be used here.
            if (isOfThisGame || part_ != Part::Portrait) add(key, LockOf(key));
        }
    }
    const CloudAssetRepository& pictures = CloudAssetRepository::Instance();
    for (const AvatarChoice& choice : choices) {
        // This has to happen before the choices are set, since showing them can load their
        // pictures. Pictures that were in memory already belong to others, and cancel() must not
        // unload them.
        if (!pictures.IsTextureLoaded(choice.Key, false)) loaded_.insert(choice.Key);
    }
    choices_.Set(std::move(choices));
    Q_EMIT changed();
}

// Choosing

void AvatarEditorManager::choosePart(int part) {
    // The number is the value in Part: 0 for the portrait, 1 for the frame, 2 for the corner, 3
    // for the badge.
    part_ = static_cast<Part>(part);
    ShowChoices();
}

void AvatarEditorManager::press(const QString& key) {
    const auto choice = std::ranges::find(choices_.Records(), key, &AvatarChoice::Key);
    if (choice == choices_.Records().end()) return;
    if (!choice->Lock.isEmpty()) return Explain(key);
    const bool goesOff = choice->IsChosen;
    if (goesOff && part_ == Part::Portrait) return;
    // The picture holds at most one part of the chosen kind. If frame A is worn, pressing frame B
    // removes A and adds B; pressing B again leaves no frame.
    person_.Elements.removeIf([this](const QString& worn) { return PartOf(worn) == part_; });
    if (!goesOff) person_.Elements += key;
    ShowChoices();
}

void AvatarEditorManager::Explain(const QString& key) {
    // A part from a scenario leads to that scenario's rewards, which takes precedence over the
    // general messages below.
    if (const int scenario = AvatarKeys::ScenarioOf(key)) {
        ports::ScenariosManager::Instance().ShowRewardsOf(scenario);
    } else if (IsOfThisGame(key)) {
        ShowMessage(Translate(part_ == Part::Portrait ? "Scenarios/ScenarioReward"
                              : part_ == Part::Frame  ? "Achievements/AvatarCollectorDescription"
                                                      : "Achievements/UnstoppableDescription"));
    } else if (HasText(ProductOf(key))) {
        MoreGamesManager::OpenStorePage(ProductOf(key));
    } else {
        ShowMessage(Translate("Profile/FromOtherGame"));
    }
}

// Saving the picture

void AvatarEditorManager::save() {
    // The user can stop waiting, and choose something else while the picture is still on its way.
    CoverDeed(
        Send(person_.Elements), [] {}, Translate("Profile/ChangingAvatar"))
        .Done(this, [this] { cancel(); })
        .Fail(this, [](const char* problem) {
            // The problem is a term from Send() or SendPortrait(). The dialog stays open, so the
            // user can save again.
            ports::SoundManager::Instance().Play("Error");
            ShowMessage(UnlessLost(Translate(problem)));
        });
}

Promise<const char*> AvatarEditorManager::Send(const QStringList& elements) {
    const Deferred<const char*> sent;
    std::vector<Text> keys;
    for (const QString& key : elements) keys.emplace_back(key.toStdString());
    // Only the latest save may change own_ and the profile.
    sending_.Begin();
    ports::Platform::Instance()
        .Call(SocialCalls::SetAvatarElements, ListSignal(keys))
        .Fail(sending_, [sent] { sent.Reject("Profile/AvatarNotChanged"); })
        .Done(sending_, [=, this] {
            // The account takes the keys that were sent, not person_.Elements, which the user may
            // have changed since.
            own_.AvatarElements.emplace();
            for (const Text& key : keys) own_.AvatarElements->push_back(*key);
            const QString portrait = AvatarKeys::first(elements, "avatar");
            own_.ProfilePicUrl = portrait.section('/', -1).toStdString();
            // The user may have got another name since the editor was opened.
            if (profile_.IsOwn()) own_.DisplayName = profile_.Profile().DisplayName;
            // The profile shows the new picture even if the separate portrait request fails
            // afterwards.
            profile_.TakeAvatar(own_);
            SendPortrait(portrait, sent);
        });
    return sent;
}

void AvatarEditorManager::SendPortrait(const QString& portrait, const Deferred<const char*>& sent) {
    if (portrait == portrait_) return void(sent.Resolve());
    // While the request runs, and after a failure, the portrait counts as unknown. The next save
    // therefore sends it again, even if the user has gone back to the earlier one.
    portrait_.clear();
    const auto fail = [sent] { sent.Reject("Profile/PortraitNotChanged"); };
    // The name comes along, and the user may have changed it on another device.
    ports::ProfileRepo::Instance().MyProfile().Always(sending_, [=, this] {
        // A name that is still being changed goes before the stored one, so that this request
        // doesn't bring back the old name.
        const std::string name = Prefs().GetString(pref::ProfileName).toStdString();
        ports::Platform::Instance()
            .Call(SocialCalls::SetProfileImage, {profile_.NameOnItsWay.value_or(name), own_.ProfilePicUrl})
            .Fail(sending_, fail)
            .Done(sending_, [=, this](const IsSuccessSignal& answer) {
                // The platform can answer and still refuse, which counts as a failure too.
                if (!answer.Done) return fail();
                portrait_ = portrait;
                sent.Resolve();
            });
    });
}

void AvatarEditorManager::cancel() {
    offer_.Begin();
    for (const QString& key : std::exchange(loaded_, {})) {
        // Parts in the edited picture keep their textures, because the picture may be shown
        // elsewhere after saving.
        if (!person_.Elements.contains(key)) CloudAssetRepository::Instance().UnloadTexture2D(key, false);
    }
    // The list is emptied only after the dialog has left, so that it doesn't go blank while
    // closing.
    tweener_.Exit().Done(this, [this] { choices_.Set({}); });
}

}  // namespace ulvar
