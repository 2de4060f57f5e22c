/*
 * Finds a game controller among Linux's joystick devices and turns its events into button presses
 * and a stick position. The layout, read when a device is opened, translates the numbers in the
 * events into the kernel's codes. Read drains the waiting events and hands them one by one to
 * Apply. Apply remembers the last position of each axis, because an event tells of one axis only,
 * while a stick's direction needs two and a trigger's pull shows only against its earlier
 * position.
 */
#include "client/foundation/input/Joystick.h"

#include <fcntl.h>
#include <linux/joystick.h>
#include <sys/ioctl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <optional>
#include <string>
#include <utility>

namespace ulvar {

namespace {

constexpr int MostDevices = 8;

std::optional<Gamepad::Button> ButtonOf(int code) {
    using enum Gamepad::Button;
    switch (code) {
    case BTN_A: return A;
    case BTN_B: return B;
    case BTN_X: return X;
    case BTN_Y: return Y;
    case BTN_TL: return LeftBumper;
    case BTN_TR: return RightBumper;
    case BTN_TL2: return LeftTrigger;
    case BTN_TR2: return RightTrigger;
    default: return {};
    }
}

// If one of the queries fails, the layout is empty, and Find passes the device over.
Joystick::Layout LayoutOf(int file) {
    std::uint8_t axisCount = 0;
    std::uint8_t buttonCount = 0;
    std::uint8_t axes[ABS_CNT] = {};
    std::uint16_t buttons[KEY_MAX - BTN_MISC + 1] = {};
    if (ioctl(file, JSIOCGAXES, &axisCount) < 0 || ioctl(file, JSIOCGBUTTONS, &buttonCount) < 0 ||
        ioctl(file, JSIOCGAXMAP, axes) < 0 || ioctl(file, JSIOCGBTNMAP, buttons) < 0) {
        return {};
    }
    return {{axes, axes + std::min<std::size_t>(axisCount, std::size(axes))},
            {buttons, buttons + std::min<std::size_t>(buttonCount, std::size(buttons))}};
}

}  // namespace

std::shared_ptr<Joystick> Joystick::Find() {
    for (int i = 0; i < MostDevices; i++) {
        const std::string path = "/dev/input/js" + std::to_string(i);
        const int file = open(path.c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
        if (file < 0) continue;
        // The object owns the file from here on, so a device that is passed over is closed before
        // the next one is tried.
        auto joystick = std::make_shared<Joystick>(file, LayoutOf(file));
        // Sensors and tablets can pass for joysticks too.
        if (std::ranges::count(joystick->layout_.Buttons, BTN_GAMEPAD)) return joystick;
    }
    return nullptr;
}

Joystick::~Joystick() { close(file_); }

bool Joystick::Read(Gamepad& gamepad) {
    js_event event;
    ssize_t size;
    while ((size = read(file_, &event, sizeof event)) == sizeof event) Apply(event, gamepad);
    // EAGAIN only means that no more events are waiting. An end of file or an error other than
    // these two counts as the loss of the device.
    return size < 0 && (errno == EAGAIN || errno == EINTR);
}

void Joystick::Apply(const js_event& event, Gamepad& gamepad) {
    // The first events only report the state of the device.
    const bool happened = !(event.type & JS_EVENT_INIT);
    if (event.type & JS_EVENT_BUTTON) {
        if (event.number >= layout_.Buttons.size() || !event.value || !happened) return;
        if (const auto button = ButtonOf(layout_.Buttons[event.number])) gamepad.Press(*button);
        return;
    }
    if (event.number >= layout_.Axes.size()) return;

    const int code = layout_.Axes[event.number];
    const double value = event.value / 32767.0;
    // An axis without events counts as 0, so the first reports must be stored too. A trigger that
    // goes from -1 to 0.2 is pulled; from 0.2 to 0.6 it isn't pulled again.
    const double before = std::exchange(axes_[code], value);
    // A trigger's axis is at -1 until the trigger is pulled. If the triggers are buttons too, these axes may be a
    // second stick.
    const bool isPulled = happened && before < 0 && value >= 0 && !std::ranges::count(layout_.Buttons, BTN_TL2);
    if (code == ABS_Z && isPulled) gamepad.Press(Gamepad::Button::LeftTrigger);
    if (code == ABS_RZ && isPulled) gamepad.Press(Gamepad::Button::RightTrigger);

    // In the kernel's events, down is positive.
    const QPointF directions(axes_[ABS_HAT0X], -axes_[ABS_HAT0Y]);
    gamepad.Stick = directions.isNull() ? QPointF(axes_[ABS_X], -axes_[ABS_Y]) : directions;
}

}  // namespace ulvar
