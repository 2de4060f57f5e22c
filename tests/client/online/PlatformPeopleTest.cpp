/*
 * Runs the social side of the platform with Ann at a real client and Ben as a caller on the
 * platform itself. Ann's questions go over the sockets through Ask, which turns the loop until the
 * reply is there, while platform.Ask gives Ben his answer directly. What Ben causes reaches Ann as
 * a push, so tests register Listen first and then wait with Until. Friendship, merging, avatars,
 * ratings and a large made-up crowd are then checked by asking the platform again.
 */
#include "client/elements/AvatarKeys.h"
#include "client/identity/people/ProfilePicsRepo.h"
#include "client/online/OnlineRoom.h"
#include "client/online/hub/BackendAddress.h"
#include "rules/protocol/GameMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/client/online/OnlineTest.h"
#include "tests/platform/MadeUpPeople.h"

#include <gmock/gmock.h>

namespace ulvar {
namespace {

using testing::ElementsAre;

/// Ann sits at a client. Ben is elsewhere, and his calls come at once.
class PlatformPeopleTest : public OnlineTest {
protected:
    // The signal's type is taken from the call alone, through type_identity_t, so callers can pass
    // a plain braced list. Without a signal a default one is sent.
    template <class Sent, class Reply>
    Reply Ask(const HubCall<Sent, Reply>& call, const std::type_identity_t<Sent>& signal = {}) {
        std::optional<Reply> answer;
        hub.Call(call, signal).Always([&](const Reply& reply) { answer = reply; });
        EXPECT_TRUE(Until([&] { return answer.has_value(); }));
        return *answer;
    }
    /// The last message of the kind that has reached Ann. It lives as long as the test.
    template <class Message>
    const std::optional<Message>& Listen() {
        // The listener shares ownership of the slot, so the returned reference outlives this
        // method. A newer message overwrites the older one.
        const auto last = std::make_shared<std::optional<Message>>();
        messages.AddListener<Message>([last](const Message& message, bool) { *last = message; });
        return *last;
    }
    std::vector<FriendInfo> FriendsOf(const Guid& account) {
        return *Ask(SocialCalls::Friends, GuidSignal(account)).Friends;
    }

