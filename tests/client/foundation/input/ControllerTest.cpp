#include "client/foundation/input/Joystick.h"

#include <gtest/gtest.h>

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

}  // namespace
}  // namespace ulvar
