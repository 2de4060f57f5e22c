#pragma once

#include "client/foundation/input/Gamepad.h"

#include <cstdint>
#include <map>
#include <memory>
#include <vector>

struct js_event;

namespace ulvar {

/// A game controller that is plugged into this machine, as Linux reports it.
class Joystick {
public:
    /// The kernel's codes for a device's axes and buttons, in the order of the device's own numbers.
    struct Layout {
        std::vector<std::uint8_t> Axes;
        std::vector<std::uint16_t> Buttons;
    };

    /// Opens the first game controller there is; null when there is none. This may take a moment: work for another
    /// thread.
    static std::shared_ptr<Joystick> Find();

    /// Takes over the open file, which must not block.
    Joystick(int file, Layout layout) : file_(file), layout_(std::move(layout)) {}
    ~Joystick();
    Joystick(const Joystick&) = delete;
    Joystick& operator=(const Joystick&) = delete;

    /// Passes the device's events since the last call on to the gamepad and never waits. False once the device is gone.
    bool Read(Gamepad& gamepad);

private:
    void Apply(const js_event& event, Gamepad& gamepad);

    int file_;
    Layout layout_;
    /// The position of each axis from -1 to 1, by the axis's code.
    std::map<int, double> axes_;
};

}  // namespace ulvar
