/*
 * Checks how people choose what they wear in the avatar editor, and what reaches the platform, the
 * profile and the preferences when the platform is slow, refuses or can't be reached. Wardrobe
 * answers the platform's calls, and tests switch its flags midway. Clicks go to the editor of a
 * PeopleScreen, while Offered and Worn read its state back. Confirming sends the elements first
 * and the profile picture after them, so either can fail by itself, and Blocker records the
 * message that people see.
 */
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "client/elements/AvatarKeys.h"
#include "client/foundation/media/CloudAssetRepository.h"
#include "client/menu/profile/PeopleScreen.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/identity/People.h"
#include "client/ports/online/PushedMessages.h"
#include "client/ports/tutorial/Tutorial.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"

#include <QTemporaryDir>

namespace ulvar {
namespace {

// Not among the elements that the platform lists as available. The editor offers it because the
// profile pictures contain ulvar_faction-zerid, the same key without avatars/.
const QString Zerid = QStringLiteral("avatars/ulvar_faction-zerid");

struct Rewards : ports::ScenariosManager {
    void ShowRewardsOf(int challenge) override { Shown = challenge; }
    int Shown = -1;
};
// Shown counts the blocks and never goes down. HideBlock empties only Text, so Leave can still be
// called afterwards.
struct Blocker : ports::LoadingBlockerManager {
    void ShowBlock(const Block& block) override {
        Text = block.Text;
        Leave = block.Action;
        Shown++;
    }
    void HideBlock() override { Text.clear(); }
    int Count() const override { return Shown; }
    int Shown = 0;
    QString Text;
    std::function<void()> Leave;
};

/// The platform from which people get what they wear, and what those wear that this test is about.
struct Wardrobe : PlatformStandIn, ports::HalvexIdentityManager, ports::ProfileRepo, ports::ProfilePicsRepo {
    Wardrobe() {
        Accept(GameCalls::Achievements, GameCalls::LocalAiStatistics, GameCalls::Ranking,
               SocialCalls::MyChatThreadInfosWithFriends);
        // Keys with badges/ and badge/ share one place on the avatar. The key odd/one turns up in
        // none of the lists that the tests compare.
        On(SocialCalls::GetAvailableAvatarElements, [this](const EmptySignal&) {
            if (!isReached) return Rejected(ListSignal<Text>());
            return Resolved(
                ListSignal(std::vector<Text>{"avatars/ulvar_std", "avatars/ulvar_28", "avatars/ulvar_34",
                                             "frames/ulvar_pioneers", "corners/ulvar_trophy", "corners/ulvar_star",
                                             "badges/ulvar_satellite", "badge/ulvar_flag", "odd/one"}));
        });
        On(SocialCalls::GetAllUnlockableAvatarElements, [](const EmptySignal&) {
            std::vector<Text> all{"avatars/fer_ferryman", "corners/fer_anchor"};
            // Both ends count, which makes 14 portraits; 28 and 34 are owned already, so 12 remain
            // locked.
            for (int portrait = 28; portrait <= 41; portrait++)
                all.push_back("avatars/ulvar_" + std::to_string(portrait));
            all.insert(all.end(), {"frames/ulvar_scenarios", "corners/ulvar_scenarios", "badge/ulvar_scenarios"});
            return Resolved(ListSignal(all));
        });
        // Records the keys even if it then refuses them, so tests see what was sent. isSlow is
        // asked first and leaves the answer to late.
        On(SocialCalls::SetAvatarElements, [this](const ListSignal<Text>& keys) -> Promise<EmptySignal> {
            elements = *keys.Values;
            if (isSlow) return late;
            return acceptsElements ? Resolved(EmptySignal()) : Rejected(EmptySignal());
        });
        // Unlike refused elements, a refused picture doesn't reject the promise: the call succeeds
        // with false in its answer.
        On(SocialCalls::SetProfileImage, [this](const SetProfileNameAndImageSignal& signal) {
            picture = signal;
            return Resolved(IsSuccessSignal(acceptsPicture));
        });
    }
    Promise<std::vector<ports::ProfilePic>> GetAvailableProfilePics() override {
        return Resolved(std::vector<ports::ProfilePic>{{"ulvar_faction-zerid", {}}, {"ulvar_28", {}}});
    }
    Guid HalvexId() const override { return {1, 1}; }
    Promise<QString> RegisterOrLogin() override { return Resolved(QString()); }
    Promise<HalvexAccountInfo> MyProfile() override {
        return Resolved(
            HalvexAccountInfo{.HalvexId = {1, 1},
                              .DisplayName = "Mira",
                              .AvatarElements = {{"badges/ulvar_satellite", "avatars/ulvar_28", "avatars/ulvar_34"}},
                              .ProfilePicUrl = "ulvar_28"});
    }
    Promise<HalvexAccountInfo> Profile(const Guid& id) override {
        return Resolved(HalvexAccountInfo{.HalvexId = id, .DisplayName = "Okon"});
    }

