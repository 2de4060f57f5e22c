#include "client/core/Guard.h"
#include "client/program/Program.h"
#include "tests/client/support/ScreenTest.h"

namespace ulvar {
namespace {

TEST_F(ScreenTest, NobodyStaysBehindTheCurtain) {
    Program program;
    Tweener& curtain = program.Foundation.Curtain;
    ports::TransitionQueueManager::Instance().Play("ToLoadingScreen");
    loop.RunFor(1);
    EXPECT_EQ(curtain.Current(), "Enter");

    // The log tells of the error, which is no fault here.
    const QtMessageHandler strict = qInstallMessageHandler(nullptr);
    Guard("opening a game", [] { throw std::runtime_error("It is broken"); });
    qInstallMessageHandler(strict);
    loop.RunFor(2);
    EXPECT_EQ(curtain.Current(), "Exit");
}

}  // namespace
}  // namespace ulvar
