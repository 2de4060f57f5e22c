#pragma once

#include "client/ports/foundation/Widgets.h"
#include "tests/client/support/GameRoomTest.h"

namespace ulvar {

/// The game screen as phones arrange it.
class PhoneTest : public GameRoomTest {
protected:
    PhoneTest() : GameRoomTest(true) {}

    struct : ports::DesktopViewManager {
        bool DesktopViewEnabled() const override { return false; }
    } arrangement;
};

}  // namespace ulvar
