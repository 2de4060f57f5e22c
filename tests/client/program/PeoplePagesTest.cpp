/*
 * Checks the pages about people: profile, friends, messages, requests, rewards and the dialogs
 * around them. A platform in memory answers from fields that tests may change at any moment, such
 * as who is signed in, who the friends are and whether the own profile comes late. Some tests
 * click through the pages, others call the managers directly and look at the counts and items that
 * follow. A handler that a test registers takes the place of the fixture's answer, so it has to be
 * there before the program asks again.
 */
#include "client/core/Preferences.h"
#include "client/program/Program.h"
#include "tests/client/support/PlatformStandIn.h"
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

// Fixed ids for the signed-in user, a friend accepted on both sides and somebody whose request is
// still open.
const Guid Mira{1, 1};
const Guid Okon{2, 2};
const Guid Ravi{3, 3};

FriendInfo InfoOf(const Guid& id, const char* name, int portrait, int rank, double minutes) {
    FriendInfo info{.HalvexAccountID = id,
                    .DisplayName = name,
                    .AvatarElements = {{"avatars/ulvar_" + std::to_string(portrait)}},
                    .AvatarRank = rank,
                    .AcceptedSelf = true,
                    .AcceptedOther = true};
    // The minutes count back from now and lose their fraction: 200 becomes -200, a last visit
    // three hours and twenty minutes ago.
    info.GamesInfo.LastOnlineGlobalUTC = FrameLoop::UtcNow() + TimeSpan::FromMinutes(static_cast<int>(-minutes));
    return info;
}

/// The platform on which Mira is signed in.
struct PeoplesPlatform : PlatformStandIn, ports::HalvexIdentityManager {
    PeoplesPlatform() {
        Accept(GameCalls::Achievements, GameCalls::GetChangedFiles, GameCalls::InsertLocalAiStatistics,
               GameCalls::LocalAiStatistics, GameCalls::MyAchievementsForGame, GameCalls::MyGamesCompact,
               GameCalls::Ranking, LobbyCalls::LobbysInfo, MatchMakingCalls::MatchMakingRequestInfo,
               SocialCalls::AnswerFriendRequest, SocialCalls::AvailableProfilePics, SocialCalls::MergeKey,
               SocialCalls::Replays, SocialCalls::ReportOnline, SocialCalls::UnlockAvatarElements,
               TournamentCalls::AvailableKoTournaments);
        // The third name repeats nine characters 300 times, which makes 2700 with a line break and
        // a tag in each round. The pictures show what the pages make of such a name.
        friends = {InfoOf(Okon, "Okon", 34, 14, 3), InfoOf(Ravi, "Ravi", 28, 2, 200),
                   InfoOf({4, 4}, QString("Ines <b>\n").repeated(300).toUtf8(), 30, 8, 90)};
        // Ravi has accepted and Mira has not, which makes him a request that waits for her answer.
        friends[1].AcceptedSelf = false;
        On(SocialCalls::MyProfile, [this](const EmptySignal&) -> Promise<AccountInfoSignal> {
            // With isSlow set, the caller gets a promise that stays open until a test resolves
            // late. Otherwise the answer is there at once.
            return isSlow ? late : Resolved(ProfileOf(Mira, "Mira", 8));
        });
        // Any id is answered with Okon's name, so a page that shows "Okon" has asked for somebody
        // else's profile.
        On(SocialCalls::Profile, [](const GuidSignal& id) { return Resolved(ProfileOf(id.Guid, "Okon", 14)); });
        On(SocialCalls::Friends, [this](const GuidSignal&) {
            FriendInfosSignal all;
            // Read at each call, so a change to friends shows the next time the program asks.
            all.Friends = friends;
            return Resolved(all);
        });
        On(SocialCalls::MyChatThreadInfosWithFriends, [this](const EmptySignal&) {
            ChatThreadInfosWithFriendsSignal all;
            all.ChatThreadWithFriendInfos.emplace();
            // Makes one thread of two messages per friend, with the friend's id as its own. In
            // Okon's thread Mira spoke last, in the others it was Okon, so those end with words
            // that are not her own.
            for (const FriendInfo& each : friends)
                all.ChatThreadWithFriendInfos->push_back(
                    {ChatThreadMarker{.ChatThreadId = each.HalvexAccountID.ToString(),
                                      .TotalMessageCount = 2,
                                      .LastActiveUTC = *DateTime::Parse("2026-05-14T12:00:00Z"),
                                      .LastActiveUser = each.HalvexAccountID == Okon ? Mira : Okon},
                     each});
            return Resolved(all);
        });
        // Portrait 28 is in this list and in the one of unlockable portraits, so it is already
        // earned. Portrait 34 is in the other list alone and stays locked, which the avatar test
        // relies on.
        On(SocialCalls::GetAvailableAvatarElements, [](const EmptySignal&) {
            return Resolved(ListSignal(std::vector<Text>{"avatars/ulvar_std", "avatars/ulvar_28"}));
        });
        On(SocialCalls::GetAllUnlockableAvatarElements, [](const EmptySignal&) {
            return Resolved(ListSignal(std::vector<Text>{"avatars/ulvar_28", "avatars/ulvar_34"}));
        });
        On(GameCalls::Statistics, [](const StatisticsSignal&) {
            StatisticsReplySignal reply;
            // The statistics are held by pointer and have to exist before the score can be
            // written.
            reply.GameStatistics = std::make_shared<DummyStatistics>();
            reply.GameStatistics->CurrentELOScore = 1284;
            return Resolved(reply);
        });
    }
    // Static, so that a test can build the same reply itself when it resolves late.
    static AccountInfoSignal ProfileOf(const Guid& id, const char* name, int rank) {
        AccountInfoSignal reply;
        reply.AccountInfo = {.HalvexId = id,
                             .DisplayName = name,
                             .AvatarElements = {{"avatars/ulvar_faction-derarid", "corners/ulvar_trophy"}}};
        reply.AvatarRank = rank;
        return reply;
    }
    Guid HalvexId() const override { return user; }
    Promise<QString> RegisterOrLogin() override { return Resolved(QString()); }
    Promise<QString> RegisterOrLoginByItself() override { return Resolved(QString()); }

