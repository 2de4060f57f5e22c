#include "client/foundation/input/ControllerMenuTabManager.h"
#include "client/foundation/input/InputTypeHelper.h"
#include "client/foundation/input/Joystick.h"
#include "client/ports/menu/NewGame.h"
#include "client/ports/menu/Start.h"
#include "tests/client/support/ClientTest.h"

#include <fcntl.h>
#include <linux/joystick.h>
#include <unistd.h>

namespace ulvar {
namespace {

/// The file of a device, as the kernel fills it.
class JoystickTest : public testing::Test {
protected:
    JoystickTest() : joystick(OpenPipe(), {{ABS_X, ABS_Y, ABS_Z, ABS_HAT0Y}, {BTN_A, BTN_TR}}) {}
    ~JoystickTest() override {
        if (kernel >= 0) close(kernel);
    }

    int OpenPipe() {
        int ends[2];
        EXPECT_EQ(pipe2(ends, O_NONBLOCK), 0);
        kernel = ends[1];
        return ends[0];
    }
    void Report(int type, int number, int value) const {
        const js_event event{0, static_cast<__s16>(value), static_cast<__u8>(type), static_cast<__u8>(number)};
        EXPECT_EQ(write(kernel, &event, sizeof event), static_cast<ssize_t>(sizeof event));
    }

    int kernel = -1;
    Joystick joystick;
    Gamepad pad;
};

TEST_F(JoystickTest, TellsWhatPeopleDo) {
    EXPECT_TRUE(joystick.Read(pad));
    Report(JS_EVENT_BUTTON | JS_EVENT_INIT, 0, 1);
    Report(JS_EVENT_AXIS | JS_EVENT_INIT, 2, -32767);
    Report(JS_EVENT_AXIS, 1, 32767);
    Report(JS_EVENT_BUTTON, 1, 1);
    Report(JS_EVENT_BUTTON, 9, 1);
    EXPECT_TRUE(joystick.Read(pad));
    EXPECT_EQ(pad.Stick, QPointF(0, -1));
    EXPECT_FALSE(pad.WentDown(Gamepad::Button::A));
    EXPECT_TRUE(pad.WentDown(Gamepad::Button::RightBumper));

    Report(JS_EVENT_AXIS, 3, -32767);
    joystick.Read(pad);
    EXPECT_EQ(pad.Stick, QPointF(0, 1));

    close(std::exchange(kernel, -1));
    EXPECT_FALSE(joystick.Read(pad));
}

TEST_F(JoystickTest, ATriggerCountsOnceUntilItIsLetGo) {
    int pulls = 0;
    for (const int value : {-32767, -1000, 1000, 20000, 32767, -20000, 20000}) {
        Report(JS_EVENT_AXIS, 2, value);
        joystick.Read(pad);
        pulls += pad.WentDown(Gamepad::Button::LeftTrigger);
        pad.EndFrame();
    }
    EXPECT_EQ(pulls, 2);
}

class Menu : public ports::MenuScreenManager {
public:
    bool Shown() const override { return IsShown; }
    MenuTab Tab() const override { return Open; }
    void GoToTab(MenuTab tab) override {
        if (tab != MenuTab::Count) Open = tab;
    }

    bool IsShown = true;
    MenuTab Open = MenuTab::NewGame2;
};

class NewGame : public ports::NewGameManager {
public:
    bool PlayButtonShown() const override { return true; }
    bool PlayButtonEnabled() const override { return IsReady; }
    void PlayClicked() override { Started++; }

    bool IsReady = false;
    int Started = 0;
};

class MenuTabsTest : public ClientTest {
protected:
    MenuTab After(std::initializer_list<Gamepad::Button> presses) {
        for (const Gamepad::Button button : presses) {
            inputType.Pad().Press(button);
            loop.RunFor(0.1);
        }
        return menu.Open;
    }

    QString HintTo(MenuTab tab) const { return tabs.Hints()[static_cast<int>(tab)]; }

    InputTypeHelper inputType;
    ControllerMenuTabManager tabs;
    Menu menu;
};

TEST_F(MenuTabsTest, ButtonsWalkThroughTheTabs) {
    using enum Gamepad::Button;
    EXPECT_EQ(After({RightBumper, RightBumper, RightBumper, RightBumper, RightBumper}), MenuTab::Credits);
    EXPECT_EQ(After({RightTrigger, RightTrigger}), MenuTab::Tutorial);
    EXPECT_EQ(HintTo(MenuTab::Options), "RB");
    EXPECT_EQ(After({LeftBumper, LeftBumper, LeftBumper, LeftBumper}), MenuTab::MoreGames);
    EXPECT_EQ(HintTo(MenuTab::Options), "");
    EXPECT_EQ(HintTo(MenuTab::Messages), "LT");
    EXPECT_EQ(After({LeftTrigger, LeftTrigger}), MenuTab::Profile);
    EXPECT_EQ(After({RightTrigger}), MenuTab::Credits);

    menu.Open = MenuTab::Lobbys;
    EXPECT_EQ(After({LeftBumper, RightBumper, LeftTrigger, RightTrigger}), MenuTab::Lobbys);
    menu.Open = MenuTab::Options;
    menu.IsShown = false;
    EXPECT_EQ(After({LeftBumper}), MenuTab::Options);
}

TEST_F(MenuTabsTest, TheRightTriggerStartsAGameThatIsReady) {
    NewGame newGame;
    menu.Open = MenuTab::NewGame3;
    After({Gamepad::Button::RightTrigger});
    EXPECT_EQ(newGame.Started, 0);
    newGame.IsReady = true;
    EXPECT_EQ(After({Gamepad::Button::RightTrigger}), MenuTab::NewGame3);
    EXPECT_EQ(newGame.Started, 1);
}

}  // namespace
}  // namespace ulvar