    std::vector<Text> elements;
    SetProfileNameAndImageSignal picture;
    bool isReached = true;
    bool isSlow = false;
    Deferred<EmptySignal> late;
    bool acceptsElements = true;
    bool acceptsPicture = true;
};

class AvatarEditorTest : public ScreenTest {
protected:
    AvatarEditorTest() : ScreenTest({1920, 1080}) {
        Prefs().SetString(pref::ProfileName, "Mira");
        scene.SetReferenceResolution({1920, 1080});
        // The third part is the one that holds the editor, so this depends on the order of
        // Parts().
        const ScenePart part = people.Parts()[2];
        Show(part.Module, part.Element, part.Properties);
        people.Profile.Open();
        editor.open();
        loop.RunFor(1);
    }
    void Choose(const QString& name) {
        Click(name);
        loop.RunFor(0.5);
    }
    /// What can be chosen from now; what is locked has a star.
    std::string Offered() {
        std::string keys;
        for (int row = 0; row < editor.Choices()->rowCount(); row++) {
            const auto choice = editor.Choices()->index(row, 0).data(Qt::UserRole).value<AvatarChoice>();
            // Keeps what follows the last underscore: avatars/ulvar_faction-zerid becomes
            // faction-zerid, and corners/fer_anchor, which is locked, becomes anchor*.
            keys += choice.Key.section('_', -1).toStdString() + (choice.Lock.isEmpty() ? " " : "* ");
        }
        return keys;
    }
    QStringList Worn() { return editor.Edited().Elements; }

