/*
 * Checks that a friendship changes on the user's side at once, before the platform answers, and
 * agrees with the platform afterwards. Buttons or the functions of Friendships change what
 * ProfileRepo remembers and send a call, whose answer the tests hold back in a Deferred. When it
 * fails, the list of friends is loaded again and decides what is remembered, unless that can't be
 * had either. Pushed messages may arrive in between and must neither end the wait for somebody
 * else nor be lost. The wording of when somebody was last online is checked too.
 */
#include "client/menu/people/Friendships.h"

#include "client/core/Texts.h"
#include "client/identity/people/ProfileRepo.h"
#include "client/menu/people/FriendButtonsManager.h"
#include "client/menu/people/Person.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/online/PushedMessages.h"
#include "rules/protocol/SocialMessages.h"
#include "tests/client/support/ClientTest.h"
#include "tests/client/support/PlatformStandIn.h"

namespace ulvar {
namespace {

/// The platform knows a friend, somebody who has asked the user, and a stranger. It answers when the test wants it.
class FriendshipsTest : public ClientTest {
protected:
    FriendshipsTest() {
        platform.On(SocialCalls::Friends, [this](const GuidSignal&) {
            FriendInfosSignal all;
            // Set even when nobody is left to list, so the answer is an empty list and not a
            // missing one.
            all.Friends.emplace();
            for (const auto& [id, friendship] : known) {
                if (friendship == "stranger") continue;
                // A friend has accepted on both sides. With asked only the user has, with asks
                // only the other one; Remembered reads the same flags back into words.
                all.Friends->push_back({.HalvexAccountID = id,
                                        .AcceptedSelf = friendship != "asks",
                                        .AcceptedOther = friendship != "asked"});
            }
            return Resolved(all);
        });
        // The members are read when a call comes, so a test can put in a fresh Deferred beforehand
        // and settle it later.
        platform.On(SocialCalls::PublishFriendRequest, [this](const FriendInfoSignal&) { return asked; });
        platform.On(SocialCalls::RemoveFriend, [this](const GuidSignal&) { return other; });
        platform.On(SocialCalls::AnswerFriendRequest, [this](const AnswerFriendRequestSignal&) { return other; });
    }
    std::string Remembered(const Guid& id) const {
        const auto known = people.Find(id);
        return !known ? "stranger" : known->IsFriend() ? "friend" : known->AcceptedSelf ? "asked" : "asks";
    }

