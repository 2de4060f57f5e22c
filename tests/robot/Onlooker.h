#pragma once

#include "tests/robot/Robot.h"

namespace ulvar {

/// Keeps a panel open while others play. It must show the game as it is then: nothing on the screen may change when all
/// panels are drawn anew.
class Onlooker {
public:
    explicit Onlooker(Robot& robot) : robot_(robot) {}

    /// Looks at the next panel until something has happened in the game. False when all have had their turn.
    bool LookOn();
    /// For a new game.
    void StartAgain() { next_ = 0; }

private:
    void Compare(const char* panel);

    Robot& robot_;
    std::size_t next_ = 0;
};

}  // namespace ulvar
