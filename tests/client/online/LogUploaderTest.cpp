#include "client/core/ParameterHolder.h"
#include "client/online/diagnostics/LogUploader.h"
#include "client/ports/menu/Start.h"
#include "tests/client/online/OnlineTest.h"

namespace ulvar {
namespace {

class LogUploaderTest : public OnlineTest {
protected:
    LogUploaderTest() {
        ParameterHolder::DebugBuild = true;
        platform.OnReport = [this](const Guid&, const ReportBugSignal& signal) { report = signal; };
    }
    ~LogUploaderTest() override { ParameterHolder::DebugBuild = false; }

    struct Menu : ports::MenuScreenManager {
        QVariantMap StoredPreferences() const override { return {{"Speed", 2}, {"Token", "tok-en"}}; }
    } menu;
    LogUploader uploader{hub};
    std::optional<ReportBugSignal> report;
};

TEST_F(LogUploaderTest, SendsTheLogAndTheGameButNothingSecret) {
    // Everything that is secret passes through the line, forth and back.
    SetProfileNameAndImageSignal name;
    name.NewName = "Ann of Secrets";
    hub.Call(SocialCalls::SetDisplayName, name);
    hub.Call(SocialCalls::ChatToUser, {identity.HalvexId(), {.Message = "whisper"}});
    platform.CutAll();
    RunFor(20);

    ShowGame(true);
    bool isSent = false;
    uploader.UploadLog("It broke").Done([&] { isSent = true; });
    ASSERT_TRUE(Until([&] { return isSent; }));
    ASSERT_TRUE(report);
    EXPECT_EQ(report->BugReport, "It broke");
    EXPECT_GT(report->Log->size(), 3u);
    EXPECT_EQ(FromJson<Game>(ZipHelper::UnzipText(*report->ZippedJsonLocalGame)).Id, games.CurrentGameGuid());
    EXPECT_EQ(report->Pravendict->size(), 1u);

    const std::string sent = ToJson(*report);
    for (const std::string& secret : {std::string("Ann of Secrets"), std::string("whisper"), std::string("tok-en"),
                                      std::string("ann@example.org"), identity.Token.toStdString()}) {
        EXPECT_EQ(sent.find(secret), std::string::npos) << secret;
    }
}

}  // namespace
}  // namespace ulvar
