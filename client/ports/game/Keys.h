#pragma once

#include "client/ports/Port.h"

#include <QString>

class QKeyEvent;

namespace ulvar::ports {

/// What the game on screen tells about itself to those who play it without a pointer.
class GameKeys : public Port<GameKeys> {
public:
    /// Whether there is one.
    virtual bool IsShown() const { return false; }
    virtual QString Question() const { return {}; }
    /// What has been chosen waits for the button that commits it.
    virtual bool IsSelecting() const { return false; }
    /// An answer may still be on its way.
    virtual bool IsWaiting() const { return false; }
    /// Whoever comes back to the same one goes on where they were. Each thing that is committed or taken back makes it
    /// another.
    virtual QString Occasion() const { return {}; }

    /// Gets what nobody else has a use for, when it goes down and up. False when it is no key of the game.
    virtual bool Hear(QKeyEvent& key) { return false; }
};

}  // namespace ulvar::ports
