#include "client/foundation/dialogs/Cover.h"
#include "client/foundation/dialogs/LoadingBlockerManager.h"
#include "client/foundation/dialogs/Message.h"
#include "client/foundation/dialogs/YesNoActionPanelManager.h"
#include "tests/client/support/ClientTest.h"

namespace ulvar {
namespace {

constexpr double Exit = 0.5;

class YesNoTest : public ClientTest {
protected:
    ports::YesNoActionPanelManager::Question Ask(const QString& text) {
        ports::YesNoActionPanelManager::Question question;
        question.Text = text;
        question.Yes = [this, text] { answers += text + ": yes "; };
        question.No = [this, text] { answers += text + ": no "; };
        return question;
    }

    YesNoActionPanelManager dialog;
    QString answers;
};

TEST_F(YesNoTest, AnswersOnceWhenItHasLeft) {
    dialog.Init(Ask("Quit"));
    EXPECT_TRUE(dialog.Active());
    dialog.answer(true);
    dialog.answer(false);
    EXPECT_EQ(answers, "");
    loop.RunFor(Exit);
    EXPECT_EQ(answers, "Quit: yes ");
    EXPECT_FALSE(dialog.Active());
    dialog.answer(true);
    loop.RunFor(1);
    EXPECT_EQ(answers, "Quit: yes ");
}

TEST_F(YesNoTest, ADisabledOptionDoesWhatTheOtherDoes) {
    for (const bool yes : {true, false}) {
        auto question = Ask(yes ? "No yes" : "No no");
        (yes ? question.DisableYes : question.DisableNo) = true;
        dialog.Init(question);
        dialog.answer(yes);
        loop.RunFor(Exit);
    }
    EXPECT_EQ(answers, "No yes: no No no: yes ");
}

TEST_F(YesNoTest, ANewQuestionReplacesTheOldOneUnlessThatIsExclusive) {
    dialog.Init(Ask("Old"));
    dialog.answer(true);
    auto exclusive = Ask("New");
    exclusive.Exclusive = exclusive.CanFold = true;
    dialog.Init(exclusive);
    dialog.Init(Ask("Refused"));
    EXPECT_EQ(dialog.Text(), "New");

    dialog.toggleVisibility();
    dialog.Init(Ask("Newest"));
    dialog.answer(false);
    loop.RunFor(1);
    EXPECT_EQ(answers, "Newest: no ");
}

/// The command queues wait for these promises.
TEST_F(YesNoTest, EveryPromisedAnswerComes) {
    const auto note = [&](const QString& text) { return [=, this](bool yes) { answers += text + (yes ? "+" : "-"); }; };
    const auto ask = [&](const QString& text) { dialog.Show(text).Always(note(text)); };
    ask("a");
    ask("b");
    EXPECT_EQ(answers, "a-");
    dialog.Hide();
    EXPECT_EQ(answers, "a-b-");
    dialog.ShowExclusively("c").Always(note("c"));
    ask("d");
    EXPECT_EQ(answers, "a-b-d-");
    dialog.answer(true);
    ask("e");
    EXPECT_EQ(answers, "a-b-d-c+");
    dialog.answer(true);
    dialog.Hide();
    loop.RunFor(Exit);
    EXPECT_EQ(answers, "a-b-d-c+e+");
}

class LoadingBlockerTest : public ClientTest {
protected:
    LoadingBlockerManager blocker;
    int clicks = 0;
    std::function<void()> count = [this] { clicks++; };
};

TEST_F(LoadingBlockerTest, ItsPartsComeInTheirTime) {
    blocker.ShowBlock("Searching", "Cancel", count, 4);
    EXPECT_TRUE(blocker.Cover()->IsShown());
    EXPECT_FALSE(blocker.IsBoxVisible());
    loop.RunFor(0.5);
    EXPECT_TRUE(blocker.IsBoxVisible());
    blocker.buttonClicked();
    EXPECT_EQ(clicks, 0);
    loop.RunFor(3.5);
    EXPECT_TRUE(blocker.IsButtonVisible());
    blocker.buttonClicked();
    blocker.buttonClicked();
    EXPECT_EQ(clicks, 1);
    loop.RunFor(Exit);
    EXPECT_FALSE(blocker.Cover()->IsShown());
}

TEST_F(LoadingBlockerTest, ANewOneForgetsWhatTheOldOneWaitedFor) {
    blocker.ShowBlock("Searching", "Cancel", count, 4);
    blocker.ShowBlock("Loading");
    EXPECT_TRUE(blocker.IsBoxVisible());
    loop.RunFor(5);
    EXPECT_FALSE(blocker.IsButtonVisible());
}

TEST_F(LoadingBlockerTest, NobodyWaitsForEver) {
    blocker.ShowBlock("Loading");
    loop.RunFor(16);
    EXPECT_EQ(blocker.Button(), "Cancel");
    blocker.buttonClicked();
    loop.RunFor(Exit);
    EXPECT_FALSE(blocker.Cover()->IsShown());
}

TEST_F(LoadingBlockerTest, TheScreenIsCoveredUntilThePlatformHasAnswered) {
    const Deferred<int> reply;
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
    late.Resolve();
    EXPECT_TRUE(cancelled.IsRejected());
    EXPECT_EQ(blocker.Cover()->Current(), "Enter");
}

TEST_F(LoadingBlockerTest, EveryMessageIsRead) {
    const Deferred<int> reply;
    const Promise<int> answer = CoverUntil<int>(reply);
    const QStringList messages{"The other player has left", "The time is up"};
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
    blocker.ShowBlock("Update needed", "Ok", count, 0, true);
    blocker.ShowBlock("No answer", "Ok", {});
    EXPECT_EQ(blocker.Text(), "Update needed");
    loop.RunFor(0.5);
    EXPECT_TRUE(blocker.IsBoxVisible());

    blocker.ShowBlock("Loading");
    EXPECT_EQ(blocker.Text(), "Loading");
    blocker.ShowBlock("No answer", "Ok", {});
    EXPECT_EQ(blocker.Text(), "Loading");
    blocker.HideBlock();
    loop.RunFor(1);
    EXPECT_EQ(blocker.Text(), "Update needed") << "nobody has read it";
    blocker.HideBlock();
    EXPECT_EQ(blocker.Cover()->Current(), "Enter");
    blocker.buttonClicked();
    blocker.ShowBlock("No answer", "Ok", {});
    loop.RunFor(1);
    EXPECT_EQ(blocker.Text(), "No answer");
    EXPECT_EQ(clicks, 1);
}

}  // namespace
}  // namespace ulvar
