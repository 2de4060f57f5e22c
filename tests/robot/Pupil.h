#pragma once

#include "client/program/Program.h"

#include <functional>

namespace ulvar {

/// Plays a chapter of the tutorial by clicking where the guide points. Before each step it clicks everything else on
/// the screen, too, which must not change the game.
class Pupil {
public:
    Pupil(Program& program, std::function<void(double)> wait) : program_(program), Wait(std::move(wait)) {}

    /// From 1. Ends where the chapter does; throws a DeadEnd.
    void Learn(int chapter);

    bool MakesMistakes = true;
    /// Before the first click of each step, with a name for it.
    std::function<void(const QString& step)> OnStep = [](const QString&) {};
    int Steps() const { return steps_; }
    int Mistakes() const { return mistakes_; }

private:
    void MakeMistakes(const QString& step);

    Program& program_;
    std::function<void(double)> Wait;
    int steps_ = 0;
    int mistakes_ = 0;
};

}  // namespace ulvar
