#pragma once

#include "client/ports/Port.h"

#include <QString>

class QKeyEvent;

namespace ulvar::ports {

/// What the game screen tells the focus and the keyboard about itself.
class GameKeys : public Port<GameKeys> {
public:
    /// The game on the screen; null when there is none.
    static GameKeys* OnScreen() { return IsThere() && Instance().IsShown() ? &Instance() : nullptr; }

    virtual bool IsShown() const { return false; }
    virtual QString Question() const { return {}; }
    /// Whether an item of this name answers the question. The action bar and the panel of a question call an answer by
    /// one name.
    virtual bool IsAnswer(const QString& name) const { return false; }
    /// Whether an item of this name stands for a step in research or an exchange, which the player can begin unasked.
    virtual bool IsOffer(const QString& name) const { return false; }
    /// Whether the player has chosen something that a press on the mint button would commit.
    virtual bool IsSelecting() const { return false; }
    /// Whether the chat or the notes are open, so that keys are probably meant for them.
    virtual bool IsForWords() const { return false; }
    /// Whether the game waits for other players, or for an answer that is on its way.
    virtual bool IsWaiting() const { return false; }
    /// Names the situation in the game. It changes with each answer and with undo. While it stays the same, the focus
    /// returns to where it was.
    virtual QString Occasion() const { return {}; }
    /// The step within the situation: a number that changes with what the player has chosen. 0 while nothing is chosen.
    virtual int Step() const { return 0; }

    /// Handles a key, pressed or released, that no field and no dialog has used. False when the game has no use for it.
    virtual bool Hear(QKeyEvent& key) { return false; }
};

}  // namespace ulvar::ports