    // Tests change this to act as somebody else, or set an empty id for nobody being signed in.
    Guid user = Mira;
    std::vector<FriendInfo> friends;
    bool isSlow = false;
    // Handed out while isSlow is set. The test decides when it resolves, and so which of two
    // answers comes last.
    Deferred<AccountInfoSignal> late;
};

class PeoplePagesTest : public ScreenTest {
protected:
    PeoplePagesTest() {
        scene.Window().resize(1920, 1080);
        Prefs().SetInt("FirstTime", 0);
        program = std::make_unique<Program>();
        platform = std::make_unique<PeoplesPlatform>();
        program->Menu.Intro.SkipAll();
        loop.RunFor(2);
    }
    void Choose(const QString& name) {
        Click(name);
        loop.RunFor(1);
    }
    QString Name() { return Find("ProfileName")->property("text").toString(); }

    std::unique_ptr<Program> program;
    /// It comes last, so that everybody finds this one.
    std::unique_ptr<PeoplesPlatform> platform;
};

TEST_F(PeoplePagesTest, ShoulderButtonsLeadAlongTheBar) {
    using enum MenuTab;
    // RB steps forwards along the bar and RT backwards, while LB and LT lead to the profile and
    // the messages. At the start RT stays on NewGame1, and past Credits RB gives Count, which is
    // no page. From Lobbys, Profile and Messages, RB enters the bar at NewGame1 and RT at Credits.
    const struct {
        MenuTab From;
        /// By LB, LT, RB and RT.
        std::array<MenuTab, 4> To;
    } cases[] = {
        {NewGame1, {Profile, Messages, RunningGames, NewGame1}},
        {RunningGames, {Profile, Messages, Tutorial, NewGame1}},
        {Tutorial, {Profile, Messages, Options, RunningGames}},
        {Options, {Profile, Messages, Credits, Tutorial}},
        {Credits, {Profile, Messages, Count, Options}},
        {Lobbys, {Profile, Messages, NewGame1, Credits}},
        {Profile, {Messages, Profile, NewGame1, Credits}},
        {Messages, {Count, Profile, NewGame1, Credits}},
    };
    QList<MenuEntry> entries = program->Menu.Screen.Entries();
    // The table has to cover all entries. A new entry in the menu fails here until it gets a row.
    ASSERT_EQ(entries.size(), std::size(cases));
    for (const auto& [from, to] : cases) {
        // Marks exactly the entry of this row as current, clearing the mark of the row before.
        for (MenuEntry& entry : entries) entry.IsCurrent = entry.Tab == static_cast<int>(from);
        std::array<MenuTab, 4> found{};
        using enum Gamepad::Button;
        // The buttons stand in the same order as the columns of To, since the arrays are compared
        // place by place.
        std::ranges::transform(
            std::array{LeftBumper, LeftTrigger, RightBumper, RightTrigger}, found.begin(),
            [&](Gamepad::Button button) { return ControllerMenuTabManager::LeadTo(entries, button); });
        EXPECT_EQ(found, to) << "from tab " << static_cast<int>(from);
    }
}

