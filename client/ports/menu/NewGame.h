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

}  // namespace ulvar::ports
