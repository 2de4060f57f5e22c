#pragma once

#include "tests/platform/PlatformServer.h"
#include "tests/robot/Robot.h"

namespace ulvar {

/// Compares what somebody's program shows with what the platform has. Whatever isn't so is a DeadEnd.
class Witness {
public:
    Witness(Robot& robot, PlatformServer& platform) : robot_(robot), platform_(platform) {}

    /// Between any two frames: a begun turn stays as long as the platform waits for it.
    void Watch(const Guid& person) const;
    /// When nothing is in the way of calls: soon the screen says what the platform says.
    void Compare(const Guid& person) const;
    /// What the entries of the menu say of things that wait.
    QStringList Badges() const;

private:
    struct Fact {
        QString What;
        QString Shown;
        QString There;
    };
    std::vector<Fact> Facts(const Guid& person) const;

    Robot& robot_;
    PlatformServer& platform_;
};

}  // namespace ulvar
