#include "client/program/Program.h"
#include "tests/client/support/ChapterPlayer.h"
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

class ChaptersTest : public ScreenTest, public testing::WithParamInterface<int> {};

TEST_P(ChaptersTest, CanBePlayedWhereTheGuidePoints) {
    Program program;
    program.Menu.Intro.SkipAll();
    loop.RunFor(2);
    program.Tutorial.Learn.startChapter(GetParam());
    loop.RunFor(5);

    TutorialManager& tutorial = program.Tutorial.Lessons;
    const ChapterPlayer learner(tutorial);
    ASSERT_TRUE(tutorial.InTutorial());
    QString step;
    int steps = 0;
    // The last words lead on to the next chapter.
    for (double seconds = 0; tutorial.InTutorial() && !program.Foundation.YesNo.Active(); seconds += 0.5) {
        if (learner.NextPlace() && std::exchange(step, tutorial.Progress()) != tutorial.Progress()) {
            seconds = 0;
            SavePicture(QString("chapter%1-%2").arg(GetParam() + 1).arg(++steps, 2, 10, QChar('0')));
        }
        if (seconds >= 30) {
            SavePicture(QString("chapter%1-stuck").arg(GetParam() + 1));
            FAIL() << tutorial.Progress().toStdString() << " never ends";
        }
        learner.Click();
        loop.RunFor(0.5);
    }
}

INSTANTIATE_TEST_SUITE_P(All, ChaptersTest, testing::Range(0, 6));

}  // namespace
}  // namespace ulvar
