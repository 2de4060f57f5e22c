#pragma once

#include <QPointF>
#include <algorithm>
#include <bitset>
#include <cmath>

namespace ulvar {

/// What people do on a game controller in this frame, whatever device it is:
///
///     gamepad.Stick = {0, -1};  // down
///     gamepad.Press(Gamepad::Button::A);
class Gamepad {
public:
    /// By their places on the most common layout. A trigger counts from half its way on.
    enum class Button { A, B, X, Y, LeftBumper, RightBumper, LeftTrigger, RightTrigger };

    /// Right and up are positive. It stays until it is let go, and the directional pad counts as well.
    QPointF Stick;
    /// How far, from 0 to 1.
    double StickLength() const { return std::max(std::abs(Stick.x()), std::abs(Stick.y())); }

    void Press(Button button) { pressed_.set(static_cast<std::size_t>(button)); }
    bool WentDown(Button button) const { return pressed_.test(static_cast<std::size_t>(button)); }
    bool IsPressed() const { return pressed_.any(); }
    void EndFrame() { pressed_.reset(); }

private:
    std::bitset<8> pressed_;
};

}  // namespace ulvar
