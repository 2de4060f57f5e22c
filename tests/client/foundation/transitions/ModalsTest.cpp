/*
 * Checks the dialogs that stand in a player's way: yes/no questions, the loading blocker with its
 * button, and messages shown on that blocker. The tests call a manager, move the test loop on by
 * some seconds and then read strings or counters filled by the callbacks. CoverUntil, CoverDeed
 * and ShowMessage are handed no blocker, yet their effect is read from the fixture's one, so it
 * has to live while they are used.
 */
#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/LoadingBlockerManager.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/dialogs/YesNoActionPanelManager.h"
#include "tests/client/support/ClientTest.h"
#include "tests/client/support/PlatformStandIn.h"

namespace ulvar {
namespace {

// Seconds for which the loop runs so that a dialog can finish leaving. A yes/no answer is told by
// then, not at the click.
constexpr double Exit = 0.5;

class YesNoTest : public ClientTest {
protected:
    // Logs how a question ends as its text and a mark: + for yes, - for no, ? for a failed
    // promise, and "yes?" for one that fails with true.
    void Ask(const ports::YesNoActionPanelManager::Question& question) {
        // The callbacks keep their own copy of the text, because the question is often a temporary
        // that is gone when they run.
        const QString text = question.Text;
        dialog.Show(question)
            .Done([=, this](bool yes) { answers += text + (yes ? "+" : "-"); })
            .Fail([=, this](bool yes) { answers += text + (yes ? "yes?" : "?"); });
    }

