/*
 * Reads the header that declares the client's hub calls as plain text and checks that the tests'
 * platform has an answer for each method named there.
 */
#include "tests/platform/PlatformServer.h"
#include "tests/support/Places.h"

#include <gtest/gtest.h>
#include <QFile>
#include <QRegularExpression>

namespace ulvar {
namespace {

TEST(CallsTest, ThePlatformOnThisMachineAnswersEachCallOfTheClient) {
    QFile header(QString::fromStdString(TestData("../../client/ports/online/Calls.h")));
    ASSERT_TRUE(header.open(QIODevice::ReadOnly));
    const QString calls = header.readAll();

    const PlatformServer platform;
    const QRegularExpression call(R"re(HubCall<[^;{]*\{\s*"\w+",\s*"(\w+)")re");
    int numCalls = 0;
    for (const QRegularExpressionMatch& found : call.globalMatch(calls)) {
        EXPECT_TRUE(platform.Answers(found.captured(1))) << found.captured(1).toStdString();
        ++numCalls;
    }
    // A declaration of another shape would be skipped without a sound, so matches and mentions
    // must be equally many.
    EXPECT_EQ(numCalls, calls.count("HubCall<")) << "some calls are written in another way";
}

}  // namespace
}  // namespace ulvar
