#pragma once

#include <QPointF>
#include <algorithm>
#include <bitset>
#include <cmath>

namespace ulvar {

/// What the user does on a game controller in one frame, whatever device it is:
///
///     gamepad.Stick = {0, -1};  // down
///     gamepad.Press(Gamepad::Button::A);
class Gamepad {
public:
    /// Buttons are named by their letters or, where they have none of these, by their places on the most common layout.
    /// A trigger counts as pressed from halfway on.
    enum class Button { A, B, X, Y, LeftBumper, RightBumper, LeftTrigger, RightTrigger };

    /// The direction of the stick or the directional pad; right and up are positive. It stays until the stick is let
    /// go.
    QPointF Stick;
    /// How far the stick is pushed, from 0 to 1.
    double StickLength() const { return std::max(std::abs(Stick.x()), std::abs(Stick.y())); }

    void Press(Button button) { pressed_.set(static_cast<std::size_t>(button)); }
    bool WentDown(Button button) const { return pressed_.test(static_cast<std::size_t>(button)); }
    bool IsPressed() const { return pressed_.any(); }
    void EndFrame() { pressed_.reset(); }

private:
    std::bitset<8> pressed_;
};

}  // namespace ulvar
