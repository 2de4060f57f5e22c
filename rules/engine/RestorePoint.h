#pragma once

#include "rules/model/Game.h"

namespace ulvar {

/// A game's exact position, to go back to when the rules refuse an answer half way. Unlike a copy it may be taken
/// while any decision is pending: what shared a record shares it again.
class RestorePoint {
public:
    explicit RestorePoint(const Game& game);
    void Restore(Game& game) const;

private:
    Game values_;
    /// Every record that the game can reach, beside its contents.
    std::vector<std::pair<ActionPtr, ActionPtr>> records_;
};

/// Brings in an answer from this device. When the rules refuse it, the game stands exactly as before, so the question
/// can be asked again, and the error goes on to the caller.
template <class Answer>
void AnswerOrRestore(Game& game, Answer&& answer) {
    const RestorePoint before(game);
    try {
        answer();
    } catch (...) {
        before.Restore(game);
        throw;
    }
}

}  // namespace ulvar