    // Members are built from top to bottom and destroyed the other way round, so the ports and the
    // platform are there for as long as people is.
    QTemporaryDir folder;
    CloudAssetRepository pictures{folder.path()};
    ports::LPManager news;
    Rewards rewards;
    Blocker blocker;
    Wardrobe platform;
    PeopleScreen people;
    AvatarEditorManager& editor = people.AvatarEditor;
};

TEST_F(AvatarEditorTest, OffersWhatPeopleHaveBeforeWhatIsLocked) {
    EXPECT_EQ(Offered(), "std 28 34 faction-zerid 29* 30* 31* 32* 33* 35* 36* 37* 38* 39* 40* 41* ");
    // The profile lists the badge and then two portraits; the editor keeps the first portrait, 28,
    // and puts it in front.
    EXPECT_EQ(Worn(), QStringList({"avatars/ulvar_28", "badges/ulvar_satellite"})) << "one portrait is enough";
    SavePicture("avatar-portrait");
    Choose("avatars/ulvar_35");
    EXPECT_EQ(rewards.Shown, 8);
    Choose("avatars/ulvar_28");
    EXPECT_EQ(Worn().front(), "avatars/ulvar_28") << "nobody is without a portrait";

    Choose("Frame");
    SavePicture("avatar-frame");
    EXPECT_EQ(Offered(), "pioneers scenarios* ");
    Choose("Corner");
    // The platform names the anchor before the locked scenarios corner, yet it comes last here,
    // behind the keys that start with ulvar. A portrait of that other kind, the ferryman, isn't
    // offered at all.
    EXPECT_EQ(Offered(), "trophy star scenarios* anchor* ");
    Choose("corners/ulvar_trophy");
    Choose("corners/ulvar_star");
    SavePicture("avatar-corner");
    Choose("corners/ulvar_scenarios");
    EXPECT_EQ(blocker.Text, Translate("Achievements/UnstoppableDescription"));
    Choose("corners/fer_anchor");
    EXPECT_EQ(blocker.Text, Translate("Profile/FromOtherGame"));
    EXPECT_EQ(Worn().back(), "corners/ulvar_star") << "what is locked takes nothing off";
    Choose("Badge");
    SavePicture("avatar-badge");
    Choose("badge/ulvar_flag");
    // The first press puts the flag in the place of the satellite and the second takes it off, so
    // no badge is left.
    Choose("badge/ulvar_flag");
    EXPECT_EQ(Worn(), QStringList({"avatars/ulvar_28", "corners/ulvar_star"}));

    Choose("CancelAvatar");
    EXPECT_EQ(people.Profile.Described().Elements.size(), 3) << "it is as it was";
    editor.open();
    EXPECT_EQ(editor.EditedPart(), static_cast<int>(AvatarEditorManager::Part::Badge));
}

TEST_F(AvatarEditorTest, LoadsItsChoicesOnceTheLineIsBack) {
    const std::string all = Offered();
    platform.isReached = false;
    editor.open();
    EXPECT_TRUE(editor.HasFailed());
    platform.isReached = true;
    // Nobody opens the editor again; the message alone makes it load its choices.
    news.HandleMessage(ports::LineIsBack(), false);
    EXPECT_FALSE(editor.HasFailed());
    EXPECT_EQ(Offered().size(), all.size());
}

TEST_F(AvatarEditorTest, ALateAnswerIsAboutWhatWasConfirmed) {
    Choose(Zerid);
    platform.isSlow = true;
    Choose("UseAvatar");
    // Leaves the wait while the answer is still due, so that portrait 34 can be chosen before it
    // comes.
    blocker.Leave();
    Choose("avatars/ulvar_34");
    platform.late.Resolve();
    EXPECT_TRUE(editor.Shown());
    // The late answer leaves the new choice alone, which stands last because choosing a portrait
    // appends it. The picture that goes out belongs to the portrait that was confirmed.
    EXPECT_EQ(Worn().back(), "avatars/ulvar_34");
    EXPECT_EQ(platform.picture.NewImage, "ulvar_faction-zerid");
    EXPECT_TRUE(AvatarKeys::own().contains(Zerid));

    // The picture that was confirmed last is the last one that the platform gets, even if it was on its way before.
    platform.late = {};
    // None of these answers comes. The third portrait equals the first, so skipping it as already
    // sent would leave Zerid as the last one.
    for (const QString& portrait : {QString("avatars/ulvar_34"), QString(Zerid), QString("avatars/ulvar_34")}) {
        Choose(portrait);
        Choose("UseAvatar");
        blocker.Leave();
        EXPECT_TRUE(Contains(platform.elements, Text(portrait.toStdString())));
    }
}

TEST_F(AvatarEditorTest, WhatThePlatformRefusesIsNeitherShownNorKept) {
    Choose(Zerid);
    platform.acceptsElements = false;
    Choose("UseAvatar");
    EXPECT_TRUE(editor.Shown());
    EXPECT_EQ(blocker.Text, Translate("Profile/AvatarNotChanged"));
    EXPECT_FALSE(people.Profile.Described().Elements.contains(Zerid));
    // The picture is sent only after the elements are accepted, so their refusal keeps it back.
    EXPECT_FALSE(platform.picture.NewImage);

    platform.acceptsElements = true;
    platform.acceptsPicture = false;
    Choose("UseAvatar");
    EXPECT_TRUE(editor.Shown());
    EXPECT_EQ(blocker.Text, Translate("Profile/PortraitNotChanged")) << "the rest of it has been";
    EXPECT_EQ(Prefs().GetString("ProfileImage"), "ulvar_faction-zerid") << "it is worn already";

    platform.acceptsPicture = true;
    // News of somebody has led to their profile meanwhile.
    people.Profile.OpenPerson({2, 2});
    blocker.Text.clear();
    Choose("UseAvatar");
    EXPECT_FALSE(editor.Shown());
    EXPECT_EQ(blocker.Text, "");
    EXPECT_EQ(platform.elements, std::vector<Text>({"badges/ulvar_satellite", Zerid.toStdString()}));
    // The name sent is the user's, although the profile on display is Okon's by now.
    EXPECT_EQ(platform.picture.NewName, "Mira");
    EXPECT_EQ(platform.picture.NewImage, "ulvar_faction-zerid");
    EXPECT_EQ(Prefs().GetString("ProfileImage"), "ulvar_faction-zerid");
    EXPECT_TRUE(AvatarKeys::own().contains(Zerid));
    EXPECT_TRUE(people.Profile.Described().Elements.isEmpty()) << "Okon looks as before";
}

}  // namespace
}  // namespace ulvar
