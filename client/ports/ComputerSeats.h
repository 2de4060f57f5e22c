#pragma once

#include "ai/Question.h"
#include "client/ports/Port.h"

namespace ulvar::ports {

/// The computer players of the game on screen.
class AIHolder : public Port<AIHolder> {
public:
    /// They play the seats of this device's people too.
    virtual bool AlwaysAI() const { return false; }
    /// Lets the seat's computer player think, and gives its answer through the port of the game on screen.
    virtual void Execute(const Question& question) {}
};

}  // namespace ulvar::ports