TEST_F(PeoplePagesTest, LeadFromTheOwnProfileToFriendsAndMessages) {
    // Ends in the wide layout again, so that the next click starts from the same arrangement as
    // before.
    const auto saveBoth = [this](const QString& name) {
        SavePicture(name);
        program->Foundation.Arrangement.ToggleDesktopView(false);
        loop.RunFor(1);
        SavePicture(name + "-mobile");
        program->Foundation.Arrangement.ToggleDesktopView(true);
        loop.RunFor(1);
    };
    const auto hasNews = [this](const QString& sign) {
        const QList<MenuEntry> entries = program->Menu.Screen.Entries();
        // The sign has to belong to an entry, because the result of the search is used directly.
        return std::ranges::find(entries, sign, &MenuEntry::Sign)->HasNews;
    };
    EXPECT_TRUE(hasNews("messages"));
    EXPECT_TRUE(hasNews("person")) << "Ravi wants to be a friend";
    Choose("Menuperson");
    EXPECT_EQ(Name(), "Mira");
    // Signing in again makes the menu ask anew while the profile is open. Ravi's request is still
    // unanswered then, yet it must not be announced a second time.
    program->Menu.Screen.SignIn();
    loop.RunFor(0.1);
    EXPECT_FALSE(hasNews("person")) << "whoever looks there knows it";
    saveBoth("profile");
    Choose("ChangeAvatar");
    saveBoth("profile-avatar");
    // Portrait 34 is not among Mira's, so choosing it leads to the rewards, which are closed
    // before the editor is left.
    Choose("avatars/ulvar_34");
    SavePicture("profile-avatar-locked");
    Choose("CloseRewards");
    Choose("CancelAvatar");
    Choose("Friends");
    saveBoth("profile-friends");
    // The items of the list carry the person's id in their names, so the click reaches Ravi's row
    // and no other.
    Choose("Accept" + QString::fromStdString(Ravi.ToString()));
    EXPECT_TRUE(ports::ProfileRepo::Instance().IsFriend(Ravi));
    Choose("Friend" + QString::fromStdString(Okon.ToString()));
    EXPECT_EQ(Name(), "Okon");
    EXPECT_TRUE(Find("RemoveFriend"));
    saveBoth("profile-of-friend");
    Choose("BackToOwnProfile");
    EXPECT_EQ(Name(), "Mira");

    Choose("Menumessages");
    saveBoth("messages");
}

TEST_F(PeoplePagesTest, FriendRequestsAreCountedUntilTheyAreSeenOrAnswered) {
    const auto count = [this] { return program->Menu.Screen.Count(MenuTab::Profile); };
    // Delivers a friend request as if the platform had sent it, and returns the person so that a
    // card can be opened for them.
    const auto hearFrom = [this](const Guid& id) {
        NotifyFriendRequest request;
        request.FriendInfo = InfoOf(id, "Juno", 30, 3, 1);
        request.FriendInfo->AcceptedSelf = false;
        ports::LPManager::Instance().HandleMessage(request, false);
        return *request.FriendInfo;
    };
    Choose("Menuperson");
    // The profile page is open, but on Okon. Requests are shown on one's own profile, so this one
    // counts as unseen until the way back leads there.
    program->Menu.People.Profile.OpenPerson(Okon);
    hearFrom({5, 5});
    EXPECT_EQ(count(), 1) << "somebody else's profile is open";
    Choose("BackToOwnProfile");
    EXPECT_EQ(count(), 0);

    Choose("Menuplay");
    // The argument is evaluated before Init runs, so the request has arrived by the time the card
    // opens. Accepting it on the card brings the count back to 0 without a visit to the profile.
    ports::SmallProfileManager::Instance().Init({hearFrom({6, 6})});
    EXPECT_EQ(count(), 1);
    loop.RunFor(1);
    Choose("Accept");
    EXPECT_EQ(count(), 0);
}

