#pragma once

#include "client/ports/Port.h"

namespace ulvar::ports {

class NewGameManager : public Port<NewGameManager> {
public:
    virtual bool PlayButtonShown() const { return false; }
    virtual bool PlayButtonEnabled() const { return false; }
    /// Starts the game that has been put together.
    virtual void PlayClicked() {}
};

class RankedQueue : public Port<RankedQueue> {
public:
    /// Whether the person waits for opponents of a ranked game.
    virtual void SetWaiting(bool isWaiting) {}
};

}  // namespace ulvar::ports
