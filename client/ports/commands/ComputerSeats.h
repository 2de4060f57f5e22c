#pragma once

#include "ai/Question.h"
#include "client/ports/Port.h"

namespace ulvar::ports {

/// The computer players of the game on screen.
class AIHolder : public Port<AIHolder> {
public:
    /// They play the seats of this device's people too.
    virtual bool AlwaysAI() const { return false; }
    virtual void SetAlwaysAI(bool always) {}
    /// Fresh players sit down at the game on screen. What the old ones still think about is dropped: the game was
    /// loaded, set back or left.
    virtual void InitAIs() {}
    /// Lets the seat's computer player think, and gives its answer through the port of the game on screen.
    virtual void Execute(const Question& question) {}
    /// The rules have refused what this player, or anybody else, has answered. The question comes again.
    virtual void AnswerRefused(const Guid& playerId) {}
};

}  // namespace ulvar::ports
