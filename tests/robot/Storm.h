#pragma once

#include "tests/platform/PlatformServer.h"

#include <QTimer>

namespace ulvar {

/// What can happen to the lines of those who meet on a platform: while it lasts they break, also in the middle of a
/// message, answers come late, and for moments nobody is let in. It is over after a while, for all weather is.
class Storm {
public:
    Storm(PlatformServer& platform, int seed);

    void Begin();
    void End();

private:
    void Strike();
    void Trouble(int Faults::*fault, int strength);

    PlatformServer& platform_;
    std::mt19937 luck_;
    QTimer gusts_;
    QTimer trouble_;
    QTimer calm_;
};

}  // namespace ulvar
