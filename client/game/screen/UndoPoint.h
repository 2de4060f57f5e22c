#pragma once

#include "client/ports/Games.h"

namespace ulvar {

/// Where undo returns to: the game on screen as it stood when a decision began.
class UndoPoint {
public:
    void Set();
    const GamePtr& Copy() const { return copy_; }

    /// Whether undo can still return here. It can't once the game was reloaded or left, or the platform has the moves.
    bool IsInReach() const;
    /// Whether any answer has been given since.
    bool IsPassed() const;
    /// Sets the game on screen back to the undo point. Answers given since are not sent. The undo point stays.
    void Return();

private:
    GamePtr copy_;
    std::weak_ptr<Game> takenFrom_;
    std::size_t answersBefore_ = 0;
    int numBefore_ = 0;
};

}  // namespace ulvar
