#pragma once

#include "ai/Question.h"
#include "rules/engine/CallActualAction.h"

namespace ulvar {

/// Anyone who decides by program: it gets a question about a game and chooses the answer. It performs nothing itself,
/// so a caller may let it think on a copy in another thread. One thread at a time uses it.
class ComputerPlayer {
public:
    virtual ~ComputerPlayer() = default;

    /// Random numbers come from the game's own generator, or from one that is seeded by it.
    virtual AIActionHolder Decide(Game& game, const Question& question) = 0;
};

/// Lets the player decide and performs the move. Ending the turn is no choice and needs no player.
void Answer(Game& game, const Question& question, ComputerPlayer& player, IUlvarMessageManager& port);

}  // namespace ulvar
