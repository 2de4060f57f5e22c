#include "tests/client/online/OnlineTest.h"

namespace ulvar {
namespace {

class CoreHubTest : public OnlineTest {
protected:
    /// What became of a call, once it has ended.
    std::shared_ptr<std::string> Ask() {
        const auto end = std::make_shared<std::string>();
        hub.Call(SocialCalls::MyProfile).Always([end](const AccountInfoSignal& reply) {
            *end = reply.Error.value_or(reply.AccountInfo ? reply.AccountInfo->DisplayName.value_or("") : "nothing");
        });
        return end;
    }
    std::string AskAndWait(double seconds = 90) {
        const auto end = Ask();
        Until([&] { return !end->empty(); }, seconds);
        return *end;
    }
};

TEST_F(CoreHubTest, OpensOneLineForAllCalls) {
    const auto first = Ask(), second = Ask();
    EXPECT_FALSE(hub.IsOnline());
    ASSERT_TRUE(Until([&] { return !first->empty() && !second->empty(); }));
    EXPECT_EQ(*first + *second + AskAndWait(), "AnnAnnAnn");
    EXPECT_EQ(platform.Count.Connections, 1);
    EXPECT_EQ(identity.TokensAsked, 1);

    hub.Logout();
    EXPECT_FALSE(hub.IsOnline());
    RunFor(120);
    EXPECT_EQ(platform.Count.Connections, 1);
    EXPECT_EQ(AskAndWait(), "Ann");
    EXPECT_EQ(identity.TokensAsked, 2);
}

TEST_F(CoreHubTest, MendsALineThatBreaks) {
    ASSERT_EQ(AskAndWait(), "Ann");
    ShowGame();
    platform.Faults.RefusesWith = 503;
    platform.CutAll();
    ASSERT_TRUE(Until([&] { return !hub.IsOnline(); }));
    const auto waits = Ask();

    const std::pair<double, double> delays[]{{1.9, 4.5}, {4.9, 9.5}, {9.9, 19.5}, {29, 31}};
    for (int number = 0; const auto& [shortest, longest] : delays) {
        const double start = loop.Now();
        ASSERT_TRUE(Until([&] { return platform.Count.Refusals > number; }, 60));
        EXPECT_GE(loop.Now() - start, shortest) << number;
        EXPECT_LE(loop.Now() - start, longest) << number;
        number = platform.Count.Refusals;
        if (number == 3) {
            ASSERT_TRUE(Until([&] { return !waits->empty(); }, 1));
            EXPECT_EQ(*waits, platform.HubUrl().toStdString() + " closed");
        }
    }

    // Somebody waits for the others' moves.
    platform.Faults.RefusesWith = 0;
    EXPECT_TRUE(Until([&] { return hub.IsOnline(); }, 35));
}

TEST_F(CoreHubTest, SignsInAnewWhenTheTokenIsRefused) {
    platform.Faults.RefusesWith = 401;
    EXPECT_EQ(AskAndWait(), "Status Code: 401");
    EXPECT_EQ(identity.TokensRefused, 1);
    platform.Faults.RefusesWith = 0;
    EXPECT_EQ(AskAndWait(), "Ann");

    // One that has run out while the line was broken is only an old one.
    platform.People.RevokeAll();
    platform.CutAll();
    ASSERT_TRUE(Until([&] { return !hub.IsOnline(); }));
    EXPECT_TRUE(Until([&] { return hub.IsOnline(); }));
    EXPECT_EQ(identity.TokensRefused, 1);
}

TEST_F(CoreHubTest, EndsEveryCall) {
    ASSERT_EQ(AskAndWait(), "Ann");
    platform.On(SocialCalls::MyProfile,
                [](const Guid&, const EmptySignal&) -> AccountInfoSignal { throw std::runtime_error("Not today"); });
    EXPECT_EQ(AskAndWait(), "Not today");

    // The line lives, but nobody answers.
    platform.Faults.Silent = 1;
    FrameTask greetings = loop.EveryFrame(FrameStage::End, nullptr, [&](double) {
        for (const auto& peer : platform.Peers()) peer->SendText(R"({"type":6})");
    });
    const double start = loop.Now();
    EXPECT_EQ(AskAndWait(), "Timeout");
    EXPECT_NEAR(loop.Now() - start, CoreHub::SecondsOfCall, 1);

    // Now it is dead.
    greetings.Cancel();
    EXPECT_EQ(AskAndWait(), "The platform has fallen silent");
    EXPECT_FALSE(hub.IsOnline());
    EXPECT_EQ(AskAndWait(), "Timeout");
}

}  // namespace
}  // namespace ulvar