    ports::LPManager messages;
    PlatformStandIn platform;
    /// What the platform knows of people, in the words of `Remembered`.
    std::map<Guid, std::string> known{{{1, 1}, "friend"}, {{2, 2}, "asks"}};
    ProfileRepo people;
    struct Notices : ports::NotificationsManager {
        void NewNotification(const QString& text, std::function<void()>) override { Last = text; }
        QString Last;
    } notices;
    Deferred<BoolSignal> asked;
    Deferred<EmptySignal> other;
};

TEST_F(FriendshipsTest, ChangeAtOnceAndThenAsThePlatformSays) {
    const struct {
        void (FriendButtonsManager::*Press)();
        Guid Whom;
        std::string Before;
        std::string After;
        QString Notice;
    } cases[] = {
        {&FriendButtonsManager::add, {3, 3}, "stranger", "asked", "Bo has not been asked. Please try again later."},
        {&FriendButtonsManager::remove,
         {1, 1},
         "friend",
         "stranger",
         "Bo has not been removed. Please try again later."},
        {&FriendButtonsManager::accept,
         {2, 2},
         "asks",
         "friend",
         "Your answer has not reached Bo. Please try again later."},
        {&FriendButtonsManager::decline,
         {2, 2},
         "asks",
         "stranger",
         "Your answer has not reached Bo. Please try again later."}};
    const QString unreachable = Translate("Account/Unreachable");
    // IsDone tells whether the platform has made the change, whatever it answers: a Timeout can
    // hide a success, and a No can come although the change is there.
    const struct {
        const char* Error;
        bool IsDone;
    } answers[] = {{"", true}, {"No", false}, {"No", true}, {"Timeout", true}, {"Timeout", false}};
    for (const auto& [press, whom, before, after, notice] : cases) {
        for (const auto& [error, isDone] : answers) {
            SCOPED_TRACE(before + " to " + after + ": " + error + (isDone ? " done" : ""));
            // Each round starts from the same two people. Logging out drops what the last round
            // left, so MyFriends loads this list.
            known = {{{1, 1}, "friend"}, {{2, 2}, "asks"}};
            people.Logout();
            people.MyFriends();
            EXPECT_EQ(Remembered(whom), before);
            asked = {};
            other = {};
            notices.Last.clear();
            FriendButtonsManager buttons(FriendButtonsManager::Asks::Never);
            bool hasSucceeded = false;
            QObject::connect(&buttons, &FriendButtonsManager::done, [&] { hasSucceeded = true; });
            buttons.Show({.HalvexAccountID = whom, .DisplayName = "Bo"});
            (buttons.*press)();
            EXPECT_EQ(Remembered(whom), after);
            NotifyRemovedFromFriendList news;
            news.FriendInfo = {.HalvexAccountID = {9, 9}};
            messages.HandleMessage(news, false);
            EXPECT_TRUE(buttons.IsBusy()) << "that was somebody else";
            // The answer may come when the list of friends is no longer fresh.
            loop.RunFor(200);
            // Has to come before the answer, because after an error the list is asked for again
            // and decides between before and after.
            if (isDone) known[whom] = after;
            if (*error) {
                BoolSignal refusal;
                EmptySignal otherRefusal;
                refusal.Error = otherRefusal.Error = error;
                // Only one of the two is under way; settling both spares asking which button was
                // pressed.
                asked.Reject(refusal);
                other.Reject(otherRefusal);
            } else {
                asked.Resolve(BoolSignal(true));
                other.Resolve();
            }
            EXPECT_EQ(hasSucceeded, !*error);
            EXPECT_EQ(Remembered(whom), isDone ? after : before);
            // What another device has done is no failure.
            const bool isRefused = error == std::string("No");
            // No with the change done is silent, No without it names what failed, and a Timeout
            // says unreachable even if the change was made.
            EXPECT_EQ(notices.Last, !*error || (isRefused && isDone) ? "" : isRefused ? notice : unreachable);
            // After a failure, adding is possible exactly when the person is a stranger.
            EXPECT_TRUE(hasSucceeded || buttons.CanAdd() == (Remembered(whom) == "stranger"));
            EXPECT_FALSE(buttons.IsBusy());
        }
    }
}

TEST_F(FriendshipsTest, ARequestRepeatsNothingThatThePlatformKnows) {
    std::string sent;
    platform.On(SocialCalls::PublishFriendRequest, [&](const FriendInfoSignal& signal) {
        sent = ToJson(*signal.FriendInfo);
        return asked;
    });
    FriendInfo person{
        .HalvexAccountID = {3, 3}, .DisplayName = "Bo", .ProfilePicUrl = "ulvar_28", .AcceptedSelf = true};
    // Taken before the games, elements and rank are added, so it is the expected request without
    // them.
    const std::string request = ToJson(person);
    person.GamesInfo.LastOnlineSpecificGameUTC.Set("ulvar", {});
    person.AvatarElements = {"avatars/ulvar_28"};
    person.AvatarRank = 9;
    Friendships::Ask(person);
    EXPECT_EQ(sent, request);
    EXPECT_EQ(people.Find({3, 3})->AvatarRank, 9) << "the list shows the whole portrait";
}

TEST_F(FriendshipsTest, ASecondPressWhileTheListLoadsSendsNothing) {
    // Copies of a Deferred share one state, so resolving this one also answers the copy in the
    // lambda. Both presses happen while it is still open.
    const Deferred<FriendInfosSignal> list;
    int answers = 0;
    platform.On(SocialCalls::Friends, [=](const GuidSignal&) { return list; });
    platform.On(SocialCalls::AnswerFriendRequest, [&](const AnswerFriendRequestSignal&) {
        answers++;
        return other;
    });
    const FriendInfo person{.HalvexAccountID = {2, 2}, .DisplayName = "Bo", .AcceptedOther = true};
    for (int presses = 0; presses < 2; presses++) Friendships::Accept(person);
    FriendInfosSignal all;
    all.Friends = {person};
    list.Resolve(all);
    EXPECT_EQ(answers, 1);
    // A refusal undoes the assumed friendship and leads back to the request that the list
    // contains.
    other.Reject();
    EXPECT_EQ(Remembered({2, 2}), "asks");
}

TEST_F(FriendshipsTest, WhatTheOtherOneHasDoneMeanwhileStays) {
    const Guid stranger{3, 3};
    Friendships::Ask({.HalvexAccountID = stranger});
    NotifyFriendRequestAnswer yes;
    yes.FriendInfo = {.HalvexAccountID = stranger, .AcceptedSelf = true, .AcceptedOther = true};
    messages.HandleMessage(yes, false);
    // Without the list nothing could correct a wrong step back. Returning to the state before Ask
    // would give stranger and lose the answer that came in between.
    platform.Refuse(SocialCalls::Friends);
    asked.Reject();
    EXPECT_EQ(Remembered(stranger), "friend");
}

TEST_F(FriendshipsTest, TellsWhenSomebodyWasOnlineLast) {
    const DateTime now = *DateTime::Parse("2026-05-14T12:00:00Z");
    // Halves go to the even number: 6.5 minutes become 6 and 7.5 become 8, while 90 and 150
    // minutes, 1.5 and 2.5 hours, both become 2 hours. The unit is chosen before rounding, so 23.5
    // hours give 24 hours and not 1 day. The last case, 36525 days or about 100 years, counts as
    // not online yet.
    const std::pair<double, const char*> cases[] = {{4.9, "Online now"},
                                                    {6.5, "Last online 6 minutes ago"},
                                                    {7.5, "Last online 8 minutes ago"},
                                                    {60, "Last online 1 hour ago"},
                                                    {90, "Last online 2 hours ago"},
                                                    {150, "Last online 2 hours ago"},
                                                    {23.5 * 60, "Last online 24 hours ago"},
                                                    {30 * 60, "Last online 1 day ago"},
                                                    {36525 * 24 * 60., "Not online yet"}};
    for (const auto& [minutes, text] : cases) {
        const auto ticks = static_cast<std::int64_t>(minutes * TimeSpan::FromMinutes(1).Ticks);
        EXPECT_EQ(LastOnlineText(now + TimeSpan{-ticks}, now), text);
    }
}

}  // namespace
}  // namespace ulvar