TEST_F(PeoplePagesTest, APageBeginsAnewUnlessAGameLeadsBackToIt) {
    const auto open = [this](MenuTab page) {
        program->Menu.Screen.GoToTab(page);
        loop.RunFor(1);
    };
    open(MenuTab::Profile);
    Choose("Friends");
    Find("PlayerName")->setProperty("text", "cyr");
    Choose("Replays");
    // Hiding the menu and loading it again stands for a game in between. The profile then still
    // has tab 3, the replays, open.
    program->Menu.Screen.Hide();
    program->Menu.Screen.FullyLoaded(false);
    open(MenuTab::Profile);
    EXPECT_EQ(program->Menu.People.Profile.CurrentTab(), 3);
    // Leaves the replays in two ways, by another page and by choosing the profile again. Both have
    // to end at tab 0.
    for (const MenuTab elsewhere : {MenuTab::NewGame1, MenuTab::Profile}) {
        Choose("Replays");
        open(elsewhere);
        open(MenuTab::Profile);
        EXPECT_EQ(program->Menu.People.Profile.CurrentTab(), 0);
    }
    Choose("Friends");
    // The text typed into the search before the game must be gone as well, not just the tab.
    EXPECT_EQ(Find("PlayerName")->property("text"), "");
}

TEST_F(PeoplePagesTest, TheMenuCountsNothingAfterSigningOut) {
    platform->On(LobbyCalls::LobbysInfo, [](const EmptySignal&) {
        LobbysInfoReplySignal counts;
        counts.MyInvitesCount = 3;
        return Resolved(counts);
    });
    platform->On(MatchMakingCalls::MatchMakingRequestInfo, [](const StringSignal&) {
        MatchMakingRequestInfoSignal wishes;
        wishes.MatchMakingQueueRequest.emplace().RequestedGamesCount = 2;
        return Resolved(wishes);
    });
    platform->On(GameCalls::MyGamesCompact, [](const EmptySignal&) {
        MyGamesCompactReplySignal games;
        CompactGame game;
        game.Players.emplace(2);
        // Puts in four copies of the same game, which count as four invitations.
        games.Invites.emplace(4, game);
        return Resolved(games);
    });
    // The program asked once while the fixture was set up, so it has to ask again to hear the
    // answers registered above.
    program->Menu.Screen.SignIn();
    loop.RunFor(0.1);
    const auto total = [&] {
        int count = 0;
        // HasNews is a bool and adds 1 when it is set.
        for (const MenuEntry& entry : program->Menu.Screen.Entries()) count += entry.Count + entry.HasNews;
        return count;
    };
    const auto isWaiting = [&] {
        return std::ranges::any_of(program->Menu.Play.Kinds(), [](const GameKind& kind) {
            return kind.Name == "RankedGame" && !kind.Foot.isEmpty();
        });
    };
    // The sum is 9: 1 for unread messages, 3 from MyInvitesCount, 4 invited games and 1 for Ravi.
    // The two ranked games asked for are not in it, since they show in the foot of their own
    // entry.
    EXPECT_EQ(total(), 1 + 3 + 4 + 1) << "messages, invitations, games, a request";
    EXPECT_TRUE(isWaiting());
    // Without an account there is no line.
    platform->Online = false;
    program->Identity.Identity.Logout();
    EXPECT_EQ(total(), 0);
    EXPECT_FALSE(isWaiting());
}

