#pragma once

#include "ai/Question.h"
#include "client/ports/Port.h"

namespace ulvar::ports {

/// The computer players of the game on screen.
class AIHolder : public Port<AIHolder> {
public:
    /// Whether computer players also play for the people at this device.
    virtual bool AlwaysAI() const { return false; }
    virtual void SetAlwaysAI(bool always) {}
    /// Makes new computer players for the game on screen, after it was loaded, set back or left. The old ones stop
    /// thinking, and their answers are dropped.
    virtual void InitAIs() {}
    /// Lets the computer player of the asked seat find an answer and gives that answer to the game.
    virtual void Execute(const Question& question) {}
    /// Called when the rules have refused an answer of this player. The question is then asked again.
    virtual void AnswerRefused(const Guid& playerId) {}
};

}  // namespace ulvar::ports
