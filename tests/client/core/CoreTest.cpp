/*
 * Checks the small helpers that the rest of the client builds on: the log, singletons, preferences
 * on disk, the device's identity, texts, number forms and colours. The log and the preferences
 * behind Prefs() are shared by the whole process, so these tests look at the newest log entries
 * and put back a switch that they change. The preference tests use folders of their own and
 * compare what a second store reads with what the first one wrote.
 */
#include "client/core/Colors.h"
#include "client/core/Db.h"
#include "client/core/DeviceId.h"
#include "client/core/Numbers.h"
#include "client/core/ParameterHolder.h"
#include "client/core/Preferences.h"
#include "client/core/Singleton.h"
#include "client/core/Texts.h"
#include "tests/client/support/FullDisk.h"

#include <gmock/gmock.h>

#include <QDir>
#include <QFile>
#include <QRegularExpression>
#include <QTemporaryDir>

namespace ulvar {
namespace {

using testing::EndsWith;
using testing::HasSubstr;
using testing::StartsWith;

TEST(Log, FoldsRepeatsAndKeepsTheLastLines) {
    for (const char* line : {"A", "B", "B", "B", "A"}) Db::LogWarning(line);
    auto entries = Db::RecentEntries();
    ASSERT_GE(entries.size(), 3u);
    // Other tests in the same process may have logged before, so just the last three entries are
    // looked at. Five lines make three entries, since the three B in a row fold into one.
    entries.erase(entries.begin(), entries.end() - 3);
    EXPECT_EQ(entries[0].Condition + entries[1].Condition + entries[2].Condition, "ABA");
    EXPECT_EQ(entries[0].Type, "Warning");
    EXPECT_THAT(entries[1].Type, StartsWith("Warning (repeated 3 times until "));

    const auto unwanted = Db::RecentEntries().size();
    ParameterHolder::DebugBuild = false;
    Db::Log("for developers");
    // The switch is static and would otherwise stay off for the tests that follow.
    ParameterHolder::DebugBuild = true;
    EXPECT_EQ(Db::RecentEntries().size(), unwanted);
    Db::LogInfo("for reports");
    EXPECT_EQ(Db::RecentEntries().back().Type, "Log");
    EXPECT_THAT(Db::RecentEntries().back().Trace, StartsWith("CoreTest.cpp:"));

    for (int i = 0; i < 300; i++) Db::LogError(std::to_string(i));
    entries = Db::RecentEntries();
    // Of the 300 different lines the log keeps the last 250, so 0 to 49 have dropped out and 50 is
    // the oldest.
    EXPECT_EQ(entries.size(), 250u);
    EXPECT_EQ(entries.front().Condition, "50");
}

TEST(Log, NamesTheCallerAndTheException) {
    struct Caller {
    } caller;
    Db::LogError("text", &caller);
    EXPECT_THAT(Db::RecentEntries().back().Condition, StartsWith("Object: "));
    EXPECT_THAT(Db::RecentEntries().back().Condition, EndsWith("Caller: text"));

    Db::LogException("While testing", std::make_exception_ptr(std::out_of_range("too far")));
    EXPECT_EQ(Db::RecentEntries().back().Condition, "While testing\nstd::out_of_range: too far");
    Db::LogException("While testing", nullptr, &caller);
    EXPECT_THAT(Db::RecentEntries().back().Condition, EndsWith("Caller: While testing\nUnknown error"));
    // A null exception_ptr must not be rethrown, so it has to be caught beforehand, here without a
    // caller too.
    Db::LogException("Without one", nullptr);
}

TEST(Singleton, TheFirstIsTheOneUntilItIsGone) {
    struct Sun : Singleton<Sun> {};
    EXPECT_THROW(Sun::Instance(), std::runtime_error);
    {
        Sun first;
        // A second object doesn't take over while the first one lives. At the end of the block it
        // is destroyed before the first, and then the place is free for next.
        const Sun second;
        EXPECT_EQ(&Sun::Instance(), &first);
    }
    EXPECT_EQ(Sun::InstanceOrNull(), nullptr);
    const Sun next;
    EXPECT_EQ(Sun::InstanceOrNull(), &next);
}

TEST(Preferences, OutliveTheProgram) {
    const QTemporaryDir folder;
    const QString path = folder.filePath("new/preferences.json");
    PreferenceStore store;
    store.Open(path);
    store.SetInt("Speed", 2);
    store.SetFloat("Volume", 0.25);
    store.SetString("ProfileName", "Ünal");
    store.SetString("Old", "x");
    store.DeleteKey("Old");
    ASSERT_TRUE(store.Save());
    // One is the half of a file that the program has left, the other one people's own.
    ASSERT_TRUE(QFile::copy(path, path + ".draft.kqZbXw") && QFile::copy(path, path + ".backup"));
    EXPECT_EQ(QFile(path).permissions() & (QFile::ReadGroup | QFile::ReadOther), QFile::Permissions());
    {
        // With room for 20 bytes the save has to fail and leave the former file whole, which is
        // why the later store still reads a Speed of 2 and not 3.
        const FullDisk disk(20);
        store.SetInt("Speed", 3);
        EXPECT_FALSE(store.Save());
    }

    PreferenceStore later;
    later.Open(path);
    EXPECT_EQ(later.GetInt("Speed", 1), 2);
    EXPECT_EQ(later.GetFloat("Volume", 1), 0.25);
    EXPECT_EQ(later.GetString("ProfileName"), "Ünal");
    // A value of another type counts as missing, so the given default comes back.
    EXPECT_EQ(later.GetInt("ProfileName", 7), 7);
    EXPECT_FALSE(later.HasKey("Old"));
    EXPECT_EQ(QDir(folder.filePath("new")).entryList(QDir::Files),
              (QStringList{"preferences.json", "preferences.json.backup"}));
}

TEST(Preferences, SetAsideWhatTheyCannotRead) {
    const QTemporaryDir folder;
    const QString path = folder.filePath("preferences.json");
    // The second round proves that a file set aside earlier is not replaced: after it there are
    // three files, two broken ones and the new preferences.
    for (const int times : {1, 2}) {
        QFile file(path);
        ASSERT_TRUE(file.open(QFile::WriteOnly) && file.write("{\"Speed\": ") > 0);
        file.close();
        PreferenceStore store;
        store.Open(path);
        store.SetInt("Speed", times);
        EXPECT_TRUE(store.Save());
        EXPECT_EQ(QDir(folder.path()).entryList(QDir::Files).size(), 1 + times);
    }
    // What can't be opened may be as good as ever, so it stays. Not even root can open a folder as if it were a file.
    PreferenceStore store;
    EXPECT_FALSE(store.Open(folder.path()));
    store.SetInt("Speed", 3);
    EXPECT_TRUE(store.Save());
    EXPECT_TRUE(QFile::exists(path));
}

TEST(DeviceId, IsDrawnOnceAndStays) {
    // The stored word "null" must not pass for an identity; a new one is drawn in its place.
    Prefs().SetString("halvexanalyticsdeviceid", "null");
    const QString id = DeviceId();
    EXPECT_TRUE(QRegularExpression("^[0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12}$").match(id).hasMatch())
        << id.toStdString();
    EXPECT_EQ(DeviceId(), id);
}

TEST(Texts, AreFoundByTheirTerms) {
    EXPECT_EQ(Translate("Generic/Ok"), "OK");
    EXPECT_EQ(Translate("CallToAction/GainTerranResource").arg(4), "Exchange 4 power for resources");
    EXPECT_FALSE(HasText("Generic/Nonsense"));
    EXPECT_EQ(Translate("Generic/Nonsense"), "");
    EXPECT_THAT(Db::RecentEntries().back().Condition, HasSubstr("Generic/Nonsense"));
}

TEST(ParameterHolder, KnowsNamesAndTheBuild) {
    EXPECT_EQ(ParameterHolder::TrimAIName("Pip (Easy)"), "Pip");
    EXPECT_EQ(ParameterHolder::TrimAIName("Anna"), "Anna");
    EXPECT_EQ(ParameterHolder::GetStandardAvatarName(), "ulvar_std");
    EXPECT_TRUE(QRegularExpression(R"(^\d\d\.\d\d\.20\d\d$)").match(ParameterHolder::BuildDay()).hasMatch());
}

TEST(Numbers, HaveTheirFixedForms) {
    EXPECT_EQ(ToRoman(1994), "MCMXCIV");
    EXPECT_EQ(ToRoman(3999), "MMMCMXCIX");
    EXPECT_EQ(ToRoman(0), "");
    EXPECT_THROW(ToRoman(4000), std::out_of_range);
    EXPECT_THROW(ToRoman(-1), std::out_of_range);
    // The hours run on past a day: 90429 seconds are 25 hours, 7 minutes and 9 seconds.
    EXPECT_EQ(ToClock(TimeSpan::FromSeconds(25 * 3600 + 7 * 60 + 9)), "25:07:09");
    // The result takes the sign of the divisor, unlike the % of C++, which gives -1 for -1 % 4.
    // For 5 and -3 the quotient is rounded down to -2, and 5 - 6 is -1.
    EXPECT_EQ(FlooredModulo(-1, 4), 3);
    EXPECT_EQ(FlooredModulo(5, -3), -1);
    EXPECT_EQ(FlooredModulo(-0.5, 4.0), 3.5);
    // The MD5 digest of "AI0" is 3334d9f78d7bb782...
    EXPECT_EQ(AIGuids()[0].ToString(), "f7d93433-7b8d-82b7-e02e-264591649dac");
}

TEST(Numbers, IdentitiesHaveAShortForm) {
    const Guid id = Guid::Parse("00112233-4455-6677-8899-aabbccddeeff").value();
    // Base64 for URLs without padding, so 16 bytes make 22 characters. The same reversed byte
    // order applies: 33 22 11 gives MyIR, and the last byte ff gives _w, where plain Base64 would
    // have a slash.
    EXPECT_EQ(ToShortText(id), "MyIRAFVEd2aImaq7zN3u_w");
    EXPECT_EQ(FromShortText(ToShortText(id)), id);
    EXPECT_EQ(FromShortText(ToShortText(Guid::Empty)), Guid::Empty);
    for (const char* text : {"", "MyIR", "MyIRAFVEd2aImaq7zN3u!w"}) EXPECT_THROW(FromShortText(text), std::exception);
}

TEST(Colors, ChangeInParts) {
    // A part of -1 stays as it is. The third part is the brightness, not blue: red at half of it
    // has 255 * 0.5, rounded to 128.
    EXPECT_EQ(WithParts(QColor(255, 0, 0), -1, -1, 0.5, -1).rgb(), qRgb(128, 0, 0));
    EXPECT_EQ(Multiplied(QColor(100, 100, 100), 1, 2, 0.5).rgba(), qRgba(200, 200, 200, 128));
    // The alpha value comes first in the tag, before red, green and blue.
    EXPECT_EQ(ColorTag(Qt::red), "<font color=\"#ffff0000\">");
}

}  // namespace
}  // namespace ulvar
