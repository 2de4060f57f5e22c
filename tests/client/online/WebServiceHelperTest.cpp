/*
 * Sends commands through the web helper to a platform inside the test and checks what becomes of
 * failures: which are repeated, when the user is asked, and what the caller is told at the end.
 * The route set up by the fixture answers with the queued statuses first and notes the time of
 * each attempt, while the dialog gives a prepared answer and keeps what it was asked.
 */
#include "client/online/web/WebClient.h"
#include "client/online/web/WebServiceHelper.h"
#include "client/ports/foundation/Dialogs.h"
#include "tests/client/online/OnlineTest.h"

namespace ulvar {
namespace {

class WebServiceHelperTest : public OnlineTest {
protected:
    struct Dialog : ports::YesNoActionPanelManager {
        // Answers at once, so a call that asks goes on without anybody clicking.
        Promise<bool> Show(const Question& question) override {
            shown += question.Text.toStdString();
            ++times;
            return Resolved(answer);
        }
        bool answer = false;
        int times = 0;
        std::string shown;
    };

    WebServiceHelperTest() {
        microsecondsOfFrame = 1000;
        Options<ConnectionOptions>().IdentitySettings.AccountApi = platform.Url();
        // Takes one status per attempt from the front of the queue; once that is empty, attempts
        // succeed. Each must bring a token that the platform knows.
        platform.Routes["/services/HalvexServices/CheckVersion"] = [this](const WebCall& call) {
            attempts.push_back(loop.Now());
            EXPECT_TRUE(platform.People.FindToken(call.Bearer()));
            WebAnswer answer{.Status = 200, .Body = R"({"Error":null})"};
            if (!statuses.empty()) {
                answer.Status = statuses.front();
                statuses.pop_front();
            }
            return answer;
        };
    }

    /// "done", or the error.
    std::string Send() {
        std::string end;
        // The attempts are counted per call, but dialog.times adds up over the whole test.
        attempts.clear();
        helper.ApiCall<CheckVersionApiReply>(CheckVersionApiCommand(), {.Seconds = 5}).Always([&](const auto& result) {
            end = result.ClientError.value_or("done");
        });
        EXPECT_TRUE(Until([&] { return !end.empty(); }, 300));
        return end;
    }

    WebClient web;
    WebServiceHelper helper;
    Dialog dialog;
    std::vector<double> attempts;
    std::deque<int> statuses;
};

TEST_F(WebServiceHelperTest, TriesAgainBeforeItAsks) {
    EXPECT_EQ(Send(), "done");

    dialog.answer = true;
    // Four failures and then success make five attempts. The waits before the first three repeats
    // grow from 1 to 2 to 3 seconds, less 0.05 of tolerance; the fifth attempt follows the one
    // question, answered with yes.
    statuses = {503, 401, 500, 503};
    EXPECT_EQ(Send(), "done");
    ASSERT_EQ(attempts.size(), 5);
    for (int wait = 1; wait <= 3; ++wait) EXPECT_GE(attempts[wait] - attempts[wait - 1], wait - 0.05);
    EXPECT_EQ(dialog.times, 1);
    EXPECT_EQ(identity.TokensRefused, 1) << "or the same token would be refused again";

    dialog.answer = false;
    statuses = {404};
    EXPECT_NE(Send().find("404"), std::string::npos);
    EXPECT_EQ(attempts.size(), 1);
    EXPECT_EQ(dialog.times, 2);

    // They sign out before it is sent again.
    statuses = {503};
    // The first repeat comes no sooner than 0.95 seconds after the failure, so signing out at 0.9
    // falls into the wait.
    loop.After(0.9, nullptr, [this] { helper.Logout(); });
    EXPECT_EQ(Send(), "Aborted");
    EXPECT_EQ(attempts.size(), 1);

    // Nobody answers at all.
    platform.Faults.Silent = 1;
    EXPECT_NE(Send().find("Timeout"), std::string::npos);
    EXPECT_EQ(dialog.times, 2);
}

TEST_F(WebServiceHelperTest, NotesWhyThePlatformRefuses) {
    platform.Routes["/services/HalvexServices/CheckVersion"] = [](const WebCall&) {
        return WebAnswer{.Status = 200, .Body = R"({"Error":"Too old"})"};
    };
    EXPECT_EQ(Send(), "Too old");
    EXPECT_EQ(Db::RecentEntries().back().Condition, "Server API Error: services/HalvexServices/CheckVersion\nToo old");
    // A refusal inside a 200 answer is final: nobody is asked whether to try again.
    EXPECT_EQ(dialog.times, 0);
}

TEST_F(WebServiceHelperTest, RepeatsNothingSecret) {
    int status = 0;
    platform.Routes["/services/HalvexAccount/TokenByCreds"] = [&](const WebCall& call) {
        // Echoes the password and the token, so they would show up in an error that quoted the
        // answer.
        return WebAnswer{.Status = status, .Body = call.Body + call.Bearer()};
    };
    TokenByCredsApiCommand command;
    command.UserPrincipalName = "ann@example.org";
    command.Password = "s3cret";
    // Even 200 has to fail here, because the echoed body is not the reply that the command
    // expects.
    for (const int each : {200, 400, 401, 503}) {
        status = each;
        std::string error;
        helper.ApiCall<TokenApiReply>(command).Fail([&](const auto& reply) { error = reply.ClientError.value(); });
        ASSERT_TRUE(Until([&] { return !error.empty(); }, 60)) << status;
        ExpectNothingSecretIn(error);
    }
    EXPECT_GT(dialog.times, 0);
    ExpectNothingSecretIn(dialog.shown);
}

}  // namespace
}  // namespace ulvar
