#pragma once

#include "tests/robot/Robot.h"

namespace ulvar {

/// Plays a chapter of the tutorial by clicking where the guide points. Before each step it clicks everything else on
/// the screen, too, which must not change the game. Without a mouse it reads by Enter or A alone, and before each text
/// can be read away it presses that and looks at the menu, which must not lead out of the lesson.
class Pupil {
public:
    explicit Pupil(Robot& robot) : robot_(robot) {}

    /// From 1. Ends where the chapter does; throws a DeadEnd.
    void Learn(int chapter);

    bool MakesMistakes = true;
    /// Before the first click of each step.
    std::function<void(const QString& step)> OnStep = [](const QString&) {};

private:
    void MakeMistakes(const QString& step);

    Robot& robot_;
};

}  // namespace ulvar
