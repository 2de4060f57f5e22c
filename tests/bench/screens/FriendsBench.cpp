/*
 * Measures frames of a friend list with 500 entries, while it scrolls and while one friend
 * changes. ManyFriends answers the calls for the profile and the friends from memory, and
 * FriendsOnScreen opens the page and finds the list. Measure then applies one change per frame and
 * counts the change together with the frame.
 */
#include "client/foundation/media/CloudAssetRepository.h"
#include "client/identity/people/ProfileRepo.h"
#include "client/menu/profile/PeopleScreen.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/bench/screens/DrawnFrames.h"
#include "tests/client/support/PlatformStandIn.h"

#include <QTemporaryDir>

/// What a frame of a profile with 500 friends costs without a graphics card.
namespace ulvar {
namespace {

struct ManyFriends : PlatformStandIn, ports::HalvexIdentityManager {
    ManyFriends() {
        On(SocialCalls::MyProfile, [](const EmptySignal&) {
            AccountInfoSignal own;
            own.AccountInfo = {.HalvexId = {1, 1}, .DisplayName = "Mira"};
            return Resolved(own);
        });
        On(SocialCalls::Friends, [](const GuidSignal&) {
            FriendInfosSignal all;
            all.Friends.emplace();
            for (int i = 0; i < 500; i++) all.Friends->push_back(Friend(i));
            return Resolved(all);
        });
    }
    // Since 37 and 500 have no common factor, the 500 names all differ but do not come in order:
    // friend 1 is "Friend 37" and friend 14 is "Friend 18". The pictures repeat after 14 friends
    // and the ranks after 18. The ids start with 2, so none equals the player's own.
    static FriendInfo Friend(int number) {
        return {.HalvexAccountID = {2, static_cast<std::uint64_t>(number)},
                .DisplayName = "Friend " + std::to_string(number * 37 % 500),
                .AvatarElements = {{"avatars/ulvar_" + std::to_string(28 + number % 14)}},
                .AvatarRank = number % 18,
                .AcceptedSelf = true,
                .AcceptedOther = true};
    }
    Guid HalvexId() const override { return {1, 1}; }
    Promise<QString> RegisterOrLogin() override { return Resolved(QString()); }
};

struct FriendsOnScreen {
    FriendsOnScreen() {
        const ScenePart page = people.Parts().front();
        QQuickItem& item = scene.Add(page);
        people.Profile.Open();
        people.Profile.chooseTab(1);
        people.Profile.Page()->Enter();
        // Gives the page time to build its content before the list is looked up, and keeps the
        // opening out of the measured frames.
        for (int i = 0; i < 60; i++) frames.Next();
        list = item.findChild<QQuickItem*>("FriendList");
    }

    FrameLoop loop;
    Workers workers{1};
    Scene scene;
    // Has to come before the pictures, which take its path. The folder is deleted when the screen
    // goes.
    QTemporaryDir folder;
    CloudAssetRepository pictures{folder.path()};
    ports::LPManager messages;
    ManyFriends platform;
    ProfileRepo repo;
    PeopleScreen people;
    // Keeps references to the loop and the scene, so it has to be declared after both.
    DrawnFrames frames{loop, scene};
    QQuickItem* list = nullptr;
};

void Friends(benchmark::State& state, void (*change)(FriendsOnScreen& screen, int frame)) {
    FriendsOnScreen screen;
    Measure(state, screen, change);
}

MEASURE_FRAMES(Friends, Scroll, [](FriendsOnScreen& screen, int frame) {
    // A row and a half each time, down and up again.
    const int place = frame % 600;
    // The list moves 96 units per frame, reaches 28800 at frame 300 and is back at 0 at frame 600,
    // where the cycle starts again.
    screen.list->setProperty("contentY", 96 * (place < 300 ? place : 600 - place));
});
MEASURE_FRAMES(Friends, FriendChanges, [](FriendsOnScreen& screen, int frame) {
    NotifyFriendRequestAnswer news;
    news.FriendInfo = ManyFriends::Friend(250);
    // The rank differs from that of the frame before, going from 17 back to 0, so each message
    // brings a real change.
    news.FriendInfo->AvatarRank = frame % 18;
    // The news takes the way of a pushed message, so handling it is part of the measured time.
    screen.messages.HandleMessage(news, false);
});

}  // namespace
}  // namespace ulvar
