/*
 * Checks how things on the screen take turns: named changes that move several Tweeners in stages,
 * menu panels of which one is in at a time, and notifications that share one bar. Moves take half
 * a second, so the tests run the loop just short of an end or just past it and then read the
 * current layouts. Finished changes are logged through their promises, which gives the order in
 * which they ended.
 */
#include "client/foundation/dialogs/NotificationsManager.h"
#include "client/foundation/transitions/MenuPanelManager.h"
#include "client/foundation/transitions/TransitionQueueManager.h"
#include "tests/client/support/ClientTest.h"

namespace ulvar {
namespace {

class TransitionQueueTest : public ClientTest {
protected:
    TransitionQueueTest() {
        // Three stages: the menu enters, nothing happens, then the game leaves while the bar
        // enters. An empty stage takes no time, so the change lasts 0.5 + 0.5 = 1 second.
        changes.Add("Menu", {{{&menu, "Enter"}}, {}, {{&game, "Exit"}, {&bar, "Enter"}}});
        changes.Add("Game", {{{&menu, "Exit"}}, {{&game, "Enter"}}});
        changes.Add("Empty", {});
    }

    void Play(const QString& name) {
        // The name is logged when the change has ended, not when it is asked for.
        changes.Play(name).Done([=, this] { played += name; });
    }

    TransitionQueueManager changes;
    Tweener menu;
    Tweener game;
    Tweener bar;
    QStringList played;
};

TEST_F(TransitionQueueTest, ChangesPlayOneAfterTheOtherInStages) {
    changes.Play("Menu").Done([&] {
        played += "Menu";
        // Asked for from within the end of "Menu", when "Game" is already waiting, so it comes
        // after "Game".
        Play("Empty");
    });
    Play("Game");
    loop.RunFor(0.4);
    EXPECT_FALSE(bar.IsShown());
    loop.RunFor(0.2);
    EXPECT_TRUE(bar.IsShown());
    loop.RunFor(0.4);
    EXPECT_EQ(played, QStringList("Menu"));
    // "Menu" has just ended at 0.4 + 0.2 + 0.4 = 1 second, and "Game" has begun in the same step.
    EXPECT_EQ(menu.Current(), "Exit");
    loop.RunFor(1.1);
    EXPECT_EQ(played, QStringList({"Menu", "Game", "Empty"}));
    EXPECT_EQ(changes.CurrentState, "Empty");
}

TEST_F(TransitionQueueTest, TheCurrentAndAnUnknownStateAreReachedAtOnce) {
    // Neither a repeated state nor one that was never added needs the loop to run. The unknown
    // name still becomes the current state.
    Play("Empty");
    Play("Empty");
    Play("Nowhere");
    EXPECT_EQ(played, QStringList({"Empty", "Empty", "Nowhere"}));
    EXPECT_EQ(changes.CurrentState, "Nowhere");
}

TEST_F(TransitionQueueTest, WaitsWhileLocked) {
    changes.Lock();
    for (const char* name : {"Game", "Empty", "Menu"}) Play(name);
    loop.RunFor(2);
    EXPECT_EQ(played, QStringList());
    changes.Unlock();
    // The short opening is enough to start "Game", which plays to its end under the new lock,
    // while "Empty" behind it has to wait.
    changes.Lock();
    loop.RunFor(2);
    EXPECT_EQ(played, QStringList("Game"));
    changes.Unlock();
    loop.RunFor(2);
    EXPECT_EQ(played, QStringList({"Game", "Empty", "Menu"}));
}

/// Otherwise no later change would ever play.
TEST_F(TransitionQueueTest, EndsWhateverBecomesOfItsPanels) {
    auto gone = std::make_unique<Tweener>();
    auto going = std::make_unique<Tweener>();
    // Four panels that can't finish: one is destroyed before the change plays and one during it,
    // the menu is sent elsewhere, and the bar doesn't know its layout.
    changes.Add("Troubled", {{{gone.get(), "Enter"}, {going.get(), "Enter"}, {&menu, "Enter"}, {&bar, "Unheard-of"}}});
    gone.reset();
    // A callback that throws must not hold up the queue either.
    changes.Play("Troubled").Done([] { throw std::runtime_error("broken"); });
    Play("Empty");
    loop.RunFor(0.1);
    going.reset();
    menu.Exit();
    loop.RunFrame();
    EXPECT_EQ(played, QStringList("Empty"));
}

TEST_F(TransitionQueueTest, ACancelledChangeMakesRoomForANewOne) {
    Play("Menu");
    changes.CancelPlaying();
    // The cancelled change no longer keeps others waiting, so this one ends at once. Yet when the
    // 1 second that "Menu" takes is over, "Menu" is the current state.
    Play("Empty");
    EXPECT_EQ(played, QStringList("Empty"));
    loop.RunFor(1.1);
    EXPECT_EQ(changes.CurrentState, "Menu");
}

class MenuPanelsTest : public ClientTest {
protected:
    MenuPanelsTest() {
        menu.add(&play);
        // The flag sets the side bar's place: it goes to "EnterHalf" for this panel and to
        // "EnterOut" for the one added without it.
        menu.add(&profile, true);
        menu.addSideBar(&sideBar);
    }