    YesNoActionPanelManager dialog;
    QString answers;
};

TEST_F(YesNoTest, AnswersOnceWhenItHasLeft) {
    Ask({"Quit"});
    EXPECT_TRUE(dialog.Active());
    dialog.answer(true);
    // The first answer counts; a second one during the exit must not change it.
    dialog.answer(false);
    EXPECT_EQ(answers, "");
    loop.RunFor(Exit);
    EXPECT_EQ(answers, "Quit+");
    EXPECT_FALSE(dialog.Active());
    dialog.answer(true);
    loop.RunFor(1);
    EXPECT_EQ(answers, "Quit+");
}

TEST_F(YesNoTest, AFoldedQuestionGivesWayToTheNext) {
    Ask({.Text = "Exclusive", .Exclusive = true, .CanFold = true});
    // A visible exclusive question turns newcomers away, so "Refused" fails at once. Folded, it
    // gives way: "Next" takes its place and the exclusive one fails in turn.
    Ask({"Refused"});
    EXPECT_EQ(dialog.Text(), "Exclusive");
    dialog.toggleVisibility();
    Ask({"Next"});
    dialog.answer(false);
    loop.RunFor(1);
    EXPECT_EQ(answers, "Refused?Exclusive?Next-");
}

/// The command queues wait for these promises.
TEST_F(YesNoTest, EveryQuestionEnds) {
    Ask({"a"});
    // A plain question is replaced by the next one and fails on the spot, without the loop being
    // run.
    Ask({"b"});
    EXPECT_EQ(answers, "a?");
    dialog.Hide();
    EXPECT_EQ(answers, "a?b?");
    Ask({.Text = "c", .Exclusive = true});
    Ask({"d"});
    EXPECT_EQ(answers, "a?b?d?");
    dialog.answer(true);
    // "c" has its yes but is still leaving when "e" comes. The yes is then told early, as "c+",
    // instead of being lost.
    Ask({"e"});
    EXPECT_EQ(answers, "a?b?d?c+");
    dialog.answer(true);
    // Hiding a question that has been answered doesn't take the answer back.
    dialog.Hide();
    loop.RunFor(Exit);
    EXPECT_EQ(answers, "a?b?d?c+e+");
}

class LoadingBlockerTest : public ClientTest {
protected:
    LoadingBlockerManager blocker;
    int clicks = 0;
    std::function<void()> count = [this] { clicks++; };
};

TEST_F(LoadingBlockerTest, ItsPartsComeInTheirTime) {
    // The 4 is the time until the button comes. The cover is there at once, the box after 0.5
    // seconds and the button at 0.5 + 3.5 = 4.
    blocker.ShowBlock({"Searching", "Cancel", count, 4});
    EXPECT_TRUE(blocker.Cover()->IsShown());
    EXPECT_FALSE(blocker.IsBoxVisible());
    loop.RunFor(0.5);
    EXPECT_TRUE(blocker.IsBoxVisible());
    blocker.buttonClicked();
    EXPECT_EQ(clicks, 0);
    loop.RunFor(3.5);
    EXPECT_TRUE(blocker.IsButtonVisible());
    blocker.buttonClicked();
    // The blocker is already leaving, so this click must not run the action again.
    blocker.buttonClicked();
    EXPECT_EQ(clicks, 1);
    loop.RunFor(Exit);
    EXPECT_FALSE(blocker.Cover()->IsShown());
}

TEST_F(LoadingBlockerTest, ANewOneForgetsWhatTheOldOneWaitedFor) {
    blocker.ShowBlock({"Searching", "Cancel", count, 4});
    // Its box is there at once, and the button due 4 seconds after the first call must not turn
    // up: at 5 seconds there is still none.
    blocker.ShowBlock("Loading");
    EXPECT_TRUE(blocker.IsBoxVisible());
    loop.RunFor(5);
    EXPECT_FALSE(blocker.IsButtonVisible());
}

TEST_F(LoadingBlockerTest, NobodyWaitsForEver) {
    blocker.ShowBlock("Loading");
    // A blocker that was given no button offers "Cancel" by itself after a while; 16 seconds are
    // enough for that.
    loop.RunFor(16);
    EXPECT_EQ(blocker.Button(), "Cancel");
    blocker.buttonClicked();
    loop.RunFor(Exit);
    EXPECT_FALSE(blocker.Cover()->IsShown());
}

TEST_F(LoadingBlockerTest, TheScreenIsCoveredUntilThePlatformHasAnswered) {
    const Deferred<int> reply;
    // The new promise hands on the reply's value, and the reply also sends the cover away.
    const Promise<int> answer = CoverUntil<int>(reply);
    EXPECT_TRUE(blocker.Cover()->IsShown());
    reply.Resolve(7);
    answer.Done([&](int value) { clicks = value; });
    EXPECT_EQ(clicks, 7);
    EXPECT_EQ(blocker.Cover()->Current(), "Exit");

    const Deferred<> late;
    const Promise<> cancelled = CoverUntil<void>(late);
    loop.RunFor(5);
    blocker.buttonClicked();
    EXPECT_TRUE(cancelled.IsRejected());
    blocker.ShowBlock("Something else");
    // The reply comes too late: it must neither revive the cancelled promise nor take down the
    // blocker that somebody else has put up since.
    late.Resolve();
    EXPECT_TRUE(cancelled.IsRejected());
    EXPECT_EQ(blocker.Cover()->Current(), "Enter");
}

TEST_F(LoadingBlockerTest, WhoeverStopsWaitingForADeedIsToldNothingThatIsNotKnown) {
    using namespace TournamentCalls;
    PlatformStandIn platform;
    // Takes one entry for each "Join" that reaches the platform, so its size tells how many were
    // really sent.
    std::vector<Deferred<EmptySignal>> sent;
    platform.On(JoinCompetition, [&](const GuidSignal&) { return sent.emplace_back(); });
    platform.Accept(LeaveCompetition);
    std::string told;
    // A second press while the first is unanswered shares the call already on its way, so "JCJy"
    // sends one. After a reply ("JyJy") or a "Leave" in between ("JCLJy") the call is sent anew.
    const auto press = [&](const HubCall<GuidSignal, EmptySignal>& call) {
        const auto deed = platform.CallOnce(call, GuidSignal(Guid{1, 1}));
        // Runs when the player cancels. It goes on listening to the deed, so a late yes is told as
        // "done after all", unless a new press waits for it: "JCJy" ends with a plain "done".
        const auto leave = [&told, deed] {
            told += "left, ";
            deed.Done([&] { told += "done after all, "; });
        };
        CoverDeed(deed, leave).Done([&] { told += "done, "; }).Fail([&] { told += "refused, "; });
    };
    // J presses "Join", L "Leave", C cancels, and the platform says yes or no to the last "Join".
    const struct {
        const char* Steps;
        const char* Told;
        int TimesSent;
    } cases[]{{"Jy", "done, ", 1},
              {"Jn", "refused, ", 1},
              {"JCy", "left, done after all, ", 1},
              {"JCn", "left, ", 1},
              {"JCJy", "left, done, ", 1},
              {"JCJn", "left, refused, ", 1},
              {"JyJy", "done, done, ", 2},
              {"JCLJy", "left, done, done, ", 2}};
    for (const auto& [steps, expected, times] : cases) {
        SCOPED_TRACE(steps);
        told.clear();
        sent.clear();
        for (const char step : std::string(steps)) {
            if (step == 'J') press(JoinCompetition);
            if (step == 'L') press(LeaveCompetition);
            if (step == 'y') sent.back().Resolve();
            if (step == 'n') sent.back().Reject();
            // From here on it is C: five seconds bring the cover's button, which is then clicked.
            if (step != 'C') continue;
            loop.RunFor(5);
            blocker.buttonClicked();
        }
        EXPECT_EQ(told, expected);
        EXPECT_EQ(sent.size(), times);
        EXPECT_NE(blocker.Cover()->Current(), "Enter");
    }
}

TEST_F(LoadingBlockerTest, EveryMessageIsRead) {
    const Deferred<int> reply;
    const Promise<int> answer = CoverUntil<int>(reply);
    const QStringList messages{"The other player has left", "The time is up"};
    // Both messages come while the cover is still up. They are shown in turn, the second after the
    // first has been clicked away.
    for (const QString& message : messages) ShowMessage(message, count);
    reply.Resolve(7);
    EXPECT_TRUE(answer.IsResolved());
    for (const QString& message : messages) {
        loop.RunFor(1);
        EXPECT_EQ(blocker.Text(), message);
        EXPECT_EQ(blocker.Cover()->Current(), "Enter");
        blocker.buttonClicked();
    }
    loop.RunFor(1);
    EXPECT_EQ(clicks, 2);
    EXPECT_FALSE(blocker.Cover()->IsShown());
}

TEST_F(LoadingBlockerTest, AForcedOneStaysUntilItIsRead) {
    blocker.ShowBlock({.Text = "Update needed", .Button = "Ok", .Action = count, .Forced = true});
    // A blocker with a button doesn't replace a forced one that is still unread.
    blocker.ShowBlock({"No answer", "Ok"});
    EXPECT_EQ(blocker.Text(), "Update needed");
    loop.RunFor(0.5);
    EXPECT_TRUE(blocker.IsBoxVisible());

    // A blocker without a button may stand before the forced one for a while, and "No answer" is
    // still turned away meanwhile. Once "Loading" is hidden the forced one returns, and HideBlock
    // can't remove it; its button does.
    blocker.ShowBlock("Loading");
    EXPECT_EQ(blocker.Text(), "Loading");
    blocker.ShowBlock({"No answer", "Ok"});
    EXPECT_EQ(blocker.Text(), "Loading");
    blocker.HideBlock();
    loop.RunFor(1);
    EXPECT_EQ(blocker.Text(), "Update needed") << "nobody has read it";
    blocker.HideBlock();
    EXPECT_EQ(blocker.Cover()->Current(), "Enter");
    blocker.buttonClicked();
    blocker.ShowBlock({"No answer", "Ok"});
    loop.RunFor(1);
    EXPECT_EQ(blocker.Text(), "No answer");
    EXPECT_EQ(clicks, 1);
}

}  // namespace
}  // namespace ulvar
