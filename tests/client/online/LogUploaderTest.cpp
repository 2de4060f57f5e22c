/*
 * Uploads bug reports to a test platform and checks what they carry, when the player is asked
 * first, and which reason a failed upload gives. The platform's handler stores an arriving report
 * in `report`, and the tests run the loop with Until because that happens some time after the
 * call. The menu's preferences are one source of a report, and `IsBroken` makes reading them fail.
 */
#include "client/core/Texts.h"
#include "client/online/diagnostics/LogUploader.h"
#include "client/ports/foundation/Dialogs.h"
#include "client/ports/menu/Start.h"
#include "tests/client/online/OnlineTest.h"

namespace ulvar {
namespace {

class LogUploaderTest : public OnlineTest {
protected:
    LogUploaderTest() {
        platform.OnReport = [this](const Guid&, const ReportBugSignal& signal) { report = signal; };
    }

    struct Menu : ports::MenuScreenManager {
        QVariantMap StoredPreferences() const override {
            if (IsBroken) throw std::runtime_error("The preferences are gone");
            return {{"Speed", 2}, {"Token", "tok-en"}};
        }
        bool IsBroken = false;
    } menu;
    LogUploader uploader{hub};
    std::optional<ReportBugSignal> report;
};

TEST_F(LogUploaderTest, SendsTheLogAndTheGameButNothingSecret) {
    // Everything that is secret passes through the line, forth and back.
    SetProfileNameAndImageSignal name;
    name.NewName = "Ann of Secrets";
    hub.Call(SocialCalls::SetDisplayName, name);
    // Platforms repeat what they refuse.
    platform.On(SocialCalls::ChatToUser, [](const Guid&, const ChatToUserSignal& chat) -> StringSignal {
        // The refusal repeats the chat text, so the secret could reach the log through an error
        // that the platform wrote.
        throw std::runtime_error("Nobody hears " + *chat.ChatThreadMessage->Message);
    });
    // The quotes are escaped in JSON, so the same secret exists in two spellings.
    hub.Call(SocialCalls::ChatToUser, {identity.HalvexId(), {.Message = "whisper \"it\""}});
    const auto isRefused = [](const ConsoleLogEntry& entry) {
        return entry.Condition == "ChatToUser is refused: Nobody hears ***";
    };
    // The refusal must be in the log before the upload, or the report would prove nothing about
    // it.
    EXPECT_TRUE(Until([&] { return std::ranges::any_of(Db::RecentEntries(), isRefused); }));
    platform.CutAll();
    RunFor(20);

    ShowGame(true);
    bool isSent = false;
    uploader.UploadLog("It broke").Done([&] { isSent = true; });
    ASSERT_TRUE(Until([&] { return isSent; }));
    ASSERT_TRUE(report);
    EXPECT_EQ(report->BugReport, "It broke");
    EXPECT_GE(report->Log->size(), 3u);
    EXPECT_EQ(FromJson<Game>(ZipHelper::UnzipText(*report->ZippedJsonLocalGame)).Id, games.CurrentGameGuid());
    // One entry arrives, although the menu stores two preferences.
    EXPECT_EQ(report->Pravendict->size(), 1u);

    const std::string sent = ToJson(*report);
    ExpectNothingSecretIn(sent);
    for (const char* secret : {"Ann of Secrets", "tok-en"}) EXPECT_EQ(sent.find(secret), std::string::npos) << secret;
}

TEST_F(LogUploaderTest, WhoeverIsSignedInIsNotAskedEvenIfTheTokenHasRunOut) {
    struct Dialog : ports::YesNoActionPanelManager {
        Promise<bool> Show(const Question&) override { return Asked++, Rejected(false); }
        int Asked = 0;
    } dialog;
    // This is the precondition: the token is invalid, and the report still has to arrive without a
    // question.
    EXPECT_FALSE(identity.CheckAccessTokenValid());
    uploader.TryUploadLog("It broke");
    EXPECT_TRUE(Until([&] { return report.has_value(); }));
    EXPECT_EQ(dialog.Asked, 0);

    // Declaring this is enough. Nothing hands it to the uploader, yet the next attempt asks.
    const struct : ports::HalvexIdentityManager {
    } nobody;
    uploader.TryUploadLog("It broke");
    EXPECT_EQ(dialog.Asked, 1);
}

TEST_F(LogUploaderTest, SaysWhyThereIsNoReport) {
    menu.IsBroken = true;
    QString reason;
    uploader.UploadLog("It broke").Fail([&](const QString& error) { reason = error; });
    // No Until is needed, since this failure is known before UploadLog returns.
    EXPECT_TRUE(reason.endsWith("The preferences are gone"));

    menu.IsBroken = false;
    platform.Faults.RefusesWith = 503;
    uploader.UploadLog("It broke").Fail([&](const QString& error) { reason = error; });
    EXPECT_TRUE(Until([&] { return reason == Translate("Account/Unreachable"); }));

    platform.Faults.RefusesWith = 0;
    // This time the platform answers but its handler throws, and the text of that error must reach
    // the caller.
    platform.OnReport = [](const Guid&, const ReportBugSignal&) { throw std::runtime_error("No room for reports"); };
    uploader.UploadLog("It broke").Fail([&](const QString& error) { reason = error; });
    EXPECT_TRUE(Until([&] { return reason.contains("No room for reports"); }));
}

}  // namespace
}  // namespace ulvar
