#pragma once

#include "client/ports/Games.h"

namespace ulvar {

/// Where undo returns to: the game on screen as it stood when a decision began.
class UndoPoint {
public:
    /// Copies the game on screen, so that undo returns to this moment.
    void Set();
    /// The game as it stood at the undo point, or nothing.
    const GamePtr& Copy() const { return copy_; }

    /// Whether undo can still return here. It can't once the game has been loaded anew or left, or when the platform
    /// has the moves.
    bool IsInReach() const;
    /// Whether any answer has been given since.
    bool IsPassed() const;
    /// Sets the game on screen back to the undo point. Answers that were given since are not sent. The undo point
    /// stays.
    void Return();

private:
    GamePtr copy_;
    std::weak_ptr<Game> takenFrom_;
    std::size_t answersBefore_ = 0;
    int numBefore_ = 0;
};

}  // namespace ulvar
