#pragma once

#include "client/ports/Games.h"

namespace ulvar {

/// Where undo returns to: the game on screen as it stood when a decision began.
class UndoPoint {
public:
    /// From now on it is here.
    void Set();
    /// The game as it stood then, or nothing.
    const GamePtr& Copy() const { return copy_; }

    /// False once the game was loaded anew or left, and when the platform has got the moves that would be taken back.
    bool IsInReach() const;
    /// Whether anything has been done since.
    bool IsPassed() const;
    /// Sets the game on screen back. The answers that were given since will not be sent. The point itself stays.
    void Return();

private:
    GamePtr copy_;
    std::weak_ptr<Game> takenFrom_;
    std::size_t answersBefore_ = 0;
    int numBefore_ = 0;
};

}  // namespace ulvar
