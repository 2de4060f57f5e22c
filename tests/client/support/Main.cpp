#include "client/core/Options.h"
#include "client/core/Preferences.h"
#include "client/core/Texts.h"
#include "tests/client/support/HiddenDisplay.h"

#include <gtest/gtest.h>
#include <QGuiApplication>
#include <optional>

namespace ulvar {
namespace {

/// Each test finds the device as if nobody had played on it, whatever the last one has left there.
class NewDevice : public testing::EmptyTestEventListener {
    void OnTestStart(const testing::TestInfo&) override {
        home_.emplace();
        qputenv("XDG_DATA_HOME", home_->path().toUtf8());
        Prefs() = {};
        Secrets() = {};
        SpokenLanguage::Instance().Change("English");
        Options<ConnectionOptions>() = connection_;
        Options<LoginOptions>() = login_;
        Options<PublisherOptions>() = publisher_;
    }

    std::optional<QTemporaryDir> home_;
    const ConnectionOptions connection_ = Options<ConnectionOptions>();
    const LoginOptions login_ = Options<LoginOptions>();
    const PublisherOptions publisher_ = Options<PublisherOptions>();
};

}  // namespace
}  // namespace ulvar

/// The sanitized build doesn't look for leaks: Qt keeps the pictures of closed windows.
extern "C" const char* __asan_default_options() { return "detect_leaks=0"; }

/// One Qt application serves all tests; none of them needs a display.
int main(int argc, char** argv) {
    const QTemporaryDir folder;
    ulvar::UseHiddenDisplay(folder);
    qputenv("QT_QUICK_BACKEND", "software");
    qputenv("QML_NO_TOUCH_COMPRESSION", "1");       // Fingers don't wait for the screen.
    qputenv("QT_QPA_UPDATE_IDLE_TIME", "3600000");  // Windows are drawn when a test looks at them.
    qunsetenv("DBUS_SESSION_BUS_ADDRESS");          // The keys of whoever runs them are no business of tests.
    qputenv("LC_ALL", "C.UTF-8");                   // Tests read English texts, whatever their machine speaks.
    qunsetenv("LANGUAGE");
    testing::InitGoogleTest(&argc, argv);
    const QGuiApplication application(argc, argv);
    testing::UnitTest::GetInstance()->listeners().Append(new ulvar::NewDevice);
    return RUN_ALL_TESTS();
}