    const Guid ann = identity.HalvexId();
    const Guid ben = platform.People.Register("ben@example.org", "s3cret", "Ben")->Profile.HalvexId;
};

TEST_F(PlatformPeopleTest, BecomeFriendsWriteAndPart) {
    const auto& answered = Listen<NotifyFriendRequestAnswer>();
    const auto& written = Listen<NotifyNewChatMessage>();
    const auto& changed = Listen<NotifyFriendSettingsUpdate>();
    const auto& removed = Listen<NotifyRemovedFromFriendList>();

    const auto found = Ask(SocialCalls::SearchForUsersWithDisplayName, StringSignal("bEN"));
    ASSERT_EQ(found.Users->size(), 1u);
    const FriendInfoSignal request(FriendInfo{.HalvexAccountID = found.Users->front().HalvexId});
    // The request counts as Ann's own acceptance. Ben's is still missing, and until he answers,
    // the platform refuses chat between them.
    EXPECT_TRUE(Ask(SocialCalls::PublishFriendRequest, request).Value);
    EXPECT_TRUE(FriendsOf(ann)[0].AcceptedSelf);
    EXPECT_FALSE(FriendsOf(ann)[0].AcceptedOther);
    EXPECT_EQ(Ask(SocialCalls::ChatToUser, {ben, {.Message = "Hello?"}}).Error, "Only friends write to each other");
    platform.Ask(ben, SocialCalls::AnswerFriendRequest, {true, false, ann});
    ASSERT_TRUE(Until([&] { return answered.has_value(); }));
    EXPECT_TRUE(answered->FriendInfo->AcceptedSelf && answered->FriendInfo->AcceptedOther);

    const auto thread = [&] {
        const auto threads = Ask(SocialCalls::MyChatThreadInfosWithFriends).ChatThreadWithFriendInfos;
        EXPECT_EQ(threads->size(), 1u);
        return threads->at(0).Marker.value();
    };
    // Both ids make up the thread's id, the greater one first, so it is the same whichever of the
    // two asks.
    const auto [lesser, greater] = std::minmax({ann.ToString(), ben.ToString()});
    EXPECT_EQ(thread().ChatThreadId, greater + lesser);
    EXPECT_EQ(thread().LastActiveUTC, DateTime());
    platform.Ask(ben, SocialCalls::ChatToUser, {ann, {.Message = "Hello!"}});
    ASSERT_TRUE(Until([&] { return written.has_value(); }));
    EXPECT_EQ(written->Msg->Message, "Hello!");
    EXPECT_EQ(thread().LastActiveUser, ben);
    EXPECT_EQ(thread().TotalMessageCount, 1);
    EXPECT_EQ(thread().NewestReadMessage, 0);
    // Receiving a message does not mark it as read: of one message, 0 are read until Ann says 1.
    Ask(SocialCalls::MarkChatThreadRead, {greater + lesser, 1});
    EXPECT_EQ(thread().NewestReadMessage, 1);

    // Gives the error code, or the stored name with ", changed" when the platform altered the
    // wish. " Benno  B. " loses its spare spaces and is marked, while "Benno" is stored as typed
    // and is not. "ann" is taken, since case does not count.
    const auto rename = [&](const char* name) {
        const auto answer = platform.Ask(ben, SocialCalls::SetDisplayName, {name, {}});
        return answer.ErrorCode.value_or(*answer.DisplayName + (answer.NameChanged ? ", changed" : ""));
    };
    EXPECT_EQ(rename("ann"), "taken");
    EXPECT_EQ(rename(" Benno  B. "), "Benno B., changed");
    EXPECT_EQ(rename("Benno"), "Benno");
    // The update for "Benno B." may be the one that stands there first, so this waits for the name
    // and not merely for a message.
    ASSERT_TRUE(Until([&] { return changed && changed->FriendInfo->DisplayName == "Benno"; }));

    EXPECT_TRUE(platform.Ask(ben, SocialCalls::DeleteAccount).Value);
    ASSERT_TRUE(Until([&] { return removed.has_value(); }));
    EXPECT_TRUE(FriendsOf(ann).empty());
    EXPECT_TRUE(Ask(SocialCalls::Profile, GuidSignal(ben)).AccountInfo->HalvexId.IsEmpty());
}

TEST_F(PlatformPeopleTest, MakeOneAccountOfTwo) {
    const Guid cid = platform.People.Register("cid@example.org", "s3cret", "Cid")->Profile.HalvexId;
    // Cid is Ben's friend and not Ann's, so the friendship between Ann and Cid at the end can come
    // only from the merge.
    for (const auto& [one, other] : {std::pair(ben, cid), {cid, ben}}) platform.Known.Accept(one, other);
    const Text key = platform.Ask(ben, SocialCalls::MergeKey).String;
    // Counts the characters after the last hyphen: in "AB-123456789" the size is 12 and the hyphen
    // is at 2, which leaves 9.
    EXPECT_EQ(key->size() - key->rfind('-') - 1, 9u) << "as people type it";
    // A wrong key merges nothing and does not use up the right one, which works in the next line.
    EXPECT_TRUE(Ask(SocialCalls::MergeAccountIntoThisAccount, StringSignal(*key + "0")).Error);
    EXPECT_FALSE(Ask(SocialCalls::MergeAccountIntoThisAccount, StringSignal(*key)).Error);
    EXPECT_TRUE(platform.Known.AreFriends(ann, cid));
    EXPECT_FALSE(platform.People.Find(ben));
}

TEST_F(PlatformPeopleTest, WearWhatTheyHaveEarned) {
    const std::string portrait = "avatars/ulvar_28";
    const ListSignal<Text> elements(std::vector<Text>{portrait});
    // Both ways of choosing a picture are refused while it is locked: the avatar elements, and the
    // profile image, which names it without its folder.
    EXPECT_EQ(Ask(SocialCalls::SetAvatarElements, elements).Error, "Not unlocked yet: avatars/ulvar_28");
    EXPECT_FALSE(Ask(SocialCalls::SetProfileImage, {"Ann", "ulvar_28"}).Done);
    EXPECT_THAT(*Ask(SocialCalls::GetAllUnlockableAvatarElements).Values, testing::Contains(portrait));

    InsertLocalAiStatisticsSignal game;
    game.AiLevel = 1;
    game.Scenario = 1;
    // One game lost and two won. They add up to 3 games, 2 wins and a highscore of 120, as the
    // later 90 does not replace it.
    for (const auto& [won, score] : {std::pair(false, -32768), std::pair(true, 120), std::pair(true, 90)}) {
        game.Won = won;
        game.Score = score;
        Ask(GameCalls::InsertLocalAiStatistics, game);
    }
    Ask(GameCalls::UnlockAchievements, ListSignal<Text>(std::vector<Text>{"AvatarTheSpiceMustFlow", "Nonsense"}));
    Ask(SocialCalls::UnlockAvatarElements, elements);
    const std::vector<Text> available = *Ask(SocialCalls::GetAvailableAvatarElements).Values;
    EXPECT_THAT(available, testing::Contains(portrait));
    // The same element in other letters must not be entered a second time.
    Ask(SocialCalls::UnlockAvatarElements, ListSignal<Text>(std::vector<Text>{"Avatars/ULVAR_28"}));
    EXPECT_EQ(*Ask(SocialCalls::GetAvailableAvatarElements).Values, available);
    EXPECT_FALSE(Ask(SocialCalls::SetAvatarElements, elements).Error);

    // Ben sees it all.
    const LocalAiStatistics results =
        platform.Ask(ben, GameCalls::LocalAiStatistics, {ann, "ulvar"}).LocalAiStatistics->at(0);
    EXPECT_EQ(std::tuple(results.Games, results.Won, results.Highscore), std::tuple(3, 2, 120));
    const auto achievements =
        *platform.Ask(ben, GameCalls::Achievements, GuidSignal(ann)).AchievementInfo->TriggeredAchievements;
    EXPECT_EQ(achievements.size(), 1u);
    EXPECT_TRUE(achievements["AvatarTheSpiceMustFlow"].Unlocked);
    EXPECT_THAT(*platform.Ask(ben, SocialCalls::Profile, GuidSignal(ann)).AccountInfo->AvatarElements,
                ElementsAre(portrait));
}

TEST_F(PlatformPeopleTest, AreRatedAfterARankedGame) {
    platform.Known.Accept(ann, ben);
    platform.Known.Accept(ben, ann);
    const auto& ended = Listen<NotifyEndOfGameRanking>();
    const auto& startOfFriend = Listen<NotifyGameWithFriendsStarted>();
    const auto& endOfFriend = Listen<NotifyGameWithFriendsEnded>();
    const auto& ratingOfFriend = Listen<NotifyFriendEloRankChanged>();
    // The reply shows that Ann's line is open before the game starts, so that its pushes find her.
    Ask(SocialCalls::Heartbeat);
    HostedGame& game =
        StartRankedGame(platform.Games, {platform.People.Find(ann)->Profile, platform.People.Find(ben)->Profile});
    ASSERT_TRUE(Until([&] { return startOfFriend.has_value(); }));
    const Guid gameId = game.State().Id;
    EXPECT_TRUE(Ask(SocialCalls::Replays, {ann, "ulvar"}).Replays->empty());
    EXPECT_TRUE(Ask(SocialCalls::ConcreteReplay, GuidSignal(gameId)).Error);

    platform.Ask(ben, GameCalls::SurrenderGame, GuidSignal(gameId));
    ASSERT_TRUE(Until([&] { return ended && endOfFriend && ratingOfFriend; }));
    EXPECT_EQ(endOfFriend->WinnerId, ann);
    EXPECT_EQ(endOfFriend->GameType, "Ranked");
    EXPECT_EQ(ratingOfFriend->MatchResult->AccountId, ben);
    const MatchResult& won = *std::ranges::find(*ended->EloRanks, ann, &MatchResult::AccountId);
    // The winner goes from 0 to 342 points and from Rank0 to Rank3. Ranking, profile and
    // statistics below must agree with that.
    EXPECT_EQ(std::tuple(won.RankingPoints, won.RankingPointsOld, won.RankName, won.RankNameOld),
              std::tuple(342, 0, "Rank3", "Rank0"));

    // Ann asks, but with Ben's id, so MyRank is Ben's place, behind Ann.
    const auto ranking = Ask(GameCalls::Ranking, GuidSignal(ben)).RankingInfo;
    EXPECT_EQ(ranking->Top10->at(0).AccountId, ann);
    EXPECT_EQ(std::pair(ranking->MyRank, *ranking->MyRankName), std::pair(2, std::string("Rank0")));
    EXPECT_EQ(Ask(SocialCalls::MyProfile).AvatarRank, 3);
    StatisticsSignal question;
    question.UserId = ann;
    const StatisticsReplySignal statistics = Ask(GameCalls::Statistics, question);
    EXPECT_EQ(statistics.GameStatistics->CurrentELOScore, 342);
    EXPECT_EQ(statistics.AllAchievements->size(), 47u);
    EXPECT_THAT(*statistics.UnlockedAchievements, testing::Contains("Noob"));

    EXPECT_TRUE(Ask(SocialCalls::ConcreteReplay, GuidSignal(gameId)).Replay->TurnSteps);
    EXPECT_EQ(Ask(SocialCalls::Replays, {ann, "ulvar"}).Replays->size(), 1u);
    // Takes the replay off Ann's list alone; Ben keeps his.
    Ask(SocialCalls::RemoveReplayFromAccount, {"ulvar", gameId});
    EXPECT_TRUE(Ask(SocialCalls::Replays, {ann, "ulvar"}).Replays->empty());
    EXPECT_EQ(Ask(SocialCalls::Replays, {ben, "ulvar"}).Replays->size(), 1u);
}

TEST_F(PlatformPeopleTest, CanBeMadeUp) {
    MakeUpPeople(platform, ann, 500, 2000);
    const std::vector<FriendInfo> friends = FriendsOf(ann);
    // The 500 friends, and one person whom Ann has not accepted and who has no thread in the check
    // below.
    EXPECT_EQ(friends.size(), 501u);
    EXPECT_EQ(std::ranges::count(friends, false, &FriendInfo::AcceptedSelf), 1);
    const auto threads = Ask(SocialCalls::MyChatThreadInfosWithFriends).ChatThreadWithFriendInfos;
    EXPECT_EQ(threads->size(), 500u);
    EXPECT_EQ(threads->at(0).Marker->TotalMessageCount, 2000);
    EXPECT_EQ(threads->at(1).Marker->NewestReadMessage, 0);
    const RankingInfo ranking = *Ask(GameCalls::Ranking, GuidSignal(ann)).RankingInfo;
    EXPECT_EQ(ranking.Top10->size(), 10u);
    ASSERT_EQ(ranking.MySegment->size(), 10u);
    // Ann stands sixth in a segment of ten, with five people above her, and index 4 is the
    // neighbour just above.
    EXPECT_EQ(ranking.MySegment->at(5).AccountId, ann);
    EXPECT_GE(ranking.MySegment->at(4).EloScore, 1284);
    EXPECT_EQ(Ask(SocialCalls::Replays, {ann, "ulvar"}).Replays->size(), 3u);

    // Pictures that are not built in come over the web.
    OnlineRoom::Content content;
    WebClient web;
    BackendAddress::Use(platform.Url().section("//", 1));
    ProfilePicsRepo pictures(qEnvironmentVariable("XDG_DATA_HOME"));
    std::vector<ports::ProfilePic> offered;
    pictures.GetAvailableProfilePics().Done([&](const auto& all) { offered = all; });
    EXPECT_TRUE(Until([&] { return offered.size() == 11; }));
    for (const ports::ProfilePic& each : offered) {
        EXPECT_FALSE(each.Picture.isNull()) << each.Name.toStdString();
        // Names of seven characters, such as ulvar_0, pass by their length. A longer one such as
        // ulvar_28, with eight, must have a sign other than "guest".
        const bool isOfFamily = each.Name.size() == QStringLiteral("ulvar_0").size();
        EXPECT_TRUE(isOfFamily || AvatarKeys::sign("avatars/" + each.Name) != "guest");
    }
}

}  // namespace
}  // namespace ulvar
