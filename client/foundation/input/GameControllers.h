#pragma once

#include "client/foundation/input/Gamepad.h"

#include <map>

namespace ulvar {

/// All game controllers that are connected to this machine. They may come and go at any time.
class GameControllers {
public:
    /// Looks for game controllers. This may take a moment: work for another thread.
    GameControllers();
    ~GameControllers();
    GameControllers(const GameControllers&) = delete;
    GameControllers& operator=(const GameControllers&) = delete;

    /// Passes everything that has happened since the last call on to the gamepad.
    void Read(Gamepad& gamepad);

private:
    /// What has moved since the controller was connected. Until then, some controllers report a wrong position.
    struct State {
        /// The position of each axis from -1 to 1.
        std::map<int, double> Axes;
        std::map<int, bool> Buttons;
    };
    std::map<int, State> states_;
};

}  // namespace ulvar
