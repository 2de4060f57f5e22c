#pragma once

#include "client/ports/Port.h"

namespace ulvar::ports {

class NewGameManager : public Port<NewGameManager> {
public:
    virtual bool PlayButtonShown() const { return false; }
    virtual bool PlayButtonEnabled() const { return false; }
    /// Starts a game with the players and settings that are chosen on the page.
    virtual void PlayClicked() {}
};

class RankedQueue : public Port<RankedQueue> {
public:
    /// Shows for how many ranked games the user waits, and whether for a fast one as well.
    virtual void SetWaiting(int games, bool isForFastOne) {}
};

}  // namespace ulvar::ports