TEST_F(PeoplePagesTest, NoDialogStaysOverAGameThatOpensByItself) {
    Choose("Menuperson");
    bool isAskedInVain = false;
    // Pairs each panel with the way to open it. The sign-in also notes when its promise fails,
    // because whoever waits for it must hear that the dialog was closed.
    const std::pair<Tweener*, std::function<void()>> dialogs[]{
        {program->Menu.People.AvatarEditor.Panel(), [this] { program->Menu.People.AvatarEditor.open(); }},
        {program->Menu.People.Card.Panel(), [] { ports::SmallProfileManager::Instance().Init({}); }},
        {program->Identity.Merger.Panel(), [this] { program->Identity.Merger.Show(); }},
        {program->Identity.Registration.Panel(), [this] { program->Identity.Registration.Register(); }},
        {program->Identity.Credentials.Panel(),
         [&] { program->Identity.Credentials.RetrieveCredentials().Fail([&] { isAskedInVain = true; }); }},
        {program->Options.Gate.Panel(), [this] { program->Options.Gate.Show([] {}); }},
        {program->Options.Privacy.Panel(),
         [this] { program->Options.Privacy.Init({.PrivacyPolicy = true, .AsksForConsent = true}); }},
        {program->Options.Reports.Panel(), [this] { program->Options.Reports.Show({}); }},
        {program->Menu.Lobbies.Ranked.Panel(), [this] { program->Menu.Lobbies.Ranked.Panel()->Enter(); }},
        {program->Options.Account.Panel(), [this] { program->Options.Account.Show(); }}};
    // Nothing is closed in between, so at the end all of them are open together and Hide has to
    // deal with the whole pile.
    for (const auto& [dialog, open] : dialogs) {
        open();
        loop.RunFor(1);
        EXPECT_TRUE(dialog->IsShown());
    }
    // An unfinished report, looked for again at the end: closing the dialog must not lose what was
    // typed.
    Find("Report")->setProperty("text", "The game st");
    program->Menu.Screen.Hide();
    loop.RunFor(1);
    for (const auto& [dialog, open] : dialogs) EXPECT_FALSE(dialog->IsShown());
    EXPECT_TRUE(isAskedInVain);

    // Consent was still open when the menu was hidden, so that dialog has to come back by itself.
    program->Menu.Screen.FullyLoaded(true);
    loop.RunFor(1);
    EXPECT_TRUE(program->Options.Privacy.Panel()->IsShown()) << "people have not agreed yet";
    bool leavesLobbies = false;
    // Registered before declining, since asking for one's own lobbies is the sign that the program
    // is about to leave them.
    platform->On(LobbyCalls::MyLobbys, [&](const EmptySignal&) {
        leavesLobbies = true;
        return Resolved(CompactLobbyListReplySignal());
    });
    program->Options.Privacy.decline();
    EXPECT_TRUE(leavesLobbies) << "a fast game would begin without them";
    program->Options.Reports.Show({});
    loop.RunFor(1);
    EXPECT_EQ(Find("Report")->property("text"), "The game st");
}

TEST_F(PeoplePagesTest, WhoWasAskedForLastStays) {
    platform->isSlow = true;
    // Asks for one's own profile, whose answer hangs. Okon's is answered at once, and Mira's
    // arrives after it. The late answer must not replace the person asked for last.
    ports::MenuScreenManager::Instance().GoToProfile();
    ports::ProfileManager::Instance().OpenPerson(Okon);
    platform->late.Resolve(PeoplesPlatform::ProfileOf(Mira, "Mira", 8));
    loop.RunFor(1);
    EXPECT_EQ(Name(), "Okon");

    ports::SmallProfileManager& card = ports::SmallProfileManager::Instance();
    card.Init(
        {{.HalvexAccountID = Okon, .DisplayName = "Okon", .AvatarElements = {{"avatars/ulvar_34"}}, .AvatarRank = 14}});
    loop.RunFor(1);
    SavePicture("small-profile");
    EXPECT_EQ(card.ShownFor(), Okon);
    card.Close();
    EXPECT_TRUE(card.ShownFor().IsEmpty());
}

TEST_F(PeoplePagesTest, ScenariosOpenTheLineForWhoeverIsSignedIn) {
    platform->On(GameCalls::LocalAiStatistics, [](const GuidAndPrefixSignal&) {
        LocalAiStatisticsReplySignal reply;
        // One win at level 2 in the first scenario is expected to show as two stars.
        reply.LocalAiStatistics = {{.AiLevel = 2, .Scenario = +Scenarios::All()[0].Challenge, .Won = 1}};
        return Resolved(reply);
    });
    platform->On(SocialCalls::MyProfile, [this](const EmptySignal&) {
        // The line opens with the first call.
        platform->Online = true;
        return Resolved(PeoplesPlatform::ProfileOf(Mira, "Mira", 8));
    });
    platform->Online = false;
    // Nobody comes first on purpose: Mira's round puts the platform online and nothing takes it
    // offline again. With the empty id the line has to stay closed and the stars at 0.
    for (const Guid& user : {Guid(), Mira}) {
        platform->user = user;
        // Going to another page first makes the second call enter the scenarios anew in both
        // rounds.
        ports::MenuScreenManager::Instance().GoToTab(MenuTab::NewGame1);
        ports::MenuScreenManager::Instance().GoToTab(MenuTab::Scenarios);
        loop.RunFor(1);
        EXPECT_EQ(platform->Online, user == Mira);
        EXPECT_EQ(program->Tutorial.Scenarios.Rows()[0].Stars, user == Mira ? 2 : 0);
    }
}