    MenuPanelManager menu;
    Tweener play;
    Tweener profile;
    Tweener sideBar{{"EnterHalf", "EnterOut"}};
};

TEST_F(MenuPanelsTest, OneIsInAndTheOthersWait) {
    ports::TransitionQueueManager changes;
    changes.CurrentState = "MenuStart";
    const Promise<> first = menu.Show(&play);
    // Showing a panel clears the state of the screen changes. A state that stayed current would
    // count as already reached when asked for again.
    EXPECT_EQ(changes.CurrentState, "");
    EXPECT_EQ(sideBar.Current(), "EnterOut");
    // The first panel is still on its way, so this promise is rejected. The wish itself is kept,
    // and the panel comes in when the first has arrived.
    EXPECT_TRUE(menu.Show(&profile).IsRejected());
    loop.RunFor(0.5);
    EXPECT_TRUE(first.IsResolved());
    EXPECT_EQ(play.Current(), "Exit");
    EXPECT_EQ(profile.Current(), "Enter");
    EXPECT_EQ(sideBar.Current(), "EnterHalf");

    // Something else takes the panel away: the next one has its turn.
    menu.Show(&play);
    menu.HideAll();
    EXPECT_EQ(play.Current(), "Enter");
    loop.RunFor(0.5);
    EXPECT_TRUE(play.IsShown());
    EXPECT_FALSE(profile.IsShown());
}

TEST_F(MenuPanelsTest, AStrangerOnlyMakesRoom) {
    menu.Show(&play);
    loop.RunFor(0.5);
    Tweener stranger;
    // A panel that was never added is not moved, but the one that is in leaves for it.
    EXPECT_TRUE(menu.Show(&stranger).IsRejected());
    EXPECT_EQ(stranger.Current(), "Exit");
    EXPECT_EQ(play.Current(), "Exit");
    EXPECT_FALSE(menu.Show(&profile).IsFulfilled());
}

class NotificationsTest : public ClientTest {
protected:
    static constexpr double Move = 0.5;

    NotificationsManager notifications;
    int clicks = 0;
};

TEST_F(NotificationsTest, MessagesComeOneAfterTheOther) {
    for (const char* text : {"First", "Second", "Third"}) notifications.notify(text);
    for (const char* text : {"First", "Second", "Third"}) {
        // A message takes Move to come, StaySeconds to be read and Move to go. This looks 0.1
        // seconds before it goes; the 0.1 + Move below leads to the start of the next.
        loop.RunFor(Move + NotificationsManager::StaySeconds - 0.1);
        EXPECT_EQ(notifications.Text(), text);
        EXPECT_EQ(notifications.Bar()->Current(), "Enter");
        loop.RunFor(0.1 + Move);
    }
    EXPECT_FALSE(notifications.Bar()->IsShown());
}

TEST_F(NotificationsTest, WhatIsSaidAgainCanBeReadAgain) {
    const auto say = [this] { notifications.notify("Wrong password"); };
    say();
    say();
    loop.RunFor(Move + NotificationsManager::StaySeconds - 0.1);
    // Said again shortly before it would go, the message begins its stay anew: it is still there
    // StaySeconds - 0.1 later and leaves within the next 0.2.
    say();
    loop.RunFor(NotificationsManager::StaySeconds - 0.1);
    EXPECT_EQ(notifications.Bar()->Current(), "Enter");
    loop.RunFor(0.2);
    EXPECT_EQ(notifications.Bar()->Current(), "Exit");
    // Said while the bar is leaving, it comes in once more after the exit.
    say();
    loop.RunFor(Move);
    EXPECT_EQ(notifications.Bar()->Current(), "Enter");
    loop.RunFor(Move + NotificationsManager::StaySeconds + Move);
    EXPECT_FALSE(notifications.Bar()->IsShown()) << "once is enough";
}

TEST_F(NotificationsTest, AClickedOneLeavesAtOnceButTheNextKeepsItsTime) {
    notifications.NewNotification("First", [this] { clicks++; });
    notifications.notify("Second");
    loop.RunFor(0.1);
    notifications.clicked();
    notifications.clicked();
    EXPECT_EQ(clicks, 1);
    // The next message doesn't move up into the time gained: at StaySeconds the bar is still
    // hidden, and 0.2 seconds later "Second" is there.
    loop.RunFor(NotificationsManager::StaySeconds - 0.1);
    EXPECT_FALSE(notifications.Bar()->IsShown());
    loop.RunFor(0.2);
    EXPECT_EQ(notifications.Text(), "Second");
    EXPECT_TRUE(notifications.Bar()->IsShown());
}

}  // namespace
}  // namespace ulvar
