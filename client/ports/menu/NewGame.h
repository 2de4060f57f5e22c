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
    /// For how many ranked games the person waits, and whether for a fast one too.
    virtual void SetWaiting(int games, bool isForFastOne) {}
};

}  // namespace ulvar::ports