TEST_F(PeoplePagesTest, WhatWasEarnedOfflineIsKnownAndAnnouncedLater) {
    // Collects announcements instead of showing them.
    struct Notices : ports::NotificationsManager {
        void NewReward(const QString& text) override { told << text; }
        QStringList told;
    };
    // What the platform knows. The handlers refer to it and read it at each call, so an
    // achievement unlocked along the way is in later answers.
    AchievementsInfoSignal known;
    const auto unlock = [&](const std::string& name) {
        known.AchievementInfo->TriggeredAchievements->Set(name, {.Unlocked = true});
    };
    known.AchievementInfo.emplace();
    unlock("Noob");
    platform->On(GameCalls::MyAchievementsForGame, [&](const EmptySignal&) { return Resolved(known); });
    platform->On(GameCalls::Achievements, [&](const GuidSignal&) { return Resolved(known); });
    platform->On(GameCalls::UnlockAchievements, [&](const ListSignal<Text>& names) {
        for (const Text& name : *names.Values) unlock(*name);
        return Resolved(EmptySignal());
    });
    ports::AchievementsManager& achievements = ports::AchievementsManager::Instance();
    // Notices exists just for this call, so the list holds what was told on leaving this one game.
    // Afterwards announcements go to the program's own display again.
    const auto leaveGame = [&] {
        Notices notices;
        achievements.UnlockQueuedAchievements();
        return notices.told;
    };

    // Somebody whom the platform has told nothing yet.
    platform->user = Ravi;
    ports::LPManager::Instance().HandleMessage(ports::SignedOut(), false);
    platform->Online = false;
    // Two games of the same challenge with 1 and 2 stars. They earn one portrait, which has to be
    // announced once and not twice.
    for (const int level : {1, 2}) {
        const auto game = std::make_shared<Game>();
        game->Id = Guid::NewGuid();
        game->MetaGameInfos.GameType = GameType::Local;
        game->CurrentChallenge = ChallengeType::RingWorld;
        game->CurrentChallengeStars = level;
        game->Players.Set(Mira, {});
        ports::RewardsManager::Instance().ProcessGame(game, true);
    }
    // The platform already has this one, but the program cannot know that while offline. It must
    // stay silent now and also after the connection is back.
    achievements.UnlockAchievement("Noob");
    EXPECT_EQ(leaveGame(), QStringList());
    platform->Online = true;
    // With the line open, this brings the portrait earned offline to the platform, where the next
    // check finds it.
    ports::RewardsManager::Instance().Init();
    EXPECT_TRUE(known.AchievementInfo->TriggeredAchievements->Find("AvatarRingWorld"));
    EXPECT_EQ(leaveGame(), QStringList("Reward earned: Portrait of \"The ring\"")) << "one was known before";
    // Earning the same portrait again must not announce it a second time.
    achievements.UnlockAchievement("AvatarRingWorld");
    EXPECT_EQ(leaveGame(), QStringList());

    // No Notices is in place here, so the reward appears on the screen and can be found as an
    // item.
    achievements.UnlockAchievement("DavidAndGoliath");
    achievements.UnlockQueuedAchievements();
    loop.RunFor(1);
    EXPECT_EQ(Find("Reward")->property("text").toString(), "Reward earned: David And Goliath");
    // The menu tells of new scenarios at the same time.
    const auto placeOf = [&](const char* name) { return Find(name)->mapRectToScene(Find(name)->boundingRect()); };
    SavePicture("reward");
    EXPECT_FALSE(placeOf("Reward").intersects(placeOf("Show me")));
    program->Foundation.Arrangement.ToggleDesktopView(false);
    loop.RunFor(0.5);
    SavePicture("reward-mobile");
    EXPECT_FALSE(placeOf("Reward").intersects(placeOf("Show me")));
}

}  // namespace
}  // namespace ulvar
