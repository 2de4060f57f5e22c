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
    /// What the numbers of a device stand for, in the codes that all devices share.
    struct Layout {
        std::vector<std::uint8_t> Axes;
        std::vector<std::uint16_t> Buttons;
    };

    /// Opens the first game controller there is, which may take a moment: work for another thread.
    static std::shared_ptr<Joystick> Find();

    /// Takes over the open file, which doesn't block.
    Joystick(int file, Layout layout) : file_(file), layout_(std::move(layout)) {}
    ~Joystick();
    Joystick(const Joystick&) = delete;
    Joystick& operator=(const Joystick&) = delete;

    /// Passes on what has happened since the last call and never waits. False once the device is gone.
    bool Read(Gamepad& gamepad);

private:
    void Apply(const js_event& event, Gamepad& gamepad);

    int file_;
    Layout layout_;
    /// From -1 to 1, by code.
    std::map<int, double> axes_;
};

}  // namespace ulvar
